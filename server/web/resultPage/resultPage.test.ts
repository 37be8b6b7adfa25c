/*
 * Drives the result page and its dialogs over HTTP against one server that all tests share. Each
 * call of open stores a new contract, signs a visitor in and hands back functions that send
 * actions, read the page data or print to plain text. The tests then compare those answers with
 * the stored contract, with a calculation made here, or with fixed amounts. Since the store lives
 * on from test to test, what belongs to the client and not to a contract, such as the outbox or
 * the company data, has to be counted relatively or put back.
 */
import sharp from 'sharp'
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import type { ResultData, ResultRow, SelectionKind } from '../../../www/zod/calcResult/model/records.ts'
import { blockAt } from '../../../www/zod/calcResult/util/calcResultHelper/blocks.ts'
import { boxesOf } from '../../../www/zod/mervalo/calcResultMain/boxes.ts'
import type { ResultPageData } from '../../../www/zod/mervalo/calcResultMain/records.ts'
import type { ContractOpeningData } from '../../../www/zod/mervalo/contractOpening/records.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { ContractListData } from '../../../www/zod/standIn/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { optimisedCostsOf } from '../../calculation/optimisation.ts'
import { resultsOf } from '../../calculation/resultTypes.ts'
import { door, newDoor } from '../../calculation/testing/testContract.ts'
import { addContract, changeContract, findContract, type Contract } from '../../offlineService/contracts.ts'
import { localDay } from '../../localTime.ts'
import { imageFileId, imagesIn } from '../../offlineService/images.ts'
import { outboxOf } from '../../outbox.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { windscreenDvn } from '../../sampleCar/windscreens.ts'
import { Visitor } from '../testing/visitor.ts'

/**
 * Set before the first test runs, but not yet while the file is loaded. The tables of test.each
 * are built at loading, so nothing in them may use the server.
 */
let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

type Fields = Record<string, string | string[]>

/**
 * What is in known comes last and overrides the defaults, the positions and the name included. The
 * contract belongs to the client nordlicht, whose users the visitors of these tests are.
 */
async function open(positions: RepairPosition[], known: Partial<Contract> = {}) {
  const { store } = server.world
  // Numbers the positions from 1 and replaces an lnr that came along. lastNumber below is 9, so
  // the numbers given here stay under it as long as a test has no more than nine positions.
  const numbered = positions.map((position, index) => ({ ...position, lnr: index + 1 }))
  const { id } = addContract(store, {
    clientId: 'nordlicht',
    name: 'WEB-7',
    positions: numbered,
    lastNumber: 9,
    ...known,
  })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  // Takes the component first and gives back a function for its actions, so that each test names
  // just the action and its fields.
  const asking = (component: string) => (action: string, fields?: Fields) =>
    visitor.call(`vehicleRepair.${component}`, action, fields)
  const print = async (fields: Fields) => {
    const answer = await asking('calculationPrintDlgHelper')('print', fields)
    // A successful print becomes the text of all pages in one string, a refused one its status.
    // Hence some tests expect 404 where others expect words, and some turn the answer into a
    // string first.
    return answer.ok ? (await readPdf(await answer.arrayBuffer())).join(' ') : answer.status
  }
  return {
    visitor,
    print,
    ask: asking('calculationResultPage'),
    askHelper: asking('calculationResultRemoteHelper'),
    // Looks the contract up anew with each call, so it shows what the last action has stored.
    stored: () => findContract(store, id),
    page: async () => (await visitor.page<ResultPageData>('calculationResultPage')).data,
  }
}

/**
 * A door under another part number. Whatever stands in more wins over the number given here.
 */
const part = (processNumber: number, repairCode: string, more?: object) => door(repairCode, { processNumber, ...more })
const hours = (time: number, more?: object) => ({ manualWorkTime: 1, time, ...more })
/**
 * Has a name but no part number, so its box on the page is found by the name, as selExtSeal.
 */
const seal: RepairPosition = { type: 2, processName: 'Seal', repairCode: 'I', ...hours(3, { isExtensionPos: true }) }
/**
 * The dotted paths lead to the blocks of the result whose rows have the boxes; the tests split
 * them for blockAt.
 */
const blocks = { work: 'Work.Common.Hours', ext: 'PossibleExtension', riskParts: 'RiskExtension.Parts' }

