/** The fields of a calculation as data, so that which of them show is a plain function of the record. */
import type { Calculation } from '../../case/calculationsService.ts'
import { readPath } from '../../entities/paths.ts'
import { isChoice } from '../fieldOperations.ts'
import type { ListName } from './optionLists.ts'

export type Unit = 'amount' | 'percent' | 'wage' | 'perPoint' | 'none' | { text: string }

export type Field = {
  path: string
  /** Message key or finished text, like the hint. */
  label: string
  hint?: string
  disabled?: boolean
} &
  /** `paint` is the type for which alone an entry holds; another gets a field of its own. */
  (
    | { kind: 'number'; unit: Unit; min?: number; max?: number; paint?: string }
    /** `unset` counts, and is shown, while nothing is chosen. */
    | { kind: 'select'; list: ListName; unset?: number }
    | { kind: 'radio'; list: ListName; unset: string }
    | { kind: 'switch' }
    /** `unset` is shown, but not stored, in place of a missing value. */
    | { kind: 'slider'; max: number; unset: number }
  )

export const repair = (name: string): string => `repair_parameters/${name}`
export const choice = (name: string): string => `additional_parameters/${name}`
export const text = (name: string): string => `case.edit.calculations.${name}`

/** Under which its unsaved entry is kept. */
export const nameOf = (field: Field): string =>
  field.kind === 'number' && field.paint ? `${field.path} ${field.paint}` : field.path

/** Of a choice its code. */
export function valueAt(calculation: Calculation, path: string): unknown {
  const value = readPath(calculation, path.replace('/', '.'))
  return isChoice(value) ? value.code : value
}

/** Nothing while no choice is made. */
export function codeAt(calculation: Calculation, path: string): number | undefined {
  const code = valueAt(calculation, path) ?? ''
  return code === '' ? undefined : Number(code)
}

type Details = { hint?: string; disabled?: boolean; min?: number; max?: number }

export const number = (label: string, path: string, unit: Unit, details?: Details): Field => ({
  kind: 'number',
  label: text(label),
  path,
  unit,
  min: 0,
  ...details,
})
export const select = (label: string, path: string, list: ListName, unset?: number): Field => ({
  kind: 'select',
  label: text(label),
  path,
  list,
  unset,
})
export const toggle = (label: string, path: string, disabled = false): Field => ({
  kind: 'switch',
  label: text(label),
  path,
  disabled,
})
export const slider = (label: string, name: string, max: number, unset = 0): Field => ({
  kind: 'slider',
  label: text(label),
  path: repair(name),
  max,
  unset,
})

export const when = (condition: unknown, ...fields: Field[]): Field[] => (condition ? fields : [])
