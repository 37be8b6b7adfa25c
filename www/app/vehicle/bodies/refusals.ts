import { refusalIn } from '../../shell/serverRequests.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'

/** Makes a failure of an answer that does not say "SUCCESS". */
export function orFail<Answer extends StatusEnvelope | undefined>(answer: Answer): Answer {
  if (!isSuccess(answer)) throw refusalIn({ resultCode: 'FAIL', ...answer })
  return answer
}
