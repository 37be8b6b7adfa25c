/*
 * Checks how a party and the address book exchange data: taking a suggestion links the party and
 * reloads it, the actions copy the party back, and a deletion clears what was kept on the device.
 * The tests run the real page code from openParticipant, and control.disturb makes a named request
 * fail, break or wait. In these tests a failure or break hits one request, so a repeated step can
 * succeed.
 */
import { expect, test, vi } from 'vitest'
import { entryKey, placesWithEntries, writeEntry } from '../../fields/keptEntries.ts'
import { openParticipant } from '../testing/openParticipant.ts'
import { addToAddressBook, deleteParticipant, participantActionSheet, saveToAddressBook } from './actions.ts'
import { nameSuggestions } from './nameSuggestions.ts'

/**
 * Each call of take hands in the same suggestion object. That matters because nameSuggestions
 * remembers by identity which ones were taken.
 */
async function suggest(text: string) {
  const opened = await openParticipant()
  const names = nameSuggestions(opened.page, opened.saving)
  const [suggestion] = await names.getNameSuggestions('name1', text)
  return { ...opened, suggestion: suggestion!, take: () => names.saveName('name1', suggestion!) }
}

test('a suggestion sends only the link, and the page shows what the server made of it', async () => {
  const { suggestion, take, patches, page, saving } = await suggest('weser')
  expect(suggestion.label).toBe('Autohaus Wesermann, Stresemannstraße 102, 28207, Bremen')
  await take()
  // One patch with one operation: name and address are not sent, as the server copies them from
  // the entry.
  expect(patches()).toEqual([[{ op: 'replace', path: 'contact_id', value: 'contact-wesermann' }]])
  expect(page.participant.entity).toMatchObject({ is_company: true, modified: false, type: ['CU', 'VO', 'DR'] })
  expect(page.participant.entity.address.contacts.map(({ value }) => value)).toEqual([
    '+49 421 5550 650',
    'service@wesermann.example',
    '',
    '',
  ])
  expect(page.participant.getBodyShopsCount()).toBe(1)

  // The field still holds the suggestion when it is left again.
  await saving.saveField('address/number', '104')
  // The suggestion counts as taken, so this saves only its name, which the party has already. The
  // two patches are the link and the house number; linking again would send a third and overwrite
  // the 104.
  await take()
  expect(patches()).toHaveLength(2)
  expect(page.participant.entity.modified).toBe(true)
})

/**
 * Differs from the 128 that the other body shop's entry brings, so the wage shows whose rates were
 * kept.
 */
const ownRates = 145
// Each row has its title, the fields typed beforehand, the entry to link, and the wage and phone
// number expected afterwards. The typed fields blank out parts of name and address, to test how
// little is enough to recognise the same body shop.
test.each<[string, Record<string, string>, string, number, string]>([
  ['another one brings its own', {}, 'wesermann', 128, '+49 421 5550 650'],
  ['the same one keeps its', {}, 'hahn', ownRates, '+49 40 66969 650'],
  [
    'the same one keeps its, also when its house was written behind the street',
    { name1: 'Hahn', 'address/street': 'Gewerbering 18', 'address/number': '' },
    'hahn',
    ownRates,
    '+49 40 66969 650',
  ],
  [
    'the same one keeps its, also when only its town was known',
    { name1: 'Hahn', 'address/street': '', 'address/number': '' },
    'hahn',
    ownRates,
    '+49 40 66969 650',
  ],
  [
    'another one brings its own, also when only the name of the former was known',
    { name1: 'Beulendoktor Nord', 'address/street': '', 'address/number': '', 'address/city': '' },
    'wesermann',
    128,
    '+49 421 5550 650',
  ],
  [
    'the same one keeps its, also when only half of its name was known',
    { name1: 'Hahn', 'address/street': '', 'address/number': '', 'address/city': '' },
    'hahn',
    ownRates,
    '+49 40 66969 650',
  ],
])('rates and contact persons of a body shop from the address book: %s', async (_, entries, name, wage, phone) => {
  const { saving, stored } = await openParticipant('BS')
  for (const [path, value] of Object.entries(entries)) await saving.saveField(path, value)
  // Stored before the link, so that there is a rate to keep or replace: 145 stays with the same
  // body shop and gives way to 128 with another.
  await saving.saveField('bodyshop_details/0/repair_wage_mecanic', ownRates)
  await saving.saveField('contact_id', `contact-${name}`)
  expect(stored()).toMatchObject({ bodyshop_details: [{ repair_wage_mecanic: wage }] })
  // Searched as text, so the number may stand with any of the contact persons.
  expect(JSON.stringify(stored()!.contact_person)).toContain(phone)
})

test('a refused link is told, and the page shows the party as it was', async () => {
  const { take, control, dialogs, page } = await suggest('osei')
  control.disturb('caseParticipantsPatch', { kind: 'fail', status: 500 })
  // Does not reject, although the link was refused: the reload succeeds, so the page shows nothing
  // that the server lacks.
  await take()
  expect((await dialogs.answer()).title).toBe('The change was not saved')
  // The suggestion was already written into the page before the request; the reload brought the
  // stored name and street back.
  expect(page.participant.entity).toMatchObject({ name1: 'Katharina Weidmann', address: { street: 'Lindenallee' } })
})

