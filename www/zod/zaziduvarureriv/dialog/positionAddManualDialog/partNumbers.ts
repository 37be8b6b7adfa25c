import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { browserData } from '../../model/browserData.ts'

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }

/** Offers part numbers below an input, all of them as soon as it has the cursor. Another number can be typed as well. */
export function offerPartNumbers(input: HTMLInputElement, numbers: readonly string[], onChange: () => void): void {
  const list = createElement(markup`<ul id="${input.id}List" class="zidAdPartNumbers" role="listbox"></ul>`)
  input.role = 'combobox'
  input.setAttribute('aria-controls', list.id)

  const active = (): Element | null => list.querySelector('[aria-selected="true"]')
  const markActive = (option: Element | null | undefined): void => {
    active()?.removeAttribute('aria-selected')
    option?.setAttribute('aria-selected', 'true')
    // Enter takes the marked number then, and OK only when there is none.
    input.classList.toggle('zidAdHandleReturn', Boolean(option))
  }
  const close = (): void => {
    markActive(null)
    list.remove()
    input.ariaExpanded = 'false'
  }
  const open = (typed: string): void => {
    const matching = numbers.filter((number) => number.toLowerCase().includes(typed.trim().toLowerCase()))
    if (matching.length === 0) return close()
    setMarkup(list, markup`${matching.map((number) => markup`<li role="option">${number}</li>`)}`)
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
    onChange()
  }

  input.addEventListener('focus', () => open(''))
  input.addEventListener('blur', () => {
    close()
    onChange()
  })
  input.addEventListener('input', () => {
    open(input.value)
    onChange()
  })
  input.addEventListener('keydown', (event) => {
    const marked = active()
    if (event.key === 'Escape' && list.isConnected) close()
    else if (event.key === 'Enter' && marked) take(marked)
    else if (steps[event.key] && list.isConnected) {
      const options = [...list.children]
      const next = options.indexOf(marked!) + steps[event.key]!
      markActive(options.at(next % options.length))
    } else return
    event.preventDefault()
  })
  // The press would take the cursor away from the input, and with it the list.
  list.addEventListener('pointerdown', (event) => event.preventDefault())
  list.addEventListener('mousedown', (event) => event.preventDefault())
  list.addEventListener('click', ({ target }) => {
    const option = (target as Element).closest('[role="option"]')
    if (option) take(option)
  })

  if (numbers.length === 1) {
    input.value = numbers[0]!
    onChange()
  } else if (!browserData.touch) input.focus()
}
