/** Cells in which a position is changed. Those that it has no use for are empty. */
import { fixedDecimals } from '../../../global/digits.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { isPaintedArea } from '../../model/commonFieldData/paintMaterial.ts'
import { getPartNoWhenEmpty, getPriceWhenEmpty } from '../../model/commonFieldData/parts.ts'
import { workTimeKinds } from '../../model/commonFieldData/workTimeKinds.ts'
import type { FieldCallback, FieldName, FieldValue } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import { hasField } from './editRules.ts'
import { contextOf, draw, plainValue, register } from './fields.ts'
import type { DamageScope, TableKey, WorkingRow } from './types.ts'

/** Of the longest amount with its decimals. */
const sortedDigits = 16

/** Sorts by the way to enter the work first, then by the amount. */
function sortTextOfWork(kindField: FieldName, key: TableKey, row: WorkingRow): string {
  const kind = Number(plainValue(kindField, key, row, row.manualWorkTime))
  const member = workTimeKinds[kind]?.member
  if (!member) return String(kind)
  const value = Number(row[member] ?? 0)
  const text = fixedDecimals(value, 3).replace('.', () => localizationData.decimalSeparator)
  return `${kind}|${text.padStart(sortedDigits, '0')}`
}

/** What is entered for the work of each repair code. */
const workFields: Record<string, FieldName[]> = {
  E: ['workTimeType', 'workTime', 'supplementDifficulty', 'workTimeAdd', 'workTimeSubtract', 'workFlat'],
  I: ['workTimeType', 'workTime', 'workTimeAdd', 'workTimeSubtract', 'workFlat'],
  '/': ['workTimeType', 'workTime', 'workFlat', 'workFlatWithMaterial'],
}
const otherWorkFields: FieldName[] = ['workTimeType', 'workTime', 'workFlat', 'workTimeAdd', 'workTimeSubtract']

/** Work on these may have a flat price. An outside firm's mostly has one. */
const typesWithWorkKinds: readonly InputType[] = [inputTypes.GRAPHICAL, inputTypes.MANUAL, inputTypes.EXTERNAL]

/** Their quantity stands in another table, and multiplies the time. */
const typesByPiece: readonly InputType[] = [inputTypes.IFL, inputTypes.TREATMENT]

function drawWorkTime(key: TableKey, row: WorkingRow): Markup {
  const { type, repairCode } = row
  const isSimple = !typesWithWorkKinds.includes(type)
  const code = repairCode ?? ''
  const names = isSimple ? (['workTime'] as const) : (workFields[code] ?? otherWorkFields)
  for (const name of names) register(name, key, row)
  // The work may need a price or do without one.
  if (!isSimple && (code === 'E' || code === '/')) register('price', key, row)
  return markup`${names.map((name) =>
    draw(name, key, row, {
      mandatory: name === 'workTimeType' || (!isSimple && code === '/'),
      withUnit: name !== 'workTimeType',
    }),
  )}${typesByPiece.includes(type) && markup`<div class="zidAdTableInputHint">${message('vehicleRepair.lbl.costRates.mode.PER_UNIT')}</div>`}`
}

/** What counts stands in the empty input, so rows are also sorted and found by it. */
const shownWhenEmpty: Partial<Record<FieldName, FieldCallback<FieldValue>>> = {
  price: getPriceWhenEmpty,
  partNumber: getPartNoWhenEmpty,
}

/** Draws some fields side by side; the first is the one that is changed. */
const input =
  (...names: [FieldName, ...FieldName[]]) =>
  (key: TableKey, data: FieldValue, purpose: string, row: WorkingRow) => {
    const [name] = names
    if (!hasField(row, name)) return ''
    register(name, key, row)
    return purpose === 'display'
      ? markup`${names.map((each) => draw(each, key, row))}`
      : (plainValue(name, key, row, data) ?? shownWhenEmpty[name]?.(contextOf(name, key, row)))
  }

export const inputCells = {
  renderDefaultInputField: (key, field, data, purpose, row) => input(field)(key, data, purpose, row),

  renderPartNumber(key, data, purpose, row) {
    if (row.type !== inputTypes.MAINTENANCE) return input('partNumber', 'defaultPartNumber')(key, data, purpose, row)
    register('partNumber', key, row)
    return purpose === 'display' ? draw('defaultPartNumber', key, row) : plainValue('defaultPartNumber', key, row, null)
  },

  renderPrice: input('price', 'defaultPrice', 'noDefaultPrice'),

  renderWorkTime(key, _, purpose, row) {
    if (!hasField(row, 'workTime')) return ''
    return purpose === 'display' ? drawWorkTime(key, row) : sortTextOfWork('workTimeType', key, row)
  },

  renderLacquerTime(key, _field, _, purpose, row) {
    if (purpose !== 'display') return sortTextOfWork('lacquerTimeType', key, row)
    for (const name of ['lacquerTimeType', 'lacquerTime', 'lacquerFlatWithMaterial'] as const) register(name, key, row)
    return markup`${draw('lacquerTimeType', key, row, { mandatory: true })}${draw('lacquerTime', key, row, {
      withUnit: true,
    })}${draw('lacquerFlatWithMaterial', key, row, { mandatory: true, withUnit: true })}`
  },

  renderLacquerMaterial(key, _field, data, purpose, row) {
    const method = activityRelatedData.getLacquerMethod()
    if (method !== 'manufacturer' && method !== 'euro' && method !== 'azt') return ''
    const isByArea = method === 'manufacturer'
    const name = isByArea ? 'lacquerSurface' : 'lacquerMaterial'
    const cell = input(name)(key, data, purpose, row)
    // The title says what the others are.
    const isOther = purpose === 'display' && cell !== '' && isPaintedArea(contextOf(name, key, row)) !== isByArea
    return isOther ? draw(name, key, row, { withUnit: true }) : cell
  },
} satisfies Partial<DamageScope>
