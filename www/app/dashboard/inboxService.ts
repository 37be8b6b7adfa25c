import type { Parameters, ServerRequests } from '../shell/serverRequests.ts'
import type { Option, StatusEnvelope } from '../shell/types.ts'
import { objectAnswer } from './objectAnswer.ts'

/** An order that waits to become a case; further members are the columns that were asked for. */
export interface InboxEntry {
  id: string
  order_state?: string
  provider?: string
  [column: string]: unknown
}
type InboxAnswer = StatusEnvelope<{ inboxEntries?: InboxEntry[]; devkmodule_enabled?: boolean }>
/** Why an order is declined; some companies must name a reason of the provider's list. */
export interface Refusal {
  comment: string
  reason_code?: string
  reason_value?: string
}
interface ReasonParameters {
  provider_id: string
  locale: string
}

/** The provider whose reasons the dialogs offer. */
export const reasonsProvider = 'nvubiduf4A'

/** Requests about the orders that reach the company through the order network. */
export class InboxService {
  readonly #server: Pick<ServerRequests, 'get' | 'post' | 'delete'>

  constructor(server: Pick<ServerRequests, 'get' | 'post' | 'delete'>) {
    this.#server = server
  }

  getTableMetaData(): Promise<object> {
    return this.#server.get('inbox.tableMeta')
  }

  getTableData(parameters: Parameters): Promise<InboxAnswer> {
    return this.#server.get('inbox.tableData', parameters)
  }

  getEntryData({ id }: { id: string }): Promise<StatusEnvelope<InboxEntry>> {
    return this.#server.get('inbox.tableEntry', { id })
  }

  /** Starts to make a case of the order; the push event "inboxEntryAccepted" tells the end. */
  postEntryData({ id }: { id: string }): Promise<object> {
    return this.#server.post('inbox.entryImport', { id })
  }

  deleteEntry({ id }: { id: string }): Promise<object> {
    return this.#server.delete('inbox.tableEntry', { id })
  }

  rejectEntry(orderId: string, data: Refusal): Promise<object> {
    return this.#server.post('inbox.tableEntryReject', { id: orderId }, data)
  }

  getDeclineReasons(parameters: ReasonParameters & { receipt_type: string }): Promise<{ data: Option[] }> {
    return this.#server.get('inbox.declineReasons', { ...parameters })
  }

  getDelayReasons(parameters: ReasonParameters): Promise<{ data: Option[] }> {
    return this.#server.get('inbox.receiptReasons', { receipt_type: 'delay', ...parameters })
  }
}

export type InboxTable = Omit<InboxService, 'getDelayReasons'>

/** The same requests for the inbox itself: only a record counts as an answer. */
export const createInboxTable = (service: InboxTable): InboxTable => ({
  getTableMetaData: () => objectAnswer(service.getTableMetaData()),
  getTableData: (parameters) => objectAnswer(service.getTableData(parameters)),
  getEntryData: (parameters) => objectAnswer(service.getEntryData(parameters)),
  postEntryData: (parameters) => objectAnswer(service.postEntryData(parameters)),
  deleteEntry: (parameters) => objectAnswer(service.deleteEntry(parameters)),
  rejectEntry: (orderId, data) => objectAnswer(service.rejectEntry(orderId, data)),
  getDeclineReasons: (parameters) => objectAnswer(service.getDeclineReasons(parameters)),
})
