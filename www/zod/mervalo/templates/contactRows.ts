/** The rows of the editable contact panel. The page shows and hides them by their classes. */
import { markup } from '../../global/markup.ts'
import type { ColumnRow, InputEntry, OptionRecord } from '../../global/templates.ts'
import { displayed } from './factTable.ts'
import type { ContactParams, ContactRecord, MessageFunction } from './records.ts'

/**
 * An undefined row keeps its place: both column functions return arrays whose length does not
 * depend on the prefix, with a gap wherever a row is not for that panel.
 */
type Row = ColumnRow | undefined

interface Field {
  /** The end of its message key. */
  label: string
  /** Follows the prefix in id and name. */
  suffix: string
  /**
   * Null and undefined are handed on as they are; nothing here turns them into an empty text.
   */
  value?: string | null
  type?: 'text' | 'checkbox'
  classes?: string
  maxlength?: number
  rowClasses?: string[]
  /**
   * Only an explicit false drops the row. Left out or undefined, the row is built.
   */
  isShown?: boolean
}

const labelOf = (msg: MessageFunction, name: string) => displayed(msg(`vehicleRepair.lbl.${name}`))
/**
 * Each name is followed by a space, so that further class names can be joined on directly: ['a',
 * 'b'] gives "a b ", and no names give an empty text.
 */
const classPrefix = (names: string[] = []): string => names.map((name) => `${name} `).join('')

/** A tablet shows the keys that the field takes. */
function keysFor(suffix: string): InputEntry {
  // The bare suffix is tested, without the panel's prefix, because the pattern is bound to the
  // beginning. Thus txtPhoneOffice and txtFax get the telephone keys, while a suffix that matches
  // neither test adds no attributes.
  if (suffix === 'txtEmail') return { inputmode: 'email', autocapitalize: 'none' }
  return /^txt(Phone|Fax)/.test(suffix) ? { inputmode: 'tel' } : {}
}

/**
 * Id and name are the same text, for instance "opponenttxtZip" from "opponent" and "txtZip". The
 * prefix keeps the fields of several panels apart, so each panel on a page needs its own.
 */
const entryOf = (prefix: string, { suffix, type, classes, value, maxlength }: Omit<Field, 'label'>): InputEntry => ({
  ...keysFor(suffix),
  id: prefix + suffix,
  name: prefix + suffix,
  type,
  class: classes,
  value,
  maxlength,
})

export function toInput(prefix: string, msg: MessageFunction, field: Field): Row {
  if (field.isShown === false) return undefined
  // A checkbox gets a second label next to it, bound by its id, besides the one in the label
  // column. For other fields null takes that place.
  const boundLabel = field.type === 'checkbox' ? { tag: 'label', for: prefix + field.suffix } : null
  return {
    label: labelOf(msg, field.label),
    rowClassPrefix: classPrefix(field.rowClasses),
    input: [entryOf(prefix, field), boundLabel],
  }
}

interface SelectField {
  label: string
  suffix: string
  options: OptionRecord[] | undefined
  classes?: string
}

/**
 * The entry carries no value of its own, so a choice can only come with `options`. Unlike
 * `toInput`, this builds its row in every case and gives it no row classes.
 */
export function toSelectCbo(prefix: string, msg: MessageFunction, field: SelectField): ColumnRow {
  const { label, suffix, options, classes } = field
  const id = prefix + suffix
  return { label: labelOf(msg, label), input: [{ id, name: id, class: classes, tmpl: 'select', options }] }
}

/** Builds rows of fields that look alike. */
const textRows =
  (prefix: string, msg: MessageFunction, classes: string, maxlength?: number, more?: Partial<Field>) =>
  (label: string, suffix: string, value: Field['value']): Row =>
    toInput(prefix, msg, { label, suffix, value, classes: `${classes} virtualKeyboard`, maxlength, ...more })

