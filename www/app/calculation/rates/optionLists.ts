/*
 * Turns a named list of choices into options with a code, the stored value and a translated label.
 * A field names its list by ListName; optionsOf looks it up and keeps the order in which the
 * entries are written. Changing a code here changes what records hold and what the screens compare
 * with.
 */
import type { Option } from '../../shell/types.ts'

const percentOrAmount = [
  [0, 'Percentage'],
  [1, 'Amount'],
] as const
/**
 * These codes have to match oneTotal and singleItems in optionFields.ts, which decide what is set
 * aside.
 */
const singleOrTotal = [
  [2, 'Total'],
  [1, 'Single'],
] as const

/** Each code with the end of its message key. The codes steer the screens, and are needed without a connection too. */
const lists = {
  paintMaterial: [
    [0, 'MaterialSeparate'],
    [1, 'MaterialIncluded'],
  ],
  paintSeparateLabour: [
    [0, 'ByTime'],
    [1, 'LumpSum'],
  ],
  timeSystem: [
    [false, 'Hours'],
    [true, 'ManufacturerUnits'],
  ],
  paintMaterialManufacturer: [
    [0, 'ByManufacturer'],
    [1, 'LumpSum'],
  ],
  paintMaterialAZT: [
    [0, 'ByIndex'],
    [1, 'LumpSum'],
  ],
  paintMaterialEurolack: [
    [0, 'ByIndex'],
    [1, 'LumpSum'],
  ],
  paintLumpSumMaterialType: [
    [0, 'ShareOfPaintLabour'],
    [1, 'Amount'],
  ],
  equipmentPrintOption: [
    ['DETAILED', 'equipment.print_separately'],
    ['BLOCK', 'equipment.print_as_block'],
    ['HIDE', 'equipment.no_print'],
  ],
  consumablesType: [
    [1, 'ShareOfParts'],
    [0, 'LumpSum'],
    [2, 'ShareOfLabour'],
  ],
  selNFOSingleTotal: singleOrTotal,
  selDiscountSingleTotal: singleOrTotal,
  appreciationType: percentOrAmount,
  selLacquerNFO: percentOrAmount,
  selPartsNFO: percentOrAmount,
  discountType: percentOrAmount,
  appreciationTypePaintRateInclMaterial: percentOrAmount,
  appreciationTypePaintMaterial: percentOrAmount,
  appreciationTypePaint: percentOrAmount,
  appreciationTypeSpareParts: percentOrAmount,
  appreciationTypeLabour: percentOrAmount,
  valueImrovementType: [
    [0, 'Deducted'],
    [1, 'OnlyStated'],
  ],
} as const

export type ListName = keyof typeof lists
/** `stored` is the code as the record holds it. */
export type ListOption = Option & { stored: string | number | boolean }

/**
 * A label with a dot is used as it is, others go below choices, so Total becomes
 * case.edit.calculations.choices.Total. The code is made a string, so false becomes 'false', while
 * stored keeps the type.
 */
export const optionsOf = (name: ListName, translate: (key: string) => string): ListOption[] =>
  lists[name].map(([stored, label]) => ({
    code: String(stored),
    stored,
    value: translate(`case.edit.calculations.${label.includes('.') ? label : `choices.${label}`}`),
  }))
