/*
 * Finds the rows of keys for an on-screen keyboard from the name an input gives and the language
 * of the page. `findLayout` tries the keypads first; then `textLayout` looks among the custom sets
 * or the registry, and falls back to the language's first layout and at last to `qwerty`. Text
 * layouts get the action keys added to their last row on the way out, while keypads have them
 * built in. The tables are shared by all calls and must not be altered.
 */
import french from 'simple-keyboard-layouts/build/layouts/french.js'
import polish from 'simple-keyboard-layouts/build/layouts/polish.js'
import russian from 'simple-keyboard-layouts/build/layouts/russian.js'
import spanish from 'simple-keyboard-layouts/build/layouts/spanish.js'
import turkish from 'simple-keyboard-layouts/build/layouts/turkish.js'
import ukrainian from 'simple-keyboard-layouts/build/layouts/ukrainian.js'
import type { KeyboardLayout, Keysets } from './keysets.ts'
import { nationalLayouts, withLatin } from './nationalLayouts.ts'

const actions = '{a} {c} {clear}'
const digits = ['7 8 9', '4 5 6', '1 2 3']

/**
 * The point marks the decimal key; `findLayout` swaps it for the separator in use.
 */
const keypads: Record<string, string[]> = {
  'custom-float': [...digits, '0 . {bksp}', actions],
  'custom-integer': [...digits, '0 {empty} {bksp}', actions],
  'custom-float-negative': [...digits, '0 . {bksp}', '{empty} - {empty}', actions],
}

/**
 * Has no `shift` rows, as the letters are capitals already.
 */
const capitals = (upper: string, lower: string): Keysets => ({
  normal: ['1 2 3 4 5 6 7 8 9 0 {bksp}', upper, 'A S D F G H J K L', lower],
})

const customLayouts: Record<string, Keysets> = {
  'custom-A-Z0-9-qwerty': capitals('Q W E R T Y U I O P', 'Z X C V B N M'),
  'custom-A-Z0-9-qwertz': capitals('Q W E R T Z U I O P', 'Y X C V B N M'),
}

/** With twelve keys in a row at most, which a phone has room for. */
const compact = (lang: string, normal: string[], shift: string[]): KeyboardLayout => ({
  lang,
  normal: [...normal, '{shift} @ {space}'],
  shift: [...shift, '{shift} + {space}'],
})

function fromLibrary(lang: string, { layout }: typeof french): KeyboardLayout {
  // Takes out the library's tab, lock, enter and .com keys, so '{tab} q w {enter}' leaves 'q w';
  // `withActions` adds the one enter key later.
  const rows = (name: string): string[] =>
    layout[name]!.map((row) => row.replace(/\{(tab|lock|enter)\}|\.com/g, '').trim())
  return { lang, normal: rows('default'), shift: rows('shift') }
}

/** The first layout of a language is the one that its pages get. */
const registry: Record<string, KeyboardLayout> = {
  qwerty: compact(
    'en',
    ['1 2 3 4 5 6 7 8 9 0 - {bksp}', 'q w e r t y u i o p', "a s d f g h j k l '", 'z x c v b n m , . /'],
    ['! € # $ % & * ( ) = _ {bksp}', 'Q W E R T Y U I O P', 'A S D F G H J K L "', 'Z X C V B N M ; : ?'],
  ),
  'german-qwertz': compact(
    'de',
    ['1 2 3 4 5 6 7 8 9 0 ß {bksp}', 'q w e r t z u i o p ü', 'a s d f g h j k l ö ä', 'y x c v b n m , . -'],
    ['! " § € % & / ( ) = ? {bksp}', 'Q W E R T Z U I O P Ü', 'A S D F G H J K L Ö Ä', 'Y X C V B N M ; : _'],
  ),
  ...nationalLayouts,
  'russian-mac': withLatin(fromLibrary('ru', russian)),
  ukrainian: withLatin(fromLibrary('uk', ukrainian)),
  'french-azerty': fromLibrary('fr', french),
  'polish-qwerty': fromLibrary('pl', polish),
  'spanish-qwerty': fromLibrary('es', spanish),
  'turkish-q': fromLibrary('tr', turkish),
}

/**
 * A plain lookup of 'constructor' would find what every object inherits and return it as a layout.
 */
const own = <Value>(table: Record<string, Value>, name: string): Value | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined

function textLayout(name: string, language: string): Keysets {
  const names = Object.keys(registry).filter((each) => registry[each]!.lang === language)
  const ofLanguage = registry[names[0] ?? 'qwerty']!
  if (!name.startsWith('custom-')) return own(registry, name) ?? ofLanguage
  // The name 'german-qwertz' gives `de` the variant 'qwertz', so 'custom-A-Z0-9-qwertx' becomes
  // 'custom-A-Z0-9-qwertz'; a language without such a name gets 'qwerty'.
  const variant = names.some((each) => each.includes('qwertz')) ? 'qwertz' : 'qwerty'
  const custom = own(customLayouts, name.replace('qwertx', variant))
  if (!custom) console.warn(`illegal custom layout: ${name}`)
  return custom ?? ofLanguage
}

/**
 * `with` returns a copy; writing to the rows themselves would add the keys to the shared tables
 * again at each call.
 */
const withActions = (rows: string[]): string[] => rows.with(rows.length - 1, `${rows.at(-1)} {enter} ${actions}`)

/** The keys that an input names, else those of the language. A keypad's decimal key types the separator in use. */
export function findLayout(name: string, language: string, decimalSeparator: string): Keysets & { isNumeric: boolean } {
  const keypad = own(keypads, name)
  if (keypad) return { normal: keypad.map((row) => row.replace('.', decimalSeparator)), isNumeric: true }
  // 'de_DE' becomes 'de', the form the registry uses.
  const { normal, shift, alt } = textLayout(name, language.slice(0, 2).toLowerCase())
  return {
    normal: withActions(normal),
    shift: shift && withActions(shift),
    alt: alt && withActions(alt),
    isNumeric: false,
  }
}
