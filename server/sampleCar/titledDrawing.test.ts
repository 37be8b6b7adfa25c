import { expect, test } from 'vitest'
import { carGroups, groupData } from './groups.ts'
import { titledDrawing } from './titledDrawing.ts'

test('every part of every drawing tells its names and sides', () => {
  const drawings = carGroups.map((group) => groupData(group, 'en').graphics).join('')
  const titled = titledDrawing(drawings, { de: 'D', en: 'GB' })
  const count = (text: string, word: string): number => text.split(word).length
  expect(count(titled, '<zav:title>')).toBe(count(drawings, '<metadata>'))
  expect(titled).toContain(
    '<zav:lang languagecode="D">Kotflügel</zav:lang><zav:lang languagecode="GB">Front wing</zav:lang></zav:title><zav:objectinfo><zav:dvnleft>4010</zav:dvnleft><zav:dvnright>4011</zav:dvnright>',
  )
})
