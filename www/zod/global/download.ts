/** How a file of the server gets to the user. */
import { markup } from './markup.ts'
import { encodeForm, withQuery, type RequestData } from './requests.ts'
import { message } from './zavInstance.ts'

/** The browser has begun to save the file by then. */
const keptFor = 60_000

export function saveFile(file: File): void {
  const href = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href, download: file.name }).click()
  setTimeout(() => URL.revokeObjectURL(href), keptFor)
}

/** Saves the answer as a file. It is fetched first, so that a refusal is shown like that of any request; gives whether it came. */
export async function download(url: string, data?: RequestData | string | null, method = 'POST'): Promise<boolean> {
  if (!url || !data) return false
  const query = typeof data === 'string' ? data : encodeForm(data)
  const file = await zavInstance.ajaxCall<File>(query, { url, method, dataType: 'file' }).catch(() => undefined)
  if (!file) return false
  saveFile(file)
  return true
}

/** A browser may refuse a window that opens long after the click; then the user gets a link. */
export function openDocument(url: string, query: string): void {
  const address = withQuery(zavInstance.encodeJSessionId(url), query)
  const opened = window.open(address, '_blank')
  if (opened) {
    opened.opener = null
    return
  }
  offerDocument(address)
}

export function offerDocument(address: string): void {
  zavInstance.showInfo('printSrv.lbl.ready', true)
  zavInstance.formatErrorMessage(
    markup`<a href="${address}" target="_blank" rel="noopener">${message('printSrv.btn.open')}</a>`,
  )
}
