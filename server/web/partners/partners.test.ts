/*
 * Drives the parts orders from outside, through requests to a running server, and checks the
 * answers together with what the store holds afterwards. open() signs a visitor in on a contract
 * and returns functions bound to it. In the order dialog, mode 0 sends an order, 1 fetches the
 * partner's prices and 2 takes them over into the calculation, with 4 needed between sending and
 * fetching; out of sequence the server refuses. The basket and sendOrder work on the same stored
 * orders. Expected amounts often follow from a door at 612 and a partner's share of 0.92 or 0.88.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { SpoParts } from '../../../www/zod/calcResult/dialog/sparePartOptimizationDialog/records.ts'
import type { Dossier } from '../../../www/zod/calcResult/dialog/sparePartOrderDialog/records.ts'
import { commonFieldData } from '../../../www/zod/zaziduvarureriv/model/commonFieldData.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { contextOf, openFields, store } from '../../../www/zod/zaziduvarureriv/testing/fields.ts'
import { linkPartsOf } from '../../../www/zod/mervalo/orderBridge/linkItems.ts'
import type { StageReply } from '../../../www/zod/mervalo/orderBridge/records.ts'
import type { RecalculationReply } from '../../../www/zod/mervalo/calcResultMain/records.ts'
import type { ActionReply, OrdersReply, ZavOrderData } from '../../../www/zod/mervalo/orderBridge2/orderFormula.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { unsearchedParts } from '../../calculation/chosenAlternatives.ts'
import { optimisedCostsOf } from '../../calculation/optimisation.ts'
import { door } from '../../calculation/testing/testContract.ts'
import { pricesOfOthers } from '../../calculation/typedPrices.ts'
import { addContract, changeContract, findContract, type Contract } from '../../offlineService/contracts.ts'
import { saveWork } from '../../offlineService/work.ts'
import { outboxOf } from '../../outbox.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { tyreDvns } from '../../sampleCar/tyres.ts'
import { heatedWindscreen, windscreenDvn } from '../../sampleCar/windscreens.ts'
import { Visitor } from '../testing/visitor.ts'
import { readWorkbook, writeWorkbook } from './workbook.ts'
import { zip } from './zip.ts'

/**
 * One server and its store serve the whole file, so contracts, orders and mails of earlier tests
 * are still there. Tests keep apart by working on a contract of their own or by filtering for its
 * id.
 */
let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

type Fields = Record<string, string>

/**
 * What saveWork gets beside the one list that a test fills. The lists are empty, so they change
 * nothing.
 */
const noWork = {
  added: [],
  removed: [],
  italiaOverwritesAdded: [],
  italiaOverwritesModified: [],
  italiaOverwritesRemoved: [],
}

/** With all its parts, also those that are on order already. */
const ticked = <Order extends Pick<ZavOrderData, 'orderItems'>>(order: Order) => ({
  ...order,
  orderItems: order.orderItems!.map((item) => ({ ...item, isSelected: true })),
})

/** Both front doors are replaced, at 612 each. */
async function open(known: Partial<Contract> = {}) {
  const { store } = server.world
  // The third door has repair code L and brings no part, so prices() begins as [612, 612] despite
  // three positions.
  const positions = [door('E', { lnr: 1 }), door('E', { lnr: 2, processNumber: 5011 }), door('L', { lnr: 3 })]
  // known comes last in the literal, so a test can replace any of these values.
  const made = { clientId: 'nordlicht', vin: 'WNVAL15C0N2090101', positions, lastNumber: 3, ...known }
  // With an id, the stored contract is opened as it is and the other fields of known go unused.
  const { id } = known.id ? findContract(store, known.id) : addContract(store, made)
  // A visitor is signed in for each open(), so two calls for one contract have two separate
  // conversations.
  const visitor = await (await new Visitor(server).signIn()).open(id)
  async function ask<Reply = { error?: string }>(component: string, action: string, fields?: Fields): Promise<Reply> {
    const answer = await visitor.call(`vehicleRepair.${component}`, action, fields)
    // A reply without a success status has its number put into error, so a test finds a 423 in the
    // same field as a message.
    return (answer.ok ? await answer.json() : { error: answer.status }) as Reply
  }
  const execute = (mode: number, order: object) =>
    ask<ActionReply>('orderBridge', 'executeAction', { mode: String(mode), orderData: JSON.stringify(order) })
  return {
    id,
    ask,
    execute,
    basket: (fields: Fields) => ask<StageReply>('calculationResultPage', 'handleOrderBridgeAction', fields),
    // The partner is set on the draft only after the server has made it. Partner 1 answers at 0.92
    // of the price, partner 2 by an exported workbook at 0.88.
    newOrder: async (value: number) => ({
      ...(await ask<ZavOrderData>('orderBridge', 'getOrderData')),
      partner: { value },
    }),
    contract: () => findContract(store, id),
    // Prices of the standard result, in which a merely chosen alternative does not count yet. A
    // line whose amount for parts is missing or 0 gives no entry.
    prices: () => calculate(findContract(store, id)).lines.flatMap(({ parts }) => parts || []),
    // Order numbers are the contract's id, a hyphen and a count, so this picks one contract's
    // orders from an outbox that the tests share. The newest comes first.
    sent: () => outboxOf(store, 'nordlicht').filter(({ subject }) => subject.includes(`${id}-`)),
  }
}

test.each(['standard', 'italy'] as const)(
  '%s: an online order goes out once, and its price counts for the ordered part',
  async (profile) => {
    const { newOrder, execute, prices, sent } = await open({ profile })
    const order = await newOrder(1)
    // Only the second door is ordered, so the first has to keep its 612 to the end.
    order.orderItems![0]!.isSelected = false
    const { zavOrderData } = await execute(0, order)
    // The same order under the same id gets the first answer again, as a client needs that has
    // lost it, and no second mail goes out.
    expect(await execute(0, order)).toEqual({ zavOrderData })
    const withAllParts = { ...order, orderItems: order.orderItems!.map((item) => ({ ...item, isSelected: true })) }
    // Under an id that is already stored, other parts or another partner are refused instead of
    // being answered like a repeat.
    for (const changed of [withAllParts, { ...order, partner: { value: 2 } }])
      expect(await execute(0, changed)).toMatchObject({ error: expect.stringContaining('already gone out') })
    expect(sent()).toHaveLength(1)
    // Straight after sending, neither fetching nor taking over is allowed; mode 4 has to come
    // first.
    expect((await execute(1, zavOrderData!)).error).toContain('another stage')
    expect((await execute(2, zavOrderData!)).error).toContain('another stage')
    await execute(4, zavOrderData!)
    const fetched = (await execute(1, zavOrderData!)).zavOrderData!
    // The fetched total is 0.92 × 612 = 563.04, while the calculation still has 612 twice:
    // fetching alone changes no price there.
    expect([fetched.mode, fetched.totalSum, prices()]).toEqual([{ value: 2 }, '563,04', [612, 612]])
    expect(await execute(2, fetched)).toEqual({ canCalculate: true })
    expect(prices()).toEqual([612, 563.04])
    // A new order reckons from list prices, 2 × 612 = 1,224.00, and not from the 563.04 that was
    // taken over.
    expect((await newOrder(1)).totalSum).toBe('1.224,00')
  },
)

