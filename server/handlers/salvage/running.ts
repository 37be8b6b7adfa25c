/** What becomes of a request after it was scheduled. Each step follows from the stored state, so it survives a restart. */
import { randomInt, randomUUID } from 'node:crypto'
import { marketIds, shortKeyOf, type MarketId } from '../../../www/app/salvage/marketsFormula.ts'
import { inOwnLanguage, wordingOf, type AboutCase } from '../../documents/wording.ts'
import { languageOf, type Call, type World } from '../../handler.ts'
import { addToOutbox, type Sending } from '../../outbox.ts'
import { writePdf } from '../../pdf/document.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import type { ServerUser } from '../../samples/users.ts'
import { fillCaseFields } from '../../textBlocks/fillCaseFields.ts'
import { casesOf } from '../cases/access.ts'
import { addressesIn } from '../distribution/channels.ts'
import { templateOf } from '../distribution/templates.ts'
import { bidsFrom } from './bidders.ts'
import { buyersOf } from './offer.ts'
import { forStrangers, letterDocument, offerDocument } from './papers.ts'
import { held, hold, storedBids } from '../../results/bids.ts'
import { marketOf, stateOf, storeSalvage } from './salvage.ts'
import { writtenIn, sayIn } from '../../language.ts'

const transferTime = 2000
const biddingTime = (id: MarketId): number => 3000 + 2000 * marketIds.indexOf(id)
/** Its bids fail to come the first time in each case, so that fetching again and resetting can be tried. */
const unreliableMarket: MarketId = 'carcasion'

/** The markets of cases that have a step waiting or running. */
const busy = new WeakMap<World, Set<string>>()

/** Whoever of the company looks at the case is to see it. */
export function announce(
  world: World,
  event: 'salvageRequestTransferred' | 'salvageBidsTransferred',
  record: CaseRecord,
): void {
  for (const { id, clients } of world.store.collection<ServerUser>('user').all())
    if (clients.includes(record.client_id)) world.push(event, { data: { id: record.id } }, id)
}

async function mailOf(about: AboutCase, offer: Uint8Array, userId: string): Promise<Sending> {
  const { record, language } = about
  const { say, currency } = wordingOf(about)
  const mail = marketOf(record, 'regional', language)
  const pdf = (name: string, bytes: Uint8Array) => ({ filename: `${name}.pdf`, type: 'application/pdf', bytes })
  const attachments = [pdf(say('Request for bids', 'Restwertanfrage'), offer)]
  const template = templateOf(mail.template_code)
  if (template)
    attachments.push(pdf(template.name[language], await writePdf(await letterDocument(about, template, userId))))
  return {
    clientId: record.client_id,
    channel: say('E-mail', 'E-Mail'),
    recipients: [...buyersOf(about), ...addressesIn(mail.mail_cc ?? '', mail.mail_bcc ?? '')],
    subject: mail.mail_subject ?? '',
    body: fillCaseFields(mail.mail_body ?? '', { record: forStrangers(record), language, currency }),
    attachments,
  }
}

async function transfer(call: Call, scheduled: CaseRecord, id: MarketId): Promise<void> {
  const { world, session } = call
  const about = inOwnLanguage({ world, record: scheduled, language: writtenIn(languageOf(call)) })
  async function pack() {
    const offer = await writePdf(await offerDocument(about, id))
    return { offer, mail: id === 'regional' && (await mailOf(about, offer, session.userId)) }
  }
  const packed = await pack().catch((error: unknown) => (error instanceof Error ? error.message : String(error)))

  // Read again: the user has gone on working meanwhile.
  const record = casesOf(call).get(scheduled.id)
  if (!record || stateOf(record, id) !== 'SCHEDULED') return
  if (typeof packed === 'string') {
    hold(record, id, { state: 'ERROR_TRANSFERRING', error: true, error_message: packed })
  } else {
    const protocol_id = held(record, id, 'protocol_id') ?? randomUUID()
    const id_external = `${shortKeyOf[id].toUpperCase()}-${randomInt(100_000, 1_000_000)}`
    world.store.setFile(protocol_id, 'application/pdf', packed.offer)
    if (packed.mail) addToOutbox(world.store, packed.mail)
    hold(record, id, { state: 'TRANSFERRED', sent: true, id_external, protocol_id })
  }
  storeSalvage(call, record)
  announce(world, 'salvageRequestTransferred', record)
}

/** A request gets its bids once, however often they are asked for. */
export function takeBids(record: CaseRecord, id: MarketId): void {
  if (!held(record, id, 'received')) record.salvage.bids = [...storedBids(record), ...bidsFrom(record, id)]
  hold(record, id, { state: 'READY', received: true, error: false, error_message: null })
}

function bid(call: Call, record: CaseRecord, id: MarketId): void {
  if (id === unreliableMarket && !held(record, id, 'has_failed_once')) {
    const error_message = sayIn(languageOf(call))('The exchange did not answer.', 'Die Börse hat nicht geantwortet.')
    hold(record, id, { state: 'ERROR_TRANSFERRING_BIDS', error: true, error_message, has_failed_once: true })
  } else takeBids(record, id)
  storeSalvage(call, record)
  announce(call.world, 'salvageBidsTransferred', record)
}

function nextStep(record: CaseRecord, id: MarketId) {
  const state = stateOf(record, id)
  if (state === 'SCHEDULED') return { wait: transferTime, run: transfer }
  // The regional buyers answer the user, who enters their bids.
  return state === 'TRANSFERRED' && id !== 'regional' ? { wait: biddingTime(id), run: bid } : undefined
}

/** Sees to the requests that are under way. Called with each reading too, for those that were when the server was stopped. */
export function goOnWithRequests(call: Call, caseId: string): void {
  const waiting = busy.get(call.world) ?? new Set()
  busy.set(call.world, waiting)
  const record = casesOf(call).get(caseId)
  for (const id of marketIds) {
    const [key, step] = [`${caseId}/${id}`, record && nextStep(record, id)]
    if (!step || waiting.has(key)) continue
    waiting.add(key)
    call.world.lateWork.after(step.wait, async () => {
      try {
        const now = casesOf(call).get(caseId)
        if (now && nextStep(now, id)?.run === step.run) await step.run(call, now, id)
      } finally {
        waiting.delete(key)
      }
      goOnWithRequests(call, caseId)
    })
  }
}
