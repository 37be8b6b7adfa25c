import { message } from '../../../global/zavInstance.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import { common } from './commonFields.ts'

export const { row } = common

/** The entries whose labels are the texts of one key family. */
export const textEntries = (values: readonly (string | number)[], keyPrefix: string): DropdownEntry[] =>
  values.map((value) => [value, message(`${keyPrefix}${value}`)])
