import { markup, setMarkup } from '../../../../global/markup.ts'
import { loaded, use } from '../../../../modules.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { Members, PositionDetailPanel } from './types.ts'

/** Draws all blocks of the panel from its position. */
export function initContents(panel: PositionDetailPanel): void {
  const { element } = panel
  // Fields ask the page for the values of others, and would find those of the former panel.
  element.replaceChildren()
  const blocks = panel.getDataPerRc(panel.position.repairCode)
  const content = blocks.map((block) => panel.createBlock(block))
  setMarkup(element, markup`${content}${panel.chapterOpen && panel.closeChapter()}`)
  panel.firstBlock = element.firstElementChild
  for (const block of blocks) panel.addEventsForBlock(block)
  use('zod.util.inputHelper').addInputHelpers(element)
  loaded('zod.view.mainLayout')?.addTooltipEvents(element)
}

export const contents: Members<'submitRcData' | 'resize'> = {
  /** Fields that are valid are stored, even when others are not. */
  submitRcData() {
    if (configurationData.readOnly || !this.selected) return []
    const { position } = this
    const { startBatchValidation, endBatchValidation } = use('zod.util.inputHelper')
    startBatchValidation()
    for (const block of this.getDataPerRc(position.repairCode)) this.submitRcDataBlock(block)
    const errors = endBatchValidation()
    const isPaintedByHand = position.repairCode === 'L' && activityRelatedData.getLacquerMethod() === 'fullyManual'
    if (errors.length === 0 && isPaintedByHand) position.piezasPO = 'M'
    return errors
  },
  resize() {},
}