// Each row has the start of a box id, its kind, the positions and the change in hours. Where a
// repair gives way to a replacement, its hour goes: 9.5 hours come and 1 leaves, so 8.5 are added.
// Deselecting the extension 10040 changes no hours, yet its box must disappear.
test.each<[string, keyof typeof blocks & SelectionKind, RepairPosition[], number]>([
  ['deselwork8080A', 'work', [part(8010, 'E')], -0.4],
  ['selwork2060E', 'work', [part(2060, 'E')], 0.3],
  ['selPart4090', 'riskParts', [part(4090, 'R', { withPart: true })], 9.5],
  ['selPart4090', 'riskParts', [part(4090, 'I', hours(1)), part(4090, 'R', { withPart: true })], 9.5 - 1],
  ['selExt5010', 'ext', [door('I', hours(1, { extensionTime: 0.5 }))], 0.5],
  ['selExt5010', 'ext', [door('I', hours(1)), door('E', { isExtensionPos: true })], 2.6 - 1],
  ['selExt5010', 'ext', [door('/', hours(1)), door('E', { isExtensionPos: true })], 2.6 - 1],
  ['selExt10040', 'ext', [part(10010, 'E')], 1.9],
  ['deselExt10040', 'ext', [part(10010, 'E')], 0],
  ['selExtSeal', 'ext', [seal], 3],
])('%s changes the stored result once, also when it is sent twice', async (id, kind, positions, moreHours) => {
  const { ask, page, stored } = await open(positions)
  // Finds the box in the page data by the functions that the page itself uses, so the test sends
  // the very row and list name that a click would send.
  async function offered() {
    const data = await page()
    const rows: ResultRow[] = blockAt(data.calculationResult.common!, blocks[kind].split('.'))?.listData ?? []
    return rows
      .flatMap((row) => boxesOf(kind, row, data).map((box) => ({ ...box, row })))
      .find((box) => box.id.startsWith(id))
  }
  // Nothing has been stored for this contract yet, so the hours to compare with are calculated
  // from its positions.
  const before = calculate(stored()).hours
  const { list, row } = (await offered())!
  await ask('recalculate', { [list]: JSON.stringify([row]) })
  // The same request again, as after an answer that got lost. For the seal the difference must
  // stay 3 hours and not become 6.
  await ask('recalculate', { [list]: JSON.stringify([row]) })
  expect(stored().result!.hours - before).toBeCloseTo(moreHours)
  expect(await offered()).toBeUndefined()
})

test('a replacement takes the repair away with its protection, and no goodwill work on the part', async () => {
  // Work of type 17 on the same part as the repair. It has to outlast the change, although its
  // part and code are those of the repair position that goes.
  const goodwill = part(4090, 'I', { type: 17, time: 0.5 })
  const repair = [part(4090, 'I', hours(1)), part(4090, 'O'), part(4090, 'B')]
  const { ask, page, stored } = await open([goodwill, ...repair, part(4090, 'R', { withPart: true })])
  const [row] = blockAt((await page()).calculationResult.common!, blocks.riskParts.split('.'))!.listData!
  await ask('recalculate', { partPosToAdd: JSON.stringify([row]) })
  // Matching an array checks its length as well: the repair and both positions beside it are gone,
  // and just the goodwill work and the new part remain.
  expect(stored().positions).toMatchObject([{ type: 17 }, { type: 1, repairCode: 'E' }])
})

test.each([
  ['came with the repair', { lacquerLevel: 2, parentProcessNumber: 5010, parentRepairCode: 'I' }],
  ['was ticked for a part damaged on most of it', { lacquerLevel: 3 }],
])('a part that is replaced after all is painted as a new one, also when its paint %s', async (_, known) => {
  // Before the change the paint has level 2 or 3, depending on the row of the table. Both must end
  // at level 4, the level for a new part.
  const paint = door('L', known)
  const { ask, page, stored } = await open([door('I', hours(1)), door('E', { isExtensionPos: true }), paint])
  const [row] = blockAt((await page()).calculationResult.common!, [blocks.ext])!.listData!
  await ask('recalculate', { extPosToAdd: JSON.stringify([row]) })
  expect(stored().positions).toMatchObject([{ repairCode: 'E' }, { repairCode: 'L', lacquerLevel: 4 }])
})

test.each([
  ['partPosToAdd', 'riskParts', door('R', { withPart: true })],
  ['extPosToAdd', 'ext', door('E', { isExtensionPos: true })],
] as const)(
  'an Italian part that is replaced after all (%s) costs as much as any new one',
  async (list, kind, possible) => {
    const hard = (code: string, italiaTime: number) => door(code, { italiaTime, italiaWorkLevel: '3avg' })
    const repair = [hard('I', 2.6), hard('A', 1.6), hard('L', 2.2)]
    // Time and price that were entered for the door while it was to be repaired. They must not be
    // carried over to the new part.
    const italiaOverwrites = [{ processNumber: 5010, timeLA: 5, partPrice: 30, internalState: 0 as const }]
    const { ask, page, stored } = await open([...repair, possible], { profile: 'italy', italiaOverwrites })
    const [row] = blockAt((await page()).calculationResult.common!, blocks[kind].split('.'))!.listData!
    await ask('recalculate', { [list]: JSON.stringify([row]) })
    // One expected amount for both lists: whether the part comes from the risk parts or from the
    // extensions makes no difference to its cost.
    expect(calculate(stored()).net).toBe(1282.8)
  },
)

test('takes another part and goes back to its own; a price that is no number changes nothing', async () => {
  const { ask, stored } = await open(newDoor)
  // The parameters are unknown on purpose, because one of the calls sends a word as the price.
  const overwrite = (partNo: unknown, price: unknown) =>
    ask('recalculate', { partOverwrite: JSON.stringify([{ dvn: 5010, partNo, price }]) })
  await overwrite('X-1', 400)
  expect(stored().result!.lines[0]).toMatchObject({ partNumber: 'X-1', parts: 400 })
  // The refusal has to come before anything is written: after the 400 the part number is still
  // X-1, not X-2.
  expect((await overwrite('X-2', 'much')).status).toBe(400)
  expect(stored().positions[0]!.partNumber).toBe('X-1')
  // Two nulls mean the way back to the maker's part and its price of 612.
  await overwrite(null, null)
  expect(stored().result!.parts).toBe(612)
  const { partNumber } = stored().result!.lines[0]!
  // The maker's own number typed without its spaces is recognised as the same part. The line keeps
  // the number as the maker writes it and takes the new price of 500.
  await overwrite(partNumber!.replaceAll(' ', ''), 500)
  expect(stored().result!.lines[0]).toMatchObject({ partNumber, parts: 500 })
})

