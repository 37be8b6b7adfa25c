/*
 * Drives a row of buttons from one table, whose entries say when a button is shown, when it is
 * possible and what a click does. initialize() draws the buttons once. After that resize() is the
 * way in: it sets the position class and has updateButtons() ask the table again and write the
 * answers into the existing elements. Before initialize(), and in mobile mode, resize() does
 * nothing.
 */
import '../css/toolbars.css'
import { markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { menuHelper } from '../util/menuHelper.ts'
import { isTab, type TextButton } from './mainPanelTitle/buttons.ts'
import { hasUnsavedWork } from './saveCommand.ts'

const coordinator = () => use('zod.controller.mainEventController')

/** What is printed is what was saved. */
function print(): void {
  // Printing is handed to save() as its callback here. Where no onPrint is set, nothing is printed
  // and no error arises.
  if (isTab('maintenance')) coordinator().save(() => zavInstance.onPrint?.())
  else zavInstance.onPrint?.()
}

const buttons: TextButton[] = [
  { id: 'btnPrint', text: 'common.lbl.printPage', isShown: () => isTab('maintenance', 'calcResult'), click: print },
  {
    id: 'btnDelete',
    text: 'vehicleRepair.lbl.positions.delete',
    isShown: () => isTab('damageScope'),
    isPossible: () => menuHelper.isDeletePossible(),
    click: () => menuHelper.delete(),
  },
  {
    id: 'btnUndo',
    text: 'common.tt.chapterActionUndo',
    isShown: () => isTab('damageScope', 'maintenance', 'calcResult'),
    isPossible: () => menuHelper.isUndoPossible(),
    click: () => menuHelper.undo(),
  },
  {
    id: 'btnSave',
    text: 'common.tt.chapterActionSave',
    isSave: true,
    // With saveImmediately on, the group tab has no save button, while the damageScope tab keeps
    // it. With it off, both have one. In the isZelkora case it is hidden on every tab.
    isShown: () =>
      !configurationData.isZelkora() &&
      (!configurationData.saveImmediately || isTab('damageScope', 'maintenance', 'activityRelatedData', 'calcResult')),
    isPossible: hasUnsavedWork,
    // The wrapper keeps the click event away from save(), whose first argument is a callback.
    click: () => void coordinator().save(),
  },
]

const positionClasses = {
  top: 'zidAdToolbarTop',
  bottom: 'zidAdToolbarBottom',
  left: 'zidAdToolbarLeft',
  right: 'zidAdToolbarRight',
}

/** Print, delete, undo and save for the open tab, in a row of their own. The page that places it keeps it current by "panelResize". */
export const actionButtons = {
  element: null as HTMLElement | null,

  initialize(element: HTMLElement): void {
    actionButtons.element = element
    actionButtons.addButtons()
  },

  addButtons(): void {
    setMarkup(
      actionButtons.element!,
      markup`${buttons.map(
        ({ id, text, isSave }) =>
          markup`<button type="button" id="${id}" class="${isSave ? 'zidAdActionSaveBtn' : 'zidAdActionBtn'}">${message(text)}</button>`,
      )}`,
    )
  },

  updateButtons(): void {
    for (const { id, isShown, isPossible, click } of buttons) {
      // The title bar of the main panel has buttons of the same ids.
      const button = actionButtons.element!.querySelector<HTMLElement>(`[id="${id}"]`)!
      // An entry without isPossible yields undefined, not false, so the print button is never
      // disabled.
      const isImpossible = isPossible?.() === false
      button.hidden = !isShown()
      button.ariaDisabled = isImpossible ? 'true' : null
      if (isImpossible) button.dataset.disabled = '1'
      else delete button.dataset.disabled
      // ariaDisabled alone does not stop clicks, so the handler has to go as well. Assigning
      // onclick replaces the earlier handler, however often this runs.
      button.onclick = isImpossible ? null : click
    }
  },

  resize(): void {
    const { element } = actionButtons
    if (!element || browserData.mobileMode) return
    // Also removes the class of the former position: going from top to left drops zidAdToolbarTop
    // and adds zidAdToolbarLeft.
    for (const [position, name] of Object.entries(positionClasses))
      element.classList.toggle(name, position === layoutData.actionsToolbarPos)
    actionButtons.updateButtons()
    for (const button of element.querySelectorAll('button')) button.style.cursor = layoutData.dragCursor ?? ''
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.actionButtons': typeof actionButtons
  }
}
