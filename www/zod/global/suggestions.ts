import './suggestions.css'
import { createElement, markup, setMarkup } from './markup.ts'

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }

/**
 * Offers texts below an input, all of them as soon as it has the cursor. Another text can be typed as well. The list lies in the
 * input's parent. Gives what ends the offer.
 */
export function suggest(input: HTMLInputElement, texts: readonly string[], onTake?: () => void): () => void {
  const list = createElement(markup`<ul id="${input.id}List" class="suggestions" role="listbox"></ul>`)
  const offer = new AbortController()
  const { signal } = offer
  input.role = 'combobox'
  input.ariaExpanded = 'false'
  input.classList.add('ui-autocomplete-input')
  input.setAttribute('aria-controls', list.id)

  const active = (): Element | null => list.querySelector('[aria-selected="true"]')
  const markActive = (option: Element | null | undefined): void => {
    active()?.removeAttribute('aria-selected')
    option?.setAttribute('aria-selected', 'true')
    option?.scrollIntoView({ block: 'nearest' })
    // Enter takes the marked text then, and OK only when there is none.
    input.classList.toggle('zidAdHandleReturn', Boolean(option))
  }
  const close = (): void => {
    markActive(null)
    list.remove()
    input.ariaExpanded = 'false'
  }
  const open = (typed: string): void => {
    const matching = texts.filter((text) => text.toLowerCase().includes(typed.trim().toLowerCase()))
    if (matching.length === 0 || input.readOnly) return close()
    setMarkup(list, markup`${matching.map((text) => markup`<li role="option">${text}</li>`)}`)
    input.parentElement!.append(list)
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = input
    Object.assign(list.style, {
      left: `${offsetLeft}px`,
      top: `${offsetTop + offsetHeight + 4}px`,
      width: `${offsetWidth}px`,
    })
    input.ariaExpanded = 'true'
  }
  const take = (option: Element): void => {
    input.value = option.textContent
    close()
    onTake?.()
  }
  const onKey = (event: KeyboardEvent): void => {
    const marked = active()
    if (event.key === 'Escape' && list.isConnected) close()
    else if (event.key === 'Enter' && marked) take(marked)
    else if (steps[event.key] && list.isConnected) {
      const options = [...list.children]
      const step = steps[event.key]!
      const next = marked ? options.indexOf(marked) + step : Math.min(step, 0)
      markActive(options.at(next % options.length))
    } else return
    event.preventDefault()
  }

  input.addEventListener('focus', () => open(''), { signal })
  input.addEventListener('click', () => list.isConnected || open(''), { signal })
  input.addEventListener('blur', close, { signal })
  input.addEventListener('input', () => open(input.value), { signal })
  input.addEventListener('keydown', onKey, { signal })
  // The press would take the cursor away from the input, and with it the list.
  list.addEventListener('pointerdown', (event) => event.preventDefault())
  list.addEventListener('mousedown', (event) => event.preventDefault())
  list.addEventListener('click', (event) => {
    const option = (event.target as Element).closest('[role="option"]')
    if (!option) return
    // A label around the input would pass the click on to it, and open the list again.
    event.preventDefault()
    take(option)
  })

  return () => {
    close()
    offer.abort()
    input.classList.remove('ui-autocomplete-input')
    for (const name of ['role', 'aria-controls', 'aria-expanded']) input.removeAttribute(name)
  }
}
