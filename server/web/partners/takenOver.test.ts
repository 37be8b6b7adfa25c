/**
 * Somebody chooses, prices or orders parts after what the system offers him, and then changes his mind about the vehicle. He comes to the amounts of who
 * had it right from the beginning, or is told; and to those of before, once he takes that back.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { SpoParts } from '../../../www/zod/calcResult/dialog/sparePartOptimizationDialog/records.ts'
import type { ZavOrderData } from '../../../www/zod/mervalo/orderBridge2/orderFormula.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { alternativesFor } from '../../calculation/chosenAlternatives.ts'
import { resultsOf } from '../../calculation/resultTypes.ts'
import { door } from '../../calculation/testing/testContract.ts'
import { withRates } from '../../costRates/rates.ts'
import { addContract, changeContract, findContract, recalculateContract } from '../../offlineService/contracts.ts'
import type { Contract } from '../../contracts/contract.ts'
import { doubtsAboutParts } from '../../results/repairDoubts.ts'
import { carWork } from '../../sampleCar/sampleCar.ts'
import { tyreDvns, tyreSizes } from '../../sampleCar/tyres.ts'
import { heatedWindscreen, windscreenDvn } from '../../sampleCar/windscreens.ts'
import { Visitor } from '../testing/visitor.ts'

/**
 * One server and one signed-in visitor serve all tests. They stay apart because open adds a new
 * contract on each call.
 */
let server: RunningServer
let visitor: Visitor
beforeAll(async () => {
  server = await startServer()
  visitor = await new Visitor(server).signIn()
})
afterAll(() => server.close())

const rim = 12_010
/**
 * The order counts: the windscreen stands at index 1, and the entry that rounds its price edits
 * positions[1].
 */
const damage = [5010, windscreenDvn, rim, tyreDvns.LO_0]

/**
 * Adds a contract with the damage above, opens it for the visitor, and returns the helpers through
 * which the tests act on it and read it.
 */
async function open() {
  const { store } = server.world
  // Equipment 501 and tyre size 4 are the starting state. The second function of each pair in
  // changes puts back just these values, so both places must be altered together.
  const { id } = addContract(store, {
    clientId: 'nordlicht',
    vin: 'WNVAL15C0N2090101',
    positions: damage.map((processNumber, index) => door('E', { lnr: index + 1, processNumber })),
    lastNumber: damage.length,
    equipment: [501],
    tires: { 0: { mreiLnr: tyreSizes[4]!.lnr } },
  })
  const { cookie, cid } = await visitor.open(id)
  // Each opened contract gets a visitor with its own cookie and cid, so that two contracts open in
  // one test don't share a conversation.
  const own = Object.assign(new Visitor(server), { cookie, cid })
  async function ask<Reply>(component: string, action: string, fields: Record<string, string> = {}): Promise<Reply> {
    const answer = await own.call(`vehicleRepair.${component}`, action, fields)
    expect(answer.ok, action).toBe(true)
    return (await answer.json()) as Reply
  }
  return {
    ask,
    // The edits are short arrow functions that return what they assign; void drops that value
    // before it reaches changeContract.
    change: (edit: (contract: Contract) => unknown) => changeContract(store, id, (contract) => void edit(contract)),
    offerFor: (dvn: number) => alternativesFor(findContract(store, id), carWork.get(dvn)!)[0]!,
    // Recalculates first, so an edit made just before is included. Each result becomes its type
    // and its gross amount with two decimals, so 1234.5 ends as "1234.50", and lists can be
    // compared as texts.
    amounts: () =>
      resultsOf(recalculateContract(store, id)).map(({ type, costs }) => `${type} ${costs.gross.toFixed(2)}`),
    told: () => doubtsAboutParts(recalculateContract(store, id), 'en').map(({ kind }) => kind),
  }
}
type Own = Awaited<ReturnType<typeof open>>

const take = ({ ask }: Own, dvn: number, partNo: string, price: number, calculationType = 'common') =>
  ask('calculationResultPage', 'recalculate', {
    partOverwrite: JSON.stringify([{ dvn, partNo, price }]),
    calculationType,
  })

/**
 * Accepts what the search has preselected: each pair of original part and alternative number
 * becomes one property of the saved object. Two selected alternatives for one original part would
 * leave only the later one.
 */
async function optimise({ ask }: Own): Promise<void> {
  const { parts } = await ask<SpoParts>('SPO', 'findAlternatives', { profileId: '1' })
  const chosen = parts!.flatMap(({ oePart, amParts = [] }) =>
    amParts.filter(({ selected }) => selected).map(({ amNumber }) => [oePart, amNumber]),
  )
  // With fewer than two preselected alternatives, the tests built on this would show little, so it
  // fails here instead.
  expect(chosen.length).toBeGreaterThan(1)
  await ask('SPO', 'saveSpoSelection', { spoFile: JSON.stringify(Object.fromEntries(chosen)), spoProfileId: '1' })
}

