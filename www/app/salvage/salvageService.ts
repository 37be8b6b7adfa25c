/*
 * Wraps the server's salvage requests for one case and keeps them in order. A table maps each
 * method to an HTTP request, and the service wraps most of them as either reading or changing.
 * Changes are counted and take their turn by case; a read that finds the count moved while it was
 * under way is repeated, so callers don't get data from before their own change. Answers come in
 * an envelope with a result code, which accepted() opens for callers that want refusals thrown.
 */
import { requestOperations } from '../case/requestTable.ts'
import type { DataRecord } from '../entities/paths.ts'
import { resources } from '../shell/resources.ts'
import { FailedRequest, fillAddress, refusalIn, type ServerRequests } from '../shell/serverRequests.ts'
import { createTurns, readingTurns } from '../shell/turns.ts'
import type { Option, PatchOperation, ResultCodeEnvelope } from '../shell/types.ts'
import { notingUnstored } from '../shell/unstored.ts'
import {
  FLAGS,
  SALVAGE_MARKET_ID,
  SALVAGE_PROVIDER_KEY,
  SALVAGE_PROVIDER_KEY_LONG,
  SALVAGE_REQUEST_STATUS,
  type ShortKey,
} from './marketsFormula.ts'
import type { BidRecord, Cancellation, MarketRecord, RequestCheck, SalvageRecord } from './records.ts'

/**
 * A refusal can arrive in this form with HTTP status 200, so having an answer doesn't mean
 * success: check the result code, or pass it through accepted().
 */
export type SalvageAnswer<Content = undefined> = ResultCodeEnvelope & { content?: Content }
type Answering<Content = undefined> = Promise<SalvageAnswer<Content>>

/**
 * The order of the parameters matters: the table below names them by position.
 */
interface Requests {
  getSalvage(id: string): Answering<SalvageRecord>
  patch(id: string, operations: PatchOperation[]): Answering<Partial<SalvageRecord>>
  /** Sends nothing. The result code "ValidationSalvageFailed" says that the validity won't do. */
  getSalvageRequest(id: string): Answering<RequestCheck>
  /**
   * A GET in the table, yet it sets the sending going, so the service treats it as a change.
   */
  scheduleSalvageRequest(id: string): Answering
  /** Has the server fetch this market's bids; they are announced by a push. */
  getSalvageBidsByMarket(caseId: string, marketId: string): Answering
  getSalvageBids(caseId: string, retrieve: boolean, search?: string): Answering<BidRecord[]>
  updateSalvageBid(caseId: string, bidId: string, operations: PatchOperation[]): Answering<BidRecord>
  addSalvageBid(caseId: string, bidData: BidRecord): Answering<BidRecord>
  deleteSalvageBid(caseId: string, bidId: string): Answering
  salvageCancelMarket(caseId: string, salvageMarketId: string): Answering<Cancellation>
  /**
   * The null becomes the body of the POST; the service adds it, so its callers pass just the case
   * and the market.
   */
  salvageResetMarket(caseId: string, salvageMarketId: string, empty: null): Answering
  getSalvageBuyerGroups(caseId: string): Answering<Option[]>
  getSalvageMarkets(caseId: string): Answering<MarketRecord[]>
  getSalvageMarket(caseId: string, marketId: string): Answering<MarketRecord>
  updateSalvageMarket(caseId: string, marketId: string, operations: PatchOperation[]): Answering<Partial<MarketRecord>>
}

/**
 * "takes" gives each argument its place in the request, in the order of the method's parameters.
 * For patch(id, operations) the first fills "id" and the second "body". Several methods share one
 * resource and differ in the method or in what they take, so swapping two names here would send
 * values to the wrong place without a type error in the caller.
 */
const requestsTo = (server: ServerRequests) =>
  requestOperations<Requests>(server, {
    getSalvage: { method: 'GET', resource: 'caseSalvage', takes: ['id'] },
    patch: { method: 'PATCH', resource: 'caseSalvage', takes: ['id', 'body'] },
    getSalvageRequest: { method: 'GET', resource: 'caseSalvageRequest', takes: ['id'] },
    scheduleSalvageRequest: { method: 'GET', resource: 'caseSalvageSchedule', takes: ['id'] },
    getSalvageBidsByMarket: { method: 'GET', resource: 'caseSalvageBids', takes: ['id', 'bid'] },
    getSalvageBids: { method: 'GET', resource: 'caseSalvageBids', takes: ['id', 'retrieve', 'search'] },
    updateSalvageBid: { method: 'PATCH', resource: 'caseSalvageBids', takes: ['id', 'bid', 'body'] },
    addSalvageBid: { method: 'POST', resource: 'caseSalvageBids', takes: ['id', 'body'] },
    deleteSalvageBid: { method: 'DELETE', resource: 'caseSalvageBids', takes: ['id', 'bid'] },
    salvageCancelMarket: { method: 'GET', resource: 'caseSalvageCancelMarket', takes: ['id', 'salvageMarketId'] },
    salvageResetMarket: {
      method: 'POST',
      resource: 'caseSalvageResetMarket',
      takes: ['id', 'salvageMarketId', 'body'],
    },
    getSalvageBuyerGroups: { method: 'GET', resource: 'caseSalvageBuyerGroups', takes: ['id'] },
    getSalvageMarkets: { method: 'GET', resource: 'caseSalvageMarkets', takes: ['id'] },
    getSalvageMarket: { method: 'GET', resource: 'caseSalvageMarkets', takes: ['id', 'marketId'] },
    updateSalvageMarket: { method: 'PATCH', resource: 'caseSalvageMarkets', takes: ['id', 'marketId', 'body'] },
  })

