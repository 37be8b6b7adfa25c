/*
 * Prints stored reports in two stages: it asks the server what there is to print, then has the
 * document delivered into a window that was opened beforehand. A reported failure or an answer
 * without exactly one print product ends in a message instead. Whatever happens, a window that got
 * no document is closed at the end.
 */
import { offerDocument } from '../../global/download.ts'
import {
  askPrintService,
  deliverReport,
  randomNumber,
  reportAddress,
  type ReportInformation,
} from '../../global/print.ts'
import { reportedFailure, withQuery } from '../../global/requests.ts'

async function deliver(printActNames: string[], open: (address: string) => void): Promise<void> {
  // The same number goes into both requests.
  const r = randomNumber()
  const fields = { printActName: printActNames[0], r }
  const report = await askPrintService<ReportInformation | '' | null>('collectReportInformation', fields)
  const failure = reportedFailure(report)
  if (failure) return zavInstance.showExceptions(failure.text, failure.title)
  if (report) zavInstance.cid = report.cid
  // A missing answer or an empty product list is read as "[]", which has length 0 and so leads to
  // the message below.
  const products: unknown = JSON.parse((report && report.printProductsJsonString) || '[]')
  if (!report || !Array.isArray(products) || products.length !== 1)
    return zavInstance.showInfo('printSrv.lbl.nothingToPrint')
  const query = {
    nested: true,
    cid: report.cid,
    componentName: 'printSrv.PrintService',
    action: 'printWithAttachments',
    printActNames: printActNames.join(','),
    r,
  }
  await deliverReport(reportAddress(report), query, (address, fields) => open(withQuery(address, fields)))
}

/** Prints what was stored last. The window opens at the click: after two answers the browser would block it. */
export async function print(printActNames: string[]): Promise<void> {
  let waiting = window.open('', '_blank')
  if (waiting) waiting.opener = null
  zavInstance.initAjax()
  zavInstance.ajaxStart(true)
  try {
    await deliver(printActNames, (address) => {
      // The window is null if the browser blocked it, and the user may have closed it meanwhile.
      // The document is then offered another way. Otherwise the variable is cleared after use, so
      // that the finally block doesn't close the window that now shows the document.
      if (!waiting || waiting.closed) return offerDocument(address)
      waiting.location.replace(new URL(address, location.href))
      waiting = null
    })
  } finally {
    waiting?.close()
    zavInstance.downloadCallback()
  }
}

export const doPrintDW = (): Promise<void> => print(['DecisionWizardPrintAct', 'DecisionWizardAttachmentPrintAct'])
