import { expect, test } from 'vitest'
import { readPdf } from '../../../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../../../server/samples/buildCase.ts'
import { openOffice } from '../testing/office.ts'

async function openDocuments() {
  const { caseService, caseCalculationsService: calculations, server } = (await (await openOffice()).signIn()).services
  const caseId = sampleCaseId(1)
  const id = await caseService.getSelectedCaseCalculationId(caseId)
  async function read(ask: typeof calculations.getCalculationDocumentUrl): Promise<string> {
    const file = await server.getFile((await ask(caseId, id)).content!.link!)
    return (await readPdf(await file.arrayBuffer())).join(' ')
  }
  return { calculations, server, caseId, id, read }
}

test('the report shows part numbers and equipment as the options say', async () => {
  const { calculations, caseId, id, read } = await openDocuments()
  async function reportWith(name: string, value: unknown): Promise<string> {
    const option = { op: 'replace', path: `additional_parameters/${name}`, value } as const
    await calculations.patchCalculation(caseId, id, [option], false)
    return read(calculations.getCalculationDocumentUrl)
  }
  expect(await reportWith('printAllEquipment', true)).not.toMatch(/Teilenummer|ausstattung/)
  expect(await reportWith('printETN', true)).toContain('Teilenummer')
  const all = await reportWith('equipmentPrintOption', 'BLOCK')
  expect(all).toMatch(/Serienausstattung.*, /)
  expect((await reportWith('printAllEquipment', false)).length).toBeLessThan(all.length)
})

test('report and protocol are PDFs that say when their amounts no longer hold', async () => {
  const { calculations, server, caseId, id, read } = await openDocuments()
  const wage = { op: 'replace', path: 'repair_wages/carBody1', value: 222 } as const
  await calculations.patchCalculation(caseId, id, [wage], false)
  expect(await read(calculations.getCalculationDocumentUrl)).toMatch(/Reparaturkostenkalkulation.*nicht mehr aktuell/)

  await server.put('caseCalculationsCalculate', { id: caseId, caseId, calculationId: id }, null)
  const protocol = await read(calculations.getCalculationProtocolUrl)
  expect(protocol).toMatch(/Kalkulationsprotokoll.*Je Stunde.*222,00/)
  expect(protocol).not.toContain('nicht mehr aktuell')
})
