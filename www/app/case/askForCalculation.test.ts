import { expect, test } from 'vitest'
import { sampleCaseId } from '../../../server/samples/buildCase.ts'
import { openOffice } from '../testing/office.ts'
import { askForNewCalculation } from './askForCalculation.ts'

test('the user hears of it when a repeated request has made two calculations', async () => {
  const { services, dialogs } = await (await openOffice()).signIn()
  const caseId = sampleCaseId(1)
  const { getCaseCalculations, createCaseCalculation } = services.caseCalculationsService
  const { content: known } = await getCaseCalculations(caseId)
  const twice = () => createCaseCalculation(caseId).then(() => createCaseCalculation(caseId))
  const [notice, { added }] = await Promise.all([
    dialogs.answer('USER_OK'),
    askForNewCalculation(services, 'Create', { caseId, known }, twice),
  ])
  expect([notice.title, added.length]).toEqual(['More than one new calculation', 2])
})
