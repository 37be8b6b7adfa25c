import { use } from '../../modules.ts'
import type { Maybe } from '../model/records.ts'
import { menuHelper, type VisibleEntry } from '../util/menuHelper.ts'
import type { PopupComponent } from '../view/mainLayout/popups.ts'
import { createIcon, createLine, createSeparator, onChoice } from './menuLine.ts'

interface MainMenu extends PopupComponent {
  element: HTMLElement | null
  /** Pixels of the last build. */
  height: number
  /** The sub menu that is open inside the menu. None until the first opening; empty once the user has closed it. */
  selectedSubMenu: string | null
  resize(): void
  addEntries(): void
  /** Opens a sub menu inside the menu, or closes it when it is the open one. */
  showSubMenu(id: string): void
}

const layout = () => use('zod.view.mainLayout')

/** Milliseconds after which a drawn menu can take the focus. */
const focusDelay = 100

const lines = (): HTMLElement[] => [...(mainMenu.element?.querySelectorAll<HTMLElement>('[role="menuitem"]') ?? [])]
const isOpenToUser = (line: Maybe<Element>): line is HTMLElement =>
  line instanceof HTMLElement && line.hasAttribute('tabindex') && line.checkVisibility()

function focusLine(line: Maybe<Element>): void {
  if (!isOpenToUser(line) || line === document.activeElement) return
  for (const other of lines()) if (other.tabIndex === 0) other.tabIndex = -1
  line.tabIndex = 0
  line.focus()
}

const keyCommands: Record<string, (line: HTMLElement) => void> = {
  ArrowUp: (line) => focusLine(lines().slice(0, lines().indexOf(line)).findLast(isOpenToUser)),
  ArrowDown: (line) =>
    focusLine(
      lines()
        .slice(lines().indexOf(line) + 1)
        .find(isOpenToUser),
    ),
  Enter: (line) => line.click(),
  ' ': (line) => line.click(),
  Escape: () => layout().hidePopupWindow(),
}

/** A key that was already down when the menu opened is only released here; it chooses nothing. */
let pressed: string | null = null

function handleKey(event: KeyboardEvent): void {
  const command = keyCommands[event.key]
  if (!command) return
  event.preventDefault()
  event.stopPropagation()
  if (event.type === 'keydown') {
    if (!event.repeat) pressed = event.key
  } else if (pressed === event.key) {
    pressed = null
    command(event.currentTarget as HTMLElement)
  }
}

async function choose(entry: VisibleEntry): Promise<void> {
  try {
    await menuHelper.run(entry)
  } finally {
    layout().hidePopupWindow()
  }
}

function makeAnswer(line: HTMLElement, entry: VisibleEntry): void {
  line.tabIndex = -1
  onChoice(line, async () => (entry.entries ? mainMenu.showSubMenu(entry.id!) : choose(entry)))
  line.addEventListener('pointermove', () => focusLine(line))
  line.addEventListener('keydown', handleKey)
  line.addEventListener('keyup', handleKey)
}

const focusFirstLine = (): void => void setTimeout(() => focusLine(lines().find(isOpenToUser)), focusDelay)

function addSeparator(): void {
  mainMenu.element!.append(createSeparator())
  mainMenu.height += 1
}

function addLine(entry: VisibleEntry, isInSubMenu: boolean): void {
  if (entry.separator) return addSeparator()
  if (entry.entries) mainMenu.selectedSubMenu ??= entry.id!
  const isExpanded = Boolean(entry.entries) && mainMenu.selectedSubMenu === entry.id
  const line = createLine(entry, {
    id: `zidAdMainMenu${entry.id}`,
    textId: `zidAdMainMenuLbl${entry.id}`,
    textClass: 'zidAdMainMenuLbl',
    image: entry.image ?? 'btnMenuSub',
    text: entry.entries ? entry.menuLabel : entry.label,
  })
  const isDisabled = line.ariaDisabled === 'true'
  line.classList.toggle('zidAdPopupIconMenuLineSub', isInSubMenu)
  if (entry.entries) {
    const arrow = createIcon('', isExpanded ? 'btnMenuHide' : 'btnMenuShow')
    if (isDisabled) arrow.dataset.status = 'disabled'
    line.classList.add('zidAdPopupIconMenuLineWithSub')
    line.ariaExpanded = String(isExpanded)
    line.append(arrow)
  }
  if (isDisabled) line.dataset.status = 'disabled'
  else makeAnswer(line, entry)
  mainMenu.element!.append(line)
  mainMenu.height += layout().getToolbarButtonSize()
  if (!isExpanded) return
  for (const inner of menuHelper.getVisibleEntries(entry.entries!)) addLine(inner, true)
  focusFirstLine()
}

/** The main menu in the popup window. One of its sub menus can be open inside it. */
export const mainMenu: MainMenu = {
  element: null,
  height: 0,
  selectedSubMenu: null,

  initialize(container) {
    mainMenu.element = container
  },
  getWidth: () => 250,
  getHeight: () => mainMenu.height,
  resize() {
    if (!mainMenu.element) return
    mainMenu.addEntries()
    // While every sub menu is closed, a mouse chooses the line by moving over it. The arrow keys need one to start from.
    if (document.activeElement?.matches(':focus-visible')) focusFirstLine()
  },

  addEntries() {
    const element = mainMenu.element!
    mainMenu.height = 0
    element.replaceChildren()
    for (const entry of menuHelper.getVisibleEntries('mainMenu')) addLine(entry, false)
    if (mainMenu.height > 0) element.style.height = `${mainMenu.height}px`
  },

  showSubMenu(id) {
    const isExpanded = mainMenu.selectedSubMenu !== id
    mainMenu.selectedSubMenu = isExpanded ? id : ''
    mainMenu.addEntries()
    const heading = document.getElementById(`zidAdMainMenu${id}`)
    // Drawing the sub menu has given the focus to the first line, a moment before.
    setTimeout(() => focusLine(isExpanded ? heading?.nextElementSibling : heading), focusDelay)
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.mainMenu': typeof mainMenu
  }
}
