import { reportFailure } from '../../global/reportFailure.ts'
import '../css/menus.css'
import { createElement, markup } from '../../global/markup.ts'
import { loadByName } from '../../modules.ts'
import { drawEntry, type ContextMenuEntry } from './contextMenuHelper/entries.ts'
import { placeMenu, type Rectangle } from './contextMenuHelper/placement.ts'

export { textOf, type ContextMenuEntry } from './contextMenuHelper/entries.ts'

/** Room for the arrows of entries with a sub menu. */
const arrowRoom = 20
/** Milliseconds for which the pointer rests on an entry before its sub menu opens. */
const hoverDelay = 300

/** The open levels; the first is the menu itself, each other one was opened by an entry of the level before. */
const currentMenus: ContextMenuHelper[] = []
/** Had the focus before the menu took it. */
let opener: Element | null = null
/** Takes the clicks beside the menu. */
let lockElement: HTMLElement | undefined

/** One level of a context menu. */
class ContextMenuHelper {
  menuElement?: HTMLElement
  readonly level: number
  readonly parent: HTMLElement
  readonly anchor: Rectangle
  readonly entries: readonly ContextMenuEntry[]
  /** The entry that opened a sub menu. */
  readonly parentItem?: HTMLElement

  constructor(
    level: number,
    parent: HTMLElement,
    anchor: Rectangle,
    entries: readonly ContextMenuEntry[],
    parentItem?: HTMLElement,
  ) {
    this.level = level
    this.parent = parent
    this.anchor = anchor
    this.entries = entries
    this.parentItem = parentItem
  }

  showMenu(): void {
    this.remove()
    currentMenus.push(this)
    if (this.level === 0) {
      opener = document.activeElement
      lock(this.parent)
    }
    const menu = createElement(
      markup`<div class="zidAdContextMenu" role="menu">${this.entries.map((entry, index) =>
        drawEntry(entry, this.level, index),
      )}</div>`,
    )
    this.menuElement = menu
    this.entries.forEach((entry, index) => this.#bind(menu.children[index] as HTMLElement, entry))
    this.parent.append(menu)
    this.#place(menu)
    ;(menu.firstElementChild as HTMLElement | null)?.focus()
  }

  /** Closes this level and all that were opened from it. */
  remove(): void {
    const hadFocus = document.activeElement?.closest('.zidAdContextMenu')
    for (const { menuElement } of currentMenus.splice(this.level)) menuElement?.remove()
    if (this.level > 0) return
    unlock()
    if (hadFocus && opener instanceof HTMLElement) opener.focus({ preventScroll: true })
  }

  #place(menu: HTMLElement): void {
    const { width, height } = menu.getBoundingClientRect()
    const hasArrows = this.entries.some(({ submenu }) => submenu)
    const size = { width: width + (hasArrows ? arrowRoom : 0), height }
    setBox(menu, placeMenu(this.anchor, size, this.parent.getBoundingClientRect()))
  }

  #bind(item: HTMLElement, entry: ContextMenuEntry): void {
    const { submenu } = entry
    const isAction = Boolean(entry.function || entry.action)
    if (!isAction && !submenu) return
    item.addEventListener('click', () => (isAction ? this.#run(entry) : this.#openSubmenu(item, submenu!)))
    item.addEventListener('pointerenter', () => {
      item.focus()
      if (isAction) return
      const timer = setTimeout(() => document.activeElement === item && item.click(), hoverDelay)
      item.addEventListener('pointerleave', () => clearTimeout(timer), { once: true })
    })
  }

  #openSubmenu(item: HTMLElement, entries: readonly ContextMenuEntry[]): void {
    new ContextMenuHelper(this.level + 1, this.parent, item.getBoundingClientRect(), entries, item).showMenu()
  }

  #run(entry: ContextMenuEntry): void {
    const [root] = currentMenus
    loadByName('zod.controller.mainEventController')
      .then((controller) => {
        // Another menu may have been opened meanwhile, or may be opened by the entry.
        if (root === currentMenus[0]) removeMenu()
        if (entry.action) console.debug(entry.action)
        return entry.function?.(controller as never, entry)
      })
      .catch(reportFailure)
  }
}

function setBox({ style }: HTMLElement, { left, top, width, height }: Rectangle): void {
  Object.assign(style, { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` })
}

function lock(parent: HTMLElement): void {
  lockElement = createElement(markup`<div id="zidAdMenuLock" class="zidAdLock"></div>`)
  setBox(lockElement, parent.getBoundingClientRect())
  lockElement.addEventListener('click', removeMenu)
  parent.append(lockElement)
  document.addEventListener('keydown', onKeyDown, { capture: true })
  document.addEventListener('keyup', onKeyUp, { capture: true })
}

function unlock(): void {
  lockElement?.remove()
  lockElement = undefined
  pressedKeys.clear()
  document.removeEventListener('keydown', onKeyDown, { capture: true })
  document.removeEventListener('keyup', onKeyUp, { capture: true })
}

type KeyAction = (item: HTMLElement | null, menu: ContextMenuHelper | undefined) => void

const focus = (item: Element | null | undefined): void => (item as HTMLElement | null | undefined)?.focus()
const click: KeyAction = (item) => item?.click()

const keyActions: Record<string, KeyAction> = {
  Escape: () => removeMenu(),
  ArrowUp: (item) => focus(item?.previousElementSibling ?? item?.parentElement?.lastElementChild),
  ArrowDown: (item) => focus(item?.nextElementSibling ?? item?.parentElement?.firstElementChild),
  ArrowLeft(_, menu) {
    if (!menu?.parentItem) return
    focus(menu.parentItem)
    menu.remove()
  },
  ArrowRight: (item) => item?.querySelector('.zidAdContextMenuItemArrow') && item.click(),
  Enter: click,
  ' ': click,
}

/** Pressed since the menu opened. The key that opened it doesn't count when it is released. */
const pressedKeys = new Set<string>()

function isForMenu(event: KeyboardEvent): boolean {
  if (!Object.hasOwn(keyActions, event.key)) return false
  event.preventDefault()
  event.stopPropagation()
  return true
}

function onKeyDown(event: KeyboardEvent): void {
  if (isForMenu(event) && !event.repeat) pressedKeys.add(event.key)
}

function onKeyUp(event: KeyboardEvent): void {
  if (!isForMenu(event) || !pressedKeys.delete(event.key)) return
  const menu = currentMenus.find(({ menuElement }) => menuElement?.contains(document.activeElement))
  keyActions[event.key]!(menu ? (document.activeElement as HTMLElement) : null, menu)
}

const removeMenu = (): void => currentMenus[0]?.remove()

/** The menus that open at the pointer. One is open at a time. */
export const contextMenuHelper = {
  currentMenus: currentMenus as readonly unknown[],
  /** Shows a menu at a place in the window, inside an element that it never leaves. */
  createMenu($element: HTMLElement, x: number, y: number, entries: readonly ContextMenuEntry[]): void {
    removeMenu()
    new ContextMenuHelper(0, $element, { left: x, top: y, width: 0, height: 0 }, entries).showMenu()
  },
  removeMenu,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.contextMenuHelper': typeof contextMenuHelper
  }
}
