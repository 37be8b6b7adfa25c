/** Texts by their keys. English and German stand side by side, since who writes a text writes both. */
export type Texts = Record<string, readonly [english: string, german: string]>

/** The file of a further language: to each key the English text that was translated, and the translation. */
export type Translations = Record<string, readonly [english: string, translation: string]>

/** The table of one language, out of all areas. What a language's file lacks is shown in English. */
export function tableIn(
  language: string,
  areas: readonly Texts[],
  translations: Translations = {},
): Record<string, string> {
  const column = language === 'de' ? 1 : 0
  const shown = (key: string, texts: Texts[string]) => {
    const own = translations[key]?.[1]
    return own?.trim() ? own : texts[column]
  }
  return Object.fromEntries(
    areas.flatMap((area) => Object.entries(area).map(([key, texts]) => [key, shown(key, texts)])),
  )
}
