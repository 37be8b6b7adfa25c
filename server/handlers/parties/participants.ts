/*
 * Answers requests for the parties of a case: reading, adding, editing and removing them, and
 * telling which types are still free. The writing requests run as callbacks of changeParticipants,
 * which hands them the list, and they alter that list in place. Whenever a request sets types,
 * checkTypes compares them with those of the other parties before an answer goes out. Answers with
 * a single party carry a type label in the caller's language.
 */
import { colonIn, sayIn } from '../../language.ts'
import { randomUUID } from 'node:crypto'
import { languageOf, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { Participant } from '../../samples/caseRecord.ts'
import { blankParticipant, typeLabel, typeSections } from '../../samples/parties.ts'
import { caseOf, participantsFor } from '../cases/access.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { changeParticipants, participantIn } from './access.ts'
import { differsFromEntry, takeEntry } from './addressBookLink.ts'

/**
 * Typed as unknown so that raw values from a request body can be looked up before anything is
 * known about them.
 */
const knownTypes = new Set<unknown>(Object.values(typeSections).flatMap((types) => types.map(([code]) => code)))

/** A case has one party of each type. */
function checkTypes(call: Call, types: unknown, others: Participant[]): asserts types is string[] {
  // An empty list passes, because every holds when there are no elements.
  if (!Array.isArray(types) || !types.every((code) => knownTypes.has(code)))
    throw new Refusal(400, { resultCode: 'ParticipantTypeUnknown' })
  // If others hold ['CU'] and ['DR', 'VO'] and the request asks for ['VO', 'CU'], taken is ['CU',
  // 'VO'], in the order of the other parties.
  const taken = others.flatMap(({ type }) => type).filter((code) => types.includes(code))
  if (taken.length === 0) return
  const language = languageOf(call)
  const message = `${sayIn(language)('Taken already', 'Schon vergeben')}${colonIn(language)}${typeLabel(taken, language)}`
  throw new Refusal(409, { resultCode: 'ParticipantTypeTaken', message })
}

const answerWith = (call: Call, participant: Participant) =>
  ok({ participant: { ...participant, type_label: typeLabel(participant.type, languageOf(call)) } })

function create(call: Call, all: Participant[]) {
  const { type } = call.body as { type?: unknown }
  checkTypes(call, type, all)
  const participant = blankParticipant(caseOf(call).id, randomUUID(), type)
  all.push(participant)
  return answerWith(call, participant)
}

function patch(call: Call, all: Participant[]) {
  const participant = participantIn(call, all)
  // Read before the edits, since applyEdits writes into the participant itself: id and vehicle_id
  // are put back below, and takeEntry is given the contact_id that stood before.
  const { id, vehicle_id, contact_id } = participant
  const changed = applyEdits(participant, call.body as Edit[])
  const others = all.filter((other) => other !== participant)
  // Compared with the others only, so that a party can keep a type it already has.
  if ('type' in changed) checkTypes(call, participant.type, others)
  if (changed.contact_id) takeEntry(call, participant, contact_id)
  // The stored label is made without the caller's language; answerWith lays a translated one over
  // it in the reply alone.
  Object.assign(participant, { id, vehicle_id, type_label: typeLabel(participant.type) })
  participant.modified = differsFromEntry(call, participant)
  return answerWith(call, participant)
}

function types(call: Call) {
  const all = caseOf(call).participants.participants
  // A party not yet created has no match here and owns no types. If this party holds CU and
  // another DR, CU comes out selected and available, DR neither, and a type held by nobody is
  // available.
  const own = all.find(({ id }) => id === call.query.participantId)?.type ?? []
  const held = new Set(all.flatMap(({ type }) => type))
  const sections = Object.entries(typeSections).map(([section, entries]) => [
    section,
    entries.map(([code]) => ({
      code,
      label: typeLabel([code], languageOf(call)),
      selected: own.includes(code),
      available: own.includes(code) || !held.has(code),
    })),
  ])
  return ok({ content: Object.fromEntries(sections) as object })
}

export const participantHandlers: Handlers = {
  caseParticipants: {
    GET: (call) => {
      if (call.parameters.participantId) return answerWith(call, participantIn(call))
      const { participantType } = call.query
      const all = participantsFor(call, caseOf(call))
      return ok({ participants: all.filter(({ type }) => !participantType || type.includes(participantType)) })
    },
    POST: (call) => changeParticipants(call, (all) => create(call, all)),
    DELETE: (call) =>
      changeParticipants(call, (all) => {
        // indexOf goes by identity, so participantIn must return the very object from this list.
        // For a copy it would give -1, and splice would take out the last party.
        all.splice(all.indexOf(participantIn(call, all)), 1)
        return ok({})
      }),
  },
  caseParticipantsPatch: { PUT: (call) => changeParticipants(call, (all) => patch(call, all)) },
  caseParticipantsType: { GET: types },
}
