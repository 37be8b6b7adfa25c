/** What the contact persons and the body shops of a party have in common: each is an entry of one of its lists. */
import type { AnswerNotice } from '../../dialogs/modalDialogCtrl.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { clone, type DataRecord } from '../../entities/paths.ts'
import { forgetEntriesOf } from '../../fields/keptEntries.ts'
import { FailedRequest, gone, refusalIn } from '../../shell/serverRequests.ts'
import { isSuccess, type PatchOperation, type StatusEnvelope } from '../../shell/types.ts'
import type { ParticipantPage } from '../details/participantPage.ts'

/** The party whose entries a page shows. */
export type PartyContext = Pick<
  ParticipantPage,
  'services' | 'caseId' | 'participantId' | 'participant' | 'isDeleted' | 'inTurn'
>

/** Stores one field of an entry, and rejects when the server does not take it. */
export type SaveField = (path: string, value: unknown) => Promise<unknown>

/** Makes a failure of a refusal that came inside an answer. */
export async function succeeded<Answer extends StatusEnvelope<unknown>>(request: Promise<Answer>): Promise<Answer> {
  const answer = await request
  if (!isSuccess(answer)) throw refusalIn({ ...answer, resultCode: answer.status })
  return answer
}

export async function dataOf<Data = DataRecord>(request: Promise<StatusEnvelope<Data>>): Promise<Data> {
  const answer = await succeeded(request)
  if (!answer.data) throw refusalIn({ ...answer, resultCode: answer.status })
  return answer.data
}

/** An emptied field is sent as null. */
export const fieldOperations = (path: string, value: unknown): PatchOperation[] => [
  replaceOperation(path, value === '' ? null : clone(value ?? null)),
]

export function tellEntryFailure(
  { services, caseId }: PartyContext,
  step: 'addEntry' | 'deleteEntry' | 'copyEntry',
  failure: unknown,
): void {
  const { caseService, messageService } = services
  const isLocked = failure instanceof FailedRequest && failure.status === 423
  const text = isLocked ? 'case.participants.entry.locked' : 'case.participants.entry.tryAgain'
  void messageService.error(`case.participants.errors.${step}.Title`, text, failure)
  if (isLocked) caseService.refreshLock(caseId).catch(console.warn)
}

/** `subject` begins the keys of the question. */
export async function confirmDeletion(
  { services, participantId }: PartyContext,
  subject: string,
  event: AnswerNotice,
  entry: Record<string, string>,
): Promise<boolean> {
  const answer = await services.messageService.confirmDelete({
    title: `${subject}.confirm.delete.Title`,
    text: `${subject}.confirm.delete.Text`,
    events: { ok: event },
    returnData: { participantId, ...entry },
    continueButton: true,
    continueButtonTranslationKey: 'common.Delete',
  })
  return answer === 'USER_OK'
}

/** Resolves when the server no longer has the entry. What was typed for it and never saved goes with it. */
export async function deleteEntry(
  party: PartyContext,
  id: string,
  deletion: Promise<StatusEnvelope<DataRecord>>,
): Promise<void> {
  await gone(succeeded(deletion))
  forgetEntriesOf(party.services.storage.getStorage(), party.caseId, party.participantId, id)
}

export const openEntryPage = ({ services, caseId, participantId }: PartyContext, state: string, entry = {}) =>
  services.navigation.go(state, { caseId, participantId, ...entry }).catch(services.reportFailure)
