import { suggest } from '../../../global/suggestions.ts'
import { browserData } from '../../model/browserData.ts'

/** Offers part numbers below an input. Another number can be typed as well. */
export function offerPartNumbers(input: HTMLInputElement, numbers: readonly string[], onChange: () => void): void {
  let latest = input.value
  // A price that was typed stays as long as the number does.
  const follow = (): void => {
    if (input.value === latest) return
    latest = input.value
    onChange()
  }
  suggest(input, numbers, follow)
  for (const name of ['input', 'blur']) input.addEventListener(name, follow)

  if (numbers.length === 1) {
    input.value ||= numbers[0]!
    follow()
  } else if (!browserData.touch) input.focus()
}
