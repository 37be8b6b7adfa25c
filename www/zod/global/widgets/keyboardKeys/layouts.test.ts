/*
 * Checks `findLayout` by sample rows, by typing each menu language's name and a mail address, by
 * repeated calls and by an unknown custom name.
 */
import { expect, test, vi } from 'vitest'
import { languageMenu } from '../../../lang/tables.ts'
import { findLayout } from './layouts.ts'

// The cases include a locale with a region, an unknown language, a name that every plain object
// inherits, and a comma in place of a keypad's point.
test.each([
  ['', 'de_DE', 'y x c v b n m , . -'],
  ['', 'xx', 'z x c v b n m , . /'],
  ['', 'ru', '{shift} / я ч с м и т ь б ю . {shift}'],
  ['', 'da', '{shift} < z x c v b n m , . - {shift}'],
  ['slovak-qwertz', 'en', '{shift} & y x c v b n m , . - {shift}'],
  ['constructor', 'de', 'y x c v b n m , . -'],
  ['custom-A-Z0-9-qwertx', 'de', 'Y X C V B N M {enter} {a} {c} {clear}'],
  ['custom-A-Z0-9-qwertx', 'en', 'Z X C V B N M {enter} {a} {c} {clear}'],
  ['custom-float', 'en', '0 , {bksp}'],
  ['custom-integer', 'en', '0 {empty} {bksp}'],
])('the layout "%s" in the language %s has the fourth row %s', (name, language, row) => {
  expect(findLayout(name, language, ',').normal[3]).toBe(row)
})

test.each(Object.entries(languageMenu))(
  'whoever has the pages in %s can type "%s" and an e-mail address',
  (locale, name) => {
    const { normal, shift, alt = [] } = findLayout('', locale, ',')
    const keys = [...normal, ...shift!, ...alt].join(' ').split(' ')
    // An accent may have a key of its own.
    const isThere = (letter: string) =>
      keys.includes(letter) || [...letter.normalize('NFD')].every((key) => keys.includes(key))
    // Lists the letters that cannot be typed, so a failure names them. An 'ñ' passes with a key of
    // its own, or with 'n' and the combining tilde.
    expect([...`${name}max@example.org`].filter((letter) => !isThere(letter))).toEqual([])
  },
)

test('the action keys end every set of keys once, however often it is asked for', () => {
  // If the shared rows were changed in place, this first call would leave its action keys behind
  // and the second would show them twice.
  findLayout('', 'el', ',')
  const { normal, shift, alt } = findLayout('', 'el', ',')
  expect([normal[4], normal.at(-1), shift!.at(-1), alt!.at(-1)]).toEqual([
    '{alt} {space} {alt}',
    '{space} {enter} {a} {c} {clear}',
    '{space} {enter} {a} {c} {clear}',
    '{alt} {space} {alt} {enter} {a} {c} {clear}',
  ])
})

test('an unknown custom layout is told, and the user can type all the same', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(findLayout('custom-hex', 'de', ',')).toEqual(findLayout('', 'de', ','))
  expect(warn.mock.calls).toEqual([['illegal custom layout: custom-hex']])
  warn.mockRestore()
})
