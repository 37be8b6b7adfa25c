/*
 * Handles failed requests about parties: one function turns a refusing answer into a rejection,
 * the other shows a failure under the texts of its step.
 */
import type { MessageService } from '../dialogs/messageService.ts'
import { refusalIn } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../shell/types.ts'

/** Makes a failure of a refusal that came inside an answer. */
export async function accepted<Answer extends ResultCodeEnvelope>(request: Promise<Answer>): Promise<Answer> {
  const answer = await request
  // An answer without a responseStatus is refused as well.
  if (answer.responseStatus !== 200) throw refusalIn(answer)
  return answer
}

type Step = 'retrieveTypes' | 'add' | 'update' | 'delete' | 'SaveField' | 'details' | 'addressBook' | 'reload'

/**
 * The step becomes part of the translation keys, so a new one needs its own Title and Text.
 * Callers do not wait for the message.
 */
export const tellFailure = (messageService: Pick<MessageService, 'error'>, step: Step, failure: unknown): void =>
  void messageService.error(`case.participants.errors.${step}.Title`, `case.participants.errors.${step}.Text`, failure)
