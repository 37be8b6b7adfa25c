import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { inputHelper } from '../inputHelper.ts'
import { wrapperOf } from './header.ts'

/** Gives the search field of a table a button that empties it. */
export function addSearchClearButton(tableId: string): void {
  // The type is changed to text below, so a second call for the same table finds no field and adds
  // no second button.
  const field = wrapperOf(tableId)?.querySelector<HTMLInputElement>('input[type="search"]')
  if (!field) return
  // Else the browser draws a button of its own.
  field.type = 'text'
  field.className = 'zidAdSearchInput'
  field.dataset.title = message('zozavarudu.lbl.tableSearch')
  const clear = createElement(
    markup`<button type="button" class="zidAdSearchClearBtn" aria-label="${message('zozavarudu.lbl.tableSearchClear')}"></button>`,
  )
  // A calculator's button stands there.
  clear.hidden = Boolean(configurationData.useCalculatorsOnInputFields && !configurationData.hideCalculatorIcons)
  field.after(clear)

  // A value set by script fires no event, so one is sent for the table to filter again.
  const search = () => field.dispatchEvent(new Event('input', { bubbles: true }))
  const update = () => (clear.style.visibility = field.value ? 'visible' : 'hidden')
  // Other kinds of change are passed on as an input event. The input event itself must not be, or
  // it would call itself without end.
  for (const name of inputHelper.anyInputModification.split(' ')) {
    field.addEventListener(name, () => {
      update()
      if (name !== 'input') search()
    })
  }
  clear.addEventListener('click', () => {
    field.value = ''
    search()
    field.focus()
  })
  // The field may already hold a text, or be empty, before the first event.
  update()
}
