/*
 * Tests, over HTTP, what signed-in users can store and see: contract entries, settings, SQL
 * statistics and help. One server and one visitor serve the whole file, so settings and the open
 * conversation carry over from test to test. Tests that need a contract create it under the id "1"
 * and open it before they call an action. Results are read from the answers or directly from the
 * server's store.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { createContract, findContract } from '../offlineService/contracts.ts'
import { helpTopics } from './help/texts.ts'
import { pages } from './pages.ts'
import { Visitor } from './testing/visitor.ts'
import type { WebPage } from './webPage.ts'

let server: RunningServer
let anna: Visitor
// The sign-in needs the address of the running server, so the server has to be up first.
beforeAll(async () => {
  server = await startServer()
  anna = await new Visitor(server).signIn()
})
afterAll(() => server.close())

/**
 * A valid report as the single form field `data`. What is passed in `more` comes last and replaces
 * the default, so a case names only what makes it special.
 */
const report = (more: object) => ({
  data: JSON.stringify({ damageDesc: 'a', accidentDesc: '', selCheckBoxes: [], ...more }),
})
/**
 * Component and action as a fixed pair, so that it can be spread into the first two parameters of
 * `call`.
 */
const setReport = ['vehicleRepair.graphicalPartSelectionPage', 'setDamageDialogJson'] as const
const setOrderComment = ['vehicleRepair.calculationEventRemoteHelper', 'ajaxCall'] as const
const setPartComment = ['comment.RemoteHelper', 'saveComment'] as const

// The rows with 400 send unusable input to a contract that may be changed: markup as a check box,
// a text of 4001 characters, a comment without its text, and `__proto__` as a part number. The
// rows with 423 send well-formed input, so there the refusal comes from the profile alone.
test.each([
  ['standard', 400, setReport, report({ selCheckBoxes: ['<svg>'] })],
  ['standard', 400, setReport, report({ damageDesc: 'x'.repeat(4001) })],
  ['standard', 400, setOrderComment, { mode: 'saveOrderComments' }],
  ['standard', 400, setPartComment, { dvn: '__proto__', dvnTxt: 'a' }],
  ['readOnly', 423, setReport, report({})],
  ['readOnly', 423, setOrderComment, { mode: 'saveOrderComments', txtOrderComment: 'a' }],
  ['readOnly', 423, setPartComment, { dvn: '5010', dvnTxt: 'a' }],
] as const)(
  'a %s contract refuses with %i and stays as it is: %j',
  async (profile, status, [component, action], fields) => {
    const { store } = server.world
    createContract(store, '1', { name: 'Empty contract', profile })
    // Taken before the contract is opened, so the comparison below covers the opening as well as
    // the refused action.
    const before = findContract(store, '1')
    await anna.open('1')
    expect((await anna.call(component, action, fields)).status).toBe(status)
    expect(findContract(store, '1')).toEqual(before)
  },
)

test('of two who have the damage report open each keeps what the other wrote; of one text for two the later is warned', async () => {
  const { store } = server.world
  createContract(store, '1', { name: 'Empty contract' })
  await anna.open('1')
  const first = { damageDesc: 'Door', accidentDesc: '', selCheckBoxes: ['chkBox_1_1', 'chkBox_1_2'] }
  // Sends the report as the page showed it along with the report as entered. Both start from
  // `first`, so a caller names only the differences.
  async function save(shown: object, entered: object): Promise<unknown> {
    const [before, data] = [shown, entered].map((more) => JSON.stringify({ ...first, ...more }))
    return (await anna.call(...setReport, { shown: before!, data: data! })).json()
  }
  const stored = () => findContract(store, '1').damageReport
  await anna.call(...setReport, { data: JSON.stringify(first) })
  // Both saves claim to have seen `first`. This one removes 1_1 and adds 5_5; the next still lists
  // 1_1 but only adds 2_1. Merged by what each changed, 1_2, 2_1 and 5_5 remain, and 1_1 does not
  // come back.
  await save({}, { accidentDesc: 'Parking', selCheckBoxes: ['chkBox_1_2', 'chkBox_5_5'] })
  await save({}, { damageDesc: 'Door, left', selCheckBoxes: ['chkBox_1_1', 'chkBox_1_2', 'chkBox_2_1'] })
  const both = {
    damageDesc: 'Door, left',
    accidentDesc: 'Parking',
    selCheckBoxes: ['chkBox_1_2', 'chkBox_2_1', 'chkBox_5_5'],
  }
  expect(stored()).toEqual(both)

  // This page still shows "Door" while "Door, left" is stored, so both sides have changed the same
  // text.
  const late = { damageDesc: 'Door, right' }
  expect(await save({}, late)).toEqual({
    error: expect.stringContaining('"Door, left"'),
    replaced: { damageDesc: 'Door, left' },
  })
  // The warned save has stored nothing. Sent again with the current text as the one shown, it goes
  // through.
  expect(stored()).toEqual(both)
  await save({ damageDesc: 'Door, left' }, late)
  expect(stored()).toEqual({ ...both, ...late })
})

test('settings reach the part selection; an emptied work number is the standard one again', async () => {
  createContract(server.world.store, '1', { name: 'Empty contract' })
  await anna.open('1')
  // Saves through the settings page but reads through the part selection, so the value has to pass
  // from one to the other.
  async function configurationAfter(fields: Record<string, string>): Promise<unknown> {
    await anna.call('vehicleRepair.settingsPage', 'saveGraphicalPartSelectionData', fields)
    const answer = await anna.call('zaziduvarureriv.ZidAdRemoteHelper', 'getInitialData')
    return ((await answer.json()) as { configurationData: unknown }).configurationData
  }
  const chosen = { lacquerAutomatics: true, fiWorkNumberSetting: 70 }
  expect(await configurationAfter({ chkLacquerAutomatics: 'true', fiWorkNumberSetting: '70' })).toMatchObject(chosen)
  // The unreadable number "x" leaves both settings as they were, even the "false" sent beside it.
  expect(await configurationAfter({ chkLacquerAutomatics: 'false', fiWorkNumberSetting: 'x' })).toMatchObject(chosen)
  expect(await configurationAfter({ fiWorkNumberSetting: '' })).toMatchObject({ ...chosen, fiWorkNumberSetting: 1000 })
})

test('SQL statistics are for assessors only', async () => {
  // A visitor of her own has a cookie of her own, so Anna stays signed in beside her.
  const bodyShop = await new Visitor(server).signIn('dana@example.org')
  const activate = (visitor: Visitor) =>
    visitor.call('global.SQLStatisticHelper', 'activateSQLStatistics', { activate: 'true' })
  // Has to run before the pages are fetched below: Anna's page carries statistics only once they
  // are switched on.
  expect([(await activate(bodyShop)).status, await (await activate(anna)).json()]).toEqual([403, true])
  expect((await bodyShop.page('contractListPage')).data).not.toHaveProperty('debug_sqlStatistics')
  expect((await anna.page('contractListPage')).data).toHaveProperty('debug_sqlStatistics.data.statements.0.debugSQL')
})

test('every page that shows the help menu has a help of its own', () => {
  const forTrying = /^trial/
  const shown = Object.entries<WebPage>(pages).filter(([name, { isBare }]) => !isBare && !forTrying.test(name))
  // Comparing the list of names with an empty one makes a failure print the pages that lack a help
  // text.
  expect(shown.map(([name]) => name).filter((name) => !(name in helpTopics))).toEqual([])
})
