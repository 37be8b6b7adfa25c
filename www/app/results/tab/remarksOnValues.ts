/** What is not in the values that a valuation has found, while they stand in the results. */
import { readPath, type DataRecord } from '../../entities/paths.ts'
import { isOtherDamage, repairCostIn } from '../../salvage/offerFormula.ts'
import type { BidRecord, SalvageRecord } from '../../salvage/records.ts'
import { isEarlierDamageOpen, lacksCondition } from '../../valuation/conditionFormula.ts'
import { blocksLessRepair, priceOfBlock } from '../../valuation/priceBlocksFormula.ts'
import { unpricedIn } from '../../valuation/unpricedFormula.ts'
import { unknownAggregates } from '../../vehicle/bodies/aggregateFormula.ts'
import { carriedBodies, mayLackBody } from '../../vehicle/bodies/carriedBodiesFormula.ts'
import type { BodyRecord } from '../../vehicle/bodies/types.ts'
import { earlierDamageIn } from '../../vehicle/damageAreas/earlierDamageFormula.ts'
import { memberOf, partOf } from '../resultsFormula.ts'
import { numberIn } from '../taxationFormula.ts'
import type { Results } from './results.ts'

/** Of the last run, or else of the estimate before the first one. */
const foundBy = (valuation: DataRecord | undefined): DataRecord | undefined =>
  readPath(valuation, 'results') ?? readPath(valuation, 'estimate.results')

/** The deducted repair costs with tax, and the results that are less by them. Whoever reads these would deduct the damage once more. */
export function deductedRepair(results: Results, valuation: DataRecord | undefined) {
  const found = (name: string): number | undefined => numberIn(foundBy(valuation)?.[`${name}_gross`])
  const cost = found('repair_costs')
  const blocks: string[] = blocksLessRepair.filter((block) => {
    const value = found(priceOfBlock[block])
    return cost && value !== undefined && numberIn(results[partOf(block)][memberOf(block, 'gross')]) === value
  })
  return { cost, blocks }
}

/** The one whose amount is the salvage value. */
function bidBehindValue({ vehicle }: Results, salvage?: SalvageRecord): BidRecord | undefined {
  const bid = salvage?.bids?.find(({ id }) => id === salvage.bids_selected)
  return numberIn(vehicle.price_salvage_gross) === bid?.amount ? bid : undefined
}

/** The repair cost that the bidder knew of whose bid is the salvage value, where it is clearly another by now. */
export function costToldToBidder(results: Results, isCalculated: boolean, salvage?: SalvageRecord): number | undefined {
  const told = bidBehindValue(results, salvage)?.repair_cost
  const cost = repairCostIn({ result: results, calculation_values_source: isCalculated ? 'ZAV' : 'MANUAL' })
  return told && cost && isOtherDamage(cost, told) ? told : undefined
}

/** Whether that bidder knew of other earlier damage than the case has by now. */
export function isOtherEarlierDamageTold(results: Results, vehicle: DataRecord, salvage?: SalvageRecord): boolean {
  const told = bidBehindValue(results, salvage)?.earlier_damage
  return told !== undefined && String(told) !== String(earlierDamageIn(vehicle))
}

/**
 * What the replacement value lacks: bodies of a lorry, and units of them, by their titles; extras and tyres without a price; the condition that
 * was noted at the inspection; and maybe earlier damage. A value that the assessor has set himself may mean them, too.
 */
export function leftOutOfValue(
  vehicle: DataRecord,
  results: Results,
  valuation: DataRecord | undefined,
  translate: (key: string) => string,
): { bodies?: string; unpriced?: string; condition?: true; earlierDamage?: true } {
  const found = foundBy(valuation)
  const isFound = numberIn(found?.sales_price_gross) === numberIn(results.valuation.replacement_value_gross)
  const valued = found?.bodies as { id: string }[] | undefined
  if (!isFound || !valued || valuation?.values_source === 'ASSESSOR' || valuation?.product === 'ZAV_BAFA') return {}
  const isValued = (body: BodyRecord): boolean => valued.some(({ id }) => id === body.id)
  const bodies = carriedBodies(vehicle)
  const titles = bodies
    .filter((body) => !isValued(body))
    .map(
      ({ body_type, manufacturer, model }) =>
        [body_type, manufacturer, model].filter(Boolean).join(', ') || translate('case.vehicle.hgv.UnidentifiedBody'),
    )
  const included = bodies.filter(isValued)
  // Who values the vehicle on its own page is asked about it.
  const isUnasked = !readPath(valuation, 'results') && mayLackBody(vehicle)
  const unrecorded = isUnasked ? [translate('valuation.bodies.unrecorded')] : []
  const units = unknownAggregates(included, translate('valuation.bodies.aggregate'))
  const secondSet = translate('case.edit.vehicleData.tires.typeLabel.unmounted')
  const valuedBy = {
    isManual: valuation?.service === 'ZAV_MANUAL',
    isOwn: (choice: string) => valuation?.[choice] === 'ASSESSOR',
  }
  const condition = {
    inspected: vehicle.vehicle_state_general_code,
    chosen: vehicle.vehicle_state_zav_code,
    beside: valuation?.condition_beside,
  }
  const damage = { vehicle, calculation: results.calculation }
  return {
    ...(lacksCondition(condition, valuedBy) && { condition: true }),
    ...(isEarlierDamageOpen(damage, valuation ?? {}, valuedBy) && { earlierDamage: true }),
    bodies: [...titles, ...unrecorded, ...units].join('; '),
    unpriced: unpricedIn(vehicle, included, secondSet).join('; '),
  }
}
