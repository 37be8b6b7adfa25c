/** The rates for a body in white are offered only while the calculation may use one. */
import { giveBack, setAside } from '../events/fieldState.ts'
import { fieldOf, rowOf } from '../names.ts'
import { ratePage } from '../page/types.ts'
import type { FactorName } from '../records.ts'

const fields: Partial<Record<FactorName, string[]>> = {
  SparePartFactor: [
    'bodyInWhiteProcurementCost',
    'bodyInWhiteProcurementCostProc',
    'smallSparePartPercentOfPartBiw',
    'smallSparePartPercentOfWageBiw',
    'discountBiw',
  ],
  LabourCostFactor: ['discountWageBiw', 'discountBiw'],
  ManufacturerLacquerFactor: ['discountWageBiw', 'discountMaterialBiw', 'discountWageInclMaterialBiw'],
}

const isOptBodyInWhiteSuppress = (): boolean =>
  Math.trunc(Number.parseFloat(fieldOf('CalculationFactor', 'biwOptimizationMode')?.value ?? '')) === 0

/** Hides and empties a tab's fields, or shows them, as the calculation tab says. A locked or bounded one keeps its value. */
export function handleOptimisationBodyInWhiteSuppress(factorName: FactorName): void {
  const isSuppressed = isOptBodyInWhiteSuppress()
  for (const property of fields[factorName] ?? []) {
    rowOf(factorName, property)?.toggleAttribute('hidden', isSuppressed)
    const field = fieldOf(factorName, property)
    const isHeld = field?.hasAttribute('blocked') || ratePage().getParentBlockType(factorName, property)
    if (field && !isSuppressed) giveBack(field)
    else if (field && !isHeld) setAside(field)
  }
}

/** After the user has changed the mode. */
export function manageBiwFields(): void {
  for (const factorName of Object.keys(fields) as FactorName[]) handleOptimisationBodyInWhiteSuppress(factorName)
}
