/** One choice in two forms: buttons in the big navigation, a drop-down in the small one. */
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { formatMessage } from '../inputHelper/texts.ts'

/** The label is a message string. */
export type Option = readonly [value: string, label: string]

/**
 * The id joins name and value, so the label's "for" finds its button: name "f" and value "sum"
 * give "f_sum". Two choices on one page therefore need different names.
 */
export const createRadioButton = (name: string, value: string, label: string): Markup =>
  markup`<input type="radio" id="${name}_${value}" name="${name}" value="${value}"><label for="${name}_${value}">${formatMessage(label)}</label>`

interface Dropdown {
  id: string
  labelKey: string
  options: readonly Option[]
  current: string | null
  choose(value: string): void
}

/**
 * Returns the select so that a caller can keep it in step with another control.
 */
export function addDropdown(parent: Element, dropdown: Dropdown): HTMLSelectElement {
  const { id, labelKey, options, current } = dropdown
  const row = createElement(markup`<label class="calcResultNaviElem">
    <span class="calcResultLabel calcResultRadiosLabel">${message(labelKey)}${colon()}</span>
    <select id="${id}" class="calcResultPopupDropdown">${options.map(
      ([value, label]) => markup`<option value="${value}">${formatMessage(label)}</option>`,
    )}</select>
  </label>`)
  const select = row.querySelector('select')!
  // Without a current value the select stands blank instead of showing its first option, unless an
  // option has the empty value.
  select.value = current ?? ''
  select.addEventListener('change', () => dropdown.choose(select.value))
  parent.append(row)
  return select
}

interface Choice {
  groupId: string
  /** Of the radio buttons. */
  name: string
  dropdownId: string
  labelKey: string
  options: readonly Option[]
  current: string | null
  choose(value: string): void
}

/**
 * The radio buttons lead. The drop-down only clicks the matching button, whose listener sets the
 * drop-down and then calls choose, so both ways end in one call.
 */
export function addChoice(big: Element, small: Element, choice: Choice): void {
  const { groupId, name, dropdownId, labelKey, options, current } = choice
  const group =
    createElement(markup`<div id="${groupId}" class="calcResultRadioSelection" role="radiogroup" aria-label="${message(labelKey)}">
    <span class="calcResultLabel calcResultRadiosLabel">${message(labelKey)}${colon()}</span>
    <div class="calcResultValue">${options.map(([value, label]) => createRadioButton(name, value, label))}</div>
  </div>`)
  const radios = [...group.querySelectorAll('input')]
  const dropdown = addDropdown(small, {
    id: dropdownId,
    labelKey,
    options,
    current,
    choose: (value) => clickRadio(radios, value),
  })
  for (const radio of radios) {
    radio.checked = radio.value === current
    radio.addEventListener('click', () => {
      // Setting the value from a script fires no change event, so this does not come back through
      // the drop-down's listener.
      dropdown.value = radio.value
      choice.choose(radio.value)
    })
  }
  big.append(group)
}

/**
 * Goes through a real click, so that the button is checked and its listeners run. A value that no
 * button has does nothing.
 */
export const clickRadio = (radios: readonly HTMLInputElement[], value: string): void =>
  radios.find((radio) => radio.value === value)?.click()
