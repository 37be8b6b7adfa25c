/** What a choice means for the open dialog of a part. It counts once that dialog is confirmed. */
import { use } from '../../../modules.ts'
import {
  guaranteeGoodwillSystemController,
  type GoodwillChoice,
} from '../../controller/guaranteeGoodwillSystemController.ts'
import { defaultCopies } from '../../controller/positionsController/workingCopies.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, Maybe, PartPosition, SelectablePart } from '../../model/records.ts'

/**
 * `positionsByRc` leads to the working copies that are changed in place; `part` is needed only for
 * making a new painting.
 */
export interface GoodwillOwner {
  part: Maybe<SelectablePart>
  positionsByRc: PartPosition
}

/**
 * The order matters: the first code with a position that isn't removed is the one updated.
 */
const lacquerRCs = ['L', 'M', 'C'] as const
const codesWithoutPaint: unknown[] = ['LA', 'LB']
/**
 * `open` marks a level that nobody has set yet, and it is the only one replaced below.
 */
const levels = { open: -1, none: 0, usual: 2 }

function activateLacquer({ part, positionsByRc }: GoodwillOwner, dvn: Dvn): void {
  const copies = defaultCopies(positionsByRc)
  // A removed position doesn't count. With L removed and M in use, M is updated and L stays
  // removed; with nothing in use, a new L takes the place of the old one.
  const active = lacquerRCs.find((code) => copies[code] && copies[code].internalState !== positionsData.STATE_REMOVED)
  if (!active)
    copies.L = use('zod.controller.positionsController').createNewDefaultPosition(part, dvn, 'L', positionsByRc)
  const dialog = use('zod.dialog.extendedSelectionDialog')
  dialog.updateRcSelection(dvn, active ?? 'L', true)
  dialog.hasGuaranteeGoodwillData[dvn] = true
}

/**
 * Fills in an open level only: -1 becomes 0 for LA or LB and 2 for another code, while 3 stays 3.
 */
function createLaquerSelection({ positionsByRc }: GoodwillOwner, firstCode: unknown): void {
  const paint = defaultCopies(positionsByRc).L
  if (paint?.lacquerLevel === levels.open)
    paint.lacquerLevel = codesWithoutPaint.includes(firstCode) ? levels.none : levels.usual
}

/**
 * The order counts: `activateLacquer` may first create the painting whose level
 * `createLaquerSelection` then sets. The first chosen action alone decides that level.
 */
export function handToOwner(owner: GoodwillOwner, choice: GoodwillChoice): void {
  const [first] = choice.selection ?? []
  if (first) activateLacquer(owner, choice.DVN)
  guaranteeGoodwillSystemController.setTempGoodwillData(choice)
  createLaquerSelection(owner, first?.AMK)
  use('zod.controller.calculationController').flagModified()
}
