/** What the contact persons and the body shops of a party have in common: each is an entry of one of its lists. */
import { replaceOperation } from '../../entities/patchOperations.ts'
import { clone, type DataRecord } from '../../entities/paths.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import { isSuccess, type PatchOperation, type StatusEnvelope } from '../../shell/types.ts'
import type { ParticipantPage } from '../details/participantPage.ts'

/** The party whose entries a page shows. */
export type PartyContext = Pick<ParticipantPage, 'services' | 'caseId' | 'participantId' | 'participant' | 'inTurn'>

/** Stores one field of an entry, and rejects when the server does not take it. */
export type SaveField = (path: string, value: unknown) => Promise<unknown>

/** Makes a failure of a refusal that came inside an answer. */
export async function succeeded<Data>(request: Promise<StatusEnvelope<Data>>): Promise<StatusEnvelope<Data>> {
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
  { services }: PartyContext,
  step: 'addEntry' | 'deleteEntry' | 'copyEntry',
  failure: unknown,
): void {
  void services.messageService.error(
    `case.participants.errors.${step}.Title`,
    'case.participants.entry.tryAgain',
    failure,
  )
}

/** `subject` begins the keys of the question. */
export async function confirmDeletion(
  { services, participantId }: PartyContext,
  subject: string,
  event: string,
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

/** An entry that the server doesn't know has gone already, perhaps by a deletion whose answer was lost. */
export async function gone(deletion: Promise<StatusEnvelope<DataRecord>>): Promise<void> {
  await succeeded(deletion).catch((failure: { status?: number }) => {
    if (failure.status !== 404) throw failure
  })
}

export const openEntryPage = ({ services, caseId, participantId }: PartyContext, state: string, entry = {}) =>
  services.navigation.go(state, { caseId, participantId, ...entry }).catch(services.reportFailure)
