import { action } from '../actions.ts'
import { attribute, markup, noMarkup, trustedMarkup, type Markup } from '../markup.ts'
import type { Caption, Click } from '../pageRecord.ts'
import { findMessage } from '../zavInstance.ts'

interface AttributeOptions {
  /** Names of members that are no attributes, joined by ",". */
  except?: string
  /** A select without anything to choose is disabled, unless its record says otherwise. */
  isSelect?: boolean
}

/** Records come from the server too: a name can't break out of its tag, and no handler stands in markup. */
export const isSafeName = (name: string): boolean => /^(?!on)[a-z][\w:.-]*$/i.test(name)

function writeAttribute(name: string, member: unknown): Markup {
  const value: unknown = typeof member === 'function' ? member() : member
  if (name === 'click' && Array.isArray(value)) return action(...(value as unknown as Click))
  if (!isSafeName(name)) return noMarkup
  if (value === true) return trustedMarkup(` ${name}`)
  return typeof value === 'string' || typeof value === 'number' ? attribute(name, value) : noMarkup
}

const hasEntries = (list: unknown): boolean => Array.isArray(list) && list.length > 0

/** The members of a record as attributes. A member `click` names the action that a click runs. */
export function attrs(record: object, { except = '', isSelect }: AttributeOptions = {}): Markup {
  const members = record as Record<string, unknown>
  const skipped = [...except.split(','), ...(isSelect ? ['options', 'optionGroups'] : [])]
  const isEmptySelect = isSelect && !hasEntries(members.options) && !hasEntries(members.optionGroups)
  if (isEmptySelect && members.disabled === undefined) members.disabled = true
  const written = Object.entries(members).filter(([name]) => !skipped.includes(name))
  return markup`${written.map(([name, member]) => writeAttribute(name, member))}`
}

export function inputAttrs(record: { type?: unknown }, options?: AttributeOptions): Markup {
  record.type ||= 'text'
  return attrs(record, options)
}

/** The style of one of `count` elements that share a row. */
export function widthInPerc(count: number, style = ''): Markup {
  const own = style.toLowerCase()
  const hasWidth = own.split(';').some((declaration) => declaration.split(':')[0]!.trim() === 'width')
  const parts = [
    count > 1 && !hasWidth && `width:${Math.trunc(100 / count)}%`,
    count > 1 && !own.includes('float') && 'float:left',
    own,
  ]
  return attribute('style', parts.filter(Boolean).join(';'))
}

export const textOf = (caption: Caption | undefined): string => findMessage(caption ?? '') ?? caption ?? ''

/** A member that may be a list, one record or nothing. */
export const listOf = <Item>(items: Item | readonly Item[] | null | undefined): Item[] =>
  (Array.isArray(items) ? items : [items]).filter(Boolean) as Item[]
