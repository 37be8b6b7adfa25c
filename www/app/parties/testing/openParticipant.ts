import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { usePageData } from '../../shell/navigation.ts'
import { openOffice } from '../../testing/office.ts'
import { createParticipantPage, type ParticipantPageValues } from '../details/participantPage.ts'
import { participantSaving } from '../details/saving.ts'

/** The page of the party that has this type in the first sample case, on a server of its own. */
export async function openParticipant(type = 'VO') {
  const office = await openOffice()
  const app = await office.signIn()
  const caseId = sampleCaseId(1)
  const all = () => office.world.store.collection<CaseRecord>('case').get(caseId)!.participants.participants
  const participantId = all().find((party) => party.type.includes(type))!.id
  await app.services.navigation.go('inner.case-edit-participant-details-data', { caseId, participantId })
  const page = createParticipantPage(app.services, caseId, usePageData<ParticipantPageValues>())
  return {
    ...office,
    ...app,
    page,
    saving: participantSaving(page),
    /** The party as the server has it. */
    stored: () => all().find(({ id }) => id === participantId),
    /** The bodies of all patches of a party so far. */
    patches: () => office.control.received('caseParticipantsPatch').map(({ body }) => body),
  }
}
