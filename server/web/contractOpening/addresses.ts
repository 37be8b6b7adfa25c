/** A contract's parties as the address panels show and send them. */
import type { AddressRecord } from '../../../www/zod/mervalo/contractOpening/records.ts'
import type { Language } from '../../handler.ts'
import { entryOf } from '../../joinTables.ts'
import { sayIn } from '../../language.ts'
import type { Contract, ContractParty, PartyRole } from '../../contracts/contract.ts'
import { printTitleOf } from '../../contracts/partyAddress.ts'
import { addressCountries } from '../../samples/dataCountries.ts'
import { profileOf } from '../../samples/profiles.ts'
import { UnreadableEntry, type Form } from './kinds.ts'

/** Their chapters show in Switzerland, and elsewhere when the contract has such a party. */
export const furtherRoles = [
  'driver',
  'garage',
  'expert',
  'insured',
  'bodybuilder',
  'painter',
  'inspection',
  'opponentCH',
] as const

/** By the prefix of the panel. */
export const roles = {
  owner: 'owner',
  opponent: 'opponent',
  insurance: 'insurer',
  insurant: 'policyHolder',
  ...(Object.fromEntries(furtherRoles.map((role) => [role, role])) as Record<(typeof furtherRoles)[number], PartyRole>),
} as const satisfies Record<string, PartyRole>
export type Prefix = keyof typeof roles
/**
 * Object.keys is typed as plain strings, hence the cast. The order is that of roles: the four main
 * parties first, then the further ones.
 */
export const prefixes = Object.keys(roles) as Prefix[]

/** The fields that hold one member each, by the end of their names. */
const members = {
  clientNumber: 'clientNumber',
  txtAddition: 'addressAddition',
  txtStreet1: 'street',
  txtStreetNumber1: 'houseNumber',
  txtPOBox: 'poBox',
  txtCity: 'city',
  txtCityPOBox: 'poBoxCity',
  txtPhone: 'phone',
  txtPhoneOffice: 'officePhone',
  txtPhoneMobile: 'mobile',
  txtFax: 'fax',
  txtEmail: 'email',
  txtRegistrationNumber: 'plate',
  causerPassport: 'passport',
  causerPts: 'vehiclePassport',
  causerPolis: 'policyNumber',
} as const satisfies Record<string, keyof ContractParty>

/** One field shows the postcode of the box or of the street; a second one, out of sight, keeps the other. */
const postcodesOf = ({ hasPoBox, postalCode = '', poBoxPostalCode = '' }: Partial<ContractParty>): Form =>
  hasPoBox
    ? { txtZip: poBoxPostalCode || postalCode, txtZipAside: postalCode }
    : { txtZip: postalCode || poBoxPostalCode, txtZipAside: poBoxPostalCode }

/**
 * The way back from postcodesOf: the box decides which of the two fields is whose. With the box
 * on, 20111 in txtZip and 20095 in txtZipAside are stored as 20095 for the street and 20111 for
 * the box.
 */
const postcodesIn = ({ cbPOBox, txtZip, txtZipAside }: Form): Pick<ContractParty, 'postalCode' | 'poBoxPostalCode'> =>
  cbPOBox === 'on'
    ? { postalCode: txtZipAside || undefined, poBoxPostalCode: txtZip || undefined }
    : { postalCode: txtZip || undefined, poBoxPostalCode: txtZipAside || undefined }

/**
 * The key is what a party stores; the two texts are the English and the German one.
 */
const titles = [
  ['titleMr', 'Mr', 'Herr'],
  ['titleMrs', 'Ms', 'Frau'],
  ['titleCompany', 'Company', 'Firma'],
] as const

/**
 * An unknown title gives an empty text, which check relies on to refuse it.
 */
function titleText(title: string, language: Language): string {
  const known = titles.find(([key]) => key === title)
  return known ? sayIn(language)(known[1], known[2]) : ''
}

const addressCountryOf = (iso: string): string => entryOf(addressCountries, iso) ?? iso
/**
 * Undoes addressCountryOf, so D becomes DE again. A code that the table lacks passes through both
 * ways unchanged.
 */
const isoOf = (code: string): string =>
  Object.keys(addressCountries).find((iso) => addressCountries[iso] === code) ?? code

/** A case knows a person by the whole name only; its last word is taken for the surname. */
function personOf({ name, firstName = name.replace(/\s*\S*$/, '') }: ContractParty): [string, string] {
  // The stored name has to begin with the first name, because the surname is cut off by length.
  // Without a first name a two-word name is split at its last gap, and a single word is all
  // surname.
  return [firstName, name.slice(firstName.length).trim()]
}

/**
 * A party without a title counts as a company when it has a name but no first name. An empty first
 * name is not an absent one, so a person saved with a surname alone stays a person. A party known
 * by its plate only gets no title.
 */
