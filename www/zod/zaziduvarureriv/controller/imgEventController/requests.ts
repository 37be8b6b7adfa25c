/** How the image management talks to the server. */
import { signInLink } from '../../../global/dispatcher.ts'
import { floatingHost } from '../../../global/floating.ts'
import { createElement, markup } from '../../../global/markup.ts'
import {
  encodeForm,
  reportedFailure,
  RequestFailure,
  send,
  withQuery,
  type RequestData,
  type RequestOptions,
} from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import { imageData, type ImageGroup } from '../../model/imageData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'

export type ImageRecord = Partial<typeof imageData>
type UploadReply = Pick<
  ImageRecord,
  'thumbnails' | 'currentImgId' | 'currentImage' | 'currentOptions' | 'currentImgGroups'
> & { messages?: string[] }

const componentName = 'images.RemoteHelper'
const uploadTimeout = 5 * 60_000

function unlessRefused<Reply>(reply: Reply): Reply {
  const reported = reportedFailure(reply)
  if (reported) throw new RequestFailure(200, 'OK', reported.text)
  return reply
}

/** The caller tells of a failure: the page's own report would only say the same again. */
export async function askImages<Reply = ImageRecord>(fields: RequestData, options?: RequestOptions): Promise<Reply> {
  return unlessRefused(
    (await zavInstance.ajaxCall({ componentName, ...fields }, { global: false, fail() {}, ...options })) as Reply,
  )
}

/** The dispatcher reads no fields from a multipart body, so they stand in the address. */
export async function sendFiles(files: readonly File[]): Promise<UploadReply> {
  const body = new FormData()
  body.append('fileCount', String(files.length))
  for (const file of files) body.append(file.name, file)
  const url = withQuery(
    zavInstance.encodeJSessionId(`${zavInstance.serverBasePath}dispatcher--/fileUpload`),
    encodeForm({ cid: zavInstance.cid, mode: 'submit', componentName, action: 'addImage' }),
  )
  const signal = AbortSignal.timeout(uploadTimeout)
  const reply = await send<UploadReply>({ url, type: 'POST', files: body, dataType: 'json', global: false, signal })
  zavInstance.sessionTimeoutInit()
  return unlessRefused(reply)
}

/** What the server has said against a request, if anything that a user can read. */
function reasonOf(failure: unknown): string {
  if (!(failure instanceof RequestFailure) || failure.status === 0) return message('common.message.noConnection')
  return /^[<{]|^$/.test(failure.responseText) ? failure.statusText : failure.responseText
}

/** The text of the key gets the reason. */
export function tellFailure(key: string, failure: unknown): void {
  console.warn(failure)
  dialogHelper.showMessage(key, 'vehicleRepair.message.errorTitle', [reasonOf(failure)])
  if (failure instanceof RequestFailure && failure.status === 401)
    floatingHost()
      .querySelector('.zidAdMsgDlg')
      ?.append(createElement(markup`<p>${signInLink()}</p>`))
}

export const tellLoadFailure = (failure: unknown): void => tellFailure('imageeditor.load.error', failure)

export function countImages(): void {
  imageData.groupImageCount[imageData.currentGroup ?? ''] = Object.keys(imageData.thumbnails).length
}

/**
 * From a request that changes the server's group or its list until the answer is taken. If that never happens, the server may
 * have other images than the bean, or put an upload into another group than the one that is shown.
 */
export const doubt = { aboutGroup: false }

export function askGroup(
  group: ImageGroup | number,
  fields?: RequestData,
  options?: RequestOptions,
): Promise<ImageRecord> {
  doubt.aboutGroup = true
  return askImages({ action: 'getImageDataByGroup', group, ...fields }, options)
}

export function takeGroup(record: ImageRecord): void {
  doubt.aboutGroup = false
  imageData.initializeData(record)
  countImages()
}
