import { keyboardOf } from '../../../global/virtualKeyboard.ts'
import { use } from '../../../modules.ts'
import { onKeyRelease } from '../../util/keyRelease.ts'
import { shownParts } from './selection.ts'
import { find, partSearch, type PartSearch, type TableName, type Tables } from './types.ts'

type Table = Tables[TableName]

const tableKeys = new Set(['ArrowUp', 'ArrowDown', 'PageUp', 'PageDown', 'Enter'])

function swallow(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

const visible = (selector: string): HTMLElement[] =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter((element) => element.checkVisibility())

/** The panel stands in for the field of the toolbar, so the focus goes to that one's neighbours. */
function leaveByTab(event: KeyboardEvent): void {
  if (event.key !== 'Tab' || (partSearch.state === 'result' && !event.shiftKey)) return
  swallow(event)
  partSearch.close()
  const [fullScreen] = visible('#zidAdViewToolbar #zidAdFullscreen')
  if (event.shiftKey) visible('#zidAdViewToolbar .zidAdScrollPanel button').at(-1)?.focus()
  else if (fullScreen && visible('#zidAdTitleVehicle').length === 0) fullScreen.focus()
  else use('zod.view.mainLayout').focusFirstElementBelowToolbars()
}

/** The hits have the focus when the panel opens again. A letter begins another search, since the browser puts it where the focus is now. */
function searchAnew({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): void {
  if (key.length > 1 || key === ' ' || ctrlKey || metaKey || altKey) return
  partSearch.field.focus({ preventScroll: true })
  partSearch.field.select()
}

export function bindKeys(): void {
  const { field, tables } = partSearch
  field.addEventListener('keydown', leaveByTab)
  field.addEventListener('keyup', (event) => event.key === 'Tab' && swallow(event))
  onKeyRelease(field, (event) => {
    if (event.key === 'Escape') {
      swallow(event)
      partSearch.close()
    } else if (event.key === 'Enter' && field.value.trim()) {
      keyboardOf(field)?.close()
      partSearch.executeSearch()
    }
  })
  for (const name of Object.keys(tables) as TableName[]) {
    const handle = (event: KeyboardEvent): void => {
      // The headers sort by Enter, and the lists in the cells have their own keys.
      if (event.target === event.currentTarget) partSearch.tableKeyEventHandler(name, event)
    }
    tables[name].element.addEventListener('keydown', handle)
    tables[name].element.addEventListener(
      'keydown',
      (event) => event.target === event.currentTarget && searchAnew(event),
    )
    onKeyRelease(tables[name].element, handle)
  }
}

function moveTo(table: Table, place: number): void {
  table.select(Math.max(0, Math.min(place, table.count - 1)))
  table.element.focus({ preventScroll: true })
  // The style sheet keeps room for the header above and for the further searches below.
  table.selectedRow?.scrollIntoView({ block: 'nearest' })
  if (table === partSearch.tables.constGroups && place <= 0) find('zidAdSearchResult').scrollTop = 0
}

/** The rows that fit into the result area. */
const pageOf = ({ selectedRow }: Table): number =>
  Math.max(1, Math.floor(find('zidAdSearchResult').clientHeight / selectedRow!.offsetHeight))

function move(table: Table, key: string): void {
  const { constGroups } = partSearch.tables
  const place = table.selectedPlace
  const parts = shownParts()
  if (key === 'ArrowUp') {
    if (place > 0) moveTo(table, place - 1)
    else if (table !== constGroups && constGroups.count > 0) moveTo(constGroups, constGroups.count - 1)
  } else if (key === 'ArrowDown') {
    if (place < table.count - 1) moveTo(table, place + 1)
    else if (table === constGroups && parts?.count) moveTo(parts, 0)
  } else if (place >= 0) moveTo(table, place + (key === 'PageUp' ? -1 : 1) * pageOf(table))
}

export const keys = {
  tableKeyEventHandler(name, event) {
    if (event.key === 'Escape') return partSearch.close()
    if (!tableKeys.has(event.key)) return
    swallow(event)
    if (event.type !== 'keyup') return
    if (event.key === 'Enter') partSearch.doubleclick()
    else move(partSearch.tables[name], event.key)
  },
} satisfies Partial<PartSearch>
