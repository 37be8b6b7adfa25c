/*
 * Checks the order in which style sheets and scripts are asked for, and that the page is uncovered
 * at the end even if a file fails. No file really loads: `document.head.append` only collects the
 * elements in `asked`, and `end` plays the browser's part by sending `load` or `error` to one of
 * them. The module remembers files loaded by `loadCssJs` from test to test, so a new test of it
 * needs names of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startPage, ZavClass } from './zavClass.ts'

/** The files that the page has asked for; the test says when each is there. */
let asked: (HTMLLinkElement | HTMLScriptElement)[]
const addresses = () => asked.map((file) => file.getAttribute('href') ?? file.getAttribute('src'))
const end = (index: number, how = 'load') => asked[index]!.dispatchEvent(new Event(how))
const isCovered = () => document.querySelector('.busyOverlay') !== null

beforeEach(() => {
  asked = []
  vi.spyOn(document.head, 'append').mockImplementation((file) => void asked.push(file as HTMLLinkElement))
  startPage(ZavClass, { remoteStaticServer: { css: '/c/', js: '/j/', touchTime: 5 } })
})
afterEach(() => {
  vi.restoreAllMocks()
  document.body.replaceChildren()
})

test('scripts load after all style sheets, under the busy state, and no file loads twice', async () => {
  const ready = vi.fn()
  zavInstance.loadCssJs(['a', 'b'], ['s'], ready)
  end(0)
  // Lets waiting promise callbacks run, so that a script asked for before `b` has loaded would
  // show up.
  await new Promise((resolve) => setTimeout(resolve))
  expect(addresses()).toEqual(['/c/a?5', '/c/b?5'])
  end(1)
  await expect.poll(addresses).toContain('/j/s?5')
  expect([isCovered(), ready.mock.calls.length]).toEqual([true, 0])
  end(2)
  await vi.waitFor(() => expect(ready).toHaveBeenCalledOnce())
  expect(isCovered()).toBe(false)

  await new Promise<void>((resolve) => zavInstance.loadCssJs(['a'], ['s'], resolve))
  // Still `a`, `b` and `s`: the second call found both its files loaded and added no element.
  expect(asked).toHaveLength(3)
})

test('missing style sheets load one after the other, and one that fails does not keep the page covered', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const ready = vi.fn()
  // `requireCss` compares the address up to its `?`, so this one counts as
  // `theme/print.layout.big`. `includeCss` uses `prepend`, which isn't replaced here.
  zavInstance.includeCss('data:text/css,/theme/print.layout.big?123')
  const linked = document.head.firstElementChild!
  // Only the first dot of the file name becomes an underscore.
  expect(linked.id).toBe('PRINT_LAYOUT.BIG?123')
  zavInstance.requireCss(['theme/print.layout.big'], ready)
  expect(ready).toHaveBeenCalledOnce()

  zavInstance.requireCss(['x', 'theme/print.layout.big', 'y'], ready)
  // `y` has to wait until `x` has ended, even if by an error.
  expect(addresses()).toEqual(['/c/x?5'])
  end(0, 'error')
  await expect.poll(addresses).toEqual(['/c/x?5', '/c/y?5'])
  end(1)
  await vi.waitFor(() => expect(ready).toHaveBeenCalledTimes(2))
  expect(isCovered()).toBe(false)
  // The link is really in the head, which `afterEach` doesn't empty.
  linked.remove()
})

test('the body has the height that header and footer leave', () => {
  document.body.innerHTML = '<div id="header" style="height: 40px; margin: 3px"></div>'
  // Height 40 and two margins of 3 make 46, and 5 more are taken off. The footer below takes 20
  // and again 5, which gives 76.
  expect(zavInstance.getClientHeight()).toBe(innerHeight - 51)
  document.body.innerHTML += '<div id="pnlFixedFooter" style="height: 20px"></div>'
  expect(zavInstance.getClientHeight()).toBe(innerHeight - 76)
})
