/*
 * Drives the controller in a browser, through panel events and clicks, against a simulated server.
 * A test may change the answers, which are looked up when a request comes in, and then examines
 * the recorded requests, the events heard or the page itself. The panel and the listeners are set
 * up anew before each test, and the address is put back after it. Results that wait for a request
 * or a module are polled for, while direct effects of an event are checked at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { extendPage } from '../../../global/zavClass.ts'
import { forgetModules, provide } from '../../../modules.ts'
import { answeringPage, outOfOrder, type Fields } from '../../../testing/answeringPage.ts'
import { olderPage as page, zaziduvarureriv } from '../../page/zaziduvarureriv.ts'
import { ajaxBridge } from '../model/ajaxBridge.ts'
import { listen, raise, type PanelEvents } from '../model/panelEvents.ts'
import { zodInstance } from '../model/zodClass.ts'
import { initialDataController } from './initialDataController.ts'

const element = <Found extends HTMLElement = HTMLElement>(selector: string) => document.querySelector<Found>(selector)!
const add = (html: string): void => document.body.insertAdjacentHTML('beforeend', html)
const address = location.href

let requests: Fields[]
let answers: Record<string, unknown>

/**
 * The returned array goes on growing as events come, so it can be polled. Call this before raising
 * the events to be caught.
 */
function heard(...names: (keyof PanelEvents)[]): unknown[] {
  const events: unknown[] = []
  for (const name of names) listen(name, (payload) => events.push([name, payload]))
  return events
}

beforeEach(() => {
  answers = {
    openVisualInformation: { html: '<p onclick="x()">Photos</p>', fonts: '["Verdana"]' },
    getManufacturerBitmaps: { bitmap1: 'AAA' },
  }
  requests = answeringPage(({ action }) => answers[action!], { langID: 'en' })
  extendPage(zaziduvarureriv)
  // The panel must be there before the two start calls below, since its events are what they
  // listen to.
  document.body.innerHTML = '<div id="zidAdMainPanel"></div>'
  ajaxBridge.start()
  initialDataController.start()
})
afterEach(() => {
  history.replaceState(null, '', address)
  forgetModules()
})

const drawing = ['renderConstructionGroupSvg', { decodedData: '<svg/>' }]
// A plus sign in a query decodes to a space, so that address counts as one without a part. Type 4
// without a zone graphic falls back to the ordinary drawing; with one, the view shows it directly
// and no event is expected.
test.each([
  ['', {}, [drawing]],
  ['&dvn=+', {}, [drawing]],
  ['&dvn=', {}, [drawing]],
  ['&dvn=5010', {}, [['ajaxBridge:readPartsOfAllGroups', { action: 'readPartsComplete' }]]],
  ['', { graphicType: 4 }, [drawing]],
  ['', { graphicType: 4, graphicZoneArray: '<svg/>' }, []],
])('the start at the address "%s" with %o', (query, more, expected) => {
  history.replaceState(null, '', `?cid=1${query}`)
  const events = heard('renderConstructionGroupSvg', 'ajaxBridge:readPartsOfAllGroups')
  const result = { graphicArray: '<svg/>', graphicData: '{}', dvnGlasMerkData: '[7010]', ...more }
  raise('ajaxBridge:onGetAllDataForStartComplete', { result })
  expect(events).toEqual(expected)
  expect(zodInstance.zodData.dvnGlasMerkData).toEqual([7010])
})

