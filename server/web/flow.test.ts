/*
 * These tests drive navigation through a running server: which pages a caller may open, where a
 * step leads, and what a conversation or a user keeps between requests. Three made-up pages are
 * merged into the shared page table for the whole run, behind the real ones. Each test then gets a
 * fresh server with contract 1 and a signed-in visitor who has opened it, so stored data do not
 * carry over. Visitors send real requests, and the checks read page records, redirects and status
 * codes rather than calling the flow directly.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { MenuRecord } from '../../www/zod/global/pageRecord.ts'
import { areas } from '../../www/zod/testing/texts.ts'
import { messageTable } from '../../www/zod/lang/tables.ts'
import { startServer, type RunningServer } from '../app.ts'
import { Refusal } from '../handler.ts'
import { createContract } from '../offlineService/contracts.ts'
import { beginConversation } from './conversations.ts'
import { pages } from './pages.ts'
import { Visitor } from './testing/visitor.ts'
import type { WebPage } from './webPage.ts'

/**
 * One mock serves the whole file, because the page table holds a reference to it. It has to be
 * reset before each test, or the calls and the throwing implementation of one test would reach the
 * next.
 */
const storeForm = vi.fn<NonNullable<WebPage['storeForm']>>()
/**
 * The component name is derived from the page name, so a test can send "test.one" as componentName
 * and have the step's origin found as page "one".
 */
const row = (name: string, more: Partial<WebPage>): WebPage => ({ title: name, component: `test.${name}`, ...more })
/** They follow the real pages. */
const testPages = {
  one: row('one', { menu: 'flow', storeForm, chapters: () => [{ id: 'a' }, { id: 'b' }, { id: 'c', open: false }] }),
  two: row('two', {
    menu: 'flow',
    targets: ['second'],
    // An older conversation spreads the entries of `older` over the page, so the same page name
    // answers with "older" instead of "newer".
    data: () => ({ form: 'newer' }),
    older: { data: () => ({ form: 'older' }) },
  }),
  admin: row('admin', { menu: 'administration', audience: 'assessor' }),
}
/**
 * Taken while the module loads, before the hook below adds the test pages. Read later, the list
 * would contain them too, and their titles are mere page names.
 */
const realPages = Object.values(pages)

let server: RunningServer
let anna: Visitor
// New keys go to the end of an object, so "one" and "two" become the last pages of the flow, in
// this order. The steps and menus checked below depend on that.
beforeAll(() => void Object.assign(pages, testPages))
afterAll(() => Object.keys(testPages).forEach((name) => Reflect.deleteProperty(pages, name)))
beforeEach(async () => {
  // Besides the recorded calls this drops an implementation set by a test, such as the one that
  // throws 423.
  storeForm.mockReset()
  server = await startServer()
  // The contract must exist before the visitor opens it. Pages of the flow are refused to a
  // conversation without one.
  createContract(server.world.store, '1')
  anna = await (await new Visitor(server).signIn()).open('1')
})
afterEach(() => server.close())

/**
 * Flattens a menu depth first, each entry before those of its submenu. A missing menu or submenu
 * gives an empty list, which also ends the recursion.
 */
const idsOf = (menu: MenuRecord | undefined): string[] =>
  menu?.entries.flatMap(({ id, submenu }) => [id, ...idsOf(submenu)]) ?? []
/**
 * Reads the conversation id when called, since `anna` is replaced before each test. The table of
 * cases below therefore holds page names and not addresses.
 */
const addressOf = (name: string) => `/web/vehicleRepair/${name}.tmpl?cid=${anna.cid}`

test('every page has a title in the message table', () => {
  const texts = messageTable(areas, 'en_GB')
  // Compares the titles that lack a text with an empty list, so a failure names them.
  expect(realPages.map(({ title }) => title).filter((title) => !texts[title])).toEqual([])
})

// Each row has the component that the step comes from, its target, and the page expected. "two" is
// the last page of the flow, so "globalNext" finds no neighbour there and the user stays. "second"
// is an extra target name of "two", and "current" is the origin itself.
test.each([
  ['test.one', 'globalNext', 'two'],
  ['test.two', 'globalBack', 'one'],
  ['test.two', 'globalNext', 'two'],
  ['test.one', 'second', 'two'],
  ['test.one', 'current', 'one'],
])('from %s the target %s leads to %s, in whichever way it is asked for', async (componentName, target, name) => {
  const step = { componentName, target }
  // A GET of the menu answers with a redirect, a POST with the address as text, and the action
  // "navigate" also with text. All three must agree on the destination.
  const answers = [
    (await anna.request('dispatcher--/menu', step, 'GET')).headers.get('location'),
    await (await anna.request('dispatcher--/menu', step)).text(),
    await (await anna.call(componentName, 'navigate', { target })).text(),
  ]
  expect(answers).toEqual(Array(3).fill(addressOf(name)))
})