// The first amount is the partner's, as in 0.92 × 389 = 357.88 for the windscreen or 0.92 × 92 =
// 84.64 for the tyre. The second is the full price of the version that was not ordered.
test.each<[string, number, (contract: Contract, isOther: boolean) => void, [ordered: number, other: number]]>([
  [
    'windscreen',
    windscreenDvn,
    (contract, isOther) => (contract.equipment = isOther ? [heatedWindscreen.av] : []),
    [357.88, 512],
  ],
  ['rim', 12010, (contract, isOther) => (contract.equipment = [isOther ? 502 : 501]), [263.12, 342]],
  [
    'tyre',
    tyreDvns.LO_0,
    (contract, isOther) => (contract.tires = { 0: { mreiLnr: isOther ? '7511' : '7311', brand: '-1' } }),
    [84.64, 118],
  ],
])('the price of an ordered %s counts while the vehicle needs that one', async (_, processNumber, choose, amounts) => {
  const [ordered, other] = amounts
  const { id, newOrder, execute, prices, sent } = await open({ positions: [door('E', { lnr: 1, processNumber })] })
  // Equipment or tyre is changed in the store, past the dialogs, so the vehicle needs another
  // version while nobody touches the position.
  const chooseOther = (isOther: boolean) =>
    changeContract(server.world.store, id, (contract) => choose(contract, isOther))
  chooseOther(false)
  const order = await newOrder(1)
  // The first draft goes into all four modes, so the stored order has to be found without the
  // answer of the mode before.
  for (const mode of [0, 4, 1, 2]) await execute(mode, order)
  expect(prices()).toEqual([ordered])
  chooseOther(true)
  expect(prices()).toEqual([other])
  // Drafted while the other version is needed, and selected because the existing order is for a
  // different part.
  const next = await newOrder(1)
  expect(next.orderItems).toMatchObject([{ isSelected: true }])
  chooseOther(false)
  expect(prices()).toEqual([ordered])
  chooseOther(true)
  // The draft outlives the switch there and back, because its part is in the calculation again
  // when it is sent.
  await execute(0, next)
  expect(sent()).toHaveLength(2)
})

test.each<[string, string[], number]>([
  ['', [], 563.04],
  [' of another supplier', ['TW-50510100'], 439.17],
])('an ordered part%s that is taken out and replaced after all has the price of its order', async (_, chosen, paid) => {
  const { id, ask, execute, prices } = await open({ positions: [door('E', { lnr: 1 })], chosenAlternatives: chosen })
  // This asks for the parts of the result with the chosen alternatives. The first row has chosen
  // none and gets the maker's door.
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  // Replaces the whole list, so the position that carried the order's price is gone and the price
  // can come back only from the stored order.
  const replaceBy = (...positions: RepairPosition[]) => {
    changeContract(server.world.store, id, (contract) => (contract.positions = positions))
    return prices()
  }
  // The calls run from top to bottom on one contract. Without a typed price the new door takes
  // that of the order; an explicit null asks for the list's 612, and a typed 600 wins over both.
  expect([
    replaceBy(door('I', { lnr: 2, workTime: 2 })),
    replaceBy(door('E', { lnr: 3 })),
    replaceBy(door('E', { lnr: 3, price: null })),
    replaceBy(door('E', { lnr: 4, price: 600 })),
  ]).toEqual([[], [paid], [612], [600]])
})

test("so does that of another supplier's windscreen", async () => {
  const { id, ask, execute, prices } = await open({
    positions: [door('E', { lnr: 1, processNumber: windscreenDvn })],
    chosenAlternatives: ['TW-54419100'],
  })
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  const pricesWith = (equipment: number[]) => {
    changeContract(server.world.store, id, (contract) => (contract.equipment = equipment))
    return prices()
  }
  // prices() is read before the equipment changes. The heated version costs the list's 512, since
  // the order was for the other one, and 279.15 returns with the old equipment.
  expect([prices(), pricesWith([heatedWindscreen.av]), pricesWith([])]).toEqual([[279.15], [512], [279.15]])
})

test('an ordered tyre that is taken out and replaced after all costs what has been typed for its axle since', async () => {
  const tyre = (lnr: number) => door('E', { lnr, processNumber: tyreDvns.LO_0 })
  // 100 is typed for the axle before the order, so the partner's price is 0.92 × 100 = 92.
  const tires = { 0: { mreiLnr: '7311', priceMan: 100 } }
  const { id, newOrder, execute, prices } = await open({ positions: [tyre(1)], tires })
  const order = await newOrder(1)
  for (const mode of [0, 4, 1, 2]) await execute(mode, order)
  const pricesWith = (positions: RepairPosition[], priceMan: number | null, mreiLnr = '7311') => {
    const changes = { positions, tires: { 0: { mreiLnr, priceMan } } }
    changeContract(server.world.store, id, (contract) => Object.assign(contract, changes))
    return prices()
  }
  // Emptying the positions first makes the tyre come back as a new position, not as the one to
  // which the order was applied.
  const replaceAnew = (lnr: number, priceMan: number | null) => {
    pricesWith([], priceMan)
    return pricesWith([tyre(lnr)], priceMan)
  }
  // The typed 100 is older than the order and gives way to its 92. 75 was typed afterwards and
  // counts, and null, which types nothing, leads back to 92.
  expect([replaceAnew(2, 100), replaceAnew(3, 75), replaceAnew(4, null)]).toEqual([[92], [75], [92]])
  // Of another size, and of the ordered one again.
  const { positions } = findContract(server.world.store, id)
  // The stored positions are handed back as they are, and read again for the second step, so that
  // only size and typed price are changed from here.
  expect(pricesWith(positions, 80, '7511')).toEqual([80])
  expect(pricesWith(findContract(server.world.store, id).positions, 80)).toEqual([80])
})

test("a chosen supplier's windscreen follows the equipment, in the damage and among the alternatives, without a word", () => {
  // For a new part of the maker, nfaPercentage would bring a deduction, so the expected count of 0
  // shows that the supplier's windscreen has none in either version.
  const position = door('E', { lnr: 1, processNumber: windscreenDvn, nfaPercentage: 20 })
  const chosen = { ...position, partNumber: 'RK-54419100', price: 213.95 }
  const amountsOf = ({ id }: Contract, equipment: number[]) => {
    const contract = changeContract(server.world.store, id, (own) => (own.equipment = equipment))
    // Without chosen alternatives there are no optimised costs, so the first of the two contracts
    // falls back to its plain calculation.
    const costs = optimisedCostsOf(contract) ?? calculate(contract)
    return [costs.lines[0]!.parts, costs.deductions?.length ?? 0, pricesOfOthers(costs, contract, 'en')]
  }
  // The same windscreen, once as the part of the position itself and once as a chosen alternative.
  // Both have to give equal amounts.
  for (const known of [{ positions: [chosen] }, { positions: [position], chosenAlternatives: ['RK-54419100'] }]) {
    const contract = addContract(server.world.store, { clientId: 'nordlicht', ...known })
    // Heated first, then plain: 0.55 × 512 = 281.60 and 0.55 × 389 = 213.95. The 213.95 stored in
    // the first position must therefore not stay with the heated version.
    const amounts = [[heatedWindscreen.av], []].map((equipment) => amountsOf(contract, equipment))
    expect(amounts).toEqual([
      [281.6, 0, []],
      [213.95, 0, []],
    ])
  }
})

test("the form of a position keeps another supplier's part whose price came with an order", async () => {
  const { ask, execute, contract } = await open({
    positions: [door('E', { lnr: 1, partNumber: '505 101 00', partNumberOrigin: 0 })],
    chosenAlternatives: ['TW-50510100'],
  })
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  const [position] = contract().positions
  openFields()
  // The maker's number is still the listed one for this dvn, and the field must not fall back to
  // it.
  const listed = { dvnLeft: 5010, partNoLeft: '505 101 00' }
  const shown = commonFieldData.partNumber.getValue!(contextOf('partNumber', position!, listed))
  // What the field shows is stored unchanged, as when somebody opens the form and saves it without
  // an edit.
  expect(store('partNumber', shown, position!, listed).partNumber).toBe('TW-50510100')
  // Undoes globals stubbed through vi, which would otherwise remain for the tests that follow in
  // this file.
  vi.unstubAllGlobals()
})

