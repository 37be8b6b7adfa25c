/** The way out of the mixed mode. Unlike the rest of the panel it changes the stored positions. */
import { createElement, markup, type Markup } from '../../../../global/markup.ts'
import { openDialog } from '../../../../global/dialog.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { eventCoordinator } from '../../../controller/neighbours.ts'
import { changePosition } from '../../../controller/positionsController/store.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { tableTimeOf } from '../hailPosDetails/underPaintFormula.ts'
import { methodKeys } from './methodFormula.ts'
import { isOffered } from './methods.ts'
import { migrationOf, type MigrationTarget, type SetupFlags } from './migrationFormula.ts'
import type { HailDetailPanelDE } from './panel.ts'

const title = 'zozavarudu.lbl.hailDamageMigrateLegacy'

/**
 * The ids end up in the button markup and in the selectors that bind the clicks, so they must stay
 * unique and valid as CSS ids.
 */
const targets = [
  {
    id: 'zidAdMigrateToBVAT',
    method: methodKeys.BVAT,
    label: 'zozavarudu.lbl.hailDamagePressMethod2',
    done: 'zozavarudu.lbl.hailDamageMigrateLegacyDoneBVAT',
  },
  {
    id: 'zidAdMigrateToGerComm',
    method: methodKeys.GERMAN_COMMISION,
    label: 'zozavarudu.lbl.hailDamagePressMethod1',
    done: 'zozavarudu.lbl.hailDamageMigrateLegacyDoneGerComm',
  },
  {
    id: 'zidAdMigrateToHUK',
    method: methodKeys.HUK,
    label: 'vehicleRepair.lbl.huk.method',
    done: 'zozavarudu.lbl.hailDamageMigrateLegacyDoneHUK',
  },
]

/**
 * Lays the change from migrationOf over the stored hail positions one by one. Without a stored
 * list it ends before the event, so nothing is reported.
 */
function migrateTo(target: MigrationTarget, flags: SetupFlags): void {
  const stored = positionsData.positionsByInputType[inputTypes.HAIL_DAMAGE]
  if (!stored) return
  // Every change sorts the store's list anew.
  for (const position of stored.slice()) {
    // Null for replacements and for positions that already have the target method. Otherwise the
    // table time below is taken from the position with this change laid over it, so it sees the
    // new method and the moved count. A pre-press repair with dents20Count 12 that leaves the
    // German Commission for BVAT has dentsCount 12 and dents20Count null by then.
    const change = migrationOf(position, target, flags)
    if (!change) continue
    // That of the earlier method must not stay.
    if (position.repairCode === 'I') change.prePressTime = tableTimeOf({ ...position, ...change }, configurationData)
    changePosition(position, change)
  }
  // Sent once after the loop, when the whole list is on the new method, and not while it is still
  // mixed.
  eventCoordinator().positionsModified(false)
}

export const createMigrationButton = (): Markup => inputHelper.createButton('migrateFromLegacy', null, { text: title })

/**
 * The setup flags are read from the panel's choice at the click, not when the dialog opens. After
 * the change the panel's own dialog is closed too, because its working positions were set up from
 * the state before.
 */
export function onMigrateFromLegacy({ choice, dialogInstance }: HailDetailPanelDE): void {
  const dialogHelper = use('zod.util.dialogHelper')
  // A method that is switched off has no prices.
  const offered = targets.filter(({ method }) => isOffered(method))
  const content = createElement(
    markup`<div class="zidAdMigrateHailDlg"><p>${message('zozavarudu.lbl.hailDamageMigrateLegacyInfo')}</p>${offered.map(
      ({ id, label }) => markup`<button type="button" id="${id}" class="zidAdExtSelBtn">${message(label)}</button>`,
    )}</div>`,
  )
  const dialog = openDialog({
    content,
    title: message(title),
    buttons: [{ id: 'btnExtSelCancel', class: 'btn_cancel btn32px', click: (own) => own.close() }],
    open: () => dialogHelper.adjustStyles(content),
  })
  // The same filtered list drew the buttons, so the query for each id finds its element. If no
  // method is offered, the dialog has just the text and the cancel button.
  for (const { id, method, done } of offered) {
    content.querySelector(`#${id}`)!.addEventListener('click', () => {
      migrateTo(method, choice)
      dialog.close()
      dialogInstance?.closeDialog?.()
      dialogHelper.showMessage(done, title)
    })
  }
}
