/** The press tab at work: the time from the dents, the amount from the time, and the submit. */
import { message } from '../../../../global/zavInstance.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { hoursLabel } from '../../../util/inputHelper/timeControls.ts'
import {
  enterTime,
  locationLabel,
  ratesByVehicle,
  readCounts,
  submitAmount,
  submitHours,
  workTimeLabel,
} from '../hailPosDetails/entries.ts'
import { isChecked, showWarning } from '../hailPosDetails/inputs.ts'
import { labels, warningId, type Form } from './forms.ts'
import type { HailDetailPanelCH } from './panel.ts'
import { supplementHours, swissWork, tableTimeOf } from './pressFormula.ts'

/** What the fields hold; not-a-number for what can't be read. The position gets it only with the submit. */
function readForm({ method, counts: fields, boxes }: Form): { entries: Partial<RepairPosition>; error?: string } {
  const { counts, error } = readCounts(fields)
  // The ids of the fields are also the names of the position's members, so a count field
  // dentsCount with 30 becomes dentsCount: 30. Later code can therefore treat the entries like a
  // position.
  const entries = {
    method,
    ...Object.fromEntries(fields.map(({ id }, index) => [id, counts[index]])),
    ...Object.fromEntries(boxes.map(({ id }) => [id, isChecked(id)])),
    dentsSize: inputHelper.getIntSel('dentsSize'),
    setupTime: inputHelper.getIntSel('setupTime'),
    worktime: inputHelper.getExtendedTimeInput('worktime'),
    blockWageFlatPrice: inputHelper.getCurrencyInput('blockWageFlatPrice'),
  }
  return { entries, error }
}

/**
 * A count of 0, an empty one and not-a-number all count as no dents.
 */
const hasDents = ({ counts }: Form, entries: Partial<RepairPosition>): boolean => counts.some(({ id }) => entries[id])

/** A time or a flat price will do in their place. */
const isMandatoryDents = (form: Form, entries: Partial<RepairPosition>): boolean =>
  !hasDents(form, entries) && !entries.worktime && !entries.blockWageFlatPrice

/** These change what the table gives, and so replace a typed time. Supplements come on top of it, and leave it alone. */
export const changesTime = ({ counts }: Form, fieldId: string): boolean =>
  ['dentsSize', 'containMicroDents'].includes(fieldId) || counts.some(({ id }) => id === fieldId)

export function recalculatePressTime(form: Form): void {
  const { entries, error } = readForm(form)
  // A count that can't be read, or a negative size, leaves the time field as it is.
  if (error || (form.hasSize && entries.dentsSize! < 0)) return
  enterTime('worktime', tableTimeOf(entries, configurationData.hailDamageWorkTimes))
}

/** Shown whether the box is ticked or not. */
function recalculateCheckHours({ boxes }: Form, worktime: number): void {
  for (const { id, percent } of boxes) {
    // A box without a percentage has no hours to show.
    if (percent === undefined) continue
    // 2 hours at 15 percent show 0.3 hours.
    const hours = formattingHelper.formatTimeUnits(supplementHours(worktime, percent), false, 'hours', 'hours')
    document.getElementById(`${id}info`)?.replaceChildren(worktime > 0 ? ` +${hours} ${hoursLabel()}` : '')
  }
}

/**
 * Marks the fields, sets the warning and shows the amount, in this order. The position itself
 * isn't changed: showPress gets a new object with the entries laid over the stored values.
 */
export function recalculatePressWage(form: Form, panel: HailDetailPanelCH): void {
  const { entries, error } = readForm(form)
  const { worktime, blockWageFlatPrice, dentsSize } = entries
  for (const { id } of form.counts) inputHelper.setMandatory(id, isMandatoryDents(form, entries))
  // Negated on purpose: not-a-number fails every comparison, so an unreadable price is invalid
  // like a negative one. An empty field counts as 0 and passes.
  inputHelper.setInvalid('blockWageFlatPrice', !((blockWageFlatPrice ?? 0) >= 0))
  recalculateCheckHours(form, worktime ?? 0)

  // Tells of a missing table time only when there are dents, the size isn't -1, and neither a time
  // nor a flat price is given. A time that can't be read is not null, so it doesn't count as
  // missing.
  const lacksTime = hasDents(form, entries) && dentsSize !== -1 && worktime === null && blockWageFlatPrice === null
  showWarning(warningId, error ?? (lacksTime ? message('zozavarudu.lbl.hailDamageNoTableTime') : null))
  const position = { ...toRecord(panel.posPress), ...entries }
  // Unreadable counts show no amount, even if a time or a flat price would give one.
  if (error) return panel.showPress(position, null)

  // If SparePartFactor is null the spread adds nothing, and swissWork then takes 5 percent for
  // small parts.
  const data = { ...activityRelatedData.SparePartFactor, dentDataSwitzerland: configurationData.dentDataSwitzerland }
  const work = swissWork(entries, data, ratesByVehicle())
  // A time above 0 that still gives no work means that no wage could be found for it. With a time
  // of 0 there is nothing to tell.
  const lacksWage = !work && blockWageFlatPrice === null && worktime! > 0
  panel.showPress(position, work?.amount, lacksWage ? 'zozavarudu.lbl.hailDamageNoWage' : undefined)
}

/**
 * The submit sets those to null that the form lacks: after a change from two counts to a single
 * one, dentNumberLess and dentNumberMore don't stay behind.
 */
const countMembers = ['dentNumberLess', 'dentNumberMore', 'dentsCount']
const boxMembers = ['alloyLM', 'adhesiveTechnologyScale', 'containMicroDents', 'additionLM', 'finishing']

function submitManualWorktime(position: RepairPosition): void {
  const tableTime = tableTimeOf(position, configurationData.hailDamageWorkTimes)
  // Without a time or a count there is nothing to compare, and the mark stays as it was. With 1.5
  // in the table, 1.5 hours give 0 and 2 hours give 1.
  if (position.worktime && position.dentsCount) position.manualWorkTime = position.worktime === tableTime ? 0 : 1
}

/** Inside a batch validation. What only another method has is cleared. */
export function submitPressSwitzerland(form: Form, position: RepairPosition): void {
  const { counts, hasSize } = form
  // Settled once for all counts: dents in one of two fields are enough, and neither is then
  // mandatory.
  const isMandatory = isMandatoryDents(form, readForm(form).entries)
  inputHelper.submitIntSel(position, 'location', 'location', locationLabel, { mandatory: false })
  for (const member of countMembers) if (!counts.some(({ id }) => id === member)) position[member] = null
  for (const { id, label } of counts) {
    inputHelper.submitIntegerInput(position, id, id, label, {
      mandatory: isMandatory,
      min: isMandatory && !hasSize ? 1 : 0,
    })
  }
  if (hasSize) inputHelper.submitIntSel(position, 'dentsSize', 'dentsSize', labels.dentsSize, { mandatory: true })
  inputHelper.submitIntSel(position, 'setupTime', 'setupTime', labels.setupTime, { mandatory: false })
  // A box that the form lacks becomes false without a look at the page, where it has no element.
  for (const member of boxMembers) position[member] = form.boxes.some(({ id }) => id === member && isChecked(id))
  // Has to follow the loop, which sets additionLM.
  position.isAdditionLM = position.additionLM
  submitHours(position, 'worktime', 'worktime', workTimeLabel)
  submitAmount(position, 'blockWageFlatPrice', 'blockWageFlatPrice', labels.flatPrice)
  // Comes last, as it reads the method, count, size and hours from the position and not from the
  // fields.
  if (hasSize) submitManualWorktime(position)
}
