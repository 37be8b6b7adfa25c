/*
 * Builds the participant records of sample cases from a table of people and firms. A participant
 * starts as the blank record, which already carries its type codes and their readable label, and
 * the data of a named party are then laid over it. Parties with hourly rates also get a contact
 * person and a sheet of rates, whose ids derive from the participant's id. The type codes come
 * from three lists, joined once in a fixed order that decides how labels read.
 */
import { sayIn } from '../language.ts'
import type { Language } from '../handler.ts'
import type { Participant } from './caseRecord.ts'

/** The parts that somebody can have in a case: code, English and German text. */
const general = [
  ['CU', 'Customer', 'Auftraggeber'],
  ['VO', 'Vehicle owner', 'Fahrzeughalter'],
  ['DR', 'Driver', 'Fahrer'],
  ['OP', 'Third party', 'Unfallgegner'],
  ['IN', 'Insurance company', 'Versicherung'],
  ['LA', 'Lawyer', 'Rechtsanwalt'],
  ['BS', 'Body shop', 'Werkstatt'],
] as const
/**
 * `as const` keeps the codes as literal types here and in the other two lists. Without it,
 * `ParticipantType` would widen to plain `string` and a mistyped code would pass the compiler.
 */
const custom = [
  ['LE', 'Leasing company', 'Leasinggesellschaft'],
  ['FM', 'Fleet manager', 'Fuhrparkleitung'],
] as const
const additional = [
  ['WI', 'Witness', 'Zeuge'],
  ['PO', 'Police', 'Polizei'],
  ['TO', 'Towing service', 'Abschleppdienst'],
  ['BA', 'Bank', 'Bank'],
] as const
/**
 * The lists stay apart here for callers that need them by section, while the joined list below
 * serves labels and types.
 */
export const typeSections = { general, custom, additional }
/**
 * The order of this list is the order in which `typeLabel` names the parts, so moving an entry
 * changes labels.
 */
const participantTypes = [...general, ...custom, ...additional]
/**
 * Index 0 of each entry is the code, so this is the union 'CU' | 'VO' | … and grows by itself when
 * a list gets a new entry.
 */
export type ParticipantType = (typeof participantTypes)[number][0]

/**
 * Filters the full list instead of mapping `types`, so the label follows the list's order: ['DR',
 * 'CU'] names the customer before the driver. A code given twice appears once, an unknown code is
 * left out, and no codes give an empty string.
 */
export const typeLabel = (types: readonly string[], language: Language = 'en'): string =>
  participantTypes
    .filter(([code]) => types.includes(code))
    .map(([, english, german]) => sayIn(language)(english, german))
    .join(', ')

export interface Party {
  name: string
  name2?: string
  street: string
  /**
   * Text, because house numbers can hold letters, ranges and directions, such as '5a' or '62 – 64,
   * Hinterhaus, Aufgang C'.
   */
  number: string
  /**
   * Text as well, since German postal codes can begin with a zero that a number would lose.
   */
  postalcode: string
  city: string
  /** Germany without one. */
  country?: { code: string; value: string }
  phone?: string
  mobile?: string
  email?: string
  /**
   * Also decides whether the party counts as a company: `participantOf` sets `is_company` when
   * this is missing. A person entered without it would become a company.
   */
  gender?: 'm' | 'f'
  comment?: string
  /**
   * Three states: true, false, and missing for not known, which becomes null in the participant.
   */
  deductsTax?: boolean
  /** Hourly rates, for body shops. */
  wages?: { mechanic: number; carbody: number; electric: number; paint: number }
}

/**
 * Lets an address stand on one line in the table below. Its four strings are told apart by
 * position only, so the compiler can't notice two that are swapped.
 */
const place = (street: string, number: string, postalcode: string, city: string) => ({
  street,
  number,
  postalcode,
  city,
})

