import { exchangeRates } from '../../calculation/bodyShopOptionsFormula.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { deepMerge, removePath, type DataRecord } from '../../entities/paths.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { caseOf, editEntry, mergeAt, ok, partialOf } from './contract.ts'
import { wagesFor } from './timeSystem.ts'

const list = 'calculations/calculations'

export function CaseCalculationsServiceOffline(store: CaseOffline) {
  const calculationsOf = (caseId: string): DataRecord[] => caseOf(store, caseId).calculations?.calculations ?? []

  /**
   * What the body shop that the edits choose prescribes for a calculation. Only the server can work that out, so for a shop that was
   * entered or changed on the device there is none yet.
   */
  function mappingsOf(caseId: string, operations: PatchOperation[]): DataRecord | null | undefined {
    const [party, shop] = ['bodyshop_id', 'bodyshop_detail_id'].map((name) =>
      operations.find(({ path }) => path === name),
    )
    if (!party || !shop) return undefined
    const owner = caseOf(store, caseId).participants?.participants?.find(({ id }) => id === party.value)
    const details = (owner?.bodyshop_details as DataRecord[] | undefined)?.find(({ id }) => id === shop.value)
    if (!details) throw new Error('The case has no such body shop')
    return (details.calculation_mappings as DataRecord | undefined) ?? null
  }

  return {
    getCaseCalculations: (caseId: string) =>
      store.getCaseProperty(caseId, 'calculations.calculations', {
        property: 'content',
        envelope: { responseStatus: 200 },
      }),

    getCalculation: (caseId: string, calculationId: string) => ({
      content: calculationsOf(caseId).findLast(({ id }) => id === calculationId) ?? null,
    }),

    /** Wages follow a change of the time system: the rate of an hour must not pass for that of six minutes. */
    patchCalculation(caseId: string, calculationId: string, operations: PatchOperation[], recalculateWages = true) {
      const brought = mappingsOf(caseId, operations)
      let content: DataRecord | null | undefined
      for (const [position, before] of calculationsOf(caseId).entries()) {
        if (before.id !== calculationId) continue
        const exchanged =
          brought && exchangeRates(before, brought).map(([path, value]) => replaceOperation(path, value))
        const mappings = exchanged && deepMerge(partialOf(exchanged), brought)
        // The server tells by it what was typed after the choice.
        const { bodyshop_rates_awaited: _, ...atChoice } = before
        const awaited = replaceOperation('bodyshop_rates_awaited', brought === null && atChoice)
        editEntry(store, caseId, list, position, brought === undefined ? operations : [...operations, awaited])
        const repair_wages = wagesFor(calculationsOf(caseId)[position]!, mappings ?? before)
        content = repair_wages && (mappings || recalculateWages) ? { ...mappings, repair_wages } : mappings
        if (content) removePath(content, 'repair_parameters.timeUnitsOfManufacturer')
        if (content) mergeAt(store, caseId, `${list}/${position}`, content)
      }
      return content ? ok({ content }) : ok()
    },
  }
}