test('whoever has kept the maker’s windscreen is not asked for alternatives to another version of it', () => {
  const { store } = server.world
  const positions = [door('E', { lnr: 1 }), door('E', { lnr: 2, processNumber: windscreenDvn })]
  const contract = addContract(store, { clientId: 'nordlicht', positions, chosenAlternatives: ['RK-50510100'] })
  // Taken while no equipment is set, so keptParts has the number of the plain windscreen alone.
  const keptParts = [calculate(contract).lines[1]!.partNumber!]
  const { id } = changeContract(store, contract.id, (own) => (own.optimisation = { profileId: '1', keptParts }))
  // Each call switches the equipment of the same contract. The decision for the maker's part has
  // to hold for the place, also while the heated version stands there.
  const askedFor = (equipment: number[]) =>
    unsearchedParts(changeContract(store, id, (own) => (own.equipment = equipment)))
  expect([[], [heatedWindscreen.av], []].map(askedFor)).toEqual([[], [], []])
})

test('nobody pays new for old for a used part that was ordered, but for a new one again', async () => {
  const { id, ask, execute, contract } = await open({
    positions: [door('E', { lnr: 1, processNumber: windscreenDvn, nfaPercentage: 20 })],
    chosenAlternatives: ['RK-54419100'],
  })
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  const deducted = () => (calculate(contract()).deductions ?? []).map(({ net }) => net)
  expect(deducted()).toEqual([])
  changeContract(server.world.store, id, (own) => (own.equipment = [heatedWindscreen.av]))
  // The heated windscreen is a new part of the maker at 512 again, and 20 percent of that is
  // 102.40.
  expect(deducted()).toEqual([102.4])
})

test.each(['standard', 'italy'] as const)(
  '%s: a used part that has a share of the new one’s price is ordered for that, and then costs what is asked for it',
  async (profile) => {
    // Half of 612 is 306, which has to be the list price in the order as well. The partner then
    // asks 0.92 × 306 = 281.52.
    const used = door('E', { lnr: 1, signUsedPart: true, discountPercentage: 50 })
    const { contract, newOrder, execute, prices } = await open({ profile, positions: [used] })
    expect(prices()).toEqual([306])
    const order = await newOrder(1)
    expect(order.orderItems).toMatchObject([{ listPrice: '306,00' }])
    for (const mode of [0, 4, 1, 2]) await execute(mode, order)
    // The part is still marked as used after the take-over, although its price no longer comes
    // from the percentage.
    expect([prices(), contract().positions[0]!.signUsedPart]).toEqual([[281.52], true])

    const asked = await open({ profile, positions: [used] })
    // The rows run on one contract in this sequence: a typed amount replaces the 306 of the
    // percentage, null brings 306 back, and after that an amount counts again.
    for (const [price, paid] of [
      [290, 290],
      [280, 280],
      [null, 306],
      [290, 290],
    ]) {
      const partOverwrite = JSON.stringify([{ dvn: 5010, partNo: '50510100', price }])
      await asked.ask('calculationResultPage', 'recalculate', { partOverwrite })
      // The price serves as the message, since a failure would not tell otherwise which row it
      // came from.
      expect(asked.prices(), String(price)).toEqual([paid])
    }
  },
)

test('an alternative part that was ordered has the partner’s price, without the discount of the maker’s part', async () => {
  const { id, ask, execute, prices } = await open({
    positions: [door('E', { lnr: 1, processNumber: windscreenDvn, discountPercentage: 50 })],
    chosenAlternatives: ['RK-54419100'],
  })
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  // Read before the order, from the standard result, where the maker's windscreen still stands:
  // half of 389 is 194.50.
  const before = prices()
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  // The partner asks 0.92 × 213.95 = 196.83. If the 50 percent of the position still applied, only
  // half of that would be left.
  expect([before, prices()]).toEqual([[194.5], [196.83]])
  changeContract(server.world.store, id, (own) => (own.equipment = [heatedWindscreen.av]))
  // The heated version is the maker's part, so the discount applies again: half of 512.
  expect(prices()).toEqual([256])
})

test('an order names size and make of a tyre, and whether it is one for winter', async () => {
  const { newOrder, execute, sent } = await open({
    positions: [door('E', { lnr: 1, processNumber: tyreDvns.LO_0 })],
    tires: { 0: { mreiLnr: '7311', brand: '7321' } },
  })
  await execute(0, await newOrder(1))
  // The brand 7321 from the contract follows the part number, while size, make and season are part
  // of the name.
  expect(sent()[0]!.body).toContain('1 × 512 103 00 7321 Tyre left (205/55 R16 91V, Nordgrip Fjell 3, Winter tyre)')
})

test('who orders parts for a van by the drawings of a car is told whose numbers they have', async () => {
  const known = { eCode: '01 910 042', ownECode: '02 910 060' }
  const { newOrder } = await open({ ...known, positions: [door('E', { lnr: 1 })] })
  expect((await newOrder(1)).origin).toBe('Part numbers of the reference vehicle: Norvan Alva')
  // Typed by hand without a processNumber, so the part has no dvn. numbersOfReference names no
  // vehicle unless some part has one.
  const typed = {
    type: 2,
    processName: 'Sliding door',
    repairCode: 'E',
    partNumber: 'T-1',
    price: 845,
    lnr: 1,
  } as const
  expect((await (await open({ ...known, positions: [typed] })).newOrder(1)).origin).toBeUndefined()
})

test('who orders a tyre without a size is told so', async () => {
  // lnr starts at 1, since takeOver and missingFrom treat a position with 0 as one that has no
  // number.
  const positions = [tyreDvns.LO_0, tyreDvns.LO_1].map((processNumber, lnr) =>
    door('E', { lnr: lnr + 1, processNumber }),
  )
  // The second tyre has a typed price but no size, so it can be ordered and has to be named with
  // the reason.
  const { newOrder } = await open({ positions, tires: { 0: { mreiLnr: '7311' }, 1: { priceMan: 130 } } })
  expect((await newOrder(1)).origin).toBe('In the order without their size: Rear tyre left')
})

test.each([
  [
    '225/45 R17 on new steel wheels',
    '7511',
    ['In the order, but of a size that does not fit the new rims: Tyre left (225/45 R17 94W)'],
  ],
  ['205/55 R16 on new steel wheels', '7311', []],
])('who orders a tyre that does not fit the new rims is told so, whatever its price: %s', async (_, mreiLnr, told) => {
  // With a price typed for both positions, neither is told for lacking one, and the size is what
  // remains to be named.
  const positions = [tyreDvns.LO_0, 12020].map((processNumber, index) =>
    door('E', { lnr: index + 1, processNumber, price: 115.5 }),
  )
  const { newOrder } = await open({ positions, tires: { 0: { mreiLnr } } })
  // Where nothing is told, origin is undefined, which the filter turns into the empty list of the
  // second row.
  expect([(await newOrder(1)).origin].filter(Boolean)).toEqual(told)
})

test('of a part that two lines need, an order for one of them leaves the quantity of the other', async () => {
  const clips = { type: 2, processNumber: 0, processName: 'Clip', partNumber: 'C-1', price: 2 } as const
  const positions = [4, 2].map((amount, index) => ({ ...clips, repairCode: 'E', lnr: index + 1, amount }))
  const { newOrder, execute, sent } = await open({ positions })
  const order = await newOrder(1)
  // Leaves out the line for 2, so the order covers 4 of the 6 clips.
  order.orderItems![1]!.isSelected = false
  await execute(0, order)
  const next = await newOrder(1)
  // The 4 on order are fewer than the 6 needed, so their quantity is named. missingQuantities uses
  // them up for the first line; nothing is left for the second, which still lacks its 2.
  expect(next.origin).toContain('On order already: 4 × Clip (')
  await execute(0, next)
  expect(
    sent()
      .map(({ body }) => /\d+ × C-1/.exec(body)![0])
      .toSorted(),
  ).toEqual(['2 × C-1', '4 × C-1'])
})

