/*
 * Wraps the record of one market, answers questions about its request and builds its documents
 * from the addresses held there. An edit enters through the inherited `patchProperties`, which
 * builds its operations with `operationFor`, hands them to `send` and merges the accepted answer
 * into the same `data`, so the getters then read the new values. Which states allow a request, and
 * which count as requested, is decided by `canAsk` and `isRequestedIn`. The document getters
 * differ only in the member names they pass to `documentsIn`.
 */
import type { PatchOperation } from '../../shell/types.ts'
import { canAsk, isRequestedIn, type RequestStatus, type ShortKey } from '../marketsFormula.ts'
import type { DocumentMember, MarketRecord } from '../records.ts'
import type { SalvageService } from '../salvageService.ts'
import { PatchedEntity } from './patchedEntity.ts'
import { SalvageMarketDocument } from './salvageMarketDocument.ts'

/**
 * The order of these names is the order in which the documents are returned.
 */
const bidsDocuments: DocumentMember[] = [
  'bids_protocol',
  'bids_protocol_regional',
  'document_customer',
  'document_customer_regional',
]
const documents: DocumentMember[] = ['send_protocol', ...bidsDocuments]

/** An exchange, or the regional buyers, and how the request to it stands. Its edits never remove: an emptied value is sent as it is. */
export class SalvageMarket extends PatchedEntity<MarketRecord> {
  readonly caseId: string | false

  constructor(service: SalvageService, record: MarketRecord, caseId?: string) {
    super(service, record)
    // A missing or empty id is held as `false`, and `send` passes it on as an empty string.
    this.caseId = caseId || false
  }

  send(operations: PatchOperation[]) {
    return this.service.updateSalvageMarket(this.caseId || '', this.data.id, operations)
  }

  /**
   * The base class would turn an empty string, null, undefined or NaN into a `remove`. Here
   * `patchProperty('message', '')` gives `{ op: 'replace', path: 'message', value: '' }`, so
   * `takeAnswer` finds nothing to remove before it merges.
   */
  override operationFor(path: string, value: unknown): PatchOperation {
    return { op: 'replace', path, value }
  }

  getShortId(): ShortKey {
    return this.data.id_short
  }

  getState(): RequestStatus {
    return this.data.state
  }

  hasState(state: RequestStatus): boolean {
    return this.data.state === state
  }

  isAvailable(): boolean {
    return this.data.available ?? false
  }

  isSelected(): boolean {
    return this.data.selected ?? false
  }

  isCancellationPossible(): boolean {
    return this.data.cancellation_possible ?? false
  }

  isGettingBidsPossible(): boolean {
    return this.data.getting_bids_possible ?? false
  }

  getValidUntil(): string | undefined {
    return this.data.valid_until
  }

  getMessage(): string | undefined {
    return this.data.message
  }

  hasMessage(): boolean {
    return Boolean(this.data.message)
  }

  getBidsCount(): number | undefined {
    return this.data.bids_count
  }

  getExternalId(): string | undefined {
    return this.data.id_external
  }

  /**
   * Only null and undefined count as missing; an empty string is an id here, whereas `hasMessage`
   * takes an empty message for none.
   */
  hasExternalId(): boolean {
    return (this.data.id_external ?? undefined) !== undefined
  }

  canPrepare(): boolean {
    return canAsk(this.data)
  }

  isRequested(): boolean {
    return isRequestedIn(this.data.state)
  }

  isRequestSend(): boolean {
    return this.isSelected() && this.hasState('READY')
  }

  /**
   * The two failures differ in what may follow: after `ERROR_TRANSFERRING` the market can be asked
   * again, while `ERROR_TRANSFERRING_BIDS` still counts as requested.
   */
  hasError(): boolean {
    return this.hasState('ERROR_TRANSFERRING_BIDS') || this.hasState('ERROR_TRANSFERRING')
  }

  hasSendProtocol(): boolean {
    return this.hasProperty('send_protocol')
  }

  hasBidsProtocol(): boolean {
    return this.hasProperty('bids_protocol')
  }

  hasRegionalBidsProtocol(): boolean {
    return this.hasProperty('bids_protocol_regional')
  }

  hasCustomerDocument(): boolean {
    return this.hasProperty('document_customer')
  }

  hasRegionalCustomerDocument(): boolean {
    return this.hasProperty('document_customer_regional')
  }

  hasAnyDocument(): boolean {
    return documents.some((member) => this.hasProperty(member))
  }

  getDocuments(): SalvageMarketDocument[] {
    return this.documentsIn(documents)
  }

  /**
   * The data sheet appears only here. A market that holds nothing else has `hasAnyDocument()`
   * false, yet returns one document from this method.
   */
  getProtocolDocuments(): SalvageMarketDocument[] {
    return this.documentsIn(['send_protocol', 'datasheet'])
  }

  getBidsDocuments(): SalvageMarketDocument[] {
    return this.documentsIn(bidsDocuments)
  }

  documentsIn(members: DocumentMember[]): SalvageMarketDocument[] {
    // A member without an address yields an empty array, which `flatMap` drops. With short key
    // `wv`, an address in `bids_protocol` gives the id `wv_bids_protocol`.
    return members.flatMap((member) => {
      const address = this.data[member]
      return address ? new SalvageMarketDocument(this.service, `${this.getShortId()}_${member}`, address) : []
    })
  }
}