/** Names, numbers and addresses that belong to nobody. */
export const parties = {
  weidmann: {
    name: 'Katharina Weidmann',
    gender: 'f',
    ...place('Lindenallee', '14', '20259', 'Hamburg'),
    phone: '+49 40 66969 214',
    mobile: '+49 176 04069 214',
    email: 'k.weidmann@example.org',
  },
  osei: {
    name: 'Daniel Osei',
    gender: 'm',
    ...place('Schanzenstraße', '88', '20357', 'Hamburg'),
    mobile: '+49 176 04069 330',
    email: 'd.osei@example.org',
  },
  brandt: {
    name: 'Heike Brandt',
    gender: 'f',
    ...place('Osterdeich', '41', '28203', 'Bremen'),
    phone: '+49 421 5550 118',
    email: 'heike.brandt@example.org',
    comment: 'Am besten nach 17 Uhr zu erreichen.',
  },
  yilmaz: {
    name: 'Emre Yılmaz',
    gender: 'm',
    ...place('Neuenfelder Straße', '5a', '21109', 'Hamburg'),
    mobile: '+49 176 04069 471',
    email: 'emre.yilmaz@example.org',
  },
  kovacs: {
    name: 'Réka Kovács',
    gender: 'f',
    ...place('Am Dobben', '23', '28203', 'Bremen'),
    mobile: '+49 176 04069 562',
    email: 'reka.kovacs@example.org',
  },
  petersen: {
    name: 'Jörg Petersen',
    gender: 'm',
    ...place('Deichreihe', '7', '25348', 'Glückstadt'),
    phone: '+49 4124 5550 37',
  },
  aebischer: {
    name: 'Nora Aebischer',
    gender: 'f',
    ...place('Rebenweg', '12', '2560', 'Nidau'),
    country: { code: 'CH', value: 'Schweiz' },
    email: 'nora.aebischer@example.org',
  },
  ferrante: {
    name: 'Luca Ferrante',
    gender: 'm',
    ...place('Via dei Vigneti', '8', '39012', 'Merano'),
    country: { code: 'IT', value: 'Italien' },
    email: 'luca.ferrante@example.org',
  },
  courier: {
    name: 'Elbkurier Logistik GmbH',
    deductsTax: true,
    ...place('Speicherkai', '3', '20457', 'Hamburg'),
    phone: '+49 40 66969 700',
    email: 'fuhrpark@elbkurier.example',
  },
  school: {
    name: 'Gemeinnützige Gesellschaft für Bildung, Begegnung und berufliche Wiedereingliederung',
    name2: 'Nordwestdeutschland mbH, Außenstelle Bremen-Vegesack, Abteilung Fuhrpark und Beschaffung',
    deductsTax: false,
    ...place('Gerhard-Rohlfs-Straße', '62 – 64, Hinterhaus, Aufgang C', '28757', 'Bremen'),
    phone: '+49 421 5550 900',
    email: 'fuhrpark.und.beschaffung.vegesack@wiedereingliederung.example',
  },
  leasing: {
    name: 'Hansa Leasing AG',
    deductsTax: true,
    ...place('Überseeallee', '10', '20457', 'Hamburg'),
    phone: '+49 40 66969 520',
    email: 'rueckgabe@hansaleasing.example',
  },
  hafenstern: {
    name: 'Hafenstern Versicherung',
    ...place('Ballindamm', '20', '20095', 'Hamburg'),
    phone: '+49 40 66969 100',
    email: 'claims@hafenstern.example',
  },
  birkental: {
    name: 'Birkental VVaG',
    ...place('Domshof', '12', '28195', 'Bremen'),
    phone: '+49 421 5550 400',
    email: 'schaden@birkental.example',
  },
  seeadler: {
    name: 'Seeadler Direkt',
    ...place('Kaiserkai', '1', '20457', 'Hamburg'),
    phone: '+49 40 66969 800',
    email: 'kfz@seeadler.example',
  },
  hahn: {
    name: 'Karosserie Hahn',
    deductsTax: true,
    ...place('Gewerbering', '18', '22525', 'Hamburg'),
    phone: '+49 40 66969 650',
    email: 'werkstatt@karosserie-hahn.example',
    wages: { mechanic: 142, carbody: 156, electric: 149, paint: 168 },
  },
  wesermann: {
    name: 'Autohaus Wesermann',
    deductsTax: true,
    ...place('Stresemannstraße', '102', '28207', 'Bremen'),
    phone: '+49 421 5550 650',
    email: 'service@wesermann.example',
    wages: { mechanic: 128, carbody: 139, electric: 134, paint: 151 },
  },
  rademacher: {
    name: 'Dr. Ines Rademacher',
    gender: 'f',
    name2: 'Kanzlei Rademacher & Kuhl',
    ...place('Gänsemarkt', '33', '20354', 'Hamburg'),
    phone: '+49 40 66969 410',
    email: 'kanzlei@rademacher-kuhl.example',
  },
} satisfies Record<string, Party>
/**
 * `satisfies` above checks the entries without widening the keys, so this is the union of the real
 * names and a misspelt party fails to compile.
 */
