/*
 * Picks at most one note: a missing number outweighs a number that another invoice has, and that
 * outweighs an earlier date. With none of the three the note is the empty string.
 */
import { message } from '../../../global/zavInstance.ts'
import type { PrintData } from './records.ts'

type Noted = Pick<PrintData, 'lacksInvoiceNumber' | 'otherInvoiceOfNumber' | 'invoiceDated'>

/** What to know before an invoice is printed. */
export function invoiceNote({ lacksInvoiceNumber, otherInvoiceOfNumber, invoiceDated }: Noted): string {
  // A replacer function keeps "$&" or "$1" in the value as plain text.
  const filled = (key: string, value: string): string => message(key).replace('{0}', () => value)
  if (lacksInvoiceNumber) return message('vehicleRepair.message.invoiceNumberMissing')
  if (otherInvoiceOfNumber) return filled('vehicleRepair.message.invoiceNumberUsed', otherInvoiceOfNumber)
  return invoiceDated ? filled('vehicleRepair.message.invoiceDated', invoiceDated) : ''
}
