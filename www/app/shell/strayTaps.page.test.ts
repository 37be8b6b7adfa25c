/*
 * Sends clicks to coordinates and records in `chosen` the id of what each one reaches. The guard
 * listens on the window in the capture phase, so a click that it stops never gets to the handler
 * of `area`. It is installed once and remembers a first tap across tests, so each test begins with
 * a tap numbered 1.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ignoreStrayTaps } from './strayTaps.ts'

ignoreStrayTaps()
const area = document.body.appendChild(document.createElement('div'))
const chosen = vi.fn()
beforeEach(() => {
  chosen.mockClear()
  const place = 'position: fixed; top: 0; left: 0; width: 100px; height: 48px'
  area.innerHTML = `<button id="behind" style="${place}">Remove</button><button id="front" style="${place}">Take</button>
    <button id="beside" style="${place.replace('left: 0', 'left: 100px')}">2</button>`
  area.onclick = ({ target }) => void chosen((target as Element).id)
})

/** As the browser counts them: the second of two quick taps has the number 2, whatever it meets. */
function tap(x: number, detail: number): void {
  const target = document.elementFromPoint(x, 20)!
  target.dispatchEvent(new MouseEvent('click', { clientX: x, clientY: 20, detail, bubbles: true, cancelable: true }))
}

test('the second half of a double tap does nothing to what the first has brought under the finger', () => {
  document.getElementById('front')!.onclick = ({ currentTarget }) => (currentTarget as Element).remove()
  tap(50, 1)
  // Two pixels off is within the 24 allowed, but `behind` now lies where `front` was tapped, so
  // this click is stopped.
  tap(52, 2)
  expect(chosen.mock.calls).toEqual([['front']])
  tap(50, 1)
  expect(chosen).toHaveBeenLastCalledWith('behind')
})

test('a double tap on what is switched on and off counts once, also on its label', () => {
  area.innerHTML = `<label style="position: fixed; top: 0; left: 0; height: 48px; width: 100px"><input type="checkbox"> Roof</label>`
  const box = area.querySelector('input')!
  tap(80, 1)
  // The label stands for its checkbox, which is a toggle, so this click is cancelled although
  // nothing has moved.
  tap(80, 2)
  expect(box.checked).toBe(true)
  tap(80, 1)
  expect(box.checked).toBe(false)
})

test('quick taps on a button, and on two buttons side by side, all count', () => {
  tap(50, 1)
  tap(50, 2)
  tap(95, 1)
  // Ten pixels apart is near enough, yet this one counts: the guard looks again at x = 95, where
  // `front` still lies, not at 105.
  tap(105, 2)
  expect(chosen.mock.calls.flat()).toEqual(['front', 'front', 'front', 'beside'])
})
