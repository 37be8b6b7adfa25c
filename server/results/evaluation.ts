/** Whether the repair is worth it: its cost against what it would cost to replace the vehicle. */
import { taxationOf, taxRateOf, valueRate } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom, type Taxed } from '../../www/shared/taxFormula.ts'
import { filled } from '../language.ts'
import { customerSettingsOf } from '../customerSettings.ts'
import type { Language } from '../handler.ts'
import type { Contract } from '../contracts/contract.ts'
import { hasDrawings } from '../contracts/otherModel.ts'
import { caseOfContract, deductsTaxIn } from '../contracts/toCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { profileOf, usualVatOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { outdatedValuesIn } from '../valuation/caseResults.ts'
import { mileageShare, rounded, shareAt } from '../valuation/tables.ts'
import { catalogueVehicleOf } from '../vehicleCatalogue/ofContract.ts'
import { isDrawn } from '../vehicleCatalogue/vehicles.ts'
import { besideRepairIn } from '../calculation/accidentCosts.ts'
import { ageAtLoss } from '../calculation/age.ts'
import { calculate } from '../calculation/calculate.ts'
import type { Costs } from '../calculation/costs.ts'
import { kilometresOf } from '../calculation/mileage.ts'
import { cents } from '../calculation/money.ts'
import { optimisedCostsOf } from '../calculation/optimisation.ts'
import { previewOf } from '../calculation/preview.ts'
import { writerFor, type Writer } from '../calculation/result/writer.ts'

/** The equipment lines of the sample car, with their prices when new. */
const containers = [
  { key: 'BAS', en: 'Basic equipment', de: 'Grundausstattung', price: 26_900 },
  { key: 'COM', en: 'Comfort package', de: 'Komfortpaket', price: 31_400 },
  { key: 'PRE', en: 'Premium package', de: 'Premiumpaket', price: 37_800 },
]

/** A van that only borrows the drawings of a car is none. */
function isOtherVehicle(contract: Contract): boolean {
  const vehicle = catalogueVehicleOf(contract)
  return contract.ownECode !== undefined && !(vehicle && isDrawn(vehicle))
}

/** The stand-in knows nothing about other vehicles than the sample car. */
export const containersOf = (contract: Contract) =>
  hasDrawings(contract) && !isOtherVehicle(contract) ? containers : []

export const chosenContainerOf = (contract: Contract) =>
  containersOf(contract).find(({ key }) => key === contract.evalContainer)

/** The line that cost about as much as the vehicle, until somebody has chosen one. A form would else begin with the cheapest. */
export function proposedContainerOf(contract: Contract) {
  const [chosen, vehicle] = [chosenContainerOf(contract), catalogueVehicleOf(contract)]
  if (chosen || !vehicle) return chosen
  const difference = ({ price }: (typeof containers)[number]): number => Math.abs(price - vehicle.newPrice)
  return containersOf(contract).toSorted((a, b) => difference(a) - difference(b))[0]
}

/** Before the loss, by the tables of a case's valuation, for a car of which only age and mileage are known. */
function estimatedValue(contract: Contract): number | undefined {
  const { created, insurance, vehicleDetails } = contract
  const { firstRegistration } = vehicleDetails
  const mileage = kilometresOf(vehicleDetails)
  const container = chosenContainerOf(contract)
  if (!container || !firstRegistration || mileage === undefined) return undefined
  const years = Math.floor(ageAtLoss(firstRegistration, insurance.dateOfLoss, 'month', created)) / 12
  return Math.max(100, rounded(container.price * shareAt(years) * (1 + mileageShare(mileage, years))))
}

/** Nothing until an assessor has written one into the case. */
export function assessedValueOf(record: CaseRecord | undefined): number | undefined {
  const value = Number(record?.result.valuation.replacement_value_gross)
  return value > 0 ? value : undefined
}

/** What an assessor has written into the case holds over the estimate; so does his taxation. */
export function replacementValueOf(
  store: Store,
  contract: Contract,
  { say }: Writer,
): (Taxed & { name: string }) | null {
  const record = caseOfContract(store, contract)
  const rate = (record && taxRateOf(record, 'replacement_value')) ?? valueRate(taxationOf(record), usualVatOf(contract))
  const assessed = assessedValueOf(record)
  const gross = assessed ?? estimatedValue(contract)
  const outdated = record ? outdatedValuesIn(record) : []
  const ofCase = outdated.includes('replacement_value_gross')
    ? say(
        'the case’s replacement value, which is out of date',
        'des Wiederbeschaffungswerts im Vorgang, der nicht mehr aktuell ist',
      )
    : say('the case’s replacement value', 'des Wiederbeschaffungswerts im Vorgang')
  const name = assessed ? ofCase : say('the estimated replacement value', 'des geschätzten Wiederbeschaffungswerts')
  return gross ? { ...taxedFrom('gross', gross, rate), name } : null
}

/** 0 is green, 1 yellow, 2 red. The limits are percent of the value. */
export function warnLevelOf(repair: number, value: number, lower: number, upper: number): 0 | 1 | 2 {
  if (cents(repair * 100) > cents(value * upper)) return 2
  return cents(repair * 100) < cents(value * lower) ? 0 : 1
}

/** {0} is the lower limit, {1} the upper. */
const shares = [
  ['less than {0} %', 'weniger als {0} %'],
  ['{0} to {1} %', '{0} bis {1} %'],
  ['more than {1} %', 'mehr als {1} %'],
] as const

/** An agreed cost is that of the repair alone. */
type Repair = Costs | Record<'net' | 'gross', number>

