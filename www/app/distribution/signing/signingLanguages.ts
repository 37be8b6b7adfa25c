/*
 * Sorts the languages by name for a selection and numbers the finished list, its dividing entry
 * included.
 */
import type { Option } from '../../shell/types.ts'

export interface SigningLanguage extends Option {
  sortOrder: number
  disabled?: boolean
}

const separator = { code: 'SEPARATOR', value: '─'.repeat(8), disabled: true }
/**
 * Compares character codes, not by the alphabet of a language, so “Čeština” comes after “German”.
 */
const byValue = (a: Option, b: Option): number => Number(a.value > b.value) - Number(a.value < b.value)

/** Those that the company works in come first, above a line. */
export function orderLanguages(languages: Option[] = [], locales: { language: string }[] = []): SigningLanguage[] {
  const sorted = languages.toSorted(byValue)
  const own = sorted.filter(({ code }) => locales.some(({ language }) => language === code))
  const others = sorted.filter((language) => !own.includes(language))
  // Without languages of its own, the list starts with no line.
  return [...own, ...(own.length > 0 ? [separator] : []), ...others].map((entry, index) => ({
    ...entry,
    sortOrder: index + 1,
  }))
}
