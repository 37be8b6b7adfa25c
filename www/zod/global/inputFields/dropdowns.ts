import { markup, type Markup } from '../markup.ts'
import { message } from '../zavInstance.ts'
import { classNames, flagAttribute, isSet, sameValue, type Flag } from './elements.ts'
import type { DropdownEntry, FieldHost, FieldValue, Maybe, MessageString } from './host.ts'
import { rowWriterOf } from './rows.ts'

/** The value of an entry that draws a line, with the line's length as label. */
export const separator = -2

interface Choice {
  value?: FieldValue
  mandatory?: Flag
  disabled?: Flag
  cssClass?: Maybe<string>
}

/** What a select is drawn from. */
export interface DropdownOptions extends Choice {
  entries: DropdownEntry[]
  /** Stands for nothing chosen. */
  defaultValue?: Maybe<string | number>
  /** Leaves out the entry for nothing chosen. */
  suppressDefault?: Flag
}

interface TextDropdownOptions extends Choice {
  value?: Maybe<string>
  entries: string[]
}

export function dropdownsOf(host: FieldHost) {
  const { classOf } = host
  const row = rowWriterOf(host)

  const select = (
    id: string,
    { cssClass, mandatory, disabled }: Choice,
    isMissing: boolean,
    options: Markup[],
  ): Markup =>
    markup`<select id="${id}" name="${id}" class="${classNames(
      classOf('ExtSelection'),
      cssClass,
      mandatory && isMissing && classOf('InputRequired'),
    )}"${flagAttribute('disabled', disabled)}>${options}</select>`

  const option = (value: string | number, selected: boolean, text: Markup | string | number): Markup =>
    markup`<option class="${classOf('ExtSelectionEntry')}" value="${value}"${flagAttribute('selected', selected)}${flagAttribute(
      'disabled',
      value === separator,
    )}>${text}</option>`

  const emptyText = (mandatory: Flag): string => message(mandatory ? 'common.lbl.pleaseSelect' : 'common.lbl.noValue')

  /**
   * A select of entries. Where nothing may be chosen it gets an entry for that, which is also put into the given list: a list that is
   * drawn again has it already.
   */
  function createDropdown(id: string, choice: DropdownOptions): Markup {
    const { value, entries, mandatory, defaultValue, suppressDefault } = choice
    const isMissing = !isSet(value) || sameValue(value, defaultValue)
    if (!suppressDefault && isSet(defaultValue) && !sameValue(entries[0]?.[0], defaultValue)) {
      if (entries.length === 0 || isMissing || !mandatory) entries.unshift([defaultValue, null])
    }
    const options = entries.map(([entryValue, label]) => {
      const selected = sameValue(entryValue, value) || (entryValue === -1 && !isSet(value))
      const text = entryValue === separator ? '━'.repeat(Number(label)) : (label ?? emptyText(mandatory))
      return option(entryValue, selected, text)
    })
    return select(id, choice, isMissing, options)
  }

  const createDropdownInput = (id: string, label: Maybe<MessageString>, choice: DropdownOptions): Markup =>
    row(id, label, choice, createDropdown(id, choice))

  /** A select of texts; the empty text stands for nothing chosen. */
  function createTextDropdown(id: string, choice: TextDropdownOptions): Markup {
    const { value, entries, mandatory } = choice
    const isMissing = !value
    if (entries[0] !== '' && (entries.length === 0 || isMissing || !mandatory)) entries.unshift('')
    const options = entries.map((entry) => option(entry, entry === value, entry || emptyText(mandatory)))
    return select(id, choice, isMissing, options)
  }

  return { createDropdown, createDropdownInput, createTextDropdown }
}
