/*
 * Drives the web pages' actions over HTTP and compares both the answers and what the store holds
 * afterwards. Before each test a fresh server starts, Anna signs in and opens contract HH-4102, so
 * tests may change data freely. Work reaches a contract in two ways: `save` goes through Anna's
 * page and its conversation, `saveInApp` writes straight to the store as the app does, and many
 * tests let the two meet. `contract` is a snapshot from before the test's changes, while
 * `stored()` reads the present state of the contract with the same id.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import type { ContractListData } from '../../www/zod/standIn/records.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer, type RunningServer } from '../app.ts'
import { joinTables } from '../joinTables.ts'
import {
  changeContract,
  createContract,
  findContract,
  listContracts,
  type Contract,
} from '../offlineService/contracts.ts'
import { saveWork } from '../offlineService/work.ts'
import { addToOutbox } from '../outbox.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { Visitor } from './testing/visitor.ts'

const helper = 'zaziduvarureriv.ZidAdRemoteHelper'
let server: RunningServer
let anna: Visitor
let contract: Contract

const contractNamed = (name: string) => listContracts(server.world.store, 'nordlicht').find((one) => one.name === name)!
const stored = () => findContract(server.world.store, contract.id)

beforeEach(async () => {
  server = await startServer({ notesRequests: true })
  contract = contractNamed('HH-4102')
  // The conversation remembers the opened contract, so the later calls to the helper send no
  // contract id. Without this step they would be answered with 409.
  anna = await (await new Visitor(server).signIn()).open(contract.id)
})
afterEach(() => server.close())

/**
 * It has no lnr, as a new position does not; the number is given when it is stored, and tests that
 * change or remove a position read it back first.
 */
const door = (more: Partial<RepairPosition> = {}) =>
  ({ type: 1, processNumber: 5090, repairCode: 'E', ...more }) as RepairPosition
/**
 * The lists are sent even when empty, because work without them is refused with 400.
 */
const changes = (some: { added?: RepairPosition[]; modified?: RepairPosition[]; removed?: number[] }) => ({
  added: [],
  modified: [],
  removed: [],
  italiaOverwritesAdded: [],
  italiaOverwritesModified: [],
  italiaOverwritesRemoved: [],
  ...some,
})
/**
 * `more` is spread last, so it can add fields to the request or replace one, such as the
 * conversation's cid.
 */
const save = (visitor: Visitor, some: Parameters<typeof changes>[0], more = {}) =>
  visitor.call(helper, 'saveAndRecalculate', { positionsData: JSON.stringify(changes(some)), ...more })
/**
 * This goes past the page and its conversation, so the open page still has the old positions until
 * its next save is answered.
 */
const saveInApp = (some: Parameters<typeof changes>[0]) =>
  saveWork(server.world.store, contract.id, { positionsData: changes(some) })

describe('signing in', () => {
  // Returns the bare answer and leaves `anna` signed in as she was, so status and cookies can be
  // looked at even where the sign-in fails.
  const signIn = (email: string, more = {}) =>
    new Visitor(server).request('signIn', { email, password: 'test', ...more })

  test('sets a cookie that scripts and other sites can not use, and keeps the password out of the log', async () => {
    const [cookie] = (await signIn('ben@example.org')).headers.getSetCookie()
    expect(cookie).toMatch(/; HttpOnly/)
    expect(cookie).toMatch(/; SameSite=Strict/)
    expect(JSON.stringify(server.control.received('signIn'))).not.toContain('password')
  })

  // The last row answers 200 and still sets no cookie, so the status alone does not tell whether
  // there is a session.
  test.each([
    ['a wrong password', 'anna@example.org', { password: 'wrong' }, 401],
    ['a user who owes a code', 'sam@example.org', {}, 403],
    ['a locked account', 'leo@example.org', {}, 403],
    ['a company that is not the user’s', 'carla@example.org', { company: 'other' }, 200],
  ])('gives no session for %s', async (_, email, more, status) => {
    const answer = await signIn(email, more)
    expect([answer.status, answer.headers.getSetCookie()]).toEqual([status, []])
  })

  test('ends with the action "logout"', async () => {
    // Conversation ids are random UUIDs, so "-1" belongs to none: signing out does not depend on
    // an open conversation.
    await anna.call('authenticator', 'logout', { cid: '-1' })
    expect((await anna.call(helper, 'reload')).status).toBe(401)
  })
})

