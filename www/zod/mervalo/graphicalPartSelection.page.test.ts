/*
 * Tests how the part selection page saves before it moves on, and what it does in its special
 * surroundings: inside a host, with an embedded component, or called from outside. The
 * coordinator's modules are replaced by spies, and each save stays open until the test settles it
 * through the saves list. That lets a test look at the page before, between and after saves, and
 * let them fail at will. Requests to the server are recorded in calls, where their order can be
 * read.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { PageData } from '../global/pageRecord.ts'
import { startPage } from '../global/zavClass.ts'
import { mainEventController } from '../zaziduvarureriv/controller/mainEventController.ts'
import { activityRelatedData } from '../zaziduvarureriv/model/activityRelatedData.ts'
import { configurationData } from '../zaziduvarureriv/model/configurationData.ts'
import { layoutData } from '../zaziduvarureriv/model/layoutData.ts'
import {
  answerDispatcher,
  closeCoordinator,
  openCoordinator,
  spyModule,
  type Spies,
} from '../zaziduvarureriv/testing/coordinator.ts'
import { pageClass } from './graphicalPartSelection.ts'
import { page } from './graphicalPartSelection/types.ts'

let calculation: Spies
let layout: Spies
/**
 * The requests made so far. A test that calls answerDispatcher itself has to assign the result
 * here if it wants to read them.
 */
let calls: Record<string, unknown>[]
/** Answers the saves of the part selection that are on their way. */
let saves: ((outcome: 'done' | 'failed') => void)[]

/**
 * Gives null for a missing element in spite of its type, which the tests for absence rely on.
 */
const element = (selector: string) => document.querySelector<HTMLElement>(selector)!
const show = (html: string): void => void (document.body.innerHTML = html)
const actions = () => calls.map(({ action }) => action)

// The spies come first, since the page and the mocked submit work on them. Everything is made
// anew, so no open save reaches the next test.
beforeEach(() => {
  const { messages } = zavInstance
  ;({ calculation, layout } = openCoordinator())
  startPage(pageClass, { messages })
  show('')
  calls = answerDispatcher({ save: '', getVehicleDataForDialogs: {} })
  saves = []
  // Puts one function into saves for each call, in the order of the calls: saves[1] settles the
  // second save.
  calculation.submit!.mockImplementation(
    (callback: () => void) =>
      new Promise((resolve) =>
        saves.push((outcome) => {
          // The callback runs at once and before the promise resolves, so its effects can be
          // checked right after the call. A failed save resolves too, but without the callback.
          if (outcome === 'done') callback()
          resolve(outcome)
        }),
      ),
  )
  // Goes on at once with false, so no question about unsaved changes holds up a test.
  vi.spyOn(mainEventController, 'checkForUnsavedModifications').mockImplementation((_, goOn) => goOn(false))
  // Records navigation instead of performing it. The test of the waiting menu step therefore takes
  // the real method from pageClass.members.
  page().menuClick = vi.fn()
})
afterEach(closeCoordinator)