test('another part comes at its price, without the discount of the maker’s, which returns with that', async () => {
  const { ask, stored } = await open([door('E', { lnr: 1, discountPercentage: 50 })])
  const partsAfter = async (partNo: string | null, price: number | null) => {
    await ask('recalculate', { partOverwrite: JSON.stringify([{ dvn: 5010, partNo, price }]) })
    return stored().result!.parts
  }
  // The position has a discount of 50 percent, but the other part costs its full 336.60 and not
  // half of that.
  expect(await partsAfter('RK-50510100', 336.6)).toBe(336.6)
  // A discount given after the change belongs to the part that is there now: 300 less 10 percent
  // is 270. The next part again comes without one, at 477.36.
  changeContract(server.world.store, stored().id, ({ positions }) => (positions[0]!.discountPercentage = 10))
  expect([await partsAfter('RK-50510100', 300), await partsAfter('TW-50510100', 477.36)]).toEqual([270, 477.36])
  // The way back brings the first discount with it, not the one of 10 percent: half of 612 is 306.
  expect(await partsAfter(null, null)).toBe(306)
})

test('a changed part that is only repeated leaves the price that the position has got since', async () => {
  // The position is already at 350 when the page repeats its change with the older 400.
  const { ask, stored } = await open([door('E', { partNumber: 'X-1', price: 350 })])
  const partOverwrite = JSON.stringify([{ dvn: 5010, partNo: 'X-1', price: 400 }])
  // The flag says that the server has had this change before. Then the price in it is not applied
  // again.
  await ask('recalculate', { partOverwrite, isPartOverwriteStored: 'true' })
  expect(stored().result!.parts).toBe(350)
})

test('another price or part in the result with alternatives leaves the standard one as it is, and the way back too', async () => {
  // One alternative for the door and one for another part. The second must still be there when the
  // door has gone back to its own part.
  const chosenAlternatives = ['RK-50510100', 'TW-8010']
  const { ask, askHelper, stored } = await open(newDoor, { chosenAlternatives })
  // The changes below are meant for the result that is shown, so the one with alternatives has to
  // be chosen before them.
  await askHelper('changeCalcTypeByName', { calcTypeName: 'spo' })
  const partsAfter = async (partNo: string | null, price: number | null) => {
    await ask('recalculate', { partOverwrite: JSON.stringify([{ dvn: 5010, partNo, price }]) })
    // Gives the parts of the standard result first and those of the result with alternatives
    // second. The second is undefined when there is no such result.
    return [stored().result!.parts, optimisedCostsOf(stored())?.parts]
  }
  expect(await partsAfter('RK-50510100', 400)).toEqual([612, 400])
  expect(await partsAfter('TW-50510100', 477.36)).toEqual([612, 477.36])
  expect(await partsAfter('X-1', 100)).toEqual([612, 100])
  // Without an alternative for the door nothing distinguishes a second result, so it ceases to
  // exist. The standard one has stayed at 612 throughout.
  expect(await partsAfter(null, null)).toEqual([612, undefined])
  // The maker's part is that of both results.
  expect(await partsAfter(null, 600)).toEqual([600, undefined])
  expect(stored().chosenAlternatives).toEqual(['TW-8010'])
})

test.each([
  ['of glass alone', [], 'glass'],
  ['of more than glass', [door('E')], null],
])(
  'a repair %s opens again with the result that its user has chosen, unless that is a part of it',
  async (_, others, expected) => {
    const { visitor, askHelper, page, stored } = await open([part(windscreenDvn, 'E'), ...others])
    await askHelper('changeCalcTypeByName', { calcTypeName: 'glass' })
    // Opening the contract again starts from what was kept of the choice. Glass is taken up again
    // when it is the whole repair, and dropped when a door is damaged as well.
    await visitor.open(stored().id)
    expect((await page()).calculationResult.currentCalculationResult).toBe(expected)
    // The choice of glass is not handed on: the colleague's page begins without a chosen type in
    // both cases.
    const colleague = await (await new Visitor(server).signIn('dana@example.org')).open(stored().id)
    const { data } = await colleague.page<ResultPageData>('calculationResultPage')
    expect(data.calculationResult.currentCalculationResult).toBe(null)
  },
)

test.each([
  ['of nothing but glass', [], 'glass', '3'],
  ['of more than glass', [door('E')], 'common', '1'],
])(
  'with rates for glass, the page of a repair %s begins with the result that is billed',
  async (_, others, type, id) => {
    // Own rates for glass let its result differ from the common one, so that it matters which of
    // the two is billed.
    const rates = { costRateFactors: { GlassFactor: { disposalCosts: 20 } } }
    const { page, askHelper, visitor, stored } = await open([part(windscreenDvn, 'E'), ...others], rates)
    const { calculationResult, printData } = await page()
    // The default of the page and the first choice for the invoice must agree. The type is a name
    // while the dialog has ids as text: "1" for the common result, "3" for glass.
    expect([calculationResult.defaultCalculationResult, printData?.calcResultsForInvoice?.[0]?.[0]]).toEqual([type, id])
    const { contracts } = (await visitor.page<ContractListData>('contractListPage')).data
    const billed = resultsOf(stored()).find((result) => result.type === type)!
    // The list of contracts has to show the gross total of that same result.
    expect(contracts.find((row) => row.id === stored().id)!.total, 'in the list').toBe(billed.costs.gross)
    // The common result is now chosen by one user, and the same visitor then signs in as another.
    // For glass alone this moves the default from glass to common.
    await askHelper('changeCalcTypeByName', { calcTypeName: 'common' })
    await (await visitor.signIn('dana@example.org')).open(stored().id)
    expect((await page()).calculationResult.defaultCalculationResult, 'after a colleague’s choice').toBe('common')
  },
)

