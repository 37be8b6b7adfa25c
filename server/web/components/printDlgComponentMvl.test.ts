import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { changeContract } from '../../offlineService/contracts.ts'
import { writePdf } from '../../pdf/document.ts'
import { photoSheets, photosPerSheet } from '../../pdf/photos.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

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

test.each([
  ['600001', 'AddressListPP', /^Address list .* Owner Nora Aebischer Rebenweg 12 2560 Nidau/],
  ['600001', 'CostConsolidationReportPP', /^Summary of costs .*CHF.* Repair cost [\d,.]+/],
  ['600001', 'CalculationPartListReportPP_CH', /^Parts list /],
  ['600004', 'CalculationResultItalyReportPP', /^Repair cost calculation /],
  ['600008', 'InspectionReport', /Ersatzwagen.* Damage found .*Roof/],
  ['600008', 'PartsOptimisationReport', /Roof.* Saved without tax [1-9]/],
])('contract %s prints %s', async (id, product, words) => {
  const answer = await (await printing(id))('print', [product])
  expect((await readPdf(await answer.arrayBuffer())).join(' ')).toMatch(words)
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
  expect((await ask('print', ['InspectionReport', 'constructor'])).status).toBe(404)
})

test.each(photosPerSheet)('%i images stand on each sheet, also with long captions', async (count) => {
  const bytes = await sharp({ create: { width: 3, height: 4, channels: 3, background: 'grey' } })
    .png()
    .toBuffer()
  const content = await photoSheets(
    Array.from({ length: 2 * count + 1 }, (_, index) => ({
      bytes,
      caption: `Dent${index < count ? '' : ' in the bonnet, pressed out before'.repeat(10)}`,
    })),
    count,
  )
  const sheets = await readPdf(
    await writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: 'Images', content }] }),
  )
  expect(sheets.map((words) => words.match(/Dent/g)?.length)).toEqual([count, count, 1])
})