test('where nobody chooses the parts, an order has only those that are on no other', async () => {
  const { id, ask, basket, sent } = await open({ positions: [door('E', { lnr: 1 })] })
  // Neither sendOrder nor the basket is given any parts here; the server picks them itself.
  const dossier = () => ask('calculationResultPage', 'sendOrder', { mode: 'send', partner: '0' })
  const add = (lnr: number, processNumber: number) =>
    changeContract(server.world.store, id, ({ positions }) => positions.push(door('E', { lnr, processNumber })))
  await dossier()
  add(2, 5011)
  await dossier()
  // Nothing was added since, so this counts as a repeat of the second order and not as a wish for
  // both doors once more.
  expect(await dossier()).toMatchObject({ error: expect.stringContaining(`${id}-2 has already gone out`) })
  add(3, 3010)
  const { accessToken } = await basket({ partner: '1' })
  // Asking again hands out the first accessToken, so one order stands behind both calls.
  expect(await basket({ partner: '1' })).toMatchObject({ accessToken })
  // Cuts each list entry down to the name: the greedy pattern removes quantity and part number up
  // to the last digit that a blank follows.
  const ordered = sent().map(({ body }) => body.match(/(?<=<li>)[^<]+/g)!.map((line) => line.replace(/^.+\d /, '')))
  expect(ordered.toSorted()).toEqual([['Bonnet'], ['Front door left'], ['Front door right']])
})

test('what was not taken over of a partner’s answer, as it cannot be delivered, is all that the next basket has', async () => {
  const { ask, basket, sent } = await open()
  // Goes through a whole basket: sending, fetching in mode 1 and taking over the given places in
  // mode 2. The origin is read before sending, so it speaks of the earlier orders alone.
  const take = async (partner: string, places: number[]) => {
    const { origin } = await ask<{ origin?: string }>('calculationResultPage', 'showOrderBridge')
    await basket({ partner })
    const parts = (await basket({ mode: '1' })).completedOrder!.partsItems!
    await basket({ mode: '2', linkParts: linkPartsOf(parts, places) })
    return [parts.map(({ description }) => description), origin]
  }
  const doors = ['Front door left', 'Front door right']
  // Place 0 alone is taken over, so the right door stays in an applied order without isApplied.
  expect(await take('0', [0])).toEqual([doors, undefined])
  // Both doors are on order and none is missing, so partsToOrder turns to what isLeftOut finds,
  // the right door. In this new order its place is 0.
  expect(await take('1', [0])).toEqual([
    ['Front door right'],
    expect.stringContaining(': Front door left, Front door right (not taken over) ('),
  ])
  // By now the right door has been taken over from the second order. Nothing is left out any more,
  // and partsToOrder falls back to all parts.
  expect(await take('0', [0]), 'a second order of all').toEqual([doors, expect.any(String)])
  expect(sent()).toHaveLength(3)
})

// A discount of 7 percent ends at 29.29 in one profile and at 29.30 in the other, so the order has
// to use the amount of the result and must not round for itself.
test.each([
  [{ price: 200 }, 'standard', 'Front door left', 200, '200,00'],
  [{ processNumber: 5110, discountPercentage: 7 }, 'standard', 'Door hinge, lower left', 29.29, '29,29'],
  [{ processNumber: 5110, discountPercentage: 7 }, 'italy', 'Door hinge, lower left', 29.3, '29,30'],
] as const)('a used part is ordered as such, at the price that was reckoned with: %j, %s', async (...row) => {
  const [known, profile, name, paid, asked] = row
  const { newOrder, execute, sent, prices } = await open({
    profile,
    positions: [door('E', { lnr: 1, signUsedPart: true, ...known })],
  })
  const order = await newOrder(1)
  expect([prices(), order.totalSum]).toEqual([[paid], asked])
  await execute(0, order)
  expect(sent()[0]!.body).toContain(`${name} (used)`)
})

test("the partner's price takes the place of one that was typed into the Italian table", async () => {
  const italiaOverwrites = [{ lnr: 4, processNumber: 5011, partPrice: 700 }]
  const { newOrder, execute, prices } = await open({ profile: 'italy', italiaOverwrites })
  const order = await newOrder(1)
  for (const mode of [0, 4, 1, 2]) await execute(mode, order)
  // Both doors end at 0.92 × 612. takeOver ends the typed 700 with endTyped; otherwise it would go
  // on counting for the second door.
  expect(prices()).toEqual([563.04, 563.04])
})

test('a file partner answers in the exported workbook; no other file is taken', async () => {
  const { newOrder, execute, prices } = await open()
  const order = (await execute(0, await newOrder(2))).zavOrderData!
  await execute(4, order)
  // Skips the row before the two doors. The answers below are written without it and are read all
  // the same.
  const [, first, second] = readWorkbook(Buffer.from(order.dataFile!, 'base64')) as (string | number)[][]
  // 0.88 × 612 = 538.56 stands in the row beside the list price.
  expect(first).toEqual(expect.arrayContaining([order.orderNumber, 612, 538.56]))
  const fetchWith = (file: Buffer) => execute(1, { ...order, dataFile: file.toString('base64') })
  // Column 0 holds the order number and column 6 the price. In turn the files are no workbook, cut
  // off at the start, for another order, short of a door, without any price, and twice with a text
  // that gives no clear number.
  const refused: [Buffer, string][] = [
    [Buffer.from('Dear customer'), 'could not be read'],
    [writeWorkbook([first!]).subarray(200), 'could not be read'],
    [writeWorkbook([first!.with(0, '1-1')]), 'not the answer'],
    [writeWorkbook([first!]), 'A row'],
    [writeWorkbook([first!.with(6, ''), second!.with(6, '')]), 'all prices are missing'],
    [writeWorkbook([first!, second!.with(6, 'on request')]), 'no number'],
    // A thousand or one? Nobody can tell.
    [writeWorkbook([first!, second!.with(6, '1.234')]), 'no number'],
  ]
  // A refused file has to leave the order at its stage, otherwise the good answer below would be
  // turned away.
  for (const [file, reason] of refused) expect((await fetchWith(file)).error).toContain(reason)
  // The rows come in reverse and one price is a text with a decimal point. Each price still has to
  // reach its own door.
  await execute(2, (await fetchWith(writeWorkbook([second!.with(6, '500.5'), first!]))).zavOrderData!)
  expect(prices()).toEqual([538.56, 500.5])
})