test('without a connection the suggestion can be tried again', async () => {
  const { take, control, stored } = await suggest('osei')
  // Both the link and the reload have to break. If the reload worked, the suggestion would count
  // as taken, and the second take would save just the name.
  for (const resource of ['caseParticipantsPatch', 'caseParticipants']) control.disturb(resource, { kind: 'break' })
  await expect(take()).rejects.toMatchObject({ status: 0 })
  await take()
  expect(stored()!.name1).toBe('Daniel Osei')
})

test('the entries of another company cannot be taken', async () => {
  const { saving, world, stored } = await openParticipant()
  world.store.collection('addressBookEntry').set('foreign', { id: 'foreign', client_id: 'alpenblick', name1: 'Secret' })
  // An entry of another client is answered like one that does not exist.
  await expect(saving.saveField('contact_id', 'foreign')).rejects.toMatchObject({ status: 404 })
  expect(stored()!.contact_id).toBeUndefined()
})

test('a party enters the address book once, with what was just typed, and updates its entry', async () => {
  const { page, saving, services, dialogs, control } = await openParticipant()
  const found = async (text: string) => (await services.addressBookService.getSearchResults(text)).data!.contacts!
  const sheet = vi.spyOn(services.luvanActionSheet, 'setup').mockImplementation(() => {})
  // Sets the sheet up anew and gives the disabled state of its buttons in the order add, save,
  // delete.
  const disabled = () => (participantActionSheet(page), sheet.mock.lastCall![0].map(({ isDisabled }) => isDisabled))
  expect(disabled()).toEqual([false, true, false])

  // Keeps the name on its way while both additions queue up behind it. The entry must then carry
  // the new name, and there must be just one.
  control.disturb('caseParticipantsPatch', { kind: 'delay', milliseconds: 100 })
  await Promise.all([saving.saveField('name1', 'Kim Neumann'), addToAddressBook(page), addToAddressBook(page)])
  expect((await dialogs.answer()).title).toBe('Added to the address book')
  expect(await found('Neumann')).toHaveLength(1)
  expect(disabled()).toEqual([true, false, false])

  await saving.saveField('address/city', 'Kiel')
  control.disturb('caseParticipantAddressBook', { kind: 'fail', status: 500 })
  await saveToAddressBook(page)
  expect((await dialogs.answer()).title).toBe('The address book was not changed')
  // The failed save must leave the mark, or the change would look as if it had reached the address
  // book.
  expect(page.participant.entity.modified).toBe(true)
  await saveToAddressBook(page)
  expect(page.participant.entity.modified).toBe(false)
  expect(await found('Kiel')).toMatchObject([{ contact: { name1: 'Kim Neumann' } }])

  services.caseService.canIEditTheCase = false
  expect(disabled()).toEqual([true, true, true])
})

test('the address book gets the contact persons of a party too, and keeps those that the party lacks', async () => {
  const { take, page, world, saving } = await suggest('weser')
  await take()
  // Replaces the whole list, so the party now lacks the contact person that came with the entry.
  await saving.saveField('contact_person', [{ id: 'own', name1: 'Jo Berg' }])
  await saveToAddressBook(page)
  // The second save must not add the party's own contact person again.
  await saveToAddressBook(page)
  expect(world.store.collection('addressBookEntry').get('contact-wesermann')).toMatchObject({
    persons: [{ name1: 'Serviceannahme' }, { name1: 'Jo Berg' }],
    bodyshops: [{ title: 'Kostensätze' }],
  })
})

test('a deletion whose answer was lost can be repeated, and takes the unsaved entries of that party along', async () => {
  const { page, dialogs, control, services } = await openParticipant()
  const device = services.storage.getStorage()
  const { path } = services.navigation.router.currentRoute.value
  const typed = { value: 'Kiel', text: 'Kiel', replaces: '', at: 0 }
  // The second address begins with the whole of the first, so clearing by a bare prefix would also
  // take the entries of that other party.
  for (const address of [path, `${path}0`])
    writeEntry(device, entryKey(device, address, '|address/city'), { label: 'Town', typed, unanswered: [] })
  const confirm = () => Promise.all([deleteParticipant(page), dialogs.answer({ answer: 'USER_OK' })])
  // With after set, the server carries the deletion out and only the answer is lost.
  control.disturb('caseParticipants', { kind: 'break', after: true })
  await confirm()
  expect((await dialogs.answer()).title).toBe('The party was not deleted')
  await confirm()
  expect(services.navigation.current).toBe('inner.case-edit-participants-data')
  expect(placesWithEntries(device)).toEqual([`${path}0|`])
})

test('a party is deleted after a question; the page stays when that fails', async () => {
  const { page, dialogs, control, stored, services } = await openParticipant()
  const answer = (answer: string) => Promise.all([deleteParticipant(page), dialogs.answer({ answer })])
  // Cancelling comes before the failure is set up, so a request sent by mistake would really
  // delete the party and show below.
  await answer('USER_CANCEL')
  control.disturb('caseParticipants', { kind: 'fail', status: 500 })
  await answer('USER_OK')
  expect((await dialogs.answer()).title).toBe('The party was not deleted')
  expect(services.navigation.current).toBe('inner.case-edit-participant-details-data')
  expect(stored()).toBeDefined()

  await answer('USER_OK')
  expect([stored(), services.navigation.current]).toEqual([undefined, 'inner.case-edit-participants-data'])
})
