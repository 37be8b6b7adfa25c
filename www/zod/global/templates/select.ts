/*
 * Draws a select: first the empty entry `noVal`, then the plain options, then the groups. The
 * remaining members become attributes through attrs, which leaves out the option lists because of
 * `isSelect`.
 */
import { markup, type Markup } from '../markup.ts'
import { attrs, listOf } from './attributes.ts'
import { defineTemplates } from './registry.ts'

/** `key` is what the field holds, `value` what the user reads. Further members are attributes. */
export interface OptionRecord {
  key: string | number | null
  value: string | number
  selected?: unknown
  [attribute: string]: unknown
}
interface SelectRecord {
  options?: OptionRecord[]
  optionGroups?: { label: string; options: OptionRecord[] }[]
  /** The empty entry in front. */
  noVal?: Partial<OptionRecord>
  [attribute: string]: unknown
}

/**
 * A null or missing key is written as an empty value. Just true and 'selected' mark an option;
 * 'false' or 1 become false, which writes no attribute.
 */
const option = ({ key, value, selected, ...more }: Partial<OptionRecord>): Markup =>
  markup`<option${attrs({ value: key ?? '', selected: selected === true || selected === 'selected', ...more })}>${value}</option>`

/**
 * `noVal` doesn't count as a choice: without options and groups the select is disabled, and attrs
 * notes that in the record itself.
 */
export function select(record: SelectRecord): Markup {
  const groups = listOf(record.optionGroups).map(
    ({ label, options }) => markup`<optgroup label="${label}">${options.map(option)}</optgroup>`,
  )
  const options = [...listOf<Partial<OptionRecord>>(record.noVal), ...listOf(record.options)].map(option)
  return markup`<select${attrs(record, { except: 'tag,tmpl,noVal', isSelect: true })}>${options}${groups}</select>`
}

defineTemplates({ select })
