import type { MessageService } from '../dialogs/messageService.ts'
import { FailedRequest, refusalIn } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../shell/types.ts'

/** Makes a failure of a refusal that came inside an answer. */
export async function accepted<Answer extends ResultCodeEnvelope>(request: Promise<Answer>): Promise<Answer> {
  const answer = await request
  if (answer.responseStatus !== 200) throw refusalIn(answer)
  return answer
}

/** What the server doesn't know has gone already, perhaps by a deletion whose answer was lost. */
export async function gone(deletion: Promise<unknown>): Promise<void> {
  await deletion.catch((failure: unknown) => {
    if (!(failure instanceof FailedRequest && failure.status === 404)) throw failure
  })
}

type Step = 'retrieveTypes' | 'add' | 'update' | 'delete' | 'SaveField' | 'details' | 'addressBook' | 'reload'

export const tellFailure = (messageService: Pick<MessageService, 'error'>, step: Step, failure: unknown): void =>
  void messageService.error(`case.participants.errors.${step}.Title`, `case.participants.errors.${step}.Text`, failure)
