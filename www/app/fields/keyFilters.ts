import type { Directive } from 'vue'

interface KeyRule {
  /** Characters that may be typed beside the accepted keys, joined by ",". */
  allowChars?: string
  /** The same by key code. */
  allowCharCodes?: string
  /** Lets one minus of the keypad through. */
  allowNegative?: boolean
  /** Called for each key that was refused. */
  onlyNum?: () => void
}

const range = (from: number, to: number): number[] => Array.from({ length: to - from + 1 }, (_, index) => from + index)
const [minus, keypadMinus] = [189, 109]
const digits = [...range(48, 57), ...range(96, 105)]
/** Backspace, tab and the arrows to both sides; digits of the main row and of the keypad. */
const basicKeys = [8, 9, 37, 39, ...digits]
const deleteKey = 46
/** Keypad point, comma and full stop. */
const separators = [110, 188, 190]
/** A soft keyboard that tells no key; nothing can be refused there. */
const unknownKey = 229

/** Enter, Escape, End, Home and Delete, for `allowCharCodes` of fields that are also used with a keyboard. */
export const editingKeys = '13,27,35,36,46'

const list = (text = ''): string[] => text.split(',').filter(Boolean)
const isExtraKey = ({ key, keyCode }: KeyboardEvent, { allowChars, allowCharCodes }: KeyRule): boolean =>
  list(allowChars).includes(key) || list(allowCharCodes).includes(String(keyCode))

/** A second minus, or one that is not in front. */
const isMisplacedMinus = ({ keyCode }: KeyboardEvent, { value, selectionStart }: HTMLInputElement): boolean =>
  [minus, keypadMinus].includes(keyCode) && (value.includes('-') || (selectionStart ?? 0) !== 0)

/** Digit keys give other signs with Shift, and on some keyboards without. */
const isDigitKeyWithoutDigit = ({ key, keyCode }: KeyboardEvent): boolean =>
  digits.includes(keyCode) && key.length === 1 && !/\d/.test(key)

const filterKeys = (
  accepts: (event: KeyboardEvent, rule: KeyRule, input: HTMLInputElement) => boolean,
): Directive<HTMLElement, KeyRule | undefined> => {
  const rules = new WeakMap<HTMLElement, KeyRule>()
  return {
    mounted(element, { value }) {
      rules.set(element, value ?? {})
      element.addEventListener('keydown', (event) => {
        const rule = rules.get(element)!
        // Commands such as copy and paste type nothing.
        if (event.ctrlKey || event.metaKey || event.keyCode === unknownKey) return
        if (accepts(event, rule, event.target as HTMLInputElement)) return
        event.preventDefault()
        event.stopPropagation()
        rule.onlyNum?.()
      })
    },
    updated: (element, { value }) => void rules.set(element, value ?? {}),
  }
}

/** Refuses all keys but digits; stands on a field or its input. */
export const onlyDigits = filterKeys((event, rule, input) => {
  if (isExtraKey(event, rule)) return !isMisplacedMinus(event, input)
  return [...basicKeys, deleteKey].includes(event.keyCode) && !isDigitKeyWithoutDigit(event)
})

/** Refuses all keys but digits and decimal separators. */
export const onlyDigitsFloat = filterKeys((event, rule, input) => {
  if (event.keyCode === keypadMinus && rule.allowNegative) return !input.value.includes('-')
  if (isExtraKey(event, rule)) return true
  return [...basicKeys, ...separators].includes(event.keyCode) && !isDigitKeyWithoutDigit(event)
})
