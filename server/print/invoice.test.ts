import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { addContract } from '../offlineService/contracts.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { Visitor } from '../web/testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const owner = { name: 'Alster Kurier GmbH', street: 'Kai', houseNumber: '3', postalCode: '20457', city: 'Hamburg' }

async function invoiceOf(insurance: Insurance = {}): Promise<string> {
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: newDoor.map((position, index) => ({ ...position, lnr: index + 1 })),
    parties: { owner: { ...owner, deductsTax: true }, insurer: { name: 'Seeadler' } },
    insurance,
    order: { invoiceNumber: 'R-1' },
  })
  const visitor = await (await new Visitor(server).signIn('anna@example.org', { langID: 'de' })).open(id)
  const fields = { 'selectedPP[]': ['CalculationInvoiceCommonReportPP'] }
  const answer = await visitor.call('vehicleRepair.printDlgComponentMvl', 'print', fields)
  return (await readPdf(await answer.arrayBuffer())).join(' ')
}

test('whoever deducts the tax of an invoice has on it all that his tax office asks for', async () => {
  const paper = await invoiceOf()
  const asked = [
    /Nordlicht Gutachten GmbH Hafenstraße 12 20457 Hamburg/,
    /DE999999999/,
    /Alster Kurier GmbH Kai 3 20457 Hamburg/,
    /R-1/,
    /Rechnungsdatum \d\d\.\d\d\.\d{4}/,
    /Leistungsdatum Wie Rechnungsdatum/,
    /ohne MwSt\. 1\.266,40 MwSt\. 19 % 240,62/,
  ]
  expect(asked.filter((words) => !words.test(paper))).toEqual([])
})

test('whoever pays for his repair himself reads nothing of an insurer, of whom the case still knows', async () => {
  expect(await invoiceOf()).toMatch(/Versicherung Seeadler .*die die Versicherung nicht zahlt/)
  expect(await invoiceOf({ isInsuredEvent: false })).not.toContain('Versicherung')
})
