/**
 * Who types and corrects amounts in a case that he has taken along comes to those of who does so at his desk, and is told of the same ones that are out
 * of date.
 */
import { expect, test, vi } from 'vitest'
import {
  addContract,
  changeContract,
  recalculateContract,
  type Contract,
} from '../../../../server/offlineService/contracts.ts'
import { saveWork } from '../../../../server/offlineService/work.ts'
import { resultsIn } from '../../../../server/results/amounts.ts'
import { doubtsAboutResults } from '../../../../server/results/doubts.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { readPath } from '../../entities/paths.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { graphical } from '../../../zod/zaziduvarureriv/testing/positions.ts'
import { travelling } from '../testing/travelling.ts'

/**
 * Id of the second calculation that openDesk adds to the case. Selecting it is one of the changes
 * under test.
 */
const otherCalculation = 'other'

/**
 * Prepares one case with two calculations. It gives the steps a user can take in it (own) and a
 * runner (live) that plays them either at the desk or with the case on the device. Warnings and
 * errors on the console are silenced for the whole test.
 */
async function openDesk() {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  const trip = await travelling()
  const { caseId, world, services } = trip
  const { caseService, caseCalculationsService, caseParticipantsService, caseOffline } = services
  // Null while the case is only on the server. The steps and the runner use this to tell where the
  // case is just now.
  const held = () => caseOffline.getCaseById(caseId)
  // Reads from the copy on the device as long as there is one, otherwise from the server, so a
  // step sees the figure its user would see. A missing value counts as 0.
  const shown = (path: string): number => Number(readPath(held() ?? trip.onServer(), path) ?? 0)
  const calculation = trip.onServer().calculations.calculations[0]!.id

  const own = {
    calculation,
    shown,
    edit: (path: string, value: unknown) => caseService.patch(caseId, [replaceOperation(path, value)]),
    async claim(amount: number) {
      await own.edit('calculation_values_source', 'MANUAL')
      await own.edit('result/calculation/claims_amount_gross', amount)
    },
    rate: (path: string, value: unknown) =>
      caseCalculationsService.patchCalculation(caseId, calculation, [replaceOperation(path, value)]),
    ownerDeductsTax() {
      const owner = trip.onServer().participants.participants.find(({ type }) => type?.includes('VO'))!
      return caseParticipantsService.updateParticipant(caseId, owner.id, [replaceOperation('tax_deduction', true)])
    },
    // The same part 5010 by two ways: on the device the damage is marked there, at the desk the
    // position is written straight into the contract on the server.
    async replaceDoor() {
      if (held()) return trip.markDamage(5010)
      const none = { removed: [], modified: [], italiaOverwritesRemoved: [], italiaOverwritesModified: [] }
      const positionsData = { ...none, added: [graphical(5010, 'E')], italiaOverwritesAdded: [] }
      saveWork(world.store, trip.contractId(), { positionsData })
    },
    // Changes the contract on the server even while the case is on the device, so a run that has
    // taken it along meets a price it did not know.
    correctOnWeb() {
      changeContract(world.store, trip.contractId(), ({ positions }) => void (positions[0]!.price = 940))
      recalculateContract(world.store, trip.contractId())
    },
  }

  const calculate = () => caseCalculationsService.calculationCalculate(caseId, calculation)
  await calculate()
  const [cases, contracts] = [world.store.collection<CaseRecord>('case'), world.store.collection<Contract>('contract')]
  const { id: _id, ...copied } = structuredClone(contracts.get(String(trip.contractId()))!)
  // The second contract is a copy of the first without its id, with part 5010 at 1200 as its only
  // position. Its amounts therefore differ from those of the first, and a mix-up of the two
  // calculations shows in the results.
  const dearer = addContract(world.store, {
    ...copied,
    positions: [{ ...graphical(5010, 'E'), lnr: 1, price: 1200 }],
  })
  cases.update(caseId, ({ calculations: { calculations } }) => {
    calculations.push({ ...calculations[0]!, id: otherCalculation, zav_contract_number: Number(dearer.id) })
  })
  recalculateContract(world.store, dearer.id)
  // Taken only after both calculations exist, so each run begins with the two of them.
  const begun = { record: trip.onServer(), contract: contracts.get(String(trip.contractId()))! }
  return {
    own,
    /** Begins anew, and gives what the results say in the end. The case is taken along before the step with that index, if at all. */
    async live(steps: (() => unknown)[], awayFrom?: number) {
      // Only the case and its first contract are put back. A step that changed anything else would
      // leak into the next run.
      cases.set(caseId, begun.record)
      contracts.set(String(trip.contractId()), begun.contract)
      for (const [index, step] of steps.entries()) {
        if (index === awayFrom) await trip.attempt()
        // Proves that the step runs where it is meant to. With awayFrom 1 the case is still on the
        // server at step 0 and on the device at step 1; without awayFrom it is never on the
        // device.
        expect(Boolean(held())).toBe(awayFrom !== undefined && index >= awayFrom)
        await step()
      }
      // The same call that took the case along sends it back, since it is now stored here.
      if (held()) await trip.attempt()
      expect(held()).toBeNull()
      // Each run ends with a calculation on the server, so runs are compared at the same point.
      await calculate()
      const [record, parts] = [trip.onServer(), ['calculation', 'valuation', 'vehicle'] as const]
      const outdated = doubtsAboutResults(world.store, record).flatMap(({ amounts }) => amounts)
      return { results: parts.map((part) => resultsIn(record, part)), outdated }
    },
  }
}
type Own = Awaited<ReturnType<typeof openDesk>>['own']
type Step = (own: Own) => unknown

