/*
 * Answers the cost rate frame: valid rates are handed to the calculation, which is flagged as
 * modified, while invalid ones mark their input elements and bring the frame into view. The two
 * callbacks work as a pair, as the valid one removes the class that the invalid one has added.
 * Both do nothing when the rates are empty or when the elements or the class name are missing.
 */
import { message } from '../../global/zavInstance.ts'
import { withModule } from '../../modules.ts'
import { takeCostRates } from '../../zaziduvarureriv/controller/paintMethod.ts'
import { page, type CostRateFrame } from './types.ts'

const isEmpty = (record: object): boolean => Object.keys(record).length === 0

export const costRateFrame: CostRateFrame = {
  ardIframeId: 'zidadActivityRelatedIframe',

  costrateValidcallback(costrates, elements, className) {
    if (isEmpty(costrates) || !elements || !className) return
    withModule('zod.controller.calculationController', (calculation) => {
      takeCostRates(costrates)
      Object.assign(calculation, { shuldUpdateButtons: true, shouldLoadCostrates: true, modifiedCostrates: true })
      calculation.flagModified()
      // Copied before the loop: in a live collection selected by this very class, each removal
      // would shrink the list and the loop would skip elements.
      for (const element of Array.from(elements)) element.classList.remove(className)
      document.getElementById('summaryValidation')?.remove()
    })
  },

  costrateInvalidcallback(costrates, elements, className, frame) {
    if (isEmpty(costrates) || !elements || !className) return
    for (const element of elements) element.classList.add(className)
    if (!frame) return
    frame.hidden = false
    // The frame can be hidden by the attribute or by an inline style, so both are undone. Another
    // inline `display` value is kept.
    if (frame.style.display === 'none') frame.style.display = ''
  },

  showIfrExceptions(text) {
    if (text) page().showExceptions(text, message('common.lbl.statusBarHeaderValidationError'))
  },

  switchToZoneGraphics(isWanted) {
    if (isWanted) withModule('zod.controller.mainEventController', (coordinator) => coordinator.showGroupGraphic())
  },
}
