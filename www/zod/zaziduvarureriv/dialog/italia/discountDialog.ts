/*
 * Asks for a discount type and a percentage and hands both to the presenter of the positions. The
 * inherited `show` opens the frame and then calls `open`, which fills the form at once because
 * nothing has to be fetched. OK leads to `saveChanges`, whose result decides whether the dialog
 * closes. The limit for the percentage depends on the type, so a change of either field runs the
 * check again.
 */
import { markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { enumItaliaDiscountType } from '../../enum/italiaDiscountType.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import { discountText } from '../../presenter/italiaPositions/columns.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { floatProblem, limitProblem, type Problem } from '../../util/inputHelper/problems.ts'
import { ResultTabDialog } from './resultTabDialog.ts'

const [typeId, percentageId] = ['discountType', 'discountPercentage']
const percentageLabel = 'solvenra.lbl.discountDialog.discountPercentage'
const decimals = 2

/** One discount for the selected rows of the Italian table. It is written into their fields, and saved with the table. */
class DiscountDialog extends ResultTabDialog {
  showDiscountDialog(): void {
    const title = message('solvenra.lbl.discountDialog.title')
    this.show({ title, cancelId: 'btnDiscCancel', okId: 'btnDiscOK', width: 440, height: 'auto' })
  }

  /**
   * Works once the form has been rendered; before that there is no such field to find.
   */
  #field(id: string): HTMLInputElement | HTMLSelectElement {
    return this.$dialog!.querySelector(`#${id}`)!
  }

  open(): void {
    // Must come first, as the fields that get the listeners are created here.
    this.renderDialog()
    const [type, percentage] = [this.#field(typeId), this.#field(percentageId)]
    percentage.addEventListener('input', () => this.validatePercentage())
    type.addEventListener('change', () => {
      // An empty type takes no percentage. The value is cleared before the check, so that the
      // check sees the empty field and not the old number.
      const isEmpty = type.value === enumItaliaDiscountType.EMPTY
      if (isEmpty) percentage.value = ''
      this.validatePercentage()
      inputHelper.setDisabled(percentageId, isEmpty)
    })
  }

  renderDialog(): void {
    const types = Object.values(enumItaliaDiscountType).map((type): DropdownEntry => [type, discountText(type)])
    const form = this.fill(
      markup`${inputHelper.createDropdownInput(typeId, 'solvenra.lbl.discountDialog.discountType', { entries: types, value: enumItaliaDiscountType.S })}${inputHelper.createFloatInput(percentageId, percentageLabel, { decimals, unit: '%' })}`,
    )
    inputHelper.addInputHelpers(form)
  }

  /** Marks the field, and tells what is wrong with it. */
  validatePercentage(): Problem | null {
    // If no number can be read, 0 stands in, which lies within the limits.
    const percentage = inputHelper.getFloatInput(percentageId, decimals) ?? 0
    // More than the whole price can be added, but not taken off.
    const most = this.#field(typeId).value === enumItaliaDiscountType.M ? null : 100
    // What `floatProblem` finds goes before the limits. 120 is over the limit of 100, but with
    // type M there is no upper limit.
    const problem = floatProblem(percentageId, decimals) ?? limitProblem(percentage, 0, most)
    inputHelper.setInvalid(percentageId, problem !== null)
    return problem
  }

  saveChanges(): boolean {
    // Checked again here, because OK can be pressed before either field has fired an event.
    const problem = this.validatePercentage()
    const errors = problem ? [`${message(percentageLabel)}${colon()}${formattingHelper.formatMessage(...problem)}`] : []
    if (this.refuses(errors)) return false
    // Read again without the 0 used in the check, so a missing percentage is passed on as missing.
    const percentage = inputHelper.getFloatInput(percentageId, decimals)
    use('zod.presenter.calcResultPositions').updateDiscounts?.(this.#field(typeId).value, percentage)
    return true
  }
}

export const discountDialog = new DiscountDialog()

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italia.discountDialog': typeof discountDialog
  }
}
