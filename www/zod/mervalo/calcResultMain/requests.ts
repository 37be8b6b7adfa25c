import { dialogHelper } from '../../calcResult/util/dialogHelper.ts'
import { postAction } from '../../global/postAction.ts'
import { RequestFailure, type RequestData } from '../../global/requests.ts'
import { noticeRemover } from '../../global/statusPanel.ts'
import { message } from '../../global/zavInstance.ts'

export const componentName = 'vehicleRepair.calculationResultPage'

function reasonOf({ status, statusText, responseText }: RequestFailure): string {
  if (status === 0) return message('common.message.noConnection')
  // An error page or a record says less than the status does.
  return /^[^<{]/.test(responseText) ? responseText : statusText
}

/** A box of our own: a browser drops its alerts in the frame of another site. */
export function ajaxErrorHandler(failure: RequestFailure): void {
  dialogHelper.showMessage(`*${message('vehicleRepair.message.backendError')}${reasonOf(failure)}`, 'common.lbl.error')
}

let lastRequest: Promise<unknown> = Promise.resolve()

/**
 * Requests take turns, so that no older result can arrive after a newer one; the fields are read when the turn has come. Gives null
 * after a failure, of which the user has been told.
 */
export function ask<Reply>(action: string, fields: () => RequestData = () => ({})): Promise<Reply | null> {
  async function send(): Promise<Reply | null> {
    const removeOldFailure = noticeRemover()
    try {
      const reply = await postAction<Reply>({ componentName, action, ...fields() })
      removeOldFailure()
      return reply
    } catch (error) {
      if (!(error instanceof RequestFailure)) throw error
      ajaxErrorHandler(error)
      return null
    }
  }
  const request = lastRequest.then(send, send)
  lastRequest = request
  return request
}
