import { inputTypes } from '../../enum/inputTypes.ts'
import { vehicleTypes, type VehicleType } from '../../enum/vehicleTypes.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { chosenAlternativeFor } from '../chosenAlternative.ts'
import type { FieldCatalogue, FieldContext } from '../fields.ts'
import { enterDiscount, ownDiscountOf } from '../ownDiscount.ts'
import { isIncluded } from '../includedParts.ts'
import { discountWith } from '../partDiscountFormula.ts'
import { partOrigins } from '../partOriginsFormula.ts'
import type { RepairPosition } from '../records.ts'
import {
  hasData,
  hasPart,
  hasValue,
  hintOfPaintAlone,
  inputOf,
  numberIn,
  pointToCatalogue,
  repairTypeOf,
  share,
  typeInto,
} from './form.ts'
import { getMeasureData } from './measures.ts'
import { hasRiskPart, isReplaceable, sideOfPart } from './riskPart.ts'
import { missingPriceOrTime } from './wages.ts'
import { flatWage, flatWithMaterial, totalTime } from './workTimeKinds.ts'

const sideOf = ({ part, pos }: FieldContext) => sideOfPart(part, pos.processNumber)

const replacedPart = ({ part, pos }: FieldContext) => (pos.repairCode === 'E' ? part : null)

export function getDefaultPartNo(context: FieldContext): string | null {
  return replacedPart(context)?.[`partNo${sideOf(context) ?? ''}`] ?? null
}

const isOfOtherSeries = (context: FieldContext): boolean => replacedPart(context) !== null && !hasData(context)

export function getDefaultPrice(context: FieldContext): number | null {
  const price = replacedPart(context)?.[`price${sideOf(context) ?? ''}`] ?? null
  return isOfOtherSeries(context) ? null : price
}

const orderNotes: Record<number, string> = {
  1: 'mervalo.lbl.partNumberNotSuitableForOrdering',
  4: 'mervalo.lbl.noLongerInStockOfManufacturer',
}

export function getOrderInfo(context: FieldContext): string | null {
  const side = sideOf(context)
  const note = side && orderNotes[Number(replacedPart(context)?.[`orderInfo${side}`])]
  return note ? message(note) : null
}

const windscreen = 44910
const withAustrianWindscreen: readonly VehicleType[] = [vehicleTypes.CAR, vehicleTypes.TRANSPORTER]

/** In Austria the number of damages gives the price of a windscreen repair. */
export const isAustriaWindshield = ({
  pos,
  vehicleDependentData,
}: Pick<FieldContext, 'pos' | 'vehicleDependentData'>): boolean =>
  pos.repairCode === '/' &&
  vehicleDependentData.dataCountry.trim() === 'A' &&
  Number(pos.processNumber) === windscreen &&
  withAustrianWindscreen.includes(vehicleDependentData.vehicleType)

/** The wage with which a repair by damage type begins. */
export const firstWorkLevel = (context: Parameters<typeof isAustriaWindshield>[0]): number =>
  isAustriaWindshield(context) ? Math.max(1, ...context.vehicleDependentData.workLevelsList) : 1

export function getAustriaWindshieldData(context: FieldContext): { price: number; time: number } | null {
  const count = Number(inputOf(context, 'countLevelGlass')?.value ?? context.pos.countLevelGlass)
  const { damageCountInformation } = context.vehicleDependentData
  return damageCountInformation.find(({ countSpotRepair }) => countSpotRepair === count) ?? null
}

const isRisk = ({ repairCode }: RepairPosition): boolean => repairCode === 'R'

const canIncludePart = ({ part, pos }: FieldContext): boolean => isReplaceable(part, pos.processNumber)

const isPriceOffered = (context: FieldContext): boolean => !isRisk(context.pos) || canIncludePart(context)

/** The price isn't entered by itself where there is no part, or where it is in the flat amount for the work. */
export const isPriceDisabled = ({ pos, getFieldValue }: FieldContext): boolean =>
  (isRisk(pos) && !getFieldValue('withPart')) || getFieldValue('workTimeType') === flatWithMaterial

/** The chosen way to enter the work has no value yet. */
function isWorkMissing(context: FieldContext): boolean {
  const kind = context.getFieldValue('workTimeType')
  if (kind === totalTime) return numberIn(context, 'workTime') === null
  return kind === flatWage && numberIn(context, 'workFlat') === null
}

function isPriceRequired(context: FieldContext): boolean {
  const { pos } = context
  if (pos.repairCode === '/') return repairTypeOf(context) === 'plastic' && isWorkMissing(context)
  if (pos.repairCode === 'N' || pos.type === inputTypes.ADDITIONAL) return true
  return pos.repairCode === 'E' && !hasPart(pos) && isWorkMissing(context)
}

/** A table shows what counts, a form what the catalogue says. */
const alternativeIn = ({ isInTable, pos }: FieldContext) => (isInTable ? chosenAlternativeFor(pos) : undefined)

export const getPartNoWhenEmpty = (context: FieldContext): string | null =>
  alternativeIn(context)?.partNo ?? getDefaultPartNo(context)

