import type { Texts } from './texts.ts'

/** The languages to choose from. Only English and German have texts of their own; the others show the English ones. */
export const languageMenu: Readonly<Record<string, string>> = {
  en_GB: 'English',
  de_DE: 'Deutsch',
  el_GR: 'Ελληνικά',
  nl_NL: 'Nederlands',
  ru_RU: 'Русский',
}

type MessageTable = Record<string, string>

/** The message table of one language: all areas together. */
export function messageTable(areas: readonly Texts[], locale: string): MessageTable {
  const german = locale.startsWith('de')
  return Object.fromEntries(
    areas.flatMap((texts) => Object.entries(texts).map(([key, [en, de]]) => [key, german ? de : en])),
  )
}

/**
 * The scripts that put a language in place, by file name. Each sets one member of the page object of its window; the last key
 * is always "dummy".
 */
export function languageScripts(areas: readonly Texts[]): Record<string, string> {
  const script = (member: string, value: object) => `zavInstance.${member} = ${JSON.stringify(value, null, 1)}\n`
  const tables = Object.keys(languageMenu).map((locale) => [
    `${locale}.js`,
    script('messages', { ...messageTable(areas, locale), dummy: 'dummy' }),
  ])
  return { ...Object.fromEntries(tables), 'languageMenu.js': script('languageMenu', languageMenu) }
}
