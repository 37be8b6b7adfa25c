/*
 * Defines the three actions for a selected hit, adds their buttons to the open dialog and switches
 * them on or off. The click handlers look up their method on the shared dialog only when pressed,
 * so that it may be attached later.
 */
import { dialogHelper } from '../../util/dialogHelper.ts'
import { dialog, find } from './types.ts'

type ButtonName = 'show' | 'addManual' | 'add'

const buttons: Record<ButtonName, { id: string; image: string; title: string; click(): void }> = {
  show: {
    id: 'btnPartSearchChangeSelection',
    image: 'btnZidadGroup',
    title: 'vehicleRepair.lbl.search.show',
    click: () => dialog.showPartGroup(),
  },
  addManual: {
    id: 'btnPartSearchAddMan',
    image: 'btnZidadAddProcessNo',
    title: 'zozavarudu.lbl.addManualRepairProcess',
    click: () => dialog.openManualInput(),
  },
  add: {
    id: 'btnPartSearchAdd',
    image: 'btnZidadAddManual',
    title: 'vehicleRepair.lbl.search.add',
    click: () => dialog.openExtendedSelection(),
  },
}

/**
 * The states must cover all three buttons, which have to be in the page already.
 */
export function setEnabled(states: Record<ButtonName, boolean>): void {
  for (const [name, isEnabled] of Object.entries(states))
    find<HTMLButtonElement>(buttons[name as ButtonName].id)!.disabled = !isEnabled
}

/** Nothing can be done before a search. */
export function addButtons(): void {
  for (const { id, image, title, click } of Object.values(buttons))
    dialogHelper.addButton(dialog.$dialog!, id, image, title, click)
  // Comes after the loop, since it looks the buttons up.
  setEnabled({ show: false, addManual: false, add: false })
}