function titleOf(prefix: Prefix, party: ContractParty | undefined): string {
  if (prefix === 'insurance') return 'titleCompany'
  return party?.title ?? (party?.name && party.firstName === undefined ? 'titleCompany' : '')
}

/** The texts of a panel by the ends of their names, as they stand once it is drawn. */
export function panelOf(contract: Contract, prefix: Prefix, language: Language): Form {
  // A role without a party still gives a full panel of empty texts. The title is asked of the
  // stored party, so nobody is given the title of a company.
  const stored = contract.parties[roles[prefix]]
  const party = stored ?? { name: '' }
  const cboTitle = titleOf(prefix, stored)
  const isCompany = cboTitle === 'titleCompany'
  const [company, secondLine] = isCompany ? [party.name, party.nameAddition ?? ''] : ['', '']
  // The pair has two uses: the first and last name of a person, or the two further address lines
  // of an insurer. Another company leaves both empty.
  const [first = '', last = ''] = isCompany
    ? prefix === 'insurance'
      ? [party.addressLine1, party.addressLine2]
      : []
    : personOf(party)
  return {
    ...Object.fromEntries(Object.entries(members).map(([suffix, member]) => [suffix, party[member] ?? ''])),
    ...postcodesOf(party),
    cboCountryClient: addressCountryOf(party.country || profileOf(contract).country.iso),
    cboTitle,
    cboTitlePrint: printTitleOf({ ...party, title: cboTitle }, language),
    txtName1: company,
    txtName2: secondLine,
    txtFirstName: first,
    txtLastName: last,
    // A panel shows the same texts in the rows of an insurer.
    txtInsuranceName: company,
    txtAddressAddition1: first,
    txtAddressAddition2: last,
    cbPOBox: party.hasPoBox ? 'on' : '',
    rbsPreTaxAuthorized: party.deductsTax ? '1' : '2',
  }
}

/**
 * The way back from the names in panelOf. An insurer is read from the rows with txtInsuranceName
 * and the address additions, although the panel fills the other name fields with the same texts.
 */
function namesIn(
  panel: Form,
  prefix: Prefix,
  stored: ContractParty | undefined,
): Pick<ContractParty, 'name'> & Partial<ContractParty> {
  const { txtInsuranceName = '', txtName1 = '', txtName2, txtFirstName = '', txtLastName } = panel
  if (prefix === 'insurance')
    return {
      name: txtInsuranceName,
      nameAddition: txtName2,
      addressLine1: panel.txtAddressAddition1,
      addressLine2: panel.txtAddressAddition2,
    }
  if (panel.cboTitle === 'titleCompany') return { name: txtName1, nameAddition: txtName2 }
  // A person's panel has no row for it.
  const nameAddition = titleOf(prefix, stored) === 'titleCompany' ? undefined : stored?.nameAddition
  // The first name is stored even when it is empty, which is what tells titleOf next time that
  // this is a person. The name starts with it, as personOf needs.
  return { name: `${txtFirstName} ${txtLastName}`.trim(), firstName: txtFirstName, nameAddition }
}

/**
 * Looks only at the fields that were sent and throws on the first bad one: a text over 200
 * characters, an unknown title, or a country that is not one to three capitals. An absent country
 * passes as D; an empty one is reported as a question mark.
 */
function check(changed: Form): void {
  const { cboTitle, cboCountryClient = 'D' } = changed
  const unreadable = [
    Object.values(changed).find(({ length }) => length > 200),
    cboTitle && !titleText(cboTitle, 'en') && cboTitle,
    !/^[A-Z]{1,3}$/.test(cboCountryClient) && (cboCountryClient || '?'),
  ].find(Boolean)
  if (unreadable) throw new UnreadableEntry(unreadable)
}

/** Chosen, not typed: they alone are nobody's. */
const choices = new Set(['country', 'title', 'printTitle', 'hasPoBox', 'deductsTax'])

/**
 * True once some member beyond the choices has a value. A party with just a title and a country is
 * nobody, and so is an absent one.
 */
const namesAnybody = (party: Partial<ContractParty> = {}): boolean =>
  Object.entries(party).some(([name, value]) => value && !choices.has(name))

