/** The dents by size class and their time, with which both the press and the pre-press tab begin. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { errorText, missingValue, report } from '../../../util/inputHelper/problems.ts'
import { locationLabel, readCounts, submitHours, workTimeLabel } from '../hailPosDetails/entries.ts'
import { createWarning, isChecked } from '../hailPosDetails/inputs.ts'
import { AUSTRIA_SIZES, getDentsSizeWithHigherValue, sumOfCounts } from './pressFormula.ts'

/** Begins the ids of a tab's fields. */
export type Prefix = 'press' | 'prePress'

const dentsLabel = 'zozavarudu.lbl.numDents'
/**
 * Keyed by size class, so a class added to AUSTRIA_SIZES needs its text here too.
 */
const ranges = { 20: 'zozavarudu.lbl.range020', 30: 'zozavarudu.lbl.range2130', 45: 'zozavarudu.lbl.range3145' }

export const countNames = AUSTRIA_SIZES.map((size) => `numDents${size}` as const)

/**
 * Built anew at each call, so the labels are in the language of that moment. The order matters:
 * getDentsSizeWithHigherValue judges the counts by their place, the first as 20 and the last as
 * 45.
 */
const countFields = (prefix: Prefix) =>
  AUSTRIA_SIZES.map((size) => ({
    id: `${prefix}numDents${size}`,
    member: `numDents${size}` as const,
    range: ranges[size],
    label: `*${message(dentsLabel)} (${message(ranges[size])})`,
  }))

/**
 * The hours shown are those of time, which submitDentsData keeps equal to workTime.
 */
export function createDentsInput(position: RepairPosition, prefix: Prefix): Markup {
  const counts = countFields(prefix).map(({ id, member, range }) =>
    inputHelper.createIntegerInput(id, range, { value: position[member], min: 0 }),
  )
  return markup`<fieldset class="zidAdHailSizes"><legend class="zidAdExtSelSubTitle">${message(dentsLabel)}</legend>${counts}</fieldset>${[
    createWarning(`${prefix}DentsWarning`),
    inputHelper.createExtendedTimeInput(`${prefix}workTime`, workTimeLabel, { value: position.time }),
  ]}`
}

export const readDents = (prefix: Prefix): ReturnType<typeof readCounts> => readCounts(countFields(prefix))

/** Only the press tab has their boxes. */
export const readSupplements = (prefix: Prefix) => ({
  hasAluminium: isChecked(`${prefix}hasAluminium`) ? 1 : 0,
  adhesiveMethod: isChecked(`${prefix}adhesiveMethod`),
})

/** Inside a batch validation. Dents are needed, a time is not. */
export function submitDentsData(position: RepairPosition, prefix: Prefix): void {
  // No single count is mandatory, because dents of one size are enough. Whether there are any at
  // all is decided by the sum at the end.
  for (const { id, member, label } of countFields(prefix)) {
    inputHelper.submitIntegerInput(position, id, member, label, { mandatory: false, min: 0 })
  }
  submitHours(position, `${prefix}workTime`, 'workTime', workTimeLabel)
  inputHelper.submitIntSel(position, `${prefix}location`, 'location', locationLabel, { mandatory: false })
  // Has to follow the submits, as it reads what they stored. Counts of 12, none and 3 give a
  // dentsCount of 15 and a dentsSize of 20.
  Object.assign(position, readSupplements(prefix), {
    time: position.workTime,
    dentsCount: sumOfCounts(countNames.map((name) => position[name])),
    dentsSize: getDentsSizeWithHigherValue(readDents(prefix).counts),
  })
  // Three empty fields and three zeros both add up to 0, and both are an error. It goes under the
  // common label, since no one size is at fault.
  if (position.dentsCount === 0) report(errorText(dentsLabel, missingValue))
}
