import { formatted } from '../calculation/reportTables.ts'
import { localDay } from '../localTime.ts'
import type { PrintJob } from './printProduct.ts'

interface PrintedInvoice {
  gross: number
  printed: number
}

type Invoiced = Pick<PrintJob, 'store' | 'contract' | 'costs'>

const invoicesIn = ({ store }: Invoiced) => store.collection<PrintedInvoice>('printedInvoice')

/** A company gives each number once. Its calculation may have been deleted and made anew. */
const idOf = ({ contract: { clientId, order } }: Invoiced): string | undefined =>
  order?.invoiceNumber && `${clientId} ${order.invoiceNumber}`

function lastOfNumber(job: Invoiced): PrintedInvoice | undefined {
  const id = idOf(job)
  return id ? invoicesIn(job).get(id) : undefined
}

/** When it was printed first. One with another amount or number is a new one. */
function firstPrintOf(job: Invoiced): number | undefined {
  const earlier = lastOfNumber(job)
  return earlier?.gross === job.costs.gross ? earlier.printed : undefined
}

/** Of two that were sent under one number, the tax is owed for both. */
function otherOfNumber(job: Invoiced & Pick<PrintJob, 'language'>): string | undefined {
  const earlier = lastOfNumber(job)
  const { currency, gross } = job.costs
  return earlier && earlier.gross !== gross
    ? `${formatted(earlier.gross, job.language, currency)} ${currency}`
    : undefined
}

/** The day on which it is printed first. Printed again it is the same invoice, and two of one number must not have two dates. */
export function invoiceDayOf(job: Invoiced): string {
  const id = idOf(job)
  const earlier = firstPrintOf(job)
  const printed = earlier ?? Date.now()
  if (id && !earlier) invoicesIn(job).set(id, { gross: job.costs.gross, printed })
  return localDay(printed)
}

/** What the print dialogs say. Who has only looked at the invoice weeks before he sends it must know which date it bears. */
export function invoiceNotesOf(asked: Invoiced & Pick<PrintJob, 'result' | 'language'>) {
  const job = { ...asked, costs: asked.result?.costs ?? asked.costs }
  const earlier = firstPrintOf(job)
  const day = earlier === undefined ? undefined : localDay(earlier)
  return {
    lacksInvoiceNumber: !idOf(job),
    otherInvoiceOfNumber: otherOfNumber(job),
    invoiceDated: day === localDay(Date.now()) ? undefined : day,
  }
}
