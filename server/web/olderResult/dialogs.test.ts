/*
 * Exercises the dialogs of the older result page: changing a part or its price, blanket amounts,
 * valuation data and sending by mail. Most tests open a fresh contract with one door, send an
 * action as the page would, and then look at the stored contract, a new calculation or the updated
 * page. The server and its store are shared by all tests, while the sample contracts serve where a
 * read-only state or chosen alternatives are needed.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { door } from '../../calculation/testing/testContract.ts'
import { addContract, findContract, listContracts, type Contract } from '../../offlineService/contracts.ts'
import { outboxOf } from '../../outbox.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { openOlderResult } from '../testing/olderResult.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

type Fields = Record<string, string>

/**
 * Adds a contract with a single door; the given fields can replace any of this, even the
 * positions. With `call` a test sees the raw response and its status, `answer` reads the body as
 * JSON, and `stored` fetches the contract anew each time.
 */
async function open(known: Partial<Contract> = {}) {
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', positions: [door('E', { lnr: 1 })], ...known })
  const opened = await openOlderResult(server, id)
  const call = (action: string, fields?: Fields) =>
    opened.visitor.call('vehicleRepair.calculationResultPage', action, fields)
  return {
    ...opened,
    call,
    answer: async <Answer = Fields>(action: string, fields?: Fields) =>
      (await (await call(action, fields)).json()) as Answer,
    stored: () => findContract(store, id),
  }
}

/**
 * Number and repair code together name the position to change, here the door that `open` puts in.
 */
const atDoor = { dvn: '5010', rc: 'E' }

test('a position gets an alternative, a price of its own, and the maker’s part again', async () => {
  const { answer, stored } = await open()
  // Searching by the position's number gives the maker's part first and its alternative second.
  const [own, alternative] = await answer<{ etn: string; price: number }[]>('searchPart', { etn: '', dvn: '5010' })
  expect(await answer('searchPart', { etn: alternative!.etn.toLowerCase() })).toEqual([alternative])
  // Returns what a new calculation uses, not what was sent. Blanks are removed because the
  // calculation groups the digits of a number.
  async function change(etn: string, price: string) {
    await answer('changeSparePartPrice', { ...atDoor, etn, price, notSame: 'false' })
    const { partNumber, unitPrice } = calculate(stored()).lines[0]!
    return [partNumber?.replaceAll(' ', ''), unitPrice]
  }
  // NaN stands for no typed price, so the alternative's own price applies. An empty number in the
  // next step keeps the part, and 0.00 is a real price.
  expect(await change(alternative!.etn, 'NaN')).toEqual([alternative!.etn, 477.36])
  expect(await change('', '0.00')).toEqual([alternative!.etn, 0])
  expect(await change(own!.etn, '600.50')).toEqual([own!.etn, 600.5])
  expect(await change(own!.etn, '612.00')).toEqual([own!.etn, 612])
  // Typing the maker's own number and price brings back the untouched state: both are stored as
  // null, not as a copy of the list values.
  expect(stored().positions[0]).toMatchObject({ partNumber: null, price: null })
})

// Whichever entry comes last has to win, in both directions: the dialog replaces what was typed in
// the row, and a later entry in the row replaces the dialog's price.
test('the later price of an Italian part takes the place of the one that was typed in its row', async () => {
  const { answer, stored } = await open({
    profile: 'italy',
    italiaOverwrites: [{ processNumber: 5010, partPrice: 700, partNumber: 'X-1' }],
  })
  expect(calculate(stored()).lines[0]).toMatchObject({ partNumber: 'X-1', unitPrice: 700 })
  await answer('changeSparePartPrice', { ...atDoor, etn: '', price: '400.00' })
  expect(calculate(stored()).lines[0]!.unitPrice).toBe(400)
  const partOverwrite = JSON.stringify([{ dvn: 5010, partNo: 'X-2', price: 300 }])
  await answer('recalculate', { partOverwrite })
  expect(calculate(stored()).lines[0]).toMatchObject({ partNumber: 'X-2', unitPrice: 300 })
})

// The same change is made by typing in the row and through the dialog, and both ways must end
// alike. The maker's number is recognised with or without blanks. Naming the alternative, or
// leaving the number empty in the dialog, keeps the alternative at the new price.
test('in an Italian result the part of a row takes the place of the alternative that was chosen for it', async () => {
  const partAfter = async (action: string, fields: Fields) => {
    const { answer, stored } = await open({ profile: 'italy', chosenAlternatives: ['RK-50510100'] })
    await answer(action, fields)
    const { partNumber, unitPrice } = calculate(stored()).lines[0]!
    return [partNumber, unitPrice]
  }
  const overwrite = (partNo: string | null, price: number | null) =>
    partAfter('recalculate', { partOverwrite: JSON.stringify([{ dvn: 5010, partNo, price }]) })
  const change = (etn: string, price: string) =>
    partAfter('changeSparePartPrice', { ...atDoor, etn, etnOld: 'RK-50510100', price })
  const maker = '505 101 00'
  expect([await overwrite(null, null), await change('50510100', '612.00')]).toEqual([
    [maker, 612],
    [maker, 612],
  ])
  expect([await overwrite('RK-50510100', 300), await change('', '300.00')]).toEqual([
    ['RK-50510100', 300],
    ['RK-50510100', 300],
  ])
})

