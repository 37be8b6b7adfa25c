/*
 * Plays one visit through against canned answers: the first calculation puts 400 in the total, the
 * user then ticks the heated windscreen and confirms, and from then on the old total must not
 * stand. Server and page answer asynchronously, so the checks on the total and the equipment box
 * poll instead of looking once.
 */
import { afterEach, expect, test } from 'vitest'
import { forgetModules } from '../../modules.ts'
import { answeringPage } from '../../testing/answeringPage.ts'
import { extendPage } from '../../global/zavClass.ts'
import type { InitialData } from '../../zaziduvarureriv/model/records.ts'
import { zaziduvarureriv } from '../../zaziduvarureriv/page/zaziduvarureriv.ts'
import { startComponent } from '../zirOvOduv.ts'

afterEach(forgetModules)

const record: InitialData = {
  localizationData: { decimalSeparator: ',', thousandsSeparator: '.' },
  configurationData: { saveImmediately: true, calculateImmediately: true },
  layoutData: {},
  vehicleDependentData: {},
  activityRelatedData: {},
  positionsData: { allPositions: [{ type: 1, processNumber: 44_910, repairCode: 'E', lnr: 1 }] },
  unaskedRepairs: ['44910E'],
}
/**
 * Keyed by the `action` of the request; any action that isn't listed here is answered with
 * undefined.
 */
const answers: Record<string, unknown> = {
  getInitialData: record,
  getFullPartDataForDvns: { parts: [{ dvnLeft: 44_910, desc: 'Windscreen' }] },
  checkEquipmentForProcesses: { equipmentSelection: [{ av: 250, name: 'Heated windscreen', selected: false }] },
  getResult: { net: 400, currency: 'EUR' },
}

test('the total is not that of the plain windscreen any more, once the user has told which one the car has', async () => {
  answeringPage(({ action }) => answers[action!])
  extendPage(zaziduvarureriv)
  // The button starts out disabled, so the last check holds only if the change of equipment has
  // enabled it.
  document.body.innerHTML = '<div id="panel"></div><button id="btnActualize" disabled>Calculate</button>'
  await startComponent(document.getElementById('panel')!, new URLSearchParams(), Promise.resolve())
  const total = () => document.getElementById('componentTotal')!.textContent
  await expect.poll(total).toContain('400')
  await expect.poll(() => document.getElementById('av250')).not.toBeNull()
  document.getElementById('av250')!.click()
  document.getElementById('btnEqOK')!.click()
  await expect.poll(total).not.toContain('400')
  expect(document.getElementById('btnActualize')!.hasAttribute('disabled')).toBe(false)
})
