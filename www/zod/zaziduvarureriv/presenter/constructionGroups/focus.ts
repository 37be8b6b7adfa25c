/*
 * Moves the focus through the rows by keyboard and pointer while keeping a single row in the tab
 * order. A key is noted when it goes down and acts when it is released, through a table of actions
 * that mostly end in changeFocusedGroup. That method takes the previous row out of the tab order
 * and puts the new one in.
 */
import { use } from '../../../modules.ts'
import { constructionGroups, type ConstructionGroups } from './types.ts'

const nameOf = (row: Element): HTMLElement | null => row.querySelector('.zidAdConstructionGroup')
const removeControlOf = (row: Element): HTMLElement | null => row.querySelector('[id^="removeParts"]')

/** What the row brings into the tab order; the title of the divergent vehicles has no name cell. */
const stopsOf = (row: Element): HTMLElement[] =>
  nameOf(row) ? [removeControlOf(row)!, nameOf(row)!] : [row as HTMLElement]

/** Gets the focused element and its row. */
type KeyAction = (focused: HTMLElement, row: Element) => void

/**
 * Stays in the same column: from a remove control it aims at the neighbour's control, otherwise at
 * its name.
 */
const move =
  (neighbour: 'previousElementSibling' | 'nextElementSibling'): KeyAction =>
  (focused, row) =>
    constructionGroups.changeFocusedGroup(row, row[neighbour], focused === removeControlOf(row))
const click: KeyAction = (focused) => focused.click()

const keyActions: Record<string, KeyAction> = {
  ArrowUp: move('previousElementSibling'),
  ArrowDown: move('nextElementSibling'),
  // A hidden control can't take the focus, so the key then has no effect.
  ArrowLeft: (_, row) => removeControlOf(row)?.focus(),
  ArrowRight: (_, row) => nameOf(row)?.focus(),
  Enter: click,
  ' ': click,
  Escape: () => use('zod.view.mainLayout').hideConstGroupDropdown(),
}

/** The key that opened the drop-down doesn't count when it is released. */
let pressedKey: string | null = null

function isForRow(event: KeyboardEvent): boolean {
  if (!Object.hasOwn(keyActions, event.key) || !(event.target as Element).closest('tr')) return false
  // Keeps the arrows and the space bar from scrolling, and Enter from clicking a button a second
  // time.
  event.preventDefault()
  event.stopPropagation()
  return true
}

function followPointer({ target }: MouseEvent): void {
  const name = (target as Element).closest<HTMLElement>('.zidAdConstructionGroup')
  const { activeElement } = document
  if (!name || name === activeElement) return
  constructionGroups.changeFocusedGroup(null, name.closest('tr'))
  // Who types somewhere goes on there, whatever the pointer passes.
  if (!activeElement?.matches('input, textarea')) name.focus({ preventScroll: true })
}

export const focus = {
  addMouseoverEvents(host) {
    host.addEventListener('mousemove', followPointer)
    host.addEventListener('keydown', constructionGroups.focusedKeyDown)
    host.addEventListener('keyup', constructionGroups.focusedKeyUp)
  },

  // Leaving focusDelete out changes the tab order alone for a group row. True prefers the remove
  // control, false the name. A missing row, as at either end of the list, changes nothing.
  changeFocusedGroup(previous, row, focusDelete) {
    const table = row?.closest('table')
    if (!row || !table) return
    // Without a previous row, the one now in the tab order is taken.
    const last = previous ?? table.querySelector('[tabindex="0"]')?.closest('tr')
    if (last) for (const stop of stopsOf(last)) stop.tabIndex = -1
    for (const stop of stopsOf(row)) stop.tabIndex = 0
    const [first, name] = stopsOf(row)
    // A title row has a single stop and takes the focus even without focusDelete.
    if (!name) first!.focus()
    else if (focusDelete !== undefined) (focusDelete && !first!.hidden ? first! : name).focus()
  },

  focusedKeyDown(event) {
    // Repeats of a held key are not noted, but their default action is still prevented.
    if (isForRow(event) && !event.repeat) pressedKey = event.key
  },

  focusedKeyUp(event) {
    if (!isForRow(event) || event.key !== pressedKey) return
    // Cleared before the action, so one press acts once.
    pressedKey = null
    const focused = event.target as HTMLElement
    keyActions[event.key]!(focused, focused.closest('tr')!)
  },
} satisfies Partial<ConstructionGroups>
