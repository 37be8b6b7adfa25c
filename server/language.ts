/**
 * The texts of the server. English and German stand in the code; the other languages look the English text up in their file in
 * `languages/` and keep it where that has none.
 */
import el from './languages/el.json' with { type: 'json' }
import fr from './languages/fr.json' with { type: 'json' }
import hu from './languages/hu.json' with { type: 'json' }
import nl from './languages/nl.json' with { type: 'json' }
import ru from './languages/ru.json' with { type: 'json' }
import uk from './languages/uk.json' with { type: 'json' }

export const languages = ['en', 'de', 'fr', 'hu', 'ru', 'uk', 'el', 'nl'] as const
export type Language = (typeof languages)[number]
export const languageNamed = (name = ''): Language => languages.find((language) => name.startsWith(language)) ?? 'en'

type Translated = Readonly<Record<string, string>>
/** Users name work as they like, "constructor" too, which every plain object has. */
const listed = (texts: Translated): Translated => Object.assign(Object.create(null), texts)
export const translations: Readonly<Partial<Record<Language, Translated>>> = {
  fr: listed(fr),
  hu: listed(hu),
  ru: listed(ru),
  uk: listed(uk),
  el: listed(el),
  nl: listed(nl),
}

const figures = /\d+(?:[.,]\d+)*/g

/**
 * Names and remarks of a calculation are put together, as "Front door left" or "Hail damage, 3 dents". What is not known as a whole
 * is looked up piece by piece.
 */
function translated(texts: Translated, english: string): string {
  const whole = texts[english]
  if (whole) return whole
  const found = english.match(figures) ?? []
  let count = 0
  const pattern = found.length > 0 && texts[english.replaceAll(figures, () => `{${count++}}`)]
  if (pattern) return filled(pattern, ...found)
  const [, name, side] = /^(.+) (left|right)$/.exec(english) ?? []
  if (name) return `${translated(texts, name)} ${texts[side!] ?? side}`
  const [, label, value] = /^(.+?): (.+)$/.exec(english) ?? []
  if (label && texts[label]) return `${texts[label]}${translated(texts, ': ')}${translated(texts, value!)}`
  const [, subject, note] = /^(.+) \((.+)\)$/.exec(english) ?? []
  if (subject) return `${translated(texts, subject)} (${translated(texts, note!)})`
  const joint = [', ', ' + '].find((own) => english.includes(own))
  return joint
    ? english
        .split(joint)
        .map((piece) => translated(texts, piece))
        .join(joint)
    : english
}

export const sayIn =
  (language: Language) =>
  (english: string, german: string): string => {
    if (language === 'de') return german
    const texts = translations[language]
    return texts ? translated(texts, english) : english
  }

/** Between a label and its value. */
export const colonIn = (language: Language): string => sayIn(language)(': ', ': ')

/** Puts values in the places "{0}", "{1}" of a text. */
export const filled = (text: string, ...values: (string | number)[]): string =>
  text.replace(/\{(\d)\}/g, (place, index: string) => String(values[Number(index)] ?? place))

/** A text that is kept with its languages. */
export interface Text {
  readonly en: string
  readonly de: string
  /** What a user has written of it. That is in no language that we know, and stays as it is. */
  readonly typed?: string
}

/** Stands in a text for what is not to be translated. */
const gap = '\uFFFC'

export function textIn(language: Language, { en, de, typed }: Text): string {
  const say = sayIn(language)
  return typed ? say(en.replace(typed, gap), de).replace(gap, () => typed) : say(en, de)
}

/** "Bonnet (used)". */
export const withNote = (text: Text, note: Text): Text => ({
  ...text,
  en: `${text.en} (${note.en})`,
  de: `${text.de} (${note.de})`,
})
/** What a user stores of it is in the language that he reads. */
export const inAllLanguages = (text: Text): string[] => languages.map((language) => textIn(language, text))

/** Letters, documents, manuals and help are written in English and German only. */
export type WrittenLanguage = 'en' | 'de'
export const writtenIn = (language?: string): WrittenLanguage => (languageNamed(language) === 'de' ? 'de' : 'en')
