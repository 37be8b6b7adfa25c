/** The press tab, and how it and the pre-press tab keep each other in step. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { enterTime, locationLabel, ratesByVehicle } from '../hailPosDetails/entries.ts'
import { copyInputs, onEdit, showWarning } from '../hailPosDetails/inputs.ts'
import { round } from '../hailPosDetails/wageFormula.ts'
import { countNames, createDentsInput, readDents, readSupplements, type Prefix } from './dentsInput.ts'
import type { HailDetailPanelAT } from './panel.ts'
import { recalculatePrepressWage, showNoPrepress } from './prePress.ts'
import { austrianWork, getDentsSizeWithHigherValue, prePressShare, pressTimeOf, sumOfCounts } from './pressFormula.ts'

/**
 * Keyed by the prefix of the field ids. The variant is the name that the panel and the comparison
 * use, and it is written differently for pre-pressing. Hours divided by the share of one tab and
 * multiplied by that of the other are the hours of the other tab.
 */
const tabs = {
  press: { variant: 'press', share: 1, other: 'prePress' },
  prePress: { variant: 'prepress', share: prePressShare, other: 'press' },
} as const

export const createPressTab = (position: RepairPosition): Markup =>
  markup`${[
    createDentsInput(position, 'press'),
    inputHelper.createLocationSelection('presslocation', locationLabel, { value: position.location }),
    inputHelper.createCheckbox('presshasAluminium', 'zozavarudu.lbl.aluminiumPart', {
      checked: Number(position.hasAluminium),
    }),
    inputHelper.createCheckbox('pressadhesiveMethod', 'zozavarudu.lbl.adhesiveMethod', {
      checked: Number(position.adhesiveMethod),
    }),
  ]}`

/**
 * False when nothing is entered and when a count can't be read, as the size class is 0 in both
 * cases. A 0 entered for the largest size gives class 45, and so true.
 */
const hasDents = (prefix: Prefix): boolean => getDentsSizeWithHigherValue(readDents(prefix).counts) !== 0

/**
 * Replaces the hours in the field, typed ones too. Where the table gives 1.5 hours for pressing,
 * the pre-press tab gets 0.75. Without a table time the field is emptied.
 */
function recalculateWorkTime(prefix: Prefix): void {
  const time = pressTimeOf(readDents(prefix).counts, configurationData.hailDamageWorkTimes)
  enterTime(`${prefix}workTime`, time === null ? null : round(time * tabs[prefix].share, 2))
}

/** The hours that are priced. Where the dents stand in the way of an amount, the tab says so. */
function readWorkTime(prefix: Prefix): number | null {
  const { counts, error } = readDents(prefix)
  const time = inputHelper.getExtendedTimeInput(`${prefix}workTime`)
  // Missing hours are worth a warning only beside dents, so an empty tab stays quiet.
  const lacksTime = time === null && sumOfCounts(counts) > 0
  // An error in the counts comes before the missing hours. Null takes away a warning shown
  // earlier.
  showWarning(`${prefix}DentsWarning`, error ?? (lacksTime ? message('zozavarudu.lbl.hailDamageNoWorkTime') : null))
  // Hours of 0 or less are treated like none, and hours without dents aren't priced either.
  return hasDents(prefix) && time !== null && time > 0 ? time : null
}

/** Gives the hours that were priced. */
export function recalculatePressWage(panel: HailDetailPanelAT, prefix: Prefix): number | null {
  const time = readWorkTime(prefix)
  const data = { ...activityRelatedData.CalculationFactor, xlkoConstants: vehicleDependentData.xlkoConstants }
  const entries = { time, ...readSupplements(prefix) }
  // For the press tab this is the amount shown. For the pre-press tab it only tells whether the
  // hours have a price at all, as the server gives the amount.
  const work = austrianWork(entries, data, ratesByVehicle())
  const warning = time !== null && !work ? 'zozavarudu.lbl.hailDamageNoWage' : undefined
  // The entries are laid over a new object, so posPress itself stays unchanged until the tab is
  // submitted.
  if (prefix === 'press') panel.showPress({ ...toRecord(panel.posPress), ...entries }, work?.amount, warning)
  else if (work) recalculatePrepressWage(panel)
  else showNoPrepress(panel, warning)
  return time
}

/** The other tab is told nothing, so nothing is copied back. */
function recalculateAndCopy(panel: HailDetailPanelAT, prefix: Prefix): void {
  const time = recalculatePressWage(panel, prefix)
  // Without hours to price, the other tab keeps what it has and isn't overwritten with an empty or
  // unreadable entry.
  if (time === null) return
  const { other, share } = tabs[prefix]
  copyInputs(countNames, prefix, other)
  // Two hours of pressing become one of pre-pressing, and half an hour of pre-pressing becomes one
  // of pressing. The hours must be entered before the next call, which reads them from the field.
  enterTime(`${other}workTime`, round((time / share) * tabs[other].share, 2))
  recalculatePressWage(panel, other)
}

export function addDentsInputHandlers(panel: HailDetailPanelAT): void {
  const prefixes = ['press', 'prePress'] as const
  for (const prefix of prefixes) {
    inputHelper.addExtendedTimeInputEvents(`${prefix}workTime`, false)
    onEdit(panel.bodyOf(tabs[prefix].variant), (id) => {
      // A count brings new hours from the table, then goes to the other tab with them. Typed hours
      // are kept and copied as they are. Other fields of the press tab, such as the location or
      // the boxes, price that tab alone.
      const isCount = id.startsWith(`${prefix}numDents`)
      if (isCount) recalculateWorkTime(prefix)
      if (isCount || id.startsWith(`${prefix}workTime`)) recalculateAndCopy(panel, prefix)
      else if (prefix === 'press') recalculatePressWage(panel, prefix)
    })
    // Both variants start without an amount, until the dents found below are priced.
    panel.comparison.showAmounts(tabs[prefix].variant, null)
  }
  // The press tab is asked first. The hours it was drawn with are kept, since recalculateWorkTime
  // isn't called here.
  const stored = prefixes.find(hasDents)
  if (stored) recalculateAndCopy(panel, stored)
}