test.each([
  ['a door', newDoor, 'RK-50510100', 'common'],
  ['nothing but glass', [part(windscreenDvn, 'E')], 'TW-54419100', 'glass'],
])(
  'who has alternative parts for %s is billed for them by colleagues and in the list, too, until they are gone',
  async (_, positions, chosen, without) => {
    // Both cases have rates for glass, so that without alternatives the pane alone is billed by
    // its glass result and the door by the common one.
    const rates = { costRateFactors: { GlassFactor: { disposalCosts: 20 } } }
    const { visitor, askHelper, stored } = await open(positions, { ...rates, chosenAlternatives: [chosen] })
    const dana = await new Visitor(server).signIn('dana@example.org')
    // Asks every place that tells a total, for the user who made the choice and for a colleague:
    // the list, the result page, the print dialog, the part selection and the result handed to
    // other programs. All have to name the same result.
    const billed = async (type: string) => {
      const { id, costs } = resultsOf(stored()).find((result) => result.type === type)!
      const told = []
      // One user after the other, since each first opens the contract and the later requests
      // depend on that.
      for (const user of [visitor, dana]) {
        const { contracts } = (await user.page<ContractListData>('contractListPage')).data
        await user.open(stored().id)
        const { calculationResult, printData } = (await user.page<ResultPageData>('calculationResultPage')).data
        const { currentCalculationResult, defaultCalculationResult } = calculationResult
        const offered = printData!.calcResultsForInvoice![0]![0]
        const isInList = contracts.find((row) => row.id === stored().id)!.total === costs.gross
        const selection = await (await user.call('zaziduvarureriv.ZidAdRemoteHelper', 'reload')).json()
        const { calculationResultData: shown } = selection as {
          calculationResultData: ResultData & { stickyTotalGross: number }
        }
        const { net } = (await (await user.call('standIn.zirOvOduv', 'getResult')).json()) as { net: number }
        const inSelection = [shown.defaultCalculationResult, shown.stickyTotalGross, net]
        // The chosen type counts before the default, as on the page. Thus it doesn't matter which
        // of the two fields names the result.
        told.push([currentCalculationResult ?? defaultCalculationResult, offered, isInList, inSelection])
      }
      const expected = [type, String(id), true, [type, costs.gross, costs.net]]
      expect(told).toEqual([expected, expected])
    }
    await billed(without)
    await askHelper('changeCalcTypeByName', { calcTypeName: 'spo' })
    await billed('spo')
    // With the alternatives gone, the choice made for them has lost its object. The empty type
    // name that follows is sent without choosing anything new, and both users must be back at the
    // result from the beginning.
    changeContract(server.world.store, stored().id, (contract) => void (contract.chosenAlternatives = []))
    await askHelper('changeCalcTypeByName', { calcTypeName: '' })
    await billed(without)
  },
)

test('who has chosen the result for glass and then finds more damage goes on with the whole repair', async () => {
  const { askHelper, stored, page, ask } = await open([part(windscreenDvn, 'E')])
  // Gives the type that the page shows and the name at the start of the note in the mail dialog.
  // The two are made separately and must agree.
  const shown = async (calcTypeName: string) => {
    await askHelper('changeCalcTypeByName', { calcTypeName })
    const { resultNote } = (await (await ask('startSendEmailFiles')).json()) as { resultNote: string }
    return [(await page()).calculationResult.currentCalculationResult, resultNote.split(':')[0]]
  }
  // Writes the positions straight into the store, as if the damage had been entered on another
  // page.
  const find = (...positions: RepairPosition[]) =>
    changeContract(server.world.store, stored().id, (own) => void (own.positions = positions))
  const [pane] = stored().positions
  expect(await shown('glass')).toEqual(['glass', 'Glass'])
  find(pane!, door('E', { lnr: 2 }))
  // The glass had been chosen as the whole repair. Once the door is added it is a part only, so
  // the page falls back to the standard result.
  expect(await shown('')).toEqual([null, 'Standard'])
  // Chosen again with the door in the contract, glass is a deliberate look at a part and stays.
  expect(await shown('glass'), 'as a part of it').toEqual(['glass', 'Glass'])
})

test('who looks at the glass of a larger repair still bills its alternative parts the next day', async () => {
  const positions = [part(windscreenDvn, 'E'), door('E')]
  const { visitor, askHelper, stored, page } = await open(positions, { chosenAlternatives: ['RK-50510100'] })
  // In this order, one after the other: first the result to bill, then the look at the glass. The
  // second must not replace the first when the contract is opened again.
  for (const calcTypeName of ['spo', 'glass']) await askHelper('changeCalcTypeByName', { calcTypeName })
  await visitor.open(stored().id)
  expect((await page()).calculationResult.currentCalculationResult).toBe('spo')
})

test('who has chosen a result goes by that of a colleague who has chosen another one since', async () => {
  const { visitor, askHelper, stored, page } = await open(newDoor, { chosenAlternatives: ['RK-50510100'] })
  await askHelper('changeCalcTypeByName', { calcTypeName: 'spo' })
  const dana = await (await new Visitor(server).signIn('dana@example.org')).open(stored().id)
  const shown = { calcTypeName: 'common' }
  // The colleague's choice comes later than that of the visitor, who has to open the contract
  // again to see it.
  await dana.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', shown)
  await visitor.open(stored().id)
  const { currentCalculationResult, defaultCalculationResult } = (await page()).calculationResult
  expect(currentCalculationResult ?? defaultCalculationResult).toBe('common')
})

