import { markup, type Markup, type MarkupValue } from './markup.ts'
import { serveHeads } from './tabs.ts'

interface Section {
  title: string
  /** Controls beside the title; their clicks don't open the section. */
  controls?: MarkupValue
  content?: MarkupValue
}

/** Sections of which exactly one is open, since that is the user's choice; `startAccordion` makes them work. */
export const createAccordion = (id: string, sections: readonly Section[]): Markup =>
  markup`<div id="${id}" class="ui-accordion">${sections.map(
    ({ title, controls, content }, index) => markup`<div class="ui-accordion-header">
      <button type="button" id="${id}-header${index}" aria-controls="${id}-panel${index}">${title}</button>${controls}
    </div><div class="ui-accordion-content" role="region" id="${id}-panel${index}" aria-labelledby="${id}-header${index}">${content}</div>`,
  )}</div>`

const headsOf = (accordion: Element): HTMLElement[] => [
  ...accordion.querySelectorAll<HTMLElement>(':scope > .ui-accordion-header > button:first-child'),
]

/** -1 only without sections. */
export const activeSection = (accordion: Element): number =>
  headsOf(accordion).findIndex(({ ariaExpanded }) => ariaExpanded === 'true')

/** The first one when there is no such section. */
export function activateSection(accordion: Element, index: number): void {
  const heads = headsOf(accordion)
  const open = heads[index] ?? heads[0]
  for (const head of heads) {
    head.ariaExpanded = String(head === open)
    head.parentElement!.nextElementSibling!.toggleAttribute('hidden', head !== open)
  }
}

/** The user can't open another section then; the fields of the open one stay as they are. */
export function setAccordionDisabled(accordion: Element, isDisabled: boolean): void {
  for (const head of headsOf(accordion)) head.ariaDisabled = String(isDisabled)
}

/** `onActivate` learns when the user has opened another section. */
export function startAccordion(accordion: Element, index = 0, onActivate?: (index: number) => void): void {
  activateSection(accordion, index)
  serveHeads(headsOf(accordion), { steps: { ArrowUp: -1, ArrowDown: 1 }, choosesByKeys: false }, (place) => {
    if (place === activeSection(accordion)) return
    activateSection(accordion, place)
    onActivate?.(place)
  })
}
