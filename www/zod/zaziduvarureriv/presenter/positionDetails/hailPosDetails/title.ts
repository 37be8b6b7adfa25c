/*
 * Builds the heading of the hail panel from an optional part name and the hail label. The lacquer
 * warning is fetched first because it acts twice: it disables the checkbox and adds a status line
 * below the title row. Name and label are joined into one text, which then goes into either a
 * label or a plain block.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { lacquerWarning } from '../commonPosDetails/title.ts'
import type { HailPanel } from './panel.ts'

export const titleCheckboxId = 'zidAdHailSelected'

/** Names the part of the position. Its checkbox serves the layouts in which the list of work has none. */
export function createTitle({ part, withTitle, dialogInstance }: HailPanel, position: RepairPosition): Markup {
  const warning = lacquerWarning(part)
  const name =
    position.processName &&
    withTitle !== 'rcOnly' &&
    markup`${formattingHelper.formatPartName(position.processName, position.zodInfo)} - `
  const text = markup`${name}${message('vehicleRepair.lbl.hail')}`
  // With read-only data, or a dialog that has no updateRcSelection, a plain block is rendered and
  // no element carries titleCheckboxId.
  const title =
    !configurationData.readOnly && dialogInstance?.updateRcSelection
      ? markup`${inputHelper.createCheckbox(titleCheckboxId, null, { disabled: warning !== null, inline: true })}<label for="${titleCheckboxId}" class="zidAdExtSelMainTitle">${text}</label>`
      : markup`<div class="zidAdExtSelMainTitle">${text}</div>`
  return markup`<div class="zidAdExtSelTitleRow">${title}</div>${
    warning && markup`<div class="zidAdWarning" role="status">${message(warning)}</div>`
  }`
}