test('when its alternative parts are gone, the page stays with the standard result, also when they come back', async () => {
  const { askHelper, page, stored } = await open(newDoor)
  await askHelper('changeCalcTypeByName', { calcTypeName: 'spo' })
  // Sets the alternatives in the store and then sends the empty type name, which leaves it to the
  // server to keep or replace the type shown.
  const shownWith = async (chosenAlternatives: string[]) => {
    changeContract(server.world.store, stored().id, (contract) => Object.assign(contract, { chosenAlternatives }))
    await askHelper('changeCalcTypeByName', { calcTypeName: '' })
    return (await page()).calculationResult.currentCalculationResult
  }
  const alternatives = ['RK-50510100']
  // The three steps build on each other and run from left to right. After the alternatives have
  // gone, the page is at the common result, and their return doesn't take it back to spo.
  expect([await shownWith(alternatives), await shownWith([]), await shownWith(alternatives)]).toEqual([
    'spo',
    'common',
    'common',
  ])
})

test('asks for a calculation only while the stored result lags behind and may be changed', async () => {
  const { ask, page } = await open(newDoor)
  // A door but no stored result yet: the page is asked to calculate, and after that no more. The
  // empty contract below has nothing to calculate and so no default type either.
  expect((await page()).calculationResult.calcResultObsolete).toBe(true)
  await ask('recalculate')
  expect((await page()).calculationResult.calcResultObsolete).toBe(false)
  expect((await (await open([])).page()).calculationResult).toMatchObject({
    calcResultObsolete: false,
    defaultCalculationResult: null,
  })

  // A contract that is read-only has no stored result either, but a request to calculate would be
  // refused. So the page must not be asked for one, and each of the changing actions is answered
  // with 423.
  const locked = await open(newDoor, { profile: 'readOnly' })
  expect((await locked.page()).calculationResult.calcResultObsolete).toBe(false)
  for (const action of ['recalculate', 'saveBlanketCalculation', 'updateEvalData'])
    expect((await locked.ask(action, { data: '{}' })).status).toBe(423)
})

test.each(['standard', 'italy'] as const)(
  'the page and the print of a contract (%s) show its one total',
  async (profile) => {
    const { page, print, stored } = await open(newDoor, { profile })
    // Formatted as on the page and on paper, with a dot for thousands and a comma for decimals,
    // because both are searched for the text and not for the number.
    const total = calculate(stored()).gross.toLocaleString('de', { minimumFractionDigits: 2 })
    expect(JSON.stringify((await page()).calculationResult.common)).toContain(total)
    expect(await print({ selectedPP: 'CalculationResultCommonReportPP' })).toContain(total)
  },
)

test('keeps blanket amounts, adds them up itself, and prints them from then on', async () => {
  const { ask, page, print } = await open(newDoor)
  const save = (values: object) => ask('saveBlanketCalculation', { data: JSON.stringify(values) })
  // Before any amount is saved there is nothing to print, which is answered with 404.
  expect(await print({ selectedPP: 'BlanketCalculationReportPP' })).toBe(404)
  // The total of 1 that is sent along must be ignored: 100 and 50 make 150, and with 19 percent
  // tax 178.50.
  await save({ sparePartsCosts: 100, labourCosts: null, lacquerCosts: 50, totalNet: 1 })
  // A value that is no number is refused as a whole, and the amounts saved before it remain, as
  // the next check shows.
  expect((await save({ labourCosts: '12a' })).status).toBe(400)
  expect((await page()).calculationResult.blanketCalculation).toMatchObject({
    labourCosts: null,
    totalNet: 150,
    totalGross: 178.5,
    totalNetCalc: 1266.4,
  })
  expect(await print({ selectedPP: 'BlanketCalculationReportPP' })).toMatch(
    /All amounts in EUR. They do not change the total of the calculation. Parts 100,00 Painting 50,00 .* 28,50 Repair cost 178,50/,
  )
})

test('an invoice says which price was agreed on flat, where that is another', async () => {
  const { ask, print, stored } = await open(newDoor)
  const { net } = calculate(stored())
  // Saves the flat amounts, prints the invoice and cuts out the notice, or gives undefined when
  // there is none.
  const noticeWith = async (labourCosts: number | null, others = {}) => {
    await ask('saveBlanketCalculation', { data: JSON.stringify({ labourCosts, ...others }) })
    const invoice = String(await print({ selectedPP: 'CalculationInvoiceCommonReportPP' }))
    return /The flat amounts come to .*? tax\./.exec(invoice)?.[0]
  }
  // No flat amount and one equal to the calculated net give no notice. Flat 1000 differs, and with
  // 19 percent tax it reads 1.190,00.
  expect([await noticeWith(null), await noticeWith(net), await noticeWith(1000)]).toEqual([
    undefined,
    undefined,
    'The flat amounts come to another total: 1.190,00 EUR with tax.',
  ])
  // Zeros in all three fields count as taken back, not as an agreed price of nothing.
  expect(await noticeWith(0, { sparePartsCosts: 0, lacquerCosts: 0 }), 'taken back').toBeUndefined()
})

