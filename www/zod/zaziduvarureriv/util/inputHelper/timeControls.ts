import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { timeInput, type Control, type TimeInput } from './controls.ts'

/** The wrapper keeps the calculator's button of one input apart from those of its neighbour. */
export const wrappedTimeInput = (input: TimeInput): Markup =>
  markup`<span class="zidAdExtSelInputTimeFields">${timeInput(input)}</span>`

/**
 * One time, typed in hours or in the manufacturer's units: each input follows the other. The hours input holds the value; where the
 * units are hours there is no other.
 */
export interface TimePair extends Control {
  lacquer?: Maybe<boolean>
  /** Hours. */
  value?: Maybe<number>
  isInTable?: Maybe<boolean>
  /** What the time is counted for, such as "dent". */
  addUnit?: Maybe<string>
}

export const hoursLabel = (): string => message('zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours')

/** Name, number per hour and decimals of the manufacturer's units. */
export function manufacturerUnits(lacquer: Maybe<boolean>): { name: string; perHour: number; decimals: number } {
  const data = vehicleDependentData
  return lacquer
    ? { name: data.timeUnitsLacquer, perHour: data.timeUnitsPerHourLacquer, decimals: data.timeUnitsDecimalsLacquer }
    : { name: data.timeUnits, perHour: data.timeUnitsPerHour, decimals: data.timeUnitsDecimals }
}

/** The inputs of a pair, and the unit for the label of their row. */
export function timePair(pair: TimePair): { control: Markup; unit: string | null; inputId: string } {
  const { id, lacquer, isInTable, addUnit } = pair
  const field = (displayUnits: 'hours' | 'manufacturer') =>
    wrappedTimeInput({ ...pair, id: displayUnits === 'hours' ? `${id}Hours` : `${id}Units`, displayUnits })
  const units = manufacturerUnits(lacquer)
  if (units.perHour === 1) {
    const unit = addUnit ? `${hoursLabel()}/${addUnit}` : hoursLabel()
    return { control: field('hours'), unit, inputId: `${id}Hours` }
  }
  const hoursFirst = vehicleDependentData.isManualTimeInHours
  const [first, second] = hoursFirst ? [hoursLabel(), units.name] : [units.name, hoursLabel()]
  const [firstField, secondField] = hoursFirst
    ? [field('hours'), field('manufacturer')]
    : [field('manufacturer'), field('hours')]
  const withUnit = (input: Markup, unit: string) =>
    markup`<span class="zidAdTimeWithUnit">${input} <span class="zidAdExtSelInputLabel">${unit}</span></span>`
  return {
    control: isInTable
      ? markup`${firstField}${secondField}`
      : markup`<span class="zidAdTimePair">${withUnit(firstField, `${first}\u00a0/`)}${withUnit(secondField, second)}</span>`,
    unit: null,
    inputId: hoursFirst ? `${id}Hours` : `${id}Units`,
  }
}
