/*
 * Shows the entries of a select in a pop-up and marks one of them, while the keyboard focus stays
 * on the control that opened it. The owner handles the keys and moves the mark through `mark`; a
 * click on an entry goes back to it through `choose`. After a change in the select the owner calls
 * `draw`, which rebuilds the lines and sets the mark again.
 */
import { createElement, markup } from '../../markup.ts'
import { openPopup } from '../popup.ts'
import { drawEntries, isDisabled } from './entries.ts'
import type { SelectMenuOptions } from './options.ts'

interface ListOwner {
  select: HTMLSelectElement
  options: SelectMenuOptions
  anchor: HTMLElement
  /** Keeps the cursor while the list is open. */
  control: HTMLElement
  choose(option: HTMLOptionElement): void
  onClose(): void
}

/** The open list of a select menu. */
export class EntryList {
  /** What Enter would choose. */
  active: HTMLOptionElement | undefined
  readonly close: () => void
  readonly #owner: ListOwner
  readonly #element: HTMLElement

  constructor(owner: ListOwner) {
    const { select, options, anchor, control } = owner
    const element = createElement(
      markup`<ul id="${select.id}-menu" class="ui-selectmenu-menu" role="listbox" tabindex="-1"></ul>`,
    )
    this.#owner = owner
    this.#element = element
    this.active = select.selectedOptions[0]
    element.ariaLabel = control.ariaLabel
    element.style.minWidth = `${anchor.offsetWidth}px`
    if (options.maxHeight) element.style.setProperty('--max-height', `${options.maxHeight}px`)
    // Without this a press in the list would take the focus away from the control.
    element.addEventListener('mousedown', (event) => event.preventDefault())
    element.addEventListener('click', ({ target }) => {
      const index = (target as Element).closest<HTMLElement>('[data-index]')?.dataset.index
      const option = index === undefined ? undefined : select.options[Number(index)]
      if (option && !isDisabled(option)) owner.choose(option)
    })
    control.ariaExpanded = 'true'
    control.setAttribute('aria-controls', element.id)
    // `openPopup` calls `draw` before it returns, so the owner, the element and the active option
    // are set above.
    this.close = openPopup(element, {
      anchor,
      side: options.position,
      fill: () => this.draw(),
      onClose() {
        control.ariaExpanded = 'false'
        control.removeAttribute('aria-activedescendant')
        owner.onClose()
      },
    })
    if (options.animationDuration) element.animate({ opacity: [0.2, 1] }, options.animationDuration)
  }

  draw(): void {
    const { select, options } = this.#owner
    const { scrollTop } = this.#element
    const isFirst = !this.#element.hasChildNodes()
    this.#element.replaceChildren(...drawEntries(select, options))
    // An option that has left the select loses the mark, so Enter can't choose it.
    this.mark(this.active && select.contains(this.active) ? this.active : undefined)
    // The list stays under the finger that has just changed something in it.
    if (!isFirst) this.#element.scrollTop = scrollTop
  }

  mark(option: HTMLOptionElement | undefined): void {
    const list = this.#element
    this.active = option
    list.querySelector('.ui-state-active')?.classList.remove('ui-state-active')
    const entry = option && list.querySelector<HTMLElement>(`[data-index="${option.index}"]`)
    if (!entry) return
    entry.classList.add('ui-state-active')
    this.#owner.control.setAttribute('aria-activedescendant', entry.id)
    const lowest = entry.offsetTop + entry.offsetHeight - list.clientHeight
    // Scrolls just far enough. In a list 200 high, an entry 30 high at 300 gives a `lowest` of
    // 130: from 0 the list moves to 130, from 400 back to 300.
    list.scrollTop = Math.min(Math.max(list.scrollTop, lowest), entry.offsetTop)
  }
}
