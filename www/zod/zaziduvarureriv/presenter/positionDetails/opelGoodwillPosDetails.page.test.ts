/*
 * Opens the goodwill panel on working copies of a part's positions, ticks actions, enters times
 * and picks a ruleset, then checks what a submit leaves behind. Ticks and times go into `parts`
 * first and reach the stored positions only through `committed`, whereas the material rate goes
 * straight into the cost rates. The server's answer has to be set up before the panel is shown,
 * and the rows exist only once it has arrived.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder } from '../../../testing/answeringPage.ts'
import { settleGoodwillRate } from '../../controller/goodwillMaterial.ts'
import { positionsController } from '../../controller/positionsController.ts'
import { isSelected } from '../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { PartPositions } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { openPageForDialogs } from '../../testing/dialogs.ts'
import { graphical, loadPositions, standIn } from '../../testing/positions.ts'
import '../../util/goodwillActionTable.ts'
import { opelGoodwillPosDetails, type GoodwillInfo } from './opelGoodwillPosDetails.ts'

/**
 * 'Rust' is the one action without a time, so its time has to be typed. 'Seal' has the name of the
 * position stored before each test and is therefore ticked from the start.
 */
const info: GoodwillInfo = {
  dvnsData: [
    { desc: 'Seal', time: 0.4, APN: 'G1', AMK: 'NA' },
    { desc: 'Rust', comment: '<i>As needed</i>', APN: 'G2', AMK: 'DR' },
    { desc: 'removed', time: 1, APN: 'G3', AMK: 'KA' },
  ],
  rateData: { ruleKeys: ['a', 'b'], a: 2.184, b: 1.82, manufOpelLabelLevelInfo: 'two coats' },
}

let holder: HTMLElement
let parts: PartPositions
let told: Record<string, ReturnType<typeof vi.fn>>

beforeEach(async () => {
  await openPageForDialogs()
  told = standIn('zod.controller.mainEventController', 'activityRelatedDataModified')
  // Typed times count units, ten to the hour: "15" is stored as 1.5.
  Object.assign(vehicleDependentData, { timeUnitsPerHour: 10, timeUnitsDecimals: 0, isManualTimeInHours: false })
  activityRelatedData.ManufacturerLacquerFactor = { materialMode: 0 }
  loadPositions(graphical(1234, 'I', { type: inputTypes.OPEL_GOODWILL, processName: 'Seal', time: 0.4 }))
  holder = document.body.appendChild(document.createElement('div'))
  // Panels opened within one test share this object, which is how ticks outlast a visit of the
  // tab.
  parts = {}
})

const find = (name: string) => document.getElementById(`zidAdGoodwill${name}`) as HTMLInputElement

function show() {
  const copies = positionsController.createTemporaryPartPosition(parts, 1234)
  const panel = opelGoodwillPosDetails.getInstance(holder, copies, { desc: 'Door' }, '', true, 1234)
  panel.setSelected(true)
  return panel
}

/**
 * Waits for the ruleset, since the fields are drawn only after the answer.
 */
async function open() {
  answeringPage(() => info)
  const panel = show()
  await expect.poll(() => find('Ruleset')).not.toBeNull()
  return panel
}

/**
 * Does what confirming the dialog would: moves the working copies into the stored positions, then
 * lists those that are selected.
 */
function committed(): unknown[] {
  positionsController.handleTemporaryPartPositions(parts)
  const stored = positionsData.currentPositions.filter(isSelected)
  return stored.map(({ processName, time, manualWorkTime, AMK }) => [processName, time, manualWorkTime, AMK])
}

test('ticks and times last over visits of the tab, and are stored with the dialog', async () => {
  const first = await open()
  expect([find('PosSel0').ariaChecked, find('Time1').disabled]).toEqual(['true', true])
  expect(holder.textContent).toContain('<i>As needed</i>')
  // The click on row 0 unticks 'Seal'; the other two tick their actions.
  for (const row of [0, 1, 2]) find(`PosSel${row}`).click()
  find('Time1').value = '15'
  expect(first.submitRcData()).toEqual([])

  const second = await open()
  expect([find('PosSel0').ariaChecked, find('PosSel2').ariaChecked, find('Time1').value]).toEqual([
    'false',
    'true',
    '15',
  ])
  expect(second.submitRcData()).toEqual([])
  // `manualWorkTime` is 1 for the typed time and 0 for the one that came with the action.
  expect(committed()).toEqual([
    ['Rust', 1.5, 1, 'DR'],
    ['removed', 1, 0, 'KA'],
  ])
})

