import type { ResultRow } from '../../../calcResult/model/records.ts'
import { isAbsent } from '../../../global/values.ts'
import { isAlternative } from '../../model/chosenAlternative.ts'
import { configurationData } from '../../model/configurationData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { dvnOf, isNotIncluded, kindOf, textOf, timeFields, type Field } from './columns.ts'

const discountFields: Field[] = ['discountPercentage', 'partPriceCorrected', 'discountType', 'discountAsterisk']
const editableCorrections = new Set(['99999', '9999A', '9999B', 'B0004'])
const isTime = (field: Field): boolean => timeFields.some((own) => own === field)

function canBePainted(row: ResultRow): boolean {
  const part = selectablePartsData.partsByDvn[dvnOf(row)]
  return Boolean((Number(part?.dvnLeft) === dvnOf(row) ? part?.rcsLeft : part?.rcsRight)?.includes('L'))
}

function inPosition(row: ResultRow, field: Field): boolean {
  if (isAbsent(row.processNo)) return true
  if (field === 'amount') return false
  // On the web a part is known only once its drawing was loaded; a time that it has shows that it is painted.
  if (!row.partNoItalia) return field !== 'timeVE' || canBePainted(row) || !isAbsent(row.timeVE)
  // Panel work and mechanic's work exclude each other. Where both were delivered, one has to be taken out.
  if (field === 'timeLA') return isAbsent(row.timeME) || !isAbsent(row.timeLA)
  return field !== 'timeME' || isAbsent(row.timeLA) || !isAbsent(row.timeME)
}

function inComponent(row: ResultRow, field: Field): boolean {
  if (field === 'description') return dvnOf(row) !== 0 && !isNotIncluded(row)
  return field === 'partNo' || field === 'partPrice' || discountFields.includes(field)
}

const rules: Record<string, ((row: ResultRow, field: Field) => boolean) | undefined> = {
  E: inPosition,
  M: inPosition,
  B: inComponent,
  A: (_, field) => field === 'description' || isTime(field),
  C: (row, field) =>
    editableCorrections.has(textOf(row, 'partNoItalia')) &&
    (isTime(field) || ['partPrice', 'discountPercentage', 'partPriceCorrected'].includes(field)),
  '/': () => true,
}

export const isEditAllowed = (row: ResultRow, field: Field): boolean =>
  !configurationData.readOnly && Boolean(rules[kindOf(row)]?.(row, field))

/** Number and price of an alternative part are those of its supplier. */
export const isEditAllowedForPartOptimized = (row: ResultRow, field: Field): boolean =>
  !isAlternative(row) || isTime(field)

export const isSelectable = (row: ResultRow): boolean => isEditAllowed(row, 'partNo')