test('a print of blanket amounts says so when the calculation has changed since they were entered', async () => {
  const { ask, print, stored } = await open(newDoor)
  const isOlder = async () =>
    String(await print({ selectedPP: 'BlanketCalculationReportPP' })).includes(
      'The calculation has changed since they were entered.',
    )
  const save = () => ask('saveBlanketCalculation', { data: JSON.stringify({ sparePartsCosts: 600 }) })
  await save()
  const found = [await isOlder()]
  // Takes the last position away after the amounts were saved, so they belong to an older
  // calculation now. Saving the same amounts again ties them to the present one, and the remark
  // goes.
  changeContract(server.world.store, stored().id, (contract) => void contract.positions.pop())
  found.push(await isOlder())
  await save()
  expect([...found, await isOlder()]).toEqual([false, true, false])
})

test('the options of the print dialog decide what is on the paper', async () => {
  const { ask, print, stored } = await open([...newDoor, seal])
  // The data of an evaluation, without which the print would have no replacement value to show.
  await ask('updateEvalData', { evalRegDate: String(Date.UTC(2022, 2, 14)), evalMileage: '5000', evalContainer: 'COM' })
  const selectedPP = 'CalculationResultCommonReportPP'
  const partNumber = calculate(stored()).lines[0]!.partNumber!
  // One answer for each of the four words: equipment, extension, evaluation and part numbers.
  const found = (text: unknown) =>
    ['Equipment', 'Seal', 'replacement value', partNumber].map((word) => String(text).includes(word))
  // The first two are printed unless hidden, the last two only when asked for. With the options
  // set, all four answers turn round.
  expect(found(await print({ selectedPP }))).toEqual([true, true, false, false])
  const options = { hideEquipment: 'x', hideExtension: 'x', evaluation: 'x', layout_CALC_ESTIMATE: 'partNumbers' }
  expect(found(await print({ selectedPP, ...options }))).toEqual([false, false, true, true])
  expect(await print({ selectedPP: 'CalculationInvoiceCommonReportPP', invoiceCalcType: '1' })).toMatch(
    /^Repair invoice .*1.507,02/,
  )
  // Glass has the id 3, but this contract has no glass result. The print must be refused and not
  // quietly bring another result.
  expect(await print({ selectedPP: 'CalculationInvoiceCommonReportPP', invoiceCalcType: '3' })).toBe(404)
})

test('a print tells the total of the result that was chosen, and names it; beside others each stands with its own', async () => {
  const { askHelper, page, print } = await open(newDoor, { chosenAlternatives: ['RK-50510100'] })
  // The gross totals of the two results. Since they differ, the one found in the text tells which
  // result was printed.
  const [standard, alternative] = ['1.507,02', '1.172,73']
  const read = async (selectedPP: string[], more?: Fields) => {
    const text = String(await print({ selectedPP, ...more }))
    // The name after the colon is optional in the pattern, so that a title without one is found as
    // well and the difference shows.
    const titles = text.match(/(Repair invoice|Calculation protocol|Parts list|Repair cost calculation)(: \w+)?/g)
    return [titles, [standard, alternative].filter((total) => text.includes(total))]
  }
  const [protocol, common, spo, invoice] = [
    'CalculationProtocolReportPP',
    'CalculationResultCommonReportPP',
    'CalculationResultCommonReportSPO',
    'CalculationInvoiceCommonReportPP',
  ] as const
  // The invoice field asks for the alternative, but the common result is printed along, and the
  // protocol follows the paper beside it.
  expect(await read([common, protocol], { invoiceCalcType: '10' })).toEqual([
    ['Repair cost calculation', 'Calculation protocol'],
    [standard],
  ])
  expect(await read([spo, protocol])).toEqual([['Calculation protocol: Alternative'], [alternative]])
  // With both results on paper the protocol comes twice, one for each, and every title names its
  // result.
  expect(await read([common, spo, protocol])).toEqual([
    ['Repair cost calculation: Standard', 'Calculation protocol: Standard', 'Calculation protocol: Alternative'],
    [standard, alternative],
  ])
  expect(await read([invoice], { invoiceCalcType: '10' })).toEqual([['Repair invoice: Alternative'], [alternative]])

  // The prints so far have named results without choosing one for the page.
  expect((await page()).calculationResult.currentCalculationResult).toBeNull()
  await askHelper('changeCalcTypeByName', { calcTypeName: 'spo' })
  await askHelper('changeCalcTypeByName', { calcTypeName: '' })
  expect((await page()).calculationResult.currentCalculationResult).toBe('spo')
  // Now that the page shows the alternative, the field of the invoice no longer decides about the
  // protocol.
  expect(await read([protocol], { invoiceCalcType: '1' })).toEqual([
    ['Calculation protocol: Alternative'],
    [alternative],
  ])
})

test('the list of parts has those of the result that was chosen, as an order has', async () => {
  const { print } = await open(newDoor, { chosenAlternatives: ['RK-50510100'] })
  const list = { selectedPP: 'CalculationPartListReportPP' }
  // The ids are those of the print dialog, 1 for the standard result and 10 for the one with
  // alternatives. The text has part number, quantity and price in a row.
  expect(await print({ ...list, invoiceCalcType: '1' })).toContain('505 101 00 1 612,00')
  expect(await print({ ...list, invoiceCalcType: '10' })).toContain('RK-50510100 1 336,60')
})

