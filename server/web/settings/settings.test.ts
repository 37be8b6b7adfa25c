/*
 * Saves settings through web requests to a running server and checks what they bring about in
 * contracts, rate sets, printed sheets and the settings page. Every test starts a server and
 * closes it afterwards. The requests go in as a signed-in visitor, while contracts are mostly made
 * and looked up directly in the server's store. Order matters within a test: a contract takes the
 * settings that hold when it is made, so those made before and after a save are told apart.
 */
import sharp from 'sharp'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { ContractRateData } from '../../../www/zod/mervalo/costrates/base/records.ts'
import type { SettingsPageData } from '../../../www/zod/mervalo/settings/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { evaluatedResultOf } from '../../results/evaluation.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { listRateSets } from '../../costRates/rateSets.ts'
import { setRateData } from '../../costRates/setRecords.ts'
import {
  addContract,
  chooseRateSet,
  findContract,
  listContracts,
  type Contract,
} from '../../offlineService/contracts.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
// The void keeps the server from becoming the hook's result, as vitest takes a returned function
// for a cleanup.
beforeEach(async () => void (server = await startServer()))
afterEach(() => server.close())

/**
 * Signs a visitor in, by default as the one whom Visitor itself chooses. save gives just the
 * status, so refusals can be compared as numbers; ask gives the whole answer.
 */
async function atSettings(email?: string) {
  const visitor = await new Visitor(server).signIn(email)
  const ask = (action: string, fields: Record<string, string>) =>
    visitor.call('vehicleRepair.settingsPage', action, fields)
  return {
    visitor,
    ask,
    save: async (fields: Record<string, string>) => (await ask('saveSettingData', fields)).status,
    data: async () => (await visitor.page<SettingsPageData>('settingsPage')).data,
  }
}

/**
 * What the caller knows is spread last, so it can replace the company and the positions too.
 */
const newContract = (known?: Partial<Contract>): Contract =>
  addContract(server.world.store, { clientId: 'nordlicht', positions: newDoor, ...known })

test('own VAT rates hold for the company’s new contracts, also with another rate set', async () => {
  const { store } = server.world
  const { save } = await atSettings()
  const earlier = newContract()
  // One rate has a comma and the other a point, as numberIn takes either for the decimal sign.
  await save({ optVatRateSource: 'user', inpVatRateByUser_D: '16,00', inpVatRateByUser_CH: '7.70' })
  // In turn: a plain contract, one that then changes its rate set, one of another country, one of
  // another company, and one made before the own rates were saved.
  const contracts = [
    newContract(),
    chooseRateSet(store, newContract().id, listRateSets(store, 'nordlicht')[1]!.id),
    newContract({ profile: 'switzerland' }),
    newContract({ clientId: 'alpenblick', profile: 'standard' }),
    listContracts(store, 'nordlicht').find(({ id }) => id === earlier.id)!,
  ]
  await save({ optVatRateSource: 'zav' })
  // The contracts keep the rate they were made with, although the company has gone back to the
  // preset rates by now. Only the last one is made after that, hence its 19.
  expect([...contracts, newContract()].map((contract) => calculate(contract).vat)).toEqual([16, 16, 7.7, 19, 19, 19])
})

test('the hint beside a tax rate names the one that counts when the field is empty', async () => {
  const { store } = server.world
  const { save, visitor } = await atSettings()
  const earlier = newContract()
  await save({ optVatRateSource: 'user', inpVatRateByUser_D: '25,00' })
  // The earlier contract stands for the preset rate of 19, the new one for the company's own 25.
  for (const [{ id }, vat] of [[earlier, 19] as const, [newContract(), 25] as const]) {
    await visitor.open(id)
    const { data } = await visitor.page<ContractRateData>('activityRelatedDataPage')
    expect(data.additionalData.countrySpecificCdData?.vatRate).toBe(vat)
    // Null is the emptied field. The calculation must then arrive at the very rate that the hint
    // has named.
    const factors = JSON.stringify({ CalculationFactor: { vatRate: null } })
    await visitor.call('vehicleRepair.activityRelatedDataPage', 'onSaveFactors', { factors })
    expect(calculate(findContract(store, id)).vat).toBe(vat)
  }
  const keeper = { store, language: 'en' } as const
  const set = setRateData(keeper, listRateSets(store, 'nordlicht')[0]!)
  // A rate set names the company's own rate as well, not the country's preset 19.
  expect(set.additionalData.countrySpecificCdData?.vatRate).toBe(25)
})

