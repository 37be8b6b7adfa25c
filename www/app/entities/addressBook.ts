import { completeParty, Party, partyStub } from './party.ts'
import type { DataRecord } from './paths.ts'

/** A contact of the user's address book. */
export class AddressBook extends Party {
  /** The address that the page is editing. */
  editAddress: unknown

  constructor(record?: DataRecord) {
    super(completeParty(partyStub(), record))
  }

  loadJSON(record?: DataRecord): this {
    this.entity = completeParty(partyStub(), record)
    return this
  }
}
