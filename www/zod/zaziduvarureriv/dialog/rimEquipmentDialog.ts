/*
 * Offers rims as pictures and has the chosen one stored by the server. showRimsDialog fills the
 * shared state and draws the pictures, a change of the radio buttons sets newSelection, and OK
 * leads through _onAcceptDialog to fitRim. The equipment controller is changed before the server
 * answers, so fitRim puts its data back on failure. The dialog closes after a success and stays
 * open after a failure; closing resets the state.
 */
import '../css/information.css'
import { dialogOf } from '../../global/dialog.ts'
import { attribute, createElement, markup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import type { ContractInfo, RimImage } from '../controller/mobileController/types.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'

/**
 * A function, so that each reset gets new arrays. While newSelection is null, the user has changed
 * nothing.
 */
const closedState = () => ({
  $dialog: null as HTMLElement | null,
  /** The equipment numbers of the rims that are offered, and of those that the vehicle has. */
  rimsId: [] as number[],
  selectedRims: [] as number[],
  newSelection: null as number | null,
})

function drawRim({ equipmentNumber, imageBase64, name }: RimImage): Markup {
  // Text with other characters than these, or an empty one, gives no picture, and the alternative
  // text stands in its place.
  const picture = /^[\w+/=\s]+$/.test(imageBase64) && `data:image/png;base64,${imageBase64}`
  const isFitted = attribute('checked', dialog.selectedRims.includes(equipmentNumber) && '')
  return markup`<label class="zidadDialogItem"><img${attribute('src', picture)} alt="${name}">
    <input type="radio" name="rim" value="${equipmentNumber}" aria-label="${name}"${isFitted}>
    <span class="zidadDialogItemTitle">${name}</span></label>`
}

/** Rejects when the server doesn't have the change; nothing of it is left then. */
async function fitRim(rim: number, others: number[]): Promise<void> {
  const equipment = use('zod.controller.equipmentController')
  // A deep copy, which the changes below can't reach.
  const before = structuredClone(equipment.getSaveData())
  // An earlier choice is taken back, or a rim would stand in both lists.
  equipment.reset({ selected: others, deselected: [rim] })
  // Of the rims 11, 12 and 13 a choice of 12 selects [12] and deselects [11, 13], whether or not
  // the vehicle had those.
  equipment.updateEquipment([rim], others)
  try {
    const dvns = Object.keys(selectablePartsData.partsByDvn).join(',')
    await use('zod.controller.mobileController').updateEquipment(dvns, JSON.stringify(equipment.getSaveData()))
  } catch (error) {
    // The error is passed on after the data is put back, because the caller has to keep the dialog
    // open.
    Object.assign(equipment, before)
    throw error
  }
}

/** The vehicle's rims, chosen from pictures in the app. */
export const rimEquipmentDialog = {
  ...closedState(),

  showRimsDialog(info: Pick<ContractInfo, 'equipments'>, rimImages: readonly RimImage[]): void {
    // Closing resets the same shared object, so an open dialog has to go before the new values are
    // filled in.
    dialog._closeDialog()
    dialog.rimsId = rimImages.map(({ equipmentNumber }) => equipmentNumber)
    // With 11 and 12 on offer and the equipment 12 and 40, just 12 is marked. drawRim reads this
    // list, so it must be set before the drawing.
    dialog.selectedRims = dialog.rimsId.filter((number) => info.equipments.includes(number))
    const rims = rimImages.length > 0 ? rimImages.map(drawRim) : markup`<p>No rims available.</p>`
    const content = createElement(markup`<div class="rimEquipmentDialog">${rims}</div>`)
    // The change events of the radio buttons bubble up, so one listener is enough for the whole
    // list.
    content.addEventListener(
      'change',
      ({ target }) => (dialog.newSelection = Number((target as HTMLInputElement).value)),
    )
    dialog.$dialog = content
    use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message('vehicleRepair.lbl.rims.title'),
        class: 'zidadMobileDialog',
        buttons: [
          { id: 'btnRimOK', class: 'btn_ok btn32px', click: () => void dialog._onAcceptDialog() },
          { id: 'btnRimCancel', class: 'btn_cancel btn32px', click: dialog._closeDialog },
        ],
        // Holds the dialog open while _onAcceptDialog waits for the server.
        mayClose: () => !content.ariaBusy,
        close: () => Object.assign(dialog, closedState()),
      },
      [600, 350, 700, 400],
    )
  },

  async _onAcceptDialog(): Promise<void> {
    const { $dialog: content, newSelection: rim, rimsId } = dialog
    // OK without a new choice closes the dialog and sends nothing.
    if (!content || rim === null) return dialog._closeDialog()
    // The search starts at the surrounding dialog, because OK and Cancel lie outside the content.
    const controls = content.closest('dialog')!.querySelectorAll<HTMLButtonElement>('button, input')
    const showBusy = (isBusy: boolean): void => {
      content.ariaBusy = isBusy ? 'true' : null
      for (const control of controls) control.disabled = isBusy
    }
    showBusy(true)
    try {
      await fitRim(
        rim,
        rimsId.filter((number) => number !== rim),
      )
      dialogOf(content)?.close()
    } catch (error) {
      console.warn('The rim was not stored', error)
      // The controls are released and the choice is kept, so the user can press OK again.
      showBusy(false)
      use('zod.util.dialogHelper').showMessage('vehicleRepair.message.rimNotStored', 'vehicleRepair.message.errorTitle')
    }
  },

  _closeDialog(): void {
    if (dialog.$dialog) dialogOf(dialog.$dialog)?.close()
  },
}
/**
 * An alias of the exported object, so changes are seen by importers too. The functions above use
 * it only when called, by which time it is set.
 */
const dialog = rimEquipmentDialog

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.rimEquipmentDialog': typeof rimEquipmentDialog
  }
}
