/*
 * Switches a part between its default work and a group of positions, hail or goodwill, and shows
 * the fields of that group. The `group` of a part's working copies decides what is selected;
 * opening a tab only prepares the copies and creates the panel, which is then told whether its
 * group is selected. Toggling changes that choice first and then redraws the tab and the marks of
 * the part.
 */
import type { PositionGroup } from '../../model/records.ts'
import { endHail } from '../../controller/positionsController/hailPaint.ts'
import { withItalianReplacement } from '../../controller/positionsController/italianReplacement.ts'
import { changeWork, defaultCopies, type Copies } from '../../controller/positionsController/workingCopies.ts'
import { findPanel } from '../detailPanels.ts'
import { rememberCostRates } from './costRates.ts'
import { showItalianSelection } from './extraButtons.ts'
import { clearDetail, copiesOf, partOf, redrawingPaint } from './parts.ts'
import { markTab } from './tabs.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

export const groups = {
  _toggleGroupSelection(group, dvn) {
    if (group === 'hail' && !dialog.hailPossible[dvn]) return
    const copies = copiesOf(dvn)
    if (copies.group === group) {
      // Leaving a group falls back to the default copies. Both steps run inside `changeWork`, so
      // it sees them as one change.
      const end = (): void => {
        copies.group = 'default'
        endHail(copies)
      }
      redrawingPaint(() => changeWork(copies, end))
      // Another tab may be open while this group is given up; its panel must keep its own mark.
      if (dialog.selDvn === dvn && dialog.selRc === group) dialog.detailPanel?.setSelected(false)
    } else {
      withItalianReplacement(defaultCopies(copies), () => (copies.group = group))
      dialog._activateGroupTab(group, dvn)
    }
    const ownDvns = [dialog.dvnLeft, dialog.dvnRight].filter((own) => own !== null)
    // One side is enough to hide the button: with hail on the left and default work on the right,
    // `some` gives true and the button goes.
    showItalianSelection(!ownDvns.some((own) => copiesOf(own).group === 'hail'))
    dialog.updateRcSelections(dvn)
  },

  _activateGroupTab(group, dvn) {
    markTab(dvn, group)
    dialog._updatePartInfo(dvn)
    // A group has no single position. Left in place, the former one would still be taken for the
    // shown work when a code is toggled.
    dialog.position = null
    if (group === 'hail') dialog.createDetailPanelHail(dvn)
    else dialog.createDetailPanelGoodwill(dvn)
  },

  createDetailPanelHail(dvn) {
    const copies = copiesOf(dvn)
    const hail = openGroup(dvn, 'hail')
    const { entries, entryIdx } = dialog
    dialog.detailPanel = findPanel('hailPosDetails')!.getInstance(
      clearDetail(),
      dvn,
      hail,
      partOf(dvn),
      entries,
      entryIdx,
      true,
      dialog,
    )
    dialog.detailPanel.setSelected(copies.group === 'hail')
  },

  createDetailPanelGoodwill(dvn) {
    const copies = copiesOf(dvn)
    openGroup(dvn, 'goodwill')
    // Has to come before the panel, which can change the rates. Opening the tab again keeps the
    // values remembered first.
    rememberCostRates()
    dialog.detailPanel = findPanel('opelGoodwillPosDetails')!.getInstance(
      clearDetail(),
      copies,
      partOf(dvn),
      'extSel',
      true,
      dvn,
    )
    dialog.detailPanel.setSelected(copies.group === 'goodwill')
  },
} satisfies Partial<ExtendedSelectionDialog>

/**
 * Copies made earlier are handed back with what was entered; only a missing group starts out
 * empty. This doesn't select the group.
 */
const openGroup = (dvn: number, group: PositionGroup): Copies => (copiesOf(dvn)[group] ??= {}) as Copies
