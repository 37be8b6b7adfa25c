/*
 * Holds the translation tables against the code and against the app. The source files of the
 * server are read as one text, in which each key of a table must still occur, and the texts
 * collected in `listed` must be translated in the languages of `appLanguages`. The other tests run
 * `sayIn` on composed names and compare its words for the sides with those of the part selection.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { breaksBeforeSign, listMissing, placeholders } from '../www/shared/testing/translationFaults.ts'
import { sayIn, translations } from './language.ts'
import { carParts } from './sampleCar/groups.ts'
import { carGroups } from './sampleCar/sampleCar.ts'
import { caseStatesIn } from './samples/caseStates.ts'
import { typeSections } from './samples/parties.ts'
import { optionLists } from './samples/settings.ts'
import { aggregateTree, bodyTree, choicesOf } from './vehicleCatalogue/bodies.ts'
import { vehicleItems } from './vehicleCatalogue/equipment.ts'
import type { Wording } from './vehicleCatalogue/types.ts'

const folder = new URL('.', import.meta.url)
/**
 * The files are searched as they are written, so escaped quotes are unescaped first. Otherwise a
 * key with an apostrophe would not be found where the code has a backslash before it. Test files
 * are left out, so a text that occurs only in a test does not count as used.
 */
const code = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
  .map((name) => readFileSync(new URL(name, folder), 'utf8').replaceAll(/\\(['"])/g, '$1'))
  .join('\n')

/**
 * A wording is either one text for all languages or a list that starts with the English one.
 */
const english = (wording: Wording): string => (typeof wording === 'string' ? wording : wording[0])

/** What the app shows in lists: states, roles, options, equipment, and the parts of the sample car. */
const listed = [
  ...caseStatesIn('en').map(({ state_value }) => state_value),
  ...Object.values(typeSections).flatMap((types) => types.map(([, name]) => name)),
  ...Object.values(optionLists).flatMap((list) => list.map(([, name]) => name)),
  ...[...choicesOf(bodyTree), ...choicesOf(aggregateTree), ...vehicleItems].map(({ name }) => english(name)),
  ...[...carGroups, ...carParts.values()].map((one) => one.english),
].filter((text) => /\p{Lu}?\p{Ll}{2}/u.test(text))

/**
 * Only these tables must cover `listed`; in the others an untranslated text is allowed and stays
 * English.
 */
const appLanguages = ['fr', 'hu', 'ru', 'uk']

test.each(Object.entries(translations))(
  '"%s": every translation belongs to an English text of today',
  (language, texts) => {
    const entries = Object.entries(texts)
    if (appLanguages.includes(language)) {
      // The set reports a text once even if several lists contain it. Texts without two small
      // letters in a row, such as "ABS", were already filtered out of `listed`.
      const lacking = [...new Set(listed)].filter((text) => !texts[text])
      listMissing(`server/languages/${language}.json`, lacking)
    }
    // This is a plain substring search, so a key also passes when it is only part of a longer
    // text. Comparing with an empty list makes a failure show the keys concerned.
    expect(entries.filter(([source]) => !code.includes(source)).map(([source]) => source)).toEqual([])
    // A translation must have the placeholders of its source, since `filled` puts the figures in
    // by their numbers.
    expect(entries.filter(([source, own]) => placeholders(source) !== placeholders(own))).toEqual([])
    expect(entries.filter(([, own]) => breaksBeforeSign(own))).toEqual([])
  },
)

test('names and remarks that are put together are translated piece by piece; the rest stays English', () => {
  const texts = translations.fr!
  expect(sayIn('fr')('Rear door left', '')).toBe(`${texts['Rear door']} ${texts.left}`)
  // The whole remark is not in the table, so it is split at the commas. "3 dents" is then found as
  // "{0} dents" and gets its 3 back, while "of Hahn" is unknown and stays.
  expect(sayIn('fr')('Hail damage, 3 dents, of Hahn', '')).toBe(
    [texts['Hail damage'], texts['{0} dents']!.replace('{0}', '3'), 'of Hahn'].join(', '),
  )
  expect(sayIn('nl')('Masking panes: 2', '')).toBe(`${translations.nl!['Masking panes']}: 2`)
  // The colon is looked up as a text of its own. French has an entry for it with a no-break space;
  // Dutch, in the line above, keeps the English form.
  expect(sayIn('fr')('Masking panes: 2', '')).toBe(`${texts['Masking panes']}\u00A0: 2`)
  // An unknown label is not taken apart, so the colon stays English too.
  expect(sayIn('fr')('Hahn: 2', '')).toBe('Hahn: 2')
  // The brackets are opened before the commas are split, or the first piece would end inside them.
  // "1.5" counts as one figure, and the last piece shows that a translation may move its figure to
  // the end.
  expect(sayIn('ru')('Rear door left (CIVD, 1.5 m², 5 dents per m²)', '')).toBe(
    'Дверь задняя слева (CIVD, 1.5 м², вмятин на м²: 5)',
  )
  expect(sayIn('ru')('Bonnet (HUK + set-up)', '')).toBe('Капот (HUK + подготовка)')
})

// "constructor" is a member of every plain object. French finds nothing because its table has no
// prototype, and English has no table at all.
test.each(['en', 'fr'] as const)('a name that a user has made up stays as it is in "%s"', (language) => {
  expect(sayIn(language)('constructor', '')).toBe('constructor')
})

test.each(Object.keys(translations))(
  '"%s": the part selection knows both sides of a part by the words for left and right',
  (language) => {
    // Every language in `translations` needs such a file of the app, or reading it fails the test.
    const file = new URL(`../www/zod/lang/languages/${language}.json`, import.meta.url)
    const selection: Record<string, [string, string]> = JSON.parse(readFileSync(file, 'utf8'))
    const say = sayIn(language as keyof typeof translations)
    for (const side of ['left', 'right']) expect(say(side, '')).toBe(selection[`zozavarudu.lbl.${side}`]![1])
  },
)
