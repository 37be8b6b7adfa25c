import { markup, type Markup, type MarkupValue } from '../markup.ts'
import { attrs, isSafeName, listOf } from './attributes.ts'
import { defineTemplates, renderTemplate } from './registry.ts'

/** Any element. Members that are not named here are its attributes. */
export interface TagRecord {
  tag?: string
  /** Its content; a plain text is shown as text. */
  html?: MarkupValue
  sub?: TagRecord | TagRecord[]
  /** Name of the template that draws this record when it is a child. */
  tmpl?: string
  [attribute: string]: unknown
}

export const children = (records: TagRecord | TagRecord[] | undefined): Markup[] =>
  listOf<TagRecord>(records).map((record) => renderTemplate(record.tmpl ?? 'tag', record))

export function tag(record: TagRecord): Markup {
  const name = record.tag ?? ''
  if (!isSafeName(name)) throw new Error(`"${name}" is no name of an element`)
  const attributes = attrs(record, { except: 'tag,html,options,tmpl,sub' })
  if (name === 'input') return markup`<input${attributes}/>`
  return markup`<${name}${attributes}>${children(record.sub)}${record.html}</${name}>`
}

defineTemplates({ tag })
