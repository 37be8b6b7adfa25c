/** What the user has ticked in the grids, and whether there is anything to recalculate. */
import { isSet } from '../../../global/values.ts'
import { setRecalcEnabled } from './frame.ts'
import { resultData } from './page.ts'
import type { PositionRow } from './records.ts'
import { drawnGrids, resultGridOf } from './resultGrid.ts'

const isSwitched = ({ checked, defaultChecked }: HTMLInputElement): boolean => checked !== defaultChecked

function boxesOf(tableId: string): { id: PositionRow['id']; checked: boolean; isUntouched: boolean }[] {
  const grid = resultGridOf(tableId)
  const boxes = document.querySelectorAll<HTMLInputElement>(`#${tableId} input[type="checkbox"]`)
  return [...boxes].map((box) => ({ id: grid?.rowAt(box)?.id, checked: box.checked, isUntouched: !isSwitched(box) }))
}

/** As the parameters of a recalculation. */
export function readTicks() {
  const idsOf = (boxes: ReturnType<typeof boxesOf>, isTicked: boolean) =>
    boxes.flatMap(({ id, checked }) => (checked === isTicked && isSet(id) ? [id] : []))
  const surcharges = boxesOf('tblSurchargeDiscountMain').filter(({ id }) => typeof id === 'number')
  return {
    idx: idsOf(drawnGrids.tableToCheck.flatMap(boxesOf), true),
    idxSDChecked: idsOf(surcharges, true),
    idxSDUnchecked: idsOf(surcharges, false),
    // Another user may have switched these meanwhile.
    idxSDUntouched: surcharges.flatMap(({ id, isUntouched }) => (isUntouched ? [id] : [])),
  }
}

/** A surcharge that was switched counts too: there would be no other way to send it. */
export function hasUnsentTicks(): boolean {
  const boxes = document.querySelectorAll<HTMLInputElement>('#chapters .resultGrid input[type="checkbox"]')
  return [...boxes].some(isSwitched) || (resultData().togglePosition ?? []).length > 0
}

export const updateRecalcButton = (): void =>
  setRecalcEnabled(hasUnsentTicks() || Boolean(resultData().isRecalcRequired))

/** Only a recalculation sends them. */
export const askBeforeLosingTicks = (event: Event): void => void (hasUnsentTicks() && event.preventDefault())

export function toggleActualize({ id, checked }: HTMLInputElement): void {
  const toggled = (resultData().togglePosition ??= [])
  if (checked) toggled.push(id)
  else if (toggled.includes(id)) toggled.splice(toggled.indexOf(id), 1)
  updateRecalcButton()
}