test('what is not the caller’s, or not known, is refused and changes nothing', async () => {
  // The stranger has Anna's cid but no session, Ben has a session of his own and her cid. The
  // first is answered with 401, the second with 404, as if the conversation did not exist.
  const stranger = Object.assign(new Visitor(server), { cid: anna.cid })
  const ben = Object.assign(await new Visitor(server).signIn('ben@example.org'), { cid: anna.cid })
  const carla = await new Visitor(server).signIn('carla@example.org', { company: 'alpenblick' })
  const { store } = server.world
  const mail = { channel: '', recipients: [], subject: '', body: '', clientId: 'nordlicht' }
  const attachments = [{ filename: 'a', type: 'text/plain', bytes: Buffer.from('a') }]
  const { id } = addToOutbox(store, { ...mail, attachments }).attachments[0]!
  const added = [door()]
  // Each entry pairs an answer with the status it should have, and the calls run one after another
  // while the object is built. "constructor" is a name that plain objects inherit, so looking up a
  // page or an action in a table must not find it. JSON.parse returns `any`, which lets the 7 pass
  // the compiler as a position.
  const answers = {
    'no sign-in': [await save(stranger, { added }), 401],
    'another user’s conversation': [await save(ben, { added }), 404],
    'an unknown conversation': [await save(anna, { added }, { cid: 'x' }), 404],
    'no open contract': [await save(carla, { added }), 409],
    'another company’s contract': [
      await carla.call('standIn.contractListPage', 'openContract', { contractId: contract.id }),
      404,
    ],
    'another company’s attachment': [await carla.call('standIn.outboxPage', 'getAttachment', { id }), 404],
    'an unknown page': [await anna.request('dispatcher--/page', { pageName: 'constructor' }, 'GET'), 404],
    'an unknown target': [await anna.request('dispatcher--/menu', { target: 'nowhere' }), 404],
    'an action of another component': [await anna.call('some.OtherHelper', 'reload'), 501],
    'an unknown action': [await anna.call(helper, 'constructor'), 501],
    'unreadable work': [await anna.call(helper, 'saveAndRecalculate', { positionsData: '{' }), 400],
    'work without its lists': [await anna.call(helper, 'saveAndRecalculate', { positionsData: '{}' }), 400],
    'a position that is none': [await save(anna, { added: [JSON.parse('7')] }), 400],
  } as const
  for (const [what, [answer, status]] of Object.entries(answers)) expect(answer.status, what).toBe(status)
  // One comparison at the end covers the whole series: had a refused call stored its door, the
  // contract would differ from the snapshot.
  expect(stored()).toEqual(contract)
  const { contracts } = (await carla.page<ContractListData>('contractListPage')).data
  expect(contracts.map(({ id }) => id)).not.toContain(contract.id)
})

test('the list of contracts numbers the calculations of a case as the app does, also after one was deleted', async () => {
  const { store } = server.world
  const { caseId } = contractNamed('HB-2087')
  // The first calculation goes and the second stays. Numbered by its place in the list it would
  // become 1; it has to remain 2.
  store.collection<CaseRecord>('case').update(caseId!, ({ calculations }) => void calculations.calculations.shift())
  const { contracts } = (await anna.page<ContractListData>('contractListPage')).data
  expect(contracts.filter(({ name }) => name === 'HB-2087')).toMatchObject([{ calculationNumber: 2 }])
})

