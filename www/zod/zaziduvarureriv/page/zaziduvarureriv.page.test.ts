/*
 * Drives the older page in a browser, with a mocked component and answered requests. Before each
 * test the answers are set up, the mixin is laid over the page, and the markup is built anew
 * before the mocks go onto its component element. The tests call members of the page and look for
 * the effect in the mocks, the recorded requests and the elements. Saves and requests settle
 * later, so their results are polled for.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { markup } from '../../global/markup.ts'
import { extendPage } from '../../global/zavClass.ts'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { followUpdate } from './mixin/followUp.ts'
import { olderPage as page, zaziduvarureriv } from './zaziduvarureriv.ts'

const element = (selector: string) => document.querySelector<HTMLElement>(selector)!
/**
 * Of these mocks only `updateVehicleWithSave` reports back, through `followUpdate` with a promise
 * that says whether anything was stored. After `recalculate` the page waits until the test calls
 * `onCalculationFinished`.
 */
const operations = () => ({
  updateVehicle: vi.fn(),
  updateVehicleWithSave: vi.fn(() => followUpdate(Promise.resolve(true))),
  recalculate: vi.fn(),
  switchCalculation: vi.fn(),
  fillTextInputValue: vi.fn(),
  resetBaugruppenCodesDialogCalled: vi.fn(),
})

let component: ReturnType<typeof operations>
let requests: Fields[]
/**
 * Read anew for each request, so a test can still choose the failing action after the setup.
 */
let failing: string

beforeEach(() => {
  failing = ''
  requests = answeringPage(({ action }) => (action === failing ? outOfOrder() : new Response('')), {
    decimalSeparator: ',',
    langID: 'en',
  })
  extendPage(zaziduvarureriv)
  document.body.innerHTML = `<div id="pnlFlex" style="position: absolute; left: 10px; top: 60px"><div id="ZirOvOduv"></div></div>
    <button id="btnActualize" disabled></button><button id="btnCalculation"></button><button id="btnWorkbenchEdit"></button>
    <p><button class="btnGoEnd"></button></p><input id="inputResultFlexCalculator">`
  component = operations()
  Object.assign(element('#ZirOvOduv'), component)
})

describe('calculating', () => {
  test('any number of wishes while one runs make one more', () => {
    for (let wish = 0; wish < 3; wish++) page().recalculate()
    expect(component.recalculate).toHaveBeenCalledTimes(1)
    // The first wish is running and the other two have become one. This call starts that one, and
    // the next finds nothing left to start.
    page().onCalculationFinished()
    page().onCalculationFinished()
    expect(component.recalculate).toHaveBeenCalledTimes(2)
  })

  // Each row ends with the expected calculations and disabled state. The button starts disabled:
  // when shown it is enabled for the user, when hidden the page calculates at once, and when
  // absent neither happens.
  test.each([
    ['shown', () => {}, 0, false],
    ['hidden', () => (element('#btnActualize').hidden = true), 1, true],
    ['absent', () => element('#btnActualize').remove(), 0, undefined],
  ])('a change with the button %s', (_, prepare, calculations, isDisabled) => {
    prepare()
    page().onChangeVehicleProcess = vi.fn()
    page().enableCalculation(true)
    expect(component.recalculate).toHaveBeenCalledTimes(calculations)
    expect(element('#btnActualize')?.hasAttribute('disabled')).toBe(isDisabled)
    expect(page().onChangeVehicleProcess).toHaveBeenCalledWith(true)
  })

  test('the type goes back and forth, with the Italian editors', async () => {
    // From 5 the first switch leads to 1 and hides the workbench button; the second leads back to
    // 5 and shows it again.
    page().calcType = 5
    page().switchCalculation()
    expect([element('#btnCalculation').className, element('#btnWorkbenchEdit').hidden]).toEqual([
      'btnCalculateZAV',
      true,
    ])
    page().switchCalculation()
    expect([element('#btnCalculation').title, element('#btnWorkbenchEdit').hidden]).toEqual([
      'Show the standard calculation',
      false,
    ])
    expect(component.switchCalculation.mock.calls).toEqual([[1], [5]])
    await expect.poll(() => requests.map(({ calcType }) => calcType)).toEqual(['1', '5'])
  })

  test('the valuation gets a result only after it has asked, and only a readable one', () => {
    page().showEvalResult = vi.fn()
    page().afterRecalculation('{"net":1}')
    page().recalculateForce({ showEvalResultAsInfo: true })
    // An unreadable result shows nothing and doesn't use up the question, so the next one still
    // counts.
    page().afterRecalculation('no result')
    page().afterRecalculation('{"net":2}')
    expect(page().showEvalResult).toHaveBeenCalledExactlyOnceWith({ net: 2 })
  })
})

