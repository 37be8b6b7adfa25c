/** The data of a case that a letter can refer to. */
import type { TextBlockFieldCategory } from '../../www/app/case/textBlocks/fieldSettings.ts'
import { memberOf, partOf } from '../../www/app/results/resultsFormula.ts'
import { payeeDeductsTax } from '../../www/app/results/taxationFormula.ts'
import { readingsOf } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import { formatted } from '../calculation/reportTables.ts'
import { escape } from '../escape.ts'
import { partyIn } from '../contracts/fromCase.ts'
import { amountOn, isClaimTold, resultsIn } from '../results/amounts.ts'
import { excessOffClaim } from '../results/repairByHand.ts'
import type { CaseRecord, Participant } from '../samples/caseRecord.ts'
import { sayIn, type WrittenLanguage } from '../language.ts'

export interface Letter {
  record: CaseRecord
  /** Who gets it. */
  participant?: Participant
  /**
   * Chooses the wording of remarks and, together with the currency, how numbers are written.
   */
  language: WrittenLanguage
  /** Of the amounts; "EUR" unless said otherwise. */
  currency?: string
}

/**
 * `en` and `de` are the labels that a placeholder shows while the letter is still a template. The
 * value itself comes from `read`, once the letter is filled.
 */
export interface CaseField extends Record<WrittenLanguage, string> {
  /** Decimals are amounts of money. */
  datatype: 'TEXT' | 'TIMESTAMP' | 'INTEGER' | 'DECIMAL'
  /** The member of the case's results that it quotes. */
  amount?: string
  /** The path of the field that has its unit. It is written with it, wherever the letter doesn't quote both. */
  unit?: string
  /** Said behind the value. */
  remark?(letter: Letter): string | undefined
  /**
   * Undefined, null and blank text all count as missing, and the filled letter shows a dash for
   * them. Zero is a value: an amount of 0 is written as "0,00 EUR" in a German letter.
   */
  read(letter: Letter): unknown
}

const field = (
  en: string,
  de: string,
  read: CaseField['read'],
  datatype: CaseField['datatype'] = 'TEXT',
): CaseField => ({
  en,
  de,
  read,
  datatype,
})
const admin = (name: string) => (letter: Letter) => letter.record.admin_data[name]
const vehicle = (name: string) => (letter: Letter) => letter.record.vehicle_data[name]
/**
 * Both mileage fields go by this one reading, so that the number and its unit belong together.
 * Without a reading both are missing, and the unit doesn't fall back to "km" on its own.
 */
const reading = (letter: Letter) => readingsOf(letter.record.vehicle_data)[0]
/**
 * The name is used twice: to read the value out of what `resultsIn` gives for that part, and as
 * the `amount` that tells which result the field quotes. It must therefore be the plain name, such
 * as `costs_repair_gross`, even for a record that has its figure under `costs_repair_gross_zav`.
 */
const amount = (en: string, de: string, part: keyof CaseRecord['result'], name: string): CaseField => ({
  ...field(en, de, ({ record }) => resultsIn(record, part)[name], 'DECIMAL'),
  amount: name,
})
/**
 * An excess of 300 gives "nach 300,00 EUR Selbstbeteiligung" in a German letter. The brackets
 * round it are added when the letter is filled, so they don't belong in here.
 */
function remarkOnExcess({ record, language, currency = 'EUR' }: Letter): string | undefined {
  const excess = excessOffClaim(record)
  // Zero is treated like no excess, as a claim from which nothing was taken off needs no remark.
  if (!excess) return undefined
  const amount = `${formatted(excess, language, currency)} ${currency}`
  return sayIn(language)(`after the excess of ${amount}`, `nach ${amount} Selbstbeteiligung`)
}
/**
 * An amount that is quoted only where `isClaimTold` agrees for this record and name. Otherwise it
 * reads as undefined, so the letter shows a dash even though the record has a figure: on a total
 * loss, a diminution in value of 300 isn't quoted.
 */
