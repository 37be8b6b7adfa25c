/*
 * Checks the older result page against the calculation behind it. One server runs for all tests,
 * and most of them open a contract from its store, send the page's actions and compare the texts
 * shown with a fresh calculation or the stored contract. The last group needs no page: it ticks
 * boxes directly on a contract and calculates again.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import { contractWith, door, newDoor } from '../../calculation/testing/testContract.ts'
import { addContract, findContract, type Contract } from '../../offlineService/contracts.ts'
import { contractsWithoutCase } from '../../sampleCases/contracts.ts'
import { drawn } from '../../samples/repairs.ts'
import { centsOf as read, openOlderResult } from '../testing/olderResult.ts'
import { applyTicks, positionRowOf } from './rows.ts'

/**
 * The store lives as long as this server, so a contract changed by one test stays changed. Tests
 * that alter something therefore add a contract of their own.
 */
let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const open = (id: string) => openOlderResult(server, id)

/**
 * Numbers start at 1, and lastNumber is the highest one given: three positions get 1 to 3 and a
 * lastNumber of 3.
 */
const numbered = (positions: Contract['positions']) => ({
  positions: positions.map((position, index) => ({ ...position, lnr: index + 1 })),
  lastNumber: positions.length,
})
/**
 * The known members are spread last, so a test can replace the client as well.
 */
const add = (known: Partial<Contract>): string =>
  addContract(server.world.store, { clientId: 'nordlicht', ...known }).id

/**
 * The texts are read as whole cents before they are added, so the sums can be compared exactly
 * with toBe. A list that is absent adds up to 0.
 */
const sumOf = (texts: unknown[] = []): number => texts.reduce<number>((all, text) => all + read(text), 0)

// Runs once for each contract returned by contractsWithoutCase and follows the amounts upwards:
// rows into their block, blocks into the net total. A failing step thus shows where an amount was
// lost.
test.each(contractsWithoutCase())('the rows of $name add up to the total of the one calculation', async ({ id }) => {
  const { sparePart, summary: s = {} } = await (await open(id)).data()
  // A list that the chapter lacks leaves undefined among the rows, hence the row?. below.
  const parts = [
    sparePart?.sparePartData,
    sparePart?.maintenanceSparePartData,
    sparePart?.hailDamageSparePartData,
  ].flat()
  const costs = calculate(findContract(server.world.store, id))
  expect(sumOf(parts.map((row) => row?.cakpBetrGesK))).toBe(read(s.summarySpareParts))
  expect(sumOf([s.summarySpareParts, s.summaryPartsInDecreaseAdded])).toBe(read(s.summaryMaterialTotal))
  expect(sumOf([...s.summaryWages!.map(({ totalPrice }) => totalPrice), s.wageDiscount])).toBe(read(s.summaryWageTotal))
  expect(sumOf(s.lacquerValues?.map(({ value }) => value))).toBe(read(s.summaryLacquerTotal))
  // The net total is made of these four blocks and the goodwill and surcharge totals. A new block
  // in the summary has to be added here too.
  const blocks = [s.summaryMaterialTotal, s.summaryAdditionalCostsTotal, s.summaryWageTotal, s.summaryLacquerTotal]
  expect(sumOf([...blocks, s.summaryGoodwillSystemTotal, s.summarySurchargesDiscountsTotal])).toBe(
    read(s.summaryTotalNet),
  )
  // The page's gross total is held against calculate itself, so rows that agree only among
  // themselves do not pass.
  expect(read(s.summaryTotalGross)).toBe(Math.round(costs.gross * 100))
})

test('a contract that was never calculated asks for it, and then has its result stored', async () => {
  // Part 11140 is there to be reported as lacking. As no other warning applies, it appears in the
  // details by itself, starting with its number.
  const id = add(numbered([...newDoor, drawn([11140, 'E'])]))
  const { data, updated } = await open(id)
  expect(await data()).toSatisfy(({ isRecalcRequired, summary }) => isRecalcRequired && !summary)
  const { isRecalcRequired, summary, information } = await updated('recalculate')
  expect(isRecalcRequired).toBe(false)
  // The recalculation has to store its result in the contract, so the contract is read again from
  // the store.
  expect(read(summary!.summaryTotalNet)).toBe(Math.round(findContract(server.world.store, id).result!.net * 100))
  expect(information!.protocolWarnings!.details).toEqual([expect.stringMatching(/^11140 /)])
})

