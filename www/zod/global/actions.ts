import { escapeMarkup, trustedMarkup, type Markup } from './markup.ts'

/**
 * Clicks inside markup. An element names its action and arguments in attributes, one listener for the page runs them; the
 * markup holds no script, and copying it keeps its clicks.
 */
type ActionArgument = string | number | boolean | null
export interface ActionCall {
  element: HTMLElement
  event: Event
}
type ActionHandler = (args: ActionArgument[], call: ActionCall) => unknown

const handlers = new Map<string, ActionHandler>()

/** Makes actions known by name. A name is the module's short name, a dot and what it does: "dialogHelper.close". */
export function defineActions(actions: Record<string, ActionHandler>): void {
  for (const [name, handler] of Object.entries(actions)) handlers.set(name, handler)
}

/** The attributes of an element that runs the action when it is clicked. */
export function action(name: string, ...args: ActionArgument[]): Markup {
  const list = args.length > 0 ? ` data-args="${escapeMarkup(JSON.stringify(args))}"` : ''
  return trustedMarkup(` data-action="${escapeMarkup(name)}"${list}`)
}

function runAction(event: Event): void {
  const target = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-action]') : null
  if (!target || target.matches(':disabled, [aria-disabled="true"]')) return
  const handler = handlers.get(target.dataset.action!)
  if (!handler) {
    console.error(`No action ${target.dataset.action}`)
    return
  }
  const args = target.dataset.args ? (JSON.parse(target.dataset.args) as ActionArgument[]) : []
  handler(args, { element: target, event })
}

const listening = new WeakSet<EventTarget>()

/** Starts to serve the clicks of a document; a second call for the same document does nothing. */
export function listenForActions(page: Document = document): void {
  if (listening.has(page)) return
  listening.add(page)
  page.addEventListener('click', runAction)
}
