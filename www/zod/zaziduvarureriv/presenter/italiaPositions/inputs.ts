/** The inputs alone hold the user's edits. A field that can't be edited has a hidden one. */
import { formattingHelper } from '../../util/formattingHelper.ts'
import { calcResultPositions } from '../calcResultPositions/types.ts'
import { inputId } from './cells.ts'
import type { Field } from './columns.ts'

type Input = HTMLInputElement | HTMLSelectElement

export const inputOf = (field: Field, index: number): Input =>
  calcResultPositions.table.body!.rows[index]!.querySelector<Input>(`#${inputId(field, index)}`)!

const isBox = (input: Input): input is HTMLInputElement => input.type === 'checkbox'

export function typedText(field: Field, index: number): string {
  const input = inputOf(field, index)
  return isBox(input) && !input.checked ? '' : input.value.trim()
}

export const typedNumber = (field: Field, index: number): number | null =>
  formattingHelper.parseFloat(typedText(field, index))

export function setText(field: Field, index: number, text: string): void {
  const input = inputOf(field, index)
  if (isBox(input)) input.checked = text !== ''
  else input.value = text
  if (input.type === 'hidden') input.nextElementSibling!.textContent = text
}
