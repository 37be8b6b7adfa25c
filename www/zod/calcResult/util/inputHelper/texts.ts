import { escapeMarkup, trustedMarkup, type Markup } from '../../../global/markup.ts'
import { findMessage } from '../../../global/zavInstance.ts'

type Value = string | number | boolean | null | undefined

/** Line feeds become line breaks. */
export const escapeQuotes = (value: Value): Markup =>
  trustedMarkup(escapeMarkup(String(value ?? '')).replaceAll('\n', '<br>'))

export const formatString = escapeQuotes

/**
 * The text of "*literal text", of "key" or of "key|first|second". Only the first place of each parameter is filled. Null for a key
 * that has no text.
 */
export function formatMessage(message: string | null | undefined, params?: ArrayLike<Value> | null): string | null {
  if (!message) return ''
  if (message.startsWith('*')) return message.slice(1)
  const [key = '', ...inline] = message.split('|')
  const text = findMessage(key)
  if (text === null) return null
  const values = inline.length > 0 ? inline : Array.from(params ?? [])
  return values.reduce<string>((filled, value, index) => filled.replace(`{${index}}`, () => String(value)), text)
}

export const formatMessageEscaped = (message: string | null | undefined, params?: ArrayLike<Value> | null): Markup =>
  escapeQuotes(formatMessage(message, params))

export { capitalize } from '../../../global/format.ts'