// A flag with both classes opens the selector without asking the server, even when it has
// pictures. Only a plain manufacturer flag with pictures needs a request first.
test.each([
  ['visualManufacturerClass', 'false', 'openManufacturerDialog', ['Note', null], []],
  ['visualManufacturerClass', 'true', 'openManufacturerDialog', ['Note', { bitmap1: 'AAA' }], ['505']],
  ['visualManufacturerClass visualFlagClass', 'true', 'openVisualSelectorDialog', ['505', '5010', 'Note', true], []],
])('the flag "%s" with pictures "%s" leads to %s', async (classes, hasBitmap, member, args, asked) => {
  const open = vi.fn()
  Object.assign(page(), { [member]: open })
  add(`<b class="${classes}" data-etn="505" data-dvn="5010" data-footnote="Note" data-has-bitmap="${hasBitmap}"></b>`)
  element('b').click()
  await expect.poll(() => open.mock.calls).toEqual([args])
  expect(requests.map(({ etn }) => etn)).toEqual(asked)
})

test('open photos keep their part when another flag is clicked', async () => {
  const initialise = vi.fn()
  provide('zod.controller.visualInformationController', { initialise })
  add('<b class="visualFlagClass" data-dvn="5010"></b><i class="visualFlagClass" data-dvn="4010"></i>')
  element('b').click()
  await expect.poll(() => initialise.mock.calls).toEqual([['5010']])
  // The onclick of the answer is gone, because the markup is cleaned before it goes into the
  // dialog.
  expect(element('#visualInformationDialog').innerHTML).toBe('<p>Photos</p>')
  // The dialog is still open, so this click must leave dvnNo at 5010 and send no second request.
  element('i').click()
  expect([zodInstance.dvnNo, zodInstance.visualFonts, requests.length]).toEqual(['5010', ['Verdana'], 1])
})

test('a failure inside an answer is shown, and is no answer', async () => {
  answers.openPaintSelection = { error: 'No methods' }
  const events = heard('ajaxBridge:fetchLaquerListComplete')
  raise('ajaxBridge:fetchLaquerList')
  await expect.poll(() => element('#sumValidMessageBox')?.textContent).toBe('No methods')
  expect(events).toEqual([])
})

test('of two follow-ups only the later one comes, and its module is not started', async () => {
  const initLoad = vi.fn()
  provide('zod.controller.damageScopeController', { initLoad })
  provide('zod.controller.zkfTipsController', { initLoad })
  const events = heard('setDistinctConsGrpKey', 'openManualSelectionTabFromSearch')
  // Raised without waiting in between, so that the second follow-up takes the place of the first
  // before either module has loaded.
  raise('loadZkfTips')
  raise('loadManualSelectionFromSearch', { etn: '505', desc: 'Door' })
  await expect.poll(() => events).toEqual([['openManualSelectionTabFromSearch', { etn: '505', desc: 'Door' }]])
  expect(initLoad).not.toHaveBeenCalled()
})

test('the key pad writes into the field that it was opened for last', async () => {
  add('<input id="a" class="keyPadDisplay" value="a"><input id="b" class="keyPadDisplay" value="b" maxlength="2">')
  add('<input id="inputResultFlexKeyPad">')
  element('#a').click()
  element('#b').click()
  await expect.poll(() => element('[data-skbtn="x"]')).toBeTruthy()
  // From b with room for 2 characters, x gives bx and y no longer fits. Field a keeps its value,
  // since opening the pad for b ends the writing into a.
  for (const key of ['x', 'y', '{a}']) await userEvent.click(element(`[data-skbtn="${key}"]`))
  expect(['#a', '#b'].map((id) => element<HTMLInputElement>(id).value)).toEqual(['a', 'bx'])
})

test('without a component the update goes to the server, and nothing follows when that fails', async () => {
  const followed: string[] = []
  answers.updateVehicle = outOfOrder()
  page().updateVehicle(() => followed.push('failed'))
  await expect.poll(() => element('#sumValidMessageBox')?.textContent).toContain('Out of order')
  delete answers.updateVehicle
  page().updateVehicle(() => followed.push('stored'))
  await expect.poll(() => followed).toEqual(['stored'])
  // The failed update has no save after it, so two updates lead to one save.
  expect(requests.map(({ action }) => action)).toEqual(['updateVehicle', 'updateVehicle', 'save'])
})