function defaultPartNumber(context: FieldContext): string | null {
  const orderInfo = alternativeIn(context) ? null : getOrderInfo(context)
  return [getPartNoWhenEmpty(context), orderInfo].filter(Boolean).join('\n') || null
}

/** The new part that risk work includes is priced like any other. */
function withIncludedPart(context: FieldContext): FieldContext {
  const { pos, part, relatedPositions } = context
  const includes = isRisk(pos) && hasRiskPart(pos, part, relatedPositions ?? {})
  return includes ? { ...context, pos: { ...pos, repairCode: 'E' } } : context
}

export function getPriceWhenEmpty(context: FieldContext): number | null {
  const alternative = alternativeIn(context)
  if (alternative) return context.formattingHelper.parseFloat(String(alternative.partPrice))
  return context.isInTable && isIncluded(context.pos) ? 0 : getDefaultPrice(withIncludedPart(context))
}

function defaultPrice(context: FieldContext): string | null {
  const price = isAustriaWindshield(context) ? getAustriaWindshieldData(context)?.price : getPriceWhenEmpty(context)
  return hasValue(price) ? context.formattingHelper.formatCurrency(price) : null
}

function reasonForNoPrice(ofPosition: FieldContext): string | null {
  const context = withIncludedPart(ofPosition)
  const isOther = isOfOtherSeries(context)
  if (!isOther && !replacedPart(context)?.noDefPrice) return null
  // A table cell has room for no sentence.
  if (context.isInTable) return message('zozavarudu.lbl.noPrice')
  return message(isOther ? 'zozavarudu.lbl.otherSeriesOnly' : 'zozavarudu.lbl.noDefaultPrice')
}

/** In tables only typed parts and listed items have an input for it. Whoever corrects the price there must know that it counts for each. */
function unseenQuantity({ isInTable, pos, formattingHelper }: FieldContext): string | null {
  const { type, repairCode, amount } = pos
  const isUnseen = type === inputTypes.GRAPHICAL || (type === inputTypes.MANUAL && repairCode !== 'E')
  if (!isInTable || !isUnseen || !amount || amount === 1) return null
  const quantity = formattingHelper.formatFloat(amount, Number.isInteger(amount) ? 0 : 2)
  return `${message('vehicleRepair.lbl.processCount')}${colon()} ${quantity}`
}

/** Only where the price in the protocol includes the surcharge. */
function isPriceCorrected({ activityRelatedData, vehicleDependentData }: FieldContext): boolean {
  const { surchargeInProtocolOly, surchargeSeparated } = activityRelatedData.SparePartFactor ?? {}
  const hasSurcharge = surchargeInProtocolOly !== false && surchargeSeparated !== true
  return hasSurcharge && ['CZ', 'SK'].includes(vehicleDependentData.dataCountry)
}

/** A part that risk work includes has the catalogue's price and time. */
function pointToIncludedPart(context: FieldContext): void {
  const counts = hasPart(context.pos) && Boolean(context.getFieldValue('withPart'))
  pointToCatalogue(context, 'price', counts)
  if (context.vehicleDependentData.timeUnitsPerHour === 1) pointToCatalogue(context, 'workTimeHours', counts)
}

/** What was stored for this part alone goes with the choice of it, and comes back with it. */
function followChoice(
  context: FieldContext,
  isChosen: boolean,
  name: 'price' | 'discount' | 'newForOld' = 'price',
): void {
  const { pos, formattingHelper } = context
  const discount = ownDiscountOf(pos) ?? ownDiscountOf({ ...pos, ...pos.formerDiscount })
  const own = { price: pos.price, discount, newForOld: pos.nfaPercentage }[name]
  if (!hasValue(own) || (name !== 'newForOld' && defaultPrice(context) === null)) return
  const shown = numberIn(context, name)
  const text = name === 'price' ? formattingHelper.formatCurrency(own) : formattingHelper.formatFloat(own, 2)
  if (!isChosen && shown === own) typeInto(context, name, '')
  if (isChosen && shown === null) typeInto(context, name, text)
}

