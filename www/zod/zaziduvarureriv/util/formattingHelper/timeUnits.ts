/*
 * Converts times between hours, the manufacturer's units and the calculation's units, and writes,
 * reads and checks them as text. The unit sizes and decimals come from vehicleDependentData at
 * each call, with a separate set for lacquer work. _getConversionData settles the stored and the
 * shown unit, and formatTimeUnits and parseTimeUnits convert between the two in opposite
 * directions. Members call each other through the shared formattingHelper, so a function replaced
 * on that object, such as formatFloat, also takes effect here.
 */
import { numberOrNaN, readTypedHours, readTypedNumber } from '../../../../shared/typedNumber.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Maybe } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { formattingHelper, type FormattingHelper, type SaveUnits } from './helper.ts'
import { notation, written } from './numbers.ts'

/**
 * A unit is described by how many of it make an hour, so perHour 1 means hours themselves. With 12
 * per hour, 1.5 hours are 18 units.
 */
interface Units {
  perHour: number
  decimals: number
}

/**
 * An absent lacquer flag counts as false and gives the units of the other work.
 */
function manufacturerUnits(lacquer: Maybe<boolean>): Units & { label: string } {
  const data = vehicleDependentData
  return lacquer
    ? {
        perHour: data.timeUnitsPerHourLacquer,
        decimals: data.timeUnitsDecimalsLacquer,
        label: data.timeUnitsLacquer,
      }
    : { perHour: data.timeUnitsPerHour, decimals: data.timeUnitsDecimals, label: data.timeUnits }
}

/** Hours have the manufacturer's decimals where the manufacturer counts in hours, too. */
const hourDecimals = (manufacturer: Units): number => (manufacturer.perHour === 1 ? manufacturer.decimals : 2)

/**
 * Whatever is neither 'manufacturer' nor 'hours' ends at the calculation's units. A display choice
 * of 'default' must therefore be resolved before the call, as _getConversionData does.
 */
function unitsOf(kind: SaveUnits, lacquer: Maybe<boolean>): Units {
  const data = vehicleDependentData
  const manufacturer = manufacturerUnits(lacquer)
  if (kind === 'manufacturer') return manufacturer
  if (kind === 'hours') return { perHour: 1, decimals: hourDecimals(manufacturer) }
  return lacquer
    ? {
        perHour: data.timeUnitsPerHourInCalculationLacquer,
        decimals: data.timeUnitsDecimalsInCalculationLacquer,
      }
    : { perHour: data.timeUnitsPerHourInCalculation, decimals: data.timeUnitsDecimalsInCalculation }
}

/** Halves go up, as the stored times of the calculation do. */
const roundedRatio = (value: number, multiplier: number, divisor: number, decimals: number): number =>
  Math.round((value * multiplier * 10 ** decimals) / divisor) / 10 ** decimals

