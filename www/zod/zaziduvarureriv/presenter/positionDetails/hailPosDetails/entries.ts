/** Counts, times and amounts of the Austrian and the Swiss forms. None of them may be negative. */
import { inputElement } from '../../../../global/inputFields/elements.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { errorText, floatProblem, limitProblem, report } from '../../../util/inputHelper/problems.ts'
import { currentRates, showTime } from './inputs.ts'
import type { HailRates } from './wageFormula.ts'

export const locationLabel = 'zozavarudu.lbl.hailDamagePressLocation'
export const workTimeLabel = 'zozavarudu.lbl.workingTime'

export const ratesByVehicle = (): HailRates => currentRates(vehicleDependentData.timeUnitsPerHourInCalculation)

export interface CountField {
  id: string
  label: string
}

/** Null for an empty field. What is no count gives not-a-number; its field is marked, and the first of them says why. */
export function readCounts(fields: readonly CountField[]): { counts: (number | null)[]; error: string | undefined } {
  const errors: string[] = []
  const counts = fields.map(({ id, label }) => {
    const count = inputHelper.getIntegerInput(id)
    const problem = floatProblem(id, 0) ?? limitProblem(count ?? 0, 0, null)
    inputHelper.setInvalid(id, problem !== null)
    if (problem) errors.push(errorText(label, problem))
    return problem ? Number.NaN : count
  })
  return { counts, error: errors[0] }
}

/** As if it had been typed, so that the units and the marks of the two inputs follow. The form is not told. */
export function enterTime(id: string, hours: Maybe<number>): void {
  showTime(id, hours)
  inputElement(`${id}Hours`)?.dispatchEvent(new Event('change'))
}

/** The submitters tell what is unreadable, but take a negative value. */
const notNegative =
  (submit: typeof inputHelper.submitCurrencyInput) =>
  (position: RepairPosition, id: string, member: string, label: string): void => {
    const entered = { value: 0 }
    if (submit(entered, id, 'value', label, { mandatory: false })) return
    const problem = limitProblem(entered.value, 0, null)
    if (problem) report(errorText(label, problem))
    else position[member] = entered.value
  }

export const submitHours = notNegative(inputHelper.submitExtendedTimeInput)
export const submitAmount = notNegative(inputHelper.submitCurrencyInput)
