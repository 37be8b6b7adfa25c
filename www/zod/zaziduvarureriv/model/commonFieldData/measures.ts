/*
 * Decides from a part's unit, the repair code and the vehicle type which measures can be entered
 * for a position and in which units, and stores what is entered. `getMeasureData` is the one
 * source of these decisions: rendering, units, decimals, the list of common sizes and submitting
 * all ask it again, so a field that isn't offered isn't stored either. Stored measures go to the
 * position itself and, where the part is shared, to its other positions. The choice of common
 * sizes stores nothing itself; it only fills the inputs for length and width, and follows them in
 * turn.
 */
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { vehicleTypes, type VehicleType } from '../../enum/vehicleTypes.ts'
import type { DropdownEntry, FieldCatalogue, FieldContext, FieldDescriptor, MeasureData } from '../fields.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../records.ts'
import { hasPart, inputOf, numberIn, typeInto } from './form.ts'

type VehicleTypes = readonly VehicleType[]

const caravans: VehicleTypes = [vehicleTypes.CARAVAN, vehicleTypes.MOTORCARAVAN]
const measuredInMillimetres: VehicleTypes = [...caravans, vehicleTypes.TRANSPORTER]
const timedByPiece: VehicleTypes = [vehicleTypes.OMNIBUS, vehicleTypes.FLATBED, vehicleTypes.TIPPER]
/** Parts are priced by their measures. */
const pricedByMeasures: VehicleTypes = [
  vehicleTypes.OMNIBUS,
  vehicleTypes.BOAT,
  vehicleTypes.TRAILER,
  vehicleTypes.BUCKETLOADER,
  vehicleTypes.HOOKLIFTTRUCK,
  vehicleTypes.REFRIGERATEDVANBODY,
  vehicleTypes.SILOTANKSEMITRAILER,
]
/** For data that don't say by part how it is painted. */
const paintedByMeasures: VehicleTypes = [
  ...caravans,
  vehicleTypes.OMNIBUS,
  vehicleTypes.TRACTOR,
  vehicleTypes.FLATBED,
  vehicleTypes.TIPPER,
  vehicleTypes.BIKE,
  vehicleTypes.BUCKETLOADER,
  vehicleTypes.HOOKLIFTTRUCK,
  vehicleTypes.REFRIGERATEDVANBODY,
  vehicleTypes.SILOTANKSEMITRAILER,
]

const piece = 'TEIL'
const runningMetre = 'LFM'
const squareMetre = 'QM'

/** Window rubbers and rails of caravans. */
const rails = ['H', 'M']

/**
 * What the functions per unit get to decide by. The repair code is an empty string where the
 * position has none, so it matches none of the lists of codes.
 */
interface Measured {
  part: SelectablePart
  repairCode: string
  vehicleType: VehicleType
  unitName(unit: string): string | null
}

const byPiece = ({ repairCode, vehicleType, unitName }: Measured): Partial<MeasureData> => {
  const label = unitName('piece')
  const isTimed = timedByPiece.includes(vehicleType)
  return {
    amountUnit: piece,
    amountUnitLabel: label,
    priceUnitLabel: label,
    timeUnitLabel: isTimed ? label : null,
    showAmount: isTimed || ['E', 'R', 'L', 'M'].includes(repairCode),
  }
}

/**
 * The part's own mark is enough for any vehicle; without it the vehicle type decides. No unit is
 * set for the price, so one that `byPiece` has set before stays.
 */
const byLacquer = ({ part, vehicleType }: Measured): Partial<MeasureData> => {
  const isShown = Boolean(part.lacquerManSize) || paintedByMeasures.includes(vehicleType)
  return { showLength: isShown, showWidth: isShown }
}

/**
 * The order of the checks matters. Vehicles priced by measures get price and length with every
 * code, so they must be dealt with before the codes are looked at, which count for caravans alone.
 * There J always has a length, while E, R and A have the price per metre but a length just for
 * rails. A caravan's part with E and component type X thus shows "m" at the price and no input.
 */
function byRunningMetre({ part, repairCode, vehicleType, unitName }: Measured): Partial<MeasureData> {
  const priced = { priceUnitLabel: unitName('meter') }
  if (pricedByMeasures.includes(vehicleType)) return { ...priced, showLength: true }
  if (!caravans.includes(vehicleType)) return {}
  if (repairCode === 'J') return { ...priced, showLength: true }
  if (!['E', 'R', 'A'].includes(repairCode)) return {}
  return { ...priced, showLength: rails.includes(String(part.componentType)) }
}

