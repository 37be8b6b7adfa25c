/*
 * Turns message strings into texts and texts into escaped markup. A string is looked up and filled
 * first and escaped last, so parameters are escaped together with the text around them. Null for
 * an unknown key becomes empty markup on the way.
 */
import { capitalize } from '../../../global/format.ts'
import { markup, trustedMarkup } from '../../../global/markup.ts'
import { findMessage } from '../../../global/zavInstance.ts'
import { formattingHelper, type FormattingHelper, type TextValue } from './helper.ts'

/** Each placeholder is filled once, at its first place. */
const fill = (text: string, values: readonly TextValue[]): string =>
  values.reduce<string>((filled, value, index) => filled.replace(`{${index}}`, () => String(value ?? '')), text)

export const messages = {
  formatMessage(message, parameters) {
    if (!message) return ''
    if (message.startsWith('*')) return message.slice(1)
    const [key, ...inline] = message.split('|')
    const text = findMessage(key!)
    // Inline parameters replace the passed ones as a whole: "of|a|b" with "c" gives "a of b".
    return text === null ? null : fill(text, inline.length > 0 ? inline : (parameters ?? []))
  },

  formatMessageEscaped: (message, parameters) =>
    formattingHelper.escapeQuotes(formattingHelper.formatMessage(message, parameters)),

  // Each line is escaped before joining; escaping afterwards would turn the line breaks into
  // visible text.
  escapeQuotes: (value) =>
    trustedMarkup(
      String(value ?? '')
        .split('\n')
        .map((line) => markup`${line}`)
        .join('<br>'),
    ),

  formatString: (value) => formattingHelper.escapeQuotes(value),

  capitalizeFirstLetter: (text) => capitalize(text ?? ''),

  fillLeft: (source, _filler, minimumLength) => source.padStart(minimumLength, '0'),
} satisfies Partial<FormattingHelper>