function clientNumberRow(prefix: string, msg: MessageFunction, value: Field['value']): ColumnRow {
  // The entry is made first because its id also names the label: the span gets that id with
  // "Label" at its end, and the input refers to it by aria-labelledby. Change both together, or
  // the input loses its name for screen readers.
  const field = entryOf(prefix, {
    suffix: 'clientNumber',
    type: 'text',
    classes: 'stdTxt person virtualKeyboard',
    maxlength: 30,
    value,
  })
  const label = labelOf(msg, 'kundennummer')
  return {
    label: markup`<span id="${field.id}Label">${label}</span>`,
    rowClassPrefix: `${prefix}insurance `,
    input: [
      { tag: 'span', class: 'tdTxt person', sub: { tag: 'input', 'aria-labelledby': `${field.id}Label`, ...field } },
    ],
  }
}

/**
 * Two inputs share one row. The "1" is added to id and name only, so the first has the id suffix
 * txtStreet1 but the class txtStreet.
 */
function streetRow(prefix: string, msg: MessageFunction, { cpanStrasse, cpanStrNr }: ContactRecord): ColumnRow {
  const part = (name: string, maxlength: number, value: Field['value']): InputEntry => ({
    ...entryOf(prefix, { suffix: `${name}1`, classes: `${name} virtualKeyboard`, maxlength, value }),
    'aria-labelledby': `${prefix}txtStreet1Label`,
  })
  // Every class gets the prefix: for "opponent" they are "opponentnoPOBox opponentstreetNoLast
  // opponentStreet ".
  return {
    label: labelOf(msg, 'streetNr'),
    rowClassPrefix: classPrefix(['noPOBox', 'streetNoLast', 'Street'].map((name) => prefix + name)),
    input: [part('txtStreet', 50, cpanStrasse), part('txtStreetNumber', 15, cpanStrNr)],
  }
}

/**
 * One record member can fill several rows: cpkkFirma goes to both the insurer's and the company's
 * name, cpkkVorname to an address addition and the first name. These rows exist side by side under
 * different ids, told apart by their row class. The zip prefers the code that fits `cbPOBox` and
 * falls back to the other when that is null or empty: with the box ticked, an empty cpanPlzPostf
 * and "8000" in cpanPlzStr, it shows "8000".
 */
export function getContactTemplateLeftCol(prefix: string, msg: MessageFunction, data: ContactRecord): Row[] {
  const { cpkkAnrede, cpkkFirma, cpkkNameLang, cpkkVorname, cpkkName } = data.zavrcpkk
  const rowsOf = (group: string, classes: string, maxlength: number, isShown = true) =>
    textRows(prefix, msg, classes, maxlength, { rowClasses: [prefix + group], isShown })
  // The insurer's own panel has no person: first name, last name and txtAddition become undefined
  // there.
  const isParty = prefix !== 'insurance'
  const insurer = rowsOf('insurance', 'stdTxt company', 30)
  const company = rowsOf('company', 'stdTxt company', 30)
  const person = rowsOf('person', 'stdTxt person', 30, isParty)
  // One field serves both kinds of address.
  const zip = data.cbPOBox ? data.cpanPlzPostf || data.cpanPlzStr : data.cpanPlzStr || data.cpanPlzPostf
  // The city has a field for each kind of address, but the zip only one, whose row therefore has
  // no group class.
  return [
    clientNumberRow(prefix, msg, data.clientNumber),
    toSelectCbo(prefix, msg, {
      label: 'country',
      suffix: 'cboCountryClient',
      options: data.countryItems,
      classes: 'cboCountry',
    }),
    toSelectCbo(prefix, msg, {
      label: 'addressType',
      suffix: 'cboTitle',
      options: cpkkAnrede,
      classes: 'stdTxt cboTitle',
    }),
    textRows(prefix, msg, 'stdTxt cboTitle combobox_input')('title', 'cboTitlePrint', data.titlePrint),
    insurer('insurance', 'txtInsuranceName', cpkkFirma),
    insurer('addressAddition', 'txtAddressAddition1', cpkkVorname),
    insurer('addressAddition', 'txtAddressAddition2', cpkkName),
    company('name1', 'txtName1', cpkkFirma),
    company('name2', 'txtName2', cpkkNameLang),
    person('firstName', 'txtFirstName', cpkkVorname),
    person('lastName', 'txtLastName', cpkkName),
    toInput(prefix, msg, { label: 'poBoxCheckbox', suffix: 'cbPOBox', type: 'checkbox' }),
    rowsOf('noPOBox', 'stdTxt', 100, isParty)('addressAddition', 'txtAddition', data.cpanZusatz),
    streetRow(prefix, msg, data),
    rowsOf('POBox', 'txtPOBox', 55)('poBoxAddress', 'txtPOBox', data.cpanPostfach),
    textRows(prefix, msg, 'txtZip', 20)('zip', 'txtZip', zip),
    rowsOf('noPOBox', 'txtCity', 30)('city', 'txtCity', data.cpanOrt),
    rowsOf('POBox', 'txtCity', 30)('city', 'txtCityPOBox', data.cpanOrtPostf),
  ]
}

