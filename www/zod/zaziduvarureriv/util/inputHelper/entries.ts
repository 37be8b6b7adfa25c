import type { Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { DropdownEntry, MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import { common } from './commonFields.ts'
import { isSet, type Flag } from './elements.ts'

export const { row } = common

/** A selection stands in a row when it has a label, else alone. */
export const inRow = (id: string, label: Maybe<MessageString>, mandatory: Flag, select: Markup): Markup =>
  isSet(label) ? row(id, label, mandatory, false, null, select) : select

/** The entries whose labels are the texts of one key family. */
export const textEntries = (values: readonly (string | number)[], keyPrefix: string): DropdownEntry[] =>
  values.map((value) => [value, message(`${keyPrefix}${value}`)])
