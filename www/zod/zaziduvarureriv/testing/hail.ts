/*
 * Sets up a page, a repair position and a panel for tests of hail damage. A test calls
 * openPageForHail first, as that fills the shared stores with work times and wages, and then
 * showHailPanel, which works on temporary copies of the positions given. Input goes through real
 * DOM events, so the panel's own handlers do the calculating. What confirm accepts is handed back
 * to the positions controller.
 */
import { expect } from 'vitest'
import { controller } from '../controller/calculationController/controller.ts'
import { positionsController } from '../controller/positionsController.ts'
import { groupCopies } from '../controller/positionsController/workingCopies.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { PartPositions, RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import type { PanelHost } from '../presenter/positionDetails/detailPanel.ts'
import { hailPosDetails } from '../presenter/positionDetails/hailPosDetails.ts'
import { openPageForDialogs } from './dialogs.ts'

/** Pressing and painting cost 100 an hour. The door 1234 can be replaced. */
export async function openPageForHail(): Promise<void> {
  await openPageForDialogs()
  // The controller is one object for the whole module, so flags left by an earlier test would
  // carry over.
  Object.assign(controller, { activeBackendCall: false, modificationsDuringBackendCall: false })
  const times = { 20: { 10: 1.5, 50: 2, 100: 3 } }
  configurationData.hailDamageWorkTimes = { W: times, S: times }
  activityRelatedData.resetToDefaults()
  activityRelatedData.initializeData({
    LabourCostFactor: { dentWage: { value: 100, mode: 1 } },
    EuroLacquerFactor: { calculationType: 0, wageMode: 0, materialMode: 0, wage: { value: 100, mode: 1 } },
  })
}

/**
 * `more` is spread last, so it can also replace the type, the part or the code.
 */
export const hail = (processNumber: number, repairCode: string, more: Partial<RepairPosition>): RepairPosition => ({
  type: 7,
  processNumber,
  repairCode,
  ...more,
})

/** Shows the panel as a dialog does. `confirm` is its OK: it gives the errors, or stores the positions. */
export function showHailPanel(identifier: number | string = 1234, positions: PartPositions = {}, host: PanelHost = {}) {
  // The lookups below take the first match in the document, so a dialog left by an earlier call
  // would be found instead of the new one.
  document.querySelector('dialog')?.remove()
  document.body.insertAdjacentHTML('beforeend', '<dialog open><div></div><button class="btn_ok"></button></dialog>')
  positionsController.activateTemporaryPosition(positions, identifier, 'hail')
  const map = groupCopies(positionsController.createTemporaryPartPosition(positions, identifier), 'hail')!
  const [element, part] = [
    document.querySelector<HTMLElement>('dialog > div')!,
    selectablePartsData.partsByDvn[identifier],
  ]
  // `positions` stands after the spread, so it wins over one that the host brings along.
  const panel = hailPosDetails.getInstance(element, identifier, map, part, null, null, true, { ...host, positions })
  panel.setSelected(true)
  // With errors nothing is handed over, so a test can correct the fields and confirm again.
  const confirm = (): string[] => {
    const errors = panel.submitRcData()
    if (errors.length === 0) positionsController.handleTemporaryPartPositions(positions)
    return errors
  }
  return { panel, map, confirm, ok: document.querySelector<HTMLButtonElement>('.btn_ok')! }
}

export const field = (id: string) => document.getElementById(id) as HTMLInputElement

/**
 * Fills the fields in the order of the object's keys. A boolean sets `checked`, a string sets
 * `value`.
 */
export function enter(values: Record<string, string | boolean>): void {
  for (const [id, value] of Object.entries(values)) {
    Object.assign(field(id), typeof value === 'boolean' ? { checked: value } : { value })
    // Setting a property by script fires no event, so both are sent by hand. The field is looked
    // up anew each time, in case a handler has replaced the element.
    for (const type of ['input', 'change']) field(id).dispatchEvent(new Event(type, { bubbles: true }))
  }
}

export const openTab = (name: 'press' | 'prepress' | 'replace'): void => field(`hailTab-${name}Tab`).click()

/** Cells of the comparison, by the end of their ids. */
export const expectCells = (cells: Record<string, string>): Promise<void> =>
  expect
    .poll(() => Object.fromEntries(Object.keys(cells).map((name) => [name, field(`zidAdHail${name}`).textContent])))
    .toEqual(cells)

/**
 * Gives all current positions without filtering by kind.
 */
export const storedHail = (): RepairPosition[] => positionsData.currentPositions
