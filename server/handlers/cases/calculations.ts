/*
 * Answers requests that list, show, add, copy, edit and remove the calculations of a case. Reads
 * take the case through `caseOf`, while whatever alters it runs as a callback inside `change`,
 * which checks the lock first and stores the case afterwards. The callbacks work directly on the
 * list in the record, and adding or removing also keeps `selected` pointing at a calculation in
 * that list, or at null when it is empty. Rates, doubts and facts about the contract are joined to
 * the answers.
 */
import { randomUUID } from 'node:crypto'
import { sumDeducted } from '../../calculation/lineDeductions.ts'
import { languageOf, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { Contract } from '../../contracts/contract.ts'
import { claimOf } from '../../contracts/fromCase.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { unaskedRepairsOf } from '../../calculation/versions.ts'
import { contractWithRates } from '../../offlineService/contractOfCalculation.ts'
import { copyContract } from '../../offlineService/copyContract.ts'
import { endFollowing, showRates } from '../../contracts/ratesOfCalculation.ts'
import { existingContract, useCalculation } from '../../contracts/toCase.ts'
import { doubtsIn, withDoubts } from '../../results/doubts.ts'
import { takeCalculation } from '../../results/takeCalculation.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { newCalculation } from '../calculationRates/newCalculation.ts'
import { editCalculation } from '../calculationRates/rates.ts'
import { withCaptureTool } from '../fastTrack/damages.ts'
import { caseOf, storeCase } from './access.ts'
import { checkLock } from './locks.ts'

const calculationsOf = (record: CaseRecord): Calculation[] => record.calculations.calculations

/**
 * Gives the object in the record's own list, not a copy, so whatever a caller sets on it is stored
 * with the case. An address without a `calculationId` matches nothing and ends in the 404.
 */
export function calculationOf(call: Call, record: CaseRecord): Calculation {
  const calculation = calculationsOf(record).find(({ id }) => id === call.parameters.calculationId)
  if (!calculation) throw new Refusal(404, { resultCode: 'CalculationNotFound' })
  return calculation
}

/** Changes the calculations of a case that the user may edit. */
export function change<Result>(call: Call, work: (record: CaseRecord) => Result, part = 'calculations'): Result {
  const record = caseOf(call)
  // The lock comes before `work`, which may write to the store at once, as `copy` does with a
  // contract; nothing here would take that back.
  checkLock(call, record, [part])
  const result = work(record)
  record.calculations.last_modification_date = new Date().toISOString()
  storeCase(call, record)
  return result
}

export function addCalculation(record: CaseRecord, calculation: Omit<Calculation, 'id' | 'sort_order'>): Calculation {
  // Orders 1 and 3 give 4, so gaps are not refilled; the 0 makes an empty list start at 1.
  const last = Math.max(0, ...calculationsOf(record).map(({ sort_order }) => sort_order))
  const { coverType: cover_type } = claimOf(record)
  // A `cover_type` in the given calculation replaces the claim's, whereas `id` and `sort_order`
  // come last and replace whatever a copy brought along.
  const added = { cover_type, ...calculation, id: randomUUID(), sort_order: last + 1 } as Calculation
  calculationsOf(record).push(added)
  if (!record.calculations.selected) {
    record.calculations.selected = added.id
    useCalculation(record)
  }
  return added
}

/** The copy gets its own positions, so that work on one of the two leaves the other as it is. */
function copy(call: Call, record: CaseRecord): Calculation {
  // The other fields go along, `begun_with` included, so the copy of a calculation that follows
  // another follows it too.
  const { id: _copied, ...original } = structuredClone(calculationOf(call, record))
  if (!original.zav_contract_number) return addCalculation(record, original)
  const { id } = copyContract(call.world.store, original.zav_contract_number)
  return addCalculation(record, { ...original, zav_contract_number: Number(id) })
}

function remove(call: Call, record: CaseRecord): string | null {
  const { id, zav_contract_number: contractNumber } = calculationOf(call, record)
  const { store } = call.world
  const { calculations } = record
  // There is room for one number only: the next removal of a calculation with a contract
  // overwrites it.
  if (contractNumber) calculations.deleted_contract_number = contractNumber
  for (const further of calculations.calculations) {
    if (further.begun_with !== id) continue
    // Calculations begun with the removed one are dealt with while it is still in the list; one
    // not calculated yet goes through `contractWithRates` before its following ends.
    if (!further.calculated) contractWithRates(store, record, further)
    endFollowing(store, record, further)
  }
  calculations.calculations = calculations.calculations.filter((calculation) => calculation.id !== id)
  if (calculations.selected === id) {
    // The first in list order moves up, whatever its `sort_order`: with A, B and C, removing a
    // selected B selects A.
    calculations.selected = calculations.calculations[0]?.id ?? null
    takeCalculation(store, record)
  }
  return calculations.selected
}

/** Without any damage it is for the vehicle that the case has by now. */
const factsOf = (contract: Contract | undefined) => ({
  has_drawings: contract !== undefined && hasDrawings(contract) && contract.positions.length > 0,
  unasked_repairs: contract && unaskedRepairsOf(contract),
  has_worn_parts: sumDeducted(contract?.result?.lines ?? [], 'newForOld', 'wear') > 0,
  has_damaged_parts: sumDeducted(contract?.result?.lines ?? [], 'preDamage') > 0,
})

export const calculationHandlers: Handlers = {
  caseCalculations: {
    GET: (call) => {
      const record = caseOf(call)
      const { store } = call.world
      const marked = (calculation: Calculation) => ({
        ...withDoubts(store, record, withCaptureTool(store, calculation), languageOf(call)),
        ...factsOf(existingContract(store, calculation)),
      })
      if (!call.parameters.calculationId) return ok({ content: calculationsOf(record).map(marked) })
      return ok({ content: marked(showRates(store, record, calculationOf(call, record))) })
    },
    POST: (call) =>
      ok({
        content: change(call, (record) => {
          const added = addCalculation(record, newCalculation(call, record))
          // `showRates` gets a clone, so nothing it sets for the answer ends up in the record that
          // `change` stores next.
          return showRates(call.world.store, record, structuredClone(added))
        }),
      }),
    DELETE: (call) => ok({ content: { calculations_selected: change(call, (record) => remove(call, record)) } }),
  },
  caseCalculationsCopy: {
    POST: (call) =>
      ok({
        content: change(call, (record) => withDoubts(call.world.store, record, copy(call, record), languageOf(call))),
      }),
  },
  caseCalculationsPatch: {
    PUT: (call) =>
      ok(
        change(call, (record) => {
          const calculation = calculationOf(call, record)
          const edited = editCalculation(call, record, calculation)
          // The doubts are worked out after the edit, and replace any that `edited` carries.
          return { ...edited, doubts: doubtsIn(call.world.store, record, calculation, languageOf(call)) }
        }),
      ),
  },
}