test.each([
  ['nothing', ''],
  ['0', 0],
])(
  'a part that a file partner cannot deliver, with %s as its price, keeps that of the list and is ordered elsewhere',
  async (_, price) => {
    const { newOrder, execute, prices, sent } = await open()
    const order = (await execute(0, await newOrder(2))).zavOrderData!
    await execute(4, order)
    const [, first, second] = readWorkbook(Buffer.from(order.dataFile!, 'base64')) as (string | number)[][]
    // The left door keeps its price, so the workbook counts as an answer, and the blank or 0
    // concerns the right door alone.
    const dataFile = writeWorkbook([first!, second!.with(6, price)]).toString('base64')
    const fetched = (await execute(1, { ...order, dataFile })).zavOrderData!
    const origin = 'Cannot be delivered, and is on no order: Front door right'
    // The refused door is out of the total, and refusedIn names it.
    expect(fetched).toMatchObject({ totalSum: '538,56', origin })
    await execute(2, fetched)
    // takeOver skips refused items, so the right door stays at 612 while the left one gets 0.88 ×
    // 612.
    expect(prices()).toEqual([538.56, 612])
    const next = await newOrder(1)
    // ordersForVehicle drops refused items, so the right door does not count as ordered and is
    // selected again.
    expect(next.orderItems!.map(({ isSelected }) => isSelected)).toEqual([false, true])
    expect(next.origin).toMatch(/^On order already: Front door left \(/)
    await execute(0, next)
    // The first mail in the outbox is the newest; it has one part where the earlier order had two.
    expect(sent()[0]!.body.match(/<li>/g)).toHaveLength(1)
  },
)

test.each<[string, (xml: string) => string, string?]>([
  ['as most do', (xml) => xml],
  ['with a prefix', (xml) => xml.replaceAll(/<(\/?)(?=\w)/g, '<$1x:'), 'sheet'],
  ['without the places of cells', (xml) => xml.replaceAll(/ r="\w+"/g, '')],
])('a workbook is read as a spreadsheet program saves it, %s', (_, save, sheet = 'sheet1') => {
  // One small workbook in three spellings. The last drops the r attributes of row and cells, so
  // the places have to be counted, the empty cell included.
  const file = zip({
    'xl/sharedStrings.xml': save(
      '<sst><si><t>a</t></si><si><r><t>7</t></r><r><t xml:space="preserve">-1</t></r></si></sst>',
    ),
    [`xl/worksheets/${sheet}.xml`]: save(
      '<worksheet><cols><col/></cols><sheetData><row r="1"><c r="A1" t="s"><v>1</v></c><c r="B1" s="2"/><c r="C1"><f>1+1</f><v>2</v></c></row></sheetData></worksheet>',
    ),
  })
  // A1 points to shared string 1, counted from 0, whose runs 7 and -1 are joined. The cell with a
  // style but no value becomes an empty text, and the formula gives its saved result 2.
  expect(readWorkbook(file)).toEqual([['7-1', '', 2]])
})

test('nothing is ordered or taken over for a part that has left the calculation', async () => {
  const { id, newOrder, execute, prices, sent } = await open()
  const order = await newOrder(1)
  await execute(0, order)
  // The doors are on order already and would come unselected, hence ticked.
  const late = ticked(await newOrder(1))
  // An id of its own makes this a separate order, with the left door alone.
  const ofFirstDoor = { ...late, id: late.id + 1, orderItems: late.orderItems.slice(0, 1) }
  // Brings both orders to the stage where they can be taken over. Mode 0 merely repeats the first
  // one, so two mails are out in the end.
  for (const mode of [0, 4, 1]) for (const own of [order, ofFirstDoor]) await execute(mode, own)
  changeContract(server.world.store, id, ({ positions }) => positions.shift())
  // ofFirstDoor has no other part, so takeOver finds nothing to apply. late was not sent yet and
  // asks for the door that is gone.
  for (const reply of [await execute(2, ofFirstDoor), await execute(0, late)])
    expect(reply.error).toContain('no longer')
  expect([prices(), sent().length]).toEqual([[612], 2])
  const note = expect.stringMatching(/^No longer in the calculation.*: Front door left$/)
  // This order also has the right door, so it is taken over in part. The second round must repeat
  // the note, which takenOver reads from isApplied of the stored items.
  for (const _ of ['the answer is lost', 'again'])
    expect([await execute(2, order), prices()]).toEqual([{ canCalculate: true, note }, [563.04]])
  // Mode 4 serves here to read the order after the take-over; the door that was passed over has no
  // status.
  expect((await execute(4, order)).zavOrderData!.orderItems!.map(({ status }) => status)).toEqual([
    undefined,
    'APPLIED',
  ])
})

// Without a mode the basket has to find the next step by itself, so both rows expect the same
// replies.
test.each([
  ['named', { mode: '0' }, { mode: '1' }],
  ['not named', {}, {}],
])('the basket goes to the chosen partner, with the modes %s', async (_, send: Fields, fetch: Fields) => {
  const { ask, basket, prices, sent } = await open()
  const receipt = await basket({ ...send, partner: '1' })
  expect(await basket({ ...send, partner: '1' })).toEqual(receipt)
  expect((await basket({ ...send, partner: '0' })).error).toContain('already gone out to Karosserieteile')
  expect(await ask('calculationResultPage', 'showOrderBridge', { mode: '0' })).toMatchObject({ mode: 1 })
  expect(sent().map(({ recipients }) => recipients)).toEqual([['Karosserieteile Oltmann']])
  const parts = (await basket(fetch)).completedOrder!.partsItems!
  // Changes the price in the client's copy. The 538.56 expected below shows that the server's own
  // amount counts.
  parts[1]!.pricePerUnit = 1
  const take = (places: number[]) => basket({ mode: '2', linkParts: linkPartsOf(parts, places) })
  // Taking over the same places twice gives the same answer. Other places afterwards are refused,
  // as the order has been applied by then.
  expect([await take([1]), await take([1])]).toEqual([{ canCalculate: true }, { canCalculate: true }])
  expect((await take([0, 1])).error).toContain('another stage')
  expect(prices()).toEqual([612, 538.56])
  // The order is finished, so the basket is back at mode 0 and has nothing to fetch.
  expect(await basket(fetch)).toMatchObject({ mode: 0, error: expect.any(String) })
})

test('all parts are ordered at once and only once, but not without a partner or parts', async () => {
  const { id, ask, sent } = await open()
  const send = (partner: string) => ask('calculationResultPage', 'sendOrder', { mode: 'send', partner })
  expect((await send('')).error).toBe('Choose a partner.')
  expect(await send('0')).toMatchObject({ error: '', responseStatus: 200, orderNumber: `${id}-1` })
  expect(await ask('orderBridge', 'getData')).toMatchObject({
    orders: [{ orderNumber: `${id}-1`, mode: { value: 9999 } }],
  })
  expect((await send('0')).error).toContain(`Order ${id}-1 has already gone out`)
  // With the left door gone, a request for the right one alone is no repeat. As no part is missing
  // or left out, partsToOrder orders it a second time.
  changeContract(server.world.store, id, ({ positions }) => positions.shift())
  await send('0')
  expect(
    sent()
      .map(({ body }) => body.match(/<li>/g)!.length)
      .toSorted(),
  ).toEqual([1, 2])
  const empty = await open({ positions: [] })
  expect((await empty.ask('calculationResultPage', 'sendOrder', { mode: 'read' })).error).toContain('no parts')
})

test('who orders again is told what is on order, and orders only the rest unless it is ticked', async () => {
  const { id, ask, execute, newOrder } = await open()
  const first = await newOrder(1)
  // Drops the right door from the draft, so the left one is ordered alone.
  first.orderItems!.pop()
  await execute(0, first)
  const second = await newOrder(1)
  expect(second.orderItems!.map(({ isSelected }) => isSelected)).toEqual([false, true])
  const origin = `On order already: Front door left (${id}-1)`
  expect([
    second,
    await ask('calculationResultPage', 'sendOrder', { mode: 'read' }),
    await ask('calculationResultPage', 'showOrderBridge', { mode: '0' }),
  ]).toMatchObject([{ origin }, { origin }, { origin }])

  // Another supplier's door is no reason to forget the first one.
  changeContract(server.world.store, id, ({ positions }) => (positions[0]!.partNumber = 'TW-50510100'))
  // The maker's door is now another choice for the same place. orderedBefore names it with its
  // part number, but it does not cover the supplier's door, which stays selected.
  expect(await newOrder(1)).toMatchObject({
    origin: `On order already: Front door left 505 101 00 (${id}-1)`,
    orderItems: [{ isSelected: true }, { isSelected: true }],
  })

  changeContract(server.world.store, id, (contract) => (contract.positions = []))
  // Without any parts orderedBefore tells nothing, and what was ordered in vain is all that
  // remains.
  expect((await newOrder(1)).origin).toBe(
    `Ordered, but no longer in the calculation, so cancel or return it: Front door left (${id}-1)`,
  )
})

test.each([
  ['an alternative part', 'spo', 'common'],
  ['the maker’s part', 'common', 'spo'],
])('who has ordered %s orders no other one for its place when the other result is open', async (_, first, later) => {
  const { id, ask, execute } = await open({ chosenAlternatives: ['TW-50510100'] })
  const orderOf = (calculationType: string) => ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType })
  // Both drafts are made before anything is ordered, so the later one knows nothing of the order
  // that follows.
  const [opened, order] = [await orderOf(later), await orderOf(first)]
  await execute(0, { ...order, partner: { value: 1 }, orderItems: [order.orderItems![0]!] })
  // refuseUntold stops this draft: the stored order has another choice for the left door, and this
  // conversation was not told of it.
  expect((await execute(0, { ...opened, partner: { value: 1 } })).error).toContain(`in the meantime (order ${id}-1`)
  // Opening the dialog again tells of the order. missingQuantities counts the ordered door for the
  // one shown in its place, so the left door comes unselected.
  expect(await orderOf(later)).toMatchObject({
    origin: expect.stringContaining(`${order.orderItems![0]!.partNumber} (${id}-1)`),
    orderItems: [{ isSelected: false }, { isSelected: true }],
  })
  const all = await ask<Dossier>('calculationResultPage', 'sendOrder', { mode: 'read', calculationType: later })
  expect(all.sparePartsData).toHaveLength(1)
})

