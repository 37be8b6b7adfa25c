import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { resultData } from './page.ts'
import type { CalcType } from './records.ts'
import { redrawWith, remoteHelper } from './redraw.ts'
import { hasUnsentTicks, updateRecalcButton } from './ticks.ts'

export const calcTypes: readonly CalcType[] = [1, 2, 3, 8, 9, 10]

function tick(type: number | undefined): void {
  const radio = document.querySelector<HTMLInputElement>(`#rbCalcType${type}`)
  if (radio) radio.checked = true
}

/** The other type has rows of its own, so that the ticks can't go along. */
const mayLoseTicks = (): Promise<boolean> =>
  new Promise((resolve) => {
    if (!hasUnsentTicks()) return resolve(true)
    let isAgreed = false
    zavInstance.createDlg(
      'changeCalcType',
      markup`<p>${message('vehicleRepair.lbl.calcTypeChange.question')}</p>`,
      () => ({
        title: message('vehicleRepair.lbl.calcTypeChange.title'),
        width: 480,
        buttons: {
          cancel: { cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
          ok: {
            cssClass: 'btn_ok',
            text: message('vehicleRepair.lbl.calcTypeChange.discard'),
            click(dialog) {
              isAgreed = true
              dialog.close()
            },
          },
        },
        closed: () => resolve(isAgreed),
      }),
    )
  })

export const calculationTypes = {
  async changeCalcType(calcType: number): Promise<void> {
    if (!(await mayLoseTicks())) return tick(resultData().calcTypeNum)
    await redrawWith({ componentName: remoteHelper, action: 'changeCalcType', calcType }, () => {
      // The amounts on the page are still those of the type before.
      tick(resultData().calcTypeNum)
      updateRecalcButton()
    })
  },

  /** `available` has a flag at the number of each type. */
  updateCalcTypes(available: Readonly<Record<number, boolean | undefined>>, current: number | undefined): void {
    for (const type of calcTypes)
      document.getElementById(`lblCalcType${type}`)?.toggleAttribute('hidden', !available[type])
    tick(current)
  },
}