const repair = ({ shown }: Own): number => shown('result.calculation.costs_repair_gross_zav')
/**
 * Rounds to the nearest multiple of the unit: roundedTo(10, 1234) gives 123 * 10 = 1230, and 1235
 * gives 1240.
 */
const roundedTo = (unit: number, amount: number): number => Math.round(amount / unit) * unit

async function takeOutTax({ edit }: Own): Promise<void> {
  await edit('calculation_values_source', 'MANUAL')
  await edit('result/calculation/claims_amount_tax', 0)
}

/**
 * What the user enters first. Each of these five is combined with each of the seven changes below,
 * which makes 35 pairs.
 */
const entries: Record<string, Step> = {
  'a claim after the repair cost': (own) => own.claim(roundedTo(10, repair(own))),
  'a claim without tax': (own) => takeOutTax(own),
  'a claim without tax by another calculation': async (own) => {
    // The selection comes first, so that the tax is taken out while the other calculation is the
    // selected one.
    await own.edit('calculations/selected', otherCalculation)
    await takeOutTax(own)
  },
  'an excess': ({ edit }) => edit('result/vehicle/deductible_fullcoverage', 500),
  'a wage': ({ rate }) => rate('repair_wages/carBody1', 139),
}
/**
 * What happens after the entry. The last one matters most after the entry that has switched to the
 * other calculation, since it switches back.
 */
const changes: Record<string, Step> = {
  'a new door': ({ replaceDoor }) => replaceDoor(),
  'another paint method': ({ rate }) => rate('repair_parameters/lacquerMethod', { code: 'azt' }),
  'an owner who deducts tax': ({ ownerDeductsTax }) => ownerDeductsTax(),
  'own damage': ({ edit }) => edit('admin_data/claim_type_id', '20'),
  'a price, on the web': ({ correctOnWeb }) => correctOnWeb(),
  'another calculation': ({ edit }) => edit('calculations/selected', otherCalculation),
  'the first calculation again': ({ edit, calculation }) => edit('calculations/selected', calculation),
}

// One desk serves all changes of an entry. With three runs for each of seven changes that is 21
// runs in a single test, hence the long timeout.
test.each(Object.entries(entries))('without a connection as with one: %s', { timeout: 60_000 }, async (_, enter) => {
  const { own, live } = await openDesk()
  for (const [name, change] of Object.entries(changes)) {
    // Wrapped so that live can call them without arguments. An amount that depends on a shown
    // figure is read when the step runs, not when the list is made.
    const steps = [enter, change].map((step) => () => step(own))
    const atDesk = await live(steps)
    // An entry made there goes by the figures that the server has when it comes.
    expect((await live(steps, 0)).results, name).toEqual(atDesk.results)
    expect(await live(steps, 1), `${name}, taken along before that`).toEqual(atDesk)
  }
})

// The run on the device takes the case along before index 2: the first cover and excess are
// entered at the desk, the switch and the second pair on the way.
test('cover and excess that are entered for another calculation are its own, without a connection, too', async () => {
  const { own, live } = await openDesk()
  const entries = [
    ['admin_data/claim_type_id', '20'],
    ['result/vehicle/deductible_fullcoverage', 500],
    ['calculations/selected', otherCalculation],
    ['admin_data/claim_type_id', '30'],
    ['result/vehicle/deductible_partialcoverage', 150],
  ] as const
  const steps = entries.map(
    ([path, value]) =>
      () =>
        own.edit(path, value),
  )
  const atDesk = await live(steps)
  // Pins the value itself, since two runs that agreed on the 500 of the first calculation would
  // pass the comparison alone.
  expect(atDesk.results[0]).toMatchObject({ deductible: 150 })
  expect(await live(steps, 2)).toEqual(atDesk)
})
