import { message } from '../../../global/zavInstance.ts'
import type { PrintData } from './records.ts'

type Noted = Pick<PrintData, 'lacksInvoiceNumber' | 'invoiceDated'>

/** What to know before an invoice is printed. */
export function invoiceNote({ lacksInvoiceNumber, invoiceDated }: Noted): string {
  if (lacksInvoiceNumber) return message('vehicleRepair.message.invoiceNumberMissing')
  return invoiceDated ? message('vehicleRepair.message.invoiceDated').replace('{0}', () => invoiceDated) : ''
}