/** The content of an answer; a refusal that came with status 200 is thrown like any other. */
export function accepted<Content>(answer: SalvageAnswer<Content> | undefined): Content | undefined {
  if (!answer) throw new FailedRequest(200, '')
  // Both parts must be good. "Busy" with responseStatus 200 is thrown, and so is "OK" with 503; an
  // "OK" without any responseStatus passes, as a missing one counts as 200.
  if (answer.resultCode !== 'OK' || (answer.responseStatus ?? 200) !== 200) throw refusalIn(answer)
  return answer.content
}

/**
 * Gives the short keys of the providers whose state says that fetching bids failed; without data
 * the list is empty.
 */
const lookupFailedBidsTransfers = (data: DataRecord | undefined): ShortKey[] =>
  Object.values(SALVAGE_PROVIDER_KEY).filter((key) => data?.[`${key}_state`] === 'ERROR_TRANSFERRING_BIDS')

/** Still begins with "[ws_domain]". */
const getDocumentPreviewUrl = (caseId: string, templateCategory: string, templateKey: string): string =>
  fillAddress(resources.caseSalvageDocumentPreview, { caseId, templateCategory, templateKey: `${templateKey}.pdf` })

/**
 * Made once for the module, so all services created here share the same turns.
 */
const inTurn = createTurns()

/** The requests about one case take turns: what is sent to a market holds all that was entered before. */
export function createSalvageService(server: ServerRequests, getFileUrl: (base: string, query: DataRecord) => string) {
  const requests = requestsTo(server)
  const inOrder = readingTurns(inTurn)
  // One count for all cases: a change to another case also makes a read start again, which costs a
  // request but never shows old data.
  let changes = 0

  const changing =
    <Rest extends unknown[], Answer>(request: (caseId: string, ...rest: Rest) => Promise<Answer>) =>
    (caseId: string, ...rest: Rest): Promise<Answer> => {
      // Counted when it is called, not when its turn comes, so a read under way already notices a
      // change that is still waiting.
      changes++
      return inOrder.change(caseId, () => request(caseId, ...rest))
    }

  /** An answer that has crossed a change would undo it on screen, and is asked for again. */
  const reading = <Rest extends unknown[], Answer>(request: (caseId: string, ...rest: Rest) => Promise<Answer>) =>
    async function read(caseId: string, ...rest: Rest): Promise<Answer> {
      // If the count is 3 here and a patch is called before the answer arrives, it is 4
      // afterwards; the answer is dropped and the read starts over with the same arguments. This
      // goes on until no change comes in between. A read that fails is not repeated, its error
      // goes to the caller.
      const before = changes
      const answer = await inOrder.read(caseId, () => request(caseId, ...rest))
      return changes === before ? answer : read(caseId, ...rest)
    }

  // A new request that alters anything on the server belongs in changing(), even if it is a GET.
  // Left outside, it would not be counted, and a read that crosses it could bring back old values.
  return {
    SALVAGE_PROVIDER_KEY,
    SALVAGE_PROVIDER_KEY_LONG,
    SALVAGE_REQUEST_STATUS,
    SALVAGE_MARKET_ID,
    FLAGS,

    getSalvage: reading(requests.getSalvage),
    patch: changing((caseId, operations: PatchOperation[]) =>
      notingUnstored(requests.patch(caseId, operations), operations),
    ),
    getSalvageRequest: reading(requests.getSalvageRequest),
    scheduleSalvageRequest: changing(requests.scheduleSalvageRequest),

    getSalvageBids: reading((caseId, update?: unknown, search?: string) =>
      requests.getSalvageBids(caseId, update === true, search),
    ),
    getSalvageBidsByMarket: changing(requests.getSalvageBidsByMarket),
    // Takes no turn and is not repeated, so suggestions don't wait for saves of the case.
    getSalvageBidsSuggestions: (parameters: { id: string; search: string }): Answering<string[]> =>
      server.get('caseSalvageBidsSuggestions', parameters),
    addSalvageBid: changing(requests.addSalvageBid),
    updateSalvageBid: changing(requests.updateSalvageBid),
    deleteSalvageBid: changing(requests.deleteSalvageBid),

    getSalvageMarkets: reading(requests.getSalvageMarkets),
    getSalvageMarket: reading(requests.getSalvageMarket),
    updateSalvageMarket: changing(requests.updateSalvageMarket),
    salvageCancelMarket: changing(requests.salvageCancelMarket),
    salvageResetMarket: changing((caseId, marketId: string) => requests.salvageResetMarket(caseId, marketId, null)),
    getSalvageBuyerGroups: requests.getSalvageBuyerGroups,

    getFileUrl,
    /** A document may lie at an outside exchange, which must not see the access token. */
    getDocumentUrl: (link: string): string => server.withToken(link),
    getDocumentPreviewUrl,
    lookupFailedBidsTransfers,
  }
}

/**
 * Derived from the function, so a method added above is in the type at once.
 */
export type SalvageService = ReturnType<typeof createSalvageService>
