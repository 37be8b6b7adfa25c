/** What somebody must not miss, to be told in the language of whoever reads it. */
import { filled, textIn, type Language, type Text } from './language.ts'

export interface Saying {
  text: Text
  /** For each place "{0}", "{1}" of the text what it lists. Two places that call one amount differently give its name as `amount`. */
  lists?: (Text & { amount?: string })[][]
}

/** A name that stays as it is. */
export const asTyped = (name: string): Text => ({ en: name, de: name, typed: name })

function listIn(language: Language, list: (Text & { amount?: string })[]): string {
  const alike = Map.groupBy(list, ({ amount, en }) => amount ?? en)
  return [...new Set([...alike.values()].map(([first]) => textIn(language, first!)))].join(', ')
}

/** The full stop of an abbreviation that a list ends in also ends the sentence. */
export const saidIn = (language: Language, { text, lists = [] }: Saying): string =>
  filled(textIn(language, text), ...lists.map((list) => listIn(language, list))).replaceAll(/(?<!\.)\.\.(?!\.)/g, '.')

/** Each text once, with all that was listed in it. */
export function saidOnce(language: Language, sayings: Saying[]): string[] {
  const alike = Map.groupBy(sayings, ({ text }) => text.en)
  return [...alike.values()].map((own) => {
    const count = Math.max(...own.map(({ lists = [] }) => lists.length))
    const lists = Array.from({ length: count }, (_, place) => own.flatMap((saying) => saying.lists?.[place] ?? []))
    return saidIn(language, { text: own[0]!.text, lists })
  })
}
