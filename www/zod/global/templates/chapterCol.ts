import { attribute, markup, type Markup, type MarkupValue } from '../markup.ts'
import { inputAttrs, listOf } from './attributes.ts'
import { defineTemplates, renderTemplate } from './registry.ts'
import './select.ts'
import { tag, type TagRecord } from './tag.ts'

/** Markup (`html`), what another template draws (`tmpl`), any element (`tag`), or else the attributes of an input. */
export type InputEntry = TagRecord & { id?: string; type?: string }

export interface ColumnRow {
  label?: MarkupValue
  labelClass?: string
  ddClasses?: string
  /** Classes of both cells, by which a page shows and hides the row. */
  rowClassPrefix?: string
  input?: (InputEntry | null | undefined)[]
}
export interface ColumnRecord {
  class?: string
  skipChapterColClass?: boolean
  /** Empty entries are left out. */
  rows: (ColumnRow | null | undefined)[]
}

const isFilled = <Entry extends object>(entry: Entry | null | undefined): entry is Entry =>
  Object.keys(entry ?? {}).length > 0

const classes = (...names: (string | false | undefined)[]): Markup =>
  attribute('class', names.flatMap((name) => (name ? name.trim() : [])).join(' ') || null)

function field(entry: InputEntry): Markup {
  if (entry.tmpl) return renderTemplate(entry.tmpl, entry)
  if (entry.tag) return tag(entry)
  return 'html' in entry ? markup`${entry.html}` : markup`<input${inputAttrs(entry)}/>`
}

function row({ label, labelClass, ddClasses, rowClassPrefix, input }: ColumnRow): Markup {
  const entries = listOf(input).filter(isFilled)
  const id = entries.find((entry) => entry.id)?.id
  const naming = id && markup` id="${id}Label" for="${id}"`
  return markup`<dt${classes(rowClassPrefix)}><label${naming}${classes(labelClass)}>${label}</label></dt><dd${classes(
    rowClassPrefix,
    ddClasses,
  )}>${entries.map(field)}</dd>`
}

/** One column of labelled fields. */
export const chapterCol = (column: ColumnRecord): Markup =>
  markup`<dl${classes('chapterRows', !column.skipChapterColClass && 'chapterCol', column.class)}>${column.rows
    .filter(isFilled)
    .map(row)}</dl>`

defineTemplates({ chapterCol })
