/*
 * Checks that a group's drawing tells the names and sides of its parts after `titledDrawing`, and
 * that the borders of a part stay separate paths.
 */
import { expect, test } from 'vitest'
import type { Point } from './drawing/geometry.ts'
import { joinBorders } from './drawing/outline.ts'
import { carGroups, groupData } from './groups.ts'
import { titledDrawing } from './titledDrawing.ts'

test('every part of every drawing tells its names and sides', () => {
  const drawings = carGroups.map((group) => groupData(group, 'en').graphics).join('')
  const titled = titledDrawing(drawings, { de: 'D', en: 'GB' })
  // Splitting gives one piece more than there are words. Both sides of the comparison are one too
  // high, so it still holds.
  const count = (text: string, word: string): number => text.split(word).length
  expect(count(titled, '<zav:title>')).toBe(count(drawings, '<metadata>'))
  expect(titled).toContain(
    '<zav:lang languagecode="GB">Front wing</zav:lang><zav:lang languagecode="D">Kotflügel</zav:lang></zav:title><zav:objectinfo><zav:dvnleft>4010</zav:dvnleft><zav:dvnright>4011</zav:dvnright>',
  )
})

test.each([
  ['one piece', [['0,0', '4,0', '4,4']], 'M0,0 4,0 4,4Z'],
  [
    'three pieces',
    [
      ['0,0', '4,0', '4,4'],
      ['10,0', '14,0', '14,4'],
      ['20,0', '24,0', '24,4'],
    ],
    'M0,0 4,0 4,4 0,0ZM10,0 14,0 14,4 10,0ZM20,0 24,0 24,4 20,0Z',
  ],
])('the outline of a part of %s has no line across the drawing', (_, borders, path) => {
  // Each point is read as a pair of numbers. `joinBorders` links several borders into one polygon,
  // and the expected paths show these links removed again.
  const points = joinBorders(borders.map((border) => border.map((point) => JSON.parse(`[${point}]`) as Point)))
  const part = `<g id="ZAVID_004010"><metadata><zav:dvn>4010</zav:dvn></metadata><polygon points="${points.join(' ')}" pointer-events="all"/></g>`
  expect(titledDrawing(part, { de: 'D', en: 'GB' })).toContain(` d="${path}"`)
})
