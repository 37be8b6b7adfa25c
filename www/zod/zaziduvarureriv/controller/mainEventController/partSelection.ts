/*
 * Turns a clicked part, a part number, a part or a stored position into graphic entries and opens
 * the dialog that suits them. A click tries the quick selection first, while the other ways in
 * lead to the extended selection. They converge on showExtendedPartSelectionWithEntries, which
 * loads missing part data into selectablePartsData before showExtendedPartSelection chooses
 * between the Italian and the extended dialog. The methods call each other through
 * mainEventController, and opening options such as onClose travel along the whole way.
 */
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, GraphicEntry, Maybe, RepairCode, RepairPosition, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { REMOTE_HELPER } from '../calculationController/controller.ts'
import { loaded, withModule } from '../../../modules.ts'
import { convertPartToOldStructure, entriesOfPart, entryOfPosition } from './partEntries.ts'
import { mainEventController, type MainEventController, type SelectionType } from './types.ts'

/**
 * A missing number gives undefined, so callers can pass an optional side of an entry without
 * checking it first.
 */
const partOf = (dvn: Maybe<Dvn>): SelectablePart | undefined => (dvn ? selectablePartsData.partsByDvn[dvn] : undefined)

/** Asks the server for all data of some parts; goes on when it has any. */
function fetchParts(dvns: Dvn[], proceed: () => void): void {
  zavInstance
    .ajaxCall<{ parts?: Maybe<SelectablePart[]> }>(
      { componentName: REMOTE_HELPER, action: 'getFullPartDataForDvns', dvns },
      { dataType: 'json', cache: false },
    )
    .done(({ parts }) => {
      // Without a parts list nothing goes on and no dialog opens. An empty list does pass, so
      // whoever continues must cope with a part that is still unknown.
      if (!parts) return
      // The parts have to be stored before going on, because the continuation looks them up in
      // selectablePartsData again.
      selectablePartsData.addParts(parts)
      proceed()
    })
}

/** A position that still knows how it was chosen in the drawing. */
function findGraphicalPosition(dvn: Dvn, repairCode: Maybe<RepairCode>): RepairPosition | undefined {
  const positions = positionsData.positionsByProcessNumber[dvn] ?? {}
  // A given repair code picks exactly that position, even a removed one. Without it the codes are
  // sorted as text and the last position that has zodInfo and is not removed wins: of 'E' and 'N'
  // it is 'N', or 'E' once 'N' is removed.
  const position = repairCode
    ? positions[repairCode]
    : Object.entries(positions)
        .toSorted(([a], [b]) => (a < b ? -1 : 1))
        .findLast(([, each]) => each?.zodInfo && each.internalState !== positionsData.STATE_REMOVED)?.[1]
  // Only positions with zodInfo may leave here. showExtendedPartSelectionForPosition sends those
  // without it back to the lookup by number, so returning one would make the two methods call each
  // other endlessly.
  return position?.zodInfo ? position : undefined
}

/** The part whose Italian insurance data the user chooses from; none when the standard selection is meant. */
function findItalianPart(
  type: Maybe<SelectionType>,
  entry: Maybe<GraphicEntry>,
  preselected: Maybe<Dvn>,
): SelectablePart | undefined {
  const resultType = calculationResultData.defaultCalculationResult
  // As long as there is no result type yet, the configuration alone decides.
  const isItalian = configurationData.isSolvenra() && (!resultType || resultType.startsWith('italy'))
  if (type === 'zav' || type === 'hail' || !isItalian) return undefined
  const sides = [partOf(entry?.dvn), partOf(entry?.dvn2)]
  // The preselected part counts only when neither side of the entry has loaded part data.
  const parts = sides.some(Boolean) ? sides : [partOf(preselected)]
  const dvns = [entry?.dvn, entry?.dvn2, preselected]
  // A hail position on either side or on the preselected part is enough to rule out the Italian
  // selection.
  const hasHail = dvns.some((dvn) => dvn && positionsData.doesCommonPositionExist(dvn, 'hail'))
  // The first side comes before the second, so dvn wins when both have an Italian code.
  return hasHail ? undefined : parts.find((part) => part?.etCodeItalia)
}

