/*
 * Checks the placing of panels on a page opened for each test, where elements have real sizes.
 * Handles are read back from their offsets, the room taken by side panels from an offsets object
 * that the methods change, and the sticky result from the position key that a drop leaves in
 * `layoutData`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { element, openPage, startPage } from '../../../testing/partSelectionPage.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { mainLayout, type Offsets } from '../mainLayout.ts'

beforeEach(() => {
  openPage()
  startPage()
})

test('a divider has a handle on touch devices only, half-way along the bar until the user moves it', () => {
  const place = (align: 'horizontal' | 'vertical', bar: string): number[] | null => {
    const handle = element(`${bar}Handle`)
    mainLayout.showPanel(element(bar))
    mainLayout.positionDividerHandle(
      align,
      align === 'vertical' ? 'calcResultBottom' : 'sideBySide',
      element(bar),
      handle,
    )
    return handle.hidden ? null : [handle.offsetLeft, handle.offsetTop]
  }
  Object.assign(element('zidAdSideBySideDivider').style, { left: '300px', top: '73px', width: '7px', height: '430px' })
  Object.assign(element('zidAdCalcResultBottomDivider').style, {
    left: '0',
    top: '500px',
    width: '900px',
    height: '7px',
  })
  expect(place('horizontal', 'zidAdSideBySideDivider')).toBeNull()
  browserData.touch = true
  // Along the bar: 73 + (430 - 30) / 2 = 273. Across, the handle of 27 is centred on the bar of 7,
  // so it starts 10 pixels before it: 300 - 10 = 290.
  expect(place('horizontal', 'zidAdSideBySideDivider')).toEqual([290, 273])
  layoutData.dividerHandlePositions = { calcResultBottom: 40 }
  // The stored 40 replaces the middle, and 500 - 10 = 490 centres the handle across.
  expect(place('vertical', 'zidAdCalcResultBottomDivider')).toEqual([40, 490])
})

test('side panels take their room from the side where they stand', () => {
  const left = (add: (offsets: Offsets) => void): number[] => {
    const offsets = { top: 0, bottom: 0, left: 0, right: 0 }
    add(offsets)
    // In the order of the literal: top, bottom, left, right.
    return Object.values(offsets)
  }
  Object.assign(layoutData, { calcResultDisplayed: true, calcResultPos: 'left', imageGalleryVisible: true })
  // 300 for the result, 7 for the divider and 1 more.
  expect(left(mainLayout.removeCalcResultOffset)).toEqual([0, 0, 308, 0])
  layoutData.imageGalleryPos = 'right'
  expect(left(mainLayout.removeImageGalleryOffset)).toEqual([0, 0, 0, 188])
  layoutData.imageGalleryPos = 'top'
  // A gallery at the top takes nothing from the sides, nor does this method count it at the top.
  expect(left(mainLayout.removeImageGalleryOffset)).toEqual([0, 0, 0, 0])
  expect(left(mainLayout.removeToolbarOffset)[0]).toBe(element('zidAdMainTitle').offsetTop)
})

test('the result snaps to the quarter of the main area in which it is dropped', () => {
  const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = element('zidAdSideBySideArea')
  const [x, y] = [offsetLeft + offsetWidth / 2, offsetTop + offsetHeight / 2]
  const layOut = vi.spyOn(mainLayout, 'resizePanels')
  const drop = (left: number, top: number): string => {
    mainLayout.dragStickyCalcResult(new Event('drag'), { position: { left, top } })
    return layoutData.stickyCalcPos
  }
  // The exact centre still belongs to the left and the top; one pixel further is the other side.
  expect([drop(x, y), drop(x + 1, y), drop(x + 9, y - 9), drop(0, y + 1)]).toEqual(['l,t', 'r,t', 'r,t', 'l,b'])
  // The third drop stays in the quarter of the second, so it causes no new layout.
  expect(layOut).toHaveBeenCalledTimes(3)
})
