import { expect, test } from 'vitest'
import { sampleCaseId } from '../../../server/samples/buildCase.ts'
import { openOffice } from '../testing/office.ts'
import { withVehicle } from './services.ts'

test('the other cases about a claim are shown in a dialog', async () => {
  const office = await openOffice()
  const { services, dialogs } = await office.signIn()
  const { caseService, caseCommissionedVehiclesService } = withVehicle(services)
  const [caseId, otherId] = [sampleCaseId(1), sampleCaseId(2)]
  await caseService.patch(otherId, [{ op: 'replace', path: 'admin_data.claim_number', value: 'S-77' }])

  const shown = caseCommissionedVehiclesService.showModal(caseId, 'claim_number', 'S-77')
  expect((await dialogs.answer()).parameters).toMatchObject({ answer: { data: { cases: [{ id: otherId }] } } })
  await shown
})
