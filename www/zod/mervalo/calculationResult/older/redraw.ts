import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { RequestFailure, type RequestData } from '../../../global/requests.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { blanketOnItsWay } from './chapters/blanket.ts'
import { setRecalcEnabled } from './frame.ts'
import { resultPage } from './page.ts'

export const remoteHelper = 'vehicleRepair.calculationResultRemoteHelper'

interface Update {
  updData: Record<string, unknown>
  partLinkMode?: unknown
}

let latest = 0
let removeOldFailure: (() => void) | undefined

/**
 * Sends an action that is answered with new page data, and draws them. Gives the answer; null when a later request has overtaken
 * this one. After a failure, of which the user has been told, page and ticks are as they were and `onFailure` has run.
 */
export async function redrawWith(request: RequestData, onFailure: () => void): Promise<Update | null> {
  const own = (latest += 1)
  setRecalcEnabled(false)
  try {
    const amounts = blanketOnItsWay()
    if (amounts) await amounts
    const update = await postAction<Update>(request)
    if (own !== latest) return null
    if (!update.updData) throw new Error('The answer has no page data')
    removeOldFailure?.()
    zavInstance.data = update.updData
    resultPage().render()
    return update
  } catch (error) {
    if (own === latest) onFailure()
    reportFailure(error)
    if (error instanceof RequestFailure) removeOldFailure = noticeRemover()
    return null
  }
}