/**
 * Caravans can have both sizes entered for E and R, but their price gets no unit: it isn't one per
 * square metre.
 */
function bySquareMetre({ repairCode, vehicleType, unitName }: Measured): Partial<MeasureData> {
  const shown = { showLength: true, showWidth: true }
  if (pricedByMeasures.includes(vehicleType)) return { ...shown, priceUnitLabel: unitName('squareMeter') }
  return caravans.includes(vehicleType) && ['E', 'R'].includes(repairCode) ? shown : {}
}

/**
 * Starts with nothing offered and lets the functions above overwrite members, so whatever they
 * leave out keeps its value from here. The result is a new object with each call.
 */
export function getMeasureData(context: FieldContext): MeasureData {
  const { part, pos, formattingHelper } = context
  const { vehicleType } = context.vehicleDependentData
  const data: MeasureData = {
    showAmount: false,
    showLength: false,
    showWidth: false,
    lengthUnit: null,
    lengthUnitLabel: null,
    amountUnit: null,
    amountUnitLabel: null,
    priceUnitLabel: null,
    timeUnitLabel: null,
  }
  // Without a part no length or width is offered, on which the submit of the length relies. The
  // amount of such a line can still be offered by `isCountedFreely`.
  if (!part) return data

  const repairCode = pos.repairCode ?? ''
  const unitName = (unit: string) =>
    formattingHelper.formatMessage(`zozavarudu.lbl.extentOfDamage.dataGrid.header.${unit}`)
  const measured: Measured = { part, repairCode, vehicleType, unitName }
  const isInMillimetres = measuredInMillimetres.includes(vehicleType)
  data.lengthUnit = isInMillimetres ? 'mm' : 'm'
  data.lengthUnitLabel = unitName(isInMillimetres ? 'millimeter' : 'meter')
  // This stands outside the chain below, as pieces can be painted too: with code L such a part can
  // have an amount as well as length and width.
  if (part.unitAttr === piece) Object.assign(data, byPiece(measured))
  // Paint goes before the unit of the part. A caravan's part in running metres with code L
  // therefore asks for length and width, and its price has no unit.
  if (repairCode === 'L' || repairCode === 'M') Object.assign(data, byLacquer(measured))
  else if (part.unitAttr === runningMetre) Object.assign(data, byRunningMetre(measured))
  else if (part.unitAttr === squareMetre) Object.assign(data, bySquareMetre(measured))
  return data
}

const countedTypes: readonly InputType[] = [
  inputTypes.MANUAL,
  inputTypes.ADDITIONAL,
  inputTypes.MAINTENANCE,
  inputTypes.IFL,
  inputTypes.TREATMENT,
]

/** The user says how much there is, whatever the part's data say. */
const isCountedFreely = ({ pos }: FieldContext): boolean => countedTypes.includes(pos.type) || pos.repairCode === 'N'

/** Four boxes of screws don't mean four new parts: additional costs have an amount of their own. */
export const sharesMeasures = (repairCode: Maybe<string>): boolean => repairCode !== 'N'

const isAmountOffered = (context: FieldContext): boolean =>
  isCountedFreely(context) || getMeasureData(context).showAmount
const isLengthOffered = (context: FieldContext): boolean => getMeasureData(context).showLength
const isWidthOffered = (context: FieldContext): boolean => getMeasureData(context).showWidth

/**
 * All positions of a part have the same measures; a member of one letter is a position, a longer one a group. Lines without a part
 * share no more than a description.
 */
function storeMeasures({ pos, relatedPositions }: FieldContext, measures: Partial<RepairPosition>): void {
  // The position itself gets the measures in any case; the checks after this only limit what goes
  // to the others.
  Object.assign(pos, measures)
  if (!hasPart(pos) || !sharesMeasures(pos.repairCode)) return
  for (const [code, related] of Object.entries(relatedPositions ?? {})) {
    // The code of the receiver is checked as well, so that an amount of 4 entered for a new part
    // doesn't replace that of the additional costs beside it.
    if (code.length === 1 && related && sharesMeasures(code)) Object.assign(related, measures)
  }
}

const unitOf = (part: SelectablePart): Partial<RepairPosition> => ({
  unit: part.unitAttr ?? null,
  control: part.componentType ?? null,
})

/**
 * Without a part the unit is null, which gives two decimals as metres do.
 */
