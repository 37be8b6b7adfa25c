import { createI18n } from 'vue-i18n'

export const languages = ['de', 'en', 'fr', 'hu', 'ru', 'uk'] as const
export type Language = (typeof languages)[number]

type Table = Record<string, string>

/** The build makes these from every "texts.ts" of the app and from the files in `languages/`. */
const tables: Record<Language, () => Promise<{ default: Table }>> = {
  de: () => import('virtual:texts/de'),
  en: () => import('virtual:texts/en'),
  fr: () => import('virtual:texts/fr'),
  hu: () => import('virtual:texts/hu'),
  ru: () => import('virtual:texts/ru'),
  uk: () => import('virtual:texts/uk'),
}

/** A case may be kept in a language that the app doesn't have. */
const loadTable = async (language: string): Promise<Table> =>
  (await tables[languages.find((known) => known === language) ?? 'en']()).default

/** As an uncaught error, which fails a page test or journey. The user sees the key and can go on. */
const reportMissing = (key: string): void => globalThis.reportError?.(new Error(`No text for the key "${key}"`))

/** Keys are looked up whole: "a.b" can be a text although "a.b.c" is one, too. */
const lookUp = (messages: unknown, key: string): string | null => {
  const texts = messages as Record<string, string> | null
  return texts && Object.hasOwn(texts, key) ? texts[key]! : null
}

export function createTranslation(language: Language, table: Table) {
  return createI18n({
    legacy: false,
    locale: language,
    fallbackLocale: language,
    messages: { [language]: table },
    messageResolver: lookUp,
    missing(_language, key) {
      if (!Object.hasOwn(table, key)) reportMissing(key)
    },
    fallbackWarn: false,
  })
}
export type Translation = ReturnType<typeof createTranslation>

export const loadTranslation = async (language: Language): Promise<Translation> =>
  createTranslation(language, await loadTable(language))

/** Fetches the texts of a further language. Until they are there, what is asked for in it comes in the app's own. */
export async function addLanguage({ global }: Translation, language: string): Promise<void> {
  if (!global.availableLocales.includes(language)) global.setLocaleMessage(language, await loadTable(language))
}

const looksLikeKey = /^[a-z]\w*(\.[\w-]+){2,}$|^common\.\w+$/

/** Texts reach dialogs and titles as message keys or as finished texts, also from the server; only keys are translated. */
export function translate(
  translation: Translation,
  text: string | undefined,
  parameters: Record<string, unknown> = {},
): string {
  if (!text) return ''
  const { te, t } = translation.global
  if (te(text)) return t(text, parameters)
  if (looksLikeKey.test(text)) reportMissing(text)
  return text
}

/** The language chosen on this device, else the browser's when the app has it, else English. */
export function startLanguage(stored: string | undefined): Language {
  const wanted = [stored, globalThis.navigator?.language?.slice(0, 2)]
  return (
    languages.find((language) => language === wanted[0]) ?? languages.find((language) => language === wanted[1]) ?? 'en'
  )
}
