/*
 * Lets the user enter how often each piece of additional work was done and keeps the answer as
 * manual positions. The catalogue is loaded first, then openWithData draws one row with an input
 * per item. On saving, all fields are checked before any is stored, and the main controller is
 * told once if a position was written or removed. Item and position are matched by description and
 * the repair code 'A', so no link between them is stored.
 */
import { noMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { createNewManualPosition } from '../../controller/positionsController/newPositions.ts'
import { addPosition, changePosition, removePosition } from '../../controller/positionsController/store.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { showListTable } from '../../util/dataTableHelper/listTable.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { errorText, floatProblem, limitProblem } from '../../util/inputHelper/problems.ts'
import { ResultTabDialog } from './resultTabDialog.ts'

type Item = NonNullable<typeof addDialogData.italiaAddWork>[number]

const tableId = 'zidAdItaliaWorkTable'

const items = (): Item[] => addDialogData.italiaAddWork ?? []
const inputIdOf = ({ id }: Item): string => `zidAdItAddTime${id}`
const positionOf = ({ desc }: Item) => positionsData.getManPositionByDescAndRc(desc, 'A')
/**
 * An empty field counts as 0, which means that the work was not done.
 */
const typedAmountOf = (item: Item): number => inputHelper.getIntegerInput(inputIdOf(item)) ?? 0

function errorOf(item: Item): string | null {
  const { desc, max } = item
  const amount = typedAmountOf(item)
  // No decimals are allowed, so 2.5 is refused before the amount is compared with anything. The
  // second check refuses amounts below 0 and sets no upper limit.
  const problem = floatProblem(inputIdOf(item), 0) ?? limitProblem(amount, 0, null)
  if (problem) return errorText(`*${desc}`, problem)
  // An item without a maximum may have any amount. With a maximum of 2, the amount 2 passes and 3
  // gets the message that names item and limit.
  if (amount <= (max ?? Infinity)) return null
  const before = message('solvenra.lbl.additionalWorkingTimeFailureBoxInfoFirstPart')
  const after = message('solvenra.lbl.additionalWorkingTimeFailureBoxInfoSecondPart')
  return `${before}${desc}${after} ${formattingHelper.formatInteger(max)}`
}

/** How often each item of the insurers' list of additional work was done. */
class AdditionalWorkDialog extends ResultTabDialog {
  /** The items whose field held an amount at first. A user's own line may have an item's name and none; it is not to be removed. */
  #counted = new Set<Item>()

  showAdditionalWorkDialog(): void {
    const title = message('solvenra.lbl.additionalWorkingTimeTitle')
    this.show({ title, cancelId: 'btnEqCancel', okId: 'btnEqOK', width: 600, height: 500 })
  }

  open(): void {
    // Drawing is passed on as a callback, because the list may still have to be fetched.
    this.withCatalogue('italiaAddWork', () => this.openWithData())
  }

  openWithData(): void {
    // Must be taken before anything is stored, as it records the state at opening. The set
    // compares the item objects themselves, so it relies on the list staying the same one until
    // the dialog is saved.
    this.#counted = new Set(items().filter((item) => positionOf(item)?.amount))
    const form = this.fill(noMarkup)
    const unit = formattingHelper.getDefaultTimeUnitsLabel()
    showListTable(form, tableId, items(), {
      searching: false,
      // The inputs hold what was typed, so their rows must outlast sorting.
      deferRender: false,
      order: [[0, 'asc']],
      columns: [
        {
          title: message('solvenra.lbl.additionalWorkingTimeColDescription'),
          data: 'desc',
          className: 'dataTableLeft',
          render: dataTableHelper.renderString,
        },
        {
          title: message('solvenra.lbl.additionalWorkingTimeColAmount'),
          data: 'id',
          width: '50px',
          className: 'dataTableRight',
          render: (_, purpose, item) => this.renderUserAmount(purpose, item),
        },
        {
          title: `${message('solvenra.lbl.additionalWorkingTimeColWorkingTime')} (${unit})`,
          data: 'time',
          width: '50px',
          className: 'dataTableRight',
          render: dataTableHelper.renderTime,
        },
      ],
    })
    dataTableHelper.addHeaderTooltips(tableId)
    // Relies on every row having its input by now, which deferRender: false provides; a missing
    // one would throw here.
    for (const item of items()) document.getElementById(inputIdOf(item))!.ariaLabel = item.desc
    inputHelper.addInputHelpers(form, true)
  }

  renderUserAmount(purpose: string, item: Item): Markup | number {
    const amount = positionOf(item)?.amount
    // The table also asks for values to sort by. Those are the stored amounts as numbers, with 0
    // for none; only the display gets an input.
    if (purpose !== 'display') return amount ?? 0
    return inputHelper.createIntegerInput(inputIdOf(item), null, { value: amount, min: 0, max: item.max })
  }

  /** Answers whether the item has, or had, a position. */
  #store(item: Item): boolean {
    const [amount, stored] = [typedAmountOf(item), positionOf(item)]
    // An amount of 0 removes a position only if its field was filled at opening. The answer is
    // then whether the removal succeeded; an item without a position answers false.
    if (!amount) return Boolean(stored && this.#counted.has(item) && removePosition(stored.internalId, true))
    // The catalogue's time is for doing the work once: 0.5 done 3 times is stored as 1.5.
    const values = { type: inputTypes.ADDITIONAL, amount, time: item.time * amount, italiaPart: true }
    // A position found by its description is changed in place, so no second line of the same name
    // arises.
    if (stored) changePosition(stored, values)
    else addPosition({ ...createNewManualPosition('A'), processName: item.desc, ...values }, true)
    return true
  }

  saveChanges(): boolean {
    // Visits every field even after an error, so that all errors are told together in the order of
    // the list and corrected fields lose their mark. The empty list drops out of the flatMap.
    const errors = items().flatMap((item) => {
      const error = errorOf(item)
      inputHelper.setInvalid(inputIdOf(item), error !== null)
      return error ?? []
    })
    if (this.refuses(errors)) return false
    // All items are stored before the result is looked at. Calling #store inside `some` would stop
    // at the first true and leave the rest unsaved.
    const changes = items().map((item) => this.#store(item))
    if (changes.includes(true)) use('zod.controller.mainEventController').positionsModified(true)
    return true
  }
}

export const additionalWorkDialog = new AdditionalWorkDialog()

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italia.additionalWorkDialog': typeof additionalWorkDialog
  }
}