export type PartyName = keyof typeof parties

/** A party about whom nothing is known yet but what it is. */
export const blankParticipant = (caseId: string, id: string, types: string[]): Participant => ({
  id,
  vehicle_id: caseId,
  type: types,
  type_label: typeLabel(types),
  name1: '',
  name2: '',
  name3: '',
  gender: null,
  address: { ...place('', '', '', ''), country: { code: '', value: '' }, contacts: contactRows() },
  tax_deduction: null,
  comment: '',
  contact_person: [],
  bodyshop_details: [],
})

/**
 * Gives four rows in this order whatever is passed: missing values become '' and values after the
 * fourth are dropped. Callers must therefore fill the gaps, as `contactRows(phone, email, '',
 * mobile)` does for a party without a fax number. A single argument lands in the 'Telefon' row.
 */
export const contactRows = (...values: string[]) =>
  ['Telefon', 'E-Mail', 'Fax', 'Mobil'].map((name, index) => ({ name, value: values[index] ?? '' }))

/**
 * Keeps `name3`, `vehicle_id`, `type` and `type_label` from the blank record and replaces the
 * rest. For 'hafenstern', which has neither gender nor tax entry, this gives `is_company` true,
 * `gender` null, `tax_deduction` null and Germany as the country.
 */
export function participantOf(caseId: string, id: string, name: PartyName, types: ParticipantType[]): Participant {
  // The wider type `Party` is needed here, because the table's own type knows for each entry only
  // the fields written there, and optional ones such as `phone` could not be read from all of
  // them.
  const party: Party = parties[name]
  // The defaults turn missing contact data into '', so the rows exist even for a party without a
  // phone.
  const { street, number, postalcode, city, phone = '', mobile = '', email = '' } = party
  // The blank record must be spread first, since later properties win; at the end it would wipe
  // out the name and address. `??` rather than `||` keeps a false `deductsTax`, as 'school' has
  // it, apart from an unknown one.
  return {
    ...blankParticipant(caseId, id, types),
    name1: party.name,
    name2: party.name2 ?? '',
    gender: party.gender ?? null,
    is_company: party.gender === undefined,
    address: {
      street,
      number,
      postalcode,
      city,
      country: party.country ?? { code: 'DE', value: 'Deutschland' },
      contacts: contactRows(phone, email, '', mobile),
    },
    tax_deduction: party.deductsTax ?? null,
    comment: party.comment ?? '',
    contact_person: party.wages ? [receptionOf(id, phone)] : [],
    bodyshop_details: party.wages ? [bodyShopOf(id, party.wages)] : [],
  }
}

/**
 * The contact person of a body shop. It shares the shop's phone number, and its other three
 * contact rows stay empty. For the participant 'p1' its id is 'p1-reception'.
 */
const receptionOf = (id: string, phone: string) => ({
  id: `${id}-reception`,
  name1: 'Serviceannahme',
  comment: 'Montag bis Freitag, 7:30 bis 17:00 Uhr',
  contacts: contactRows(phone),
})

/**
 * Spreads four rates over five fields, as dents are charged at the bodywork rate. 'hahn' gets 142
 * for mechanics, 156 for both bodywork and dents, 149 for electrics and 168 for paint.
 */
function bodyShopOf(id: string, wages: NonNullable<Party['wages']>): Record<string, unknown> {
  return {
    id: `${id}-rates`,
    type_code: 'ZAV',
    title: 'Kostensätze',
    time_system: 'hour',
    repair_wage_mecanic: wages.mechanic,
    repair_wage_carbody: wages.carbody,
    repair_wage_electric: wages.electric,
    repair_wage_dents: wages.carbody,
    paint_method: 'manufacturer',
    paint_method_man_rate_type: 'excluding',
    paint_method_man_rate_value: wages.paint,
  }
}