const ofRepair = (en: string, de: string, name: string): CaseField => {
  const told = amount(en, de, 'calculation', name)
  return { ...told, read: (letter) => (isClaimTold(letter.record, name) ? told.read(letter) : undefined) }
}
/**
 * Only the claim amounts carry the remark on the excess; the diminution in value is made by
 * `ofRepair` alone and has none.
 */
const claim = (...names: Parameters<typeof ofRepair>): CaseField => ({ ...ofRepair(...names), remark: remarkOnExcess })
/** Of a vehicle, with tax. Whoever deducts the tax is paid without it. */
function valueOf(en: string, de: string, block: 'replacement_value' | 'price_salvage'): CaseField {
  // Worked out once, because the field reads this member and the remark compares the untaxed
  // amount with it.
  const gross = memberOf(block, 'gross')
  return {
    ...amount(en, de, partOf(block), gross),
    // For a payee who deducts tax, a salvage value of 1190 gross and 1000 net is quoted as
    // "1.190,00 EUR" with "1.000,00 EUR ohne MwSt." behind it. The gross value stays in front, as
    // the field's label promises it.
    remark({ record, language, currency = 'EUR' }) {
      const values = record.result[partOf(block)]
      const untaxed = amountOn(record, block, 'net')
      // No remark where the payee doesn't deduct tax, where there is no net amount, or where net
      // equals gross and the letter would say the same figure twice.
      if (!payeeDeductsTax(record) || untaxed === undefined || untaxed === values[gross]) return undefined
      const told = `${formatted(untaxed, language, currency)} ${currency}`
      return sayIn(language)(`${told} without tax`, `${told} ohne MwSt.`)
    },
  }
}
/**
 * A case without such a party gives an empty name, which the letter shows as a dash.
 */
const party = (type: string) => (letter: Letter) => nameOf(partyIn(letter.record, type))

/**
 * Empty parts are dropped before joining, so no separator is left over: with only a postal code
 * and a city, the address has no comma in front.
 */
const joined = (parts: unknown[], separator = ' '): string => parts.filter(Boolean).join(separator)
const nameOf = (participant?: Participant): string => joined([participant?.name1, participant?.name2])
function addressOf({ participant }: Letter): string {
  // A letter without a participant, or a participant without an address, leaves all four
  // undefined. The address is then an empty string instead of an error.
  const { street, number, postalcode, city } = participant?.address ?? {}
  return joined([joined([street, number]), joined([postalcode, city])], ', ')
}