const lengthDecimals = (context: FieldContext): number => (getMeasureData(context).lengthUnit === 'mm' ? 0 : 2)

const commonSizes = [
  [250, 250],
  [500, 250],
  [500, 500],
  [1000, 500],
  [1000, 1000],
  [2000, 1000],
] as const

/** In the units of the inputs for length and width. */
const sizesFor = (context: FieldContext) => {
  // The sizes are listed in millimetres. For inputs in metres 500 × 250 becomes 0.5 × 0.25.
  const perUnit = getMeasureData(context).lengthUnit === 'mm' ? 1 : 1000
  return commonSizes.map(([length, width]) => [length / perUnit, width / perUnit] as const)
}

/** A number input takes no grouping. */
export function measureText(measure: number, context: FieldContext): string {
  const decimals = lengthDecimals(context)
  return decimals === 0 ? String(measure) : context.formattingHelper.formatFloat(measure, decimals)
}

/**
 * Length comes first, so 250 × 500 is not the common size 500 × 250. An empty input gives "null"
 * in the key, which matches no size.
 */
const sizeKey = (length: unknown, width: unknown): string => `${length}|${width}`
const isCommonSize = (key: string, context: FieldContext): boolean =>
  sizesFor(context).some(([length, width]) => sizeKey(length, width) === key)

/** The choice of sizes follows what is typed. */
function showSize(context: FieldContext): void {
  const select = inputOf(context, 'measuresSelection')
  const key = sizeKey(numberIn(context, 'length'), numberIn(context, 'width'))
  if (select) select.value = isCommonSize(key, context) ? key : ''
}

const lengthInput: FieldDescriptor = {
  type: 'float',
  min: 0,
  getDecimals: lengthDecimals,
  getUnit: (context) => getMeasureData(context).lengthUnitLabel,
  onChange: showSize,
}

export const measures = {
  amount: {
    type: 'float',
    field: 'amount',
    label: 'vehicleRepair.lbl.processCount',
    min: 0,
    // Free counting is asked first: additional costs of a part counted by the piece may be 1.5, a
    // number of new parts may not.
    getDecimals: (context) => (isCountedFreely(context) || getMeasureData(context).amountUnit !== piece ? 2 : 0),
    getUnit: (context) => getMeasureData(context).amountUnitLabel,
    checkRender: isAmountOffered,
    submit(context) {
      if (!isAmountOffered(context)) return
      const { part, value } = context
      // An amount can belong to a line without part, which has no unit to store. An emptied input
      // stores null and so clears the amount at every position that shares it.
      storeMeasures(context, { amount: value as number | null, ...(part && unitOf(part)) })
    },
  },
  length: {
    ...lengthInput,
    field: 'length',
    label: 'zozavarudu.lbl.length',
    checkRender: isLengthOffered,
    submit(context) {
      if (!isLengthOffered(context)) return
      // The part can't be missing here, since without one no length is offered.
      storeMeasures(context, { length: context.value as number | null, ...unitOf(context.part!) })
    },
  },
  width: {
    ...lengthInput,
    field: 'width',
    label: 'zozavarudu.lbl.width',
    checkRender: isWidthOffered,
    submit(context) {
      // Unit and control are left to the length, which is offered wherever the width is.
      if (isWidthOffered(context)) storeMeasures(context, { width: context.value as number | null })
    },
  },
  measuresSelection: {
    type: 'textDropdown',
    label: 'zozavarudu.lbl.commonSizes',
    checkRender: isWidthOffered,
    getEntries: (context) =>
      sizesFor(context).map(([length, width]): DropdownEntry => [
        sizeKey(length, width),
        `${measureText(length, context)} × ${measureText(width, context)}`,
      ]),
    // A stored size that isn't in the list shows as no choice; the inputs still have its numbers.
    getValue(context) {
      const key = sizeKey(context.pos.length, context.pos.width)
      return isCommonSize(key, context) ? key : null
    },
    onChange(context) {
      // Taking back the choice leaves the typed length and width as they are.
      if (!context.value) return
      // The key of the entry is the value: "0.5|0.25" gives 0.5 and 0.25, which `measureText` then
      // writes the way the inputs show them.
      const [length, width] = String(context.value).split('|').map(Number)
      typeInto(context, 'length', measureText(length!, context))
      typeInto(context, 'width', measureText(width!, context))
    },
    // The inputs for length and width store the size.
    submit() {},
  },
} satisfies FieldCatalogue
