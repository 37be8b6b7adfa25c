import { reportedFailure, RequestFailure, type RequestData } from '../requests.ts'
import { noticeRemover } from '../statusPanel.ts'

/** By action. Beside the success of a second try, "please try again" would ask for a third. */
const failureRemovers = new Map<string, () => void>()

/** Sends an action and gives its answer as it is; null when the request has failed, of which the user has been told. */
export async function askAction<Reply>(data: RequestData, type: 'GET' | 'POST' = 'GET'): Promise<Reply | null> {
  const name = `${data.componentName} ${data.action}`
  const removeOldFailure = failureRemovers.get(name)
  try {
    const reply = await zavInstance.ajaxCall<Reply>(data, { type })
    removeOldFailure?.()
    return reply
  } catch (error) {
    if (!(error instanceof RequestFailure)) throw error
    failureRemovers.set(name, noticeRemover())
    return null
  }
}

/** The same, with null also for a refusal inside the answer, which `tell` shows. */
export async function askUnlessRefused<Reply>(
  data: RequestData,
  type: 'GET' | 'POST' = 'GET',
  tell = (text: string, title?: string): void => zavInstance.showExceptions(text, title),
): Promise<Reply | null> {
  const reply = await askAction<Reply>(data, type)
  const refusal = reportedFailure(reply)
  if (refusal) tell(refusal.text, refusal.title)
  return refusal ? null : reply
}
