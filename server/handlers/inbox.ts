/*
 * Lists the orders that wait for a user and turns them into cases. The lookups build on ordersOf,
 * so an order that is another client's or a colleague's is treated as not there. Importing creates
 * the case, adds the parties and the note, and then removes the order; the notice to the user
 * follows later. Rejecting and deleting just remove the order, and forwarding changes its
 * assignee.
 */
import { colonIn, sayIn } from '../language.ts'
import { randomUUID } from 'node:crypto'
import { fail, languageOf, ok, Refusal, success, type Call, type Handlers, languageNamed } from '../handler.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { InboxOrder } from '../samples/inbox.ts'
import { blankParticipant, contactRows, type ParticipantType } from '../samples/parties.ts'
import { optionLists } from '../samples/settings.ts'
import type { ServerUser } from '../samples/users.ts'
import { nameOf } from './cases/access.ts'
import { createCase } from './newCase.ts'

/** How long the order network takes to hand an order over. */
const importTime = 1000

/**
 * An order without assignee is shown to every user of its client, one with an assignee to that
 * user alone. The latest order date comes first.
 */
const ordersOf = ({ world, session }: Call): InboxOrder[] =>
  world.store
    .collection<InboxOrder>('inboxOrder')
    .all()
    .filter(({ client_id, assignee }) => client_id === session.clientId && (!assignee || assignee === session.userId))
    .toSorted((a, b) => b.order_date.localeCompare(a.order_date))

/** Code and text of the kind of claim, in the user's language. */
function claimTypeOf(call: Call, { claim_type_gdv: type }: InboxOrder): { code?: string; value: string } {
  // Orders carry the English text, by which the row is found. An unknown type leaves the code
  // undefined, and the default makes its own text serve for both languages.
  const [code, , german = type] = optionLists.claim_type_gdv!.find(([, english]) => english === type) ?? []
  return { code, value: sayIn(languageOf(call))(type, german) }
}

const findOrder = (call: Call): InboxOrder | undefined => ordersOf(call).find(({ id }) => id === call.parameters.id)

/**
 * For actions that need the order: it throws where findOrder gives undefined, so callers can go on
 * without a check.
 */
function orderOf(call: Call): InboxOrder {
  const order = findOrder(call)
  if (!order) throw new Refusal(404, fail('inbox.entry.not.found'))
  return order
}

/** Reasons that the order network knows. */
const reasons = {
  rejection: [
    ['1', 'No free appointment', 'Kein freier Termin'],
    ['2', 'Too far away', 'Zu weit entfernt'],
    ['3', 'Conflict of interest', 'Interessenkonflikt'],
  ],
  delay: [
    ['1', 'Customer not reached', 'Kunde nicht erreicht'],
    ['2', 'Vehicle not available', 'Fahrzeug nicht verfügbar'],
    ['3', 'Documents missing', 'Unterlagen fehlen'],
  ],
} as const
function reasonsOf({ query }: Call) {
  // Both addresses for reasons end here, and the query decides: anything but "delay" gets the
  // reasons for a rejection. The language comes from the query as well, not from the call's own.
  const list = reasons[query.receipt_type === 'delay' ? 'delay' : 'rejection']
  return success(
    list.map(([code, english, german]) => ({ code, value: sayIn(languageNamed(query.locale))(english, german) })),
  )
}

/** What the preview shows of an order. */
function previewOf(call: Call, order: InboxOrder) {
  // Taking these four out by name leaves the rest for the preview, so a field that is added to
  // orders later will show up there unless it is named here.
  const { client_id: _c, assignee: _a, order_state: _s, provider: _p, ...data } = order
  return { ...data, claim_type_gdv: claimTypeOf(call, order).value }
}

/** The colleagues of the user. */
const assigneesOf = ({ world, session }: Call): { code: string; value: string }[] =>
  world.store
    .collection<ServerUser>('user')
    .all()
    .filter(({ id, clients }) => id !== session.userId && clients.includes(session.clientId ?? ''))
    .map(({ id }) => ({ code: id, value: nameOf({ world }, id) }))

function forwardOrder(call: Call) {
  const order = orderOf(call)
  const { forwardTo } = call.parameters
  // Checked against the same list that the app is offered, so the user's own id and users of other
  // clients are refused.
  if (!assigneesOf(call).some(({ code }) => code === forwardTo)) throw new Refusal(404, fail('user.not.found'))
  // From here on ordersOf leaves the order out for this user, and shows it to the colleague.
  call.world.store.collection<InboxOrder>('inboxOrder').set(order.id, { ...order, assignee: forwardTo })
  return ok({})
}

