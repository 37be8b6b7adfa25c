/**
 * Amounts that an assessor has set against those of the catalogue, or for earlier damage. They stay when the vehicle proves to be another
 * than it was thought to be, such as one with more kilometres, so whoever values it then is asked whether they still hold.
 */
import { isDeducted } from '../../www/app/valuation/conditionFormula.ts'
import { earlierDamageIn, earlierDamagesIn } from '../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import type { OvertakenAmount } from '../../www/app/valuation/types.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { isSameOrRounded, percentOf, sum } from '../calculation/money.ts'
import { originalOf, selectedCalculation } from '../offlineService/toCase.ts'
import { numberIn, resultsIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { bothSides, grossIn } from './amounts.ts'
import {
  corrections,
  detailsOf,
  entriesOf,
  isManual,
  isOwnCorrection,
  priceRate,
  pricedVehicle,
  standardRate,
} from './entries.ts'
import { sourceOfCosts } from './repairCosts.ts'
import { rounded } from './tables.ts'
import { catalogueValues, valuate } from './valuate.ts'
import { isWorthOther, vehicleOf, type ValuedVehicle } from './valuedVehicle.ts'

const prices = ['sales_price_other', 'margin_assessor']
const isPrice = (name: string): boolean => prices.includes(name)
const rateOf = (record: CaseRecord, name: string): number => (isPrice(name) ? priceRate(record) : standardRate(record))

const ownIn = (record: CaseRecord, name: string): number | undefined =>
  grossIn(entriesOf(record), name, rateOf(record, name))

/** What the catalogue finds in place of each amount of the assessor that counts. A base value of his own may mean all corrections. */
function catalogues(record: CaseRecord): Record<string, number> {
  const { values_source, margin_sel, margin_is_percentage } = entriesOf(record)
  const results = valuate(record)
  const { original_price: _, ...values } = catalogueValues(record)
  const byCatalogue = corrections.filter((name) => isOwnCorrection(record, name)).map((name) => [name, values[name]])
  const ofVehicle = isManual(record) ? [['base_price', sum(Object.values(values))]] : byCatalogue
  return Object.fromEntries([
    ...(pricedVehicle(record) ? ofVehicle : []),
    ...(values_source === 'ASSESSOR' ? [['sales_price_other', rounded(results.total_gross)]] : []),
    ...(margin_sel === 'ASSESSOR' && margin_is_percentage !== true ? [['margin_assessor', results.margin_gross]] : []),
  ]) as Record<string, number>
}

/** Those that are often for earlier damage, and follow nothing else. */
function forDamage(record: CaseRecord): string[] {
  const { decrease_is_of_report, decrease_is_calculated } = record.valuation
  const isOwnDecrease = !decrease_is_of_report && !decrease_is_calculated
  const names = [
    ...(isOwnCorrection(record, 'condition_correction') ? ['condition_correction'] : []),
    ...(isOwnDecrease ? ['decrease_in_value'] : []),
    ...(sourceOfCosts(record) ? [] : ['repair_costs']),
  ]
  return names.filter((name) => ownIn(record, name))
}

interface Cost {
  gross: number
  /** The further calculation that comes to it. */
  of?: string
  /** Which was copied from the selected one, or the other way round. */
  isCopy?: boolean
}

/**
 * What the calculation comes to, and what it takes off for earlier damage. Some enter either without tax, as the app tells it. Further
 * calculations may be for that damage alone.
 */
function costsOf(record: CaseRecord): Cost[] {
  const { costs_repair_net, costs_previous_damage } = resultsIn(record, 'calculation')
  const { calculations } = record.calculations
  const selected = selectedCalculation(record)
  const taxed = (net: unknown) => taxedFrom('net', numberIn(net) ?? 0, standardRate(record))
  const [repair, deduction] = [taxed(costs_repair_net), taxed(costs_previous_damage)]
  const further = calculations.filter((own) => own !== selected)
  return [
    ...[repair.gross, repair.net, deduction.gross, deduction.net].map((gross) => ({ gross })),
    ...further.map((own) => ({
      gross: taxed(own.result_costs_repair_net).gross,
      of: own.id,
      isCopy: selected && originalOf(own) === originalOf(selected),
    })),
  ].filter(({ gross }) => gross > 0)
}

/** That of them which the decrease in value or one of its lines is, or from which it was rounded. */
function costInDecrease(record: CaseRecord, costs = costsOf(record)): Cost | undefined {
  if (!forDamage(record).includes('decrease_in_value')) return undefined
  const rate = standardRate(record)
  const total = taxedFrom('gross', ownIn(record, 'decrease_in_value') ?? 0, rate)
  const amounts = [total, ...detailsOf(record, 'decrease')]
  return costs.find(({ gross: cost }) =>
    amounts.some(
      ({ net, gross }) => isSameOrRounded(gross, cost) || isSameOrRounded(net, taxedFrom('gross', cost, rate).net),
    ),
  )
}

/** The catalogue can't say what has become of a base value where it has none itself, as with most motorhomes. */
const isFoundElsewhere = (record: CaseRecord): boolean =>
  isManual(record) && !pricedVehicle(record) && Boolean(ownIn(record, 'base_price'))

/** Whoever corrects such a base value has the vehicle of now in mind. */
const ofBaseValue = ['base_price', 'initial_registration_correction', 'mileage_correction']

interface Beside {
  /** The cost that is in the decrease in value. */
  repair?: number
  /** The further calculation that came to it. */
  repairOf?: string
  catalogue: Record<string, number>
  /** The earlier damage that was known, by amount. */
  damage: Record<string, string>
  /** That damage one by one. */
  damages?: Record<string, string[]>
  /** The same for the decrease in value, as it was when somebody entered that. A run confirms the amount, not what it is for. */
  decreasedFor?: string
  /** The earlier damage that was known when somebody chose whether it counts. */
  chosenFor?: string
  /** For which a base value was found elsewhere. */
  vehicle?: ValuedVehicle
}
const besideOf = ({ valuation }: CaseRecord): Beside =>
  (valuation.beside_own as Beside | undefined) ?? { catalogue: {}, damage: {} }

const damageOf = ({ vehicle_data }: CaseRecord): string => earlierDamageIn(vehicle_data).join()

/** Known by the calculation alone, which takes something off for it. */
const undescribed = 'DEDUCTED'

/** Nothing where neither the case nor the deductions of its calculation know of any. */
const knownDamageOf = (record: CaseRecord): string =>
  damageOf(record) || (isDeducted(resultsIn(record, 'calculation')) ? undescribed : '')

function isOtherDamage(then: string | undefined, now: string): boolean {
  if (!then) return false
  return then === undescribed ? now === '' : then !== now
}

/** Some of it was never there: what that was. Other words for it, or more of them, say nothing of the amount. */
const missingDamages = (then: string[], now: string[]): string[] =>
  now.every((damage) => then.includes(damage)) ? then.filter((damage) => !now.includes(damage)) : []

const damageWords =
  /sch[aä]d|unfall|delle|beule|kratz|damage|accident|\bdent|scratch|dommage|dégât|rayure|sérül|baleset|поврежд|авар|царапин|пошкодж|подряпин/iu

/** Words that tell no part from another: where it is, and what is wrong with it. */
const noParts = [
  'hinten|vorne?|links|rechts|rear|front|left|right|avant|arrière|gauche|droite?|hátsó|első|jobb',
  '(?:зад|перед|лев|лів|прав)\\p{L}*',
  '(?:link|recht|klein|groß|leicht|stark|defekt)(?:e[mnrs]?)?|gerissen|kaputt|fehlt|broken|cracked|missing|small',
  'eine[mnrs]?|laut|nach|nicht|noch|from|with',
]
const noPart = new RegExp(`^(?:${noParts.join('|')})$`, 'iu')
const partsIn = (text: string): string[] =>
  (text.toLowerCase().match(/\p{L}+/gu) ?? []).filter(
    (word) => (word.length > 3 || word === 'tür') && !noPart.test(word),
  )

/** As "Respray the door" does with "Scratched door". Either may have it in a compound. */
const namesPartOf = (reason: string, damages: string[]): boolean =>
  partsIn(reason).some((part) =>
    partsIn(damages.join(' ')).some((damaged) => part.startsWith(damaged) || damaged.startsWith(part)),
  )

/**
 * Whether the decrease in value is for the earlier damage of the case, which then lowers the value already: by the reasons that are given, or
 * else because it was entered while the case named that damage.
 */
export function isDecreaseForDamage(record: CaseRecord, damages = earlierDamagesIn(record.vehicle_data)): boolean {
  if (!ownIn(record, 'decrease_in_value')) return false
  const reasons = [record.valuation.decrease_comment, ...detailsOf(record, 'decrease').map((line) => line.description)]
  const given = reasons.filter(Boolean).join(' ')
  const known = knownDamageOf(record)
  if (given) return damageWords.test(given) || namesPartOf(given, damages)
  return known !== '' && besideOf(record).decreasedFor === known
}

/** To be called after an edit of those amounts, or of whether they count; and for all of them after a run, which confirms them. */
export function noteOwnAmounts(record: CaseRecord, edited?: string[]): void {
  const before = besideOf(record)
  /** A change in value also by its lines. */
  const isEdited = (name: string): boolean =>
    !edited || [name, `${name}_gross`, name.replace('_in_value', '_in_details')].some((path) => edited.includes(path))
  const isNew = (name: string, known: object): boolean => !(name in known) || isEdited(name)
  const merge = <Value>(now: Record<string, Value>, known: Record<string, Value>): Record<string, Value> =>
    Object.fromEntries(Object.entries(now).map(([name, value]) => [name, isNew(name, known) ? value : known[name]!]))
  const damage = Object.fromEntries(forDamage(record).map((name) => [name, knownDamageOf(record)]))
  const damages = Object.fromEntries(forDamage(record).map((name) => [name, earlierDamagesIn(record.vehicle_data)]))
  const isDecreaseNew = !edited || edited.some((path) => path.startsWith('decrease_in_'))
  const cost = isDecreaseNew ? costInDecrease(record) : { gross: before.repair, of: before.repairOf }
  record.valuation.beside_own = {
    repair: cost?.gross,
    repairOf: cost?.of,
    catalogue: merge(catalogues(record), before.catalogue),
    damage: merge(damage, before.damage),
    damages: merge(damages, before.damages ?? {}),
    decreasedFor: edited && isDecreaseNew ? knownDamageOf(record) : before.decreasedFor,
    chosenFor: !edited || edited.includes('accident_damage_code') ? knownDamageOf(record) : before.chosenFor,
    vehicle: before.vehicle && !ofBaseValue.some(isEdited) ? before.vehicle : vehicleOf(record),
  } satisfies Beside
}

/** Nobody wants to be asked for a twentieth of it, nor because a calculation that was only for finding it out is deleted. */
function hasOtherCost(record: CaseRecord, { repair: then, repairOf }: Beside): boolean {
  // A copy may be there to compare what it was before.
  const costs = costsOf(record).filter(({ isCopy }) => !isCopy || repairOf !== undefined)
  if (then === undefined || costInDecrease(record, costs) !== undefined) return false
  const isDeleted = repairOf !== undefined && record.calculations.calculations.every(({ id }) => id !== repairOf)
  return !isDeleted && costs.every(({ gross: now }) => Math.abs(now - then) > percentOf(then, 5))
}

/**
 * The choice that earlier damage lowers the value was made for what the calculation took off, which is nothing by now; or the choice that there
 * was none before some came to light. One for described damage goes with that.
 */
function isChosenForOther(record: CaseRecord): boolean {
  const { accident_damage_code: chosen, values_source } = entriesOf(record)
  const isWithoutEffect =
    isManual(record) || values_source === 'ASSESSOR' || isOwnCorrection(record, 'condition_correction')
  if (isWithoutEffect || !chosen) return false
  const [then, now] = [besideOf(record).chosenFor, knownDamageOf(record)]
  if (chosen !== 'NONE') return then === undescribed && now === ''
  return then === '' && now !== '' && !isDecreaseForDamage(record)
}

/** The earlier damage for which they may have been entered is other damage by now, or none, or costs another amount. */
export function ownForOtherDamage(record: CaseRecord): string[] {
  const { damage, damages = {} } = besideOf(record)
  const described = earlierDamagesIn(record.vehicle_data)
  const isForMissing = (name: string): boolean => {
    const missing = missingDamages(damages[name] ?? [], described)
    return missing.length > 0 && (name !== 'decrease_in_value' || isDecreaseForDamage(record, missing))
  }
  const entered = forDamage(record).filter(
    (name) =>
      isOtherDamage(damage[name], knownDamageOf(record)) ||
      isForMissing(name) ||
      (name === 'decrease_in_value' && hasOtherCost(record, besideOf(record))),
  )
  return isChosenForOther(record) ? ['condition_correction', ...entered] : entered
}

/** For one percent of the value nobody wants to be asked, nor where he has entered what the catalogue finds by now. */
export function overtakenAmounts(record: CaseRecord): OvertakenAmount[] {
  const { catalogue, vehicle } = besideOf(record)
  const ofOther = vehicle && isFoundElsewhere(record) && isWorthOther(record, vehicle) ? [{ name: 'base_price' }] : []
  const forOther = ownForOtherDamage(record).map((name) => ({ name }))
  if (Object.keys(catalogue).length === 0) return [...ofOther, ...forOther]
  const least = percentOf(valuate(record).total_gross, 1)
  const byCatalogue = Object.entries(catalogues(record)).flatMap(([name, now]) => {
    const isFar = (amount: number): boolean => Math.abs(now - amount) > least
    const then = catalogue[name]
    return then !== undefined && isFar(then) && isFar(ownIn(record, name) ?? 0)
      ? { name, ...bothSides({ found_then: then, found_now: now }, rateOf(record, name)) }
      : []
  })
  return [...ofOther, ...byCatalogue, ...forOther]
}