test('the paint method is that of new contracts, with a default rate set and without', async () => {
  const { save, data } = await atSettings()
  await save({ selLacquerMethod_D: '5', selLacquerMethod_PL: '3' })
  const started = [newContract(), newContract({ profile: 'poland' })]
  expect(started.map(({ costRateFactors }) => costRateFactors.CalculationFactor?.selectedLacquerMethod)).toEqual([5, 3])
  // The rows come in the order of allCountries: 5 and 3 stand at the places of the two countries
  // that were changed, and the others remain at 1.
  expect((await data()).settings.lacquerMethodData.map((row) => row.lacquerMethod)).toEqual([5, 1, 1, 1, 3, 1, 1, 1])
})

test('the usual number of the paint shop reaches the part selection', async () => {
  const { save, visitor } = await atSettings()
  // The blanks at the ends are trimmed on saving, the one inside stays.
  await save({ inpOutsidePaintNumber: ' L 77 ' })
  await visitor.open(newContract().id)
  const answer = await visitor.call('zaziduvarureriv.ZidAdRemoteHelper', 'getInitialData')
  expect(await answer.json()).toMatchObject({ configurationData: { lacquerExtWorkNumberDefault: 'L 77' } })
})

test('the limits decide the traffic light', async () => {
  const { save } = await atSettings()
  const vehicleDetails = { firstRegistration: new Date().toISOString().slice(0, 10), mileage: 0 }
  const contract = newContract({ evalContainer: 'BAS', vehicleDetails })
  await save({ inputReprocurementLowerLimit: '2,5', inputReprocurementHighLimit: '10' })
  // The text is asked for in German, hence the comma in 2,5. Both numbers are the limits just
  // saved.
  expect(evaluatedResultOf(server.world.store, contract, 'de')).toMatchObject({
    evalWarnLevel: 1,
    evalWarnDesc: expect.stringContaining('2,5 bis 10 %'),
  })
})

test('a contract that the user opens states the surcharge as the user has chosen', async () => {
  const { save, visitor } = await atSettings()
  await save({ chkSparePartSurchargeSeparated: 'true' })
  await visitor.call('standIn.contractListPage', 'newContract')
  // The ids are compared as numbers, since as text '9' would come after '10'. The highest belongs
  // to the contract just opened.
  const opened = listContracts(server.world.store, 'nordlicht').toSorted((a, b) => Number(b.id) - Number(a.id))[0]!
  expect(opened.costRateFactors.SparePartFactor?.surchargeSeparated).toBe(true)
})

test('header and footer stand on every sheet, however much room they ask for, until they are emptied', async () => {
  const { save, visitor } = await atSettings()
  await visitor.open(newContract().id)
  // Gives one text for each sheet, so that the header and footer can be looked for on every one.
  async function sheets(): Promise<string[]> {
    const fields = { printActName: 'CalculationUnifiedPrintAct', printProductLnrArr: '1_3' }
    return readPdf(await (await visitor.call('printSrv.PrintService', 'print', fields)).arrayBuffer())
  }
  const jtePrintHeader = '<p><strong>Top line</strong></p><p>Second</p><p>Third</p><p>Last line</p>'
  // 19,99 is the most that read() accepts for a position, so the footer asks for as much room as
  // it can.
  await save({ jtePrintHeader, jtePrintFooter: '<p>Bank</p>', inpPrintFooterHeight: '19,99', inpPrintFooterX: '19,99' })
  const printed = await sheets()
  // With a single sheet the loop below would not show that the header is repeated.
  expect(printed.length).toBeGreaterThan(1)
  for (const sheet of printed) expect(sheet).toMatch(/Top line.*Last line.*Nordlicht Gutachten.*Bank.*Page \d/)
  // An empty text counts as sent, because textIn falls back to the present one only when the field
  // is missing.
  await save({ jtePrintHeader: '' })
  expect((await sheets()).join()).not.toContain('Top line')
})

