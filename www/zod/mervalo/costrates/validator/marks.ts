/** Marks the faulty fields, and brings the first of them into view. */
import { setChapterOpen } from '../../../global/chapters.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { activateTab } from '../../../global/tabs.ts'
import { splitId } from '../base/names.ts'
import { containerOf } from './errors.ts'

const navigationOrder = [
  ...['Calculation', 'SparePart', 'LabourCost', 'WearoutCalculation'],
  ...['Euro', 'Manufacturer', 'Azt', 'Cz', 'Cesvimap', 'FullyManual'].map((method) => `${method}Lacquer`),
  'Metadata',
].map((name) => `${name}Factor`)

const scrollOffset = 300

export function resetInputFields(chapters: readonly string[]): void {
  for (const container of chapters.map(containerOf)) {
    for (const field of container?.querySelectorAll('.error') ?? []) field.classList.remove('error')
    for (const fault of container?.querySelectorAll('.rateFault') ?? []) fault.remove()
  }
}

/** Below the field, without its name. Inside the part selection nothing else says what is wrong. */
function explain(field: HTMLElement, text: string): void {
  const fault = createElement(markup`<span class="rateFault">${text.replace(/^.*?: /, '')}</span>`)
  field.closest('.rateRow')?.append(fault)
  field.addEventListener('change', () => fault.remove(), { once: true })
}

/** Shows the chapter and the panel around a field. The panel is not chosen by that: which one is open is a rate itself. */
function uncover(field: Element): void {
  setChapterOpen(field)
  field.closest('.ui-accordion-content')?.removeAttribute('hidden')
}

export function handleErrorField(ids: readonly string[], messages: readonly string[]): void {
  for (const [index, id] of ids.entries()) {
    const field = document.getElementById(id)
    if (!field) continue
    if (!field.matches('.error')) explain(field, messages[index]!)
    field.classList.add('error')
    uncover(field)
  }
}

function placeOf(id: string): number {
  const place = navigationOrder.indexOf(splitId(id)[0])
  return place < 0 ? navigationOrder.length : place
}

export function findErrorField(ids: readonly string[]): void {
  const [first = ''] = ids.toSorted((a, b) => placeOf(a) - placeOf(b))
  const field = document.getElementById(first)
  if (!field) return
  const panel = field.closest('[role="tabpanel"][hidden]')
  const tabs = panel?.parentElement
  if (tabs) activateTab(tabs, [...tabs.querySelectorAll(':scope > [role="tabpanel"]')].indexOf(panel))
  // A select may be hidden behind the button that stands in for it.
  const cell = field.closest('.rateInput') ?? field
  // In a frame it may be an element that scrolls, not the window.
  cell.scrollIntoView({ block: 'center' })
  scrollBy(0, cell.getBoundingClientRect().top - Math.min(scrollOffset, innerHeight / 2))
}