export const parts = {
  partNumber: {
    type: 'text',
    field: 'partNumber',
    label: 'vehicleRepair.lbl.sparePartNumber',
    maxLen: 50,
    onInit: (context) => getDefaultPartNo(context) !== null && pointToCatalogue(context, 'partNumber'),
    // The catalogue's number stands beside the input, where it follows the equipment. In the input it would count as entered by hand.
    getValue(context) {
      const { partNumber, partNumberOrigin } = context.pos
      return partNumberOrigin === partOrigins.catalogue && getDefaultPartNo(context) !== null ? null : partNumber
    },
    // The maker's part has its own price and discount. Who types another number may have an empty input on the way.
    onChange(context, { type }) {
      const { pos, value, formattingHelper } = context
      if (type !== 'change') return
      const isTyped = pos.partNumberOrigin === partOrigins.typed && pos.partNumber !== getDefaultPartNo(context)
      if (isTyped && (!value || value === pos.partNumber)) followChoice(context, Boolean(value))
      if (value || pos.partNumberOrigin !== partOrigins.chosen) return
      typeInto(context, 'price', '')
      if (!pos.formerDiscount) return
      const discount = ownDiscountOf({ ...pos, ...pos.formerDiscount })
      typeInto(context, 'discount', hasValue(discount) ? formattingHelper.formatFloat(discount, 2) : '')
    },
    submit(context) {
      const { pos, value } = context
      // An alternative of the Italian result has not come by this number. An input for the discount has that of the maker's part by now.
      if (!value && pos.partNumberOrigin && pos.formerDiscount)
        Object.assign(pos, inputOf(context, 'discount') ? { formerDiscount: null } : discountWith(pos, null))
      if (!value) Object.assign(pos, { partNumber: getDefaultPartNo(context), partNumberOrigin: partOrigins.catalogue })
      else if (value !== pos.partNumber || pos.partNumberOrigin !== partOrigins.chosen)
        Object.assign(pos, { partNumber: value, partNumberOrigin: partOrigins.typed })
    },
  },
  defaultPartNumber: {
    type: 'hint',
    label: 'zozavarudu.lbl.defaultPartNumber',
    checkHidden: (context) => defaultPartNumber(context) === null,
    getValue: defaultPartNumber,
  },
  price: {
    type: 'currency',
    field: 'price',
    label: 'vehicleRepair.lbl.price',
    min: 0,
    changeDependencies: ['workTime', 'workFlat', 'workFlatWithMaterial'],
    getUnit(context) {
      const unit = getMeasureData(context).priceUnitLabel
      return unit ? `${context.localizationData.currency} / ${unit}` : null
    },
    checkRender: isPriceOffered,
    checkDisabled: isPriceDisabled,
    checkMandatory: isPriceRequired,
    getMissingText: missingPriceOrTime,
    onInit: (context) => defaultPrice(context) !== null && pointToCatalogue(context, 'price'),
    // Without one, a used part has its share of the new one's again.
    onChange(context, { type }) {
      if (type === 'change' && context.pos.formerDiscount && context.getFieldValue('usedPart'))
        followChoice(context, !hasValue(context.value), 'discount')
    },
    // A flat amount has a field of its own, which stores it in the same member.
    getValue: ({ pos }) => (pos.manualWorkTime === flatWithMaterial ? null : pos.price),
    checkSubmit: ({ getFieldValue }) => getFieldValue('workTimeType') !== flatWithMaterial,
    getHint: unseenQuantity,
  },
  defaultPrice: {
    type: 'hint',
    label: 'zozavarudu.lbl.defaultPrice',
    getUnit: ({ localizationData }) => localizationData.currency,
    checkHidden: (context) => defaultPrice(context) === null,
    getValue: defaultPrice,
  },
  noDefaultPrice: {
    type: 'hint',
    checkHidden: (context) => reasonForNoPrice(context) === null,
    getValue: reasonForNoPrice,
  },
  usedPart: {
    type: 'checkbox',
    field: 'signUsedPart',
    label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.usedPart',
    // The price of the used part is not that of a new one, which stands beside its input. It can be a share of that, too. What the owner
    // was to pay for having a new one he doesn't owe for a used one.
    onChange(context) {
      const { pos, value } = context
      if (pos.signUsedPart) followChoice(context, Boolean(value), hasValue(pos.price) ? 'price' : 'discount')
      else followChoice(context, !value, 'newForOld')
    },
    submit({ pos, value, disabled }) {
      // The share of the new one's price that the used part has had.
      if (pos.signUsedPart && !value) pos.formerDiscount = null
      pos.signUsedPart = disabled ? null : (value as boolean | null)
    },
  },
  discount: {
    ...share,
    field: 'discountPercentage',
    label: 'mervalo.lbl.Discount',
    getValue: ({ pos }) => ownDiscountOf(pos),
    submit: ({ pos, value, disabled }) => enterDiscount(pos, disabled ? null : (value as number | null)),
  },
  newForOld: {
    ...share,
    field: 'nfaPercentage',
    label: 'zozavarudu.lbl.nfa',
    getHint: hintOfPaintAlone('zozavarudu.lbl.nfa.paintAlone', ({ nfaPercentage }) => Boolean(nfaPercentage)),
  },
  priceCorrection: {
    type: 'percentage',
    getUnit: () => '%',
    field: 'priceCorrection',
    label: 'zozavarudu.lbl.priceCorrection',
    checkRender: isPriceCorrected,
  },
  withPart: {
    type: 'checkbox',
    field: 'withPart',
    label: 'zozavarudu.lbl.withPart',
    changeDependencies: ['price', 'workTime', 'workFlat'],
    checkRender: canIncludePart,
    onInit: pointToIncludedPart,
    onChange: pointToIncludedPart,
    getValue: ({ pos, part, relatedPositions }) => hasRiskPart(pos, part, relatedPositions ?? {}),
  },
} satisfies FieldCatalogue
