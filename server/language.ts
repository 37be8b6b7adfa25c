/**
 * The texts of the server. English and German stand in the code; the other languages look the English text up in their file in
 * `languages/` and keep it where that has none.
 */
// As a whole, since a named import would be looked up at once.
import files from 'node:fs'
import type { Language } from './handler.ts'

export type Translated = Record<string, string>

const folder = new URL('./languages/', import.meta.url)

const readTranslations = (): Partial<Record<Language, Translated>> =>
  Object.fromEntries(
    files
      .readdirSync(folder)
      .map((name) => [
        name.replace('.json', ''),
        JSON.parse(files.readFileSync(new URL(name, folder), 'utf8')) as Translated,
      ]),
  )

let translations: ReturnType<typeof readTranslations> | undefined

export const sayIn =
  (language: Language) =>
  (english: string, german: string): string => {
    if (language === 'en' || language === 'de') return language === 'de' ? german : english
    // Not before: the tests of some pages take sample data from here into a browser, which has no files.
    translations ??= readTranslations()
    return translations[language]?.[english] ?? english
  }

/** Puts values in the places "{0}", "{1}" of a text. */
export const filled = (text: string, ...values: (string | number)[]): string =>
  text.replace(/\{(\d)\}/g, (place, index: string) => String(values[Number(index)] ?? place))

/** A text that is kept with its languages. */
export interface Text {
  readonly en: string
  readonly de: string
}
export const textIn = (language: Language, { en, de }: Text): string => sayIn(language)(en, de)

/** Letters, documents, manuals and help are written in English and German only. */
export type WrittenLanguage = 'en' | 'de'
export const writtenIn = (language: Language): WrittenLanguage => (language === 'de' ? 'de' : 'en')
