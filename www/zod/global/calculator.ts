import { load, loadAll } from '../modules.ts'

/** What the validation rules of a field say about the numbers that may be typed into its calculator. */
export interface CalculatorRule {
  validateNumber?: { max?: number; numDecimals?: number }
  max?: number
  maxlength?: number
}

export interface PageCalculator {
  /** Gives every input of the class "numkeyboard" a calculator. Resolves when they are there. */
  loadCalculator(): Promise<void>
}

const maxOf = (rule: CalculatorRule): number | undefined => rule.validateNumber?.max ?? rule.max

/** As many as the highest number has, unless the rule names them. */
function decimalsOf(rule: CalculatorRule): number {
  const max = maxOf(rule)
  if (rule.validateNumber?.numDecimals) return rule.validateNumber.numDecimals
  return max === undefined ? Infinity : (String(max).split('.')[1]?.length ?? 0)
}

/** Whether the entry is too long or too high. It may still be below the lowest number: typing 15 begins with 1. */
function notValid(entry: string, rule: CalculatorRule): boolean {
  const max = maxOf(rule)
  return Boolean((rule.maxlength && entry.length > rule.maxlength) || (max && Number(entry) > max))
}

/** The entry after a key, without its last character when the field doesn't take it. Decimals stand behind a point. */
function validateCalculator(entry: string, rule: CalculatorRule): string {
  const point = entry.indexOf('.')
  const decimals = decimalsOf(rule)
  const tooFine = point >= 0 && (decimals === 0 || entry.length - point - 1 > decimals)
  return tooFine || notValid(entry, rule) ? entry.slice(0, -1) : entry
}

export const pageCalculator: PageCalculator = {
  async loadCalculator() {
    await loadAll(['zod.util.formattingHelper'])
    const [{ attachCalculator }, localization] = await Promise.all([
      load('zod.components.calculator'),
      load('zod.model.localizationData'),
    ])
    const { decimalSeparator, thousandsSeparator } = zavInstance
    if (decimalSeparator)
      Object.assign(localization, { decimalSeparator, thousandsSeparator: thousandsSeparator ?? '' })
    for (const input of document.querySelectorAll<HTMLInputElement>('input.numkeyboard')) {
      const decimals = Math.min(decimalsOf(zavInstance.validationRules(input)), 2)
      attachCalculator(input, decimals, (entry) => validateCalculator(entry, zavInstance.validationRules(input)))
    }
  },
}
