/** The chapters of the page in the order in which they stand and are drawn. */
import { renderAdditionalCostsChapter } from './chapters/additionalCosts.ts'
import { renderBlanketCalculation } from './chapters/blanket.ts'
import { renderCalcTypeChapter, renderSPOChapter } from './chapters/calcType.ts'
import { renderCommentChapter } from './chapters/comment.ts'
import { renderContractChapter } from './chapters/contract.ts'
import { renderDepreciationChapter } from './chapters/depreciation.ts'
import {
  renderDeductibleBIWChapter,
  renderDiscountListChapter,
  renderDiscountQuintoListChapter,
  renderDiscountSumChapter,
} from './chapters/discounts.ts'
import { renderDoubleRequestChapter } from './chapters/doubleRequest.ts'
import { renderEquipmentChapter } from './chapters/equipment.ts'
import { renderInsuranceChapter } from './chapters/insurance.ts'
import { renderLacqueringChapter } from './chapters/lacquering.ts'
import { renderLegendChapter } from './chapters/legend.ts'
import {
  renderDriverChapter,
  renderGarageChapter,
  renderOwnerChapter,
  renderVehicleChapter,
} from './chapters/parties.ts'
import { renderProtocolChapter } from './chapters/protocol.ts'
import { renderRiskExtensionChapter } from './chapters/riskExtension.ts'
import { renderSparePartsChapter } from './chapters/spareParts.ts'
import { renderSummaryChapter } from './chapters/summary.ts'
import { renderSurchargeDiscountChapter } from './chapters/surchargeDiscount.ts'
import { renderWorkChapter } from './chapters/work.ts'
import type { ChapterFrame } from './frame.ts'
import type { ChapterRecords } from './records.ts'

/**
 * Ties a panel to the record that it needs and to the function that fills it. `draw` gets no
 * arguments: functions such as `renderBlanketCalculation` read the page data themselves and name
 * their panel again by its id. An id changed here must therefore change there too, or
 * `fillChapter` finds no body and leaves the chapter empty without an error.
 */
export interface ResultChapter extends ChapterFrame {
  /** Its record in the page data. Without the record it is left out, unless it is `always` there. */
  gate: keyof ChapterRecords
  /**
   * Set for the contract and the vehicle. Their `draw` must cope with a missing record, while that
   * of a gated chapter may count on it, as `renderBlanketCalculation` does.
   */
  always?: boolean
  /** The record whose `isChapterClosed` closes it after drawing, where that is not its own; null when none does. */
  closedBy?: keyof ChapterRecords | null
  /** Fills its body. */
  draw(): void
}

/**
 * Puts the three values that a chapter can't do without first, and the optional ones behind. The
 * `Pick` keeps `gate`, `panel` and `title` out of `more`, which is spread last and would otherwise
 * replace them. Leaving out `closedBy` is not the same as null: left out, the chapter's own record
 * decides, as for the insurance; with null nothing closes it, as for the comment.
 */
const chapter = (
  gate: ResultChapter['gate'],
  panel: string,
  title: string,
  more: Pick<ResultChapter, 'always' | 'closedBy' | 'entry' | 'draw'>,
): ResultChapter => ({ gate, panel, title, ...more })

/** Takes the place of the information while a double request waits to be confirmed. */
export const doubleRequestChapter: ChapterFrame & Pick<ResultChapter, 'draw'> = {
  panel: 'pnlDoubleRequest',
  title: 'vehicleRepair.lbl.chapter.doubleRequest',
  draw: renderDoubleRequestChapter,
}

/**
 * The order of the entries is the order on the page. The owner follows the vehicle's
 * `isChapterClosed`, whatever its own record says. `pointOut` in changedPart.ts looks up four of
 * these panel ids to work out how far to scroll: with just the contract and the vehicle on the
 * page it gets 500 + 200 + 150 = 850. If one of the four ids is renamed here, its height silently
 * drops out of that sum.
 */
