import { createI18n } from 'vue-i18n'
import type { Texts } from './texts.ts'

export const languages = ['de', 'en', 'fr', 'hu', 'ru', 'uk'] as const
export type Language = (typeof languages)[number]

const areas = Object.values(import.meta.glob<Texts>('../**/texts.ts', { eager: true, import: 'default' }))

const table = (index: 0 | 1): Record<string, string> =>
  Object.fromEntries(areas.flatMap((texts) => Object.entries(texts).map(([key, text]) => [key, text[index]])))

/** Keys are looked up whole: "a.b" can be a text although "a.b.c" is one, too. */
const lookUp = (messages: unknown, key: string): string | null => {
  const texts = messages as Record<string, string> | null
  return texts && Object.hasOwn(texts, key) ? texts[key]! : null
}

export function createTranslation(language: Language) {
  return createI18n({
    legacy: false,
    locale: language,
    fallbackLocale: 'en',
    messages: { en: table(0), de: table(1) },
    messageResolver: lookUp,
    missingWarn: false,
    fallbackWarn: false,
  })
}
export type Translation = ReturnType<typeof createTranslation>

/** Texts reach dialogs and titles as message keys or as finished texts, also from the server; only keys are translated. */
export function translate(
  translation: Translation,
  text: string | undefined,
  parameters: Record<string, unknown> = {},
): string {
  if (!text) return ''
  const { te, t, locale } = translation.global
  return te(text, 'en') || te(text, locale.value) ? t(text, parameters) : text
}

/** The language chosen on this device, else the browser's when the app has it, else English. */
export function startLanguage(stored: string | undefined): Language {
  const wanted = [stored, globalThis.navigator?.language?.slice(0, 2)]
  return (
    languages.find((language) => language === wanted[0]) ?? languages.find((language) => language === wanted[1]) ?? 'en'
  )
}
