/** One total: whatever is entered into a contract, all that shows its amounts shows the same. `SEEDS=2-20` enters other things. */
import { expect, test } from 'vitest'
import type { ContractRateData } from '../../www/zod/mervalo/costrates/base/records.ts'
import type { OlderResultData } from '../../www/zod/mervalo/calculationResult/older/records.ts'
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { withRates } from '../costRates/rates.ts'
import { changeContract, type Contract } from '../offlineService/contracts.ts'
import { createCases, createContracts } from '../sampleCases/cases.ts'
import {
  Chance,
  chooseAlternatives,
  chooseDeductible,
  chooseGlass,
  chooseRates,
  chooseTyres,
  chooseWork,
} from './testing/choices.ts'
import { askPartSelection, desksAtServer } from './testing/desk.ts'
import { openPartSelection } from './testing/partSelection.ts'
import { differencesOf, ownCalculation, rowInList, type DeskWithParts } from './testing/views.ts'

/**
 * The desks share one server and its store, so a contract has to be put there before a desk opens
 * it.
 */
const desks = desksAtServer()

/**
 * Fields are turned into JSON one by one, as each goes to the server under its own name. An empty
 * record still asks for a new calculation, since `recalculation` is there from the start. The part
 * selection learns from the answer, so that the next step builds on what was saved.
 */
async function save(desk: DeskWithParts, record: object): Promise<void> {
  const fields = Object.entries({ recalculation: true, ...record }).map(([name, value]) => [
    name,
    JSON.stringify(value),
  ])
  const action = 'saveAndRecalculate'
  desk.partSelection.learn(await askPartSelection<InitialData>(desk, action, Object.fromEntries(fields)))
}

/**
 * They run in the order in which they stand here, each on the contract that those before it have
 * left.
 */
const steps: Record<string, (desk: DeskWithParts, chance: Chance) => Promise<unknown>> = {
  async 'with other rates'(desk, chance) {
    const { costRateFactors } = (await desk.web.page<ContractRateData>('activityRelatedDataPage')).data
    const factors = JSON.stringify(chooseRates(chance).reduce(withRates, costRateFactors))
    const answer = await desk.web.call('vehicleRepair.activityRelatedDataPage', 'onSaveFactors', { factors })
    expect(answer.status, await answer.text()).toBe(200)
    // The rates were saved past the open part selection, which is therefore opened anew.
    desk.partSelection = await openPartSelection(desk)
  },

  async 'with more work'(desk, chance) {
    const others = { modified: [], removed: [], italiaOverwritesAdded: [], italiaOverwritesModified: [] }
    const added = chooseWork(chance, desk.contract())
    await save(desk, { positionsData: { ...others, italiaOverwritesRemoved: [], added } })
  },

  'with other equipment': (desk, chance) =>
    save(desk, { equipmentData: chooseGlass(chance), tiresData: { axles: chooseTyres(chance) } }),

  async 'with boxes ticked on the older result page'({ older }, chance) {
    const { data } = await older.page<OlderResultData>('calculationResultPage')
    // A row with `isOptional: false` is offered as well, so the type is asked for and not the
    // value.
    const offered = data.work?.workingDataJson?.filter(({ isOptional }) => typeof isOptional === 'boolean') ?? []
    const adjustments = data.surchargeDiscount?.surchargeDiscountData ?? []
    // A row without an id can't be ticked and drops out; numbers become text for the form.
    const someOf = (rows: { id?: string | number }[]) => chance.some(rows, 2).flatMap(({ id }) => id?.toString() ?? [])
    const fields = { 'idx[]': someOf(offered), 'idxSDUnchecked[]': someOf(adjustments) }
    await older.call('vehicleRepair.calculationResultRemoteHelper', 'recalculate', fields)
  },

  /** The app knows the contract by its case alone. */
  async 'with alternative parts, a deductible and wear, calculated in the app'(desk, chance) {
    changeContract(desks.store, desk.id, (contract) => {
      contract.chosenAlternatives = chooseAlternatives(chance)
      contract.insurance.deductible = chooseDeductible(chance)
      contract.order = { ...contract.order, hasWearCalculation: chance.isLucky(0.5) }
    })
    // Without a calculation of its own there is nothing for the app to calculate. An empty save
    // then brings the changes above into the amounts.
    const own = await ownCalculation(desk)
    if (own) await desk.app('PUT', `cases/${desk.contract().caseId}/calculations/${own.id}/calculate`)
    else await save(desk, {})
  },
}

const [samples, cases] = [createContracts(), createCases()]

/** Gives what differs in the end. */
async function walk(sample: Contract, seed: number, checksAll: boolean): Promise<string[]> {
  const { store } = desks
  store.collection<Contract>('contract').set(sample.id, sample)
  for (const own of cases) if (own.id === sample.caseId) store.collection('case').set(own.id, own)
  const atDesk = await desks.open(sample)
  const desk: DeskWithParts = { ...atDesk, partSelection: await openPartSelection(atDesk) }
  const { readOnlyReason } = await rowInList(desk)
  // The same seed and contract give the same choices, which a second walk relies on. With seed 2,
  // contract 15 gets 2000021, and contract 16 the number after it.
  const chance = new Chance(seed * 1_000_003 + Number(sample.id))
  // A contract that can't be changed skips the steps, but its views are still compared as they
  // are.
  for (const [step, enter] of readOnlyReason ? [] : Object.entries(steps)) {
    await enter(desk, chance)
    if (checksAll) expect(await differencesOf(desk), step).toEqual([])
  }
  return differencesOf(desk)
}

/**
 * `1,4-6` gives 1, 4, 5 and 6. A single number is a range that ends where it begins.
 */
const seeds = (process.env.SEEDS ?? '1').split(',').flatMap((range) => {
  const [first, last = first] = range.split('-').map(Number)
  return Array.from({ length: last! - first! + 1 }, (_, index) => first! + index)
})
/**
 * The fields of the sample are spread for the title alone; the walk takes the sample as a whole.
 */
const walks = seeds.flatMap((seed) => samples.map((sample) => ({ seed, sample, ...sample })))

test.each(walks)('all that shows amounts of $name ($profile, $id) agrees, seed $seed', async ({ sample, seed }) => {
  // Views are compared once at the end. Comparing after each step is left to a contract that is
  // known to differ.
  const found = await walk(sample, seed, false)
  // Once more, to name the step.
  if (found.length > 0) await walk(sample, seed, true)
  // Still needed after the second walk, which fails by itself only where a step shows the
  // difference.
  expect(found, 'in the end').toEqual([])
})