/**
 * Both forms of the question use the same field name, prefix and "rbsPreTaxAuthorized", so the
 * answer arrives under one key whichever is drawn.
 */
function preTaxRow(prefix: string, msg: MessageFunction, data: ContactRecord): ColumnRow {
  if (data.isVvdEvent)
    return toSelectCbo(prefix, msg, {
      label: 'preTaxAuthorized',
      suffix: 'rbsPreTaxAuthorized',
      options: data.rbsPreTaxAuthorized,
    })
  const name = `${prefix}rbsPreTaxAuthorized`
  // The radio button lies inside its label, which makes the text clickable without a `for`. The
  // comparison is strict: "1" checks yes, "2" checks no, and null or undefined leaves both open.
  const answer = (value: string, label: string): InputEntry => ({
    tag: 'label',
    class: 'contactAnswer',
    sub: { tag: 'input', type: 'radio', id: name + value, name, value, checked: data.rbsPreTaxAuthorizedFor === value },
    html: labelOf(msg, label),
  })
  return { label: labelOf(msg, 'preTaxAuthorized'), input: [answer('2', 'no'), answer('1', 'yes')] }
}

export function getContactTemplateRightCol(
  prefix: string,
  msg: MessageFunction,
  data: ContactRecord,
  params?: ContactParams | null,
): Row[] {
  const numbers = data.zavrcpkk
  const isParty = prefix !== 'insurance'
  // With code, area, slash and extension a number has more than 20 signs, and without its end it is another one.
  const phone = textRows(prefix, msg, 'txtPhone', 40)
  const officePhone = textRows(prefix, msg, 'txtPhone', 40, { rowClasses: [`${prefix}person`, `${prefix}officePhone`] })
  // Without params, or without this member, the row is shown. False drops it, and for the
  // insurance panel it is dropped whatever the params say.
  const plate = textRows(prefix, msg, 'txtRegistrationNumber', 20, {
    isShown: isParty && (params?.showRegistrationNumber ?? true),
  })
  // Their classes have no prefix: the page shows them for the countries that need them.
  const paper = (rowClass: string) =>
    textRows(prefix, msg, 'stdTxt', 20, { rowClasses: [rowClass], isShown: prefix === 'opponent' })
  // For "insurance" only the first five of the ten places are filled. The three papers are there
  // for "opponent" alone.
  return [
    phone('phone', 'txtPhone', numbers.cpkkTelPrivat),
    officePhone('phoneCompany', 'txtPhoneOffice', numbers.cpkkTelGesch),
    phone('phoneMobile', 'txtPhoneMobile', numbers.cpkkTelMobil),
    phone('fax', 'txtFax', numbers.cpkkTelFax),
    // The beginning of a longer address would be another one.
    textRows(prefix, msg, 'stdTxt', 200)('email', 'txtEmail', numbers.cpkkEMail),
    plate('registrationNumber', 'txtRegistrationNumber', data.registrationNumber),
    isParty ? preTaxRow(prefix, msg, data) : undefined,
    paper('trCauserPassport')('passport', 'causerPassport', data.causerPassport),
    paper('trCauserPts')('pts', 'causerPts', data.causerPts),
    paper('trCauserPolis')('insuranceNumber', 'causerPolis', data.causerPolis),
  ]
}