describe('a vehicle update', () => {
  // The last column lists the expected menuClick calls. "goEnd" leads to none only when an outside
  // caller is waiting and the page is the last one.
  test.each([
    ['no target', '', {}, []],
    ['a page', 'printAndSendPage', {}, [[{ post: false, target: 'printAndSendPage' }]]],
    ['the end of an outside flow', 'goEnd', { lastPage: 'graphicalPartSelectionPage', external: true }, []],
    ['"goEnd" without an outside caller', 'goEnd', {}, [[{ post: false, target: 'goEnd' }]]],
  ])('for %s saves the work, then the page, and frees the screen', async (_, target, facts, steps) => {
    Object.assign(page(), facts)
    page().updateVehicle(target)
    // The request to save the page must wait for the work to be saved.
    expect(calls).toEqual([])
    saves[0]!('done')
    // The second update has a function as its target. It adds no menuClick, so the calls compared
    // below come from the first, and the wait screen is hidden once for each.
    const next = vi.fn()
    page().updateVehicle(next)
    saves[1]!('done')
    await vi.waitFor(() => expect(next).toHaveBeenCalled())
    expect(actions()).toEqual(['save', 'save'])
    expect(vi.mocked(page().menuClick).mock.calls).toEqual(steps)
    expect(layout.hideWaitScreen).toHaveBeenCalledTimes(2)
    expect(calculation.inPageSubmit).toBe(false)
  })

  test('keeps its own target while another begins, and one that failed has no sequel', async () => {
    const followed: string[] = []
    // All three saves are open together. A target kept in one shared place would be overwritten by
    // the last.
    for (const name of ['first', 'failed', 'last']) page().updateVehicle(() => followed.push(name))
    saves[0]!('done')
    saves[1]!('failed')
    saves[2]!('done')
    await vi.waitFor(() => expect(followed).toEqual(['first', 'last']))
  })

  test('that fails ends the menu step that waited for it', async () => {
    pageClass.members.menuClick({ post: true, target: 'printAndSendPage' })
    // The step has to be waiting first, or finding null at the end would prove nothing.
    expect(page().menuCallback).not.toBeNull()
    saves[0]!('failed')
    await vi.waitFor(() => expect(page().menuCallback).toBeNull())
  })

  // An empty reply gives the standard notice; any other text becomes the notice itself.
  test.each([
    ['', 'Saved'],
    ['Stored as draft', 'Stored as draft'],
  ])('by the save button with the reply "%s" ends in a notice', async (reply, title) => {
    answerDispatcher({ save: reply })
    page().doSave()
    saves[0]!('done')
    await vi.waitFor(() => expect(element('#svTitleLabel').textContent.toLowerCase()).toContain(title.toLowerCase()))
  })

  test('inside the claims product leaves saving and navigation to the host', () => {
    show('<div id="graphicalPartSelection"></div>')
    const [navigation, sequel] = [vi.fn(), vi.fn()]
    element('#graphicalPartSelection').addEventListener('zelkoraNavigation', navigation)
    page().isZelkora = true
    // The empty and the named target each raise one navigation event, while the function is called
    // directly, without arguments. No request may go out, even after all saves are done.
    for (const target of ['', 'printAndSendPage', sequel]) page().updateVehicle(target)
    for (const answer of saves) answer('done')
    expect(navigation).toHaveBeenCalledTimes(2)
    expect(sequel).toHaveBeenCalledExactlyOnceWith()
    expect(calls).toEqual([])
    expect(page().menuClick).not.toHaveBeenCalled()
  })

  test('goes to the embedded component where there is one, as do equipment and reloading', async () => {
    show('<div id="ZirOvOduv"></div><div id="ZirOvOduvEmbed"></div>')
    const component = { updateVehicleWithSave: vi.fn(), updateEquipment: vi.fn(), reloadVehicle: vi.fn() }
    // The component's methods are set on the element itself, which is where the page calls them.
    Object.assign(element('#ZirOvOduv'), component)
    page().submit('globalBack')
    page().updateEquipment([501], [500])
    page().reloadAfterTireDialog()
    // The embedded component saves by itself, so the calculation must not be submitted as well.
    expect(saves).toEqual([])
    expect(component.updateVehicleWithSave).toHaveBeenCalledOnce()
    expect(component.updateEquipment).toHaveBeenCalledWith('{"toAdd":[501],"toRemove":[500]}')
    expect(component.reloadVehicle).toHaveBeenCalledWith(true)
    // Plays the component's message that it has finished. Only then does the page go to the target
    // given to submit above.
    page().onReadyUpdateVehicle()
    await vi.waitFor(() =>
      expect(page().menuClick).toHaveBeenCalledWith({ source: 'graphicalPartSelectionPage', target: 'globalBack' }),
    )
  })

  test('comes before the choice of tyres, which ends in a reload', async () => {
    const { showTireSelectionDialog } = spyModule('vehicleRepair.tiresWidget')
    mainEventController.showTireSelection()
    expect(showTireSelectionDialog).not.toHaveBeenCalled()
    saves[0]!('done')
    await vi.waitFor(() => expect(showTireSelectionDialog).toHaveBeenCalledWith('Tyre selection', expect.anything()))
    // The second argument is what the dialog calls at its end; calling it here stands for the user
    // finishing the choice.
    showTireSelectionDialog!.mock.calls[0]![1]()
    expect(calculation.reload).toHaveBeenCalledOnce()
  })
})