/** By what was left out of the repair. */
const leftOutTexts = {
  nothing: [
    ['{0}', '{0}'],
    ['{0}', '{0}'],
  ],
  damage: [
    ['{0}, without previous damage', '{0}, ohne Vorschaden'],
    ['Without previous damage: {0}', 'Ohne Vorschaden: {0}'],
  ],
  towing: [
    ['{0}, without towing and the like', '{0}, ohne Abschleppen und Ähnliches'],
    ['Without towing and the like: {0}', 'Ohne Abschleppen und Ähnliches: {0}'],
  ],
  both: [
    ['{0}, without previous damage, towing and the like', '{0}, ohne Vorschaden, Abschleppen und Ähnliches'],
    ['Without previous damage, towing and the like: {0}', 'Ohne Vorschaden, Abschleppen und Ähnliches: {0}'],
  ],
} as const

function leftOutOf(repair: Repair, side: 'net' | 'gross') {
  if (!('lines' in repair)) return { amount: 0, texts: leftOutTexts.nothing }
  const damage = repair.deductions?.find(({ kind }) => kind === 'preDamage')?.[side] ?? 0
  const towing = besideRepairIn(repair)[side]
  const texts = damage ? (towing ? 'both' : 'damage') : towing ? 'towing' : 'nothing'
  return { amount: damage + towing, texts: leftOutTexts[texts] }
}

interface Comparison {
  value: Record<'net' | 'gross', number>
  /** What was compared, under the names that the pages show. */
  shown: Record<'value' | 'repair' | 'difference', { name: string; amount: number }>
  level: 0 | 1 | 2
  desc: string
}

/**
 * Of a repair; null for a vehicle that can't be valued at all. Whoever deducts the tax pays neither with it, and there is more of it in a
 * repair than in a used car. Earlier damage that is repaired along makes no total loss, nor does towing.
 */
export function judgementOf(store: Store, writer: Writer, repair: Repair): { error: string } | Comparison | null {
  const { contract, money, say } = writer
  if (!hasDrawings(contract)) return null
  const value = replacementValueOf(store, contract, writer)
  if (!value && containersOf(contract).length === 0) return null
  if (!value) {
    const error = say(
      'The vehicle has no value yet. Please complete the valuation data.',
      'Das Fahrzeug ist noch nicht bewertet. Bitte die Angaben zur Bewertung ergänzen.',
    )
    return { error }
  }
  const { lowerLimit, upperLimit } = customerSettingsOf(store, contract.clientId)
  const isNet = deductsTaxIn(store, contract)
  const side = isNet ? 'net' : 'gross'
  const leftOut = leftOutOf(repair, side)
  const [ofValue, ofRepair] = [value[side], cents(repair[side] - leftOut.amount)]
  const level = warnLevelOf(ofRepair, ofValue, lowerLimit, upperLimit)
  const [english, german] = shares[level]
  const share = filled(say(english, german), writer.number(lowerLimit), writer.number(upperLimit))
  const amount = `${money(ofValue)} ${profileOf(contract).country.currency}`
  const text = isNet
    ? say('The repair costs {0} of {1} ({2} without tax).', 'Die Reparatur kostet {0} {1} ({2} netto).')
    : say('The repair costs {0} of {1} ({2} with tax).', 'Die Reparatur kostet {0} {1} ({2} brutto).')
  const [valueName, repairName] = isNet
    ? [say('Vehicle value, net', 'Fahrzeugwert netto'), say('Repair, net', 'Reparatur netto')]
    : [say('Vehicle value, gross', 'Fahrzeugwert brutto'), say('Repair, gross', 'Reparatur brutto')]
  const [named, described] = leftOut.texts.map(([inEnglish, inGerman]) => say(inEnglish, inGerman)) as [string, string]
  return {
    value,
    shown: {
      value: { name: valueName, amount: ofValue },
      repair: { name: filled(named, repairName), amount: ofRepair },
      difference: { name: say('Difference', 'Differenz'), amount: cents(ofValue - ofRepair) },
    },
    level,
    desc: filled(described, filled(text, share, value.name, amount)),
  }
}

/** All members are always there, since a page keeps what a record leaves out. */
const noEvaluation = {
  evalWarnLevel: null,
  evalWarnDesc: null,
  evalError: null,
  stickyEvalNet: null,
  stickyEvalGross: null,
}

/**
 * The result record of the web pages: with the vehicle's value and the traffic light. It judges the whole repair, also beside the glass;
 * with alternative parts that is another one.
 */
export function evaluatedResultOf(store: Store, contract: Contract, language: Language) {
  const result = { ...previewOf(contract, language), ...noEvaluation }
  const writer = writerFor(contract, language)
  const judgement = result.hasCalcResult && judgementOf(store, writer, calculate(contract))
  if (!judgement) return result
  if ('error' in judgement) return { ...result, evalError: judgement.error }
  const lightOf = (own: ReturnType<typeof judgementOf>) =>
    own && 'level' in own ? { evalWarnLevel: own.level, evalWarnDesc: own.desc } : {}
  const light = lightOf(judgement)
  const alternative = optimisedCostsOf(contract)
  return {
    ...result,
    ...light,
    common: result.common && { ...result.common, ...light },
    glass: result.glass && { ...result.glass, ...light },
    spo: alternative && { ...result.spo, ...lightOf(judgementOf(store, writer, alternative)) },
    stickyEvalNet: judgement.value.net,
    stickyEvalGross: judgement.value.gross,
  }
}
