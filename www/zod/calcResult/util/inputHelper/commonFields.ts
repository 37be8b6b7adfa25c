import { inputFieldsOf } from '../../../global/inputFields.ts'
import * as numbers from './numbers.ts'
import { settings } from './settings.ts'
import * as texts from './texts.ts'

const formatting = { ...numbers, ...texts }

export const classOf = (name: string): string => settings.cssPrefix + name

/** The fields in the classes and the notation that the host has set. */
export const common = inputFieldsOf({
  classOf,
  tooltipAttribute: 'title',
  notation: settings,
  formatting: () => formatting,
  percentageDecimals: () => settings.percentageDecimalPlaces,
  // A phone's keyboard for numbers may offer only the sign of its own region.
  hasDecimalSign: () => (0.5).toLocaleString().includes(settings.decimalSeparator),
  errors: () => settings.errors,
})
