/*
 * Draws, recalculates and stores the BVAT form, both for pressing and for pressing before the
 * paint; the tab tells which of the two it is and which prefix its inputs carry. Drawing first
 * fills gaps in the tab's position, because the dropdowns and the default time read from it. A
 * recalculation reads the inputs back into the position, prices a corrected copy of it with the
 * BVAT formula and hands time and amount to the results. Storing reads the inputs once more and
 * works out the default time from what it has just stored.
 */
import { textOf } from '../../../../global/inputFields/elements.ts'
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import {
  createAmountDisplay,
  createHint,
  createTimeDisplay,
  currentRates,
  isChecked,
  showText,
  showTime,
} from '../hailPosDetails/inputs.ts'
import { bvatDefaultTime, bvatWork, takesBvatSetup, type BvatData } from './bvatFormula.ts'
import {
  createDentsCount,
  createDentSizeSelection,
  readDentsCount,
  submitDentsCount,
  warnOfDents,
} from './dentsCount.ts'
import { createLacquerInputs, createPrePressTimes } from './lacquerBlock.ts'
import { createMeasuresInput } from './measures.ts'
import { createPayerHint } from './otherRepairs.ts'
import type { HailDetailPanelDE } from './panel.ts'
import { updateResults } from './results.ts'
import {
  createTimeOrPrice,
  mirroredWorkFields,
  readTimeOrPrice,
  submitTimeOrPrice,
  updateDisplay,
  workFields,
} from './timeOrPrice.ts'
import type { DentsTab, MethodForm } from './types.ts'

/**
 * A stored size outside this list is added to the dropdown in its place by
 * `createDentSizeSelection`; 25 would appear between 20 and 30.
 */
const sizes = [10, 20, 30, 40, 50, 60, 70, 80]

/**
 * Input name, member of the position and label. Drawing and reading both go through this list, and
 * input and member may differ, as `AdhesiveTechnology` and `adhesiveMethod` do. Finishing is kept
 * out of it, since only the press tab draws that box.
 */
const supplements = [
  ['IsAdditionLM', 'isAdditionLM', 'zozavarudu.lbl.hailDamagePressAdditionLM'],
  ['AdhesiveTechnology', 'adhesiveMethod', 'zozavarudu.lbl.hailDamagePressAdhesiveTechnologyBVAT'],
  ['OutOfReach', 'isOutOfReach', 'zozavarudu.lbl.hailDamagePressOutOfReach'],
  ['IsSetupTime', 'isSetupTime', 'zozavarudu.lbl.hailDamagePressSetupTime'],
] as const

/**
 * A function, so that the tables are looked up at each calculation and not once when the module
 * loads.
 */
const data = (): BvatData => ({
  hailDamageWorkTimes: configurationData.hailDamageWorkTimes,
  xlkoConstants: vehicleDependentData.xlkoConstants,
})

const fieldsOf = (tab: DentsTab) =>
  workFields(tab, 'zozavarudu.lbl.hailDamagePressWorkTimeBVAT', 'zozavarudu.lbl.hailDamagePressAllowanceBVAT')

/**
 * S and W are also the keys by which the work times are found, and they pick the dent limits in
 * `warningFor`, so they can't be changed here alone.
 */
function createPositionSelection({ prefix, work }: DentsTab): Markup {
  const entries: DropdownEntry[] = [
    ['S', message('zozavarudu.lbl.hailDamagePressLocationVertical')],
    ['W', message('zozavarudu.lbl.hailDamagePressLocationHorizontal')],
  ]
  const label = 'zozavarudu.lbl.hailDamagePressPartLocation'
  return inputHelper.createDropdownInput(`${prefix}PartPosition`, label, {
    entries,
    value: work.partPosition,
    mandatory: true,
  })
}

/** The other part that pays for the set-up time. */
const setupPayerFor = ({ earlierRepairs }: HailDetailPanelDE) =>
  earlierRepairs.find((repair) => takesBvatSetup(repair, data(), currentRates()))

function createBVATDetails(tab: DentsTab): Markup {
  const { panel, prefix, prePress, work } = tab
  // The panel's choice replaces even a stored value. The defaults below only fill null or
  // undefined, so a stored `finishing` of false stays false.
  work.isSetupTime = panel.choice.bvatWithSetup
  work.partPosition ??= 'W'
  work.dentsSize ??= 20
  work.finishing ??= true
  const checkbox = (name: string, member: string, label: string) =>
    inputHelper.createCheckbox(prefix + name, label, { checked: Boolean(work[member]) })
  return markup`${[
    prePress && createMeasuresInput(panel, 'prePress'),
    createDentsCount(tab, work.dentsCount),
    createPositionSelection(tab),
    createDentSizeSelection(tab, sizes),
    supplements.map(([name, member, label]) => checkbox(name, member, label)),
    // The set-up time is the last of them.
    createPayerHint(`${prefix}IsSetupTime`, setupPayerFor(panel)),
    !prePress && [
      checkbox('Finishing', 'finishing', 'zozavarudu.lbl.hailDamagePressFinishPerPart'),
      createHint('pressFinishingHint', 'zozavarudu.lbl.hailDamageBVATFinishHint'),
    ],
    createTimeOrPrice(fieldsOf(tab), work, bvatDefaultTime(work, data())),
    createTimeDisplay(`${prefix}PressTime`, 'zozavarudu.lbl.hailDamagePressWorkTimeDef'),
    createAmountDisplay(`${prefix}PressWageTotal`, 'zozavarudu.lbl.hailDamagePressWorkWageDef'),
    createHint(`${prefix}PressWageInfo`, 'zozavarudu.lbl.hailDamagePressWorkWageDefBVATHint'),
    prePress
      ? [createLacquerInputs(tab), createPrePressTimes(tab, 'zozavarudu.lbl.hailDamagePrePressWorkTime')]
      : createTimeDisplay('pressPressTimeTotal', 'zozavarudu.lbl.hailDamagePressWorkTimeTotal'),
  ]}`
}

