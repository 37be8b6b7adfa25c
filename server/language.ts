/**
 * The texts of the server. English and German stand in the code; the other languages look the English text up in their file in
 * `languages/` and keep it where that has none.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import type { Language } from './handler.ts'

export type Translated = Record<string, string>

const folder = new URL('./languages/', import.meta.url)

export const translations: Partial<Record<Language, Translated>> = Object.fromEntries(
  readdirSync(folder).map((name) => [
    basename(name, '.json'),
    JSON.parse(readFileSync(new URL(name, folder), 'utf8')) as Translated,
  ]),
)

export const sayIn =
  (language: Language) =>
  (english: string, german: string): string =>
    language === 'de' ? german : (translations[language]?.[english] ?? english)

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
