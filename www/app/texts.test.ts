/*
 * Checks the texts of the app as a whole: the English and German pairs from every texts.ts, the
 * translation files of the other languages, and the keys that the source code names. Most tests
 * gather the offending keys and expect an empty list, so a failure names each of them at once.
 */
import { expect, test } from 'vitest'
import { goesBy } from '../../server/results/changedSince.ts'
import { entryOf, isBlock } from '../../server/results/entries.ts'
import { incompleteTexts, noFaults, plainColons, translationFaults } from '../shared/testing/translationFaults.ts'
import type { Translations } from '../shared/translations.ts'
import { memberOf } from './results/resultsFormula.ts'
import type { Texts } from './shell/texts.ts'
import { languages, loadTranslation } from './shell/translation.ts'

const areas = import.meta.glob<Texts>('./**/texts.ts', { eager: true, import: 'default' })
const texts = Object.values(areas).flatMap((area) => Object.entries(area))
const files = import.meta.glob<Translations>('./languages/*.json', { eager: true, import: 'default' })
const languagesWithFile = languages.filter((language) => language !== 'en' && language !== 'de')

test('every key has an English and a German text with the same placeholders', () => {
  expect(incompleteTexts(texts)).toEqual([])
})

test('no text holds a piece of a message key', () => {
  expect(texts.filter(([, both]) => /[a-z](\.[a-z]{3,}){4}/i.test(both.join(' '))).map(([key]) => key)).toEqual([])
})

test('a key has one text, also when two areas name it', () => {
  // The map keeps the last text of a key, so an earlier entry with other words differs from it and
  // is listed. Equal repeats pass.
  const table = new Map(texts)
  expect(texts.filter(([key, own]) => table.get(key)!.join() !== own.join()).map(([key]) => key)).toEqual([])
})

test('whatever somebody enters, and each figure that it goes by, has its words for when that has changed', () => {
  const entries = Object.keys(goesBy).filter((entry) => entryOf(entry) === entry)
  // A block is looked up under the name of its gross member, any other entry under its own.
  const names = entries.map((entry) => `results.field.${isBlock(entry) ? memberOf(entry, 'gross') : entry}`)
  const figures = entries.flatMap((entry) => goesBy[entry]!.map((figure) => `results.since.${figure}`))
  const keys = new Set(texts.map(([key]) => key))
  expect([...new Set([...names, ...figures])].filter((key) => !keys.has(key))).toEqual([])
})

test.each(languagesWithFile)('what the file of "%s" translates is the English text of today', (language) => {
  const name = `languages/${language}.json`
  expect(translationFaults(`www/app/${name}`, files[`./${name}`]!, texts)).toEqual(noFaults)
})

test.each(languages)('every text can be shown in "%s": no bare "@", "|" or brace', async (language) => {
  const { t } = (await loadTranslation(language)).global
  const file = files[`./languages/${language}.json`]
  const isShown = ([key, both]: (typeof texts)[number]) => {
    // The file's translation comes first. Where there is none, German takes the second text of the
    // pair and every other language the first, which is English.
    const text = file?.[key]?.[1] ?? both[language === 'de' ? 1 : 0]
    // Each placeholder is filled with itself, so "{name}" comes out as "{name}" and the result can
    // be compared with the text as written.
    const asWritten = Object.fromEntries([...text.matchAll(/\{(\w+)\}/g)].map(([whole, name]) => [name, whole]))
    try {
      // A quoted sign such as {'@'} is shown as the sign alone. A bare one changes the result or
      // makes t throw, and either way the key is listed.
      return t(key, asWritten) === text.replaceAll(/\{'(.)'\}/g, '$1')
    } catch {
      return false
    }
  }
  expect(texts.filter((entry) => !isShown(entry)).map(([key]) => key)).toEqual([])
})

test.each(languages)('in "%s" no question begins with the word on the button that says no to it', (language) => {
  const file = files[`./languages/${language}.json`]
  const shown = new Map(texts.map(([key, both]) => [key, file?.[key]?.[1] ?? both[language === 'de' ? 1 : 0]]))
  const cancel = shown.get('common.Cancel')!
  // With "Cancel" on the button, "Cancel the upload?" would be listed, since a user could take
  // that button for a yes.
  expect([...shown].filter(([, text]) => text.startsWith(cancel) && text.endsWith('?'))).toEqual([])
})

/** Where a name with dots is a message key; events, pages and paths have such names, too. Other keys are checked when they are shown. */
const places = [
  /(?:\$t|translate|messageService\.\w+)\([^(){}]*/g,
  /\b(?:title|text|label|hint|loadingText)(?:: | = )[^,\n]*/g,
  /\s(?:title|text|label|hint|placeholder)="[^"]*"/g,
  /(?<=\s:(?:title|text|label|hint|placeholder)=")[^"]*/g,
  /'[\w.-]+\.(?:Title|Text)'/g,
]
/**
 * Finds common.Cancel in 'common.Cancel', but passes over a name right after "== ", where a value
 * is compared and no text is shown.
 */
const dottedName = /(?<=(?<!== )['"])[a-z][\w-]*(?:\.[\w-]+)+(?=['"])/gi

/**
 * Read as raw text, not run. Tests and the tables of texts are left out, so a key does not count
 * as used by being defined.
 */
const sources = import.meta.glob<string>(['./**/*.{ts,vue}', '!**/*.test.ts', '!**/texts.ts', '!**/testing/**'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

test('the colon behind a label is that of the language', () => {
  expect(Object.values(sources).flatMap(plainColons)).toEqual([])
})

test('every key that the code names has a text', () => {
  const known = new Map(texts)
  // Works in two steps: the places cut out the code where a key may stand, then dottedName picks
  // the names from it. The set reports a key once for each file.
  const missing = Object.entries(sources).flatMap(([name, source]) => {
    const found = places.flatMap((place) => source.match(place) ?? [])
    const keys = new Set(found.flatMap((code) => code.match(dottedName) ?? []))
    return [...keys].filter((key) => !known.has(key)).map((key) => `${name}: ${key}`)
  })
  expect(missing).toEqual([])
})