/** The fields that can't hold anything wrong. */
function readChoices({ prefix, work }: DentsTab): void {
  work.partPosition = textOf(`${prefix}PartPosition`)
  work.dentsSize = inputHelper.getIntSel(`${prefix}DentsSize`)
  for (const [name, member] of supplements) work[member] = isChecked(prefix + name)
  // The pre-press tab has no such box, but the formula ignores finishing there, so the value read
  // has no effect on its time or amount.
  work.finishing = isChecked(`${prefix}Finishing`)
}

/** More dents than the method covers are priced all the same. */
function warningFor({ partPosition, dentsSize, dentsCount }: RepairPosition, time: number | null): string | null {
  if (time === null) return message('zozavarudu.lbl.hailDamageNoTableTime')
  const limits = partPosition === 'S' ? configurationData.maxDentsBvatS : configurationData.maxDentsBvatW
  // No table of limits, or no entry for this size, means no limit. The `?.` is needed because
  // `typeof null` is 'object' too.
  const limit = typeof limits === 'object' ? limits?.[dentsSize!] : undefined
  // The limit itself is still covered: with a limit of 50, 50 dents give no warning and 51 do.
  const isExceeded = limit !== undefined && dentsCount! > limit
  return isExceeded ? formattingHelper.formatMessage('vehicleRepair.lbl.dentsCountExceeded', [limit]) : null
}

function recalculateBVAT(tab: DentsTab): void {
  const { prefix, prePress, work } = tab
  readChoices(tab)
  const count = readDentsCount(tab)
  // A wrong entry is not-a-number and leaves the last good count in the position, while an emptied
  // field stores null.
  if (!Number.isNaN(count)) work.dentsCount = count
  // The German Commission looks for the count there, should the user change to it.
  if (prePress && count) work.dents20Count = count
  const isReadable = readTimeOrPrice(fieldsOf(tab), work)

  // Set-up is paid for once. If an earlier repair has it in its amount, this one is priced without
  // it, though the tick stays in the position.
  const isSetupTime = work.isSetupTime && !setupPayerFor(tab.panel)
  // In this copy a wrong count or 0 becomes null, so it gets no table time even while the position
  // still holds the last good count.
  const entered = { ...toRecord(work), dentsCount: count || null, isSetupTime }
  const defaultTime = bvatDefaultTime(entered, data())
  // Has to follow `readDentsCount`, which clears this text. Without a usable count nothing is
  // written here, so the message about a wrong entry survives.
  if (count) warnOfDents(tab, warningFor(entered, defaultTime))
  // If time or price can't be read, the empty object makes time and amount null, and the results
  // get null in place of an outdated sum.
  const { totalTime = null, totalWage, amount = null } = isReadable ? bvatWork(entered, data(), currentRates()) : {}
  showTime(`${prefix}PressTime`, defaultTime)
  showTime(`${prefix}PressTimeTotal`, totalTime)
  showText(`${prefix}PressWageTotal`, formattingHelper.formatCurrency(totalWage))
  updateResults(tab, totalTime, amount)
  updateDisplay(tab)
}

function submitBVAT(tab: DentsTab): void {
  const { work } = tab
  // No upper limit is passed, in line with the form, which only warns of too many dents.
  submitDentsCount(tab)
  readChoices(tab)
  submitTimeOrPrice(fieldsOf(tab), work)
  // Computed from the count, size and position stored above, so it must come after them. It is the
  // table's time even where the user has entered another.
  work.prePressTime = bvatDefaultTime(work, data())
  work.hasAluminium = 0
}

export const bvat: MethodForm = {
  titles: () => ({
    press: message('zozavarudu.lbl.hailDamageCostComparePressBVAT'),
    prepress: message('zozavarudu.lbl.hailDamageCostComparePrePressBVAT'),
    prepressTab: message('zozavarudu.lbl.hailDamageCostComparePrePress'),
  }),
  mirrored: ['DentsCount', 'PartPosition', 'DentsSize', ...supplements.map(([name]) => name), ...mirroredWorkFields],
  createDetails: createBVATDetails,
  recalculate: recalculateBVAT,
  submit: submitBVAT,
}
