/** The number of dents, with which every form begins. */
import { markup, type Markup } from '../../../../global/markup.ts'
import type { Maybe } from '../../../model/records.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { errorText, floatProblem, limitProblem } from '../../../util/inputHelper/problems.ts'
import { createWarning, showWarning } from '../hailPosDetails/inputs.ts'
import type { DentsTab } from './types.ts'

const countLabel = 'zozavarudu.lbl.hailDamagePressDentNumber'

/** A tab will do, unless its method counts something else than the dents of the part. */
interface DentsField {
  prefix: string
  label?: string
}

export const createDentsCount = ({ prefix, label = countLabel }: DentsField, count: Maybe<number>): Markup =>
  markup`${inputHelper.createIntegerInput(`${prefix}DentsCount`, label, { value: count, mandatory: true, min: 1 })}${createWarning(`${prefix}DentsCountLimit`)}`

/** Below the count. Reading the count takes the text away. */
export const warnOfDents = ({ prefix }: DentsField, text: Maybe<string>): void =>
  showWarning(`${prefix}DentsCountLimit`, text)

/** Null for an empty field. What is no count gives not-a-number; the field is marked then, and says why. */
export function readDentsCount({ prefix, label = countLabel }: DentsField, max?: number): number | null {
  const id = `${prefix}DentsCount`
  const count = inputHelper.getIntegerInput(id)
  const problem = floatProblem(id, 0) ?? (count === null ? null : limitProblem(count, 1, max))
  inputHelper.setInvalid(id, problem !== null)
  warnOfDents({ prefix }, problem && errorText(label, problem))
  return problem ? Number.NaN : count
}

export function submitDentsCount(
  { prefix, label = countLabel, work }: DentsField & Pick<DentsTab, 'work'>,
  member = 'dentsCount',
  max?: number,
): void {
  const id = `${prefix}DentsCount`
  inputHelper.setInvalid(
    id,
    inputHelper.submitIntegerInput(work, id, member, label, { mandatory: true, min: 1, max }) !== null,
  )
}

/** A stored size that is not among the sizes is offered too, so that looking at it changes nothing. */
export function createDentSizeSelection({ prefix, work }: DentsTab, sizes: readonly number[]): Markup {
  const all = [...new Set([...sizes, Number(work.dentsSize)])].toSorted((a, b) => a - b)
  return inputHelper.createDropdownInput(`${prefix}DentsSize`, 'zozavarudu.lbl.hailDamagePressDentsSize', {
    entries: all.map((size) => [size, size]),
    value: work.dentsSize,
    mandatory: true,
  })
}