test('what speaks against the total stands above it as on the newer page, the parts that it lacks with their names', async () => {
  // Here two concerns meet: the windscreen charged twice becomes the headline, and the lacking
  // part moves into one line below. This is the other branch of informationOf than in the test
  // before.
  const { updated } = await open(
    add(numbered([drawn([11140, 'E']), drawn([44910, 'E']), drawn([9020, 'E']), drawn([9130, 'E'])])),
  )
  const { protocolWarnings } = (await updated('recalculate')).information!
  expect(protocolWarnings).toMatchObject({
    message: expect.stringMatching(/^Two versions of one part are charged: Windscreen/),
    details: [expect.stringMatching(/lacks the price.+: 11140 /)],
  })
})

test('a contract that is read-only is shown as it is, in any of its types, and never calculated', async () => {
  // Three answers are told apart: calculating is refused with 423, a type that the contract has no
  // result for gives 404, and changing to type 3 works. The stored result stays null throughout.
  const id = add({ profile: 'readOnly', ...numbered([door('E'), drawn([44910, 'E'])]) })
  const { ask, data, updated } = await open(id)
  expect(await data()).toMatchObject({ isRecalcRequired: false, calcTypeNum: 1, calcType: { hasCalcType_3: true } })
  expect((await ask('recalculate')).status).toBe(423)
  expect((await ask('changeCalcType', { calcType: '10' })).status).toBe(404)
  const glass = await updated('changeCalcType', { calcType: '3' })
  expect([glass.calcTypeNum, glass.sparePart!.sparePartData!.map(({ cakpDvn }) => cakpDvn)]).toEqual([3, [44910]])
  expect(findContract(server.world.store, id).result).toBeNull()
})

test('what users typed is encoded for the panels, and a closed chapter stays closed', async () => {
  const { visitor, data } = await open(add({ parties: { garage: { name: 'A <b>', city: 'Kiel' } } }))
  // The page sends the state that it is leaving, so open 'true' closes the chapter. The record is
  // still delivered with its contents, as the address shows.
  const toggle = { page: 'calculationResultPage', chapterId: 'pnlGarage', open: 'true' }
  await visitor.call('chapterSortingRemoteHelper', 'toggleChapter', toggle)
  expect((await data()).garage).toMatchObject({
    isChapterClosed: true,
    contactAddress: { format: 'A &#60;b&#62;<br>Kiel' },
  })
})

/**
 * Collects the rows with a box, from the lines that count and from those merely offered. Both are
 * needed, because ticking moves work from one to the other.
 */
function boxesOf(contract: Contract) {
  const { lines, possibleLines } = calculate(contract)
  const rows = [...lines, ...possibleLines].map((line) => positionRowOf(line, writerFor(contract, 'en'), 'work'))
  return rows.filter(({ isInCadv }) => !isInCadv)
}

test('a tick takes offered work and leaves it out again; sent twice it counts once', async () => {
  const id = add(numbered([drawn([2060, 'E'])]))
  const { updated } = await open(id)
  // A function and not a value, since each recalculation changes the contract and the row has to
  // be read anew.
  const box = () => boxesOf(findContract(server.world.store, id))[0]!
  const net = async (...ids: unknown[]) =>
    (await updated('recalculate', { 'idx[]': ids.map(String) })).summary!.summaryTotalNet
  // The order counts: the box is read after the first calculation and before any tick, so offered
  // keeps the unticked state.
  const [before, offered] = [await net(), box()]
  const taken = await net(offered.id)
  expect(read(taken)).toBeGreaterThan(read(before))
  // The array is evaluated from left to right: offered is still the old row, box() reads the
  // ticked one, and the same id is then sent a second time without changing the total.
  expect([offered.isOptionalSel, box().isOptionalSel, await net(offered.id)]).toEqual([false, true, taken])
  // Sending the id of the box as it now stands takes the work out again. The second id sent with
  // it leaves the total as it was before.
  expect(await net(box().id, 'part_own1')).toBe(before)
})

// The last column lists the lines that must count after the tick, as number and repair code. The
// part at risk is entered with R, for instance, and has to count as 4090E.
test.each([
  ['work that the calculation has added', drawn([8010, 'E']), ['8010E', '8081A']],
  ['a part at risk', { ...drawn([4090, 'E']), repairCode: 'R', withPart: true }, ['4090E']],
  ['an extension', { ...door('E'), isExtensionPos: true }, ['5010E']],
])('a tick settles %s', (_, position, counting) => {
  const contract = contractWith([], {}, numbered([position]))
  // The first box is ticked on the contract itself, and only the calculation after it shows the
  // effect.
  applyTicks(contract, [String(boxesOf(contract)[0]!.id)])
  expect(calculate(contract).lines.map(({ position: own }) => `${own.processNumber}${own.repairCode}`)).toEqual(
    counting,
  )
})
