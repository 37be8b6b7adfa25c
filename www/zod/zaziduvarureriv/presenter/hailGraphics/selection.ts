/** What a tap and a long tap on the hail drawing lead to. */
import { withModule } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Dvn, GraphicEntry, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import type { ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import { eventCoordinator } from '../../util/svgHelper/neighbours.ts'
import { choose, partOf, viewMenu } from '../groupGraphics/contextMenu.ts'
import { manualHailDvn } from '../groupGraphics/tooltip.ts'

/** The dialogs know hail as a group of this number, whichever drawing is shown. */
const hailGroup = 0

/**
 * Switches to the first construction group of the part, unless the part has no groups or already
 * belongs to the current one.
 */
function showGroupOf(part: SelectablePart): void {
  if (!part.constGrps?.length || part.constGrps.includes(layoutData.currentGroup)) return
  const group = vehicleDependentData.getFirstGroupForPart(part)
  if (group) eventCoordinator().constructionGroupSelected(group)
}

export function selectHailPart(entries: GraphicEntry[]): void {
  const [first] = entries
  if (!first) return
  // Tested before the lookup below, because this number belongs to no part and the tap would
  // otherwise lead nowhere. Only the first entry is examined.
  if (first.dvn === manualHailDvn || first.dvn2 === manualHailDvn) {
    return eventCoordinator().showAddDialog('man', 'hail')
  }
  // The first entry with a known part decides, its left side before its right. If no number is
  // known, the tap has no effect.
  const part = entries.map(({ dvn, dvn2 }) => partOf(dvn) ?? partOf(dvn2)).find(Boolean)
  if (!part) return
  if (entries.length > 1 && configurationData.quickSelection) {
    // Only the quick selection brings up the part's own group first; the extended selection below
    // leaves the current group as it is.
    showGroupOf(part)
    return withModule('zod.dialog.quickSelectionDialog', (dialog) =>
      dialog.showQuickSelection(hailGroup, entries, 'hail'),
    )
  }
  // Of a pair the user has yet to choose the side.
  const dvn = entries.length === 1 && !(first.dvn && first.dvn2) ? first.dvn || first.dvn2 : null
  // The whole list goes along, and dvn preselects only when it is unambiguous: a single entry with
  // 21 gives 21, while the pair 11/12 or two entries give null.
  eventCoordinator().showExtendedPartSelectionWithEntries('hail', hailGroup, entries, {
    dvn,
    repairCode: 'hail',
  })
}

/**
 * Builds the menu from one choice per part for each action. With a single part the action stands
 * in the menu itself; with several they go into a sub menu.
 */
export function hailMenuOf(parts: readonly SelectablePart[]): ContextMenuEntry[] {
  const forEachPart = (key: string, run: (dvn: Dvn) => void) =>
    choose(
      key,
      parts.map(({ desc, dvnLeft, dvnRight }) => ({
        name: (desc ?? '').replace('@', '/'),
        // A pair is represented by its left number; the right one serves only when there is no
        // left. One of the two must be present, as the assertion takes for granted.
        function: () => run((dvnLeft || dvnRight)!),
      })),
    )
  const selection = forEachPart('zozavarudu.lbl.extendedPartSelectionTitle', (dvn) =>
    eventCoordinator().showExtendedPartSelectionByDvn('hail', hailGroup, dvn, { repairCode: 'hail' }),
  )
  const prices = forEachPart('zozavarudu.lbl.determinePriceItem', (dvn) => eventCoordinator().showPartInformation(dvn))
  // The app has no server to ask for them.
  return [selection, ...(browserData.mobileMode ? [] : [prices]), viewMenu()]
}