test.each([
  [undefined, 'Deichreihe 7 Glückstadt Invoice date'],
  ['R-2026/17', 'Deichreihe 7 Glückstadt Invoice number R-2026/17 Invoice date'],
])(
  'the invoice has the customer’s address, its number (%s) and its date, and the dialog knows when the number is missing',
  async (invoiceNumber, facts) => {
    const { print, page } = await open(newDoor, {
      order: { invoiceNumber },
      parties: { owner: { name: 'Jana Meyer', street: 'Deichreihe', houseNumber: '7', city: 'Glückstadt' } },
      vehicleDetails: { firstRegistration: '2021-03-04' },
    })
    // Without a number the dialog is told so, and the invoice leaves the line out: the date then
    // follows the address directly.
    expect((await page()).printData).toMatchObject({ lacksInvoiceNumber: !invoiceNumber })
    const today = localDay(Date.now())
    const invoice = await print({ selectedPP: 'CalculationInvoiceCommonReportPP' })
    expect(invoice).toContain(`${facts} ${today}`)
    expect(invoice).toMatch(/First registration 04\.03\.2021/)
  },
)

test('the papers name the company as its data do, and what else a claim is found by', async () => {
  // The third party has a plate but no name. The plate must be printed all the same.
  const { print, visitor } = await open(newDoor, {
    order: { jobNumber: 'J-5', contactPerson: '1' },
    insurance: { policyNumber: 'P-77' },
    parties: { opponent: { name: '', plate: 'HH-OP 1' } },
  })
  const { data } = await visitor.page<Record<string, string>>('companyDataPage')
  // Takes the text fields over from the page, so that saving sends a full form in which just a few
  // values are new.
  const fields = Object.fromEntries(Object.entries(data).filter(([name]) => name.startsWith('txt')))
  const moved = { ...fields, txtNameShort: 'Neu', txtNameLong: 'Neu & Co', txtStreet: 'Moorweg', txtIban: 'DE02 1234' }
  // The company data belong to the client of all tests here. Registered before the saving, this
  // also puts them back when a check below fails.
  onTestFinished(() => void server.world.store.collection('company').delete('nordlicht'))
  await visitor.call('vehicleRepair.companyDataPage', 'saveCompanyData', { ...moved, factors: '{}' })
  // The contact is gone from the company, but the contract still names it. Its page must go on
  // offering that contact, and the invoice must print it.
  const left = await visitor.call('vehicleRepair.companyDataPage', 'deleteContact', { id: '1' })
  expect(await left.json()).toEqual([])
  const { contract } = (await visitor.page<ContractOpeningData>('contractOpeningPage')).data
  expect(contract!.clientContacts).toEqual([{ key: '1', value: 'Merle Tamm', selected: true }])
  const invoice = await print({ selectedPP: 'CalculationInvoiceCommonReportPP' })
  expect(invoice).toMatch(/Policy number P-77 Number plate of the third party HH-OP 1 Job number J-5/)
  expect(invoice).toMatch(/Contact person Merle Tamm, \+49 40 66969 701/)
  expect(invoice).toMatch(/Invoice from Neu & Co Moorweg 12 20457 Hamburg Tax number 22\/999\/99999/)
  expect(invoice).toMatch(/VAT number DE999999999 Bank account Elbufer Bank IBAN DE02 1234 .* Neu WEB-7/)
})

test.each([
  [undefined, / Codes: E = Replace, L = Paint Parts .* Repair cost 829,62 Nord/],
  [true, / Repair cost 829,62 Of this the excess, which the insurer does not pay: 300,00 EUR/],
])('the customer owes the repair cost, and reads of the excess when the contract says so (%s)', async (shows, sums) => {
  const { print } = await open(newDoor, {
    insurance: { isInsuredEvent: true, deductible: { amount: 300 }, showsDeductibleInInvoice: shows },
    costRateFactors: { CalculationFactor: { newForOld: 10 } },
  })
  expect(await print({ selectedPP: 'CalculationInvoiceCommonReportPP' })).toMatch(sums)
  // The paper of the result shows the excess in both cases; the setting concerns the invoice
  // alone.
  expect(await print({ selectedPP: 'CalculationResultCommonReportPP' })).toContain('Excess -300,00')
})

test('offers and prints the images of a contract, and keeps the user’s print options', async () => {
  const { page, print, stored, visitor } = await open(newDoor)
  expect((await page()).printData).toMatchObject({ hasImages: false, hiddenChapters: '' })
  const { store } = server.world
  // An image needs both its record here and its file below, kept under a key made from the same
  // id.
  imagesIn(store).set('77', {
    id: '77',
    contractId: stored().id,
    desc: 'Dent',
    width: 8,
    height: 6,
    dvns: [],
    options: {},
  })
  // A real picture, since it has to be drawn into the PDF.
  const picture = sharp({ create: { width: 8, height: 6, channels: 3, background: 'red' } })
  store.setFile(imageFileId('77'), 'image/jpeg', await picture.jpeg().toBuffer())
  // The name "other" is no chapter that can be hidden, so just "equipment" is kept.
  await visitor.call('vehicleRepair.calculationPrintDlgHelper', 'saveSettings', { hiddenChapters: 'equipment,other' })
  expect((await page()).printData).toMatchObject({ hasImages: true, hiddenChapters: 'equipment' })
  expect(await print({ selectedPP: 'ImagesPP', layout_IMAGE_SIZE: 'small' })).toMatch(/^Images .*Dent/)
})