describe('leaving', () => {
  // The first save comes from `onReadyUpdateVehicle`, the second from
  // `lastExternalCallAfterUpdateVehicle`. The calculation follows only where the page calculates
  // and the case can be changed.
  test.each([
    [{}, ['save', 'save', 'checkAndExecuteCalculation']],
    [{ withoutCalculation: true }, ['save', 'save']],
    [{ data: { isReadOnly: true } }, ['save', 'save']],
  ])('an outside flow with %o ends after %s', async (facts, actions) => {
    Object.assign(page(), facts, { handleRealReadyHandler: vi.fn() })
    page().lastExternalCall('https://caller.example/done')
    await expect.poll(() => page().handleRealReadyHandler).toHaveBeenCalledWith('https://caller.example/done')
    expect(requests.map(({ action }) => action)).toEqual(actions)
  })

  test.each(['save', 'checkAndExecuteCalculation'])('it can be ended again after "%s" has failed', async (action) => {
    failing = action
    page().handleRealReadyHandler = vi.fn()
    page().lastExternalCall('https://caller.example/done')
    // Checked before an answer can arrive; otherwise the poll below would also pass for a button
    // that was never hidden.
    expect(element('.btnGoEnd').hidden).toBe(true)
    await expect.poll(() => element('.btnGoEnd').hidden).toBe(false)
    expect(page().handleRealReadyHandler).not.toHaveBeenCalled()
  })

  test('each update keeps its own target, and one that stored nothing has no sequel', async () => {
    const followed: string[] = []
    component.updateVehicleWithSave.mockImplementationOnce(() => followUpdate(Promise.resolve(false)))
    // All three submits run before a promise settles, so the shared `targetAfterUpdate` already
    // holds the last target when the first update ends.
    for (const name of ['stopped', 'first', 'second']) page().submit(() => followed.push(name))
    await expect.poll(() => followed).toEqual(['first', 'second'])
  })
})

test('the calculator opens at the field, sends each key once, and the former text when it is cancelled', async () => {
  const key = (name: string) => element(`[data-skbtn="${name}"]`)
  page().showCalculator('no request')
  // Opened three times, because a listener added afresh by each opening would send every key three
  // times.
  for (let opening = 0; opening < 3; opening++) page().showCalculator('{"oValue":"1","mouseX":100,"mouseY":40}')
  await expect.poll(() => key(',')).toBeTruthy()
  const { left, top } = key(',').closest('body > *')!.getBoundingClientRect()
  // Left is 10 + 100. The anchor's lower edge is 60 + 40 - 44 + 55 = 111, and the remaining 4
  // pixels are the gap of the floating element.
  expect([left, top]).toEqual([110, 115])
  await userEvent.click(key('7'))
  await userEvent.keyboard('8')
  await userEvent.click(key('{c}'))
  expect(component.fillTextInputValue.mock.calls).toEqual([['17'], ['178'], ['1']])
})

test('at the foot of the window the calculator leaves its field in sight', async () => {
  const fieldBottom = innerHeight - 20
  // `mouseY` counts from the panel, so its top is taken off to put the field's lower edge 20
  // pixels above the foot of the window.
  const mouseY = fieldBottom - element('#pnlFlex').getBoundingClientRect().top
  page().showCalculator(JSON.stringify({ oValue: '', mouseX: 0, mouseY }))
  const keyboard = () => element('[data-skbtn="7"]')?.closest('body > *')
  await expect.poll(keyboard).toBeTruthy()
  expect(keyboard()!.getBoundingClientRect().bottom).toBeLessThanOrEqual(fieldBottom - 44)
  await userEvent.click(element('[data-skbtn="{c}"]'))
})

test('codes are text unless they are our own markup, and the component hears of every closing', () => {
  page().displayBaugruppenCodes('<img src=x>')
  expect(element('#baugruppenCodesId').textContent).toBe('<img src=x>')
  element('#dlgBtnOk').click()
  page().displayBaugruppenCodes(markup`<b>E</b>`)
  // Escape must reach the component just as the Ok button did, which makes two calls in all.
  element('#baugruppenCodesId b').dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  expect(component.resetBaugruppenCodesDialogCalled).toHaveBeenCalledTimes(2)
})

test('a table of fill quantities has rows for what is known, as text', () => {
  // The empty `fillQuantity` gets no row, and the use comes before the products although the entry
  // names them the other way round.
  const entries = { oil: { equipmentInfo: 'Engine', products: '<b>5W', fillQuantity: '', use: 'Always' } }
  document.body.innerHTML = String(page().createFillQuantityElements(entries))
  const cells = [...document.querySelectorAll('#table_fillQuantities_oil :is(th, td)')]
  expect(cells.map(({ textContent }) => textContent)).toEqual(['Engine', 'Use', 'Always', 'Products', '<b>5W'])
})
