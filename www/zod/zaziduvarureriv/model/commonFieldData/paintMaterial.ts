/** What the user names for the material of the paint: an amount, or by the manufacturers' method the painted area. */
import type { FieldContext, FieldDescriptor } from '../fields.ts'
import { hasValue } from './form.ts'

/**
 * What was typed by one method stays what it was when the calculation goes over to another. The manual table asks for the amount by
 * every method.
 */
export function isPaintedArea({ fieldName, pos, activityRelatedData }: FieldContext): boolean {
  const isByArea = activityRelatedData.getLacquerMethod() === 'manufacturer'
  return hasValue(pos.lacquerMaterial) ? (pos.isPaintedArea ?? isByArea) : isByArea && fieldName !== 'lacquerMaterial'
}

/** The rates may have it in the wage, as a share of the wage or as one flat amount. What is entered for a part changes nothing then. */
export function isMaterialByRates({ activityRelatedData }: FieldContext): boolean {
  const factor = activityRelatedData.getSelectedLacquerFactor()
  return factor?.calculationType === 1 || Boolean(factor?.materialMode)
}

export const amountLabel = 'mervalo.lbl.repairWageLacquerMaterialTitle'
export const areaLabel = 'vehicleRepair.lbl.lacquerPaintArea'

export const ownMaterial = {
  type: 'float',
  field: 'lacquerMaterial',
  decimals: 2,
  min: 0,
  getLabel: (context) => (isPaintedArea(context) ? areaLabel : amountLabel),
  getUnit: (context) =>
    isPaintedArea(context)
      ? context.vehicleDependentData.unitLacquerMaterialManufacturer
      : context.localizationData.currency,
  submit(context) {
    const { pos, disabled } = context
    const value = disabled ? null : (context.value as number | null)
    const isChanged = (value ?? null) !== (pos.lacquerMaterial ?? null)
    if (isChanged) pos.isPaintedArea = hasValue(value) ? isPaintedArea(context) : null
    pos.lacquerMaterial = value
  },
} satisfies FieldDescriptor