export const timeUnits = {
  _getConversionData(lacquer, saveUnits, displayUnits) {
    const { isManualTimeInHours } = vehicleDependentData
    const defaultUnits = isManualTimeInHours ? 'hours' : 'manufacturer'
    const display = unitsOf(!displayUnits || displayUnits === 'default' ? defaultUnits : displayUnits, lacquer)
    const save = unitsOf(saveUnits || 'hours', lacquer)
    // Also true for a manufacturer that counts in hours, so such times get the hours label
    // whichever unit was asked for.
    const showsHours = display.perHour === 1
    // A missing or zero perHour becomes 1, since both numbers serve as divisors, one in formatting
    // and the other in parsing.
    return {
      saveUnitsPerHour: save.perHour || 1,
      displayUnitsPerHour: display.perHour || 1,
      decimals: showsHours && configurationData.isSolvenra() ? 2 : display.decimals,
      saveDecimals: save.decimals,
      label: showsHours
        ? message('zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours')
        : manufacturerUnits(lacquer).label,
      isManualTimeInHours,
    }
  },

  formatTimeUnits(value, lacquer, saveUnits, displayUnits, quoted) {
    if (value === null || value === undefined || Number.isNaN(value)) return written('', quoted)
    const units = formattingHelper._getConversionData(lacquer, saveUnits, displayUnits)
    // Equal units skip the conversion and leave the rounding to formatFloat. Otherwise 1.5 hours
    // shown at 12 units per hour give 1.5 * 12 / 1 = 18.
    const converted =
      units.saveUnitsPerHour === units.displayUnitsPerHour
        ? value
        : formattingHelper.roundFloat((value * units.displayUnitsPerHour) / units.saveUnitsPerHour, units.decimals)
    return formattingHelper.formatFloat(converted, units.decimals, quoted)
  },

  // The reverse of formatTimeUnits: the text is in display units, the result in save units. Blank
  // text gives null, and unreadable text gives NaN, which passes through the arithmetic unchanged.
  parseTimeUnits(text, lacquer, saveUnits, displayUnits) {
    const units = formattingHelper._getConversionData(lacquer, saveUnits, displayUnits)
    const read = units.displayUnitsPerHour === 1 ? readTypedHours : readTypedNumber
    const typed = numberOrNaN(read(text ?? '', notation(), { decimals: units.decimals }))
    if (typed === null || units.saveUnitsPerHour === units.displayUnitsPerHour) return typed
    // With 12 units per hour and two saved decimals, a typed 7 becomes round(7 * 1 * 100 / 12) /
    // 100 = 0.58 hours. The sign is taken off first because Math.round moves negative halves
    // towards zero.
    const { saveUnitsPerHour, displayUnitsPerHour, saveDecimals } = units
    // Halves go away from zero.
    return Math.sign(typed) * roundedRatio(Math.abs(typed), saveUnitsPerHour, displayUnitsPerHour, saveDecimals)
  },

  formatTime: (hours, lacquer, quoted) => formattingHelper.formatTimeUnits(hours, lacquer, 'hours', 'default', quoted),

  formatCalculationTime: (hours, lacquer, quoted) =>
    formattingHelper.formatTimeUnits(hours, lacquer, 'hours', 'calculation', quoted),

  getDefaultTimeUnitsLabel: (lacquer) => formattingHelper._getConversionData(lacquer, 'hours', 'default').label,

  getCalculationTimeUnitsLabel: (lacquer) => formattingHelper._getConversionData(lacquer, 'hours', 'calculation').label,

  // Text is read in the user's notation, while a number is taken as it is. Both count as
  // manufacturer units, even where times are entered in hours.
  convertTimeToHours(value, lacquer) {
    const units = typeof value === 'string' ? formattingHelper.parseFloat(value) : value
    if (units === null || units === undefined) return null
    const manufacturer = manufacturerUnits(lacquer)
    return roundedRatio(units, 1, manufacturer.perHour || 1, hourDecimals(manufacturer))
  },

  // Not rounded, and text must have a decimal point, since Number.parseFloat stops at a comma.
  // Null gives NaN.
  convertTimeToUnits: (value, lacquer) => Number.parseFloat(String(value)) * (manufacturerUnits(lacquer).perHour || 1),

  // Either side of the colon may be left out, so 1:30, :45 and 2: all match, as does a decimal
  // number. The outer brackets keep the alternatives together when the pattern is put into a
  // longer one.
  getTimeHoursPattern: (lacquer) =>
    `(([0-9]{1,2})?:([0-9]{1,2})?|${formattingHelper.getFloatPattern(hourDecimals(manufacturerUnits(lacquer)))})`,

  getTimePattern: () => formattingHelper.getFloatPattern(vehicleDependentData.timeUnitsDecimals),

  getTimeLacquerPattern: () => formattingHelper.getFloatPattern(vehicleDependentData.timeUnitsDecimalsLacquer),

  // Allows the decimals of the unit that is shown by default, which depends on
  // isManualTimeInHours.
  isValidTime: (text, mandatory, lacquer) =>
    formattingHelper.isValidFloat(
      text,
      formattingHelper._getConversionData(lacquer, 'hours', 'default').decimals,
      mandatory,
    ),

  // Converts nothing: the value must already be in the unit that is shown.
  formatTimeUnitsWithZavInstance(value) {
    if (value === null || value === undefined || Number.isNaN(value)) return ''
    return zavInstance.formatNumber(value, null, { decimalPlaces: vehicleDependentData.isManualTimeInHours ? 2 : 0 })
  },
} satisfies Partial<FormattingHelper>
