/**
 * How the visual information asks the server. An answer is announced as an event; a failure is shown, and raises none. Each
 * operation tells in the end whether it has succeeded.
 */
import { dialogOf } from '../../../global/dialog.ts'
import type { DispatcherOptions } from '../../../global/dispatcher.ts'
import {
  encodeForm,
  reportedFailure,
  withQuery,
  type RequestData,
  type RequestFailure,
} from '../../../global/requests.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { message } from '../../../global/zavInstance.ts'
import { showAlert } from '../visualInformation/boxes.ts'
import { announce } from '../visualInformation/events.ts'
import type { BulgeParameters, ImageEntry, SaveReply, VisualInformationReply } from '../visualInformation/records.ts'
import { ZOD_HELPER } from './ajaxBridge.ts'
import { zodInstance } from './zodClass.ts'

/** Beside the success of a second try, "please try again" would ask for a third. */
let removeFailure: (() => void) | undefined

/** Nothing after a failure, also one that comes inside an answer. */
async function ask<Reply>(
  data: RequestData | string,
  options?: DispatcherOptions<Reply>,
): Promise<{ reply: Reply } | undefined> {
  // The reply is wrapped in an object because null is a valid reply: `{ reply: null }` still
  // counts as an answer, while undefined stands for a failed call.
  const answer = await zavInstance.ajaxCall<Reply>(data, { dataType: 'json', ...options }).then(
    (reply) => ({ reply }),
    () => undefined,
  )
  const failure = reportedFailure(answer?.reply)
  if (answer && !failure) {
    removeFailure?.()
    return answer
  }
  // Only a failure inside an answer is shown here; for a failed call that is left to the `fail`
  // option or to `ajaxCall`. The remover is taken after the notice is shown, and the next success
  // calls it.
  if (failure) zavInstance.showExceptions(failure.text, failure.title)
  removeFailure = noticeRemover()
  return undefined
}

/**
 * The body is the bare JSON list of images, so component, action and DVN travel in the address
 * instead.
 */
function save(images: readonly ImageEntry[], dvn: string) {
  const query = encodeForm({ componentName: ZOD_HELPER, action: 'saveVisualInformation', cid: zavInstance.cid, dvn })
  return ask<SaveReply | null>(JSON.stringify(images), {
    url: withQuery(`${zavInstance.serverBasePath}dispatcher--/call`, query),
    type: 'POST',
    contentType: 'application/json',
    // An aborted request shows no message.
    fail: (failure) => failure.statusText !== 'abort' && zavInstance.ajaxErrorCallback(failure),
  })
}

/**
 * Status 0 is shown as a missing connection. Otherwise the response's text is shown, unless it is
 * empty or starts with `<`, as an HTML error page does; then the status text takes its place.
 */
function alertFailure(failure: RequestFailure): void {
  failure.isShown = true
  const { status, statusText, responseText } = failure
  if (status === 0) showAlert(message('common.message.noConnection'))
  else showAlert(responseText.startsWith('<') ? statusText : responseText || statusText)
}

const askForDent = <Reply>(componentName: string, action: string) =>
  ask<Reply>({ componentName, action }, { fail: alertFailure })

export const visualInfoAjaxBridge = {
  // The default is read at each call, so it follows the current `dvnNo`. A null reply is
  // announced, too.
  async getVisualInfo(dvn = zodInstance.dvnNo): Promise<boolean> {
    const request = { componentName: ZOD_HELPER, action: 'getVisualInformation', dvn }
    const answer = await ask<VisualInformationReply | null>(request)
    if (answer) announce('onVisualInformationComplete', { result: answer.reply, dvn })
    return answer !== undefined
  },

  async saveVisualInformation(images: readonly ImageEntry[], dvn = zodInstance.dvnNo): Promise<boolean> {
    const answer = await save(images, dvn)
    if (answer) announce('onSaveComplete', answer.reply)
    return answer !== undefined
  },

  // Two requests in a row: the images are saved first, and only then are the bulge parameters
  // asked for. False can therefore also mean that the images are saved but the parameters failed.
  // `onSaveComplete` is not announced on this path.
  async saveVisualInfoOnDentDataUpdate(images: readonly ImageEntry[], dvn = zodInstance.dvnNo): Promise<boolean> {
    // Looked up before the save is awaited, so what is closed later is the dialog that was there
    // at the start. If the save fails, it stays open with its content.
    const content = document.getElementById('visualInformation_softEdge_dialog')
    if (!(await save(images, dvn))) return false
    if (content) dialogOf(content)?.close()
    content?.remove()
    const answer = await askForDent<BulgeParameters>(
      'zaziduvarureriv.graphicalPartSelectionPage',
      'getCalculationBulgeParameter',
    )
    // The DVN is not part of this event, unlike in `onVisualInformationComplete`.
    if (answer) announce('bulgeParameterdone', answer.reply)
    return answer !== undefined
  },

  async putDentDataFromSoftEdgeToClient(): Promise<boolean> {
    const answer = await askForDent('vehicleRepair.calculationResultPage', 'putDentDataFromSoftEdgeToClient')
    if (answer) announce('putDentDataOnClientComplete', answer.reply)
    return answer !== undefined
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.model.visualInfoAjaxBridge': typeof visualInfoAjaxBridge
  }
}
