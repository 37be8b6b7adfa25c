/*
 * Checks how toolbar buttons look, react to the pointer and start operations of modules. The tests
 * set style and touch on the shared browserData, build buttons through toolbarHelper and read the
 * elements that come out. Modules are replaced by spies, so a click can be followed up to the call
 * it ends in.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { forgetModules, type ModuleId } from '../../modules.ts'
import { spyModule } from '../testing/coordinator.ts'
import { browserData, type BrowserStyle } from '../model/browserData.ts'
import { toolbarHelper } from './toolbarHelper.ts'

beforeEach(() => {
  forgetModules()
  document.body.replaceChildren()
})
// browserData is shared by the modules that import it, so a style left behind would decide the
// look in the next test.
afterEach(() => Object.assign(browserData, { style: 'default', touch: false }))

/**
 * The event starts at the first child and bubbles, so the button's listener gets a part of the
 * icon as target and not the button itself.
 */
const hover = (button: HTMLElement, type: string): void =>
  void button.firstElementChild!.dispatchEvent(new PointerEvent(type, { bubbles: true }))

// Touch alone makes nothing large: "default" with touch, flat only by force, stays at 32, while
// "new" and "iOS" with touch get 48.
test.each<[BrowserStyle, boolean, boolean, string, string]>([
  ['default', false, false, 'btnSquare32', 'DIV'],
  ['default', true, true, 'btnFlat32', 'BUTTON'],
  ['new', false, false, 'btnFlat32', 'BUTTON'],
  ['new', true, false, 'btnFlat48', 'BUTTON'],
  ['iOS', true, true, 'btnFlat48', 'BUTTON'],
])('style "%s", touch %s, flat by force %s: %s', (style, touch, enforceFlat, look, tag) => {
  Object.assign(browserData, { style, touch })
  const button = toolbarHelper.addCallbackButton(
    document.body,
    { id: 'b', image: 'btnMenu', label: '*"Menu"', enforceFlat },
    null,
  )
  expect([button.tagName, button.className, button.dataset.title]).toEqual([tag, `${look} zidAdToolbarBtn`, '"Menu"'])
  hover(button, 'pointerover')
  // A square button has no hover listeners, so nothing in it is marked.
  expect(button.querySelectorAll('[data-hover="1"]')).toHaveLength(look === 'btnSquare32' ? 0 : 1)
  hover(button, 'pointerout')
  expect(button.querySelector('[data-hover]')).toBeNull()
})

test('what is no button icon is the path of a picture, which can be replaced', () => {
  browserData.style = 'new'
  const image = toolbarHelper.createButton({
    id: 'b',
    image: 'zaziduvarureriv/img/warning.svg',
    label: 'no.such.text',
  }) as HTMLImageElement
  expect([image.getAttribute('src'), image.dataset.title]).toEqual(['/zod/zaziduvarureriv/img/warning.svg', ''])
  toolbarHelper.modifyButton(image, 'btnZoomIn', '*Closer')
  expect([image.getAttribute('src'), image.title]).toEqual(['/zod/zaziduvarureriv/img/buttons/btnZoomIn.svg', 'Closer'])
})

test('a button closes the part search before its module acts; the end of a drag of the layout is no click', async () => {
  const layout = spyModule('zod.view.mainLayout', { dragging: true })
  const search = spyModule('zod.presenter.partSearch')
  const module = spyModule('zod.dialog.some')
  const button = toolbarHelper.addComponentMethodButton(
    document.body,
    { id: 'b', image: 'btnMenu', label: '' },
    'zod.dialog.some' as ModuleId,
    'go',
  )
  button.click()
  // The click first loads the layout asynchronously, so a missing call proves something only after
  // a pause.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(search.close).not.toHaveBeenCalled()
  layout.dragging = false as never
  button.click()
  await vi.waitFor(() => expect(module.go).toHaveBeenCalledWith())
  expect(search.close!.mock.invocationCallOrder[0]).toBeLessThan(module.go!.mock.invocationCallOrder[0]!)
})