export const partSelection = {
  graphicsPartClicked(group, entries, _left, _top, shift) {
    mainEventController.checkForUnsavedModifications('partClicked', () => {
      loaded('zod.dialog.quickSelectionDialog')?.closeDialog()
      const showExtended = (): void => {
        // With no entries, or on Revudade, the click ends without an extended dialog.
        if (entries.length > 0 && !configurationData.isRevudade())
          mainEventController.showExtendedPartSelectionWithEntries(null, group, entries)
      }
      // Shift skips the quick selection even where it would be possible.
      if (shift) return showExtended()
      withModule('zod.dialog.quickSelectionDialog', (dialog) => {
        if (dialog.isQuickSelectionPossible(entries, false)) dialog.showQuickSelection(group, entries, 'part')
        else showExtended()
      })
    })
  },

  showExtendedPartSelectionByDvn(type, group, dvn, opening = {}) {
    const position = findGraphicalPosition(dvn, opening.repairCode)
    if (position) {
      // Only onClose is handed on, since the number and the repair code are read from the position
      // itself.
      mainEventController.showExtendedPartSelectionForPosition(type, position, { onClose: opening.onClose })
      return
    }
    // The part is looked up when this runs, not before, because it may have arrived from the
    // server in between. If it is still unknown, nothing opens.
    const show = (): void => {
      const part = partOf(dvn)
      if (part) mainEventController.showExtendedPartSelectionForPart(type, group, part, { ...opening, dvn })
    }
    if (partOf(dvn)) show()
    else fetchParts([dvn], show)
  },

  showExtendedPartSelectionForPart(type, group, part, opening) {
    const entries = entriesOfPart(part, group)
    if (entries.length > 0) mainEventController.showExtendedPartSelectionWithEntries(type, group, entries, opening)
  },

  showExtendedPartSelectionForPosition(type, position, { onClose } = {}) {
    const { constructionGroupKey: group, processNumber: dvn, repairCode } = position
    if (position.zodInfo) {
      const entries = [entryOfPosition(position)]
      mainEventController.showExtendedPartSelectionWithEntries(type, group, entries, { dvn, repairCode, onClose })
    } else if (dvn) mainEventController.showExtendedPartSelectionByDvn(type, group, dvn, { repairCode, onClose })
  },

  showExtendedPartSelectionWithEntries(type, group, entries, opening) {
    const show = (): void => mainEventController.showExtendedPartSelection(type, group, entries, opening)
    // Both sides of each entry count, empty ones drop out and the set removes repeats: the pairs
    // 1234/1235 and 1234/null give 1234 and 1235, so no number is requested twice.
    const dvns = new Set(entries.flatMap(({ dvn, dvn2 }) => [dvn, dvn2]).filter((dvn) => Boolean(dvn)) as Dvn[])
    const missing = [...dvns].filter((dvn) => !selectablePartsData.getFullPartInfo(dvn))
    // For hail and on the phone the dialog opens at once, even if full part data is missing.
    if (type === 'hail' || browserData.mobileMode || missing.length === 0) show()
    else fetchParts(missing, show)
  },

  showExtendedPartSelection(type, group, entries, opening = {}) {
    const { selectedIndex, dvn, onClose } = opening
    // Without a selected index the first entry decides. An empty list gives undefined here, and
    // then only the preselected number is left to look at.
    const italianPart = findItalianPart(type, entries[selectedIndex ?? 0], dvn)
    if (italianPart)
      withModule('zod.dialog.italiaPartSelection', (dialog) => dialog.showDialog(italianPart, { dvn, onClose }))
    else
      withModule('zod.dialog.extendedSelectionDialog', (dialog) =>
        dialog.showExtendedSelection(type, group, entries, opening),
      )
  },

  convertPartToOldStructure,
} satisfies Partial<MainEventController>
