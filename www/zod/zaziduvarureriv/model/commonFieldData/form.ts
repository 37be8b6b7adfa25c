/** What the fields share: values that may be missing, and the inputs of other fields of the same form. */
import { message } from '../../../global/zavInstance.ts'
import type { FieldCallback, FieldContext, FieldDescriptor, FieldValue } from '../fields.ts'
import { isListed } from '../modelSeries.ts'
import { isSelected } from '../positionsData.ts'
import type { Maybe, RepairPosition } from '../records.ts'

/** False for an empty input and for a text that is no number. */
export const hasValue = <Value>(value: Value): value is NonNullable<Value> =>
  value !== null && value !== undefined && !Number.isNaN(value)

/** The number that a field holds; null when it is empty or unreadable. */
export function numberIn({ getFieldValue }: FieldContext, fieldName: string): number | null {
  const value = getFieldValue(fieldName)
  return typeof value === 'number' && hasValue(value) ? value : null
}

/** Lines that the user describes have no part. */
export const hasPart = ({ processNumber }: RepairPosition): boolean => Boolean(processNumber)

type Input = HTMLInputElement | HTMLSelectElement

type Form = Pick<FieldContext, 'prefix'>

export const inputOf = ({ prefix }: Form, name: string): Input | null =>
  document.getElementById(prefix + name) as Input | null

/** Fills another input as if the user had typed the text. */
export function typeInto(form: Form, name: string, text: string): void {
  const input = inputOf(form, name)
  if (!input) return
  input.value = text
  input.dispatchEvent(new Event('change', { bubbles: true }))
}

/** What the catalogue says counts for this position. */
export const hasData = ({ part, getFieldValue }: FieldContext): boolean => isListed(part, getFieldValue('crossSeries'))

/** Says in an empty input that the catalogue's value counts, or no longer does. Table cells have no room for it. */
export function pointToCatalogue(context: FieldContext, name: string, counts = true): void {
  const input = context.isInTable ? null : inputOf(context, name)
  if (input instanceof HTMLInputElement)
    input.placeholder = counts && hasData(context) ? message('zozavarudu.lbl.asInCatalogue') : ''
}

/** The same for a time. Where it can also be typed in the maker's units, a line below its two short inputs says it. */
export const timeOfCatalogue = (
  name: 'workTime' | 'lacquerTime' | 'lacquerTimeSpain',
  counts: FieldCallback<boolean>,
): Pick<FieldDescriptor, 'onInit' | 'getHint'> => {
  const isAlone = ({ vehicleDependentData }: FieldContext): boolean =>
    vehicleDependentData[name === 'workTime' ? 'timeUnitsPerHour' : 'timeUnitsPerHourLacquer'] === 1
  return {
    onInit: (context) => isAlone(context) && counts(context) && pointToCatalogue(context, `${name}Hours`),
    getHint: (context) =>
      context.isInTable || isAlone(context) || !counts(context) || !hasData(context)
        ? null
        : message('zozavarudu.lbl.emptyAsInCatalogue'),
  }
}

/** General, plastic or glass: as chosen in the form, else as stored. */
export function repairTypeOf({ prefix, pos }: FieldContext): Maybe<string> {
  const choices = [...document.getElementsByName(`${prefix}repairType`)] as HTMLInputElement[]
  return choices.find(({ checked }) => checked)?.value ?? pos.repairType
}

/** A position of the same part that is still wanted. */
export const hasOtherPosition = ({ relatedPositions }: FieldContext, repairCode: string): boolean =>
  isSelected(relatedPositions?.[repairCode] as Maybe<RepairPosition>)

/** Who has ticked a new part and then its paint sees the fields of the paint. What is deducted there leaves the part as it is. */
export const hintOfPaintAlone =
  (key: string, isDeducted: (pos: RepairPosition) => boolean) =>
  ({ pos, relatedPositions, isInTable }: FieldContext): string | null => {
    const part = relatedPositions?.['E'] as Maybe<RepairPosition>
    const isOfPaint = !isInTable && hasPart(pos) && 'LM'.includes(pos.repairCode ?? '')
    return isOfPaint && isSelected(part) && !part!.isExtensionPos && !isDeducted(part!) ? message(key) : null
  }

/** Stores a choice of which -1 and null both mean none, so that looking at a position doesn't change it. */
export function storeChoice(pos: RepairPosition, member: string, value: FieldValue): void {
  const chosen = value ?? -1
  if (chosen !== (pos[member] ?? -1)) pos[member] = chosen
}

/** A percentage that is taken off. */
export const share = { type: 'percentage', min: 0, max: 100, getUnit: () => '%' } satisfies FieldDescriptor
