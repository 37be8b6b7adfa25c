/** Tax, the limits of the traffic light, and what stands on every printed sheet. */
import type { ColumnRow } from '../../../www/zod/global/templates/chapterCol.ts'
import type { VatRow } from '../../../www/zod/mervalo/settings/records.ts'
import type { CustomerSettings } from '../../customerSettings.ts'
import { sayIn, filled } from '../../language.ts'
import { profileOf, type Country } from '../../samples/profiles.ts'
import { findOwnContract, type WebCall } from '../call.ts'
import { homeCountryOf } from '../company.ts'
import {
  allCountries,
  codeOf,
  countryRow,
  invalid,
  numberIn,
  numberText,
  textIn,
  type CustomerChapter,
} from './form.ts'

/** By the setting: its field, its class, and its label in English and German. */
const printPositions = {
  headerHeight: [
    'inpPrintHeaderHeight',
    'printHeightSetting',
    'Least height of the header',
    'Mindesthöhe der Kopfzeile',
  ],
  headerIndent: ['inpPrintHeaderX', 'printXSetting', 'Indent of the header', 'Einzug der Kopfzeile'],
  footerHeight: [
    'inpPrintFooterHeight',
    'printHeightSetting',
    'Least height of the footer',
    'Mindesthöhe der Fußzeile',
  ],
  footerIndent: ['inpPrintFooterX', 'printXSetting', 'Indent of the footer', 'Einzug der Fußzeile'],
} as const
/**
 * Object.keys yields plain strings, so the cast brings the setting names back. Both rows() and
 * read() walk this list, so a position added above is drawn and read alike.
 */
const positionNames = Object.keys(printPositions) as (keyof typeof printPositions)[]

/**
 * The country of the open contract goes before the company's home country. rows() names it beside
 * the VAT choice.
 */
export function activeCountryOf(call: WebCall): Country {
  const contract = findOwnContract(call)
  return contract ? profileOf(contract).country : homeCountryOf(call)
}

/** All own rates are required, so they begin as the maker's. */
export const vatRows = (call: WebCall, { vatRates }: CustomerSettings): VatRow[] =>
  allCountries.map((country) => ({
    ...countryRow(call, country),
    vatCurrent: country.vat,
    vatUser: vatRates[country.iso] ?? country.vat,
  }))

/**
 * Draws the fields that read() looks up by the same names. A name changed on one side only makes
 * read() take the field for not sent, and it then quietly keeps the present setting.
 */
function rows(call: WebCall, settings: CustomerSettings): ColumnRow[] {
  const say = sayIn(call.language)
  const { countryName, countryCode } = countryRow(call, activeCountryOf(call))
  // Both radio buttons share one name, so the browser lets only one be ticked, and its value is
  // what read() compares with 'user'. The marker's id ends in the country's code, as in
  // imgVatZav_D, and it stays hidden beside the button that is not ticked.
  const source = (label: string, id: string, value: string, marker: string, checked: boolean): ColumnRow => ({
    label,
    input: [
      { type: 'radio', name: 'optVatRateSource', id, value, checked },
      {
        tag: 'span',
        id: marker + countryCode,
        class: 'vatMarker',
        hidden: !checked,
        html: filled(say('in use ({0})', 'in Gebrauch ({0})'), countryName),
      },
    ],
  })
  // A null value becomes an empty field. Six signs are enough for the largest values that read()
  // accepts, such as 199.00 or 999.99.
  const number = (label: string, id: string, value: number | null, unit?: string, cssClass = ''): ColumnRow => ({
    label,
    input: [
      {
        id,
        name: id,
        value: numberText(call, value),
        class: `virtualKeyboard ${cssClass}`,
        maxlength: 6,
        size: 6,
        inputmode: 'decimal',
        'data-keyboard-layout': 'custom-float',
      },
      unit ? { tag: 'span', html: unit } : null,
    ],
  })
  const ofValue = say('% of the vehicle’s value', '% des Fahrzeugwerts')
  const { hasOwnVat, lowerLimit, upperLimit } = settings
  return [
    number(say('Traffic light: yellow from', 'Ampel: Gelb ab'), 'inputReprocurementLowerLimit', lowerLimit, ofValue),
    number(say('Traffic light: red above', 'Ampel: Rot über'), 'inputReprocurementHighLimit', upperLimit, ofValue),
    number(say('Processing fee (Netherlands)', 'Bearbeitungsgebühr (Niederlande)'), 'inpFeeAE', settings.processingFee),
    source(say('Preset VAT rates', 'Vorgegebene MwSt.-Sätze'), 'optVatRateSourceZav', 'zav', 'imgVatZav_', !hasOwnVat),
    source(say('Own VAT rates', 'Eigene MwSt.-Sätze'), 'optVatRateSourceUser', 'user', 'imgVatUser_', hasOwnVat),
    ...positionNames.map((name) => {
      const [id, cssClass, english, german] = printPositions[name]
      return number(say(english, german), id, settings[name], 'cm', cssClass)
    }),
  ]
}

/**
 * For settings that have no empty state: a field that is not sent keeps the present value, as in
 * numberIn, but an emptied one is refused.
 */
function requiredIn(call: WebCall, name: string, max: number, present: number): number {
  const value = numberIn(call, name, max, present)
  if (value === null) throw invalid(call, '')
  return value
}

/**
 * Throws at the first value it refuses and stores nothing itself, so a wrong field leaves the
 * whole chapter as it was.
 */
function read(call: WebCall, present: CustomerSettings): Partial<CustomerSettings> {
  const lowerLimit = requiredIn(call, 'inputReprocurementLowerLimit', 199, present.lowerLimit)
  const upperLimit = requiredIn(call, 'inputReprocurementHighLimit', 199, present.upperLimit)
  // Compares the results, not the sent fields, because a request may name just one limit: a lower
  // limit of 150 fails against a present upper limit of 100. Equal limits pass.
  if (lowerLimit > upperLimit) throw invalid(call, numberText(call, lowerLimit))
  // A copy, since customerChangesIn compares the result with the present settings afterwards.
  // Writing into those would make the change look like none.
  const vatRates = { ...present.vatRates }
  for (const country of allCountries) {
    const name = `inpVatRateByUser_${codeOf(country)}`
    // Only a sent field gets an entry; a country without one goes on showing its preset rate in
    // vatRows. As the field is known to be there, the last argument is not used as a fallback.
    if (call.parameters.has(name)) vatRates[country.iso] = requiredIn(call, name, 99.99, country.vat)
  }
  // Null means that the choice was not sent and stays as it is. Of the sent values only 'user'
  // turns the own rates on.
  const source = call.parameters.get('optVatRateSource')
  return {
    lowerLimit,
    upperLimit,
    vatRates,
    hasOwnVat: source === null ? present.hasOwnVat : source === 'user',
    processingFee: numberIn(call, 'inpFeeAE', 999.99, present.processingFee),
    printHeader: textIn(call, 'jtePrintHeader', 50_000, present.printHeader),
    printFooter: textIn(call, 'jtePrintFooter', 50_000, present.printFooter),
    ...Object.fromEntries(
      positionNames.map((name) => [name, numberIn(call, printPositions[name][0], 19.99, present[name])]),
    ),
  }
}

export const general: CustomerChapter = { title: 'vehicleRepair.lbl.settingsGeneral', rows, read }
