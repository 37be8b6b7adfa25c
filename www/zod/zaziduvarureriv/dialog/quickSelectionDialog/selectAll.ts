/*
 * Runs the select-all button that each side group has. A press collects the unlocked boxes of that
 * side and works out what it could mean; if there is more than one meaning, the user is asked. The
 * chosen boxes are then switched through dialog.toggle, as single ticks, and the buttons are
 * brought up to date.
 */
import { openDialog } from '../../../global/dialog.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { getConflictingRcs } from '../../controller/positionsController/repairCodes.ts'
import { checkPosRcExists, groupOf, isChecked, isLocked, sideName } from './states.ts'
import { dialog, find, sideGroups, type QuickSelectionDialog, type SideGroup, type RowSide } from './types.ts'

/** What a press on a select-all button may mean, and the boxes that it would switch. */
interface Option {
  name: 'remove' | 'addAll' | 'addNonConcurring'
  boxes: RowSide[]
}

/** Hail damage is entered part by part. */
const boxesOf = (side: SideGroup): RowSide[] =>
  dialog.selectedRc === 'hail' ? [] : dialog.boxes.filter((box) => groupOf(box) === side && !isLocked(box.dvn))

/** Whether a tick would take other work away from the part. */
function isConcurring({ dvn }: RowSide): boolean {
  const code = dialog.selectedRc
  // Looks at conflicts from the other direction too: hail and goodwill count when their own lists
  // name the selected code, even if the list of that code doesn't name them.
  const groups = ['hail', 'goodwill'].filter((group) => getConflictingRcs(group).includes(code))
  return [...getConflictingRcs(code), ...groups].some((other) => checkPosRcExists(dvn, other))
}

/**
 * With five boxes, two of them ticked and one of the other three concurring, the options are
 * remove with 2 boxes, addAll with 3 and addNonConcurring with 2. The last is offered only when it
 * differs from addAll, and it may then hold no boxes.
 */
function optionsOf(boxes: RowSide[]): Option[] {
  const checked = boxes.filter(({ dvn }) => isChecked(dvn))
  const unchecked = boxes.filter(({ dvn }) => !isChecked(dvn))
  const free = unchecked.filter((box) => !isConcurring(box))
  const options: (Option | false)[] = [
    checked.length > 0 && { name: 'remove', boxes: checked },
    unchecked.length > 0 && { name: 'addAll', boxes: unchecked },
    free.length < unchecked.length && { name: 'addNonConcurring', boxes: free },
  ]
  return options.filter((option) => option !== false)
}

/** Nothing when the user closes the question. */
function ask(side: SideGroup, options: Option[]): Promise<Option | undefined> {
  return new Promise((resolve) => {
    const content = createElement(
      markup`<div class="zidAdQuickSelQuestion">${options.map(
        ({ name }) =>
          markup`<button type="button" class="zidAdExtSelBtn">${message(`vehicleRepair.lbl.fastPartSelection.${name}`)}</button>`,
      )}</div>`,
    )
    const question = openDialog({
      content,
      title: `${message('zozavarudu.lbl.all.parts')} - ${sideName(side)}`,
      resizable: false,
      close: () => resolve(undefined),
    })
    // The buttons were drawn in the order of the options, so the index links the two.
    options.forEach((option, index) =>
      content.children[index]!.addEventListener('click', () => {
        // Has to come before close, whose handler resolves with undefined. Only the first resolve
        // of a promise counts.
        resolve(option)
        question.close()
      }),
    )
  })
}

function toggleAll({ name, boxes }: Option): void {
  // A part that stands in two rows is switched once.
  for (const { dvn, row } of boxes) if (isChecked(dvn) === (name === 'remove')) dialog.toggle(null, dvn, row)
  for (const side of sideGroups) dialog.updateSelectAllState(side)
}

export const selectingAll = {
  async selectAll(side, isPreselection = false) {
    const content = dialog.$dialog
    // A preselection may only add ticks, so remove is not offered.
    const options = optionsOf(boxesOf(side)).filter(({ name }) => !isPreselection || name !== 'remove')
    // A single option is carried out without a question; with none, nothing happens.
    const option = options.length > 1 ? await ask(side, options) : options[0]
    // The dialog may have been closed or replaced while the question was open.
    if (option && dialog.$dialog === content) toggleAll(option)
  },

  updateSelectAllState(side) {
    const button = find(`#zidAdQuickSelAll${side}`)
    if (!button) return
    // The set holds at most true and false, so its size tells all: 0 hides the button, 1 means all
    // boxes are alike, 2 means mixed. The data attribute then reads 1, 0 or an asterisk.
    const states = new Set(boxesOf(side).map(({ dvn }) => isChecked(dvn)))
    const isMixed = states.size > 1
    button.parentElement!.hidden = states.size === 0
    button.dataset.checked = isMixed ? '*' : String(Number(states.has(true)))
    button.ariaPressed = isMixed ? 'mixed' : String(states.has(true))
  },
} satisfies Partial<QuickSelectionDialog>