const remove = (call: Call, order: InboxOrder) => call.world.store.collection('inboxOrder').delete(order.id)

/** Whom to ring, where to go and what to heed stands in the case, too. */
function takeOver(call: Call, order: InboxOrder, record: CaseRecord): void {
  // Works on the stored record that update hands in, so the changes are made in place and nothing
  // is returned. Customer and insurance become parties only if the order names them.
  const { id } = record
  const partyOf = (type: ParticipantType, name: string, phone = '') => {
    const party = blankParticipant(id, randomUUID(), [type])
    const address = { ...party.address, contacts: contactRows(phone) }
    return { ...party, name1: name, is_company: type === 'IN', address }
  }
  if (order.customer) record.participants.participants.push(partyOf('CU', order.customer, order.phone))
  if (order.insurance) record.participants.participants.push(partyOf('IN', order.insurance))
  const language = languageOf(call)
  const place = order.inspection_location
  // A missing place or memo is filtered out, so the note never starts or ends with an empty line.
  // With both, the place comes first and the memo follows on the next line.
  const note = [
    place && `${sayIn(language)('Inspection at', 'Besichtigungsort')}${colonIn(language)}${place}`,
    order.memo,
  ].filter(Boolean)
  if (note.length === 0) return
  // The note is dated and signed as the order was, by the insurance and not by the user who
  // imports it.
  const time = { created: order.order_date, modified: order.order_date }
  const author = { created_by: order.insurance, created_by_id: '' }
  record.notes.push({ id: randomUUID(), vehicle_id: id, note: note.join('\n'), ...time, ...author })
}

function importOrder(call: Call) {
  const order = orderOf(call)
  // Stands before createCase, so a revoked order leaves no case behind and stays in the inbox.
  if (order.order_state === 'REVOKED') throw new Refusal(409, fail('inbox.entry.revoked'))
  // The text is stored in the language of the user who imports, and does not change with a later
  // reader; the code is the same for all.
  const claimType = claimTypeOf(call, order)
  const record = createCase(call, {
    admin_data: {
      claim_number: order.claim_number,
      claim_type: claimType.value,
      claim_type_id: claimType.code,
      case_date_of_order: order.order_date,
      case_date_of_order_usertime: true,
    },
    vehicle_data: { vehicle_plate_number: order.plate_number, vehicle_vin: order.vin },
    dorozodu: { provider_id: order.provider, order_state: 'RECEIVED' },
    inbox: { ...order },
  })
  call.world.store.collection<CaseRecord>('case').update(record.id, (stored) => takeOver(call, order, stored))
  // Removed only after the case is complete: if an earlier step throws, the order is still in the
  // inbox.
  remove(call, order)
  const tell = () =>
    call.world.push('inboxEntryAccepted', { message: 'success', data: { id: order.id } }, call.session.userId)
  // The answer with the new case's id does not wait for this notice.
  call.world.lateWork.after(importTime, tell)
  return success({ id: record.id })
}

export const inboxHandlers: Handlers = {
  'inbox.tableMeta': { GET: () => success({}) },
  'inbox.tableData': {
    GET: (call) => {
      // Without parameters the first five are sent. With from 5 and limit 5 the slice runs from 5
      // to 10, which is the sixth to the tenth order.
      const from = Number(call.query.from ?? 0)
      const orders = ordersOf(call).slice(from, from + Number(call.query.limit ?? 5))
      const inboxEntries = orders.map((order) => ({ ...order, claim_type_gdv: claimTypeOf(call, order).value }))
      return success({ inboxEntries, devkmodule_enabled: false })
    },
  },
  'inbox.tableEntry': {
    GET: (call) => {
      // An order that is gone is an ordinary answer here, so findOrder is used and nothing is
      // thrown.
      const order = findOrder(call)
      return order ? success(previewOf(call, order)) : fail('inbox.entry.not.found')
    },
    DELETE: (call) => success(remove(call, orderOf(call))),
  },
  'inbox.entryImport': { POST: importOrder },
  'inbox.tableEntryReject': { POST: (call) => success(remove(call, orderOf(call))) },
  'inbox.declineReasons': { GET: reasonsOf },
  'inbox.receiptReasons': { GET: reasonsOf },
  clientAssignees: { GET: (call) => ok({ settingsDataList: assigneesOf(call) }) },
  forwardToAssignee: { PUT: forwardOrder },
}
