/*
 * Checks participants, address-book entries, contact persons and body shops through their public
 * methods and the records they give out. Much of it concerns two views of the same thing: the list
 * of entities and the matching list inside the record. The rest covers default contact rows, the
 * remembered original, panel states and the conversion of dates.
 */
import { describe, expect, it } from 'vitest'
import { AddressBook } from './addressBook.ts'
import { BodyShop } from './bodyShop.ts'
import { ContactPerson } from './contactPerson.ts'
import { Participant } from './participant.ts'

const contactNames = (party: Participant | AddressBook): string[] =>
  party.getJSON().address.contacts.map((contact) => contact.name)

describe('contacts of a party', () => {
  const standard = ['Telefon', 'E-Mail', 'Fax', 'Mobil']

  // An absent, null or empty contact list leads to the four standard rows, while a single row of
  // one's own is enough to keep them out.
  it.each([
    [undefined, standard],
    [{ address: { city: 'Ulm' } }, standard],
    [{ address: { contacts: [] } }, standard],
    [{ address: { contacts: null } }, standard],
    [{ address: null }, standard],
    [{ address: { contacts: [{ name: 'Büro', value: '1' }] } }, ['Büro']],
  ])('of %j', (record, names) => {
    expect(contactNames(new Participant(record))).toEqual(names)
    expect(contactNames(new AddressBook(record))).toEqual(names)
  })

  // Adding a row makes five and removing the first leaves "E-Mail" at the front. Writing "x" there
  // must not show in a new participant, so the standard rows may not be shared objects.
  it('belong to one party alone', () => {
    const participant = new Participant().addContactRow().removeContactRow(0)
    participant.getJSON().address.contacts[0]!.value = 'x'
    expect(contactNames(participant)).toEqual(['E-Mail', 'Fax', 'Mobil', ''])
    expect(new Participant().getJSON().address.contacts[1]).toEqual({ name: 'E-Mail', value: '' })
  })
})

describe('contact persons and body shops', () => {
  const person = (id: string, name1 = ''): ContactPerson => new ContactPerson({ id, name1 })

  it('run parallel to the lists of the record', () => {
    const participant = new Participant({ contact_person: [{ id: 'old' }] }).cleanContactPersons()
    for (const id of ['a', 'b', 'c']) participant.appendContactPerson(person(id))
    // Position 1 takes out "b"; -1 and 9 lie outside the list and must remove nothing.
    participant.removeContactPersonByIdx(1).removeContactPersonByIdx(-1).removeContactPersonByIdx(9)
    expect(participant.getJSON().contact_person.map(({ id }) => id)).toEqual(['a', 'c'])
    expect(participant.contactPersons.map((it) => it.getId())).toEqual(['a', 'c'])
    // Identity, not equality: the record must contain the person's own data object, so that an
    // edit of the person shows in the record.
    expect(participant.getJSON().contact_person[1]).toBe(participant.getContactPersonByIdx(1)?.getJSON())
  })

  it('are found by id, the last of several', () => {
    const participant = new Participant().addContactPerson(person('a', 'first')).addContactPerson(person('a', 'last'))
    const found = participant.getContactPersonById('a')
    // The lookup can yield false instead of a person, as the next check shows for body shops, so
    // the result is tested before use.
    expect(found && found.getProperty('name1')).toBe('last')
    expect(participant.getBodyShopById('a')).toBe(false)
  })

  // Emptying the record's list leaves the entity list alone: one body shop is still counted
  // although `bodyshop_details` is empty.
  it('stay with an address-book entry whose record is emptied', () => {
    const entry = new AddressBook().appendBodyShop(new BodyShop({ id: 's' })).cleanBodyShops()
    expect([entry.getBodyShopsCount(), entry.getJSON().bodyshop_details]).toEqual([1, []])
  })
})

// Setting a property leaves the original "Ann" in place, and an unknown path gives null. After
// `mergeJSON` the original is "Bea", so merging makes the current state the new point of
// comparison.
it('compares with the record as loaded', () => {
  const participant = new Participant({ name1: 'Ann', type: ['VO'] }).setProperty('name1', 'Bea')
  expect([participant.getOriginalProperty('name1'), participant.getOriginalProperty('a.b')]).toEqual(['Ann', null])
  participant.mergeJSON({ comment: 'x' })
  expect([participant.getOriginalProperty('name1'), participant.isType('VO'), participant.isType('CU')]).toEqual([
    'Bea',
    true,
    false,
  ])
})

it('opens and closes the panels for adding and editing', () => {
  // An undefined state toggles to true, while the untouched "add_bodyshop" reads false.
  const participant = new Participant().setPanelState('add_contact', undefined).togglePanel('add_contact')
  expect([participant.getPanelState('add_contact'), participant.getPanelState('add_bodyshop')]).toEqual([true, false])
  // Marking a field valid records false for it, even if it was never invalid.
  expect(new ContactPerson().toggleEditPanel().setInvalid('name1').setValid('comment')).toMatchObject({
    editPanelOpen: true,
    validationError: { name1: true, comment: false },
  })
})

it('gives a body shop the date of its last change, and its record, too', () => {
  const record = { last_modification_date: '2026-03-04T10:00:00Z', type_code: 'AX' }
  const bodyShop = new BodyShop(record)
  // Months count from 0 here, so 2 is March, matching the text in the record.
  const expected = new Date(Date.UTC(2026, 2, 4, 10))
  // The caller's own record changes too: its text is replaced by a date.
  expect([bodyShop.getProperty('last_modification_date'), record.last_modification_date]).toEqual([expected, expected])
  // A body shop without a type counts as ZAV, and a null date stays null instead of becoming a
  // date in 1970.
  expect([bodyShop.isAX(), new BodyShop().isZAV(), new BodyShop({ last_modification_date: null }).getJSON()]).toEqual([
    true,
    true,
    expect.objectContaining({ last_modification_date: null }),
  ])
})