test('a price typed in the optimised result goes to the alternative that its row shows', async () => {
  // This contract only serves to learn the alternative's number, which the one opened next has
  // already chosen.
  const [, alternative] = await (await open()).answer<{ etn: string }[]>('searchPart', { etn: '', dvn: '5010' })
  const { answer, updated } = await open({ chosenAlternatives: [alternative!.etn] })
  const shown = async (action: string, fields?: Fields) => (await updated(action, fields)).sparePart!.sparePartData![0]!
  await updated('recalculate')
  const { capmEt } = await shown('changeCalcType', { calcType: '10' })
  // The number is left empty, so etnOld has to tell which part the row was showing.
  await answer('changeSparePartPrice', { ...atDoor, etn: '', etnOld: capmEt!, price: '400.00' })
  expect(await shown('recalculate')).toMatchObject({ capmEt: alternative!.etn, cakpBetrGesK: '400,00' })
  // The original result still has its 612, so the price did not reach the maker's part.
  expect(await shown('changeCalcType', { calcType: '1' })).toMatchObject({ cakpBetrGesK: '612,00' })
})

// An amount outside the range is answered with 400. A part or position that cannot be found is
// answered with 200 and a message for the dialog. In neither case may the contract change.
test.each([
  [{ price: '-1.00' }, 400],
  [{ price: '1000000000.01' }, 400],
  [{ price: 'NaN', etn: 'UNKNOWN' }, 200],
  [{ price: '1.00', rc: 'N' }, 200],
])('the change %j is refused with status %i', async (fields, status) => {
  const { call, stored } = await open()
  const before = stored()
  const answer = await call('changeSparePartPrice', { ...atDoor, ...fields })
  expect([answer.status, stored()]).toEqual([status, before])
  if (answer.ok) expect(await answer.json()).toMatchObject({ title: 'The part was not changed' })
})

test('blanket amounts are read in the contract’s notation, added up and kept', async () => {
  const { answer, call, updated } = await open()
  const texts = { spareParts: '1.234,50', labour: '', paintwork: '100,00' }
  // 1234.50 and 100 make 1334.50; with 19 percent tax that is 1588.055, rounded to 1588.06.
  expect(await answer('executeBlanketCalculation', texts)).toMatchObject({ totalNet: 1334.5, totalGross: 1588.06 })
  expect((await call('executeBlanketCalculation', { ...texts, labour: 'much' })).status).toBe(400)
  // The refused entry has left the earlier amounts in place, and the empty labour field is kept as
  // null, not as 0.
  const { blanketCalculation } = await updated('recalculate')
  expect(blanketCalculation).toMatchObject({ sparePartsCosts: 1234.5, labourCosts: null, totalNet: 1334.5 })
})

test('valuation data are kept and can be emptied; wrong ones change nothing', async () => {
  const { answer, ask, updated } = await open()
  const save = async (fields: Fields) => (await ask('editEvalRelevantData', fields)).status
  const good = { dpRegDate: '1.03.2022', txtMileage: '0', container: 'COM' }
  expect(await save(good)).toBe(200)
  // Each case replaces one field of a good set, so the status belongs to that field alone.
  const wrong = [{ dpRegDate: '31.02.2022' }, { txtMileage: '-1' }, { container: 'NONE' }]
  expect(await Promise.all(wrong.map((fields) => save({ ...good, ...fields })))).toEqual([400, 400, 404])
  // Still the first set after three refusals. A mileage of 0 is a value and must not be taken for
  // an empty field.
  expect(await answer('startEditEvalRelevantData')).toMatchObject({
    initialRegistrationDate: '01.03.2022',
    mileage: 0,
    cafhCont: 'COM',
  })
  // The empty date is listed as untouched and therefore does not erase the stored one; only the
  // mileage changes.
  await save({ dpRegDate: '', txtMileage: '7', untouched: JSON.stringify(['dpRegDate', 'container']) })
  const mixed = { initialRegistrationDate: '01.03.2022', mileage: 7, cafhCont: 'COM' }
  expect(await answer('startEditEvalRelevantData')).toMatchObject(mixed)
  expect((await updated('recalculate')).summary?.summaryEvalWarnLevel).toBeDefined()
  // Without that list the empty fields do erase, and the valuation reports that it has no value.
  await save({ dpRegDate: '', txtMileage: '' })
  expect((await updated('recalculate')).summary?.summaryEvalError).toContain('no value yet')
})

// The status 423 means locked. Two of the three requests carry no fields, so the refusal does not
// depend on what was entered.
test('a contract that is read-only takes none of these changes', async () => {
  const { id } = listContracts(server.world.store, 'nordlicht').find(({ name }) => name === 'HH-4079')!
  const { visitor, ask } = await openOlderResult(server, id)
  const answers = await Promise.all([
    visitor.call('vehicleRepair.calculationResultPage', 'changeSparePartPrice', { ...atDoor, price: '1.00' }),
    visitor.call('vehicleRepair.calculationResultPage', 'executeBlanketCalculation'),
    ask('editEvalRelevantData'),
  ])
  expect(answers.map(({ status }) => status)).toEqual([423, 423, 423])
})

test('a mail carries the type of result that the page shows', async () => {
  const { store } = server.world
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === 'WEB-108')!
  const { ask, updated } = await openOlderResult(server, id)
  // Switches the shown result first; the mail itself does not say which type it wants.
  await updated('changeCalcType', { calcType: '10' })
  await ask('sendFilesByEmail', { txtEmail: 'claims@example.org', txtMessage: 'As agreed' })
  // Opens the attachment as stored and searches the text of the PDF for the heading of that type.
  const { bytes } = store.getFile(outboxOf(store, 'nordlicht')[0]!.attachments[0]!.id)!
  expect((await readPdf(new Uint8Array(bytes).buffer)).join(' ')).toContain('Calculation with alternative parts')
})
