/** The company's address, bank and tax numbers. */
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { attrs, chapterBody, chapterCol, type ColumnRow } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'
import { companyRules } from './companyFormula.ts'
import type { CompanyFieldId, CompanyFields } from './records.ts'

const label = (name: string): string => message(`vehicleRepair.lbl.${name}`)

/** Its label, and its fields. Where there are two, each has a name of its own for who can't see the row. */
type Row = [label: string, ...fields: (CompanyFieldId | [CompanyFieldId, name: string])[]]

/**
 * A function, so that the texts are looked up when the chapter is drawn and not when the module is
 * loaded.
 */
const groups = (): Record<'company' | 'bank' | 'tax', Row[]> => ({
  company: [
    [label('nameShort'), 'txtNameShort'],
    [label('nameLong'), 'txtNameLong'],
    [label('streetNr'), ['txtStreet', 'repDb.street'], ['txtStreetNumber', 'streetNumber']],
    [`${label('zip')} / ${label('city')}`, ['txtZip', 'zip'], ['txtCity', 'city']],
    [label('phoneFax'), ['txtPhone', 'phone'], ['txtFax', 'fax']],
    [label('email'), 'txtEmail'],
  ],
  bank: [
    [label('acountNumber'), 'txtAccountNumber'],
    [label('bankCodeNumber'), 'txtBankCodeNumber'],
    [label('bank'), 'txtBank'],
    [label('iban'), 'txtIban'],
    [label('bic'), 'txtBic'],
  ],
  tax: [
    [label('salesTaxIdentificationNumber'), 'txtSalesTaxIdentificationNumber'],
    [label('taxNumber'), 'txtTaxNumber'],
  ],
})

/**
 * Fields without an entry get no message of their own in setValidateOptions.
 */
const messageKeys: Partial<Record<CompanyFieldId, string>> = {
  txtBank: 'bankVm',
  txtZip: 'txtZip',
  txtAccountNumber: 'acountNumberVm',
  txtTaxNumber: 'errorTaxNumber',
  txtBankCodeNumber: 'bankCodeNumberVm',
  txtSalesTaxIdentificationNumber: 'errorTaxId',
  txtEmail: 'emailVm',
}

/**
 * The name equals the id because readCompanyFields gets its keys from the names. Only fields that
 * share a row receive an aria-label. The text area carries its value as content, as it has no
 * value attribute.
 */
function input(data: CompanyFields, id: CompanyFieldId, name?: string): Markup {
  const common = attrs({ id, name: id, maxlength: companyRules[id].maxlength, 'aria-label': name && label(name) })
  return id === 'txtNameLong'
    ? markup`<textarea rows="3"${common}>${data[id]}</textarea>`
    : markup`<input type="text"${common} value="${data[id]}">`
}

/**
 * The first field decides for the whole row. In the row of txtZip and txtCity the label gets the
 * star because txtZip is required, although txtCity may stay empty.
 */
function row(data: CompanyFields, [text, ...entries]: Row): ColumnRow {
  // Brings both spellings to one shape: 'txtBank' becomes ['txtBank'], while ['txtZip', 'zip']
  // stays as it is.
  const fields = entries.map((entry) => (typeof entry === 'string' ? ([entry] as const) : entry))
  const [id] = fields[0]!
  return {
    label: markup`${text}${companyRules[id].required && markup`<span class="required"> *</span>`}`,
    rowClassPrefix: id === 'txtNameLong' ? 'areaRow' : undefined,
    input: fields.map(([own, name]) => ({ id: own, html: input(data, own, name) })),
  }
}

/**
 * The form has to be in the page before its rules are set, since they are tied to it by its id. An
 * id that is changed here must also be changed in readCompanyFields and in the page's validation.
 */
export function renderCompanyChapter(data: CompanyFields): void {
  const rows = groups()
  const group = (name: keyof typeof rows): Markup =>
    markup`<h3>${label(name)}</h3>${chapterCol({ rows: rows[name].map((own) => row(data, own)) })}`
  setMarkup(
    chapterBody('companyDataChapter')!,
    markup`<form id="frmCompanyData"><div>${group('company')}</div><div>${group('bank')}${group('tax')}</div></form>`,
  )
  const messages = Object.entries(messageKeys).map(([id, key]) => [id, label(key)])
  // Each rule is copied, so whatever the receiver does to its options leaves companyRules alone,
  // which the drawing of the fields reads too.
  const rules = Object.entries(companyRules).map(([id, rule]) => [id, { ...rule }])
  zavInstance.setValidateOptions('frmCompanyData', Object.fromEntries(rules), Object.fromEntries(messages))
}

/**
 * Works only while the form is in the document. An empty field gives an empty string, not
 * undefined, and the text is not trimmed here.
 */
export const readCompanyFields = (): CompanyFields =>
  Object.fromEntries(new FormData(document.querySelector<HTMLFormElement>('#frmCompanyData')!)) as CompanyFields
