/*
 * Checks the tooltip as a string of markup, for details that are absent, incomplete or in need of
 * escaping.
 */
import { expect, test } from 'vitest'
import { zavEurocodeWidget } from './zavEurocodeWidget.ts'

const header = (html: string): string => `<div class="tooltipHeader">${html}</div>`

// The missing `hst` becomes a blank and is joined with another, hence two blanks before "Alva".
test.each([
  ['no details', undefined, ''],
  ['no names and no equipment', { equipments: [] }, header('')],
  ['a missing name', { typeNames: { fza: 'Car', ht: 'Alva', ut: '1.5' } }, header('Car<br>  Alva 1.5')],
  [
    'markup in the texts',
    { typeNames: { fza: '<i>', hst: 'A&B', ht: 'C', ut: 'D' }, equipments: ['<b>', 'Radio'] },
    `${header('&lt;i&gt;<br>A&amp;B C D')}<div class="tooltipBody"><ul><li>&lt;b&gt;</li><li>Radio</li></ul></div>`,
  ],
])('the tooltip for %s', (_, details, html) => {
  expect(String(zavEurocodeWidget.getTooltipZavECode(details))).toBe(html)
})
