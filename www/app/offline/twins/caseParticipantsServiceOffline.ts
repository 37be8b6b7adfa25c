/*
 * Serves a case's parties, their contact persons and their body shops from the copy of the case on
 * the device. Reads go through `caseOf`, which throws when the case is gone. Additions and edits
 * become a nested change that `mergeAt` or `editEntry` merges into the store, while removals put a
 * shortened list in place of the stored one. A path names an entry by its position, so a write to
 * one entry first looks the position up from the id.
 */
import type { ParticipantTypes } from '../../case/participantsService.ts'
import { generateId } from '../../entities/ids.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { DataRecord } from '../../entities/paths.ts'
import type { StorageService } from '../../shell/storageService.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { mergeInto, plainCopy } from '../store/merging.ts'
import { caseOf, editEntry, mergeAt, ok, partialOf, positionOf, success, without } from './contract.ts'

/**
 * With slashes, as `mergeAt` and `editEntry` read a place; `replaceCaseProperty` gets dots, so
 * removals spell the path differently.
 */
const parties = 'participants/participants'
const typesOf = (party: DataRecord | undefined): string[] =>
  Array.isArray(party?.type) ? (party.type as string[]) : []

interface Needs {
  storage: Pick<StorageService, 'getStorage'>
  /** Has the members that the form of a party shows, such as its rows of contacts. */
  blankParty: DataRecord
}

export function CaseParticipantsServiceOffline(store: CaseOffline, { storage, blankParty }: Needs) {
  /** Most parties live in the country of the company. */
  function ownCountry() {
    const { country, language } = storage.getStorage().client?.locale ?? {}
    // An empty or missing country falls back to DE, and a lower-case 'ch' becomes 'CH' before it
    // is named, in German when no language is set.
    const code = (country || 'DE').toUpperCase()
    return { code, value: new Intl.DisplayNames(language || 'de', { type: 'region' }).of(code) }
  }
  const partiesOf = (caseId: string): DataRecord[] => caseOf(store, caseId).participants?.participants ?? []
  const newRecord = (caseId: string) => ({
    client_id: caseOf(store, caseId).client_id,
    vehicle_id: caseId,
    id: generateId(),
  })
  // An unknown id still answers OK, with `participant` undefined.
  const getParticipant = (caseId: string, partyId: string) =>
    ok({ participant: partiesOf(caseId).find(({ id }) => id === partyId) })

  /** The operations on one of a party's lists. */
  function entries(list: 'contact_person' | 'bodyshop_details') {
    // Looks the party up again for each operation, since a deletion shifts the positions. For the
    // contact persons of the second party `place` is 'participants/participants/1/contact_person';
    // `held` is empty when the party has no such list yet.
    function find(caseId: string, partyId: string) {
      const all = partiesOf(caseId)
      const position = positionOf(all, partyId)
      if (position < 0) throw new Error('The case has no such party')
      return { place: `${parties}/${position}/${list}`, held: (all[position]![list] ?? []) as DataRecord[] }
    }
    return {
      all: (caseId: string, partyId: string) => success(find(caseId, partyId).held),
      one: (caseId: string, partyId: string, entryId: string) =>
        success(find(caseId, partyId).held.find(({ id }) => id === entryId)),
      /** An entry that comes again under its id replaces the first. */
      add(caseId: string, partyId: string, data: DataRecord) {
        const { place, held } = find(caseId, partyId)
        const fresh = { ...newRecord(caseId), participant_id: partyId }
        // An empty or missing id in the data must not displace the generated one, or the entry
        // could not be found again.
        const entry = mergeInto(fresh, { ...data, id: data.id || fresh.id })
        // The list is replaced as a whole, so it has to carry the entries that stay; one that
        // comes again moves to the end.
        mergeAt(store, caseId, place, [...without(held, entry.id), entry])
        return success(entry)
      },
      update(caseId: string, partyId: string, entryId: string, operations: PatchOperation[]) {
        const { place, held } = find(caseId, partyId)
        // What the server has made of a body shop's rates no longer holds.
        const outdated = list === 'bodyshop_details' ? [replaceOperation('calculation_mappings', null)] : []
        // An unknown entry gives position -1, for which nothing is written, yet the answer is a
        // success. The reset comes last, so that it also wins over an edit of the same field.
        editEntry(store, caseId, place, positionOf(held, entryId), [...operations, ...outdated])
        return success()
      },
      remove(caseId: string, partyId: string, entryId: string) {
        const { place, held } = find(caseId, partyId)
        store.replaceCaseProperty(caseId, place.replaceAll('/', '.'), without(held, entryId))
        return success()
      },
    }
  }
  const [persons, bodyShops] = [entries('contact_person'), entries('bodyshop_details')]

  return {
    getParticipants: (caseId: string) => ok({ participants: partiesOf(caseId) }),
    getParticipant,
    getParticipantData: getParticipant,
    getParticipantsByType: (caseId: string, type: string) =>
      ok({ participants: partiesOf(caseId).filter((party) => typesOf(party).includes(type)) }),

    /** A type is free when no other party has it now: the stored flags are those of the day of the download. */
    getParticipantTypes(caseId: string, partyId?: string) {
      const content = (store.getCaseMinion(caseId, 'participants-types') ?? undefined) as ParticipantTypes | undefined
      const all = partiesOf(caseId)
      const own = typesOf(all.find(({ id }) => id === partyId))
      // Holds the types of the asking party, too, so `available` has to let its own ones pass.
      // With CU on this party and BS on another, CU is selected and available, and BS is neither.
      const used = new Set(all.flatMap(typesOf))
      for (const item of Object.values(content ?? {}).flat()) {
        item.selected = own.includes(item.code)
        item.available = item.selected || !used.has(item.code)
      }
      return ok({ content })
    },

    createParticipant(caseId: string, data: DataRecord) {
      const all = partiesOf(caseId)
      const blank = {
        ...newRecord(caseId),
        address: { country: ownCountry() },
        contact_person: [],
        bodyshop_details: [],
        sort_order: all.length + 1,
      }
      // `mergeInto` writes into its first argument, hence the copy, which keeps the shared blank
      // party as it was. What the caller gives is merged last and wins over the blank values.
      const participant = mergeInto(mergeInto(plainCopy(blankParty), blank), data)
      mergeAt(store, caseId, parties, [...all, participant])
      return ok({ participant })
    },

    updateParticipant(caseId: string, partyId: string, operations: PatchOperation[]) {
      editEntry(store, caseId, parties, positionOf(partiesOf(caseId), partyId), operations)
      return ok({ participant: partialOf(operations) })
    },

    deleteParticipant(caseId: string, partyId: string) {
      store.replaceCaseProperty(caseId, 'participants.participants', without(partiesOf(caseId), partyId))
      return ok()
    },

    getPersons: persons.all,
    getPerson: persons.one,
    addPerson: persons.add,
    updatePerson: persons.update,
    deletePerson: persons.remove,

    getBodyShops: bodyShops.all,
    getBodyShop: bodyShops.one,
    addBodyShop: bodyShops.add,
    updateBodyShop: bodyShops.update,
    deleteBodyShop: bodyShops.remove,
  }
}
