/*
 * Draws the tool menu into a popup container, from one of two lists of commands: one for the app,
 * one for the web. Building it counts lines and separators first, and the height is worked out
 * from these counts, so addEntries has to run before getHeight. Lines of both kinds share their
 * look and keyboard handling and differ in how they run a command and who closes the popup.
 */
import { loadByName, use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { runCommand } from '../util/commands.ts'
import { menuHelper } from '../util/menuHelper.ts'
import { isLargeLook } from '../util/toolbarHelper.ts'
import type { PopupComponent } from '../view/mainLayout/popups.ts'
import { createLine, createSeparator, onChoice } from './menuLine.ts'
import { appLines, webLines, type Command } from './mobileMenu/commands.ts'

interface MobileMenu extends PopupComponent {
  element: HTMLElement | null
  /** Of the last build. */
  lines: number
  separators: number
  addEntries(countOnly?: boolean): void
  updateButtons(): void
}

const coordinatorId = 'zod.controller.mainEventController'
/**
 * Looks the layout up when it is called, not when this module loads.
 */
const hidePopup = (): void => use('zod.view.mainLayout').hidePopupWindow()

function drawLine({ id, icon, text }: Command, isEnabled: boolean): HTMLElement {
  const line = createLine({ id, enabled: () => isEnabled }, { id, textId: `${id}Lbl`, image: icon, text })
  if (isEnabled) line.tabIndex = 0
  // A div does not react to Enter by itself. Going through click keeps the check for a drag of the
  // layout in force.
  line.addEventListener('keydown', ({ key }) => key === 'Enter' && line.click())
  return line
}

/** The command itself hides the menu. */
function appLine(command: Command): HTMLElement {
  const { isOffline } = use('zod.controller.mobileController')
  const line = drawLine(command, !isOffline)
  line.classList.add('checkConnectivity')
  line.classList.toggle('zidAdToolbarBtnDisabled', isOffline)
  line.toggleAttribute('disabled', isOffline)
  // The state is read while drawing. A line drawn offline gets no click listener and needs a new
  // addEntries to work again.
  if (isOffline) return line
  onChoice(line, async () => {
    const coordinator = (await loadByName(coordinatorId)) as Record<string, (...args: unknown[]) => void>
    // Called on the coordinator object, so that the method keeps its `this`.
    coordinator[command.member]!(line, hidePopup)
  })
  return line
}

function webLine(command: Command): HTMLElement {
  const line = drawLine(command, true)
  // The popup closes also when the command fails; the failure still reaches the handler in
  // onChoice.
  onChoice(line, () => runCommand(command.module ?? coordinatorId, command.member).finally(hidePopup))
  return line
}

/** A fixed list of tools in the popup window. In the app it holds those that need a connection. */
export const mobileMenu: MobileMenu = {
  element: null,
  lines: 0,
  separators: 0,

  initialize(container) {
    mobileMenu.element = container
    mobileMenu.addEntries()
  },
  getWidth: () => 200,
  getHeight: () => mobileMenu.lines * (isLargeLook() ? 52 : 36) + mobileMenu.separators,

  addEntries(countOnly) {
    const [entries, draw] = browserData.mobileMode ? [appLines(), appLine] : [webLines(), webLine]
    mobileMenu.lines = entries.filter(Boolean).length
    mobileMenu.separators = entries.length - mobileMenu.lines
    // Counting needs no container, so the height can be known before initialize.
    if (countOnly) return
    mobileMenu.element!.replaceChildren(...entries.map((entry) => (entry ? draw(entry) : createSeparator())))
    mobileMenu.updateButtons()
  },

  updateButtons() {
    if (browserData.mobileMode || menuHelper.getContext().aircTipsDialog.areTipsAvailable()) return
    for (const part of mobileMenu.element!.querySelectorAll<HTMLElement>('#btnZkf, #btnZkfLbl'))
      part.dataset.status = 'disabled'
    // Some editions have no such line, and then nothing is found.
    mobileMenu.element!.querySelector('#btnZkfLbl')?.classList.add('zidAdLabelDisabled')
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.mobileMenu': typeof mobileMenu
  }
}