test('who puts the maker’s part in the place of an ordered one that does not fit orders that alone', async () => {
  const { ask, execute } = await open({ chosenAlternatives: ['TW-50510100'] })
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  // Puts the maker's door in the place of the supplier's, which the take-over has brought into the
  // standard result.
  const partOverwrite = JSON.stringify([{ dvn: 5010, partNo: '505 101 00', price: 612 }])
  await ask('calculationResultPage', 'recalculate', { partOverwrite })
  const all = await ask<Dossier>('calculationResultPage', 'sendOrder', { mode: 'read' })
  // The supplier's door was taken over and has left the standard result, so missingQuantities no
  // longer lets it cover the place. The right door is on order and stays out.
  expect(all.sparePartsData).toMatchObject([{ capmEt: '505 101 00' }])
})

test('an ordered part is named to be returned once another one for the same place is on order', async () => {
  const { id, ask, execute, newOrder } = await open({ positions: [door('E', { lnr: 1 })] })
  await execute(0, await newOrder(1))
  changeContract(server.world.store, id, ({ positions }) => (positions[0]!.partNumber = 'TW-50510100'))
  const told = async () => (await ask<OrdersReply>('orderBridge', 'getData')).orders!.map(({ origin }) => origin)
  // The supplier's door is in the calculation but not on order yet, and until then the first order
  // is not named.
  expect(await told()).toEqual([undefined])
  await execute(0, await newOrder(1))
  expect(await told()).toEqual([expect.stringContaining(`cancel or return it: Front door left (${id}-1)`), undefined])
})

test.each([
  ['standard', 'part selection'],
  ['standard', 'result'],
  ['italy', 'part selection'],
  ['italy', 'result'],
] as const)('%s: an ordered alternative that leaves its place in the %s is in no result', async (profile, where) => {
  const { id, ask, execute, contract, prices } = await open({ profile, chosenAlternatives: ['RK-50510100'] })
  const order = await ask<ZavOrderData>('orderBridge', 'getOrderData', { calculationType: 'spo' })
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  // After the take-over the standard result has both order prices: 0.92 × 336.60 = 309.67 for the
  // alternative and 563.04 for the right door.
  expect(prices()).toEqual([309.67, 563.04])
  if (where === 'result') {
    const partOverwrite = JSON.stringify([{ dvn: 5010, partNo: '505 101 00', price: 612 }])
    await ask('calculationResultPage', 'recalculate', { partOverwrite })
  } else {
    const modified = [{ ...contract().positions[0]!, partNumber: '505 101 00', partNumberOrigin: 0, price: null }]
    saveWork(server.world.store, id, { positionsData: { ...noWork, modified } })
  }
  // The left door is back at 612 and the right one keeps its order price. There must be no
  // optimised result left that could bring the alternative in again.
  expect([prices(), optimisedCostsOf(contract())]).toEqual([[612, 563.04], null])
})

test('parts that a colleague has ordered since the dialog was opened are sent a second time only from a new one', async () => {
  const anna = await open()
  // The second open() is another visitor on the same contract, and the first one's draft is older
  // than the order that this visitor sends.
  const [order, ofColleague] = [await anna.newOrder(1), await open({ id: anna.id })]
  await ofColleague.execute(0, await ofColleague.newOrder(2))
  // Dialog, basket and sendOrder all have to refuse, since this conversation has not been told of
  // the colleague's order.
  const replies = [
    await anna.execute(0, order),
    await anna.basket({ partner: '1' }),
    await anna.ask('calculationResultPage', 'sendOrder', { mode: 'send', partner: '0' }),
  ]
  for (const { error } of replies) expect(error).toContain(`in the meantime (order ${anna.id}-1`)
  expect(anna.sent()).toHaveLength(1)
  // Opening a new order tells of it. ticked then selects the doors, which come unselected because
  // they are on order.
  await anna.execute(0, ticked(await anna.newOrder(1)))
  expect(anna.sent()).toHaveLength(2)
})

test('what another calculation of the case has ordered is on order, too', async () => {
  // Two stored calculations of one case, which open() takes as they are.
  const [first, second] = [await open({ id: '700030' }), await open({ id: '700031' })]
  const order = await first.newOrder(1)
  const [door, ...others] = order.orderItems!
  await first.execute(0, { ...order, orderItems: [door] })
  // Without other parts, the list expected below would hold just the unselected door and prove
  // nothing about the rest.
  expect(others.length).toBeGreaterThan(0)
  // ordersForVehicle gathers the orders of the whole case, so the second calculation names the
  // door with the order number of the first.
  expect(await second.newOrder(1)).toMatchObject({
    origin: expect.stringContaining('On order already: Front door right (700030-1)'),
    orderItems: others.map(() => ({ isSelected: true })).toSpliced(0, 0, { isSelected: false }),
  })
})

test('an order that went out with another VIN than the car proves to have is named', async () => {
  const { id, ask, execute, newOrder } = await open()
  await execute(0, await newOrder(1))
  const origin = async () => (await ask<OrdersReply>('orderBridge', 'getData')).orders![0]!.origin
  expect(await origin()).toBeUndefined()
  // The order keeps the VIN that draftOrder gave it, so changing the contract afterwards makes the
  // two differ.
  changeContract(server.world.store, id, (contract) => (contract.vin = 'WNVAL15C0N2090102'))
  expect(await origin()).toBe(`Ordered with another VIN, so ask the partner whether the parts fit: ${id}-1`)
})

