import { message } from '../../../global/zavInstance.ts'
import { askConsent } from '../../askConsent.ts'
import { resultData } from './page.ts'
import type { CalcType } from './records.ts'
import { redrawWith, remoteHelper } from './redraw.ts'
import { hasUnsentTicks, updateRecalcButton } from './ticks.ts'

export const calcTypes: readonly CalcType[] = [1, 2, 3, 8, 9, 10]

function tick(type: number | undefined): void {
  const radio = document.querySelector<HTMLInputElement>(`#rbCalcType${type}`)
  if (radio) radio.checked = true
}

const label = (name: string): string => message(`vehicleRepair.lbl.calcTypeChange.${name}`)

/** The other type has rows of its own, so that the ticks can't go along. */
const mayLoseTicks = async (): Promise<boolean> =>
  !hasUnsentTicks() || askConsent(label('title'), label('question'), label('discard'))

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
