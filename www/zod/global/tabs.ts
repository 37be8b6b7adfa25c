import './tabs.css'
import { markup, type Markup, type MarkupValue } from './markup.ts'

export interface Tab {
  /** Of the panel below the tabs. */
  id: string
  label: string
  content?: MarkupValue
}

/** Tabs and their panels; `startTabs` makes them work. */
export const createTabs = (id: string, tabs: readonly Tab[]): Markup =>
  markup`<div id="${id}"><div role="tablist" id="${id}Tabs">${tabs.map(
    ({ id: panelId, label }) =>
      markup`<button type="button" role="tab" id="${panelId}Tab" aria-controls="${panelId}">${label}</button>`,
  )}</div>${tabs.map(
    ({ id: panelId, content }) =>
      markup`<div role="tabpanel" id="${panelId}" aria-labelledby="${panelId}Tab">${content}</div>`,
  )}</div>`

const find = (container: Element, part: 'tab' | 'tabpanel'): HTMLElement[] => [
  ...container.querySelectorAll<HTMLElement>(`:scope > [role="${part}"], :scope > [role="tablist"] [role="${part}"]`),
]

export const activeTab = (container: Element): number =>
  find(container, 'tab').findIndex(({ ariaSelected }) => ariaSelected === 'true')

export function activateTab(container: Element, index: number): void {
  find(container, 'tab').forEach((tab, place) => {
    tab.ariaSelected = String(place === index)
    tab.tabIndex = place === index ? 0 : -1
  })
  find(container, 'tabpanel').forEach((panel, place) => (panel.hidden = place !== index))
}

const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }

/** Shows one tab and serves clicks and arrow keys from then on. `onActivate` learns when the user has changed to another tab. */
export function startTabs(container: Element, index = 0, onActivate?: (index: number) => void): void {
  const tabs = find(container, 'tab')
  activateTab(container, index)
  tabs.forEach((tab, place) => {
    tab.addEventListener('click', (event) => {
      // A tab may be a link to its panel.
      event.preventDefault()
      if (tab.ariaSelected === 'true') return
      activateTab(container, place)
      onActivate?.(place)
    })
    tab.addEventListener('keydown', ({ key }) => {
      const next = tabs[(place + (steps[key] ?? 0) + tabs.length) % tabs.length]!
      if (next === tab) return
      next.focus()
      next.click()
    })
  })
}
