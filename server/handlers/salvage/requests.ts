/*
 * Checks, schedules, cancels and resets a case's requests for salvage bids, and hands out the PDFs
 * that belong to them. Scheduling runs the same check as the preview, then marks each chosen
 * market as SCHEDULED. Whatever alters the case goes through `changeSalvage`, which tests the lock
 * and stores the record after the change. Only then may `goOnWithRequests` be called, since it
 * reads the case again and derives the next step from the stored state.
 */
import { writtenIn } from '../../language.ts'
import dayjs from 'dayjs'
import { marketIds, shortKeyOf } from '../../../www/app/salvage/marketsFormula.ts'
import { FileAnswer, languageOf, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import { pdfAnswer } from '../../pdf/document.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf } from '../cases/access.ts'
import { templateOf } from '../distribution/templates.ts'
import { checkRequest, validUntilOf } from './offer.ts'
import { bidsDocument, letterDocument } from './papers.ts'
import { goOnWithRequests } from './running.ts'
import { held, hold, storedBids, vehicleToOffer } from '../../results/bids.ts'
import { changeSalvage, chosenMarkets, isCancellable, marketIdIn, refused, stateOf } from './salvage.ts'

/**
 * `check` passes the record it was given, so that within `changeSalvage` everything works on the
 * same object. The document handlers leave it out and get the case that the address names.
 */
const about = (call: Call, record = caseOf(call)) => ({
  world: call.world,
  record,
  language: writtenIn(languageOf(call)),
})
const noDocument = (): Refusal => new Refusal(404, { resultCode: 'DocumentNotAvailable' })

function check(call: Call, record: CaseRecord) {
  // A selected market that can't be asked at present isn't among the chosen ones, so this also
  // refuses when the only selected market is already busy.
  if (chosenMarkets(record).length === 0)
    throw refused(
      call,
      'Choose a market that has not been asked yet.',
      'Wählen Sie eine Börse, die noch nicht angefragt ist.',
    )
  const answer = ok({ content: checkRequest(about(call, record)) })
  const until = validUntilOf(record)
  // An end that has passed changes the result code but keeps the content; an end equal to now
  // counts as passed. A missing end is no matter for this line, as the content already lists it as
  // `missing.salvage.valid_until`.
  return until && !dayjs().isBefore(until) ? { ...answer, resultCode: 'ValidationSalvageFailed' } : answer
}

function schedule(call: Call, record: CaseRecord) {
  // A browser may repeat this request by itself.
  if (chosenMarkets(record).length === 0 && marketIds.some((id) => stateOf(record, id) === 'SCHEDULED')) return ok({})
  const answer = check(call, record)
  // Missing details throw, so nothing is stored. An end in the past returns the answer instead,
  // and no market is scheduled either.
  if (Object.values(answer.content).some(({ error }) => error))
    throw refused(call, 'The request is not complete.', 'Die Anfrage ist nicht vollständig.')
  if (answer.resultCode !== 'OK') return answer
  // The list is made once, before the loop, so the new states don't disturb it.
  for (const id of chosenMarkets(record)) {
    const valid_until = validUntilOf(record)
    // Order counts: `untouched` first wipes what an earlier request left, then the new values go
    // on top. After them, it would clear `valid_until` again.
    hold(record, id, { ...untouched, ...vehicleToOffer(record), state: 'SCHEDULED', available: true, valid_until })
  }
  return answer
}

/**
 * `protocol_id` and `has_failed_once` are left out on purpose of use: `transfer` stores the new
 * proof under the old id, and `bid` fails only once in each case.
 */
const untouched = {
  sent: false,
  received: false,
  error: false,
  error_message: null,
  id_external: null,
  valid_until: null,
}

/** The bids that have come stay, and say so. The market is no longer chosen, so that the next request doesn't go there unasked. */
function cancel(call: Call, record: CaseRecord) {
  const id = marketIdIn(call.parameters.salvageMarketId)
  if (isCancellable(record, id)) {
    // `received` must be false again, or `takeBids` would add no bids after a new request.
    hold(record, id, { state: 'CANCELLED', selected: false, sent: false, received: false, valid_until: null })
    for (const bid of storedBids(record)) if (bid.provider === id) bid.withdrawn = true
  }
  // A browser may repeat this request by itself, and must get the same answer.
  return ok({ content: { [`${shortKeyOf[id]}_cancellation_success`]: stateOf(record, id) === 'CANCELLED' } })
}

function reset(call: Call, record: CaseRecord) {
  const id = marketIdIn(call.parameters.salvageMarketId)
  // The prefix covers both failures, that of sending and that of fetching bids.
  if (!stateOf(record, id).startsWith('ERROR_'))
    throw refused(call, 'Only a failed request can be reset.', 'Nur eine gescheiterte Anfrage lässt sich zurücksetzen.')
  hold(record, id, { ...untouched, state: 'INITIAL' })
  return ok({})
}

function getMarketDocument(call: Call) {
  const { marketId, filename = '' } = call.parameters
  const id = marketIdIn(marketId)
  // `marketOf` links to two names, `bids_protocol` and `bids_protocol_regional`; the prefix
  // accepts both.
  if (filename.startsWith('bids_protocol')) return pdfAnswer(bidsDocument(about(call), id))
  const sent = filename === 'send_protocol.pdf' && call.world.store.getFile(held(caseOf(call), id, 'protocol_id') ?? '')
  if (!sent) throw noDocument()
  return new FileAnswer(sent.bytes, sent.type)
}

async function previewLetter(call: Call) {
  // The address ends in `.pdf`, the template's key doesn't.
  const template = templateOf(call.parameters.templateKey?.replace(/\.pdf$/, ''))
  if (template?.category !== 'CORRESPONDENCE') throw noDocument()
  return pdfAnswer(await letterDocument(about(call), template, call.session.userId))
}

export const salvageRequestHandlers: Handlers = {
  caseSalvageRequest: { GET: (call) => check(call, caseOf(call)) },
  caseSalvageSchedule: {
    GET(call) {
      const answer = changeSalvage(call, (record) => schedule(call, record))
      // Comes after the change is stored; if the change throws, no step is started.
      goOnWithRequests(call, caseOf(call).id)
      return answer
    },
  },
  caseSalvageCancelMarket: { GET: (call) => changeSalvage(call, (record) => cancel(call, record)) },
  caseSalvageResetMarket: { POST: (call) => changeSalvage(call, (record) => reset(call, record)) },
  caseSalvageMarketDocument: { GET: getMarketDocument },
  caseSalvageDocumentPreview: { GET: previewLetter },
}
