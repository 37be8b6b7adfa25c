/*
 * Checks the texts of all areas, the translation files and the scripts made from them. The first
 * tests compare the tables with each other, the next ones search the source files for keys and
 * colons, and the last one runs generated scripts against a page object.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { expect, test } from 'vitest'
import { ZavClass, startPage } from '../global/zavClass.ts'
import { incompleteTexts, noFaults, plainColons, translationFaults } from '../../shared/testing/translationFaults.ts'
import type { Translations } from '../../shared/translations.ts'
import { areas } from '../testing/texts.ts'
import { languageMenu, languageScripts, messageTable } from './tables.ts'

/**
 * A flat list, not a merged object, so that a key named by two areas stays in it twice and can be
 * compared.
 */
const texts = areas.flatMap((area) => Object.entries(area))
const files = import.meta.glob<Translations>('./languages/*.json', { eager: true, import: 'default' })

test('every key has an English and a German text with the same placeholders', () => {
  expect(incompleteTexts(texts)).toEqual([])
})

test('a key has one text, also when two areas name it', () => {
  const table = messageTable(areas, 'en_GB')
  // The merged table holds one text for a key, so if two areas differ in English, at least one of
  // them shows up here.
  expect(texts.filter(([key, [en]]) => table[key] !== en).map(([key]) => key)).toEqual([])
})

// Skips en_GB and de_DE, whose texts stand in the areas themselves; these two must therefore stay
// first in the menu.
test.each(Object.keys(languageMenu).slice(2))(
  'what the file of "%s" translates is the English text of today',
  (locale) => {
    const name = `languages/${locale.slice(0, 2)}.json`
    expect(translationFaults(`www/zod/lang/${name}`, files[`./${name}`]!, texts)).toEqual(noFaults)
  },
)

const folder = fileURLToPath(new URL('..', import.meta.url))
const sources = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts') && !name.startsWith('lang'))
  .map((name) => [name, readFileSync(`${folder}/${name}`, 'utf8')] as const)

test('the colon behind a label is that of the language', () => {
  expect(sources.flatMap(([, source]) => plainColons(source))).toEqual([])
})

test('every key that the code names has a text', () => {
  // A key counts only behind a quote, backtick or asterisk, and up to a quote, backtick, "|" or
  // "$". A template such as `common.lbl.no${x}` thus yields "common.lbl.no".
  const namespaces =
    'common|vehicleRepair|zozavarudu|mervalo|imageeditor|vehicleSelection|solvenra|decisionWizard|entities|printSrv|' +
    'visualInformation|offlineClient|zidadOffline|enums|condition|sendToGDVSettings'
  // Modules have names like keys, with other second parts.
  const keys = new RegExp(`(?<=['"\`*])(?:${namespaces})\\.(?!costRates\\b)[\\w-]+\\.[\\w.-]+(?=['"\`|$])`, 'g')
  const known = texts.map(([key]) => key)
  // A source without keys gives null from match, which makes an empty set.
  const missing = sources.flatMap(([name, source]) =>
    [...new Set(source.match(keys))]
      // The first half of a key that is put together counts when any key begins so.
      .filter((key) => !known.some((other) => other.startsWith(key)))
      .map((key) => `${name}: ${key}`),
  )
  expect(missing).toEqual([])
})

test('a language script replaces the texts of the page object; what the language lacks is English', () => {
  // The quotes, backslash and closing tag test the escaping. Russian lacks "b" and has an empty
  // "d", so both must fall back to English.
  const scripts = languageScripts(
    [{ 'a.lbl.b': ['"b" \\ </script>', 'ß'], 'a.lbl.c': ['c', 'c'], 'a.lbl.d': ['d', 'd'] }],
    {
      ru: { 'a.lbl.c': ['c', 'ц'], 'a.lbl.d': ['d', ''] },
    },
  )
  // Function runs the text in the global scope, where it needs zavInstance, so startPage has to
  // come before the first run.
  const run = (name: string) => Function(scripts[name]!)()
  startPage(ZavClass, { messages: { old: 'old' } })
  run('de_DE.js')
  expect(zavInstance.messages).toEqual({ 'a.lbl.b': 'ß', 'a.lbl.c': 'c', 'a.lbl.d': 'd', dummy: 'dummy' })
  run('ru_RU.js')
  // Compares entries instead of objects, because toEqual ignores the order of an object's keys and
  // "dummy" must be last.
  expect(Object.entries(zavInstance.messages)).toEqual([
    ['a.lbl.b', '"b" \\ </script>'],
    ['a.lbl.c', 'ц'],
    ['a.lbl.d', 'd'],
    ['dummy', 'dummy'],
  ])
  run('languageMenu.js')
  expect(zavInstance.languageMenu).toEqual(languageMenu)
  expect(Object.keys(languageMenu).filter((locale) => !scripts[`${locale}.js`])).toEqual([])
})