test('mails the calculation, but not to a wrong address, and a support request only to the support', async () => {
  // The Swiss profile brings the intro that is looked for in the body below.
  const { askHelper } = await open(newDoor, { profile: 'switzerland' })
  const outbox = () => outboxOf(server.world.store, 'nordlicht')
  const send = async (fields: Fields) =>
    (await askHelper('sendFilesByEmail', { txtMessage: '<p>Hello</p>', ...fields })).json()
  // Other tests send mails for the same client, so the outbox is compared with its length at this
  // point.
  const count = outbox().length
  expect(await send({ txtEmail: 'nobody' })).toMatchObject({ error: '"nobody" is no e-mail address.' })
  expect(outbox()).toHaveLength(count)
  // The answers to the first two were lost.
  for (const text of ['Hello', 'Hello', 'Sorry'])
    await send({ txtEmail: 'b@example.org', txtMessage: text, sendingId: 's' })
  expect(outbox()).toHaveLength(count + 2)
  await send({ txtEmail: 'a@example.org' })
  // The newest mail comes first in the outbox.
  expect(outbox()[0]).toMatchObject({
    recipients: ['a@example.org'],
    subject: 'WEB-7',
    attachments: [{ filename: 'WEB-7.pdf' }],
  })
  expect(outbox()[0]!.body).toMatch(/dossier <b>WEB-7<\/b>.*Hello/)
  // The address in txtEmail is left from the ordinary form and must not get the support request.
  // The name with a tag has to arrive escaped.
  await send({
    emailsupport: 'true',
    txtEmail: 'a@example.org',
    fromCCAddress: 'b@example.org',
    fromName: '<i>',
    paint: 'true',
  })
  expect(outbox()[0]).toMatchObject({
    recipients: ['support@example.org', 'b@example.org'],
    body: expect.stringContaining('Painting<br>&#60;i&#62;'),
  })
})

test('a mail that has named another total than the present one waits until its sender has read that', async () => {
  const { ask, askHelper } = await open(newDoor)
  const outbox = () => outboxOf(server.world.store, 'nordlicht')
  const send = async (fields: Fields): Promise<Record<string, string>> =>
    (await askHelper('sendFilesByEmail', { txtEmail: 'a@example.org', ...fields })).json()
  const { resultNote } = (await (await ask('startSendEmailFiles')).json()) as Record<string, string>
  // A colleague works in the same contract.
  await ask('recalculate', { partOverwrite: JSON.stringify([{ dvn: 5010, partNo: null, price: 100 }]) })
  const count = outbox().length
  const refusal = await send({ resultNote: resultNote! })
  // The refusal brings the present note along and also names it in its text, so that the sender
  // reads the new total.
  expect([refusal.error, refusal.resultNote === resultNote]).toEqual([
    expect.stringContaining(refusal.resultNote!),
    false,
  ])
  expect(outbox()).toHaveLength(count)
  // With the note from the refusal the mail goes out. An empty answer is the sign of success.
  expect(await send({ resultNote: refusal.resultNote! })).toEqual({})
  expect(outbox()).toHaveLength(count + 1)
})

test('a draft holds the calculation, and its subject can add no header', async () => {
  const { askHelper } = await open(newDoor)
  // The line break in the subject would start a header of its own if it were written as it is.
  const { emailFile } = (await (await askHelper('createEmailDraft', { txtSubject: 'Tür\r\nBcc: x@y.org' })).json()) as {
    emailFile: string
  }
  // The subject is split into several encoded words. Decoded and joined they must give the whole
  // text again, line break included, while the file itself shows no Bcc header.
  const words = [...emailFile.matchAll(/=\?UTF-8\?B\?(.*?)\?=/g)].map(([, word]) =>
    Buffer.from(word!, 'base64').toString(),
  )
  expect(words.join('')).toBe('Tür\r\nBcc: x@y.org')
  expect(emailFile).not.toContain('Bcc:')
  // Base64 has no hyphen, so the match ends at the next boundary. Decoding passes over the line
  // breaks in between.
  const attached = Buffer.from(/''WEB-7.pdf([^-]+)/.exec(emailFile)![1]!, 'base64')
  // Copied into an array of its own, because the memory behind a Buffer can be larger than its
  // content.
  expect((await readPdf(new Uint8Array(attached).buffer))[0]).toContain('1.507,02')
})

test('the part selection opens at the part that its address names, else where it was left with the same vehicle', async () => {
  const { visitor, stored } = await open(newDoor)
  async function startOf(query: Fields) {
    // The page is requested first with its address, and the data are asked for in a second call
    // that carries no address itself. So the server has to remember the start between the two.
    await visitor.request('dispatcher--/page', { pageName: 'graphicalPartSelectionPage', ...query }, 'GET')
    const answer = await visitor.call('zaziduvarureriv.ZidAdRemoteHelper', 'getInitialData')
    return ((await answer.json()) as { configurationData: object }).configurationData
  }
  expect(await startOf({ dvn: '8010' })).toMatchObject({ targetTab: 'group', targetGroup: 8, targetDvn: 8010 })
  expect(await startOf({ tab: 'invalidProcesses' })).toMatchObject({ targetTab: 'invalidProcesses' })
  // An address without a target leaves nothing of the earlier ones behind.
  expect(await startOf({})).not.toHaveProperty('targetTab')
  const layoutData = JSON.stringify({ selectedTab: 'group', currentGroup: 8 })
  await visitor.call('zaziduvarureriv.ZidAdRemoteHelper', 'saveLayoutData', { layoutData })
  expect(await startOf({})).toMatchObject({ targetTab: 'group', targetGroup: 8 })
  // With another vehicle key the saved layout belongs to a different car, whose groups need not be
  // the same, so the selection opens without a target.
  changeContract(server.world.store, stored().id, (contract) => void (contract.vehicleKey = ''))
  expect(await startOf({})).not.toHaveProperty('targetTab')
})