test('a posted step stores the form of the page that it leaves, and goes nowhere when that fails', async () => {
  const step = { componentName: 'test.one', target: 'two', plate: 'HH-A 1' }
  // The same step as a link: only a POST stores the form, so the mock must stay untouched.
  await anna.request('dispatcher--/menu', step, 'GET')
  expect(storeForm).not.toHaveBeenCalled()
  await anna.request('dispatcher--/menu', step)
  // The mock receives the whole call, so the posted field is found among its parameters.
  expect(storeForm.mock.lastCall![0].parameters.get('plate')).toBe('HH-A 1')

  storeForm.mockImplementation(() => {
    throw new Refusal(423, 'Locked')
  })
  // A logout stores the form before it ends the session. The refusal thrown while storing must
  // therefore stop the step with 423 before the sign-out.
  expect((await anna.request('dispatcher--/menu', { ...step, target: 'logout' })).status).toBe(423)
  // Loading a page needs a session, so this succeeds only if the failed logout left the user
  // signed in.
  await expect(anna.page('one')).resolves.toBeDefined()
})

test('menus and footers offer what the caller can get to, and the server refuses the rest', async () => {
  const { data } = await anna.page('two')
  // The real pages of the flow come first, so only the last two entries are compared.
  expect(idsOf(data.mainMenu).slice(-2)).toEqual(['menu_one', 'menu_two'])
  expect(idsOf(data.rightMenu)).toEqual(expect.arrayContaining(['menu_administration', 'menu_admin', 'menu_logout']))
  // "two" has a page before it and none after it, hence a back button and nothing on the right.
  expect([data.leftButtons.map(({ id }) => id), data.rightButtons]).toEqual([['btnBackGo'], []])

  // This user signs in without opening a contract, so the flow has no pages to offer.
  const dana = await new Visitor(server).signIn('dana@example.org')
  const list = (await dana.page('contractListPage')).data
  expect(idsOf(list.mainMenu)).toEqual([])
  expect(idsOf(list.rightMenu)).not.toContain('menu_administration')
  // The audience is checked before the contract, so this refusal is about who asks. Page "one" has
  // no audience of its own and fails on the missing contract instead, with 409.
  await expect(dana.page('admin')).rejects.toThrow('(403)')
  await expect(dana.page('one')).rejects.toThrow('(409)')
})

test('an outside caller needs no cookie, and gets its part of the flow only', async () => {
  // First and last page are the same, so the offered slice has exactly one page, and "two" is left
  // out although it follows directly.
  const outside = { clientLocation: 'https://host.example/', firstPage: 'one', lastPage: 'one' }
  const { cid } = beginConversation(server.world.store, {
    clientId: 'nordlicht',
    contractId: '1',
    language: 'en',
    outside,
  })
  // This visitor never signs in and only gets the conversation id. For an outside conversation
  // that id replaces the session check.
  const site = Object.assign(new Visitor(server), { cid })
  const { data, lastPage, external } = await site.page('one')
  // An outside caller gets no menu other than the flow, which leaves the right one empty.
  expect([idsOf(data.mainMenu), idsOf(data.rightMenu), lastPage, external]).toEqual([['menu_one'], [], 'one', true])
  await expect(site.page('contractListPage')).rejects.toThrow('(403)')
  // An action is refused like the page itself, so leaving a page out of the menu is not the only
  // barrier.
  expect((await site.call('standIn.contractListPage', 'newContract')).status).toBe(403)
})

test('the older pages and the language belong to the conversation', async () => {
  expect(await anna.page('two')).toMatchObject({ languageIso: 'en_GB', data: { form: 'newer' } })
  await anna.open('1', { older: true })
  // The language travels with a step and is stored in the conversation. The page request that
  // follows names no language, so the German answer shows that it was kept.
  await anna.request('dispatcher--/menu', { target: 'two', langID: 'de' })
  expect(await anna.page('two')).toMatchObject({ languageIso: 'de_DE', isOlder: true, data: { form: 'older' } })
})

test('"getHtml" leads to the page of the component, with the other parameters', async () => {
  const answer = await anna.call('test.two', 'getHtml', { objName: 'x' })
  // The server address serves as a base in case the location is only a path. The query must hold
  // the conversation id and the extra field, but neither the action nor the component name.
  const { pathname, searchParams } = new URL(answer.headers.get('location')!, server.address)
  expect([pathname, Object.fromEntries(searchParams)]).toEqual([
    '/web/vehicleRepair/two.tmpl',
    { objName: 'x', cid: anna.cid },
  ])
})

test('chapters come as their user left them', async () => {
  const tell = (action: string, fields: Record<string, string | string[]>) =>
    anna.call('chapterSortingRemoteHelper', action, fields)
  const chaptersFor = async (visitor: Visitor) =>
    (await visitor.page('one')).data.chapters.map(({ id, open }) => `${id} ${open}`)
  await anna.page('one')
  // "gone" is no chapter of the page and has to be dropped. "b" is missing from the order and is
  // expected to stay in the middle, which gives c, b, a.
  await tell('setChapterOrder', { page: 'one', 'chapters[]': ['c', 'gone', 'a'] })
  // A chapter that was just closed, and a panel that was just opened.
  await tell('toggleChapter', { page: 'one', chapterId: 'a', open: 'true' })
  // Both calls send open "true", yet "a" must end closed and "c" open. What differs is the `page`
  // field, which only the call for the chapter has.
  await tell('toggleChapter', { chapterId: 'c', open: 'true' })
  expect(await chaptersFor(anna)).toEqual(['c true', 'b true', 'a false'])
  // Another user on the same contract sees the defaults of the page, so the arrangement belongs to
  // the user and not to the contract.
  const ben = await (await new Visitor(server).signIn('ben@example.org')).open('1')
  expect(await chaptersFor(ben)).toEqual(['a true', 'b true', 'c false'])
})
