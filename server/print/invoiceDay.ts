import { localDay } from '../localTime.ts'
import type { PrintJob } from './printProduct.ts'

interface PrintedInvoice {
  number: string
  gross: number
  printed: number
}

/**
 * The day on which it is printed first. Printed again it is the same invoice, and two of one number must not have two dates. One with another
 * amount is a new one.
 */
export function invoiceDayOf({ store, contract, costs: { gross } }: Pick<PrintJob, 'store' | 'contract' | 'costs'>) {
  const invoices = store.collection<PrintedInvoice>('printedInvoice')
  const number = contract.order?.invoiceNumber
  const earlier = invoices.get(contract.id)
  if (earlier?.number === number && earlier?.gross === gross) return localDay(earlier.printed)
  const printed = Date.now()
  if (number) invoices.set(contract.id, { number, gross, printed })
  return localDay(printed)
}