/** A field's path is the key of its category and its own, joined by "/". Stored letters rely on it. */
const categories: Record<string, Record<WrittenLanguage, string> & { fields: Record<string, CaseField> }> = {
  case: {
    en: 'Case',
    de: 'Fall',
    fields: {
      number: field('Case number', 'Fallnummer', admin('case_no')),
      claim_number: field('Claim number', 'Schadennummer', admin('claim_number')),
      policy_number: field('Policy number', 'Versicherungsschein-Nr.', admin('policy_number')),
      claim_date: field('Date of the damage', 'Schadentag', admin('claim_date'), 'TIMESTAMP'),
      claim_location: field('Place of the damage', 'Schadenort', admin('claim_location')),
      order_date: field('Date of the order', 'Auftragsdatum', admin('case_date_of_order'), 'TIMESTAMP'),
      assessor: field('Assessor', 'Sachverständiger', admin('assessor')),
      office: field('Office', 'Büro', admin('office')),
    },
  },
  vehicle: {
    en: 'Vehicle',
    de: 'Fahrzeug',
    fields: {
      plate: field('Number plate', 'Kennzeichen', vehicle('vehicle_plate_number')),
      plate_opponent: field(
        'Number plate of the third party',
        'Kennzeichen des Unfallgegners',
        vehicle('vehicle_plate_number_opponent'),
      ),
      manufacturer: field('Make', 'Hersteller', vehicle('vehicle_manufacturer')),
      model: field('Model', 'Modell', vehicle('vehicle_model')),
      vin: field('VIN', 'FIN', vehicle('vehicle_vin')),
      first_registration: field(
        'First registration',
        'Erstzulassung',
        vehicle('vehicle_first_registration'),
        'TIMESTAMP',
      ),
      mileage: {
        ...field('Mileage', 'Laufleistung', (letter) => reading(letter)?.mileage, 'INTEGER'),
        unit: 'vehicle/mileage_unit',
      },
      mileage_unit: field(
        'Unit of the mileage',
        'Einheit der Laufleistung',
        (letter) => reading(letter) && (reading(letter)?.unitText ?? 'km'),
      ),
    },
  },
  parties: {
    en: 'Parties',
    de: 'Beteiligte',
    fields: {
      recipient: field('Recipient', 'Empfänger', ({ participant }) => nameOf(participant)),
      recipient_address: field('Address of the recipient', 'Anschrift des Empfängers', addressOf),
      customer: field('Customer', 'Auftraggeber', party('CU')),
      owner: field('Vehicle owner', 'Fahrzeughalter', party('VO')),
      insurer: field('Insurance company', 'Versicherung', party('IN')),
      body_shop: field('Body shop', 'Werkstatt', party('BS')),
    },
  },
  result: {
    en: 'Result',
    de: 'Ergebnis',
    fields: {
      repair_net: amount('Repair cost, net', 'Reparaturkosten netto', 'calculation', 'costs_repair_net'),
      repair_gross: amount('Repair cost, gross', 'Reparaturkosten brutto', 'calculation', 'costs_repair_gross'),
      claim_net: claim('Claim amount, net', 'Schadenbetrag netto', 'claims_amount_net'),
      claim_gross: claim('Claim amount, gross', 'Schadenbetrag brutto', 'claims_amount_gross'),
      reduced_value: ofRepair('Diminution in value', 'Merkantile Wertminderung', 'reduced_market_value'),
      replacement_value: valueOf('Replacement value, gross', 'Wiederbeschaffungswert brutto', 'replacement_value'),
      salvage_value: valueOf('Salvage value, gross', 'Restwert brutto', 'price_salvage'),
    },
  },
}

/**
 * The categories laid out flat by path, so that a placeholder's `data-xpath` finds its field in
 * one step. Each entry also keeps the key of its category: "vehicle/mileage" has the key
 * "vehicle", from which `caseField` takes the category's label.
 */
export const caseFields = new Map<string, CaseField & { key: string }>(
  Object.entries(categories).flatMap(([key, { fields }]) =>
    Object.entries(fields).map(([name, field]) => [`${key}/${name}`, { ...field, key }] as const),
  ),
)

/**
 * The names follow the language asked for, while `group_name_translations` has both, English
 * first. `xpath` is built in the same way as the keys of `caseFields`; if the two differed, a
 * placeholder inserted from this list would be filled with a dash.
 */
export const fieldCategoriesIn = (language: WrittenLanguage): TextBlockFieldCategory[] =>
  Object.entries(categories).map(([key, category]) => ({
    name: category[language],
    group_translation_key: key,
    group_name_translations: [category.en, category.de],
    fields: Object.entries(category.fields).map(([name, field]) => ({
      name: field[language],
      xpath: `${key}/${name}`,
      datatype: field.datatype,
    })),
  }))

/** The placeholder of a field, for prepared texts: `caseField('vehicle/plate', 'de')`. */
export function caseField(path: string, language: WrittenLanguage): string {
  const field = caseFields.get(path)
  // A mistyped path in a prepared text fails here at once. In a finished letter an unknown path
  // would only turn into a dash.
  if (!field) throw new Error(`"${path}" is no field of a case`)
  const category = categories[field.key]![language]
  // Filling goes by the class and `data-xpath` alone; label and category don't affect the value.
  // The label has to be escaped, since `placeholder` matches no "<" between the tags and would
  // leave such a field unfilled.
  return `<var class="qv-case-data" data-xpath="${path}" data-category="${category}">${escape(field[language])}</var>`
}
