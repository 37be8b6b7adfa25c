/*
 * Draws the insurance chapter and starts what happens in it. The rows come from insuranceRows.ts,
 * with empty panels below them that the page's contact template fills. After that come the list of
 * insurers, the stored answers, the rules for deductibles and cover, and the two flat-rate amounts
 * that convert into each other. Drawing has to come first, since the later steps look up elements
 * by id. The list of insurers can also be replaced later without drawing the chapter again.
 */
import { taxedFrom } from '../../../../shared/taxFormula.ts'
import { markup, setMarkup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { attrs } from '../../../global/templates.ts'
import { validatorOf } from '../../../global/validation.ts'
import { selectMenu } from '../../../global/widgets/selectMenu.ts'
import { byId, check, selectById } from '../elements.ts'
import { contractData, formId, page } from '../page.ts'
import type { InsuranceRecord, InsurerOption } from '../records.ts'
import { startWithDeductibles } from '../rules/claimAside.ts'
import { startWithCoverBeforeWear } from '../rules/insuredEvent.ts'
import { followInsurerAddress, noteAddresses } from '../rules/insurerAddress.ts'
import { msg } from './addresses.ts'
import { leftRows, rightRows } from './insuranceRows.ts'
import { drawColumns } from './rows.ts'

/** Replaces the insurers that are offered. Of those that are `selected`, the last is chosen. */
export function fillInsurers(insurers: InsurerOption[]): void {
  const select = selectById('cboInsurance')
  const option = ({ name, value, kzversag, class: classes }: InsurerOption) =>
    markup`<option${attrs({ value, kzversag: kzversag || null, class: classes || null })}>${name}</option>`
  setMarkup(select, markup`${insurers.map(option)}`)
  // If A and B are both selected, B wins and its value goes into defval. If none is, the attribute
  // is not touched.
  const chosen = insurers.findLast(({ selected }) => selected)
  if (chosen) select.setAttribute('defval', chosen.value)
  page().setupInsuranceCombobox('#cboInsurance')
  noteAddresses(select, insurers)
  followInsurerAddress()
}

function drawPanels({ opponent, address }: InsuranceRecord): void {
  // Taken off the page object and called on its own, the function gets no "this" and must work
  // without one.
  const { renderContactTemplate } = page()
  if (address)
    renderContactTemplate(address, msg, address.idPrefix, 'pnlInsuranceAddress', {
      title: 'vehicleRepair.lbl.insuranceAddress',
    })
  renderContactTemplate(opponent, msg, opponent.idPrefix, 'pnlInsuranceOpponent', {
    title: 'vehicleRepair.lbl.opponent',
  })
  // Looked up after the opponent's panel has been rendered, under the same id prefix. A panel
  // without this label is passed over.
  byId(`${opponent.idPrefix}txtRegistrationNumberLabel`)?.classList.add('required3')
}

function startChoices(insurance: InsuranceRecord): void {
  check('rbsFranchise', insurance.rbsFranchise)
  // The kind of deductible starts as flat whatever the record holds. The other deductibles are
  // handed to startWithDeductibles later, once these answers are set.
  check('rbsInsuranceSelf', 0)
  check('rbsDeductibleInvoice', insurance.rbsDeductibleInvoice)
  check('rbsTransferDeclarationExisting', insurance.cavdKzAbtret)
  check('rbsCoverType', insurance.cavdKzVersUm)
  check('rbsReplacementCar', insurance.replacementCar)
  const damageType = selectById('cboDamageType')
  // The options were drawn by rightRows for the stored cover type. A value that is not among them
  // would leave the select without a choice.
  damageType.value = insurance.selectedDamageType ?? ''
  selectMenu(damageType)
}

/** Without a rate for the country, the other amount stays. */
function follow(
  changed: HTMLInputElement,
  other: HTMLInputElement,
  convert: (amount: number, rate: number) => number,
): void {
  async function update(): Promise<void> {
    await validatorOf(formId)?.element(changed)
    // The country is read at each change, not once at the start, so a country chosen in the
    // meantime brings its own rate. A rate of 0 counts as a rate; only a missing one stops the
    // conversion.
    const [amount, rate] = [page().strToNumber(changed.value), contractData().countryVat[page().getSelectedCountry()]]
    if (typeof amount !== 'number' || Number.isNaN(amount) || rate === undefined) return
    // Setting a value by script fires no change event. That is why the two fields can follow each
    // other without an endless loop, and why the other field has to be validated explicitly
    // afterwards.
    other.value = page().numberFormatter(convert(amount, rate))
    await validatorOf(formId)?.element(other)
  }
  changed.addEventListener('change', () => void update().catch(reportFailure))
}

function startVatPair(): void {
  const [gross, net] = [byId('txtFlatRateAgreementInclVat')!, byId('txtFlatRateAgreementExclVat')!]
  follow(gross, net, (amount, rate) => taxedFrom('gross', amount, rate).net)
  follow(net, gross, (amount, rate) => taxedFrom('net', amount, rate).gross)
}

/**
 * drawPanels fills the first two, the address only if the record has one. The third stays empty in
 * this chapter.
 */
const panels = ['pnlInsuranceAddress', 'pnlInsuranceOpponent', 'pnlInsuranceInsurant']

export function renderInsuranceChapter(): void {
  const { insurance } = contractData()
  const below = markup`${panels.map((id) => markup`<div id="${id}" class="insurancePanel"></div>`)}`
  drawColumns('Insurance', leftRows(), rightRows(insurance), below)
  drawPanels(insurance)
  fillInsurers(insurance.insuranceItems)
  // The button is drawn only for an offline installation, hence the optional access.
  byId('btnInsurance')?.addEventListener('click', () => page().reloadInsurances())
  startChoices(insurance)
  startWithDeductibles(insurance.otherDeductibles)
  startWithCoverBeforeWear(insurance.coverBeforeWear)
  startVatPair()
}