/**
 * Goes through the order as the dialog does, with the data the server handed out and a partner
 * added. The four modes are awaited one after another, in this sequence, with the same data.
 */
async function order({ ask }: Own, calculationType = 'common'): Promise<void> {
  const begun = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType })
  const orderData = JSON.stringify({ ...begun, partner: { value: 1 } })
  for (const mode of [0, 4, 1, 2]) await ask('orderBridge', 'executeAction', { mode: String(mode), orderData })
}

/**
 * The keys are test titles and also the beginnings of the texts in agreed, so renaming one here
 * means renaming it there.
 */
const entries: Record<string, (own: Own) => unknown> = {
  'the windscreen of a supplier': (own) => {
    const { partNumber, price } = own.offerFor(windscreenDvn)
    return take(own, windscreenDvn, partNumber, price)
  },
  'the price of his windscreen, rounded': (own) =>
    own.change(({ positions }) => (positions[1]!.price = Math.round(own.offerFor(windscreenDvn).price))),
  'alternative parts': optimise,
  'a price for one of them': async (own) => {
    // The alternatives have to be saved before one of them is priced, and the price then goes to
    // the 'spo' calculation instead of the common one.
    await optimise(own)
    const { partNumber, price } = own.offerFor(5010)
    await take(own, 5010, partNumber, Math.round(price), 'spo')
  },
}
/**
 * Only the first test includes these; the second runs through entries alone.
 */
const orders: typeof entries = {
  'an order': order,
  'an order of alternative parts': async (own) => {
    await optimise(own)
    await order(own, 'spo')
  },
}

const equip = (equipment: number[]) => (contract: Contract) => (contract.equipment = equipment)
const priceList = (priceDate: string) => (contract: Contract) =>
  (contract.costRateFactors = withRates(contract.costRateFactors, { SparePartFactor: { priceDate } }))
const tyre = (size: number) => (contract: Contract) => (contract.tires = { 0: { mreiLnr: tyreSizes[size]!.lnr } })

/**
 * Each change comes with the edit that takes it back. The back edit has to restore what open set
 * up, or the first test fails under that change's name.
 */
const changes: Record<string, [make: (contract: Contract) => unknown, back: (contract: Contract) => unknown]> = {
  'a heated windscreen': [equip([501, heatedWindscreen.av]), equip([501])],
  'larger rims': [equip([502]), equip([501])],
  'another size of tyre': [tyre(2), tyre(4)],
  'an earlier price list': [priceList('2025-11-01'), priceList('')],
}

test.each(Object.entries({ ...entries, ...orders }))('%s outlasts a change that is taken back', async (_, enter) => {
  const own = await open()
  await enter(own)
  const shown = () => [...own.amounts(), ...own.told()]
  const before = shown()
  // The filter does work besides choosing: it makes each change, compares, takes it back and
  // checks that everything is as before, all on the same contract. What it keeps are the changes
  // that made a visible difference, so the count below proves that the test isn't idle.
  const changed = Object.entries(changes).filter(([name, [make, back]]) => {
    own.change(make)
    const isOther = shown().join() !== before.join()
    own.change(back)
    expect(shown(), name).toEqual(before)
    return isOther
  })
  // What was ordered costs the same by any price list.
  expect(changed.length).toBeGreaterThanOrEqual(3)
})

/** Whoever types a price has agreed on it, whatever a price list says. */
const agreed = [
  'the price of his windscreen, rounded, an earlier price list',
  'a price for one of them, an earlier price list',
]

// Compares two orders of events: late enters first and changes the vehicle afterwards, early does
// the reverse and so has the right amounts from the beginning.
test.each(Object.entries(entries))('%s follows a later change, or is named', async (entry, enter) => {
  const wrong: string[] = []
  for (const [name, [make]] of Object.entries(changes)) {
    // A new pair for each change, because nothing is taken back in this test.
    const [late, early] = [await open(), await open()]
    await enter(late)
    late.change(make)
    early.change(make)
    await enter(early)
    const isSame = late.amounts().join() === early.amounts().join()
    // Only a kind of doubt that early doesn't have counts as being told about the late change.
    const isNamed = late.told().some((kind) => !early.told().includes(kind))
    // Exactly one of the two must hold. Different amounts without a new doubt (false and false)
    // are a silent error, and equal amounts with a new doubt (true and true) a needless warning;
    // both are recorded.
    if (isSame === isNamed) wrong.push(`${entry}, ${name}`)
  }
  // For an entry without an agreed exception the expected list is empty. Otherwise the order must
  // match too, and wrong follows the order of changes.
  expect(wrong).toEqual(agreed.filter((own) => own.startsWith(`${entry}, `)))
})
