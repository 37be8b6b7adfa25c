import './tabs.css'
import { createElement, markup, type Markup, type MarkupValue } from './markup.ts'
import { reportFailure } from './reportFailure.ts'
import { message } from './zavInstance.ts'

interface Tab {
  /** Of the panel below the tabs. */
  id: string
  label: string
  content?: MarkupValue
  disabled?: boolean
}

/** Tabs and their panels; `startTabs` makes them work. */
export const createTabs = (id: string, tabs: readonly Tab[]): Markup =>
  markup`<div id="${id}"><div role="tablist" id="${id}Tabs">${tabs.map(
    ({ id: panelId, label, disabled }) =>
      markup`<button type="button" role="tab" id="${panelId}Tab" aria-controls="${panelId}"${disabled && markup` aria-disabled="true"`}>${label}</button>`,
  )}</div>${tabs.map(
    ({ id: panelId, content }) =>
      markup`<div role="tabpanel" id="${panelId}" aria-labelledby="${panelId}Tab">${content}</div>`,
  )}</div>`

const find = (container: Element, part: 'tab' | 'tabpanel'): HTMLElement[] => [
  ...container.querySelectorAll<HTMLElement>(`:scope > [role="${part}"], :scope > [role="tablist"] [role="${part}"]`),
]

export const activeTab = (container: Element): number =>
  find(container, 'tab').findIndex(({ ariaSelected }) => ariaSelected === 'true')

/** Fills a panel when it is first shown. */
type FillPanel = (panel: HTMLElement, index: number) => unknown

const unfilled = new WeakMap<Element, FillPanel>()

/** After a failure the panel offers another try, as does coming back to it. */
async function fillPanel(panel: HTMLElement, index: number): Promise<void> {
  const fill = unfilled.get(panel)
  if (!fill) return
  unfilled.delete(panel)
  panel.querySelector(':scope > .panelRetry')?.remove()
  panel.ariaBusy = 'true'
  try {
    await fill(panel, index)
  } catch (error) {
    unfilled.set(panel, fill)
    const retry = createElement(
      markup`<button type="button" class="webButton panelRetry">${message('mervalo.btn.retry')}</button>`,
    )
    retry.addEventListener('click', () => void fillPanel(panel, index))
    panel.append(retry)
    reportFailure(error)
  } finally {
    panel.ariaBusy = null
  }
}

export function setTabDisabled(container: Element, index: number, isDisabled: boolean): void {
  find(container, 'tab')[index]?.setAttribute('aria-disabled', String(isDisabled))
}

export function activateTab(container: Element, index: number): void {
  find(container, 'tab').forEach((tab, place) => {
    tab.ariaSelected = String(place === index)
    tab.tabIndex = place === index ? 0 : -1
  })
  find(container, 'tabpanel').forEach((panel, place) => {
    panel.hidden = place !== index
    if (!panel.hidden) void fillPanel(panel, index)
  })
}

interface HeadKeys {
  steps: Record<string, number>
  /** Else the arrow keys only move the cursor. */
  choosesByKeys: boolean
}

/** Serves clicks and arrow keys on the heads of tabs or sections. Disabled ones are passed over. */
export function serveHeads(
  heads: readonly HTMLElement[],
  { steps, choosesByKeys }: HeadKeys,
  choose: (index: number) => void,
): void {
  const isEnabled = ({ ariaDisabled }: HTMLElement): boolean => ariaDisabled !== 'true'
  heads.forEach((head, place) => {
    head.addEventListener('click', (event) => {
      // A tab may be a link to its panel.
      event.preventDefault()
      if (isEnabled(head)) choose(place)
    })
    head.addEventListener('keydown', (event) => {
      const step = steps[event.key]
      if (!step) return
      event.preventDefault()
      const stops = heads.filter((other) => other === head || isEnabled(other))
      const next = stops.at((stops.indexOf(head) + step) % stops.length)!
      next.focus()
      if (choosesByKeys) next.click()
    })
  })
}

/** Shows one tab and serves clicks and arrow keys from then on. `onActivate` learns when the user has changed to another tab. */
export function startTabs(container: Element, index = 0, onActivate?: (index: number) => void, fill?: FillPanel): void {
  if (fill) for (const panel of find(container, 'tabpanel')) unfilled.set(panel, fill)
  activateTab(container, index)
  serveHeads(find(container, 'tab'), { steps: { ArrowLeft: -1, ArrowRight: 1 }, choosesByKeys: true }, (place) => {
    if (place === activeTab(container)) return
    activateTab(container, place)
    onActivate?.(place)
  })
}