test('a position of an unknown type does not take the list of contracts from the company', async () => {
  // The type is a number by declaration, so JSON.parse brings the text past the compiler. The
  // inherited name is the hard case for a lookup by type.
  await save(anna, { added: [door({ type: JSON.parse('"constructor"') })] })
  expect((await anna.page<ContractListData>('contractListPage')).data.contracts).not.toEqual([])
})

test('a repair is compared with the price that is listed for a new part, not with what a discount on the contract leaves of it', async () => {
  const discount = { value: 500, mode: 0 }
  const activityRelatedData = { SparePartFactor: { discount }, LabourCostFactor: { discount } }
  saveWork(server.world.store, contract.id, { activityRelatedData })
  const answer = await anna.call(helper, 'costCompareMulti', {
    positions: JSON.stringify([door({ processNumber: 5010 }), door({ processNumber: 5230 })]),
  })
  // The amounts are those without the discount. Two positions were asked about, and toEqual also
  // demands that 5230 is absent from the answer.
  expect(await answer.json()).toEqual({ 5010: { parts: 612, work: 322.4 } })
})

test('the page of a contract that is gone can still be left', async () => {
  // Anna's conversation still points to the deleted contract when she follows the link.
  server.world.store.collection('contract').delete(contract.id)
  const answer = await anna.request('dispatcher--/menu', {
    source: 'graphicalPartSelectionPage',
    target: 'contractListPage',
  })
  expect(await answer.text()).toContain('contractListPage.tmpl')
})

// The first two addresses carry the cid and lead to the page itself, which then asks for the
// sign-in; only "logout" goes to the start page.
test.each([
  ['calculationResultPage', /calculationResultPage\.tmpl\?cid=/],
  ['globalNext', /modelPage\.tmpl\?cid=/],
  ['logout', /^\/web\/$/],
])('a link to %s leads to a page that asks for the sign-in when the session is over', async (target, address) => {
  await anna.call('authenticator', 'logout', { cid: '-1' })
  const link = { componentName: 'vehicleRepair.modelPage', action: 'submit', target }
  const answer = await anna.request('dispatcher--/menu', link, 'GET')
  // The address is read from the header of the redirect, so what the page behind it answers plays
  // no part.
  expect(answer.headers.get('location')).toMatch(address)
})

test('the keyboards on the screen follow the user’s setting', async () => {
  const keyboards = async () => (await anna.page('graphicalPartSelectionPage')).isHasVirtualKeyboard
  expect(await keyboards()).toBe('false')
  await anna.call('vehicleRepair.settingsPage', 'saveGraphicalPartSelectionData', { chkShowCalculators: 'true' })
  expect(await keyboards()).toBe('true')
})