test('an action that a search hides stays chosen', async () => {
  const panel = await open()
  find('PosSel1').click()
  // Setting `value` fires no event, so the panel can't learn of the 5 from the field's own events.
  find('Time1').value = '5'
  const search = holder.querySelector<HTMLInputElement>('.zidAdSearchInput')!
  search.value = 'nothing'
  search.dispatchEvent(new Event('input', { bubbles: true }))
  await expect.poll(() => find('PosSel0')).toBeNull()
  // The rows are gone from the page by now, so the choice can't be read from them alone.
  expect(panel.submitRcData()).toEqual([])
  expect(committed()).toEqual([
    ['Seal', 0.4, 0, 'NA'],
    ['Rust', 0.5, 1, 'DR'],
  ])
})

test.each(['', '0', 'abc', '-3'])('the time "%s" is refused, and nothing is changed', async (text) => {
  const panel = await open()
  find('PosSel0').click()
  find('PosSel1').click()
  find('Time1').value = text
  expect(panel.submitRcData()).toEqual([expect.stringMatching(/^Time: ./)])
  expect(find('Time1').classList).toContain('zidAdInputInvalid')
  // The submit takes all or nothing: 'Seal' was unticked and 'Rust' ticked, yet one refused time
  // keeps both changes and the rate from being written.
  expect(Object.keys(parts[1234]!.goodwill!)).toEqual(['Seal'])
  expect(activityRelatedData.ManufacturerLacquerFactor).toEqual({ materialMode: 0 })
})

test('the rate of the ruleset goes into the cost rates, once', async () => {
  const panel = await open()
  // The value counts the rules from one, so "2" picks the key 'b' and its 1.82.
  find('Ruleset').value = '2'
  panel.submitRcData()
  expect(activityRelatedData.ManufacturerLacquerFactor).toMatchObject({
    calculationType: 0,
    materialMode: 4,
    materialOpelManufStxPrice: { mode: 2, value: 1.82 },
  })
  ;(await open()).submitRcData()
  expect(find('Ruleset').querySelector(':checked')?.textContent).toContain('1,820')
  // The second submit finds the same rate in place and must not announce a change again.
  expect(told.activityRelatedDataModified).toHaveBeenCalledOnce()
})

test('with the last action the material costs again what it did before, if nobody has changed that since', async () => {
  const flat = { calculationType: 0, materialMode: 2, materialFlatRateAbsolute: 70 }
  const rates = () => activityRelatedData.ManufacturerLacquerFactor
  // In the first round nobody touches the rate, so mode 2 returns. In the second the mode was set
  // to 1 meanwhile, and that wins over the remembered one.
  for (const [changed, mode] of [
    [{}, 2],
    [{ materialMode: 1 }, 1],
  ] as const) {
    // A copy, so that `flat` keeps the values to compare with.
    activityRelatedData.ManufacturerLacquerFactor = { ...flat }
    ;(await open()).submitRcData()
    Object.assign(rates()!, changed)
    // While an action is still stored, settling must change nothing.
    settleGoodwillRate()
    expect(rates()!.materialMode).toBe(changed.materialMode ?? 4)
    const stored = positionsData.currentPositions.filter(isSelected)
    for (const { internalId } of stored) positionsController.removePosition(internalId, true)
    settleGoodwillRate()
    expect(rates()).toMatchObject({ ...flat, materialMode: mode, beforeGoodwill: null })
    // `beforeEach` does not run between the rounds, so the position and the working copies are
    // renewed here.
    loadPositions(graphical(1234, 'I', { type: inputTypes.OPEL_GOODWILL, processName: 'Seal', time: 0.4 }))
    parts = {}
  }
})

test('a read-only calculation is only shown', async () => {
  configurationData.readOnly = true
  const panel = await open()
  expect([find('PosSel0').disabled, find('Ruleset').disabled, panel.submitRcData()]).toEqual([true, true, []])
  expect(told.activityRelatedDataModified).not.toHaveBeenCalled()
})

test('after a failure nothing is submitted, and the actions can be asked for again', async () => {
  // The queue gives the failure first and the actions on the second request. `open` is not used,
  // as it would answer properly at once.
  const answers = [outOfOrder(), info]
  answeringPage(() => answers.shift())
  const panel = show()
  await expect.poll(() => holder.querySelector('button')?.textContent).toBe('Try again')
  // 'Seal' is still stored, but with no rows drawn there is nothing ticked to submit.
  expect(panel.submitRcData()).toEqual(['Please tick at least one action.'])
  holder.querySelector('button')!.click()
  await expect.poll(() => find('PosSel0')?.disabled).toBe(false)
})
