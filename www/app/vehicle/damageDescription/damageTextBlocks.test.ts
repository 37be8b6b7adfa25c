/*
 * Loads the text blocks for a sample case through the services of a signed-in user, first with the
 * case on the server and then as if it lay on the device.
 */
import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { openOffice } from '../../testing/office.ts'
import { loadDamageTextBlocks } from './damageTextBlocks.ts'

test("the list holds an empty entry, the case's blocks and the company's; for a case on the device nothing", async () => {
  const { services } = await (await openOffice()).signIn()
  const caseId = sampleCaseId(1)
  // The course of damage is what comes back as the case's own block, between the empty entry and
  // the company's blocks.
  await services.caseService.patch(caseId, [{ op: 'replace', path: 'admin_data/course_of_damage', value: 'Skidded' }])
  expect((await loadDamageTextBlocks(services, caseId)).slice(0, 3)).toMatchObject([
    { title: '' },
    { content: 'Skidded', optgroup: 'Text blocks of this case' },
    { title: 'Impact at the front', optgroup: 'Text blocks of your company' },
  ])

  vi.spyOn(services.caseAnywhere, 'toOffline').mockReturnValue(true)
  expect(await loadDamageTextBlocks(services, caseId)).toEqual([])
})
