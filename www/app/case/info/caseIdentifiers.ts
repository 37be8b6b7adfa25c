import type { Option } from '../../shell/types.ts'

/** Stands for no identifier, in the list and in stored cases. */
export const emptyIdentifier: Option = { code: '00000000-0000-0000-0000-000000000000', value: '' }

/** The choices for a case: its own identifier stays one of them when the company has given it up. */
export function identifierChoices(list: readonly Option[], held: Partial<Option> | null | undefined): Option[] {
  const choices = [emptyIdentifier, ...list.map(({ code, value }) => ({ code, value }))]
  if (held?.code && !choices.some(({ code }) => code === held.code))
    choices.push({ code: held.code, value: held.value ?? '' })
  return choices
}
