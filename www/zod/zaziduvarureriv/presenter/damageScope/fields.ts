/** The fields of the catalogue as cells of a table. */
import type { FieldContext, FieldName, FieldValue } from '../../model/fields.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { positionsData } from '../../model/positionsData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import type { Markup } from '../../../global/markup.ts'
import { hasDvn } from './rows.ts'
import {
  damageScope,
  type CellContent,
  type DamageScope,
  type RowContext,
  type TableKey,
  type WorkingRow,
} from './types.ts'

/**
 * Row 4 among the materials gets the prefix zidAdDS_mat_4-, to which the name of the field is
 * added. Other code finds the twin of an input by swapping _mat_ and _pos_ in such an id, so the
 * pattern must stay. Related positions are looked up by description first and by number second;
 * additional work with a number skips the description.
 */
function createContext(pos: WorkingRow, key: TableKey): RowContext {
  const { typesWithDvn, typesWithManualPos, positionsByProcessNumber, getManPositionsByDesc } = positionsData
  const { type, processNumber, processName } = pos
  const isPart = typesWithDvn.includes(type) && hasDvn(pos)
  const isListedWork = isPart && type === inputTypes.ADDITIONAL
  const isDescribed = typesWithManualPos.includes(type) && Boolean(processName) && !isListedWork
  return {
    prefix: `zidAdDS_${key}_${pos._index}-`,
    pos,
    fields: [],
    part: (isPart && selectablePartsData.partsByDvn[processNumber!]) || null,
    relatedPos:
      (isDescribed && getManPositionsByDesc(processName)) ||
      (isPart && positionsByProcessNumber[processNumber!]) ||
      null,
  }
}

/** From now on the field is set up with the row, and stored with it. */
export function register(field: FieldName, key: TableKey, row: WorkingRow): void {
  // Cells can be asked for more than once, and a name listed twice would have its input set up
  // twice.
  const { fields } = damageScope.getRowContextData(row._index, key)
  if (!fields.includes(field)) fields.push(field)
}

/**
 * The field context is made anew on each call, while prefix, part and related positions come from
 * the stored row context.
 */
export function contextOf(field: FieldName, key: TableKey, row: WorkingRow): FieldContext {
  const { prefix, part, relatedPos } = damageScope.getRowContextData(row._index, key)
  return inputHelper.getContext(field, prefix, row, { part, relatedPositions: relatedPos, isInTable: true })
}

export function draw(
  field: FieldName,
  key: TableKey,
  row: WorkingRow,
  { mandatory = false, withUnit = false } = {},
): Markup {
  const { prefix, part, relatedPos } = damageScope.getRowContextData(row._index, key)
  return inputHelper.createFieldHtml(field, prefix, row, {
    part,
    relatedPositions: relatedPos,
    mandatory,
    isInTable: true,
    appendUnits: withUnit,
  })
}

/** What to sort and search by: the computed value, else the cell's. */
export function plainValue(field: FieldName, key: TableKey, row: WorkingRow, data: FieldValue): FieldValue {
  const context = contextOf(field, key, row)
  return context.fieldData.getValue ? context.fieldData.getValue(context) : data
}

export const fields = {
  getRowContextData(rowIndex, key) {
    // Created at the first request and then kept, so the row must already stand in positions at
    // its _index. Part and related positions stay as they were found then, even if the description
    // changes later.
    const contexts = (damageScope.rowContexts[rowIndex] ??= {})
    return (contexts[key] ??= createContext(damageScope.positions[rowIndex]!, key))
  },

  getFieldValue(field, key, row): CellContent {
    register(field, key, row)
    const context = contextOf(field, key, row)
    const { fieldData } = context
    // A computed value goes before the stored one. If the field has a list of entries, the cell
    // shows the label of the matching entry; both sides are compared as strings, so 2 finds '2'.
    // Without a match the bare value is shown.
    const value = fieldData.getValue ? fieldData.getValue(context) : (row[fieldData.field ?? ''] as FieldValue)
    const entry = fieldData.getEntries?.(context)?.find(([each]) => String(each) === String(value))
    return entry?.[1] ?? value
  },

  initTableFields() {
    for (const contexts of Object.values(damageScope.rowContexts)) {
      for (const { prefix, pos, part, relatedPos, fields: names } of Object.values(contexts)) {
        for (const name of names)
          inputHelper.initField(name, prefix, pos, {
            part,
            relatedPositions: relatedPos,
            changeCallback: damageScope.checkModifications,
            isInTable: true,
          })
      }
    }
    // Relies on the change handling set up above: what is typed among the materials is merely
    // copied to the input of the work and announced there.
    coupleDescriptions()
  },
} satisfies Partial<DamageScope>

const deletionDelay = 100

/** A position among the materials and the work has one description, which is checked and stored where the work is. */
function coupleDescriptions(): void {
  // Finds only inputs that are on the page, so rows that are filtered out at this moment are not
  // coupled.
  const inputs = damageScope.element!.querySelectorAll<HTMLInputElement>(
    'input[id^="zidAdDS_mat_"][id$="-processNameDamageScope"]',
  )
  for (const input of inputs) {
    // A material whose row has no description input among the work is left as it is.
    const other = document.getElementById(input.id.replace('_mat_', '_pos_')) as HTMLInputElement | null
    if (!other) continue
    // At the start the text of the work wins; from then on each entry here overwrites it.
    input.value = other.value
    const copy = (): void => {
      other.value = input.value
      other.dispatchEvent(new Event('change', { bubbles: true }))
    }
    input.addEventListener('input', copy)
    input.addEventListener('change', copy)
    // Some keyboards delete without telling.
    input.addEventListener(
      'keydown',
      ({ key }) => {
        // The key is reported before the character is gone. Copied at once, "door" would still
        // arrive as "door" instead of "doo", hence the short wait.
        if (key === 'Backspace' || key === 'Delete') setTimeout(copy, deletionDelay)
      },
      { capture: true },
    )
  }
}
