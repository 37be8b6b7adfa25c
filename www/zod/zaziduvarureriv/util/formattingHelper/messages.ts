import { markup, trustedMarkup, type Markup } from '../../../global/markup.ts'
import { findMessage } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper, type TextValue } from './helper.ts'

/** Each placeholder is filled once, at its first place. */
const fill = (text: string, values: readonly TextValue[]): string =>
  values.reduce<string>((filled, value, index) => filled.replace(`{${index}}`, () => String(value ?? '')), text)

export const messages = {
  formatMessage(message: Maybe<string>, parameters?: Maybe<readonly TextValue[]>): string | null {
    if (!message) return ''
    if (message.startsWith('*')) return message.slice(1)
    const [key, ...inline] = message.split('|')
    const text = findMessage(key!)
    return text === null ? null : fill(text, inline.length > 0 ? inline : (parameters ?? []))
  },

  formatMessageEscaped: (message: Maybe<string>, parameters?: Maybe<readonly TextValue[]>): Markup =>
    formattingHelper.escapeQuotes(formattingHelper.formatMessage(message, parameters)),

  escapeQuotes: (value: TextValue): Markup =>
    trustedMarkup(
      String(value ?? '')
        .split('\n')
        .map((line) => markup`${line}`)
        .join('<br>'),
    ),

  formatString: (value: TextValue): Markup => formattingHelper.escapeQuotes(value),

  capitalizeFirstLetter: (text: Maybe<string>): string => (text ? text.charAt(0).toUpperCase() + text.slice(1) : ''),

  fillLeft: (source: string, _filler: string, minimumLength: number): string => source.padStart(minimumLength, '0'),
}