test('another construction time, by which a discount may go, brings the result anew', async () => {
  show('<main id="main"></main>')
  calls = answerDispatcher({ getVehicleDataForDialogs: { constructionTime: 6250 }, updateConstructionTime: {} })
  mainEventController.openConstructionTimeDialog()
  const year = await vi.waitUntil(() => document.querySelector<HTMLInputElement>('[name="year"]'))
  year.value = '1999'
  // Typing a year isn't enough. The reload may come only after OK, when the new construction time
  // has been sent.
  expect(calculation.reload).not.toHaveBeenCalled()
  element('#dlgBtnOk').click()
  await vi.waitFor(() => expect(calculation.reload).toHaveBeenCalledOnce())
  expect(calls.at(-1)).toMatchObject({ action: 'updateConstructionTime', constructionTime: 3490 })
})

// The same page gets two menu targets in turn: "modelPage" must not even start a save,
// "globalBack" starts one.
test('the last page of the Italian edition is left by no menu step but the one back', () => {
  Object.assign(page(), { lastPage: 'graphicalPartSelectionPage', productVariant: 'solvenra' })
  page().menuParams = { target: 'modelPage' }
  page().submit(vi.fn())
  expect(saves).toHaveLength(0)
  page().menuParams = { target: 'globalBack' }
  page().submit(vi.fn())
  expect(saves).toHaveLength(1)
})

describe('ending the flow of an outside caller', () => {
  beforeEach(() => {
    show('<p><button class="btnGoEnd">End</button></p>')
    page().handleRealReadyHandler = vi.fn()
  })

  // Without calculation the flag is false, unless the edition of the third row is set, which
  // calculates all the same.
  test.each([
    [{}, true],
    [{ withoutCalculation: true }, false],
    [{ withoutCalculation: true, solvenra: true }, true],
  ])('with %o calculates: %s', (facts, calculates) => {
    Object.assign(page(), facts)
    page().lastExternalCall('https://caller.example/done')
    // The third and the fifth argument both carry the flag, so they have to change together.
    expect(calculation.submit).toHaveBeenCalledWith(expect.anything(), true, calculates, undefined, calculates)
    // The button is gone while the save is open, and the handler gets the address only once it is
    // done.
    expect(element('.btnGoEnd').hidden).toBe(true)
    expect(page().handleRealReadyHandler).not.toHaveBeenCalled()
    saves[0]!('done')
    expect(page().handleRealReadyHandler).toHaveBeenCalledWith('https://caller.example/done')
  })

  // Two ways to fail are tried in turn: a save that fails, and a tab that refuses to save its
  // entries.
  test.each([false, true])('can be tried again after a failure or input errors; in a host: %s', async (zelkora) => {
    configurationData.zelkora = zelkora
    page().lastExternalCall('https://caller.example/done')
    saves[0]!('failed')
    await vi.waitFor(() => expect(element('.btnGoEnd').hidden).toBe(false))

    layoutData.selectedTab = 'damageScope'
    spyModule('zod.presenter.damageScope').saveModifications!.mockReturnValue(false)
    page().lastExternalCall('https://caller.example/done')
    // Comparing the whole markup also shows that no hidden attribute is left on the button.
    expect(element('p').innerHTML).toBe('<button class="btnGoEnd">End</button>')
    expect(page().handleRealReadyHandler).not.toHaveBeenCalled()
  })
})

