/*
 * Drives the print dialog component of a started server through its three actions: what the dialog
 * is told, whether a choice can be printed, and the PDF itself. Requests go through a signed-in
 * visitor who has opened the contract, and answers are checked as JSON, as a status, or as words
 * read back out of the PDF. All tests share one server and its store, and changes to contracts are
 * not undone, so a later test on the same contract sees what an earlier one left.
 */
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { withRates } from '../../costRates/rates.ts'
import { hourly } from '../../costRates/standardRates.ts'
import { addContract, changeContract } from '../../offlineService/contracts.ts'
import { imageFileId, imagesIn, listImages, newImageId } from '../../offlineService/images.ts'
import { photosPerSheet } from '../../pdf/photos.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { windscreenDvn } from '../../sampleCar/windscreens.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Opens the contract before handing back the function that asks, since the calls name no contract
 * themselves. `fields` is spread last, so a test can add parameters such as the layout of the
 * images.
 */
async function printing(contractId: string) {
  const visitor = await (await new Visitor(server).signIn()).open(contractId)
  return (action: string, products: string[] = [], fields = {}) =>
    visitor.call('vehicleRepair.printDlgComponentMvl', action, { 'selectedPP[]': products, ...fields })
}

test.each([
  ['600001', { isSwissProcess: true, isGermany: false, getCalcType: 1 }],
  ['600004', { showItalyPrints: true, getCalcType: 5 }],
])('the dialog of contract %s has the prints of its country', async (id, calculationPrintData) => {
  const answer = await (await printing(id))('getDialogData')
  expect(await answer.json()).toMatchObject({ calculationPrintData: { hasPrintResult: true, ...calculationPrintData } })
})

// The last row compares two amounts within one text: `\1` is the price of the original parts, and
// the lookahead fails if that price stands again before the saving. The saving must begin with a
// digit from 1 to 9, so 0,50 would fail too.
test.each([
  ['600001', 'AddressListPP', /^Address list .* Owner Ms Nora Aebischer Rebenweg 12 2560 Nidau/],
  ['600001', 'CostConsolidationReportPP', /^Summary of costs .*CHF.* Repair cost [\d,.]+/],
  ['600001', 'CalculationPartListReportPP_CH', /^Parts list /],
  ['600004', 'CalculationResultItalyReportPP', /^Repair cost calculation /],
  ['600008', 'InspectionReport', /Ersatzwagen.* Damage found .*Roof/],
  [
    '600008',
    'PartsOptimisationReport',
    /Roof.* original parts ([\d.,]+) .* alternative parts (?!\1)[\d.,]+ Saved without tax [1-9]/,
  ],
])('contract %s prints %s', async (id, product, words) => {
  const answer = await (await printing(id))('print', [product])
  expect((await readPdf(await answer.arrayBuffer())).join(' ')).toMatch(words)
})

test('who compares alternative parts reads how many there are of each and which are used, and an inspection tells both doors apart', async () => {
  const newParts = [
    { processNumber: 5010 },
    { processNumber: 12010, amount: 2 },
    { processNumber: 5160 },
    { processNumber: 6160 },
  ]
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: newParts.map((own, index) => ({ type: 1, repairCode: 'E', lnr: index + 1, ...own })),
    chosenAlternatives: ['RK-50510100', 'TW-51210100', 'TW-50511600'],
  })
  const print = await printing(id)
  const textOf = async (product: string) =>
    (await readPdf(await (await print('print', [product])).arrayBuffer())).join(' ')
  const report = await textOf('PartsOptimisationReport')
  expect(report).toMatch(/Front door left 1 505 101 00 612,00 RK-50510100 Used 336,60/)
  expect(report).toMatch(/Alloy wheel left 2 512 101 00 572,00 TW-51210100 446,16/)
  // Both panels bear the same name, so the words in brackets are what tells the front one from the
  // rear one.
  const trims = /Door trim panel left \(Front door.*\) .*Door trim panel left \(Rear door.*\) /
  expect(await textOf('InspectionReport')).toMatch(trims)
})