describe('work that the app saves while the page is open', () => {
  // Keeps three fields for comparison. A missing price or time becomes undefined, which toEqual
  // ignores, so the expected lines may leave it out.
  const lines = () => stored().positions.map(({ processNumber, price, time }) => ({ processNumber, price, time }))
  // Runs after the outer beforeEach and replaces `contract`, so `stored`, `saveInApp` and `save`
  // now work on contract 1, which has no positions yet. The page loads that empty state; what the
  // app saves afterwards is news to it.
  beforeEach(async () => {
    contract = createContract(server.world.store, '1')
    await anna.open('1')
    await anna.call(helper, 'getInitialData')
  })

  test('stays, and the page learns of it', async () => {
    saveInApp({ added: [door({ processNumber: 4010 })] })
    // The page sends just its own door and knows nothing of 4010. Its save must add to the stored
    // list, not replace it, and the answer brings the page both.
    const answer = await save(anna, { added: [door()] })
    expect(lines()).toEqual([{ processNumber: 4010 }, { processNumber: 5090 }])
    expect(await answer.json()).toMatchObject({ positionsData: { allPositions: stored().positions } })
  })

  test('gives a part the later of two works that rule each other out', async () => {
    const codes = () => stored().positions.flatMap((own) => (own.processNumber === 5090 ? [own.repairCode] : []))
    for (const repairCode of ['E', 'L']) saveInApp({ added: [door({ repairCode })] })
    await save(anna, { added: [door({ repairCode: 'I' })] })
    expect(codes()).toEqual(['L', 'I'])
    // Marked as an extension, E no longer drives out I.
    await save(anna, { added: [door({ isExtensionPos: true })] })
    expect(codes()).toEqual(['L', 'I', 'E'])
    await save(anna, { added: [door({ type: 7, repairCode: 'I' })] })
    expect(codes()).toEqual(['L', 'I'])
  })

  test('counts once when both have marked the same, with the values of both', async () => {
    // Both doors agree in type, part and repair code, so they become one position: the time of 9
    // comes from the app, the price of 10 from the page.
    saveInApp({ added: [door({ time: 9 })] })
    await save(anna, { added: [door({ price: 10 })] })
    expect(lines()).toEqual([{ processNumber: 5090, price: 10, time: 9 }])
  })

  test('stays in a position of which the page changes something else', async () => {
    const repair = door({ price: 10, manualWorkTime: 1, time: 2 })
    await save(anna, { added: [repair] })
    const position = stored().positions.at(-1)!
    saveInApp({ modified: [{ ...position, price: 20, time: 3 }] })
    // The page sends the whole position, still with price 10 and time 2. Those equal what it was
    // told, so they are no changes of its own, and the app's 20 and 3 stay; the discount is new
    // and is taken.
    await save(anna, { modified: [{ ...position, discountPercentage: 5 }] })
    const [both] = stored().positions
    expect(both).toMatchObject({ price: 20, time: 3, discountPercentage: 5 })
    saveInApp({ modified: [{ ...both!, time: 4 }] })
    // Without the price, and with a flat wage in place of the time.
    const { price: _, ...changed } = { ...both!, manualWorkTime: 2, workFlatRate: 90 }
    await save(anna, { modified: [changed] })
    // The app has set the time to 4, yet the page's 3 is kept. The page has changed the wage
    // itself, and then its time goes with it. In the earlier save, where it changed just the
    // discount, the app's time won.
    expect(stored().positions).toMatchObject([{ manualWorkTime: 2, workFlatRate: 90, time: 3, discountPercentage: 5 }])
    // A field that the page was told and no longer sends counts as removed, so the price does not
    // come back from the store.
    expect(stored().positions[0]).not.toHaveProperty('price')
  })

  test('stays beside the zeros that a dialog writes into fields which nobody has filled in', async () => {
    await save(anna, { added: [door()] })
    const position = stored().positions.at(-1)!
    const inApp = { manualWorkTime: 1, time: 3, preDamagePercentage: 30, partNumber: '900 100' }
    saveInApp({ modified: [{ ...position, ...inApp }] })
    // The position had none of these fields, so zero and false count as not filled in. Taken as
    // changes, they would wipe out the app's manualWorkTime of 1 and its previous damage of 30
    // percent.
    const untouched = { manualWorkTime: 0, preDamage: false, partNumberOrigin: 0 }
    await save(anna, { modified: [{ ...position, ...untouched, price: 10 }] })
    expect(stored().positions).toMatchObject([{ ...inApp, price: 10 }])
  })

  test.each([
    [{ preDamage: true }, { preDamagePercentage: 30 }],
    [{ preDamagePercentage: 30 }, { preDamageFlatValue: 120 }],
  ])('gives way where both have entered previous damage: %o, then %o', async (inApp, onPage) => {
    await save(anna, { added: [door()] })
    const position = stored().positions.at(-1)!
    saveInApp({ modified: [{ ...position, ...inApp }] })
    await save(anna, { modified: [{ ...position, ...onPage }] })
    // Here toEqual is needed: the app's entry for the previous damage must be gone, not merely
    // joined by the page's. In the second row the 30 percent give way to the flat 120.
    expect(stored().positions).toEqual([{ ...position, ...onPage }])
  })

  test('does not swallow a change of a position that the app has removed', async () => {
    const [position] = saveInApp({ added: [door()] }).positions
    saveInApp({ removed: [position!.lnr!] })
    // The lnr sent here is no longer stored. The change is kept by entering the position again,
    // with its new price.
    await save(anna, { modified: [{ ...position!, price: 10 }] })
    expect(lines()).toEqual([{ processNumber: 5090, price: 10 }])
  })
})

