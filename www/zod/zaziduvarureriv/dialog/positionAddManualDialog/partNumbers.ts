import { suggest } from '../../../global/suggestions.ts'
import { browserData } from '../../model/browserData.ts'

/** Offers part numbers below an input. Another number can be typed as well. */
export function offerPartNumbers(input: HTMLInputElement, numbers: readonly string[], onChange: () => void): void {
  suggest(input, numbers, onChange)
  for (const name of ['input', 'blur']) input.addEventListener(name, () => onChange())

  if (numbers.length === 1) {
    input.value = numbers[0]!
    onChange()
  } else if (!browserData.touch) input.focus()
}
