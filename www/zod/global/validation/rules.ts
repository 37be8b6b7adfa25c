import { numberOrNaN } from '../../../shared/typedNumber.ts'
import { format } from '../format.ts'
import { notationOf, readPageNumber, type NumberOptions } from '../numbers.ts'
import { numberProblem } from '../typedField.ts'
import { colon, findMessage, message } from '../zavInstance.ts'

export type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement

/** Says whether a field passes. It is asked for an empty field too, and may ask the server. */
type ValidationMethod<Parameter = never> = (
  value: string,
  element: Field,
  parameter: Parameter,
) => boolean | Promise<boolean>

/** The parameter of each method by its name; false switches a method off. Rules from the server are plain data. */
export interface FieldRules {
  /** Always, or while a function, or the method of that name, says so. */
  required?: boolean | string | ((element: Field) => boolean)
  digits?: boolean
  email?: boolean
  min?: number
  max?: number
  minlength?: number
  maxlength?: number
  [method: string]: unknown
}

/** One text for all rules of a field, or one for each method. */
export type FieldMessages = string | Record<string, string | undefined>

const unlessEmpty =
  <Parameter>(test: (value: string, parameter: Parameter) => boolean): ValidationMethod<Parameter> =>
  (value, _element, parameter) =>
    value === '' || test(value, parameter)

const numberIn = (value: string): number => numberOrNaN(readPageNumber(value)) ?? Number.NaN

async function required(value: string, element: Field, condition: FieldRules['required']): Promise<boolean> {
  if (value.trim()) return true
  if (typeof condition === 'string') return !(await methodOf(condition)(value, element, true as never))
  return typeof condition === 'function' && !condition(element)
}

/** Blanks come with what is pasted. The server is sent the digits alone. */
function digits(value: string, element: Field): boolean {
  const isRight = /^\s*\d*\s*$/.test(value)
  if (isRight && value !== value.trim()) element.value = value.trim()
  return isRight
}

const methods = new Map<string, ValidationMethod>(
  Object.entries({
    required,
    digits,
    email: unlessEmpty((value) => /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)*$/.test(value.trim())),
    min: unlessEmpty((value, least: number) => numberIn(value) >= least),
    max: unlessEmpty((value, most: number) => numberIn(value) <= most),
    minlength: unlessEmpty((value, least: number) => value.length >= least),
    maxlength: unlessEmpty((value, most: number) => value.length <= most),
    validateNumber: (value, element, limits) => zavInstance.validateNumber(value, element, limits),
  } satisfies Record<string, ValidationMethod>),
)

/** Makes a method known to the rules of all forms of the page. */
export function addValidationMethod<Parameter>(name: string, method: ValidationMethod<Parameter>): void {
  methods.set(name, method)
}

function methodOf(name: string): ValidationMethod {
  const method = methods.get(name)
  if (!method) throw new Error(`Unknown validation method ${name}`)
  return method
}

/** The first method that the value fails; a missing value goes before everything else. */
export async function failedMethod(value: string, field: Field, rules: FieldRules): Promise<string | undefined> {
  for (const name of new Set(['required', ...Object.keys(rules)])) {
    const parameter = rules[name] ?? false
    if (parameter !== false && !(await methodOf(name)(value, field, parameter as never))) return name
  }
  return undefined
}

/** The panel stands apart from the field, so a standard text begins with the field's label. */
function withLabel(field: Field, text: string): string {
  // Not what is hidden in it: some labels have another wording for another country.
  const label = field.labels?.[0]?.innerText.trim().replace(/\s*[:*]+$/, '') || field.ariaLabel
  return label ? `${label}${colon()} ${text}` : text
}

/** Why a field holds no number; null where it holds one, or nothing. */
export function fieldProblem(field: Field, options: NumberOptions = {}): string | null {
  const decimals = options.decimalPlaces ?? 2
  const read = readPageNumber(field.value, field, { ...options, decimalPlaces: decimals })
  const problem = numberProblem(read, notationOf(options), decimals)
  return problem && withLabel(field, format(message(problem[0]), problem[1]))
}

export function messageFor(field: Field, method: string, rules: FieldRules, own: FieldMessages | undefined): string {
  const parameter = rules[method]
  const problem = method === 'validateNumber' && fieldProblem(field, parameter as NumberOptions)
  if (problem) return problem
  const standard = findMessage(`common.validation.${method}`) ?? message('common.validation.invalid')
  const text = (typeof own === 'string' ? own : own?.[method]) || withLabel(field, standard)
  return typeof parameter === 'number' ? format(text, parameter) : text
}
