/** Some parts can be painted only when their length and width are known. These are entered once, for all variants. */
import { markup, noMarkup, type Markup } from '../../../../global/markup.ts'
import { use } from '../../../../modules.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { getMeasureData, measureText } from '../../../model/commonFieldData/measures.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { collectErrors, createSubTitle, showText } from '../hailPosDetails/inputs.ts'
import { methodKeys } from './methodFormula.ts'
import type { HailDetailPanelDE } from './panel.ts'
import type { Measures } from './positions.ts'

type Panel = HailDetailPanelDE
type Prefix = 'prePress' | 'replace'

/** What is worked out anew when the measures have changed. */
interface Updates {
  prePress?: boolean
  replace?: boolean
}

const fields = ['length', 'width', 'measuresSelection']

/**
 * The measures are kept on painting positions, one for each of the two tabs.
 */
const lacquerOf = ({ positions }: Panel, prefix: Prefix) =>
  prefix === 'replace' ? positions.posReplaceLacquer : positions.posPrePressLacquer

/**
 * Built from the replacement whichever tab asks, so both tabs agree on whether measures are needed
 * and in which unit.
 */
const contextOf = (panel: Panel) =>
  inputHelper.getContext('length', 'replace', lacquerOf(panel, 'replace'), { part: panel.part })

/** Wherever ordinary painting of the part asks for them. */
export const requiresMeasures = (panel: Panel): boolean => getMeasureData(contextOf(panel)).showLength

/** Some kinds of vehicle are measured in millimetres. */
export const unitsPerMetre = (panel: Panel): number => (getMeasureData(contextOf(panel)).lengthUnit === 'mm' ? 1000 : 1)

/**
 * A length or width of 0 counts as not entered. One of the two is enough to make this false.
 */
export const lacksMeasures = (panel: Panel): boolean =>
  requiresMeasures(panel) && !panel.measures.length && !panel.measures.width

/**
 * Knows the fields of the pre-pressing tab alone: `prePresslength` is one, `replacelength` is not.
 */
export const isMeasureField = (id: string): boolean => fields.some((name) => id === `prePress${name}`)

export function createMeasuresInput(panel: Panel, prefix: Prefix): Markup {
  if (!requiresMeasures(panel)) return noMarkup
  return markup`${createSubTitle('zozavarudu.lbl.measuresTitle')}${fields.map((name) =>
    inputHelper.createFieldHtml(name, prefix, lacquerOf(panel, prefix), { part: panel.part }),
  )}${inputHelper.createButton(`${prefix}UpdateMeasures`, null, { text: 'vehicleRepair.lbl.updateMeasures' })}`
}

/**
 * The button also serves as the sign that a tab has fields for measures, since
 * `createMeasuresInput` draws both or neither.
 */
const buttonOf = (panel: Panel, prefix: Prefix) => panel.element.querySelector(`#${prefix}UpdateMeasures`)

export function addMeasuresHandlers(panel: Panel, prefix: Prefix): void {
  const button = buttonOf(panel, prefix)
  if (!button) return
  for (const name of fields) inputHelper.initField(name, prefix, lacquerOf(panel, prefix), { part: panel.part })
  // A click works out both variants anew, because the measures are shared by them.
  button.addEventListener('click', () => {
    const errors = collectErrors(() => submitMeasures(panel, prefix, { prePress: true, replace: true }))
    if (errors.length > 0) use('zod.util.dialogHelper').showValidationErrors(errors)
  })
}

/** Takes over the measures of a tab, if it has any and both can be read. */
export function submitMeasures(panel: Panel, prefix: Prefix, updates: Updates = {}): void {
  if (!buttonOf(panel, prefix)) return
  // Read into a copy, so that a wrong entry doesn't reach the position.
  const entered = { ...toRecord(lacquerOf(panel, prefix)) }
  // `map` goes through all the fields even after an error, so the user sees every complaint at
  // once.
  const errors = fields.map((name) => inputHelper.submitField(name, prefix, entered, { part: panel.part }))
  const { length = null, width = null, unit, control } = entered
  // Unchanged measures stop here too, which saves a needless comparison.
  if (errors.some(Boolean) || (length === panel.measures.length && width === panel.measures.width)) return
  // Unit and control belong to the painting of this tab; length and width go to all positions
  // below.
  Object.assign(lacquerOf(panel, prefix), { unit, control })
  updateMeasuresInPositions(panel, { length, width })
  // Reads `panel.measures`, so it has to follow the update of the positions.
  updateMeasuresInInput(panel)
  if (updates.replace) panel.compareReplacement()
  if (updates.prePress) panel.recalculate('prepress')
}

/** A CIVD repair has the measures of the damage, which only start as those of the part. */
export function updateMeasuresInPositions(panel: Panel, measures: Measures): void {
  const { posPrePress, ...others } = panel.positions
  // Under CIVD the repair is passed over once it has a length or width of its own. While it has
  // neither, it takes those of the part as a start.
  const hasOwn = panel.choice.selectedMethod === methodKeys.CIVD && (posPrePress.length || posPrePress.width)
  for (const position of [...Object.values(others), ...(hasOwn ? [] : [posPrePress])]) Object.assign(position, measures)
  panel.measures = measures
}

export function updateMeasuresInInput(panel: Panel): void {
  const { length, width } = panel.measures
  // Asks for the type and not for truth, so that a 0 is shown as a number and a missing measure as
  // an empty field.
  const text = (measure: Measures['length']) =>
    typeof measure === 'number' ? measureText(measure, contextOf(panel)) : ''
  for (const prefix of ['replace', 'prePress']) {
    showText(`${prefix}length`, text(length))
    showText(`${prefix}width`, text(width))
    const sizes = panel.element.querySelector<HTMLSelectElement>(`#${prefix}measuresSelection`)
    // The options are keyed by both measures, such as `2|1.25`. Without a match the selection is
    // emptied, so it doesn't go on showing a size that no longer holds.
    if (sizes) sizes.value = [...sizes.options].find(({ value }) => value === `${length}|${width}`)?.value ?? ''
  }
  panel.formOf('prepress')?.showMeasures?.(panel.dentsTab('prepress'))
}
