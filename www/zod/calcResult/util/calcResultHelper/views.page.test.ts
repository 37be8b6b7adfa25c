/*
 * These tests draw results in a real browser page and judge them by what the page then holds.
 * Usually `show` builds a small result and hands it to `renderDefault`, the test clicks or chooses
 * by element id, and the texts, sizes or mocked calls are compared. The tests share one `helper`
 * object whose settings they change, so the hooks around each test give it a new host and put
 * those settings back. The server call is replaced by `notify`, which records what would have been
 * sent.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { setMarkup } from '../../../global/markup.ts'
import '../../../testing/englishPage.ts'
import type { BlanketCalculation, ResultData } from '../../model/records.ts'
import { calcResultHelper as helper } from '../calcResultHelper.ts'

let host: HTMLElement
/**
 * Copied at load, before a test has changed anything. `Object.assign` resets just the members that
 * the copy holds, so `messageTargetFunction` is named here to be sure that it goes back to null.
 */
const hooks = { ...helper, messageTargetFunction: null }
/**
 * `renderFrame` calls `.done` on the answer, so the mock has to return an object with that method.
 * It does nothing, hence no amounts arrive in these tests.
 */
const notify = vi.fn((_told: { calcTypeName: string }) => ({ done() {} }) as never)

beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'))
  host.style.cssText = 'width: 1000px; height: 400px'
  // `mockClear` empties the recorded calls and returns the mock itself, so a test counts its own
  // calls alone.
  zavInstance.ajaxCall = notify.mockClear()
})
afterEach(() => {
  // `find` searches the whole document, so a host left behind would give the next test elements
  // with the same ids.
  host.remove()
  Object.assign(helper, hooks)
})

/**
 * The cast hides that the element may be missing: the result is then null, which the test of the
 * filters relies on.
 */
const find = <Kind extends HTMLElement = HTMLInputElement>(id: string) => document.getElementById(id) as Kind
const textsOf = (selector: string): string[] => [...host.querySelectorAll(selector)].map((own) => own.textContent)
/**
 * Setting a value by script fires no event, so the change is dispatched by hand.
 */
const choose = (id: string, value: string): void =>
  void Object.assign(find(id), { value }).dispatchEvent(new Event('change'))

const list = (lblBlockTitle: string) => ({ lblBlockTitle, Common: { listData: [{ description: 'Door' }] } })
/**
 * Forty rows make a chapter higher than the scroll area. With less below a title the scrolling
 * would stop before the title reaches the top.
 */
const long = { listData: Array.from({ length: 40 }, () => ({ label: 'Name', value: 'Value' })) }

function show(more?: ResultData): ResultData {
  // `more` replaces whole members: a test that passes `common` loses the parts and extras given
  // here. `Work` is present but hidden by `_show`, so no filter is offered for it.
  const data: ResultData = {
    defaultCalculationResult: 'common',
    common: { Parts: list('Parts'), AdditionalCosts: list('Extras'), Work: { _show: 'false' }, Summary: {} },
    glass: { Parts: list('Panes'), Summary: {} },
    spo: { Parts: list('Cheaper') },
    protocol: { Common: long, Vehicle: {}, Legende: { Signs: long } },
    ...more,
  }
  helper.renderDefault(host, 'calcResult', data)
  return data
}

test('types and filters are offered as far as they exist, and a filter that a type lacks is given up', () => {
  const data = show()
  expect(textsOf('#calcResultTypeSel label')).toEqual(['Standard', 'Glass', 'Alternative parts'])
  expect(textsOf('#calcResultFilterDrop option')).toEqual(['Everything', 'Parts', 'Additional costs', 'Summary'])
  find('calcResultFilter_addCosts').click()
  expect([textsOf('.calcResultBlockTitle'), find('calcResultFilterDrop').value]).toEqual([['Extras'], 'addCosts'])
  // Glass has no additional costs, so the filter chosen before can't be kept and falls back to
  // `complete`.
  choose('calcResultCalcTypeDrop', 'glass')
  expect([textsOf('.calcResultBlockTitle'), helper.currentFilter]).toEqual([['Panes'], 'complete'])
  helper.renderPopup(host, 'calcResult', data)
  choose('calcResultCalcTypeSelDrop', 'spo')
  expect(find('calcResultFilter')).toBeNull()
  // The first drawing has no chosen type and sends an empty name. Neither the click on a filter
  // nor the opening of the popup adds a call.
  expect(notify.mock.calls.map(([{ calcTypeName }]) => calcTypeName)).toEqual(['', 'glass', 'spo'])
})

