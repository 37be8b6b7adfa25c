/** The rows that the user has ticked, and the button that sends them. */
import type { ResultRow, SelectionKind } from '../../calcResult/model/records.ts'
import { appendBoxes } from '../../calcResult/util/calcResultHelper/toggles.ts'
import { message } from '../../global/zavInstance.ts'
import { boxesOf } from './boxes.ts'
import type { Selections } from './records.ts'
import { state } from './state.ts'

export const selections: Selections = {
  posToRemove: [],
  lacquerPosToRemove: [],
  extPosToAdd: [],
  extPosToRemove: [],
  partPosToAdd: [],
  optPosToAdd: [],
}

export const hasSelections = (): boolean => Object.values(selections).some((rows) => rows.length > 0)

export function clearSelections(): void {
  for (const rows of Object.values(selections)) rows.length = 0
}

/** By what it says: a saved comment brings the same rows as new records, and their ticks must stay in sight. */
const placeOf = (row: ResultRow, list: keyof Selections): number =>
  selections[list].findIndex((ticked) => JSON.stringify(ticked) === JSON.stringify(row))

function setTick(list: keyof Selections, row: ResultRow, isTicked: boolean): void {
  const place = placeOf(row, list)
  if (isTicked && place < 0) selections[list].push(row)
  if (!isTicked && place >= 0) selections[list].splice(place, 1)
}

export function posSelRenderer(cell: HTMLElement, kind: SelectionKind, row: ResultRow): void {
  const boxes = boxesOf(kind, row, state.data).map(({ id, list }) => ({
    id,
    takesOver: list.endsWith('ToAdd'),
    isTicked: placeOf(row, list) >= 0,
    setTicked: (isTicked: boolean) => setTick(list, row, isTicked),
  }))
  appendBoxes(cell, boxes, updateRecalculationButton)
}

const titles = {
  pending: 'vehicleRepair.lbl.execCalculation.update',
  unchanged: 'vehicleRepair.lbl.execCalculation.update.dev',
  disabled: 'vehicleRepair.lbl.execCalculation.disabled',
}

function situation(): keyof typeof titles {
  if (state.runningRecalculations > 0 || state.data.isReadOnly) return 'disabled'
  // What has failed may have been a changed price, which no tick stands for.
  if (hasSelections() || state.hasRecalculationFailed) return 'pending'
  return state.data.isRecalcWithoutChange ? 'unchanged' : 'disabled'
}

export function updateRecalculationButton(): void {
  const button = document.querySelector<HTMLButtonElement>('#btnActualize')
  if (!button) return
  const now = situation()
  button.classList.toggle('btnActualise', now === 'pending')
  button.classList.toggle('btnActualise-dis', now !== 'pending')
  Object.assign(button, { disabled: now === 'disabled', title: message(titles[now]) })
}
