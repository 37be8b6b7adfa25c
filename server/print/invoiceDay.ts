import { formatted } from '../calculation/reportTables.ts'
import { localDay } from '../localTime.ts'
import type { PrintJob } from './printProduct.ts'

interface PrintedInvoice {
  /** Of the last print. */
  gross: number
  /** When it was printed first. */
  printed: number
}

type Invoiced = Pick<PrintJob, 'store' | 'contract' | 'costs'>

const invoicesIn = ({ store }: Invoiced) => store.collection<PrintedInvoice>('printedInvoice')

/** A company gives each number once. Its calculation may have been deleted and made anew. */
const idOf = ({ contract: { clientId, order } }: Invoiced): string | undefined =>
  order?.invoiceNumber && `${clientId} ${order.invoiceNumber}`

/** A number keeps the day on which it was printed first: two invoices of one number must not have two dates. */
export function invoiceDayOf(job: Invoiced): string {
  const id = idOf(job)
  if (!id) return localDay(Date.now())
  const { printed = Date.now() } = invoicesIn(job).get(id) ?? {}
  invoicesIn(job).set(id, { gross: job.costs.gross, printed })
  return localDay(printed)
}

/** What the print dialogs say. Who has only looked at the invoice weeks before he sends it must know which date it bears. */
export function invoiceNotesOf({ result, language, ...asked }: Invoiced & Pick<PrintJob, 'result' | 'language'>) {
  const { gross, currency } = result?.costs ?? asked.costs
  const id = idOf(asked)
  const earlier = id ? invoicesIn(asked).get(id) : undefined
  const day = earlier && localDay(earlier.printed)
  return {
    lacksInvoiceNumber: !id,
    // Of two that are sent under one number, the tax is owed for both.
    otherInvoiceOfNumber:
      earlier && earlier.gross !== gross ? `${formatted(earlier.gross, language, currency)} ${currency}` : undefined,
    invoiceDated: day === localDay(Date.now()) ? undefined : day,
  }
}
