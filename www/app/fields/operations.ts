import type { PatchOperation } from '../shell/types.ts'

const emptyMask = '__-___-___-___-____'

const isEmpty = (value: unknown): boolean =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === emptyMask ||
  (typeof value === 'object' && !(value instanceof Date) && Object.keys(value).length === 0)

/** The edit that stores the value of one field. An emptied field is removed, and the edit says what it was emptied to. */
export const fieldOperation = (path: string, value: unknown): PatchOperation => ({
  op: isEmpty(value) ? 'remove' : 'replace',
  path,
  value,
})

/** An entry of a choice; lists name the key of their entries differently. */
export interface Choice {
  value?: string | null
  key?: string | number | null
  code?: string | number | null
}

const replaceOrRemove = (path: string, value: unknown, isMissing: boolean): PatchOperation =>
  isMissing ? { op: 'remove', path } : { op: 'replace', path, value }

/** A choice is stored as two edits: its text, and its key under the path of its own or the text's path with "_code". */
export function choiceOperations(path: string, choice: Choice | null | undefined, keyPath?: string): PatchOperation[] {
  const text = choice?.value ?? ''
  const key = choice?.key ?? choice?.code ?? ''
  return [
    replaceOrRemove(path, text, text === '' || key === 'null'),
    replaceOrRemove(keyPath ?? `${path}_code`, key, key === '' || key === 'null'),
  ]
}

/** What a typeahead holds: an entry of its list, or the user's own text, which has the key "-1". */
export const typeaheadChoice = (held: Choice | string | null | undefined): Choice | undefined =>
  typeof held === 'string' && held !== '' ? { value: held, code: '-1' } : held || undefined

/** The German type-approval number as it is stored: four characters, "/", three more in capitals. */
export function kbaNumber(typed: string): string {
  const text = typed.replace('/', '')
  const [manufacturer, type] = [text.slice(0, 4), text.slice(4, 7).toUpperCase()]
  return type ? `${manufacturer}/${type}` : manufacturer
}

/** A list of choices as one record: code to text. */
export const choiceRecord = (choices: readonly (Choice | null | undefined)[]): Record<string, unknown> =>
  Object.fromEntries(
    choices.filter((choice) => choice?.code && choice.code !== 'null').map((choice) => [choice!.code, choice!.value]),
  )
