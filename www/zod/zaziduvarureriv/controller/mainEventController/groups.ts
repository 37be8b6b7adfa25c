/*
 * Handles the choice of a construction group by zone, by part, from a menu or directly, and the
 * removal of a group's positions. These ways of choosing meet in constructionGroupSelected, which
 * notes the current group in layoutData and hands over to showGroup. Once the drawing of an
 * ordinary group is in memory, showGroup calls back into _selectConstructionGroup, which displays
 * it and updates the layout. The methods call each other through the shared mainEventController
 * object, into which they are merged.
 */
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { ConstructionGroup, Dvn, GroupKey, Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { contextMenuHelper, type ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { showGroup } from './groupLoading.ts'
import { confirmRemoval } from './queries.ts'
import { mainEventController, type MainEventController } from './types.ts'

const layout = () => use('zod.view.mainLayout')

/**
 * No positions at all, or none for this group, count as 0.
 */
const countPositions = ({ key }: ConstructionGroup): number => positionsData.positionsByGroup?.[key]?.length ?? 0

function groupOfPart(dvn: Maybe<Dvn>): GroupKey | null {
  const group = dvn ? selectablePartsData.partsByDvn[dvn]?.constGrp : null
  // Group 0 and groups without a name give null, so a part of an unknown group selects nothing.
  return group && vehicleDependentData.getNameForGroup(group) !== undefined ? group : null
}

/** Group 0 holds the positions of hail damage. */
function removePositions(group: GroupKey): void {
  layout().hideConstGroupDropdown()
  const name = group === 0 ? message('vehicleRepair.lbl.inputTypes.hail') : vehicleDependentData.getNameForGroup(group)
  // The removal is handed over as a callback, to be run on confirmation.
  confirmRemoval(formattingHelper.getNameWithConstructionTime(name ?? ''), () =>
    use('zod.controller.positionsController').removeAllPositionsOfGroup(group),
  )
}

export const groups = {
  selectFirstGroup() {
    const { currentZone } = layoutData
    // Null and undefined mean that no zone is chosen; zone 0 would count as a zone.
    const candidates =
      (currentZone ?? null) === null
        ? (vehicleDependentData.constructionGroups ?? [])
        : vehicleDependentData.getGroupsForZone(currentZone!)
    // The groups behind the first one of a divergent vehicle variant are such groups, too.
    const divergent = candidates.findIndex(({ diversions }) => diversions)
    // The first divergent group itself is kept: if it is at index 2, groups 0 to 2 remain. Hail
    // groups are taken out afterwards.
    const own = (divergent < 0 ? candidates : candidates.slice(0, divergent + 1)).filter(
      ({ key }) => !vehicleDependentData.isHailGroup(key),
    )
    // The group with the most positions wins. Sorting is stable, so with the counts 0, 2, 2 the
    // second group is taken, and with no positions the first. An empty list gives 0.
    return own.toSorted((a, b) => countPositions(b) - countPositions(a))[0]?.key ?? 0
  },

  showZoneConstructionGroups(zone, group, dvn) {
    const list = loaded('zod.presenter.constructionGroups')
    if (list) list.showZone(zone)
    else layoutData.currentZone = zone
    // A group outside the zone is replaced by the zone's first one, and the part is dropped with
    // it. A zone without groups passes undefined, and then no group is selected.
    if (group && vehicleDependentData.isGroupInZone(zone, group))
      mainEventController.constructionGroupSelected(group, dvn)
    else mainEventController.constructionGroupSelected(vehicleDependentData.getGroupsForZone(zone)[0]?.key)
    layout().showZoneConstructionGroups()
  },

  showAllConstructionGroups: () => loaded('zod.presenter.constructionGroups')?.showAll(),

  toggleConstGroups() {
    const hasNoRoom = layoutData.constructionGroupsFullscreenBtn || layout().isTooNarrowForGroups()
    // In these cases the list opens over the content, and the stored flags stay as they are.
    if (hasNoRoom || layoutData.isFullscreenTab()) return layout().toggleConstructionGroupsSmallScreen()
    // The zone tab remembers separately whether the groups are hidden.
    const field = layoutData.selectedTab === 'zone' ? 'constructionGroupsHiddenZone' : 'constructionGroupsHidden'
    layoutData[field] = !layoutData[field]
    layout().resizePanels()
    mainEventController.updateButtons()
    layoutData.save()
  },

  constructionGroupSelected(group, animatePartDvn, zone, callback) {
    // The part is consulted when no group is given. Group 0 is a given group here, as the operator
    // tests for null and undefined.
    const id = group ?? groupOfPart(animatePartDvn)
    // Must come before the calls below, so that a failed search changes nothing on the screen.
    if (id === null) return
    layout().hideConstGroupDropdown()
    layout().hideImagePreview()
    if (layoutData.constructionGroupsFullscreenBtn) layoutData.constructionGroupsHidden = true
    if (vehicleDependentData.hailGroupIds.includes(id)) {
      // Set before showGroup, which compares an arriving hail group with this field. currentGroup
      // keeps its value, so the ordinary group is still known afterwards.
      layoutData.currentHailGroup = id
      mainEventController.showHailGraphics()
      showGroup(id, null, callback)
      return
    }
    // Kept in a function because the user may first have to decide about unsaved input. Until it
    // runs, the current group and zone stay unchanged.
    const show = (): void => {
      layoutData.currentGroup = id
      if ((zone ?? null) !== null) {
        loaded('zod.presenter.constructionGroups')?.showZone(zone!)
        layout().showZoneConstructionGroups()
      }
      showGroup(id, animatePartDvn, callback)
    }
    if (!layoutData.isFullscreenTab()) return show()
    // The drawing takes the place of the tab. Who stays there to mend the input has to see it.
    mainEventController.checkForUnsavedModifications('group', show, () => loaded('zod.presenter.partSearch')?.close())
  },

  _selectConstructionGroup(group, animatePartDvn) {
    // Set again here, as the method can be called without going through constructionGroupSelected.
    layoutData.currentGroup = group
    loaded('zod.presenter.constructionGroups')?.updateSelection()
    use('zod.presenter.groupGraphics').display(group, animatePartDvn)
    mainEventController.hideContextMenu()
    layout().showConstructionGroup(group, vehicleDependentData.getNameForGroup(group))
    layoutData.save()
    mainEventController.hideTooltip()
    layout().scrollToHighlightedGroup()
    mainEventController.updateButtons()
  },

  constructionGroupSelectionForPart(part, parent, place, callback) {
    // The left number is preferred; the right one serves parts that have no left one.
    const dvn = part.dvnLeft || part.dvnRight
    const { constGrps, constGrp } = part
    if (constGrps && constGrps.length > 1) {
      mainEventController.constructionGroupSelection(dvn, constGrps, parent, place, callback)
      return
    }
    const group = constGrps ? constGrps[0] : constGrp
    // A part without a group ends here, and the callback does not run.
    if (!group) return
    mainEventController.constructionGroupSelected(group, dvn)
    // Runs right after the selection, even if the group is still loading. The menu instead passes
    // the callback on, and it runs when the group is shown.
    callback?.()
  },

  constructionGroupSelection(dvn, keys, parent, { x, y }, callback) {
    const entries: ContextMenuEntry[] = []
    // Going through the known groups gives the menu their order and leaves out keys that have no
    // group.
    for (const { key, name } of vehicleDependentData.constructionGroups ?? [])
      if (keys.includes(key)) mainEventController.addConstructionGroupMenuEntry(entries, name, key, dvn, callback)
    contextMenuHelper.createMenu(parent, x, y, entries)
  },

  addConstructionGroupMenuEntry(entries, name, group, dvn, callback) {
    entries.push({
      label: formattingHelper.getNameWithConstructionTime(name),
      // Runs when the entry is chosen. The null for the zone leaves the current zone alone.
      function: (coordinator) => coordinator.constructionGroupSelected(group, dvn, null, callback),
    })
  },

  removePartsOfGroup: removePositions,
  removePartsWithHail: () => removePositions(0),
} satisfies Partial<MainEventController>
