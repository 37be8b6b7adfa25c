/*
 * Checks the colours, outlines and blinking of drawn elements on real SVG in a page. `draw`
 * replaces the page content, the formatter changes it, and `attribute` lists one attribute of the
 * matching elements in document order, with null where it is absent. Timers are faked for the
 * blinking, and filter support is switched on because the bevel is part of what is expected.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { browserData } from '../model/browserData.ts'
import { formattingData } from '../model/formattingData.ts'
import { svgFormatter } from './svgFormatter.ts'

/** Puts SVG content onto the page and gives its first element. */
function draw(content: string): Element {
  document.body.innerHTML = `<svg>${content}</svg>`
  return document.querySelector('svg')!.firstElementChild!
}
const attribute = (name: string, selector = '*') =>
  [...document.querySelectorAll(`svg ${selector}`)].map((element) => element.getAttribute(name))

beforeEach(() => {
  vi.useFakeTimers()
  browserData.supportsSvgFilter = true
})
afterEach(() => {
  vi.useRealTimers()
})

// The rows show the precedence: a known material code wins over lacquer type and glass, an unknown
// one (9999) or 0 falls through to the glass, and the lacquer type comes last. Codes may be
// numbers or strings.
test.each([
  { material: ['8004', null, null], color: '#FFFF00', id: 'material8004' },
  { material: [8007, '1', 'J'], color: '#00B050', id: 'material8007' },
  { material: ['9999', null, 'J'], color: '#0066FF', id: 'materialGlass' },
  { material: [0, null, 'R'], color: '#FF0000', id: 'materialBrakelight' },
  { material: [null, '3', null], color: '#8F8F8F', id: 'materialMetal' },
  { material: [null, 'E', null], color: '#FFFF00', id: null },
  { material: [null, null, null], color: '#FFFFFF', id: null },
] as const)('$material is shown as $color', ({ material: [attribute, lacquer, glass], color, id }) => {
  expect(svgFormatter.getMaterialColor(attribute, lacquer, glass)).toBe(color)
  expect(svgFormatter.getMaterialId(attribute, lacquer, glass)).toBe(id)
})

test('white areas are coloured where there are any, else what responds to the mouse', () => {
  svgFormatter.colorizeElement(
    draw('<g><g pointer-events="all"><path fill="#ffffff"/><path fill="white"/></g><path fill="#ffffff"/></g>'),
    '#123456',
  )
  // The search stays inside the group that responds to the mouse, so the outer white path is left
  // alone. The word `white` isn't recognised as white; only the hexadecimal form is.
  expect(attribute('fill', 'path')).toEqual(['#123456', 'white', '#ffffff'])
  svgFormatter.colorizeElement(
    draw('<g><path fill="none"/><path fill="none" pointer-events="all"/><text/></g>'),
    '#123456',
  )
  // No white area exists here, and the group itself can't be coloured, so the path with
  // `pointer-events` is taken although its fill is `none`.
  expect(attribute('fill', 'path')).toEqual(['none', '#123456'])
  expect(attribute('filter', 'path')).toEqual([null, 'url(#bevel)'])
  expect(attribute('fill-opacity', 'path')).toEqual([null, '0.4'])
  // A lone path has nothing below it and is coloured itself. White becomes fully transparent and
  // gets no bevel.
  svgFormatter.colorizeElement(draw('<path/>'), '#FFFFFF')
  expect([attribute('fill-opacity'), attribute('filter')]).toEqual([['0'], [null]])
})

test('the background keeps its colour unless its class names a sketch', () => {
  const background = (name: string) => `<g><g id="ZAVID_000000" class="${name}"><path pointer-events="all"/></g></g>`
  const colored = ['', 'SK', 'a SK'].map((name) => {
    svgFormatter.colorizeElement(draw(background(name)), '#123456')
    return attribute('fill', 'path')[0]
  })
  // The class counts only where `SK` stands after other text, so `SK` on its own leaves the path
  // without a fill.
  expect(colored).toEqual([null, null, '#123456'])
})

test('a look changes outlines only, unless it has a fill, and can be given back', () => {
  const element = draw(
    '<g stroke="#111111" stroke-dasharray="1,2"><path fill="#222222"/><text fill="#333333"/><metadata/></g>',
  )
  const before = svgFormatter.getSvgAttributes(element)
  svgFormatter.changeSvgAttributes(element, { stroke: '#444444' }, true)
  expect(attribute('stroke', 'g, svg path')).toEqual(['#444444', '#444444'])
  // The look has no dash pattern, so the old one is emptied rather than kept.
  expect(attribute('stroke-dasharray', 'g')).toEqual([''])
  expect(attribute('fill')).toEqual([null, '#222222', '#333333', null])
  svgFormatter.changeSvgAttributes(element, { fill: '#555555' })
  // The group has no fill of its own and gets none, text keeps its fill, and metadata notes the
  // new one.
  expect(attribute('fill')).toEqual([null, '#555555', '#333333', '#555555'])
  // `before` was read from the group alone and holds no fill, so this call brings back the outline
  // and leaves the path's fill as it is.
  svgFormatter.changeSvgAttributes(element, before)
  expect(attribute('stroke-dasharray', 'g')).toEqual(['1,2'])
  svgFormatter.changeSvgAttributes([], before)
})

test('one element at a time blinks for ten seconds', () => {
  draw('<path id="a" stroke="#111111"/><path id="b" stroke="#222222"/>')
  const { svgAttribsHighlight1: dark, svgAttribsHighlight2: light } = formattingData
  svgFormatter.animateColor('a')
  expect(attribute('stroke')).toEqual([dark.stroke, '#222222'])
  vi.advanceTimersByTime(2000)
  svgFormatter.animateColor('b')
  // Starting on `b` first gives `a` its own colour back.
  expect(attribute('stroke')).toEqual(['#111111', dark.stroke])
  vi.advanceTimersByTime(500)
  expect(attribute('stroke')[1]).toBe(light.stroke)
  // 500 + 9499 is one millisecond short of the ten seconds, and the last colour is still the light
  // one.
  vi.advanceTimersByTime(9499)
  expect(attribute('stroke')[1]).toBe(light.stroke)
  vi.advanceTimersByTime(1)
  expect(attribute('stroke')[1]).toBe('#222222')
  expect(vi.getTimerCount()).toBe(0)
  // Stopping with nothing running does no harm.
  svgFormatter.stopAnimation()
})