test('on a phone the wages under a filter leave their names as much room as in the whole result', () => {
  host.style.width = '390px'
  const Hours = {
    lblDescription: 'Description',
    lblTimeHours: 'Hours',
    lblWagePerHour: 'Per hour',
    lblTotal: 'Total',
    listData: [{ description: 'Body work', timeHours: '10.50', wagePerHour: '124.00', total: '1,302.00' }],
  }
  show({ common: { Parts: list('Parts'), Work: list('Work'), Summary: { Work: { Hours } } } })
  // Looked up anew at each call, since the table measured first may be gone after the filter has
  // changed.
  const width = () => host.querySelector<HTMLElement>('.calcResultWagesTable th')!.offsetWidth
  const inWholeResult = width()
  choose('calcResultFilterDrop', 'work')
  expect(width()).toBeGreaterThanOrEqual(inWholeResult)
})

// The first two rows stand on either side of the limit: at a width of 1000 a height of 601 gets
// the big navigation, 600 the small one. At a width of 390 even 700 is not enough.
test.each([
  [1000, 601, 'calcResultNaviBig'],
  [1000, 600, 'calcResultNaviSmall'],
  [390, 700, 'calcResultNaviSmall'],
])('at %d by %d the result lies below %s', (width, height, id) => {
  show()
  const panel = find('calcResult_calculation')
  panel.style.cssText = `width: ${width}px; height: ${height}px`
  panel.dispatchEvent(new CustomEvent('panelResize'))
  expect([...panel.children].filter((area) => area.checkVisibility()).map((area) => area.id)).toEqual([
    id,
    'calcResultScroll',
  ])
  // Navigation and scroll area must fill the panel exactly, with neither a gap nor an overflow.
  expect(find(id).offsetHeight + find('calcResultScroll').offsetHeight).toBe(height)
})

test('a tab is built when it is first shown, and once; a viewer tells the server nothing', () => {
  helper.isReadOnly = true
  const data = show()
  expect(find('calcResult_contract').innerHTML).toBe('')
  // The contract is visited twice, and one table afterwards proves that it was not drawn again.
  // There is no blanket data here, so the last step finds no tab and leaves the contract in view.
  for (const chapter of ['contract', 'calculation', 'contract', 'blanket']) helper.goToChapter(chapter, data)
  expect(host.querySelectorAll('#calcResult_contract:not([hidden]) table')).toHaveLength(1)
  expect(notify).not.toHaveBeenCalled()
})

test('the single page scrolls to a chapter, and to the calculation after a change of type', () => {
  show({ displayStyle: 1, depreciationData: {} })
  // The distance of a chapter's title from the upper edge of the scroll area; about 0 once it has
  // been scrolled to.
  const offsetOf = (key: string): number =>
    find(`calcResult_${key}`).getBoundingClientRect().top - find('calcResultCompleteScroll').getBoundingClientRect().top
  choose('calcResultNaviDropSmall', 'legend')
  expect(Math.abs(offsetOf('legend'))).toBeLessThan(1)
  expect(find('calcResultNaviDropSmall').value).toBe('')
  find('calcResultCompleteCalcTypeSel_glass').click()
  expect(Math.abs(offsetOf('calculation'))).toBeLessThan(1)
  expect(host.querySelector('h2:last-of-type')!.id).toBe('calcResult_deprecation')
})

test('messages are cleaned, lead to their targets and end with the light', () => {
  const follow = (helper.messageTargetFunction = vi.fn())
  const common = { messages: ['Own'], messageTargets: { Own: 'group' }, evalWarnLevel: 0, evalWarnDesc: '<Fine>' }
  show({ messages: ['A<br><script>fail()</script>'], common })
  expect(find('calcResultMessage2').innerHTML).toBe('A<br>')
  for (const number of [2, 3]) find(`calcResultMessage${number}`).click()
  // Both messages are clicked, but `messageTargets` names a target for `Own` alone, so there is
  // one call.
  expect(follow.mock.calls).toEqual([['group']])
  expect(textsOf('.calcResultEvalGreen')).toEqual(['<Fine>'])
})

