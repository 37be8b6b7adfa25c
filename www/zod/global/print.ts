/*
 * Takes a print from the user's request to the finished document. `print` covers the page and
 * starts `runPrint`, which asks the server what the print act would produce and ends early when
 * that is nothing, a failure or a cancelled choice. Otherwise `deliverReport` opens or downloads
 * the result. The server keeps the state between these requests: `cid`, `printActName` and the
 * random `r` go along with the choices as well as with the final print request.
 */
import { download, openDocument } from './download.ts'
// The print manager may be shown in the window of a page that never prints itself.
import './printManager.css'
import { reportFailure } from './reportFailure.ts'
import { encodeForm, reportedFailure, type RequestData } from './requests.ts'

export interface PagePrinting {
  /** Makes the document of a print act. Without `products` the user chooses, where the act has more than one. */
  print(
    printActName: string,
    products?: readonly (string | number)[] | null,
    exportFormat?: string | null,
    uiPrintParams?: Record<string, unknown> | null,
    dlgPrintManagerPath?: string,
  ): void
  /** A print has ended, with a document or without. */
  downloadCallback(): void
}

export interface ReportInformation {
  cid: string
  filename?: string
  printProductsJsonString?: string
}

const componentName = 'printSrv.PrintService'
const dispatcherAddress = (name: string): string => `${zavInstance.serverBasePath}dispatcher--/${name}`
/**
 * The name is encoded so that it stays one part of the path: `a b.pdf` becomes `_a%20b.pdf`. The
 * ending survives, and `deliverReport` decides by it.
 */
export const reportAddress = ({ filename }: ReportInformation): string =>
  dispatcherAddress(filename ? `_${encodeURIComponent(filename)}` : 'printReport')
export const randomNumber = (): number => Math.floor(Math.random() * 10_000)

export const askPrintService = <Reply>(action: string, fields: RequestData): Promise<Reply> =>
  zavInstance.ajaxCall<Reply>({ componentName, action, ...fields }, { url: dispatcherAddress('printReport') })

/** Shows what the server has to remark, then hands the document over: a PDF in a new window, anything else as a file. */
export async function deliverReport(address: string, query: RequestData, open = openDocument): Promise<void> {
  const feedback = await askPrintService<{ messages?: string | string[] }[] | null>('printFeedback', {
    r: randomNumber(),
  })
  // The messages may be missing, one text or a list; `flat` turns each into a plain list, so no
  // feedback gives an empty one.
  const messages = [feedback?.[0]?.messages ?? []].flat()
  if (messages.length > 0) zavInstance.showExceptions(messages)
  if (address.endsWith('.pdf')) open(address, encodeForm({ ...query, inline: true }))
  else await download(address, query, 'GET')
}

/** False when the user cancels. */
async function letChoose(print: RequestData & { printActName: string }, dlgPrintManagerPath: string): Promise<boolean> {
  const { printActName, r } = print
  // The server renders the dialog while its code loads, and that code loads only once a choice is
  // needed.
  const [html, { showPrintManager }] = await Promise.all([
    askPrintService<string>('renderDlgPrintManager', { printActName, r, dlgPrintManagerPath }),
    import('./printManager.ts'),
  ])
  const choices = await showPrintManager(printActName, html)
  if (!choices) return false
  const fields = encodeForm({ cid: zavInstance.cid, componentName, action: 'dlgPrintManagerSubmit', ...print })
  // The choices are appended as text because they may repeat a name such as `selectedPP`, which
  // `encodeForm` would write as `selectedPP[]`. They reach the server only here; the print request
  // that follows doesn't carry them.
  await zavInstance.ajaxCall(`${fields}&${choices}`, { type: 'POST', dataType: 'text' })
  return true
}

async function runPrint(
  ...[printActName, products, exportFormat, parameters, managerPath = '']: Parameters<PagePrinting['print']>
): Promise<void> {
  // A missing or empty value adds no field at all. Products 3 and 7 are sent as `3_7`.
  const print = {
    ...(products?.length && { printProductLnrArr: products.join('_') }),
    ...(exportFormat && { exportFormatSelect: exportFormat }),
    printActName,
    r: randomNumber(),
  }
  const withParameters = { ...print, uiPrintParams: JSON.stringify(parameters ?? {}) }
  const report = await askPrintService<ReportInformation | '' | null>('collectReportInformation', withParameters)
  if (!report) return
  const failure = reportedFailure(report)
  if (failure) return zavInstance.showExceptions(failure.text, failure.title)
  // Has to be set before `letChoose`, which sends `zavInstance.cid` with the choices.
  zavInstance.cid = report.cid
  const query = { nested: true, cid: report.cid, componentName, action: 'print', ...print }
  // Products that the caller named need no dialog. This address doesn't end in `.pdf`, so the
  // document arrives as a download.
  if (products?.length) return deliverReport(dispatcherAddress('printReport'), query)

  // No product gives a notice, one is printed straight away, and two or more open the dialog.
  const count = (JSON.parse(report.printProductsJsonString || '[]') as unknown[]).length
  if (count === 0) return zavInstance.showInfo('printSrv.lbl.nothingToPrint')
  if (count > 1 && !(await letChoose(withParameters, managerPath))) return
  return deliverReport(reportAddress(report), query)
}

export const printing: PagePrinting = {
  print(...request) {
    zavInstance.initAjax()
    zavInstance.ajaxStart(true)
    // `finally` stands after `catch`, so the print also ends, and the page is uncovered, after a
    // cancel or a failure.
    runPrint(...request)
      .catch(reportFailure)
      .finally(() => zavInstance.downloadCallback())
  },

  downloadCallback: () => zavInstance.ajaxStop(),
}