export const headerChapters: ResultChapter[] = [
  chapter('contract', 'pnlContract', 'vehicleRepair.lbl.contract', { always: true, draw: renderContractChapter }),
  chapter('vehicle', 'pnlVehicle', 'vehicleRepair.lbl.vehiclelabel', { always: true, draw: renderVehicleChapter }),
  chapter('ownerAddress', 'pnlOwner', 'vehicleRepair.lbl.chapter.owner', {
    closedBy: 'vehicle',
    draw: renderOwnerChapter,
  }),
  chapter('insurance', 'pnlInsurance', 'vehicleRepair.lbl.insurance', { draw: renderInsuranceChapter }),
  chapter('driver', 'pnlDriver', 'vehicleRepair.lbl.chapter.driver', { draw: renderDriverChapter }),
  chapter('garage', 'pnlGarage', 'vehicleRepair.lbl.chapter.garage', { draw: renderGarageChapter }),
  chapter('calcType', 'pnlCalcType', 'vehicleRepair.lbl.calcType', { draw: renderCalcTypeChapter }),
  chapter('equipment', 'pnlEquipment', 'vehicleSelection.lbl.equipment', { draw: renderEquipmentChapter }),
  chapter('comment', 'pnlComment', 'vehicleRepair.lbl.chapter.comment', { closedBy: null, draw: renderCommentChapter }),
]

/**
 * None of these is `always` there, so a calculation without, say, `lacquering` has no such
 * chapter, and as no entry sets `closedBy`, the chapter's own record decides whether it starts
 * closed. Gate and panel can't be derived from each other: `discount` goes with `pnlDiscountList`,
 * `spoData` with `pnlSPO`. Where `entry` is given it differs from the panel id, even if by one
 * letter as in `pnlRiscExtension`, so the two spellings must both stay. A new chapter needs a key
 * in `ChapterRecords`, a panel id of its own and a place in this order.
 */
export const resultChapters: ResultChapter[] = [
  chapter('sparePart', 'pnlSparePart', 'vehicleRepair.lbl.spares', { draw: renderSparePartsChapter }),
  chapter('spoData', 'pnlSPO', 'vehicleRepair.lbl.calcType.spoCalculation', { draw: renderSPOChapter }),
  chapter('addCosts', 'pnlAdditionalCosts', 'vehicleRepair.lbl.additionalCosts', {
    draw: renderAdditionalCostsChapter,
  }),
  chapter('work', 'pnlWork', 'vehicleRepair.lbl.chapter.work', { entry: 'pnlWorking', draw: renderWorkChapter }),
  chapter('lacquering', 'pnlLacquering', 'vehicleRepair.lbl.lacquering', { draw: renderLacqueringChapter }),
  chapter('surchargeDiscount', 'pnlSurchargeDiscount', 'vehicleRepair.lbl.chapter.surchargeDiscount', {
    draw: renderSurchargeDiscountChapter,
  }),
  chapter('summary', 'pnlSummary', 'vehicleRepair.lbl.summary', { draw: renderSummaryChapter }),
  chapter('riskExtension', 'pnlRiskExtension', 'vehicleRepair.lbl.chapter.risk', {
    entry: 'pnlRiscExtension',
    draw: renderRiskExtensionChapter,
  }),
  chapter('discountQuinto', 'pnlDiscountQuintoList', 'vehicleRepair.lbl.chapter.discountQuinto', {
    draw: renderDiscountQuintoListChapter,
  }),
  chapter('discount', 'pnlDiscountList', 'vehicleRepair.lbl.chapter.discount', { draw: renderDiscountListChapter }),
  chapter('deductibleBIW', 'pnlDeductibleBIW', 'vehicleRepair.lbl.chapter.deductibleBIW', {
    draw: renderDeductibleBIWChapter,
  }),
  chapter('discountSum', 'pnlDiscountSum', 'vehicleRepair.lbl.chapter.discountSum', { draw: renderDiscountSumChapter }),
  chapter('blanketCalculation', 'pnlBlanketCalculation', 'vehicleRepair.lbl.chapter.blanketCalculation', {
    draw: renderBlanketCalculation,
  }),
  chapter('legend', 'pnlLegend', 'vehicleRepair.lbl.legend', { draw: renderLegendChapter }),
  chapter('protocol', 'pnlProtocol', 'vehicleRepair.lbl.protocol', { draw: renderProtocolChapter }),
  chapter('depreciation', 'pnlDepreciation', 'vehicleRepair.lbl.depreciation.settings', {
    draw: renderDepreciationChapter,
  }),
]