test('a part that only a calculation for comparison lacks is not named as ordered in vain', async () => {
  const [first, second] = [await open({ id: '700030' }), await open({ id: '700031' })]
  const { store } = server.world
  const left = async ({ ask }: typeof first) =>
    (await ask<OrdersReply>('orderBridge', 'getData')).orders!.some(({ origin }) => origin?.includes('no longer'))
  // An earlier test has ordered from this stored calculation, so its parts need ticking to go out
  // again.
  await first.execute(0, ticked(await first.newOrder(1)))
  // Makes the second a copy with the orders of the first but none of its parts. ordersForVehicle
  // counts an order with the same id once.
  changeContract(store, second.id, (contract) =>
    Object.assign(contract, { orders: first.contract().orders, positions: [] }),
  )
  const select = (zav_contract_number: string) =>
    store.collection<CaseRecord>('case').update(first.contract().caseId!, ({ calculations }) => {
      const found = calculations.calculations.find((own) => String(own.zav_contract_number) === zav_contract_number)
      calculations.selected = found!.id
    })
  select(first.id)
  // While the first is selected, the empty second one is a mere comparison. The same calculation
  // does tell of the parts once it is the selected one.
  expect(await left(second)).toBe(false)
  select(second.id)
  expect(await left(second)).toBe(true)
})

test('a part that the customer gets for nothing is ordered, too', async () => {
  const { newOrder } = await open({ positions: [door('E', { lnr: 1, discountPercentage: 100 })] })
  // The discount leaves the customer nothing to pay, but the order still goes by the full 612.
  expect(await newOrder(1)).toMatchObject({ totalSum: '612,00', orderItems: [{ isSelected: true }] })
})

test('who needs more of a part than was ordered orders what is missing', async () => {
  const bolts = (amount: number) => [door('E', { lnr: 1, processNumber: 12050, amount })]
  const { id, execute, newOrder, sent } = await open({ positions: bolts(5) })
  await execute(0, await newOrder(1))
  const need = (amount: number) =>
    changeContract(server.world.store, id, (contract) => (contract.positions = bolts(amount)))
  need(8)
  // 8 needed less 5 on order leaves 3, which at 3.20 each make 9.60.
  const next = await newOrder(1)
  expect(next).toMatchObject({
    origin: `On order already: 5 × Wheel bolt (${id}-1)`,
    totalSum: '9,60',
    orderItems: [{ isSelected: true, quantity: '3' }],
  })
  await execute(0, next)
  expect(sent().map(({ body }) => /<li>\d+/.exec(body)![0])).toEqual(expect.arrayContaining(['<li>5', '<li>3']))
  // 5 + 3 cover the 8. With nothing missing, withoutOrdered shows the whole quantity for a
  // possible second order, unselected.
  expect((await newOrder(1)).orderItems).toMatchObject([{ isSelected: false, quantity: '8' }])
  // More on order than needed must not give a negative quantity: missingQuantities stops at 0.
  need(4)
  expect((await newOrder(1)).orderItems).toMatchObject([{ isSelected: false }])
})

test('who needs less of a part than an order has is told how many to cancel or return', async () => {
  const bolts = (...amounts: number[]) =>
    amounts.map((amount, index) => door('E', { lnr: index + 1, processNumber: 12050, amount }))
  const { id, ask, execute, newOrder } = await open({ positions: bolts(5, 3) })
  await execute(0, await newOrder(1))
  const told = async (...amounts: number[]) => {
    changeContract(server.world.store, id, (contract) => (contract.positions = bolts(...amounts)))
    return (await ask<OrdersReply>('orderBridge', 'getData')).orders![0]!.origin
  }
  // The sum counts and not the single line: 4 + 4 and 6 + 2 use up the 8 bolts, 5 + 4 needs even
  // more, and 5 alone leaves 3 to give back.
  expect([await told(4, 4), await told(5, 4), await told(5), await told(6, 2)]).toEqual([
    undefined,
    undefined,
    `Ordered, but no longer in the calculation, so cancel or return it: 3 × Wheel bolt (${id}-1)`,
    undefined,
  ])
})

test('who orders another rim in place of the ordered one reads at once that the first is on order in vain', async () => {
  const rim = door('E', { lnr: 1, processNumber: 12010 })
  const { id, execute, newOrder, ask } = await open({ positions: [rim], equipment: [501] })
  expect((await execute(0, await newOrder(1))).origin).toBeUndefined()
  changeContract(server.world.store, id, (contract) => void (contract.equipment = [502]))
  const order = await newOrder(1)
  // The new rim is not on order yet, so the old one is not to be returned so far.
  expect(order.origin).not.toContain('cancel or return')
  const { origin } = await execute(0, order)
  expect(origin).toMatch(new RegExp(`cancel or return it: .*\\(${id}-1\\)`))
  const { calculationResult } = await ask<RecalculationReply>('calculationResultPage', 'recalculate')
  // The reply to the order has told it already, which counts as read, so the result does not
  // repeat it.
  expect(calculationResult!.messages).toEqual([])
})

test('a part that leaves the calculation after its order is named with the result until somebody has opened the orders', async () => {
  const { id, ask, execute, newOrder } = await open()
  await execute(0, await newOrder(1))
  const messages = async () =>
    (await ask<RecalculationReply>('calculationResultPage', 'recalculate')).calculationResult!.messages
  const repair = (repairCode: string) =>
    changeContract(server.world.store, id, ({ positions }) => Object.assign(positions[0]!, { repairCode }))
  expect(await messages()).toEqual([])
  repair('I')
  const left = `Ordered, but no longer in the calculation, so cancel or return it: Front door left (${id}-1)`
  // Asked twice on purpose: seeing the message with the result does not count as having read it.
  expect([await messages(), await messages()]).toEqual([[left], [left]])
  const { orders, origin } = await ask<OrdersReply>('orderBridge', 'getData')
  // The array is evaluated in sequence, so the messages are asked for last, after the orders have
  // been opened.
  expect([origin, orders![0]!.origin, (await newOrder(1)).origin, await messages()]).toEqual([
    left,
    left,
    expect.stringContaining(left),
    [],
  ])
  // Another visitor with another language gets no message either, so the reading is not tied to
  // one conversation or wording.
  const german = await (await new Visitor(server).signIn('anna@example.org', { langID: 'de' })).open(id)
  const answer = await german.call('vehicleRepair.calculationResultPage', 'recalculate')
  expect(((await answer.json()) as RecalculationReply).calculationResult!.messages).toEqual([])
  repair('E')
  expect(await messages()).toEqual([])
  repair('I')
  // The door was needed in between, which ends the earlier reading, so the same sentence comes
  // back.
  expect(await messages(), 'in vain once more').toEqual([left])
  repair('E')
  expect((await ask<OrdersReply>('orderBridge', 'getData')).orders![0]!.origin).toBeUndefined()
})

test.each([
  ['sent', false],
  ['taken over', true],
])('what the basket has ordered in vain is read there, too: %s', async (_, isTakenOver) => {
  const { id, ask, basket } = await open({ positions: [door('E', { lnr: 1 })] })
  const messages = async () =>
    (await ask<RecalculationReply>('calculationResultPage', 'recalculate')).calculationResult!.messages
  await basket({ partner: '0' })
  if (isTakenOver) {
    const { completedOrder } = await basket({ mode: '1' })
    await basket({ mode: '2', linkParts: linkPartsOf(completedOrder!.partsItems!, [0]) })
  }
  changeContract(server.world.store, id, (own) => (own.positions = [door('I', { lnr: 2, workTime: 1 })]))
  const [left] = (await messages())!
  expect(left).toContain('cancel or return it: Front door left')
  // Opening the basket tells the same and counts as reading, which empties the messages below.
  expect(await ask('calculationResultPage', 'showOrderBridge')).toMatchObject({ origin: left })
  expect(await messages()).toEqual([])
})

