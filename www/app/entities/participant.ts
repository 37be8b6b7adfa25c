import type { BodyShop } from './bodyShop.ts'
import type { ContactPerson } from './contactPerson.ts'
import { completeParty, Party, partyStub, type PartyData } from './party.ts'
import { clone, readPath, type DataRecord } from './paths.ts'

export interface ParticipantData extends PartyData {
  /** Codes of what the party is in the case, such as its owner. */
  type: string[]
  type_label: string
}

function participantStub(): ParticipantData {
  const { address, ...members } = partyStub()
  return { ...members, address: { ...address, country: { code: '', value: '' } }, type: [], type_label: '' }
}

/** A party of a case. Pages compare its fields with the record as loaded before they save them. */
export class Participant extends Party<ParticipantData> {
  originalModel: ParticipantData

  constructor(record?: DataRecord) {
    super(completeParty(participantStub(), record))
    this.originalModel = clone(this.entity)
  }

  loadJSON(record?: DataRecord): this {
    return this.replaceJSON(completeParty(participantStub(), record))
  }

  override replaceJSON(record: ParticipantData): this {
    this.originalModel = clone(record)
    return super.replaceJSON(record)
  }

  override mergeJSON(part: unknown): this {
    super.mergeJSON(part)
    this.originalModel = clone(this.entity)
    return this
  }

  getOriginalProperty<T = unknown>(path: string): T | null {
    return readPath<T>(this.originalModel, path) ?? null
  }

  setOriginalProperty(name: string, value: unknown): this {
    Object.assign(this.originalModel, { [name]: value })
    return this
  }

  /** Of several persons with the id, the last; false when there is none. */
  getContactPersonById(id: unknown): ContactPerson | false {
    return this.contactPersons.findLast((person) => person.getId() === id) ?? false
  }

  getBodyShopById(id: unknown): BodyShop | false {
    return this.bodyShops.findLast((bodyShop) => bodyShop.getId() === id) ?? false
  }

  override cleanContactPersons(): this {
    this.contactPersons = []
    return super.cleanContactPersons()
  }

  override cleanBodyShops(): this {
    this.bodyShops = []
    return super.cleanBodyShops()
  }

  isType(code: string): boolean {
    return this.entity.type?.includes(code) ?? false
  }
}
