/** The form for one dent: its area, how hard it is to flatten, and the time. Who shows it works out the time. */
import '../../css/calculators.css'
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { integerInput } from '../../util/inputHelper/controls.ts'
import { endInputRow, startInputRow } from '../../util/inputHelper/rows.ts'

interface DentForm {
  areaId: string
  /** In place of the input for a whole number. */
  areaField?: Markup
  timeId: string
  timeUnit: string
  /**
   * Fills the default input for a whole number. With an `areaField` it is not read, so that field
   * has to bring its own value.
   */
  area?: number | null
  /** Medium, unless it is 1 or 3. */
  level?: unknown
}

/**
 * The position plus one is the level, from 1 to 3, and `dentRemovalHours` counts the same way to
 * pick a time. The names are also the ends of the message keys, so a new order or name affects
 * more than this list.
 */
const levelNames = ['easy', 'medium', 'heavy']
const medium = 2

const drawLevel = (level: number, name: string, isChosen: boolean): Markup =>
  markup`<label><input type="radio" name="level" id="level${level}" value="${level}"${attribute(
    'checked',
    isChosen && '',
  )}>${message(`mervalo.lbl.bulgehelp.dfactor.${name}`)}</label>`

export function createDentForm({ areaId, areaField, timeId, timeUnit, area, level }: DentForm): Markup {
  // The level is untyped and may be text or absent: "3" finds the name at index 2 and becomes 3,
  // while undefined becomes NaN, finds no name and falls back to 2.
  const chosen = levelNames[Number(level) - 1] ? Number(level) : medium
  const difficulty = message('mervalo.lbl.bulgehelp.dfactor')
  return markup`<div class="zidAdForm zidAdDentForm">
    ${startInputRow(areaId, 'mervalo.lbl.bulgehelp_area')}${areaField ?? integerInput({ id: areaId, value: area, min: 0 })}${endInputRow()}
    <div class="zidAdExtSelInputRow" role="radiogroup" aria-label="${difficulty}">
      <span class="zidAdExtSelLabel zidAdDotLeader">${difficulty}</span>
      <div class="zidAdDentLevels">${levelNames.map((name, index) => drawLevel(index + 1, name, index + 1 === chosen))}</div>
    </div>
    ${startInputRow(timeId, 'mervalo.lbl.bulgehelp.worktime', { unit: timeUnit })}<input type="text" id="${timeId}"
      class="zidAdDialogInput zidAdExtSelTime zidAdCalculatedTime" readonly tabindex="-1">${endInputRow()}
  </div>`
}

/**
 * The value of a radio button is text, hence the conversion. With nothing ticked the answer is 2,
 * the same default as in the form.
 */
export const chosenLevel = (form: ParentNode): number =>
  Number(form.querySelector<HTMLInputElement>('[name="level"]:checked')?.value ?? medium)
