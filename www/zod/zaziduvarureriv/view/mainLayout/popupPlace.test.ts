/*
 * Popups of 250 by 300 are placed beside a 36 pixel control in each direction, to see which edges
 * hold them and that the far edge takes over where the near one would push them out.
 */
import { expect, test } from 'vitest'
import type { MenuAnchor } from '../../model/layoutData.ts'
import { placePopup, type PopupPlace } from './popupPlace.ts'

const room = { width: 1000, height: 800 }
const menu = { width: 250, height: 300 }
const control = (left: number, top: number) => ({ left, top, width: 36, height: 36 })

test.each<[MenuAnchor['pos'], ReturnType<typeof control>, PopupPlace]>([
  ['below', control(100, 0), { top: 36, left: 100 }],
  ['below', control(900, 0), { top: 36, right: 64 }],
  ['above', control(100, 764), { bottom: 36, left: 100 }],
  ['left', control(900, 100), { right: 100, top: 100 }],
  ['left', control(900, 700), { right: 100, bottom: 64 }],
  ['right', control(0, 700), { left: 36, bottom: 64 }],
])('%s of %o', (pos, anchor, place) => {
  expect(placePopup(pos, anchor, menu, room)).toEqual(place)
})

test('a menu wider than the room to both sides begins at the edge of a phone', () => {
  // From 150 it would end at 400, past 390, so it takes all of its width from the right: 390 - 250
  // = 140.
  const place = placePopup('below', control(150, 0), menu, { width: 390, height: 800 })
  expect(place).toEqual({ top: 36, right: 140 })
})
