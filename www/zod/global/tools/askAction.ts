import { reportedFailure, RequestFailure, type RequestData } from '../requests.ts'

/** Sends an action and gives its answer as it is; null when the request has failed, of which the user has been told. */
export const askAction = <Reply>(data: RequestData, type: 'GET' | 'POST' = 'GET'): Promise<Reply | null> =>
  zavInstance.ajaxCall<Reply>(data, { type }).catch((error: unknown) => {
    if (error instanceof RequestFailure) return null
    throw error
  })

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
