/** What the rows show: a column for each kind of value, filled as the repair code needs it. */
import { message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { commonFieldData } from '../../model/commonFieldData.ts'
import type { FieldName } from '../../model/fields.ts'
import type { RepairPosition } from '../../model/records.ts'
import { manualTable, type ManualTable } from './types.ts'

export interface Column {
  /** Percent of the table. */
  width: number
  /** Stands in this column where the repair code has it. */
  alternative?: FieldName
  alternativeInHeader?: true
  withUnits?: true
}

const columns = {
  edit: { width: 7 },
  repairCode: { width: 4 },
  processName: { width: 21, alternative: 'processNameDamageScope' },
  workTimeType: { width: 16, alternative: 'lacquerTimeType' },
  workType: { width: 6, alternative: 'lacquerLevel', alternativeInHeader: true },
  amount: { width: 5, alternative: 'spotCount' },
  partNumber: { width: 9 },
  price: { width: 9, alternative: 'lacquerMaterial', alternativeInHeader: true, withUnits: true },
  discount: { width: 7 },
  newForOld: { width: 9 },
  workNumber: { width: 5 },
} as const satisfies Record<string, Column>
export type ColumnName = keyof typeof columns

/** Beside a price a percentage must not be taken for an amount. */
function labelOf(field: FieldName): string {
  const { label, type } = commonFieldData[field]
  return message(label ?? '') + (type === 'percentage' ? ' %' : '')
}

/** Says what a field is, or the repair code. */
export const titleOf = (name: FieldName | 'repairCode'): string =>
  name === 'repairCode' ? message('vehicleRepair.lbl.repairCodeShortcut') : labelOf(name)

export function headerOf(name: Exclude<ColumnName, 'edit'>): string {
  const { alternative, alternativeInHeader }: Column = columns[name]
  const titles = [titleOf(name), ...(alternative && alternativeInHeader ? [titleOf(alternative)] : [])]
  return [...new Set(titles)].join(' / ')
}

const described = ['processNameDamageScope', 'workTimeType'] as const
const repair = [...described, 'workType', 'workNumber'] as const

const fieldsByCode: Readonly<Record<string, readonly FieldName[]>> = {
  E: [...repair, 'amount', 'partNumber', 'price', 'discount', 'newForOld'],
  I: repair,
  A: repair,
  '/': [...repair, 'price'],
  N: [...repair, 'price', 'discount'],
  R: [...described, 'workType', 'price'],
  K: ['processNameDamageScope', 'discount'],
  C: ['processNameDamageScope', 'spotCount', 'workNumber'],
}

/** The ways to enter a time stand side by side, and only the chosen one is seen. */
const timeFields: Partial<Record<FieldName, readonly FieldName[]>> = {
  workTimeType: ['workTimeType', 'workTime', 'workFlat'],
  lacquerTimeType: ['lacquerTimeType', 'lacquerTime', 'lacquerFlatWithMaterial'],
}

export function fieldsInCell(field: FieldName, { repairCode }: RepairPosition): readonly FieldName[] {
  const fields = timeFields[field] ?? [field]
  const hasFlatPrice = field === 'workTimeType' && (repairCode === '/' || repairCode === 'R')
  return hasFlatPrice ? [...fields, 'workFlatWithMaterial'] : fields
}

/** What dents cost is entered with them, since each method makes something else of a time or a price. The list only shows it. */
export const isOfDents = ({ type, repairCode }: RepairPosition): boolean =>
  type === inputTypes.HAIL_DAMAGE && repairCode === 'I'

export const fieldsOf = (position: RepairPosition): readonly FieldName[] =>
  isOfDents(position) ? ['processNameDamageScope', 'workNumber'] : manualTable.getDataPerRc(position.repairCode)

export const fieldsInRow = (position: RepairPosition): FieldName[] =>
  fieldsOf(position).flatMap((field) => fieldsInCell(field, position))

/** Of every kind of work. */
export const fieldsInRows = (): FieldName[] =>
  [...Object.keys(fieldsByCode), 'L'].flatMap((repairCode) => fieldsInRow({ type: inputTypes.MANUAL, repairCode }))

export const contents = {
  getColumns: () => columns,

  getDataPerRc(repairCode) {
    if (repairCode === 'L' || repairCode === 'M') return manualTable.getDataPerRcLacquerManual()
    return fieldsByCode[repairCode ?? ''] ?? [...described, 'workNumber']
  },

  getDataPerRcLacquerManual() {
    const fields = ['processNameDamageScope', 'lacquerTimeType', 'lacquerMaterial', 'discount', 'newForOld'] as const
    const isEuro = activityRelatedData.getLacquerMethod() === 'euro'
    return [...fields, 'workNumber', ...(isEuro ? (['lacquerLevel'] as const) : [])]
  },
} satisfies Partial<ManualTable>