// 600 pixels lose 35. 100 pixels give 200, more than the screen itself, so there is a lower bound.
test.each([
  [600, '565px'],
  [100, '200px'],
])('a screen of %i pixels gives the scroll area %s', (height, expected) => {
  // Two elements with similar ids: only the one prefixed with the form's id may be resized.
  show('<form id="parts"><div id="pnlFlex"></div><div id="parts:pnlFlex"></div></form>')
  page().setSizeDivScrollTableForSwf(height)
  // In a selector the colon would start a pseudo-class; getElementById takes the id as it stands.
  expect(document.getElementById('parts:pnlFlex')!.style.height).toBe(expected)
  expect(element('#pnlFlex').style.height).toBe('')
})

test('the parts-information edition passes over failures without a text, and the older variant gets its room', async () => {
  show('<main id="main"><article></article></main>')
  const data = { title: 'Parts', chapters: [{ id: 'parts' }], productVariant: 'revudade', cid: '7' } as PageData
  page().data = data
  answerDispatcher({ getAllDataForStart: {}, readVisualInfoFlag: {} })
  // A window lower than the expected 400 pixels, so the height can't simply be that of the window.
  vi.stubGlobal('innerHeight', 300)
  await page().renderDust(data, page().renderDustSpecific)
  expect(element('#parts #pnlFlex').style.height).toBe('400px')
  // A failure text that begins with "undefined" tells the user nothing and must not open the
  // message box; the real text after it must.
  page().showExceptions('undefined. (0)')
  expect(element('#summaryValidation')).toBeNull()
  page().showExceptions('Out of order')
  expect(element('#sumValidMessageBox').textContent).toBe('Out of order')
})

test('the difficulty of a dent is that of its own group', () => {
  // Both groups have a checked button. The 9 of the group named "other" must not be taken for the
  // difficulty.
  show(`<input type="radio" name="other" value="9" checked><input type="radio" name="level" value="3" checked>
    <div id="bulgearea"><input value="12"></div><input id="worktime_input" value="0,8">`)
  // The reply holds lists under bracketed keys. Of "AW" and "h" only the first is expected in the
  // result.
  const reply = { 'data[timeUnits]': ['AW', 'h'], 'data[timeUnitsPerHour]': ['10'], 'data[timeUnitsDecimals]': ['1'] }
  expect(page().getBulgeDialogValuesBySoftEdge(reply)).toEqual({
    bulgeArea: '12',
    dFactor: '3',
    workTime: '0,8',
    timeUnits: 'AW',
    timeUnitsPerHour: '10',
    timeUnitsDecimals: '1',
  })
})

test('cost rates are marked while they are wrong, and taken over once they are right', () => {
  show('<p></p>')
  const [rates, marked] = [{ CalculationFactor: { crossSeries: 1 } }, [element('p')]]
  page().costrateInvalidcallback(rates, marked, 'wrong')
  // Neither call may remove the mark or take anything over: the first brings no rates, the second
  // no class name.
  page().costrateValidcallback({}, marked, 'wrong')
  page().costrateValidcallback(rates, marked)
  expect(element('p').className).toBe('wrong')
  expect(calculation.flagModified).not.toHaveBeenCalled()
  // With rates and class name together the mark goes, the factor is copied into the shared rates
  // and the calculation is flagged as modified, once.
  page().costrateValidcallback(rates, marked, 'wrong')
  expect(element('p').className).toBe('')
  expect(activityRelatedData.CalculationFactor).toMatchObject({ crossSeries: 1 })
  expect(calculation).toMatchObject({ shouldLoadCostrates: true, modifiedCostrates: true })
  expect(calculation.flagModified).toHaveBeenCalledOnce()
})

test('the choice of pictures reads the text "false" as no, and closes', () => {
  page().additionalManufacturerInfoDialog = vi.fn()
  // The text "false" would count as true in a plain condition, so the page has to turn it into a
  // real false before the dialog gets it.
  page().openVisualSelectorDialog('505 107', 5010, 'Note', 'false')
  element('.manufacturerOptionFlex').click()
  expect(page().additionalManufacturerInfoDialog).toHaveBeenCalledWith('505 107', 'Note', false)
  expect(element('.visualFlagDialog')).toBeNull()
})
