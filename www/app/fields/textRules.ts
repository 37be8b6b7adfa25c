import { withPlainSigns } from '../../shared/plainSignsFormula.ts'

/** How a text field turns what is typed into its value. */
export interface TextRule {
  /** The bound value; with `text`, what the field then shows in place of what was typed. */
  read(typed: string): { value: string; text?: string }
  write?(value: string): string
}

const upperCase = (text: string): string => text.toUpperCase()
/** Shows the cleaned text as well. */
const cleaned = (text: string): { value: string; text: string } => ({ value: text, text })

/** For plates and for the numbers of claims and policies. */
export const plainSigns: TextRule = { read: (typed) => cleaned(withPlainSigns(typed)) }

export const uppercase: TextRule = { read: (typed) => cleaned(upperCase(withPlainSigns(typed))), write: upperCase }

/** Vehicle identification numbers know no I, O and Q; the field keeps the user's spelling. */
export const vin: TextRule = {
  read: (typed) => ({
    value: upperCase(typed)
      .replaceAll('I', 'L')
      .replaceAll(/[OQ]/g, '0')
      .replaceAll(/[^A-Z0-9]/g, ''),
  }),
}

export const onlyLetters: TextRule = { read: (typed) => cleaned(typed.replaceAll(/[^a-z]/gi, '')) }

export const onlyDigits: TextRule = { read: (typed) => cleaned(typed.replaceAll(/\D/g, '')) }

export const onlyDigitsLetters = (allowChars = ''): TextRule => ({
  read: (typed) => cleaned([...typed].filter((char) => /[a-z\d]/i.test(char) || allowChars.includes(char)).join('')),
})

/** Whatever a file may be called on any device. */
export const fileName: TextRule = {
  // oxlint-disable-next-line no-control-regex
  read: (typed) => cleaned(typed.replaceAll(/[<>/\\:"|?*\u0000-\u001F]/g, '')),
}

/** Puts a cleaned text into the input; the cursor stays at the same distance from the end. */
export function replaceText(input: HTMLInputElement | HTMLTextAreaElement, text: string): void {
  const behind = input.value.length - (input.selectionEnd ?? input.value.length)
  input.value = text
  // Some kinds of input, as for e-mail addresses, tell no cursor and take none.
  if (document.activeElement === input && input.selectionEnd !== null)
    input.setSelectionRange(text.length - behind, text.length - behind)
}

/**
 * Text copied from a mail or PDF can hold marks that turn round what follows. The user sees no mark that he could delete, only a house
 * number that reads backwards.
 */
export function dropDirectionMarks({ target }: Event): void {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  const text = target.value.replaceAll(/[\u202A-\u202E\u2066-\u2069]/g, '')
  if (text !== target.value) replaceText(target, text)
}