test('a logo in the header stands on the sheets, with as much room as it takes', async () => {
  const { save, visitor } = await atSettings()
  await visitor.open(newContract().id)
  // Counts the pictures in the raw bytes of the PDF. Latin-1 turns each byte into one sign, so the
  // binary parts do not disturb the search, and no match at all counts as 0.
  const print = async () => {
    const fields = { printActName: 'CalculationUnifiedPrintAct', printProductLnrArr: '1' }
    const answer = await visitor.call('printSrv.PrintService', 'print', fields)
    return (
      Buffer.from(await answer.arrayBuffer())
        .toString('latin1')
        .match(/\/Subtype \/Image/g)?.length ?? 0
    )
  }
  // Noise hardly shrinks as a PNG: 200 by 100 pixels of 3 bytes are 60,000 bytes, or about 80,000
  // signs in base64. That is more than the 50,000 allowed for a header, so it passes only because
  // textIn leaves pictures out of the count. A plain red area would be too small to show this.
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const
  const logo = await sharp({ create: { width: 200, height: 100, channels: 3, background: 'red', noise } })
    .png()
    .toBuffer()
  const before = await print()
  expect(await save({ jtePrintHeader: `<p><img src="data:image/png;base64,${logo.toString('base64')}"></p>` })).toBe(
    200,
  )
  expect([before, await print()]).toEqual([0, 1])
})

// Each breaks another rule: a lower limit above the upper one, a required field left empty, a rate
// above 99.99, a sign that numberIn does not accept, a paint method not offered for the country,
// and an interval that is not in the list.
test.each<Record<string, string>>([
  { inputReprocurementLowerLimit: '150' },
  { inputReprocurementHighLimit: '' },
  { inpVatRateByUser_D: '100' },
  { inpPrintHeaderHeight: '-1' },
  { selLacquerMethod_D: '3' },
  { selectOfflineClientPollingTime: '7' },
])('%o is refused, and nothing of the request is stored', async (wrong) => {
  const { save, data } = await atSettings()
  const before = await data()
  // The other fields are valid and belong to several chapters, so storing any of them before the
  // refusal would show in the comparison below.
  expect(await save({ chkMaterialColors: 'false', selLacquerMethod_A: '2', jtePrintFooter: 'x', ...wrong })).toBe(422)
  expect(await data()).toEqual(before)
})

test('a header that is too long is refused in words, not by its markup', async () => {
  const { ask } = await atSettings()
  // 11 signs 5000 times are 55,000, which is above the 50,000 for a header.
  const answer = await ask('saveSettingData', { jtePrintHeader: '<p>Line</p>'.repeat(5000) })
  expect([answer.status, await answer.text()]).toEqual([422, expect.stringContaining('A text is too long')])
})

test('a locked chapter is changed by administrators only, and only they unlock it', async () => {
  // Anna is an assessor and may change locked chapters; Dana is not.
  const [anna, dana] = [await atSettings(), await atSettings('dana@example.org')]
  const unlock = { chapterId: 'customer_generalPanel', state: 'true' }
  // Passes although the general chapter is locked: 'zav' is what already holds, so nothing in it
  // changes, and the event box belongs to a chapter that is open.
  expect(await dana.save({ optVatRateSource: 'zav', chkOfflineEventClaimClosed: 'true' })).toBe(200)
  expect(await dana.save({ optVatRateSource: 'user' })).toBe(403)
  expect((await dana.ask('toggleEditRight', unlock)).status).toBe(403)
  // The request states what the page shows, here locked, and the answer is the opposite: false
  // means that the chapter is open now.
  expect(await (await anna.ask('toggleEditRight', unlock)).json()).toEqual({ state: false })
  expect(await dana.save({ jtePrintFooter: 'By Dana' })).toBe(200)
  expect((await anna.data()).settings).toMatchObject({ printFooterContent: 'By Dana', offlineEventClaimClosed: true })
})

test('who changes one setting does not put back what a colleague has changed since', async () => {
  const [anna, dana] = [await atSettings(), await atSettings('dana@example.org')]
  // What Dana's page showed before Anna saved, and so out of date when Dana sends it.
  const asDrawn = { selLacquerMethod_D: '1', optVatRateSource: 'zav', chkOfflineEventClaimClosed: 'false' }
  // Names the fields that Dana left alone; withTouchedOnly drops them before the chapters are
  // read.
  const untouched = JSON.stringify(Object.keys(asDrawn))
  await anna.save({ selLacquerMethod_D: '5', optVatRateSource: 'user', inpVatRateByUser_D: '16,00' })
  // The page sends them all, also those of a locked chapter.
  expect(await dana.save({ ...asDrawn, chkMaterialColors: 'false', untouched })).toBe(200)
  // Both values are Anna's. Had Dana's old fields been taken for changes, they would be 1 and 19
  // again.
  const contract = newContract()
  expect([contract.costRateFactors.CalculationFactor?.selectedLacquerMethod, calculate(contract).vat]).toEqual([5, 16])
})
