/*
 * Switches a panel between chosen and given up: the checkbox, the inputs, the marks for invalid or
 * required fields and, for a repair, the protection positions that depend on it. setSelected runs
 * the steps in order and keeps the state in the panel's selected field. The work on other
 * positions is done only when that state really changes.
 */
import { use } from '../../../../modules.ts'
import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { Members, PositionDetailPanel } from './types.ts'

const inputs = ':is(input, select, textarea, button):is(.zidAdDialogInput, .zidAdExtSelection, .zidAdExtSelCheckbox)'
const buttons = '.zidAdButton, .zidAdExtSelBtn, .zidAdExtSelRadio'

const find = <E extends HTMLElement>({ element }: PositionDetailPanel, selector: string): E[] => [
  ...element.querySelectorAll<E>(selector),
]

function switchInputs(panel: PositionDetailPanel, disabled: boolean): void {
  // The checkbox of the title stands in no row; it stays usable.
  for (const input of find(panel, `[class^="zidAdExtSelInputRow"] ${inputs}`)) {
    use('zod.util.inputHelper')._setFieldDisabled([input], disabled, false)
  }
  for (const button of find<HTMLButtonElement>(panel, buttons)) button.disabled = disabled
}

/** Each field remembers in its marks whether it was disabled by itself. */
function restoreFields(panel: PositionDetailPanel): void {
  // Runs after switchInputs has enabled everything, and disables again the fields whose own marks
  // say so.
  const { isDisabled, setDisabled, setFocusToFirstInputRow } = use('zod.util.inputHelper')
  for (const { id } of find(panel, '.zidAdExtSelInputRow')) {
    // Row ids are the field id plus "Row": "abcRow" gives "abc".
    const field = id.slice(0, -'Row'.length)
    setDisabled(field, isDisabled(field))
  }
  setFocusToFirstInputRow(panel.element)
}

function hideMarks(panel: PositionDetailPanel): void {
  const marks = ['zidAdInputInvalid', 'zidAdInputRequired', 'zidAdLabelRequired']
  for (const marked of find(panel, marks.map((name) => `.${name}`).join())) marked.classList.remove(...marks)
  for (const indicator of find(panel, '.zidAdRequired')) indicator.hidden = true
}

/** Cavity protection and underbody coating go with the repair that they belong to. */
function giveUpProtection(panel: PositionDetailPanel): void {
  const { position, positionsByRc, dialogInstance } = panel
  // Collected before any state changes; codes that are absent or not selected are left alone.
  const given = ['O', 'B'].filter((code) => isSelected(positionsByRc?.[code]))
  for (const code of given) {
    positionsByRc![code]!.internalState = positionsData.STATE_REMOVED
    dialogInstance?.updateRcSelection?.(position.processNumber ?? 0, code, false)
  }
  if (given.length > 0) panel.updateCavityUndercoatButton()
}

export const selection: Members<'setSelected' | 'isSelected'> = {
  setSelected(selected) {
    const wasSelected = this.selected
    this.selected = selected
    const checkbox = this.element.querySelector<HTMLInputElement>(`#${CSS.escape(this.inputPrefix)}selected`)
    if (checkbox) checkbox.checked = selected
    switchInputs(this, !selected)
    if (selected) restoreFields(this)
    else hideMarks(this)
    // updateAfterProcessInfo passes the current state again after a redraw. The new inputs are
    // then switched, but no position is touched.
    if (selected === wasSelected) return
    // Only looking at a repair that isn't chosen must change nothing.
    if (!selected && this.position.repairCode === 'I') giveUpProtection(this)
    this.updateDamageSelectionType()
  },
  isSelected() {
    return this.selected
  },
}
