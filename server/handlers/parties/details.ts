/*
 * Serves the contact persons and body shops that are kept as lists inside a party of a case. One
 * factory builds the same four handlers for both lists, and a Kind supplies what differs. Changes
 * run inside changeParticipant, which checks the lock beforehand and stores the case afterwards,
 * so the functions here just alter the list in place. Reading goes to the party directly and needs
 * no lock.
 */
import { randomUUID } from 'node:crypto'
import { fail, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { nameOf } from '../cases/access.ts'
import type { Participant } from '../../samples/caseRecord.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { changeParticipant, participantIn } from './access.ts'

type Entry = Record<string, unknown>

interface Kind {
  /**
   * Also the name of the party's member that holds the list.
   */
  list: 'contact_person' | 'bodyshop_details'
  /** The place of an entry's id in the address. */
  idName: string
  /** What a new entry holds. */
  content(call: Call, all: Entry[]): Entry
}

function entryIn(all: Entry[], id: string | undefined): Entry {
  // The check for undefined matters: without it, a missing id would match the first entry that has
  // no id itself.
  const entry = all.find((other) => id !== undefined && other.id === id)
  if (!entry) throw new Refusal(404, fail('participant.detail.not.found'))
  return entry
}

/**
 * Made anew for each change, so the time is that of the change.
 */
const stamp = (call: Call) => ({
  last_modification_date: new Date().toISOString(),
  last_modification_username: nameOf(call, call.session.userId),
})

/** An entry that comes again under its id replaces the first. */
function add(call: Call, all: Entry[], content: Entry): Entry {
  const id = typeof content.id === 'string' && content.id ? content.id : randomUUID()
  // The stamp comes last, so dates or names sent along with the content cannot replace it.
  const entry = { ...content, id, ...stamp(call) }
  const position = all.findIndex((other) => other.id === id)
  // A position of -1 turns into the length of the list, which appends the entry.
  all[position < 0 ? all.length : position] = entry
  return entry
}

/** Whose entry it is, if another name was typed over that since. */
const formerNameOf = ({ entered_for: name }: Entry, { name1 }: Participant): string | undefined =>
  typeof name === 'string' && name !== name1 ? name : undefined

function handlersOf({ list, idName, content }: Kind) {
  // The work returns the entry it touched, which becomes the answer.
  const changing = (work: (call: Call, all: Entry[]) => Entry | undefined) => (call: Call) =>
    changeParticipant(call, (participant) => {
      const entry = work(call, participant[list])
      // Records the party's present name in the entry, for comparison once another is typed. While
      // the party has no name, the former mark stays.
      if (entry && participant.name1) entry.entered_for = participant.name1
      return success(entry)
    })
  return {
    GET(call: Call) {
      const party = participantIn(call)
      // The entries are copied, so former_shop goes into the answer but never into the stored
      // case.
      const all = party[list].map((entry) => ({ ...entry, former_shop: formerNameOf(entry, party) }))
      return success(call.parameters[idName] ? entryIn(all, call.parameters[idName]) : all)
    },
    POST: changing((call, all) => add(call, all, content(call, all))),
    PATCH: changing((call, all) => {
      const entry = entryIn(all, call.parameters[idName])
      // The id is noted before the edits and put back after them, so no edit can change it.
      const { id } = entry
      applyEdits(entry, call.body as Edit[])
      return Object.assign(entry, { id }, stamp(call))
    }),
    DELETE: changing((call, all) => all.splice(all.indexOf(entryIn(all, call.parameters[idName])), 1)[0]),
  }
}

/** A copy belongs to the party, also when its original came from the address book. */
function newBodyShop({ body, query }: Call, all: Entry[]): Entry {
  if (!query.copy_from) return body as Entry
  // Without the old id, add gives the copy a new one instead of replacing the original.
  const { id: _id, contact_id: _link, ...rates } = entryIn(all, query.copy_from)
  const titleWith = (number: number): string => `${String(rates.title ?? '')} (${number})`.trim()
  const titles = new Set(all.map(({ title }) => title))
  // Counting starts at 2, as the original is the first: with "Rates" and "Rates (2)" present, a
  // copy of "Rates" becomes "Rates (3)".
  let number = 2
  while (titles.has(titleWith(number))) number++
  return { ...rates, title: titleWith(number) }
}

/** The contact persons and body shops of a party. */
export const partyDetailHandlers: Handlers = {
  caseParticipantsContactPerson: handlersOf({
    list: 'contact_person',
    idName: 'personId',
    content: ({ body }) => body as Entry,
  }),
  caseParticipantsBodyShop: handlersOf({ list: 'bodyshop_details', idName: 'bodyShopId', content: newBodyShop }),
}
