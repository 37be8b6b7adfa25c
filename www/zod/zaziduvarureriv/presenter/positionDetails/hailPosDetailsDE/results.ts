/** Where the time and the wage of a method go: into the comparison, on the pre-press tab together with the painting. */
import { inputHelper } from '../../../util/inputHelper.ts'
import { currentRates, lacquerHours, showRow, showTime } from '../hailPosDetails/inputs.ts'
import type { ComparisonAnswer } from '../hailPosDetails/requests.ts'
import { isLacquerFlat, isMaterialFlat } from '../hailPosDetails/wageFormula.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { enteredOf } from './enteredFormula.ts'
import { lacquerFields, lacquerLevelId, timeDisplays } from './lacquerBlock.ts'
import { lacksMeasures } from './measures.ts'
import { posMethodsOf } from './methodFormula.ts'
import { prePressTotals } from './prePressFormula.ts'
import { readTimeOrPrice } from './timeOrPrice.ts'
import type { DentsTab } from './types.ts'

/** A time that the user has entered includes the preparation. */
function recalculatePrePress(tab: DentsTab, pressTime: number | null, wage: number, data: ComparisonAnswer): void {
  const { time: ownTime } = enteredOf(tab.lacquer)
  const painting = { time: ownTime ?? lacquerHours(data.laquerTime), material: data.laquerMaterial }
  const preparation = {
    time: ownTime === null ? lacquerHours(data.laquerPrepareTime) : 0,
    material: data.laquerPrepareMaterial,
  }
  showTime(timeDisplays.preparation, preparation.time)
  showTime(timeDisplays.lacquer, painting.time)
  if (pressTime !== null && painting.time !== null) {
    showTime(timeDisplays.total, pressTime + painting.time + (preparation.time ?? 0))
  }
  const rates = currentRates()
  const warning = isMaterialFlat(rates) ? 'zozavarudu.lbl.hailDamagePrePressLacquerGlobalMaterialFlat' : undefined
  tab.panel.comparison.showAmounts('prepress', ...prePressTotals(wage, painting, preparation, rates), warning)
}

function getLacquerDataFromBackend(tab: DentsTab, show: (data: ComparisonAnswer) => void): void {
  const { canCompare, comparison, requests, measures, processNumber } = tab.panel
  if (!canCompare) return
  const { type, repairCode, lacquerLevel } = tab.lacquer
  requests.ask('prepress', {
    lacquer: { type, processNumber, repairCode, lacquerLevel, ...measures },
    blocksOk: false,
    wait: () => comparison.showBusy('prepress'),
    show,
    fail: () => comparison.showFailure('prepress'),
  })
}

/** Takes over the fields of the painting. False when they can't be read. */
function readLacquer({ work, lacquer }: DentsTab): boolean {
  lacquer.lacquerLevel = inputHelper.getIntSel(lacquerLevelId)
  const isValid = readTimeOrPrice(lacquerFields, lacquer)
  const { time, flatWage } = enteredOf(lacquer)
  showRow(timeDisplays.lacquer, flatWage === null)
  showRow(timeDisplays.preparation, flatWage === null && time === null)
  showRow(timeDisplays.total, flatWage === null && enteredOf(work).flatWage === null)
  return isValid
}

/** The last step of every recalculation. Without a wage no amount is shown; a method without times gives none. */
export function updateResults(tab: DentsTab, pressTime: number | null, pressWage: number | null): void {
  const { panel, prePress, variant, lacquer } = tab
  const { comparison } = panel
  // A new position has no method until it is stored, and without one the server finds no price for it.
  const work = { ...toRecord(tab.work), method: posMethodsOf(panel.choice.selectedMethod)[variant] }
  if (!prePress) return panel.showPress(work, pressWage)
  // Nothing of the entry before may stay, or come late.
  panel.requests.drop('prepress')
  for (const id of Object.values(timeDisplays)) showTime(id, null)
  if (!readLacquer(tab) || pressWage === null) return comparison.showAmounts('prepress', null)
  if (lacksMeasures(panel)) return comparison.showWarning('prepress', 'vehicleRepair.lbl.measuresRequired')
  if (isLacquerFlat(currentRates())) {
    return comparison.showWarning('prepress', 'zozavarudu.lbl.hailDamagePrePressLacquerGlobalFlat')
  }
  const { flatWage } = enteredOf(lacquer)
  panel.afterSteps('prepress', work, pressWage, (wage) => {
    if (flatWage !== null) comparison.showAmounts('prepress', wage + flatWage, null)
    else getLacquerDataFromBackend(tab, (data) => recalculatePrePress(tab, pressTime, wage, data))
  })
}