test.each([
  ['another user holds the case', 'HH-4102', { userId: 'user-ben' }, /Ben Okafor/],
  ['another user has the case on a device', 'HH-4102', { offlineUserId: 'user-ben' }, /Ben Okafor/],
  ['the case is closed', 'HH-4079', {}, /Closed/],
])('while %s the page is read-only, and storing is refused', async (_, name, lock, reason) => {
  contract = contractNamed(name)
  await anna.open(contract.id)
  // The lock is set after the contract was opened, so the page, the initial data and each save
  // have to look at it afresh. For the closed case the record is empty, and the reason comes from
  // elsewhere.
  server.world.store.collection('caseLock').set(contract.caseId!, lock)
  const { data } = await anna.page('graphicalPartSelectionPage')
  expect(data).toMatchObject({ isReadOnly: true, isReadonly: true, readOnlyReason: expect.stringMatching(reason) })
  expect(await (await anna.call(helper, 'getInitialData')).json()).toMatchObject({
    configurationData: { readOnly: true },
  })
  expect((await save(anna, { added: [door()] })).status).toBe(423)
  // The empty text would take a work number away, so it counts as storing and is refused like the
  // door.
  expect((await anna.call(helper, 'saveAndRecalculate', { lacquerExtWorkNumber: '' })).status).toBe(423)
  // The status is not checked here; what matters is that the goodwill sent along leaves the
  // contract as it was.
  await anna.call(helper, 'saveAndRecalculate', { recalculation: 'true', goodwillData: '{"dvnMap":{}}' })
  expect(stored()).toEqual(contract)
})

test.each([
  ['zavodiDudezClicked', ['Rear door left']],
  ['zavodiDudezClickedExtendedSelection', ['Door handle', 'Front door']],
])('with %s the portal is asked for %j', async (asked, names) => {
  createContract(server.world.store, '1', { name: 'One door' })
  await anna.open('1')
  // The plain click ignores this list and asks for the one position of the contract, 6010. The
  // extended selection asks for the parts listed: the first entry gives one name although it has
  // two numbers, and the unknown number and the null give none.
  const parts = [{ dvn: 5070, dvn2: 5071 }, { dvn2: 5011 }, { dvn: 99_999 }, null]
  const answer = await save(
    anna,
    { added: [door({ processNumber: 6010 })] },
    { [asked]: 'true', zavodidudezSelectedData: JSON.stringify(parts) },
  )
  const { zavodiDudezEasySearchUrl } = (await answer.json()) as { zavodiDudezEasySearchUrl: string }
  expect(new URL(zavodiDudezEasySearchUrl).searchParams.getAll('search')).toEqual(names)
})

test('the work number of an outside paint shop is kept, confirmed, and can be taken away', async () => {
  // The order matters: the empty text comes second and has to remove the "LA 12" stored before it.
  for (const lacquerExtWorkNumber of ['LA 12', '']) {
    const answer = await anna.call(helper, 'saveAndRecalculate', { lacquerExtWorkNumber })
    expect(await answer.json()).toMatchObject({ lacquerExtWorkNumber })
    // This save does not mention the work number, and must leave it as it is.
    await save(anna, { added: [door()] })
    expect(await (await anna.call(helper, 'getInitialData')).json()).toMatchObject({
      configurationData: { lacquerExtWorkNumber, lacquerExtWorkNumberSaved: lacquerExtWorkNumber },
    })
  }
})