test('the app shows no messages, and so always says that there is no result', () => {
  helper.mobileMode = true
  // In `renderResult` a message suppresses the warning. In the app it has to appear in spite of
  // the message `Why`.
  show({ messages: ['Why'], common: null })
  expect(textsOf('.calcResultWarning')).toEqual([expect.stringContaining('Nothing is marked')])
})

test('equipment is sorted by kind, or by the VIN and then by kind, and its texts are no markup', async () => {
  const equipment: ResultData['equipment'] = [
    { av: 1, desc: '<i>Hook', type: 'Z', manChange: '-' },
    { av: 2, desc: 'Camera', type: 'X', vin: '*' },
    { av: 10, desc: '<b>Airbag', type: 'S' },
    { av: 9, desc: 'Radio', type: 'S' },
  ]
  helper.goToChapter('vehicle', show({ equipment }))
  const names = () => textsOf('.calcResultDataTable td:nth-child(2)')
  // Kinds come in the order S, X, Z. Within S number 9 precedes 10, which a comparison as text
  // would turn round. The table may be filled later than it is drawn, hence the polling.
  await expect.poll(names).toEqual(['Radio', '<b>Airbag', 'Camera', '<i>Hook'])
  expect(textsOf('tr:has(.minusBlue16) .calcResultRemoved')).toEqual(['1', '<i>Hook'])
  host.querySelector<HTMLElement>('.calcResultDataTable th:nth-child(3)')!.click()
  await expect.poll(names).toEqual(['Camera', 'Radio', '<b>Airbag', '<i>Hook'])
})

test('flat amounts are added up while they are typed, and saved with their errors', async () => {
  const save = (helper.saveBlanketCalculation = vi.fn())
  // The saved net total of 7 doesn't match the costs of 100 on purpose: it is shown as saved until
  // something is typed.
  const blanketCalculation = {
    sparePartsCosts: 100,
    totalNet: 7,
    labourCostsCalc: 1234.5,
    vat: 19,
  } as BlanketCalculation
  helper.goToChapter('blanket', show({ blanketCalculation }))
  const totals = () => ['Net', 'Gross'].map((name) => find(`calcResultBlanketTotal${name}`).value)
  expect(totals()).toEqual(['7.00', ''])
  expect(textsOf('.calcResultHint').slice(0, 2)).toEqual(['-', expect.stringContaining('1,234.50')])

  const rest = { sparePartsCosts: 100, labourCosts: null }
  // One entry is no number, the other is negative. Both empty the totals, yet saving still goes
  // through, with null totals and the error beside them.
  for (const wrong of ['12a', '-50']) {
    await userEvent.fill(find('calcResultBlanketLacquer'), wrong)
    expect(totals()).toEqual(['', ''])
    expect([...host.querySelectorAll('.calcResultInputInvalid')]).toEqual([find('calcResultBlanketLacquer')])
    find('calcResultSaveBlanketCalculation').click()
    expect(save).toHaveBeenLastCalledWith({ ...rest, totalNet: null, totalGross: null }, [
      expect.stringMatching(/^Painting: /),
    ])
  }

  await userEvent.fill(find('calcResultBlanketLacquer'), '50')
  find('calcResultSaveBlanketCalculation').click()
  // 100 + 50 gives 150 net, and 19 percent on top gives 178.5 gross.
  expect(save).toHaveBeenLastCalledWith({ ...rest, lacquerCosts: 50, totalNet: 150, totalGross: 178.5 }, [])
})

test('an info table shows values and hints as text', () => {
  setMarkup(
    host,
    helper.createInfoTable([
      ['*Age', '<1', 'years'],
      ['*Km', 0],
    ]),
  )
  // The 0 must appear as a value and not count as empty, and `<1` must come out as text.
  expect(textsOf('tr')).toEqual(['Age<1years', 'Km0'])
  expect(helper.createInfoTable([]).isEmpty).toBe(true)
})
