import { tableIn, type Texts, type Translations } from '../../shared/translations.ts'

/** The languages to choose from, by the names of their tables. */
export const languageMenu: Readonly<Record<string, string>> = {
  en_GB: 'English',
  de_DE: 'Deutsch',
  el_GR: 'Ελληνικά',
  fr_FR: 'Français',
  hu_HU: 'Magyar',
  nl_NL: 'Nederlands',
  ru_RU: 'Русский',
  uk_UA: 'Українська',
}

/** The files in `languages/`, by their names: "fr", "hu". */
export type LanguageFiles = Readonly<Record<string, Translations>>

/** Its two letters. */
export const languageOf = (locale: string): string => locale.slice(0, 2)

/** The message table of one language: all areas together. */
export const messageTable = (
  areas: readonly Texts[],
  locale: string,
  files: LanguageFiles = {},
): Record<string, string> => tableIn(languageOf(locale), areas, files[languageOf(locale)])

/**
 * The scripts that put a language in place, by file name. Each sets one member of the page object of its window; the last key
 * is always "dummy".
 */
export function languageScripts(areas: readonly Texts[], files: LanguageFiles = {}): Record<string, string> {
  const script = (member: string, value: object) => `zavInstance.${member} = ${JSON.stringify(value, null, 1)}\n`
  const tables = Object.keys(languageMenu).map((locale) => [
    `${locale}.js`,
    script('messages', { ...messageTable(areas, locale, files), dummy: 'dummy' }),
  ])
  return { ...Object.fromEntries(tables), 'languageMenu.js': script('languageMenu', languageMenu) }
}
