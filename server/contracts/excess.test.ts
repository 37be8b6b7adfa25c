/** An excess belongs to a kind of cover. The case keeps one for each, and each calculation has its own kind. */
import { expect, test } from 'vitest'
import { newDoor } from '../calculation/testing/testContract.ts'
import { contractOf } from '../offlineService/contractOfCalculation.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { upgradeExcesses } from '../sampleCases/upgrade.ts'
import type { Calculation } from '../samples/caseRecord.ts'
import { freshSampleCase } from '../testing/sampleCase.ts'
import type { Contract } from './contract.ts'
import { existingContract } from './toCase.ts'

const { store, cases, stored, contract, edit, request, keep, bringBack } = freshSampleCase()

/**
 * Claim type codes as `covers` in excess.ts maps them: 10 is cover '0', 20 is '2' and 30 is '1'.
 * An amount entered for full cover therefore counts for calculations of claim type 20.
 */
const [liability, full, partial] = ['10', '20', '30'] as const
const choose = (claimType: string): unknown => edit({ 'admin_data/claim_type_id': claimType })
const enter = (cover: 'full' | 'partial', amount: number | null): unknown =>
  edit({ [`result/vehicle/deductible_${cover}coverage`]: amount })
const calculations = (): Calculation[] => stored().calculations.calculations
const select = (index: number): unknown => edit({ 'calculations/selected': calculations()[index]!.id })
function add(operation: 'caseCalculations' | 'caseCalculationsCopy', calculationId = ''): void {
  request(operation, 'POST', { parameters: { calculationId } })
}
/**
 * Copies the first calculation, whichever is selected, and leaves the selection where it was. The
 * model of the random test relies on both.
 */
const copy = (): void => add('caseCalculationsCopy', calculations()[0]!.id)
/**
 * Selects what it has added by taking the last index, so a new calculation has to stand at the end
 * of the list.
 */
const begin = (): void => {
  add('caseCalculations')
  select(calculations().length - 1)
}
/** Its first work makes the contract. */
function mark(index: number): void {
  const record = stored()
  const { id } = contractOf(store(), record, record.calculations.calculations[index]!)
  cases().set(record.id, record)
  // Cloned so that contracts don't share the position objects of the imported `newDoor`.
  changeContract(store(), id, (own) => void (own.positions = structuredClone(newDoor)))
  recalculateContract(store(), id)
}
/**
 * By calculation: undefined while it has no contract or no result, 0 when it was calculated and
 * nothing is deducted.
 */
const deducted = (): (number | undefined)[] =>
  calculations().map((calculation) => existingContract(store(), calculation)?.result?.deductible)

test('two variants of one repair have the same excess, whichever is corrected', () => {
  choose(full)
  enter('full', 500)
  copy()
  expect(deducted()).toEqual([500, 500])
  // Entered while the first calculation is selected; the copy follows because both have the same
  // kind of cover.
  enter('full', 300)
  select(1)
  expect([deducted(), stored().result.calculation.deductible_zav]).toEqual([[300, 300], 300])
})

test('cover and excess of a second damage are entered before it is marked, and leave the first as it is', () => {
  choose(full)
  enter('full', 1000)
  begin()
  choose(partial)
  enter('partial', 150)
  // The second has no contract yet, so its cover and its 150 stand in the case alone until `mark`
  // makes one from it.
  expect(deducted()).toEqual([1000, undefined])
  select(0)
  expect(stored().admin_data.claim_type_id).toBe(full)
  select(1)
  expect(stored().admin_data.claim_type_id, 'chosen before there was any damage').toBe(partial)
  mark(1)
  expect(deducted()).toEqual([1000, 150])
})

test('what is entered before the kind of claim waits for it', () => {
  choose('')
  enter('full', 500)
  expect(deducted(), 'the only one').toEqual([500])
  // Without a kind of cover both members are looked at. 500 alone is taken, but 500 and 150 are
  // two different amounts, so neither is deducted.
  enter('partial', 150)
  expect(deducted(), 'nobody knows which').toEqual([0])
  recalculateContract(store(), contract().id)
  choose(partial)
  expect(deducted()).toEqual([150])
  choose(full)
  expect(deducted()).toEqual([500])
  choose(liability)
  expect(deducted()).toEqual([0])
})

