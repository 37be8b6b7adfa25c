/**
 * Somebody takes a salvage value from the bids, and then corrects these. Either he comes to the amount of who
 * had it right from the beginning, or he is told.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import type { Call, Method, Operation } from '../../handler.ts'
import { handlers } from '../../handlers.ts'
import { doubtsAboutResults } from '../../results/doubts.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { BidRecord } from '../../../www/app/salvage/records.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { storedBids } from '../../results/bids.ts'

/**
 * One sample case serves the whole run. The tests tell its bids apart by amount, so the three bids
 * entered in beforeAll (4230, 3960 and 3510) are the base of the numbers further down.
 */
const id = sampleCaseId(1)
let server: RunningServer
let untouched: CaseRecord
const cases = () => server.world.store.collection<CaseRecord>('case')
const stored = (): CaseRecord => cases().get(id)!

/**
 * Calls a handler directly with the running server's world, without HTTP. The parameters are
 * spread after `more`, because a step that gives its own, such as a bid, would otherwise lose the
 * id of the case.
 */
function ask(operation: Operation, method: Method, more: Partial<Call>): unknown {
  const session = { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' }
  const parameters = { id, caseId: id, ...more.parameters }
  return handlers[operation]![method]!({
    world: server.world,
    query: {},
    body: undefined,
    headers: {},
    session,
    ...more,
    parameters,
  })
}
/**
 * Each key of the object is a path and its value the new content, so `{ amount: 4710 }` becomes
 * one replace operation on "amount".
 */
const edits = (members: object) =>
  Object.entries(members).map(([path, value]) => ({ op: 'replace', path, value: value as unknown }))
const enter = (path: string, value: unknown) => ask('case', 'PATCH', { body: edits({ [path]: value }) })
const typeSalvage = (amount: number) => enter('result/vehicle/price_salvage_gross', amount)

/**
 * Sorts a copy by falling amount and leaves the stored order alone. Whether a bid was withdrawn
 * plays no part in this sorting.
 */
const ranked = () => storedBids(stored()).toSorted((a, b) => Number(b.amount) - Number(a.amount))
const best = () => ranked()[0]!
const add = (amount: number) => ask('caseSalvageBids', 'POST', { body: { amount, bidder_name: `Buyer at ${amount}` } })
/**
 * The default is worked out at the call, so a step that runs after a change chooses what is the
 * best bid by then. An undefined id falls back to the best one too.
 */
const choose = (bid: string | null = best().id!) => ask('caseSalvage', 'PATCH', { body: edits({ bids_selected: bid }) })
/**
 * Corrects whichever bid is the highest at that moment and sends its bidder's name along
 * unchanged.
 */
const correct = (amount: number) => {
  const { id: bid = '', bidder_name } = best()
  return ask('caseSalvageBids', 'PATCH', { parameters: { bid }, body: edits({ amount, bidder_name }) })
}

/**
 * The last entry turns 4230 into 4200. Such a value equals none of the bids, so it can't be traced
 * back to one by its amount.
 */
const entries: Record<string, () => unknown> = {
  'the best bid, chosen': () => choose(),
  'the best bid, typed': () => typeSalvage(best().amount!),
  'the best bid, typed without its odd euros': () => typeSalvage(Math.floor(best().amount! / 100) * 100),
}
/**
 * Against the bids 4230, 3960 and 3510 these move the top up (4710, 5150), take it away (2980,
 * deletion) or leave it as it is (3100, another value).
 */
const changes: Record<string, () => unknown> = {
  'a bid that was mistyped': () => correct(4710),
  'a lower one': () => correct(2980),
  'a bid that is withdrawn': () => ask('caseSalvageBids', 'DELETE', { parameters: { bid: best().id! } }),
  'a higher bid': () => add(5150),
  'a lower bid': () => add(3100),
  'another value': () => enter('result/valuation/replacement_value_gross', 14_350),
}

beforeAll(async () => {
  server = await startServer()
  await enter('result/valuation/replacement_value_gross', 17_550)
  for (const amount of [4230, 3960, 3510]) add(amount)
  untouched = stored()
})
// Puts back the case with its three bids, so that what one test adds or withdraws does not reach
// the next.
beforeEach(() => void cases().set(id, untouched))
afterAll(() => server.close())

/**
 * Starts from the untouched case itself, since a test calls this several times. The steps run one
 * after the other, as their order is what is being compared. A missing salvage value counts as 0.
 */
async function salvageAfter(...steps: (() => unknown)[]) {
  cases().set(id, untouched)
  for (const step of steps) await step()
  const amount = Number(stored().result.vehicle.price_salvage_gross ?? 0)
  const told = doubtsAboutResults(server.world.store, stored()).flatMap(({ amounts }) => amounts)
  return { amount, isTold: told.includes('price_salvage_gross') }
}

test('whoever has passed over a higher bid is asked again only once somebody bids more than that', async () => {
  // Read once, before the runs: each of them starts from the same stored bids, so the id stays
  // good.
  const [, second] = ranked().map(({ id: bid }) => bid)
  const chooseSecond = () => choose(second)
  expect(await salvageAfter(chooseSecond)).toEqual({ amount: 3960, isTold: false })
  // Whoever chose 3960 has already passed over 4230, so 4100 is no news to him, while 4300 is.
  expect(await salvageAfter(chooseSecond, () => add(4100))).toEqual({ amount: 3960, isTold: false })
  expect(await salvageAfter(chooseSecond, () => add(4300))).toEqual({ amount: 3960, isTold: true })
})

/**
 * Gathers what is said to have changed since the values were taken, from all doubts about the case
 * and not just those about salvage.
 */
const told = () => doubtsAboutResults(server.world.store, stored()).flatMap(({ since }) => since ?? [])
/**
 * Marks the bid in the store and leaves it in the list, unlike the DELETE steps, which go through
 * the handler.
 */
const withdraw = (bid: string) =>
  cases().update(id, ({ salvage }) => {
    for (const own of salvage.bids as BidRecord[]) if (own.id === bid) own.withdrawn = true
  })

test('a salvage value goes by the highest bid that can still be had', async () => {
  const [first, second] = ranked().map(({ id: bid }) => bid!)
  withdraw(first!)
  await choose(second)
  expect(told()).toEqual([])
  await add(4100)
  // The 4100 beats the chosen 3960 and the withdrawn 4230 no longer counts, so there is a better
  // offer to be had.
  expect(told(), 'less than the withdrawn one').toMatchObject([{ figure: 'bestBid', now: 4100 }])
  await ask('caseSalvageBids', 'DELETE', { parameters: { bid: best().id! } })
  await ask('caseSalvageBids', 'DELETE', { parameters: { bid: storedBids(stored()).at(-1)!.id! } })
  // With the 4100 gone, the chosen 3960 leads again and the remark goes without a new choice.
  expect(told(), 'the highest again').toEqual([])
})

test.each<[string, () => unknown, () => unknown]>([
  ['the chosen bid is corrected', () => choose(), () => correct(4710)],
  [
    'a higher one is deleted',
    () => choose(ranked()[1]!.id),
    () => ask('caseSalvageBids', 'DELETE', { parameters: { bid: best().id! } }),
  ],
])('no remark says what the salvage value is itself: %s', async (_, take, change) => {
  await take()
  await change()
  expect(told()).toEqual([])
})

test.each([
  ['after he had chosen it', [() => choose(), () => withdraw(best().id!)]],
  ['before', [() => withdraw(best().id!), () => choose()]],
])('whoever stands by a bid that was withdrawn %s is not asked again until there is a better one', async (_, steps) => {
  // The steps call best() when they run, so in both orders it is the bid of 4230 that is withdrawn
  // and chosen.
  for (const step of steps) await step()
  expect(told()).toMatchObject([{ figure: 'bidHolds', now: false }])
  // The entry names the amount that is confirmed. It quiets the present remark but not a later one
  // about a better bid.
  await enter('still_right', 'price_salvage_gross')
  expect(told()).toEqual([])
  await add(4500)
  expect(told()).toMatchObject([{ figure: 'bestBid', now: 4500 }])
})

test('a typed salvage value is told apart from bids of which none holds any more', async () => {
  await typeSalvage(4200)
  for (const { id: bid } of ranked()) withdraw(bid!)
  // No bid was chosen here, so the remark is about the best bid, and false stands for there being
  // none.
  expect(told()).toMatchObject([{ figure: 'bestBid', now: false }])
})

/** Its user sees that there is no salvage value any more. */
const isEmptied = (amount: number): boolean => amount === 0

test.each(Object.entries(entries))(
  'nobody goes by an old salvage value unawares who took it from %s',
  async (_, take) => {
    const wrong: string[] = []
    // Compares taking the value before a change with taking it after. If 4230 is typed and 5150
    // comes in later, the amounts differ and the user must be told; a later 3100 leaves both at
    // 4230. Failures are collected, so one run names all of them.
    for (const [name, change] of Object.entries(changes)) {
      // The two runs share one stored case and must not overlap; the awaits in the list keep them
      // in turn.
      const [late, right] = [await salvageAfter(take, change), await salvageAfter(change, take)]
      const isAlike = late.amount === right.amount || isEmptied(late.amount)
      if (!isAlike && !late.isTold) wrong.push(`${name}: ${late.amount} in place of ${right.amount}`)
    }
    expect(wrong).toEqual([])
  },
)
