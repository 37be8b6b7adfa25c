import { numberIn } from '../results/taxationFormula.ts'
import type { EquipmentByKind } from '../vehicle/caseEditService.ts'
import { hasTyres, isNullOrEmpty } from './tyreRuleFormula.ts'

interface Vehicle {
  vehicle_equipment?: EquipmentByKind
  vehicle_axle?: { unmounted?: { dimension?: unknown; price?: unknown }[] }
}

const amounts = ['valuation_original_price', 'valuation_residual_value'].flatMap((name) => [name, `${name}_gross`])

/**
 * What adds nothing to a value, since nobody has said what it has cost: the user's own extras, also of the bodies that it includes, and a
 * second set of tyres, which is called by the given name. A full valuation demands the price of the tyres alone.
 */
export function unpricedIn(
  { vehicle_equipment = {}, vehicle_axle = {} }: Vehicle,
  valuedBodies: { equipment?: EquipmentByKind }[],
  secondSet: string,
): string[] {
  const extras = [vehicle_equipment, ...valuedBodies.map(({ equipment = {} }) => equipment)]
    .flatMap((kinds) => Object.values(kinds))
    .flatMap((items = []) => items)
    .filter(({ selected, user_input, kind }) => selected && user_input && !kind?.startsWith('serial'))
    .filter((item) => amounts.every((name) => numberIn(item[name]) === undefined))
    .map(({ description }) => description ?? '')
  const { unmounted = [] } = vehicle_axle
  return hasTyres(unmounted) && unmounted.every(({ price }) => isNullOrEmpty(price)) ? [...extras, secondSet] : extras
}
