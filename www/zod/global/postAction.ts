import type { DispatcherOptions } from './dispatcher.ts'
import { reportedFailure, RequestFailure, type RequestData } from './requests.ts'

/**
 * Posts an action to the dispatcher. It also fails when the server tells of a failure inside an answer with status 200.
 * Either way the user has been told by then.
 */
export async function postAction<Reply = unknown>(
  data: RequestData,
  options?: Pick<DispatcherOptions, 'global' | 'url' | 'files' | 'signal' | 'fail'>,
): Promise<Reply> {
  const reply = await zavInstance.ajaxCall<Reply>(data, { type: 'POST', ...options })
  const reported = reportedFailure(reply)
  if (!reported) return reply
  zavInstance.showExceptions(reported.text, reported.title)
  throw Object.assign(new RequestFailure(200, 'OK', reported.text), { isShown: true, reply })
}
