/** Numbers in the inputs of the older page, written with the page's separators. */
import { groupDigits } from '../../../../global/digits.ts'

const limits: [limit: number, classes: string][] = [
  [99_999_999.99, 'priceManual priceProcess priceDetail priceTreatmentProcess priceIFLProcess'],
  [100_000, 'timeManual timeProcess timeDetail'],
  [99.99, 'numberManual'],
  [99_999.99, 'quantity quantityMaterial'],
  [999_999.99, 'priceMaterial'],
  [2_000_000, 'mileage'],
  [100, 'discountDetail'],
  [1000, 'timeTreatmentProcess timeIFLProcess'],
  [999_999_999, 'amountTreatmentProcess amountIFLProcess'],
]

const typingKeys = /^(?:[\d,.]|Backspace|Tab|Enter|Escape|Delete|ArrowLeft|ArrowRight)$/

const point = (): string => zavInstance.decimalSeparator || '.'
const grouping = (): string => zavInstance.thousandsSeparator ?? ''

const dotSeparatedNumber = (text: string): string =>
  text.replace(/\d{4,}/g, (digits) => groupDigits(digits, grouping()))

/** By the first class; an input of another class has no limit. */
const setMaximumValue = (classList: string): number =>
  limits.find(([, classes]) => classes.split(' ').includes(classList.split(' ')[0]!))?.[0] ?? Infinity

function formatText(text: string): string {
  const [whole, fraction] = text.replace('.', point()).split(point())
  return dotSeparatedNumber(whole!) + point() + (fraction || '00')
}

/** What is no number stays as it was typed. */
function formatInput(input: HTMLInputElement): string {
  const formatted = input.value && zavInstance.formatNumber(input.value, null, { decimalPlaces: 2 })
  if (!formatted) return input.value
  const limit = setMaximumValue(input.className)
  return (input.value = formatText(Number.parseInt(formatted, 10) > limit ? String(limit) : formatted))
}

export const numberInput = {
  dotSeparatedNumber,
  setMaximumValue,
  setNumberFormat: (subject: string | HTMLInputElement): string =>
    typeof subject === 'string' ? formatText(subject) : formatInput(subject),

  convertToNumber<Text extends string | null | undefined>(text: Text): Text | string {
    console.warn('obsolete function zodClass.convertToNumber')
    return text && text.replaceAll(grouping(), '').replaceAll(point(), '.')
  },

  /** By the character, not by the key's place: the number pad counts, and digits that need Shift on a national keyboard. */
  numericValues(event: KeyboardEvent, input: HTMLInputElement): void {
    const isRepeatedSeparator = /^[,.]$/.test(event.key) && input.value.endsWith(event.key)
    if (!typingKeys.test(event.key) || isRepeatedSeparator) event.preventDefault()
  },
}
