/*
 * Holds a contact person's record with an editable list of contact rows. The constructor settles
 * which list is used, and the row methods then change that list in place.
 */
import { contactsOf, type ContactSlot } from './contacts.ts'
import { removeAt } from './lists.ts'
import { PartyDetail } from './partyDetail.ts'
import { deepMerge, type DataRecord } from './paths.ts'

export interface ContactPersonData extends DataRecord {
  id?: string
  name1: string
  comment: string
  contacts: ContactSlot[]
}

export class ContactPerson extends PartyDetail<ContactPersonData> {
  constructor(record?: DataRecord) {
    super(deepMerge({ name1: '', comment: '', contacts: [] }, record))
    // Runs after the merge so that a filled list stays the record's own and later row edits reach
    // it; a missing or empty one becomes four default rows.
    this.entity.contacts = contactsOf(record?.['contacts'])
  }

  /**
   * Creates the list first if the entity has lost it.
   */
  addContactRow(): this {
    ;(this.entity.contacts ??= []).push({ name: '', value: '' })
    return this
  }

  removeContactRow(position: number): this {
    removeAt(this.entity.contacts, position)
    return this
  }
}
