import { localDay } from '../localTime.ts'
import type { PrintJob } from './printProduct.ts'

interface PrintedInvoice {
  number: string
  gross: number
  printed: number
}

type Invoiced = Pick<PrintJob, 'store' | 'contract' | 'costs'>

const invoicesIn = ({ store }: Pick<Invoiced, 'store'>) => store.collection<PrintedInvoice>('printedInvoice')

/** When it was printed first. One with another amount or number is a new one. */
function firstPrintOf(job: Invoiced): number | undefined {
  const earlier = invoicesIn(job).get(job.contract.id)
  const isSame = earlier?.number === job.contract.order?.invoiceNumber && earlier?.gross === job.costs.gross
  return isSame ? earlier?.printed : undefined
}

/** The day on which it is printed first. Printed again it is the same invoice, and two of one number must not have two dates. */
export function invoiceDayOf(job: Invoiced): string {
  const { contract, costs } = job
  const number = contract.order?.invoiceNumber
  const earlier = firstPrintOf(job)
  const printed = earlier ?? Date.now()
  if (number && !earlier) invoicesIn(job).set(contract.id, { number, gross: costs.gross, printed })
  return localDay(printed)
}

/** What the print dialogs say. Who has only looked at the invoice weeks before he sends it must know which date it bears. */
export function invoiceNotesOf(job: Invoiced & Pick<PrintJob, 'result'>) {
  const earlier = firstPrintOf({ ...job, costs: job.result?.costs ?? job.costs })
  const day = earlier === undefined ? undefined : localDay(earlier)
  return {
    lacksInvoiceNumber: !job.contract.order?.invoiceNumber,
    invoiceDated: day === localDay(Date.now()) ? undefined : day,
  }
}