test('who orders reads which parts are missing from the order, since their price or number is not known', async () => {
  const seal: RepairPosition = { type: 2, processName: 'Seal', repairCode: 'E', price: 30, lnr: 3 }
  const condenser = door('E', { lnr: 4, processNumber: 2090 })
  // The body shop has the refrigerant itself.
  const work = { processNameTextNumber: 199_041, parentProcessNumber: 2090, parentRepairCode: 'E' }
  // Hangs on the condenser through parentProcessNumber. missingFrom leaves out listed work, so
  // this position is not named for its lacking part number.
  const refilled: RepairPosition = { type: 2, repairCode: 'E', lnr: 5, ...work }
  const { newOrder, ask } = await open({
    positions: [door('E', { lnr: 1 }), door('E', { lnr: 2, processNumber: 11140 }), seal, condenser, refilled],
  })
  const reasons = ['no price is known: Tow bar', 'no part number is known: Seal']
  const origin = reasons.map((reason) => `Not in the order, since ${reason}`).join('. ')
  // The 2 items are the door and the condenser; the tow bar and the seal are named instead.
  expect(await newOrder(1)).toMatchObject({ origin, numberOfItems: 2 })
  expect(await ask<Dossier>('calculationResultPage', 'sendOrder')).toMatchObject({ origin })
})

test('what goes out are the parts of the result that the user looks at', async () => {
  const { ask, basket, execute, newOrder, prices, sent } = await open({ chosenAlternatives: ['RK-50510100'] })
  const calculationType = 'spo'
  const orderOf = (fields?: Fields) => ask<ZavOrderData>('orderBridge', 'getOrderData', fields)
  const shown = ({ orderItems }: ZavOrderData) =>
    orderItems!.map(({ description, listPrice }) => [description, listPrice])
  const [standard, optimised] = [await orderOf(), await orderOf({ calculationType })]
  // The alternative is chosen but not ordered, so the standard result keeps 612 for both doors,
  // while the optimised one has 0.55 × 612 = 336.60 for the left.
  expect([shown(standard), standard.origin]).toEqual([
    [
      ['Front door left', '612,00'],
      ['Front door right', '612,00'],
    ],
    'Parts of the result “Standard”',
  ])
  expect([shown(optimised), optimised.origin]).toEqual([
    [
      ['Front door left (Rundkreis, used)', '336,60'],
      ['Front door right', '612,00'],
    ],
    'Parts of the result “Alternative parts”',
  ])
  const read = await ask<Dossier>('calculationResultPage', 'sendOrder', { mode: 'read', calculationType })
  expect(read.sparePartsData![0]).toMatchObject({
    capmEt: 'RK-50510100',
    cakpBenn: 'Front door left (Rundkreis, used)',
  })
  // The basket sends no parts of its own, so calculationType alone decides that the alternative
  // goes out.
  await basket({ partner: '0', calculationType })
  expect(sent()[0]!.body).toContain('RK-50510100')

  const order = ticked(await orderOf({ calculationType }))
  for (const mode of [0, 4, 1, 2]) await execute(mode, { ...order, partner: { value: 1 } })
  // The take-over brings 309.67 and 563.04 into the standard result, but a new order starts from
  // 336.60 + 612 = 948.60 again.
  expect([prices(), (await newOrder(1)).totalSum]).toEqual([[309.67, 563.04], '948,60'])
})

test('a profile proposes its cheapest alternative, and only what is offered is stored', async () => {
  const { ask, contract } = await open()
  const find = async (profileId: string) => (await ask<SpoParts>('SPO', 'findAlternatives', { profileId })).parts![0]!
  const [onlyNew, all] = [await find('1'), await find('2')]
  // Profile 1 suppresses the second alternative and selects the first; profile 2 selects the
  // second.
  expect(onlyNew.amParts).toMatchObject([{ selected: true }, { selected: false, suppressed: 'SUPPLIER_LEVEL' }])
  expect(all.amParts).toMatchObject([{ selected: false }, { selected: true }])
  const save = (partID: unknown) =>
    ask('SPO', 'saveSpoSelection', { spoFile: JSON.stringify({ [all.oePart]: partID }), spoProfileId: '1' })
  await save(all.amParts![1]!.partID)
  // The refused id has to leave the stored choice alone, which the 336.60 below confirms.
  expect((await save('XY-1')).error).toContain('no longer offered')
  expect(optimisedCostsOf(contract())!.lines.flatMap(({ parts }) => parts || [])).toEqual([336.6, 612])

  const page = await ask<{ spoProfile?: string }>('calculationResultPage', 'reloadCalculation')
  expect(page.spoProfile, 'which the next choice begins with').toBe('1')
  const usersOwn = async (profileId: string) => {
    const { parts } = await ask<SpoParts>('SPO', 'findAlternatives', { profileId })
    // Index 0 is the maker's part and the alternatives follow; -1 means that none is marked as the
    // user's choice.
    return parts!.map((part) => [part, ...part.amParts!].findIndex(({ isUsersChoice }) => isUsersChoice))
  }
  // Under profile 1 the user has the second alternative for the left door and the maker's part for
  // the right. The choice was saved for that profile, so profile 2 shows none.
  expect([await usersOwn('1'), await usersOwn('2')]).toEqual([
    [2, 0],
    [-1, -1],
  ])
})

test('no alternative is proposed that costs more than the maker’s part after its discount', async () => {
  const { ask } = await open({ positions: [door('E', { lnr: 1, discountPercentage: 40 })] })
  const found = async (profileId: string) => (await ask<SpoParts>('SPO', 'findAlternatives', { profileId })).parts
  // The limit is 0.6 × 612 = 367.20. Profile 1 has nothing to select below it, while profile 2 can
  // take the second alternative, which costs 336.60.
  expect(await found('1')).toMatchObject([{ price: 367.2, amParts: [{ selected: false }, { selected: false }] }])
  expect(await found('2')).toMatchObject([{ amParts: [{ selected: false }, { selected: true }] }])
})

test('who optimises the glass alone keeps the alternatives to the other parts', async () => {
  const positions = [door('E', { lnr: 1 }), door('E', { lnr: 2, processNumber: windscreenDvn })]
  const { ask, contract } = await open({ positions, chosenAlternatives: ['RK-50510100'] })
  const { parts } = await ask<SpoParts>('SPO', 'findAlternatives', { profileId: '1', baseCalcType: '3' })
  const [glass, ...others] = parts!
  const { partID } = glass!.amParts![0]!
  const save = (choice: object) =>
    ask('SPO', 'saveSpoSelection', { spoFile: JSON.stringify(choice), spoProfileId: '1' })
  await save({ [glass!.oePart!]: partID })
  expect([others, contract().chosenAlternatives]).toEqual([[], ['RK-50510100', partID]])
  // The empty choice takes back the windscreen alone, because the door was not part of this
  // search.
  await save({})
  expect(contract().chosenAlternatives).toEqual(['RK-50510100'])
})

test('the archived PDF is attached once, under its checksum', async () => {
  const { ask, contract } = await open()
  // The answer to the first was lost.
  for (const _ of [1, 2]) await ask('calculationResultPage', 'generateHashedPdf')
  const { attachments } = contract()
  expect(attachments).toHaveLength(1)
  const { id, description } = attachments[0]!
  // The checksum is reckoned anew from the stored bytes, so the description has to fit the file
  // itself.
  const hash = await crypto.subtle.digest('SHA-256', new Uint8Array(server.world.store.getFile(id)!.bytes))
  expect(description).toBe(`SHA-256 ${Buffer.from(hash).toString('hex')}`)
})

test('a contract that is read-only takes no order and no choice', async () => {
  // Drafting an order only reads and still works. The four requests that would write are answered
  // with status 423, which ask() puts into error.
  const { ask, basket, execute, newOrder, sent } = await open({ profile: 'readOnly' })
  const replies = [
    await execute(0, await newOrder(1)),
    await basket({ partner: '0' }),
    await ask('calculationResultPage', 'sendOrder', { mode: 'send', partner: '0' }),
    await ask('SPO', 'saveSpoSelection', { spoFile: '{}' }),
  ]
  expect([replies.map(({ error }) => error), sent()]).toEqual([[423, 423, 423, 423], []])
})
