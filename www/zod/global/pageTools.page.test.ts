/*
 * Runs the page's tools in a browser against a server whose answers each test makes up. The
 * function given to answeringPage turns a request into its answer, and the list that comes back
 * holds the requests for later checks. Dialogs are judged by the text that they show and used by
 * clicking. Where the outcome arrives later, the test polls for it.
 */
import { expect, test } from 'vitest'
import { answeringPage, outOfOrder } from '../testing/answeringPage.ts'
import { helpAddress } from './tools/help.ts'

const texts = (selector: string) => [...document.querySelectorAll(selector)].map((one) => one.textContent)
const click = (selector: string) => document.querySelector<HTMLElement>(selector)!.click()

test('the address of the help is made of the page path and the record', () => {
  answeringPage(() => ({}), { remoteStaticServer: { css: '', js: '', touchTime: 7 } })
  const help = { host: 'https://help.example', port: 81, pv: 'pro', lang: 'de', data: 'D', level: 'expert' } as const
  expect(helpAddress(help, '/Mervalo/calculationResult.xhtml')).toBe(
    'https://help.example:81/Mervalo/pro_de/calculationResult.htm?7&country=D&level=expert',
  )
  expect(helpAddress(help, '/start.xhtml')).toContain(':81/pro_de/start.htm')
})

test('the choice in the release notes is sent at the first closing, and then only when it has changed', async () => {
  const notes = { releasenotes: { a: '<b>New' }, isReleaseNoteChecked: true }
  const requests = answeringPage(() => ({}))
  zavInstance.releaseNotesData = notes
  // Without a product variant no dialog opens, even though there are notes.
  await zavInstance.openReleaseNotesOnStartup(notes, null, 'Product', '1')
  expect(texts('dialog')).toEqual([])
  // The saved choice starts as true. The first closing sends it, the second finds it unchanged and
  // sends nothing, and the third sends false, so three closings make two requests.
  for (const isToggled of [false, false, true]) {
    await zavInstance.openReleaseNotesOnStartup(notes, 'pro', 'Product', '1', 'data:,')
    // The tag in the note is expected as plain text, so notes must not be read as markup.
    expect(texts('#releasenotesTitle, .releasenoteItem li')).toEqual(['New in Product 1', '<b>New'])
    if (isToggled) click('#show_on_startup')
    click(isToggled ? '.zidAdDialogClose' : '.btn_yes')
    await expect.poll(() => zavInstance.isReleaseNotesChecked).toBe(!isToggled)
  }
  expect([requests.map(({ showonstartup }) => showonstartup), notes.isReleaseNoteChecked]).toEqual([
    ['true', 'false'],
    false,
  ])
})

// The two blanks come from the type, which is matched with its own trailing blank, and from the
// template that adds another. That is also why COMMIT, which has no table, ends in a blank. A name
// stops at the dot, so of "schema.tab" only "schema" is left.
test.each([
  ['SELECT a, b FROM T1 JOIN T2 ON x', 'SELECT  T1, T2'],
  ['INSERT INTO ORDERS (a) VALUES (1)', 'INSERT INTO  ORDERS'],
  ['COMMIT', 'COMMIT '],
  ['select * from schema.tab', 'select  schema'],
  ['delete from x where y in (select z from w)', 'delete from  x, w'],
  ['nothing', ''],
])('the preview of "%s"', (sql, preview) => expect(zavInstance._extractSqlPreview(sql)).toBe(preview))

test('statistics are fetched once for each request, never for their own, and their statements can be sorted', async () => {
  const statements = [
    { debugSQL: 'SELECT 1 FROM slow', totalTimeTxt: '10 ms' },
    { debugSQL: 'SELECT 1 FROM quick', totalTimeTxt: '9 ms' },
  ]
  // Each answer names its own request in the headers, those for the statistics included. Were
  // these not passed over, every fetch would set off the next.
  const requests = answeringPage(({ componentName, action, actionLastCall }) =>
    Response.json(actionLastCall ? { request: actionLastCall, data: { count: 2, statements } } : true, {
      headers: { sqlStatisticsComponent: componentName!, sqlStatisticsAction: action! },
    }),
  )
  await zavInstance.activateSqlStatistics(true)
  // The second activation must not lead to a second fetch for the request below.
  await zavInstance.activateSqlStatistics(true)
  await zavInstance.ajaxCall({ componentName: 'a.page', action: 'load' })
  await expect.poll(() => texts('.request > :first-child, .sql')).toEqual(['load', 'SELECT  slow', 'SELECT  quick'])
  expect(requests.flatMap(({ actionLastCall }) => actionLastCall ?? [])).toEqual(['load'])
  click('[data-member="totalTimeTxt"]')
  // Sorted as text, "10 ms" would stay ahead of "9 ms". The expected order shows that the numbers
  // are compared.
  expect(texts('.statement > :nth-child(2)')).toEqual(['2', '1'])
})

// A check that fails for technical reasons lets the number pass and tells the user, whereas a
// negative answer returns false without a notice.
test.each([
  [{ checksumVerification: 'nok' }, false, []],
  [{ checksumVerification: 'ok' }, true, []],
  [outOfOrder(), true, ['The check digits of the VIN could not be checked.']],
])('the answer %j to the check of a VIN', async (answer, fits, notices) => {
  const requests = answeringPage(() => answer)
  expect(await zavInstance.verifyVinWithChecksum('WVW1', '42', 'a.page')).toBe(fits)
  expect(requests).toMatchObject([{ componentName: 'a.page', vin: 'WVW1', checksum: '42' }])
  expect(texts('#svTitleLabel')).toEqual(notices)
})

test('a date may lie a year from the construction time, unless the page is for repairs', () => {
  answeringPage(() => ({}))
  // Only the year varies, so the filter shows both ends of the range: 2010 to 2012 pass, 2009 and
  // 2013 don't.
  const passes = (year: number) => zavInstance.validateReleaseRestriction(`31.12.${year}`, null, 5001)
  expect([2009, 2010, 2011, 2012, 2013].filter(passes)).toEqual([2010, 2011, 2012])
  expect(zavInstance.validateReleaseRestriction('5001', null, new Date(2013, 0))).toBe(false)
  // With nothing to compare with, the date passes.
  expect(zavInstance.validateReleaseRestriction('01.01.2013', null, null)).toBe(true)
  zavInstance.releaseRestriction = () => 'REPAIR'
  expect(passes(2013)).toBe(true)
})

test('whatever could run is taken out of markup', async () => {
  // The handler, the upper-case script element with its line break and the outer blanks all go,
  // while the harmless tag stays.
  const cleaned = await zavInstance.checkXSSAttacks(' <b onclick="x()">a</b><SCRIPT async>\nx()</SCRIPT> ')
  expect(cleaned).toBe('<b>a</b>')
})
