/*
 * Changes options, rates and positions of a sample case's calculation and reads the text of the
 * resulting PDFs to see the effect. `openDocuments` opens an office and signs in for each test,
 * and its `read` fetches a document anew at each call, so the order of changes and reads matters.
 * Changes add up within a test, because they go to the same calculation.
 */
import { expect, test } from 'vitest'
import { changeContract, recalculateContract } from '../../../server/offlineService/contracts.ts'
import { contractsOfCase } from '../../../server/contracts/startOfContract.ts'
import { readPdf } from '../../../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import { openOffice } from '../testing/office.ts'

async function openDocuments() {
  const office = await openOffice()
  const { caseService, caseCalculationsService: calculations, server } = (await office.signIn()).services
  const caseId = sampleCaseId(1)
  const id = await caseService.getSelectedCaseCalculationId(caseId)
  // `ask` is called without the object it was taken from, so the methods passed in must work on
  // their own. The text comes in pieces, joined by spaces so that one pattern can span several.
  async function read(ask: typeof calculations.getCalculationDocumentUrl): Promise<string> {
    const file = await server.getFile((await ask(caseId, id)).content!.link!)
    return (await readPdf(await file.arrayBuffer())).join(' ')
  }
  return { calculations, server, caseId, id, read, store: office.world.store }
}

test('the report shows part numbers and equipment as the options say', async () => {
  const { calculations, caseId, id, read } = await openDocuments()
  async function reportWith(name: string, value: unknown): Promise<string> {
    const option = { op: 'replace', path: `additional_parameters/${name}`, value } as const
    await calculations.patchCalculation(caseId, id, [option], false)
    return read(calculations.getCalculationDocumentUrl)
  }
  // The pattern leaves out the start of the word so that it also finds compounds such as
  // “Serienausstattung”. Turning on `printAllEquipment` alone must not bring the equipment into
  // the report yet.
  expect(await reportWith('printAllEquipment', true)).not.toMatch(/Teilenummer|ausstattung/)
  expect(await reportWith('printETN', true)).toContain('Teilenummer')
  const all = await reportWith('equipmentPrintOption', 'BLOCK')
  expect(all).toMatch(/Serienausstattung.*, /)
  // The print option is still `BLOCK` here, so the shorter text comes from `printAllEquipment`
  // alone.
  expect((await reportWith('printAllEquipment', false)).length).toBeLessThan(all.length)
})

test('report and protocol are PDFs that say when their amounts no longer hold', async () => {
  const { calculations, server, caseId, id, read } = await openDocuments()
  const wage = { op: 'replace', path: 'repair_wages/carBody1', value: 222 } as const
  // This only stores the new wage. Until the calculation is run below, the report has to warn that
  // its amounts are outdated.
  await calculations.patchCalculation(caseId, id, [wage], false)
  expect(await read(calculations.getCalculationDocumentUrl)).toMatch(/Reparaturkostenkalkulation.*nicht mehr aktuell/)

  await server.put('caseCalculationsCalculate', { id: caseId, caseId, calculationId: id }, null)
  const protocol = await read(calculations.getCalculationProtocolUrl)
  expect(protocol).toMatch(/Kalkulationsprotokoll.*Je Stunde.*222,00/)
  expect(protocol).not.toContain('nicht mehr aktuell')
})

test('a report with a separate glass calculation names the cost of the glass, too', async () => {
  const { calculations, caseId, id, read, store } = await openDocuments()
  // Renamed because `id` already holds the calculation's id, while the contract has a number of
  // its own.
  const { id: number } = contractsOfCase(store, { id: caseId })[0]!
  changeContract(store, number, ({ positions }) =>
    positions.push({ type: 1, processNumber: 44910, repairCode: 'E', lnr: 99 }),
  )
  // The position was added straight to the stored contract, so the contract is calculated again
  // before a report is read.
  recalculateContract(store, number)
  async function glassWith(name: string, value: boolean): Promise<string | undefined> {
    const option = { op: 'replace', path: `repair_parameters/${name}`, value } as const
    await calculations.patchCalculation(caseId, id, [option], false)
    // Gives undefined when the report has no glass section, which the first expectation below
    // relies on.
    return /Glaskalkulation.*/.exec(await read(calculations.getCalculationDocumentUrl))?.[0]
  }
  expect(await glassWith('indicatorIsGlassCalculation', false)).toBeUndefined()
  // The windscreen for 389.00 with 2 % for small parts, and 2.2 hours at 124.
  expect(await glassWith('indicatorIsGlassCalculation', true)).toMatch(/bereits enthalten.*669,58/)
  // The glass indicator is still on from the call before. Without the work, 2.2 × 124 = 272.80
  // drops out of 669.58 and leaves 389.00 × 1.02 = 396.78.
  expect(await glassWith('indicatorGlassCalculationWithoutWork', true)).toContain('396,78')
})
