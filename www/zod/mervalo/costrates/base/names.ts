/** How fields, factors and their modules are named. */
import { idSeparator } from './constants.ts'

export { capitalize } from '../../../global/format.ts'

/** Makes a factor's name that of its module. */
export const unCapitalize = (text: string): string => text.charAt(0).toLowerCase() + text.slice(1)

export const fieldId = (factorName: string | undefined, property: string): string =>
  factorName ? `${factorName}${idSeparator}${property}` : property

export function splitId(id: string): [factorName: string, property: string] {
  const [factorName = '', property = ''] = id.split(idSeparator)
  return [factorName, property]
}

export const fieldOf = <Field extends HTMLElement = HTMLInputElement>(factorName: string, property: string) =>
  document.getElementById(fieldId(factorName, property)) as Field | null

/** The row that a field begins. */
export const rowOf = (factorName: string, property: string): HTMLElement | null =>
  document.querySelector(`li.${CSS.escape(fieldId(factorName, property))}_label`)

/** Those of a group, or of a discount's modes. */
export const radiosOf = (factorName: string, name: string): HTMLInputElement[] => [
  ...document.querySelectorAll<HTMLInputElement>(`[type="radio"][name="${CSS.escape(fieldId(factorName, name))}"]`),
]

/** Whether a property is entered in percent or as an amount. */
export const useDiscount = (property: string | undefined): boolean =>
  /[dD]iscount|^(appreciation|newForOld|rrpIncreaseDecrease|coPaymentReduction)$/.test(property ?? '')