test('what another supplier’s windscreen saves lies in the part alone, also where glass has a wage of its own', async () => {
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: [{ type: 1, repairCode: 'E', lnr: 1, processNumber: windscreenDvn }],
    chosenAlternatives: ['TW-54419100'],
  })
  // A glass wage that entered just one of the two sums would show up as a saving. Since it is in
  // both, 612,38 less 525,09 leaves the 87,29 of the part.
  changeContract(server.world.store, id, (contract) => {
    contract.costRateFactors = withRates(contract.costRateFactors, { GlassFactor: { wage: hourly(98) } })
  })
  const answer = await (await printing(id))('print', ['PartsOptimisationReport'])
  // 389 less 303.42, and 2 % of that for small parts.
  expect((await readPdf(await answer.arrayBuffer())).join(' ')).toMatch(/ 612,38 .* 525,09 Saved without tax 87,29/)
})

test('the colour that a German has chosen stands in English in an English report', async () => {
  changeContract(server.world.store, '600009', ({ vehicleDetails }) => (vehicleDetails.colour = 'Blau'))
  const answer = await (await printing('600009'))('print', ['InspectionReport'])
  expect((await readPdf(await answer.arrayBuffer())).join(' ')).toContain('Colour Blue')
})

test('a product without content is named before a window opens, and an unknown one is refused', async () => {
  const ask = await printing('600005')
  const verdict = await ask('checkChoices', ['InspectionReport', 'IFLNotificationReportPP'])
  expect(await verdict.json()).toMatchObject({ error: 'IFL notification' })
  expect(await (await ask('checkChoices', ['InspectionReport'])).json()).toEqual({ filename: 'WEB-105.pdf' })
  // `constructor` is a name that plain objects inherit, so looking it up by simple indexing would
  // find something. One such name has the whole request refused, although the inspection report
  // beside it can be printed.
  expect((await ask('print', ['InspectionReport', 'constructor'])).status).toBe(404)
})

test.each(photosPerSheet)(
  '%i images stand on each sheet, also with long captions and below many facts',
  async (count) => {
    const { store } = server.world
    const bytes = await sharp({ create: { width: 3, height: 4, channels: 3, background: 'grey' } })
      .jpeg()
      .toBuffer()
    changeContract(store, '600005', (contract) => {
      Object.assign(contract.insurance, { claimNumber: 'C-1', policyNumber: 'P-1', dateOfLoss: '2026-01-02' })
      Object.assign(contract.vehicleDetails, { plate: 'HH-A 1', firstRegistration: '2021-03-04' })
      contract.order = { jobNumber: 'J-1', contactPerson: '1' }
      contract.parties = {
        owner: { name: 'Company for '.repeat(9) },
        insurer: { name: 'I' },
        opponent: { name: '', plate: 'O' },
      }
    })
    // Images that the contract has already would shift the counts per sheet, so they go first.
    for (const { id } of listImages(store, '600005')) imagesIn(store).delete(id)
    // Makes one image more than two full sheets hold: with a count of 4, the index would run from
    // 0 to 8, giving nine images on sheets of 4, 4 and 1. The first `count` captions are short and
    // the rest long, so a full sheet of each kind is laid out.
    for (let index = 0; index <= 2 * count; index += 1) {
      const id = newImageId(store)
      const desc = `Dent${index < count ? '' : ' in the bonnet, pressed out before'.repeat(8)}`
      imagesIn(store).set(id, { id, contractId: '600005', desc, width: 3, height: 4, dvns: [], options: {} })
      store.setFile(imageFileId(id), 'image/jpeg', bytes)
    }
    const answer = await (await printing('600005'))('print', ['ImagesPP'], { layout_IMAGE_PER_PAGE: String(count) })
    const sheets = await readPdf(await answer.arrayBuffer())
    // `Dent` stands once in each caption, also in a long one, so its matches count the images on a
    // sheet.
    expect(sheets.map((words) => words.match(/Dent/g)?.length)).toEqual([count, count, 1])
  },
)
