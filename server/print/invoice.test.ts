/*
 * Checks what an invoice says to the owner and what it leaves out. Most tests print it as a user
 * would: a contract is stored, a visitor signs in, opens it and asks for the product, and the text
 * of the PDF is read sheet by sheet. The last one looks at the content before it becomes a PDF,
 * since an empty block has no text to be found by.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import type { Insurance } from '../contracts/contract.ts'
import { addContract } from '../offlineService/contracts.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { Visitor } from '../web/testing/visitor.ts'
import type { PrintJob } from './printProduct.ts'
import { invoiceAndImages } from './resultProducts.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const owner = { name: 'Alster Kurier GmbH', street: 'Kai', houseNumber: '3', postalCode: '20457', city: 'Hamburg' }

async function sheetsOf(insurance: Insurance = {}, further: RepairPosition[] = []): Promise<string[]> {
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: [...newDoor, ...further].map((position, index) => ({ ...position, lnr: index + 1 })),
    parties: { owner: { ...owner, deductsTax: true }, insurer: { name: 'Seeadler' } },
    insurance,
    order: { invoiceNumber: 'R-1' },
  })
  const visitor = await (await new Visitor(server).signIn('anna@example.org', { langID: 'de' })).open(id)
  const fields = { 'selectedPP[]': ['CalculationInvoiceCommonReportPP'] }
  const answer = await visitor.call('vehicleRepair.printDlgComponentMvl', 'print', fields)
  return readPdf(await answer.arrayBuffer())
}
/**
 * For tests to which it does not matter on which sheet something stands.
 */
const invoiceOf = async (insurance?: Insurance): Promise<string> => (await sheetsOf(insurance)).join(' ')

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
  // Lists the patterns that were not found, so a failure names what the invoice lacks. The tax in
  // the last one is 19 % of 1266.40, rounded to 240.62.
  expect(asked.filter((words) => !words.test(paper))).toEqual([])
})

test('whoever pays for his repair himself reads nothing of an insurer, of whom the case still knows', async () => {
  // Shows first that the words do appear for an insured event; otherwise their absence below would
  // prove nothing.
  expect(await invoiceOf()).toMatch(/Versicherung Seeadler .*die die Versicherung nicht zahlt/)
  const claim = { claimNumber: 'S-1', policyNumber: 'V-1', dateOfLoss: '2026-12-10', hasAssignment: true }
  expect(await invoiceOf({ ...claim, isInsuredEvent: false })).not.toMatch(/Versicherung|Schaden|Abtretung/)
})

test('what the insurer does not pay stands on one sheet, however long the invoice is', async () => {
  const insurance: Insurance = { coverType: '2', deductible: { amount: 500 }, showsDeductibleInInvoice: true }
  const line: RepairPosition = { type: 2, processNumber: 0, repairCode: 'N', processName: 'Reinigung', price: 10 }
  const torn: number[] = []
  // Each further line moves the block down a little, so that for some of these twelve lengths it
  // meets the end of a sheet.
  for (let count = 4; count < 16; count += 1) {
    const sheets = await sheetsOf(
      insurance,
      Array.from({ length: count }, () => line),
    )
    const told = sheets.filter((words) => words.includes('die die Versicherung nicht zahlt'))
    // A sentence that is split between two sheets is found whole on neither, so a count of 0 is a
    // failure as well as one of 2.
    if (told.length !== 1) torn.push(count)
  }
  expect(torn).toEqual([])
})

test('of which the insurer pays all, an invoice ends with its sum: a block without text would begin another sheet after a full one', () => {
  const { store } = server.world
  const contract = addContract(store, {
    clientId: 'nordlicht',
    positions: newDoor,
    parties: { insurer: { name: 'Seeadler' } },
  })
  const job: PrintJob = { store, contract, costs: calculate(contract), results: [], language: 'en' }
  // With an insurer but no excess, nothing is left for the owner to pay, which is when the block
  // could be empty.
  expect(JSON.stringify(invoiceAndImages.CalculationInvoiceCommonReportPP.content(job))).not.toContain('"stack":[]')
})
