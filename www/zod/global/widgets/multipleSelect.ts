/*
 * Lets the user tick the entries of a `select multiple` as check boxes, in a list that drops from
 * a button or directly in the page. The select stays the store: a ticked box sets its option and
 * raises a change on the select, and the listener for that change redraws the caption and the
 * boxes. A change made by the program takes the same way through `refresh`. A weak map keeps one
 * widget for a select, and a new one destroys its predecessor first.
 */
import { attribute, createElement, markup, setMarkup } from '../markup.ts'
import { message } from '../zavInstance.ts'
import { openPopup } from './popup.ts'
import { isDisabled } from './selectMenu/entries.ts'
import { labelOf, standInButton, watchSelect } from './standInButton.ts'

interface MultipleSelectOptions {
  /** The boxes stand in the page, not in a drop-down list. */
  inline?: boolean
  /** What counts while nothing is ticked. */
  placeholder?: string
  disabled?: boolean
}

interface MultipleSelect {
  /** After the program has changed what is selected. New entries and disabling are noticed without it. */
  refresh(): void
  destroy(): void
}

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }

function captionOf({ options, selectedOptions }: HTMLSelectElement): string {
  // With a single entry its name says more than "all". Of three entries, two ticked give "A, B"
  // and three give the text for all.
  const isAll = options.length > 1 && selectedOptions.length === options.length
  if (isAll) return `${message('license.value.all')} ${message('common.lbl.selected')}`
  return [...selectedOptions].map(({ label }) => label).join(', ')
}

function drawBoxes(list: HTMLElement, select: HTMLSelectElement): void {
  // A box carries the index of its option and not the value, so entries with equal or empty values
  // stay apart.
  const box = (option: HTMLOptionElement) =>
    markup`<label><input type="checkbox" class="ignoreValid" value="${option.index}"${option.selected && markup` checked`}${
      (select.disabled || isDisabled(option)) && markup` disabled`
    }>${option.label}</label>`
  const focused = list.querySelector<HTMLInputElement>(':focus')?.value
  setMarkup(
    list,
    markup`${select.length > 0 ? [...select.options].map(box) : markup`<p>${message('common.lbl.emptyrecords')}</p>`}`,
  )
  // The redraw has replaced the focused box, so the cursor goes to the new box with the same
  // index. Without it the arrow keys would stop working after a tick.
  list.querySelector<HTMLElement>(`[value="${focused}"]`)?.focus({ preventScroll: true })
}

function createList(select: HTMLSelectElement): HTMLElement {
  const list = createElement(
    markup`<div class="multipleSelect" role="group" tabindex="-1"${attribute('aria-label', labelOf(select))}></div>`,
  )
  list.addEventListener('change', (event) => {
    // The page hears of it from the select.
    event.stopPropagation()
    const { value, checked } = event.target as HTMLInputElement
    select.options[Number(value)]!.selected = checked
    // The option is set before this, because `refresh` and the page's listeners read the select
    // while the event is being raised.
    select.dispatchEvent(new Event('change', { bubbles: true }))
  })
  list.addEventListener('keydown', (event) => {
    const step = steps[event.key]
    if (!step) return
    event.preventDefault()
    const boxes = [...list.querySelectorAll<HTMLElement>('input:enabled')]
    // Past either end the index finds nothing, and the cursor stays where it is.
    boxes[boxes.indexOf(event.target as HTMLElement) + step]?.focus()
  })
  return list
}

const widgets = new WeakMap<Element, MultipleSelect>()

export const multipleSelectOf = (select: Element): MultipleSelect | undefined => widgets.get(select)

/** Check boxes over a `select multiple`, which holds the value and raises the change events. */
export function multipleSelect(select: HTMLSelectElement, options: MultipleSelectOptions = {}): MultipleSelect {
  widgets.get(select)?.destroy()
  const life = new AbortController()
  const button = standInButton(select, life.signal)
  let list = options.inline ? createList(select) : null
  let closePopup: (() => void) | null = null

  function refresh(): void {
    const caption = captionOf(select)
    const placeholder = options.placeholder ?? message('common.lbl.noneSelected')
    setMarkup(
      button,
      markup`<span class="ui-selectmenu-text${!caption && ' placeholder'}"><span>${caption || placeholder}</span></span>`,
    )
    Object.assign(button, { title: caption, disabled: select.disabled })
    // Closing sets `list` to null, so the next line has no drop-down boxes left to draw.
    if (select.disabled) closePopup?.()
    if (list) drawBoxes(list, select)
  }

  function open(): void {
    list = createList(select)
    list.style.minWidth = `${button.offsetWidth}px`
    button.ariaExpanded = 'true'
    // `fill` runs before `openPopup` returns, so `list` has to be set by now. The boxes exist only
    // after this call, which is why the focus comes last.
    closePopup = openPopup(list, {
      anchor: button,
      fill: refresh,
      onClose() {
        list = closePopup = null
        button.ariaExpanded = 'false'
      },
    })
    list.querySelector<HTMLElement>('input:enabled')?.focus({ preventScroll: true })
  }

  if (list) button.replaceWith(list)
  // A press on the button doesn't count as outside the pop-up, so the click itself has to close an
  // open list.
  button.addEventListener('click', () => (closePopup ?? open)())
  button.addEventListener('keydown', (event) => {
    if (event.key !== 'ArrowDown' || closePopup) return
    event.preventDefault()
    open()
  })
  select.disabled = options.disabled ?? select.disabled
  select.addEventListener('change', refresh, { signal: life.signal })
  watchSelect(select, life.signal, refresh)
  refresh()

  const widget: MultipleSelect = {
    refresh,
    destroy() {
      closePopup?.()
      // A drop-down list is already gone through `onClose`; this removes the one that stands in
      // the page.
      list?.remove()
      life.abort()
      widgets.delete(select)
    },
  }
  widgets.set(select, widget)
  return widget
}
