/*
 * Runs the services against one test office and checks how a change made through one shows in what
 * is read afterwards. The office starts before the first test and closes after the last, and each
 * test signs in for its own services.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { AudatexService } from './audatexService.ts'
import { CaseNumberService } from './caseNumberService.ts'
import { openCaseId, startTestOffice } from './testing/testCases.ts'
import { WorkflowService, WorkflowSimple } from './workflowService.ts'

let office: Awaited<ReturnType<typeof startTestOffice>>
// Vitest takes a function returned from beforeAll as a teardown; `void` makes the hook return
// nothing.
beforeAll(async () => void (office = await startTestOffice()))
afterAll(() => office.close())

test('a company decides who makes the case numbers', async () => {
  const { caseService, requests } = await office.signIn('anna@example.org')
  // Asks the service again on each call, so the last expectation sees the saved setting.
  const methodOf = async (id: string) => (await caseService.getNumberStructureByOffice(id)).data?.generation_method
  expect(await methodOf('office-hamburg')).toBe('AUTOMATIC')
  expect(await methodOf('office-bremen')).toBe('MANUAL')

  const numbers = new CaseNumberService(requests)
  const { content } = (await numbers.getCaseNumberSettings()) as { content: Record<string, unknown> }
  // The content goes back whole with a single field replaced, so the other settings are sent as
  // they were read.
  await numbers.updateCaseNumberSettings({ ...content, generation_method: numbers.CONST.GENERATION_METHOD.MANUAL })
  expect(await methodOf('office-hamburg')).toBe('MANUAL')
})

test('a workflow tells which pages its cases have', async () => {
  const { requests } = await office.signIn('anna@example.org')
  const workflow = new WorkflowSimple(new WorkflowService(requests), { id: 'workflow-standard', target: 'case' })
  await workflow.loadSettings('VISIBILITY', 'Pages')
  expect(workflow.$settings.pages).toContainEqual(expect.objectContaining({ id: 'case_info', enabled: true }))
})

test('a vehicle taken over from Audatex is known as such', async () => {
  const { requests, caseService } = await office.signIn('anna@example.org')
  const audatex = new AudatexService(requests)
  // Loads the case afresh, since the import is looked for in what the service then returns.
  const load = async () => (await caseService.get(openCaseId)).casedata!
  expect(audatex.caseHasAudatexVehicle(await load())).toBe(false)
  const { VEHICLE } = audatex.CONST.AUDATEX_TARGETS
  await audatex.performAudatexTargetActionForCase(openCaseId, VEHICLE, audatex.CONST.AUDATEX_ACTIONS.IMPORT)
  expect(audatex.caseHasAudatexVehicleFromImport(await load())).toBe(true)
  expect(audatex.caseHasAudatexVehicleFromQapter(await load())).toBe(false)
})
