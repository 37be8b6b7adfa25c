import { FailedRequest, refusalIn, type FailureBody } from '../shell/serverRequests.ts'
import { isOk, type ResultCodeEnvelope } from '../shell/types.ts'

/** The answer, if it is a success. A refusal that came with status 200 is thrown like any other. */
export async function granted<Answer extends ResultCodeEnvelope>(asked: Promise<Answer>): Promise<Answer> {
  const answer = await asked
  if (!isOk(answer) || (answer.responseStatus ?? 200) !== 200) throw refusalIn(answer)
  return answer
}

export const reasonOf = (failure: unknown): FailureBody => (failure instanceof FailedRequest && failure.data) || {}
