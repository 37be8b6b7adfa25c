import { FailedRequest } from '../shell/serverRequests.ts'
import { isSuccess, type StatusEnvelope } from '../shell/types.ts'

/** The answer, if it is a success. A refusal that came with status 200 is thrown like any other. */
export function accepted<Data>(answer: StatusEnvelope<Data>): StatusEnvelope<Data> {
  if (isSuccess(answer)) return answer
  throw new FailedRequest(answer.responseStatus ?? 200, '', { ...answer })
}
