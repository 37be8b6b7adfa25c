import { writeSync } from 'node:fs'
import type { Texts, Translations } from '../translations.ts'

/** The values that a text has room for: "{0}", "{name}". */
export const placeholders = (text: string): string => [...new Set(text.match(/\{\w+\}/g))].toSorted().join()

/** French has a blank before some signs. A line must not begin with them. */
export const breaksBeforeSign = (text: string): boolean => / [:;?!»](?![\w)])|« /.test(text)

/** Where code puts a plain colon behind a text. How it looks is up to the language. */
export const plainColons = (source: string): string[] =>
  source.match(/(?:\$t|translate|message|say)\((?:[^()`]|\([^()]*\))*\) ?\}{1,2}:(?=[ <`\n])/g) ?? []

/** What a language lacks is shown in English and fails no test. It is printed past the reporter, which hides what passing tests print. */
export function listMissing(place: string, texts: readonly string[]): void {
  if (texts.length > 0) writeSync(2, `\nNot yet translated, ${place}:\n${texts.map((text) => `  ${text}\n`).join('')}`)
}

type AllTexts = readonly (readonly [string, Texts[string]])[]

export const incompleteTexts = (texts: AllTexts): string[] =>
  texts.flatMap(([key, [en, de]]) => (en && de && placeholders(en) === placeholders(de) ? [] : key))

/** The keys whose entries in a language's file are wrong. Those that it lacks are only listed, under its `place`. */
export function translationFaults(place: string, file: Translations, texts: AllTexts) {
  listMissing(
    place,
    texts.flatMap(([key]) => (file[key]?.[1].trim() ? [] : key)),
  )
  const english = new Map(texts.map(([key, [en]]) => [key, en]))
  const entries = Object.entries(file)
  return {
    unknown: entries.filter(([key]) => !english.has(key)).map(([key]) => key),
    // The English has changed since it was translated.
    outdated: entries.filter(([key, [source]]) => english.has(key) && source !== english.get(key)).map(([key]) => key),
    otherPlaceholders: entries
      .filter(([, [source, translation]]) => placeholders(source) !== placeholders(translation))
      .map(([key]) => key),
    breakable: entries.filter(([, [, translation]]) => breaksBeforeSign(translation)).map(([key]) => key),
  }
}

export const noFaults: ReturnType<typeof translationFaults> = {
  unknown: [],
  outdated: [],
  otherPlaceholders: [],
  breakable: [],
}
