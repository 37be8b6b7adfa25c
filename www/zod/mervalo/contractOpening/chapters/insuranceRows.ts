/** The rows of the insurance chapter. The rules find them by their classes. */
import { action } from '../../../global/actions.ts'
import { markup } from '../../../global/markup.ts'
import type { ColumnRow } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import { contractData } from '../page.ts'
import type { InsuranceField, InsuranceRecord } from '../records.ts'
import { noOrYes, toInput, toRadios, toSelectCbo, type Answer, type InputRow, type Row } from './rows.ts'

const key = (name: string): string => `vehicleRepair.lbl.${name}`

/**
 * The value "0" is compared literally by isLiabilityField in checks.ts, and the stored cover type
 * also picks the list of damage types in rightRows. Changing a value here affects both.
 */
const coverTypes: Answer[] = [
  ['0', 'vehicleRepair.lbl.coverType.liability'],
  ['1', 'vehicleRepair.lbl.coverType.partial'],
  ['2', 'vehicleRepair.lbl.coverType.comprehensive'],
]
/**
 * startChoices in insurance.ts preselects "0", the flat kind.
 */
const deductibleKinds: Answer[] = [
  ['0', 'vehicleRepair.lbl.franchise.flat'],
  ['1', 'vehicleRepair.lbl.franchise.percent'],
]

/**
 * A heading takes the place of a field in a row that has no label.
 */
const title = (name: string): Row => ({ input: [{ tag: 'h3', class: 'insuranceTitle', html: message(key(name)) }] })

/**
 * The id does double duty: it names the field in the page and is the key of its value in the
 * insurance record, so renaming one means renaming the other. As "more" is spread last, it can
 * override what is set before it.
 */
const field = (label: string, id: InsuranceField, more: Partial<InputRow>): Row =>
  toInput({ msgKey: key(label), id, value: contractData().insurance[id], ...more })

/** The rules write the currency into the span. */
const amount = (label: string, id: InsuranceField, classes: string, more?: Partial<InputRow>): Row =>
  field(label, id, {
    classT: `${classes} amountField ignoreValid virtualKeyboard`,
    maxlength: 12,
    virtualKeyboardLayout: 'custom-float',
    spanText: '',
    ...more,
  })

/** An installation without a connection can fetch its insurers again. */
function toSelectCboInsurance(...args: Parameters<typeof toSelectCbo>): ColumnRow {
  // The parameters are those of toSelectCbo, whose row is returned as it is when the installation
  // is online. Otherwise a copy gets an empty div and the reload button in front of the select.
  // The button's id is the one that renderInsuranceChapter listens on.
  const row = toSelectCbo(...args)
  if (!contractData().isOfflineInstallation) return row
  const text = message('vehicleRepair.reloadInsurances')
  const reload = markup`<button type="button" id="btnInsurance" class="btn32 btnInsurance" title="${text}">${text}</button>`
  return { ...row, input: [{ tag: 'div', class: 'insurance-div' }, { html: reload }, ...row.input!] }
}

function insurerRow(): Row {
  // The select starts without insurers; fillInsurers puts them in once the chapter is drawn.
  const row = toSelectCboInsurance(key('insurance'), 'cboInsurance', [], 'stdTxt')
  const query = markup`<button type="button" id="btnInsuranceQuery" class="btn32 btn_search-dis" disabled${action('contractOpening.queryInsurance')}>${message(key('insuranceQuery'))}</button>`
  return { ...row, input: [...row.input!, { html: query }] }
}

/**
 * Holds two forms of the deductible: one row with a single amount, and the extended rows that ask
 * for the kind and then a flat amount or a percentage. Their row classes tell them apart. The flat
 * amount passes spanText as undefined on purpose: that overrides the empty text of amount(), so
 * toInput adds no span. With the empty text, as for txtInsuranceSelb, an empty span with the id
 * "txtInsuranceSelbSpan" is drawn.
 */
