/*
 * Opens a calculator that turns the area and difficulty of a dent into a working time and hands
 * that to the caller. One shared instance serves the whole program, so opening it again closes the
 * dialog that is still open. Each entry in the form leads to recalculate(), which keeps area,
 * level and time in the instance. OK recalculates once more, checks the area, and then writes to
 * the position and calls the callback.
 */
import { readTypedNumber } from '../../../shared/typedNumber.ts'
import { dialogOf } from '../../global/dialog.ts'
import { createElement } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { configurationData } from '../model/configurationData.ts'
import type { Maybe, RepairPosition } from '../model/records.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { notation } from '../util/formattingHelper/numbers.ts'
import { setFocusToFirstInputRow } from '../util/inputHelper/focus.ts'
import { setInvalid } from '../util/inputHelper/marks.ts'
import { errorText, floatProblem, limitProblem } from '../util/inputHelper/problems.ts'
import { getIntegerInput } from '../util/inputHelper/reading.ts'
import { calculatorButtons } from './calculatorButtons.ts'
import { dentRemovalHours, PREPARATION_TIME, TIME_FACTOR } from './dentRemovalHelp/dentRemovalFormula.ts'
import { chosenLevel, createDentForm } from './dentRemovalHelp/form.ts'

/** The time is a text in the units that the user works with. */
type Callback = (time: string, position: Maybe<RepairPosition>) => void

const [areaId, timeId] = ['area', 'dentRemovalTime']

/** Works out the time for flattening a dent from its area. */
class DentRemovalHelp {
  /**
   * Repeats the imported constant on the instance, so that it can be read through the dialog
   * object.
   */
  readonly PREPARATION_TIME = PREPARATION_TIME
  readonly TIME_FACTOR = TIME_FACTOR
  $dialog: HTMLElement | null = null
  position: Maybe<RepairPosition> = null
  callback: Maybe<Callback> = null
  area = 0
  level = 1
  /** The time as it is shown; 0 without an area. */
  timeUnits: string | 0 = 0

  showDentRemovalHelp(_parent: Maybe<HTMLElement>, position: Maybe<RepairPosition>, callback: Maybe<Callback>): void {
    this.closeDialog()
    const content = createElement(
      createDentForm({
        areaId,
        timeId,
        timeUnit: formattingHelper.getDefaultTimeUnitsLabel(false),
        area: position?.bulge_area,
        level: position?.bulge_area_difficulty_factor,
      }),
    )
    // Has to come before the first recalculate(), which reads the form from $dialog, and after
    // closeDialog(), since closing the old dialog sets $dialog to null.
    Object.assign(this, { $dialog: content, position, callback })
    for (const event of ['input', 'change']) content.addEventListener(event, () => this.recalculate())
    this.recalculate()
    dialogHelper.openSized(
      {
        content,
        title: message('mervalo.lbl.bulgehelp.title'),
        buttons: calculatorButtons('btnDentRemovalCancel', 'btnDentRemovalOK', () => this.save()),
        open: () => setFocusToFirstInputRow(content),
        // Also runs when the dialog is closed by Cancel, so $dialog is set just as long as the
        // form is in use.
        close: () => (this.$dialog = null),
      },
      [400, 'auto', 450, 'auto'],
    )
  }

  closeDialog(): void {
    if (this.$dialog) dialogOf(this.$dialog)?.close()
  }

  recalculate(): void {
    const form = this.$dialog
    if (!form) return
    const input = (id: string) => form.querySelector<HTMLInputElement>(`#${id}`)!
    const typed = readTypedNumber(input(areaId).value, notation(), { decimals: 0 })
    // Text that is no whole number, a negative one and an empty field all count as 0 here. save()
    // tells them apart and reports the first two.
    this.area = typeof typed === 'number' && typed > 0 ? typed : 0
    this.level = chosenLevel(form)
    const hours = dentRemovalHours(this.area, this.level, configurationData.dentRemovalTimes)
    const time = formattingHelper.formatTimeUnits(hours, false, 'hours', 'default')
    // The 0 marks a missing area for save(); the field itself shows the formatted text.
    this.timeUnits = this.area ? time : 0
    input(timeId).value = time
  }

  save(): void {
    this.recalculate()
    // An empty field passes as 0. "2,5" fails the first check for its decimals, "-5" the second
    // for being below 0.
    const problem = floatProblem(areaId, 0) ?? limitProblem(getIntegerInput(areaId) ?? 0, 0, null)
    setInvalid(areaId, problem !== null)
    if (problem) return dialogHelper.showValidationErrors([errorText('mervalo.lbl.bulgehelp_area', problem)])
    const { position, area, level, timeUnits: time } = this
    // Without an area, or in read-only mode, OK just closes the dialog. An earlier area of the
    // position is therefore not erased by emptying the field.
    if (time !== 0 && !configurationData.readOnly) {
      if (position) Object.assign(position, { bulge_area: area, bulge_area_difficulty_factor: level, time })
      // Called after the position has its new values, and also without a position, so a caller can
      // use the calculator for the time alone.
      this.callback?.(time, position)
    }
    this.closeDialog()
  }
}

export const dentRemovalHelp = new DentRemovalHelp()

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.dentRemovalHelp': typeof dentRemovalHelp
  }
}
