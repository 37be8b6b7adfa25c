/*
 * Adds, edits, copies and deletes contact persons and body shops of a party while requests are
 * delayed, repeated or robbed of their answers. Most checks compare two lists, the one the page
 * shows and the one the server stores, since a lost answer can make them differ. `open` replaces
 * the question before a deletion by a yes and records the failures that are told.
 */
import { expect, test, vi } from 'vitest'
import { BodyShop } from '../../entities/bodyShop.ts'
import { ContactPerson } from '../../entities/contactPerson.ts'
import { bodyShops } from '../bodyShops/bodyShops.ts'
import { contactPersons } from '../contacts/contactPersons.ts'
import { openParticipant } from '../testing/openParticipant.ts'

const personAddress = 'caseParticipantsContactPerson'
const shopAddress = 'caseParticipantsBodyShop'

async function open() {
  const opened = await openParticipant()
  const { messageService } = opened.page.services
  const persons = contactPersons(opened.page)
  return {
    ...opened,
    persons,
    shops: bodyShops(opened.page),
    told: vi.spyOn(messageService, 'error'),
    question: vi.spyOn(messageService, 'confirmDelete').mockResolvedValue('USER_OK'),
    // Each call builds a new person, so a second try with the same name does not pass the same
    // object again.
    add: (name1: string) => persons.saveNewContactPerson(new ContactPerson({ name1 })),
    ids: () => opened.page.participant.contactPersons.map(({ entity }) => entity.id!),
  }
}

test('a person whose creation lost its answer is told as failed, and the next try makes no second one', async () => {
  const { add, control, stored, told, ids } = await open()
  await add('Jo')
  control.disturb(personAddress, { kind: 'break', after: true })
  expect(await add('Jo')).toBe(false)
  expect(told).toHaveBeenCalledOnce()
  expect(await add('Jo')).toBe(true)
  // One id is that of the first Jo, the other is shared by the two later tries. A try that made
  // its own person would give three.
  expect(ids()).toHaveLength(2)
  expect(stored()!.contact_person.map(({ id }) => id)).toEqual(ids())
})

test('a person whose creation the browser has repeated is there once', async () => {
  const { add, ids, page, stored } = await open()
  await add('Jo')
  const { caseParticipantsService: service } = page.services
  const { addPerson } = service
  // Sends each creation twice with the same arguments and passes on the second answer, so the
  // repeated request has to succeed as well.
  vi.spyOn(service, 'addPerson').mockImplementation((...sent) => addPerson(...sent).then(() => addPerson(...sent)))
  expect(await add('Jo')).toBe(true)
  expect(ids()).toHaveLength(2)
  expect(stored()!.contact_person.map(({ id }) => id)).toEqual(ids())
})

test('an entry refused because a colleague holds the case is told so, and the page learns of the lock', async () => {
  const { add, signIn, page, dialogs } = await open()
  await (await signIn('ben@example.org')).services.caseService.lock(page.caseId)
  expect(await add('Jo')).toBe(false)
  expect((await dialogs.answer()).text).toMatch(/cannot change this case/)
  await expect.poll(page.services.caseService.getCanIEditTheCase).toBe(false)
})

test('fields arrive in the order in which they were left, emptied ones as null', async () => {
  const { add, ids, persons, control } = await open()
  await add('Jo')
  const id = ids()[0]!
  control.disturb(personAddress, { kind: 'delay', milliseconds: 50 })
  // The delay would let the empty name overtake Joe if the two saves did not wait for each other.
  await Promise.all(['Joe', ''].map((name) => persons.saveContactPersonField(id, 'name1', name)))
  expect(control.received(personAddress).at(-1)!.body).toEqual([{ op: 'replace', path: 'name1', value: null }])
  expect((await persons.load(id)).entity.name1).toBeNull()
})

test('deletions remove their own entries, only when confirmed and answered', async () => {
  const { add, ids, persons, control, question, stored, told } = await open()
  await Promise.all(['A', 'B', 'C'].map(add))
  const [first, second, third] = ids() as [string, string, string]
  // Holds for the next question only; the later ones are answered with yes again.
  question.mockResolvedValueOnce('USER_CANCEL')
  await persons.deleteParticipantContactPersonById(third)
  control.disturb(personAddress, { kind: 'break', after: true })
  await persons.deleteParticipantContactPersonById(first)
  // All three are still listed: the cancelled deletion told nothing, and the one without an answer
  // told one failure.
  expect([ids().length, told.mock.calls.length]).toEqual([3, 1])

  // The first person is deleted once more, although the server may have dropped it already;
  // `deleteEntry` passes the request through `gone` for such a case.
  await Promise.all([first, second].map((id) => persons.deleteParticipantContactPersonById(id)))
  // A save for a deleted person neither rejects nor brings the entry back.
  await persons.saveContactPersonField(second, 'comment', 'late')
  expect(ids()).toEqual([third])
  expect(stored()!.contact_person).toMatchObject([{ name1: 'C' }])
})

test('a body shop sent twice is there once; a copy has the last rates, and is listed even after a lost answer', async () => {
  const { shops, control, stored, page } = await open()
  const shop = new BodyShop({ id: 'own', title: 'Rates' })
  await Promise.all([shops.saveNewBodyShop(shop), shops.saveNewBodyShop(shop)])
  control.disturb(shopAddress, { kind: 'delay', milliseconds: 50 })
  const { copyParticipantBodyShopById: copy } = shops
  // The copy has to wait for the delayed wage, or it would miss the 0. Copying twice at once still
  // gives a single copy, Rates (2).
  await Promise.all([shops.saveBodyShopField('own', 'repair_wage_mecanic', 0), copy('own'), copy('own')])
  expect(stored()!.bodyshop_details).toMatchObject([{ id: 'own' }, { title: 'Rates (2)', repair_wage_mecanic: 0 }])
  expect(page.services.navigation.router.currentRoute.value.params.bodyShopId).toBe(stored()!.bodyshop_details[1]!.id)

  control.disturb(shopAddress, { kind: 'break', after: true })
  await copy('own')
  // The answer is lost, yet the copy is in the page's list, with the next free number in its
  // title.
  expect(page.participant.bodyShops.at(-1)!.entity.title).toBe('Rates (3)')
})