function deductibleRows(): Row[] {
  // The space at the end separates this class from what follows it; the other row prefix below
  // ends in one too.
  const extended = 'tblInsuranceSelfExtend '
  return [
    toRadios(key('franchise'), 'rbsFranchise', noOrYes, {}, 'rbsFranchise'),
    amount('franchise.amount', 'txtInsuranceSelb', 'txtInsuranceSelf txtInsuranceSelfFormat', {
      labelClass: 'required2',
      rowClassPrefix: 'tblInsuranceSelfDefault ',
    }),
    toRadios(key('franchise.kind'), 'rbsInsuranceSelf', deductibleKinds, { rowClassPrefix: extended }),
    amount('franchise.flatIn', 'txtInsuranceSelfFlat', 'txtInsuranceSelfFlat txtInsuranceSelfFormat', {
      labelClass: 'requiredFlat placeholderLabel',
      rowClassPrefix: extended,
      spanText: undefined,
    }),
    amount('franchise.percent', 'txtInsuranceSelfPercent', 'txtInsuranceSelfPercent txtInsuranceSelfFormat', {
      labelClass: 'requiredPercent',
      rowClassPrefix: extended,
      spanText: '%',
    }),
    toRadios(key('franchise.inInvoice'), 'rbsDeductibleInvoice', noOrYes),
  ]
}

/**
 * The label made by amount() is replaced by two wordings, the second of them hidden. As both are
 * in the page under their own ids, the wording can be switched without drawing the row again.
 */
const commitmentRow = (): Row => ({
  ...amount('commitmentToPay', 'txtCommitmentToPay', 'currencyField'),
  label: markup`<span id="lblCommitmentToPay">${message(key('commitmentToPay'))}</span><span id="lblCommitmentToPayES" hidden>${message(key('commitmentToPayES'))}</span>`,
})

/**
 * This row holds a button and no field, so it adds nothing to what the form sends. With type
 * "button", a click does not submit the form either.
 */
function compromiseRow(): Row {
  const html = markup`<button type="button" id="btnCompromiseDeclaration" class="btn32"${action('contractOpening.printCompromise')}>${message('common.btn.print')}</button>`
  return { label: message(key('compromiseDeclaration')), input: [{ html }] }
}

/**
 * Takes no record, unlike rightRows: field() reads the stored values through contractData() at the
 * moment the rows are built.
 */
export const leftRows = (): Row[] => [
  title('insuranceTitle.insurer'),
  insurerRow(),
  field('insuranceNumber', 'txtInsuranceNumber', { classT: 'virtualKeyboard', maxlength: 40 }),
  // Before the deductible, which goes by it: kept entries come back in this order.
  toRadios(key('insuranceType'), 'rbsCoverType', coverTypes, {
    labelClass: 'requiredLabel',
    ddClasses: 'rbsCoverType',
  }),
  ...deductibleRows(),
  toRadios(key('declarationOfAssignment'), 'rbsTransferDeclarationExisting', noOrYes, {
    ddClasses: 'rbsTransferDeclarationExisting',
  }),
  commitmentRow(),
  compromiseRow(),
]

export function rightRows({ damageTypesJSON, cavdKzVersUm }: InsuranceRecord): Row[] {
  // The list is picked by the stored cover type, so "1" takes the damage types kept under "1".
  // Without a list for it, only the "please select" entry remains. The entries are renamed for the
  // select: { text: "Glass", value: "3" } becomes { key: "3", value: "Glass" }, so the value is
  // sent and the text is shown.
  const damageTypes = (damageTypesJSON[cavdKzVersUm ?? ''] ?? []).map(({ text, value }) => ({
    key: value,
    value: text,
  }))
  // startVatPair looks up both flat-rate fields by id and expects them to exist, so neither row
  // may be left out under a condition.
  return [
    title('insuranceTitle.claim'),
    toSelectCbo(key('damageType'), 'cboDamageType', damageTypes, 'stdTxt'),
    field('damageDate', 'damageDate', { classT: 'datePicker' }),
    field('lossNumber', 'txtLossNumber', { classT: 'virtualKeyboard', maxlength: 40 }),
    toRadios(key('replacementCar'), 'rbsReplacementCar', noOrYes),
    amount('replacementCarCost', 'txtReplacementCarPerDay', 'currencyDayField insuranceCost'),
    amount('flatRateAgreementInclVat', 'txtFlatRateAgreementInclVat', 'currencyField insuranceCost'),
    amount('flatRateAgreementExclVat', 'txtFlatRateAgreementExclVat', 'currencyField insuranceCost'),
  ]
}
