import { beforeEach, expect, test, vi } from 'vitest'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { layoutData } from '../model/layoutData.ts'
import { zodImageData } from '../model/zodImageData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { standIn } from '../testing/positions.ts'
import { enableChoice, enableOk, readChoice, resetWindow } from '../util/svgHelper/selectionWindow.ts'
import { graphicToolbar } from './graphicToolbar.ts'

const spyOnCoordinator = () =>
  standIn('zod.controller.mainEventController', 'graphicUpdateSelectableParts', 'graphicsEndSelection')
let coordinator: ReturnType<typeof spyOnCoordinator>

beforeEach(async () => {
  await openPageForDialogs()
  coordinator = spyOnCoordinator()
  standIn('zod.view.mainLayout', 'addTooltipEvents')
  graphicToolbar.initialize(document.body.appendChild(document.createElement('div')))
  Object.assign(layoutData, { quickSelLeft: false, quickSelRight: true, quickSelSingle: false, selectionImgId: 9 })
  zodImageData.thumbnails = { 9: 'AAAA' }
})

/**
 * Answers null, despite its type, for a control the mode does not have. The first test filters by
 * that.
 */
const control = (name: string) => document.querySelector<HTMLSelectElement>(`#vorAzUveection${name}`)!
function show(selectionMode: typeof layoutData.selectionMode): void {
  layoutData.selectionMode = selectionMode
  graphicToolbar.display()
}

// 'square' has no OK, and 'multiImg' has neither the work nor the sides but shows the thumbnail
// stored for image 9.
test.each([
  ['square', ['Rc', 'Left'], /^Tap two opposite.*Choose the work/],
  ['poly', ['Rc', 'Left', 'Ok'], /^Tap the corners.*Choose the work/],
  ['multiImg', ['Ok'], /^Tap the parts.*press OK\.$/],
] as const)('mode %s has %j and its own help', (mode, controls, help) => {
  show(mode)
  expect(['Rc', 'Left', 'Ok'].filter((name) => control(name))).toEqual(controls)
  expect(Boolean(document.querySelector('img[src$=",AAAA"]'))).toBe(mode === 'multiImg')
  control('Help').click()
  expect(document.querySelector('.zidAdMsgDlg')!.textContent).toMatch(help)
})

test('the drawing hears of every change of the choice, and unlocks the OK that is seen', () => {
  show('multi')
  control('Left').click()
  control('Right').click()
  control('Rc').value = 'I'
  control('Rc').dispatchEvent(new Event('change'))
  expect(readChoice()).toEqual({ repairCode: 'I', left: true, right: false, single: false })
  // One call comes from drawing the window, two from the side buttons and one from the changed
  // work.
  expect(coordinator.graphicUpdateSelectableParts).toHaveBeenCalledTimes(4)
  // This first click meets a locked button and must not count, so only the one after `enableOk`
  // ends the selection.
  control('Ok').click()
  enableOk(true)
  control('Ok').click()
  expect(coordinator.graphicsEndSelection).toHaveBeenCalledOnce()
})

test('when the device is turned, the work and the parts chosen stay, and the next selection starts anew', () => {
  const state = () => [control('Rc').value, control('Rc').disabled, control('Ok').disabled]
  show('multi')
  control('Rc').value = 'I'
  enableChoice(false)
  enableOk(true)
  // Drawing the same mode again stands for turning the device: work, lock and OK must come
  // through. After `resetWindow` the next window starts with 'E', an open choice and a locked OK.
  show('multi')
  expect(state()).toEqual(['I', true, false])
  resetWindow()
  show('poly')
  expect(state()).toEqual(['E', false, true])
})

test('paint is offered only where the paint method has levels', () => {
  const offered = () => [...control('Rc').options].flatMap(({ value, disabled }) => (disabled ? [] : value)).join('')
  // The first window drawn gets 'cz' and the second 'azt'. Only the enabled options are joined, so
  // the two results differ by L and M.
  vi.spyOn(activityRelatedData, 'getLacquerMethod').mockReturnValueOnce('cz').mockReturnValueOnce('azt')
  show('multi')
  expect(offered()).toBe('EI/RCN')
  show('multi')
  expect(offered()).toBe('EI/RLMCN')
})