test.each([true, false])('the part selection asks for wear as the contract says: %s', async (hasWearCalculation) => {
  changeContract(server.world.store, contract.id, (changed) => (changed.order = { hasWearCalculation }))
  expect(await (await anna.call(helper, 'getInitialData')).json()).toMatchObject({
    configurationData: { wearCalculation: hasWearCalculation },
  })
})

test('the search offers to go beyond the drawings, and then finds what none of them shows', async () => {
  const { configurationData } = await (await anna.call(helper, 'getInitialData')).json()
  expect(configurationData.isExtendedPartDataAvailable).toBe(true)
  const find = async (onlyGraphics: string) =>
    (await anna.call(helper, 'searchParts', { searchType: '0', searchText: 'clips', onlyGraphics })).json()
  expect(await find('true')).toEqual([])
  // The flag travels as text, so "false" has to be read as no, although a non-empty string is
  // truthy in JavaScript.
  expect(await find('false')).toMatchObject([{ desc: 'Door trim clips, set' }])
})

test('the chosen goodwill comes back at the next start; a page that knows of none leaves it alone', async () => {
  const chosen = JSON.stringify({ rulesetId: '2L', dvnMap: { 5010: [{ APN: '12', time: 0.4 }] } })
  const cleared = JSON.stringify({ dvnMap: {} })
  // The rounds build on each other. "{}" has no dvnMap, so the choice of the first round stays; an
  // empty dvnMap is a choice of nothing and replaces it.
  for (const [goodwillData, kept] of [
    [chosen, chosen],
    ['{}', chosen],
    [cleared, cleared],
  ] as const) {
    await anna.call(helper, 'saveAndRecalculate', { goodwillData })
    expect(await (await anna.call(helper, 'getInitialData')).json()).toHaveProperty('goodwillPreviousSelection', kept)
  }
})

test('the user’s own hold on the case, from the app, is no obstacle', async () => {
  // The same record with Ben's id makes the page read-only and the save end in 423.
  server.world.store.collection('caseLock').set(contract.caseId!, { userId: 'user-anna' })
  expect((await save(anna, { added: [door()] })).status).toBe(200)
})

test.each([
  [false, 0],
  [true, 1],
])('a connection can be made to break (after the work: %s)', async (after, more) => {
  // With `after` false the work is not done; with true it is stored and just the answer is lost.
  // The caller sees the same failed fetch in both cases, so only the store shows the difference of
  // one position.
  server.control.disturb('saveAndRecalculate', { kind: 'break', after })
  await expect(save(anna, { added: [door()] })).rejects.toThrow('fetch failed')
  expect(stored().positions).toHaveLength(contract.positions.length + more)
})

test('a call that comes again adds nothing, unless its line has gone; a second line like it is added', async () => {
  const line: RepairPosition = { type: 2, repairCode: 'E', processName: 'Clip', price: 2, internalId: 20 }
  const clips = () => stored().positions.filter(({ processName }) => processName === 'Clip')
  // The same line with internalId 20 arrives three times, as when a page repeats a call whose
  // answer was lost, and is stored once.
  for (let times = 0; times < 3; times++) await save(anna, { added: [line] })
  expect(clips()).toHaveLength(1)
  saveInApp({ removed: [clips()[0]!.lnr!] })
  await save(anna, { added: [line] })
  // It differs from the line before in its internalId alone, and that makes it a second clip
  // rather than a repeat: 20, entered again after its removal, and 21 give two.
  await save(anna, { added: [{ ...line, internalId: 21 }] })
  expect(clips()).toHaveLength(2)
})

test('tables that answer the same thing twice can not be joined', () => {
  // The message names the key that both tables have. The key "b", which is in one of them, is no
  // obstacle.
  expect(() => joinTables<Record<string, number>>({ a: 1 }, { b: 2, a: 3 })).toThrow('"a"')
})
