/*
 * Builds the record of a party and keeps it together with the objects that edit its contact
 * persons and body shops. A record from the server is first merged into a fresh stub, so that
 * pages find the usual members, and then sits under `entity`. The object lists start empty and are
 * not filled from the record here: whoever loads a record adds one object per entry. After that,
 * append and remove change the record and the objects in step.
 */
import type { BodyShop, BodyShopData } from './bodyShop.ts'
import type { ContactPerson, ContactPersonData } from './contactPerson.ts'
import { contactsOf, type ContactSlot } from './contacts.ts'
import { removeAt } from './lists.ts'
import { deepMerge, readPath, writePath, type DataRecord } from './paths.ts'
import { RecordHolder } from './recordHolder.ts'

export interface PartyData extends DataRecord {
  id?: string
  address: {
    street: string
    number: string
    postalcode: string
    city: string
    country?: { code: string; value: string }
    contacts: ContactSlot[]
  }
  comment: string
  gender: string | null
  group: string
  name1: string
  name2: string
  name3: string
  tax_deduction: unknown
  contact_person: ContactPersonData[]
  bodyshop_details: BodyShopData[]
}

/**
 * A function, because completeParty merges straight into the stub it gets. One shared object would
 * carry the values of one party into the next.
 */
export const partyStub = (): PartyData => ({
  address: { street: '', number: '', postalcode: '', city: '', contacts: [] },
  comment: '',
  gender: null,
  group: '',
  name1: '',
  name2: '',
  name3: '',
  tax_deduction: null,
  contact_person: [],
  bodyshop_details: [],
})

/** The stub with the members of the record, which stays as it is. A party without contacts gets the default ones. */
export function completeParty<Data extends PartyData>(stub: Data, record?: DataRecord): Data {
  // The values are copied in, so later edits of the entity do not reach the record passed in.
  const entity = deepMerge(stub, record)
  // Runs after the merge, since null overwrites: a record with `address: null` leaves null there,
  // and this write turns it into `{ contacts: … }`.
  writePath(entity, 'address.contacts', contactsOf(readPath(record, 'address.contacts')))
  return entity
}

/** The panels for adding a contact person or a body shop. */
type AddPanel = 'add_contact' | 'add_bodyshop'

/**
 * What a party of a case and a contact of the address book share. The entity lists run parallel to the record's lists, position
 * by position, as long as they are changed with the append and remove operations.
 */
export class Party<Data extends PartyData = PartyData> extends RecordHolder<Data> {
  editMode = false
  newPanelState: Record<AddPanel, unknown> = { add_contact: false, add_bodyshop: false }
  newContactPerson: ContactPerson | undefined
  newBodyShop: BodyShop | undefined
  contactPersons: ContactPerson[] = []
  bodyShops: BodyShop[] = []

  /**
   * Takes the record itself, not a copy, and leaves `contactPersons` and `bodyShops` as they were.
   */
  replaceJSON(record: Data): this {
    this.entity = record
    return this
  }

  /**
   * Merges in place, lists by position, so an appended object whose entry is merged sees the new
   * values. Entries added by the merge get no object.
   */
  mergeJSON(part: unknown): this {
    deepMerge(this.entity, part)
    return this
  }

  /**
   * The list is made when it is absent or null; `address` itself must exist.
   */
  addContactRow(): this {
    ;(this.entity.address.contacts ??= []).push({ name: '', value: '' })
    return this
  }

  removeContactRow(position: number): this {
    removeAt(this.entity.address.contacts, position)
    return this
  }

  setNewContactPerson(person: ContactPerson | undefined): this {
    this.newContactPerson = person
    return this
  }

  getNewContactPerson(): ContactPerson | undefined {
    return this.newContactPerson
  }

  /**
   * For a person whose data is already in the record, as after loading; appendContactPerson would
   * list that data twice.
   */
  addContactPerson(person: ContactPerson): this {
    this.contactPersons.push(person)
    return this
  }

  /**
   * The record receives the very object the person holds, so later edits through the person show
   * up in the party's JSON.
   */
  appendContactPerson(person: ContactPerson): this {
    ;(this.entity.contact_person ??= []).push(person.getJSON())
    return this.addContactPerson(person)
  }

  /**
   * One position serves both lists. Removing from just one would pair every later person with a
   * neighbour's data.
   */
  removeContactPersonByIdx(position: number): this {
    removeAt(this.entity.contact_person, position)
    removeAt(this.contactPersons, position)
    return this
  }

  getContactPersonByIdx(position: number): ContactPerson | undefined {
    return this.contactPersons[position]
  }

  getContactPersonsCount(): number {
    return this.contactPersons.length
  }

  /**
   * Counts objects, not record entries: a record with two persons gives false until they are
   * added.
   */
  hasContactPersons(): boolean {
    return this.contactPersons.length > 0
  }

  /**
   * Empties the record's list only; Participant overrides this to drop the objects too.
   */
  cleanContactPersons(): this {
    this.entity.contact_person = []
    return this
  }

  setNewBodyShop(bodyShop: BodyShop | undefined): this {
    this.newBodyShop = bodyShop
    return this
  }

  getNewBodyShop(): BodyShop | undefined {
    return this.newBodyShop
  }

  addBodyShop(bodyShop: BodyShop): this {
    this.bodyShops.push(bodyShop)
    return this
  }

  appendBodyShop(bodyShop: BodyShop): this {
    ;(this.entity.bodyshop_details ??= []).push(bodyShop.getJSON())
    return this.addBodyShop(bodyShop)
  }

  removeBodyShopByIdx(position: number): this {
    removeAt(this.entity.bodyshop_details, position)
    removeAt(this.bodyShops, position)
    return this
  }

  getBodyShopByIdx(position: number): BodyShop | undefined {
    return this.bodyShops[position]
  }

  getBodyShopsCount(): number {
    return this.bodyShops.length
  }

  hasBodyShops(): boolean {
    return this.bodyShops.length > 0
  }

  cleanBodyShops(): this {
    this.entity.bodyshop_details = []
    return this
  }

  openPanel(name: AddPanel): this {
    return this.setPanelState(name, true)
  }

  closePanel(name: AddPanel): this {
    return this.setPanelState(name, false)
  }

  setPanelState(name: AddPanel, state: unknown): this {
    this.newPanelState[name] = state
    return this
  }

  getPanelState(name: AddPanel): unknown {
    return this.newPanelState[name]
  }

  /**
   * Any state other than true opens the panel, since setPanelState accepts any value; true closes
   * it.
   */
  togglePanel(name: AddPanel): this {
    return this.setPanelState(name, this.newPanelState[name] !== true)
  }
}
