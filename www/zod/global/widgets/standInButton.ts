import './widgets.css'
import { attribute, createElement, markup } from '../markup.ts'

let count = 0

/** What the label of a control says, without the entries of a select inside it. */
export function labelOf(select: HTMLSelectElement): string | null {
  const label = select.labels[0]?.cloneNode(true) as HTMLElement | undefined
  for (const control of label?.querySelectorAll('select, .ui-selectmenu-button') ?? []) control.remove()
  return select.ariaLabel ?? label?.textContent.trim() ?? null
}

/** Tells of changes to a select's entries and of its being disabled, until the signal. */
export function watchSelect(select: HTMLSelectElement, signal: AbortSignal, update: () => void): void {
  const observer = new MutationObserver(update)
  observer.observe(select, { attributeFilter: ['disabled'], childList: true, subtree: true })
  signal.addEventListener('abort', () => observer.disconnect())
}

/** Puts a button in the place of a select, which goes on holding the value, until the signal. */
export function standInButton(select: HTMLSelectElement, signal: AbortSignal): HTMLButtonElement {
  select.id ||= `selectMenu${(count += 1)}`
  const button = createElement<HTMLButtonElement>(
    markup`<button type="button" id="${select.id}-button" class="ui-selectmenu-button" role="combobox" aria-expanded="false"${attribute('aria-label', labelOf(select))}></button>`,
  )
  select.classList.add('ui-selectmenu-native')
  select.after(button)
  // A label passes its clicks on to the select.
  select.addEventListener('click', () => button.focus(), { signal })
  signal.addEventListener('abort', () => {
    select.classList.remove('ui-selectmenu-native')
    button.remove()
  })
  return button
}
