/*
 * Runs the maintenance tab in a page with one stored plan, and follows the fields, the modified
 * state and the stored positions through ticking, undoing and saving.
 */
import { afterEach, expect, test, vi } from 'vitest'
import '../../testing/englishPage.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { positionsData } from '../model/positionsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { closeCoordinator, openCoordinator, spyModule } from '../testing/coordinator.ts'
import { loadPositions } from '../testing/positions.ts'
import { maintenance as tab } from './maintenance.ts'

// The tab is one shared object. Unless it is hidden, displayed would stay true and the resize of a
// later test would not draw it.
afterEach(() => {
  tab.hide()
  tab.element.remove()
  closeCoordinator()
})

const field = (name: string) => tab.element.querySelector<HTMLInputElement>(name)!

test('a stored plan shows its next inspection, and every change to it counts until it is saved or undone', async () => {
  openCoordinator()
  spyModule('zod.controller.mainEventController')
  const wipers = { type: 'Z', dvn: 88, rc: 'P', desc: 'Check wipers' }
  vehicleDependentData.maintenancePlan = [{ dvn: 900, rc: 'A', desc: 'Large', activities: [wipers] }]
  const catalogues = ['operatingSupplies', 'additionalRepairProcesses', 'additionalRepairProcessGroups'] as const
  for (const name of [...catalogues, 'fillingQuantities'] as const) Object.assign(addDialogData, { [name]: [] })
  const next = { nextInspectionMileage: 30_000, nextInspectionDate: '05/06/2027' }
  // Process number 900 and repair code A match the plan above, which is how PlanChoice finds it
  // again.
  loadPositions({ type: 6, location: 1, processNumber: 900, repairCode: 'A', ...next })
  // Keeps display from opening the disclaimer.
  tab.disclaimerShown = true
  tab.initialize(document.body.appendChild(document.createElement('div')))
  // The first resize displays the tab, as initialize leaves it hidden. The data arrives later,
  // hence the wait for plan index 0.
  tab.resize()
  await vi.waitFor(() => expect(field('#zidAdMaintenancePlan').value).toBe('0'))

  // Looked up each time, because undoing and saving draw the checkboxes anew.
  const work = () => field('#zidAdMaintenanceActivities input')
  const values = () => ['Mileage', 'Date'].map((name) => field(`#zidAdMaintenance${name}`).value)
  expect([values(), tab.hasModifications()]).toEqual([['30000', '05/06/2027'], false])
  work().click()
  expect(tab.hasModifications()).toBe(true)
  tab.undoModifications()
  expect([work().checked, tab.hasModifications()]).toEqual([false, false])

  work().click()
  // Setting a value by script raises no event, so it is the click before it that marks the tab as
  // modified.
  field('#zidAdMaintenanceMileage').value = '45000'
  expect([tab.saveModifications(), tab.hasModifications()]).toEqual([true, false])
  // The main position takes the new mileage and keeps its date; the ticked work follows as a
  // second position.
  expect(positionsData.currentPositions).toMatchObject([{ ...next, nextInspectionMileage: 45_000 }, { location: 4 }])
  expect([values(), work().checked]).toEqual([['45000', '05/06/2027'], true])
})