/** Lays the changed fields of a panel over its party. A panel that says nothing leaves no party. */
export function writePanel(contract: Contract, prefix: Prefix, changed: Form, language: Language): void {
  // Comes before the contract is touched, so a refused panel leaves it as it was.
  check(changed)
  const role = roles[prefix]
  // The current panel lies underneath, so fields that were not sent are written back with the
  // texts they already have.
  const typed = Object.entries({ ...panelOf(contract, prefix, language), ...changed })
  const panel = Object.fromEntries(typed.map(([suffix, text]) => [suffix, text.trim()]))
  const stored = contract.parties[role]
  // Emptied fields become undefined, not empty texts, so that they count as nothing in
  // namesAnybody.
  const texts = {
    ...Object.fromEntries(Object.entries(members).map(([suffix, member]) => [member, panel[suffix] || undefined])),
    ...postcodesIn(panel),
  }
  const names = namesIn(panel, prefix, stored)
  // A printed title that equals the usual one is not stored. It then follows the language of the
  // letter; a stored one would stay the same in each language.
  const usualTitle = printTitleOf({ title: panel.cboTitle }, language)
  // The party is built anew and replaces the stored one, so a member that is not named here is
  // lost. The tax answer is taken only if it was sent, because a panel shows 2 both for a no and
  // for no answer yet.
  const party: ContractParty = {
    ...texts,
    ...names,
    title: panel.cboTitle || undefined,
    printTitle: (panel.cboTitlePrint !== usualTitle && panel.cboTitlePrint) || undefined,
    country: isoOf(panel.cboCountryClient!),
    hasPoBox: panel.cbPOBox === 'on' || undefined,
    deductsTax: 'rbsPreTaxAuthorized' in changed ? panel.rbsPreTaxAuthorized === '1' : stored?.deductsTax,
  }
  const isAbroad = party.country !== profileOf(contract).country.iso
  // A country or an answer may be chosen first. What is left of an emptied panel is nobody.
  const isBegun = !namesAnybody(stored) && (isAbroad || party.deductsTax)
  if (isBegun || namesAnybody(party)) contract.parties[role] = party
  else delete contract.parties[role]
}

function countryItemsWith(chosen: string, language: Language): AddressRecord['countryItems'] {
  const names = new Intl.DisplayNames(language, { type: 'region' })
  // The chosen code is added so that a country outside the table can still be shown as selected;
  // the set drops it if it is listed already. Codes that don't lead to two capitals are shown as
  // they are, since DisplayNames throws on malformed ones. Sorting is by the shown name, so the
  // order differs with the language.
  return [...new Set([...Object.values(addressCountries), chosen])]
    .map((key) => ({
      key,
      value: /^[A-Z]{2}$/.test(isoOf(key)) ? names.of(isoOf(key))! : key,
      selected: key === chosen,
    }))
    .toSorted((a, b) => a.value.localeCompare(b.value, language))
}

/**
 * Reads the party through panelOf, so the page starts from the same texts that writePanel later
 * lays the changes over.
 */
export function addressRecordOf(contract: Contract, prefix: Prefix, language: Language): AddressRecord {
  const panel = panelOf(contract, prefix, language)
  const printed = (title: string): string[] => [printTitleOf({ title }, language)]
  const empty = { key: '', value: sayIn(language)('Please select', 'Bitte auswählen') }
  // The postcodes go out under fixed names here: whichever field holds it, cpanPlzStr is the
  // street's and cpanPlzPostf the box's.
  return {
    idPrefix: prefix,
    zavrcpkk: {
      cpkkAnrede: [empty, ...titles.map(([key]) => ({ key, value: titleText(key, language) }))],
      cpkkFirma: panel.txtName1,
      cpkkNameLang: panel.txtName2,
      cpkkVorname: panel.txtFirstName,
      cpkkName: panel.txtLastName,
      cpkkTelPrivat: panel.txtPhone,
      cpkkTelGesch: panel.txtPhoneOffice,
      cpkkTelMobil: panel.txtPhoneMobile,
      cpkkTelFax: panel.txtFax,
      cpkkEMail: panel.txtEmail,
    },
    titleCpkk: panel.cboTitle,
    titlePrint: panel.cboTitlePrint,
    titlesPrint: { company: printed('titleCompany'), personMr: printed('titleMr'), personMrs: printed('titleMrs') },
    clientNumber: panel.clientNumber,
    countryItems: countryItemsWith(panel.cboCountryClient!, language),
    cbPOBox: panel.cbPOBox === 'on',
    cpanStrasse: panel.txtStreet1,
    cpanStrNr: panel.txtStreetNumber1,
    cpanZusatz: panel.txtAddition,
    cpanPostfach: panel.txtPOBox,
    cpanPlzStr: panel.cbPOBox ? panel.txtZipAside : panel.txtZip,
    cpanPlzPostf: panel.cbPOBox ? panel.txtZip : panel.txtZipAside,
    cpanOrt: panel.txtCity,
    cpanOrtPostf: panel.txtCityPOBox,
    registrationNumber: panel.txtRegistrationNumber,
    rbsPreTaxAuthorizedFor: panel.rbsPreTaxAuthorized,
    causerPassport: panel.causerPassport,
    causerPts: panel.causerPts,
    causerPolis: panel.causerPolis,
  }
}