test('the kind of a corrected claim is that of the selected calculation, which the app is told', () => {
  choose(liability)
  copy()
  choose(full)
  // The second selection changes nothing, yet its answer must name the kind as well, or an app
  // that missed the first would keep showing the former one.
  for (const time of ['at once', 'again, after a lost answer'])
    expect(select(1), time).toMatchObject({ casedata: { admin_data: { claim_type_id: liability } } })
})

test('any order of entries comes to what stands beside the cover of each calculation', () => {
  const begun = keep()
  // A fixed seed makes each run draw the same steps. The first state is 7 * 48271 = 337897, a
  // fraction of about 0.00016, which picks the first entry of a list.
  let state = 7
  const pick = <Item>(list: readonly Item[]): Item =>
    list[Math.floor(((state = (state * 48_271) % 2_147_483_647) / 2_147_483_647) * list.length)]!
  for (let sequence = 0; sequence < 15; sequence += 1) {
    bringBack(begun)
    choose(full)
    // What should come out: amounts by claim type, and the claim type of each calculation by its
    // index. Liability stays 0, as no step enters an amount for it.
    const model = { excess: { [full]: 0, [partial]: 0, [liability]: 0 }, kinds: [full] as string[], selected: 0 }
    const steps = {
      kind: () => choose((model.kinds[model.selected] = pick([liability, full, partial]))),
      excess() {
        const [cover, amount] = [pick(['full', 'partial'] as const), pick([0, 150, 300, 1000])]
        model.excess[cover === 'full' ? full : partial] = amount
        enter(cover, amount)
      },
      select: () => select((model.selected = pick([...model.kinds.keys()]))),
      variant() {
        copy()
        model.kinds.push(model.kinds[0]!)
      },
      damage() {
        begin()
        // Read before `selected` moves on: a new damage begins with the kind of the calculation
        // that was selected until then.
        model.kinds.push(model.kinds[model.selected]!)
        model.selected = model.kinds.length - 1
      },
    }
    const done: string[] = []
    for (let step = 0; step < 8; step += 1) {
      const name = pick(Object.keys(steps) as (keyof typeof steps)[])
      done.push(name)
      steps[name]()
    }
    // Calculations that were begun but have no damage have no result to compare, so they get their
    // contract now, after all entries.
    for (const index of model.kinds.keys()) if (deducted()[index] === undefined) mark(index)
    const expected = model.kinds.map((kind) => model.excess[kind as typeof full])
    expect(deducted(), `${sequence}: ${done.join()}`).toEqual(expected)
    expect(stored().admin_data.claim_type_id, done.join()).toBe(model.kinds[model.selected])
  }
})

test('a case from before has the excess that only its calculation or only its results knew', () => {
  const contracts = store().collection<Contract>('contract')
  const [before, { id }] = [stored(), contract()]
  // Writes to case and contract directly, past the edits that would keep them in step, so that
  // only one of them knows the excess when the upgrade runs.
  const insure = (insurance: object, excess: number | null): void => {
    cases().update(before.id, ({ result }) => void (result.vehicle.deductible_fullcoverage = excess))
    contracts.update(id, (own) => void (own.insurance = { ...own.insurance, coverType: '2', ...insurance }))
    recalculateContract(store(), id)
    upgradeExcesses(store())
  }
  const known = () => [deducted()[0], stored().result.vehicle.deductible_fullcoverage]
  insure({ deductible: { amount: 300 } }, null)
  expect(known()).toEqual([300, 300])
  // The explicit undefined overwrites the 300 that the spread of the former insurance brings
  // along.
  insure({ deductible: undefined }, 500)
  expect(known()).toEqual([500, 500])
  const { modified } = contract()
  upgradeExcesses(store())
  expect(contract().modified, 'nothing is left to do').toBe(modified)
})
