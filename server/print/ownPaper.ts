/*
 * Makes the header and footer of a PDF from the settings of the company to which the contract
 * belongs; each has a markup, height and indent of its own, and the header is finished before the
 * footer begins.
 */
import { customerSettingsOf } from '../customerSettings.ts'
import type { PdfDocument } from '../pdf/document.ts'
import { withPictures } from '../pdf/sheetTexts.ts'
import type { PrintJob } from './printProduct.ts'

/** What a company has on each of its sheets. */
export async function ownPaper({
  store,
  contract,
}: Pick<PrintJob, 'store' | 'contract'>): Promise<Pick<PdfDocument, 'header' | 'footer'>> {
  const own = customerSettingsOf(store, contract.clientId)
  return {
    header: await withPictures({ markup: own.printHeader, height: own.headerHeight, indent: own.headerIndent }),
    footer: await withPictures({ markup: own.printFooter, height: own.footerHeight, indent: own.footerIndent }),
  }
}
