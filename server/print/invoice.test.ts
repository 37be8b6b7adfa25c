import { expect, test } from 'vitest'
import { startServer } from '../app.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import { addContract } from '../offlineService/contracts.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { Visitor } from '../web/testing/visitor.ts'

test('whoever deducts the tax of an invoice has on it all that his tax office asks for', async () => {
  const server = await startServer()
  const owner = { name: 'Alster Kurier GmbH', street: 'Kai', houseNumber: '3', postalCode: '20457', city: 'Hamburg' }
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: newDoor.map((position, index) => ({ ...position, lnr: index + 1 })),
    parties: { owner },
    order: { invoiceNumber: 'R-1' },
  })
  const visitor = await (await new Visitor(server).signIn('anna@example.org', { langID: 'de' })).open(id)
  const fields = { 'selectedPP[]': ['CalculationInvoiceCommonReportPP'] }
  const answer = await visitor.call('vehicleRepair.printDlgComponentMvl', 'print', fields)
  const paper = (await readPdf(await answer.arrayBuffer())).join(' ')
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
  await server.close()
})
