import { numberIn } from '../results/taxationFormula.ts'
import type { EquipmentByKind } from '../vehicle/caseEditService.ts'

const amounts = ['valuation_original_price', 'valuation_residual_value'].flatMap((name) => [name, `${name}_gross`])

/** The user's own extras that add nothing to a value, since nobody has said what they have cost. A full valuation asks for that. */
export const unpricedExtras = (equipment: EquipmentByKind = {}): string[] =>
  Object.values(equipment)
    .flatMap((items = []) => items)
    .filter(({ selected, user_input, kind }) => selected && user_input && !kind?.startsWith('serial'))
    .filter((item) => amounts.every((name) => numberIn(item[name]) === undefined))
    .map(({ description }) => description ?? '')
