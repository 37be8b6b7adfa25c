import { defineActions } from '../../../global/actions.ts'
import { use, type DetailPanelName } from '../../../modules.ts'
import { storedPositionOf } from '../../controller/positionsController/copies.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { hasDvn } from './rows.ts'
import { damageScope, type DamageScope } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

const openSelection = (position: RepairPosition): void =>
  coordinator().showExtendedPartSelectionForPosition(null, position)
const openDialog = (position: RepairPosition): void => coordinator().showEditDialog(position)
const openHail = (position: RepairPosition): void =>
  hasDvn(position) ? coordinator().showExtendedPartSelectionForPosition('hail', position) : openDialog(position)

/** Where a kind of position is edited, and the panel that shows its fields there. */
const editors: Partial<Record<InputType, { panel: DetailPanelName; open(position: RepairPosition): void }>> = {
  [inputTypes.GRAPHICAL]: { panel: 'commonPosDetails', open: openSelection },
  [inputTypes.OPEL_GOODWILL]: { panel: 'opelGoodwillPosDetails', open: openSelection },
  [inputTypes.HAIL_DAMAGE]: { panel: 'hailPosDetails', open: openHail },
  [inputTypes.MANUAL]: { panel: 'commonPosDetails', open: openDialog },
  [inputTypes.EXTERNAL]: { panel: 'commonPosDetails', open: openDialog },
  [inputTypes.ADDITIONAL]: { panel: 'additionalPosDetails', open: openDialog },
  [inputTypes.IFL]: { panel: 'simplePosDetails', open: openDialog },
  [inputTypes.TREATMENT]: { panel: 'simplePosDetails', open: openDialog },
}

/** Kinds without a panel are changed in the tables alone. */
export function canBeOpened({ type, processNumber, italiaPart }: RepairPosition): boolean {
  // The Italian result has the dialog for these.
  if (type === inputTypes.ADDITIONAL && italiaPart && !processNumber) return false
  // The app has no server to ask for the maker's actions. It would show an empty repair, which takes their place once ticked.
  if (type === inputTypes.OPEL_GOODWILL && browserData.mobileMode) return false
  return editors[type] !== undefined
}

export const opening = {
  editPosition(rowIndex) {
    const row = damageScope.positions[rowIndex]
    if (!row || !canBeOpened(row) || !damageScope.isSettled()) return
    const position = storedPositionOf(row)
    if (position) editors[row.type]!.open(position)
  },

  onDblClick: (rowIndex) => damageScope.editPosition(rowIndex),
} satisfies Partial<DamageScope>

defineActions({ 'damageScope.editPosition': ([rowIndex]) => damageScope.editPosition(rowIndex as number) })
