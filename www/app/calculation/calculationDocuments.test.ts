import { expect, test } from 'vitest'
import { readPdf } from '../../../server/pdf/testing/readPdf.ts'
import { sampleCaseId } from '../../../server/samples/buildCase.ts'
import { openOffice } from '../testing/office.ts'

test('report and protocol are PDFs that say when their amounts no longer hold', async () => {
  const { caseService, caseCalculationsService: calculations, server } = (await (await openOffice()).signIn()).services
  const caseId = sampleCaseId(1)
  const id = await caseService.getSelectedCaseCalculationId(caseId)
  async function read(ask: typeof calculations.getCalculationDocumentUrl): Promise<string> {
    const file = await server.getFile((await ask(caseId, id)).content!.link!)
    return (await readPdf(await file.arrayBuffer())).join(' ')
  }
  const wage = { op: 'replace', path: 'repair_wages/carBody1', value: 222 } as const
  await calculations.patchCalculation(caseId, id, [wage], false)
  expect(await read(calculations.getCalculationDocumentUrl)).toMatch(/Reparaturkostenkalkulation.*nicht mehr aktuell/)

  await server.put('caseCalculationsCalculate', { id: caseId, caseId, calculationId: id }, null)
  const protocol = await read(calculations.getCalculationProtocolUrl)
  expect(protocol).toMatch(/Kalkulationsprotokoll.*Je Stunde.*222,00/)
  expect(protocol).not.toContain('nicht mehr aktuell')
})
