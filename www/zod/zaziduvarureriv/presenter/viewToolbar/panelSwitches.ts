/*
 * Offers buttons that bring hidden panels back: the image gallery, the construction groups, the
 * side-by-side view and the floating result. addDisplayToggleButtons creates them in the scroll
 * area, and updatePanelSwitches later finds them by id and shows or hides them as the layout data
 * demand. The two share nothing but these ids, so a changed id must be changed in both.
 */
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { toolbarHelper } from '../../util/toolbarHelper.ts'
import { viewToolbar, type ViewToolbar } from './types.ts'

const coordinatorId = 'zod.controller.mainEventController'
const layout = () => use('zod.view.mainLayout')

const hasFloatingResult = (): boolean =>
  !configurationData.isSolvenra() && configurationData.calculateImmediately && !layoutData.calcResultDisplayed

function canStandBeside(): boolean {
  // The comparison with false is strict, so an undefined setting doesn't offer the button. The
  // group tab counts only if there is a zone drawing to stand beside it.
  const { selectedTab, sideBySidePossible, sideBySideEnabled } = layoutData
  const hasOverview = selectedTab === 'hail' || (selectedTab === 'group' && Boolean(graphicsData.zone))
  return sideBySidePossible && hasOverview && sideBySideEnabled === false
}

/** Each brings a panel back, so it is there only while the panel isn't. */
const isOffered: Record<string, () => boolean> = {
  btnSideBySide: canStandBeside,
  btnImages: () => configurationData.showImageGallery && !layoutData.imageGalleryVisible,
  btnZidadGroups: () => !layoutData.isFullscreenTab() && layoutData.isConstructionGroupsHidden(),
  btnZidadInterimResult: () =>
    !layoutData.isFullscreenTab() && configurationData.calculateImmediately && layoutData.stickyCalcMinimized,
}

/** Returns how many are offered. */
export function updatePanelSwitches(): number {
  const shown = Object.entries(isOffered).map(([id, isWanted]) => {
    const button = document.getElementById(id)
    const isShown = isWanted()
    if (isShown) layout().showPanel(button)
    else layout().hidePanel(button)
    // A button that was never created for this configuration doesn't count, even if its condition
    // holds. With images and groups wanted but no btnImages in the page, the result is 1.
    return isShown && button !== null
  })
  return shown.filter(Boolean).length
}

export function toggleFloatingResult(): void {
  // The flag changes first, so that save and the button conditions that read it work with the new
  // value.
  layoutData.stickyCalcMinimized = !layoutData.stickyCalcMinimized
  layoutData.save()
  use(coordinatorId).updateButtons()
  layout().resizeStickyCalcResult()
}

export const panelSwitches = {
  addDisplayToggleButtons(): void {
    const area = viewToolbar.scrollArea!
    const add = (id: string, icon: string, label: string, command: string, caption = label): void => {
      const button = toolbarHelper.addComponentMethodButton(area, { id, image: icon, label }, coordinatorId, command)
      toolbarHelper.showCaption(button, message(caption))
    }
    if (!configurationData.isRevudade())
      add('btnImages', 'btnImages', 'zozavarudu.lbl.imageEditorBtn', 'toggleImageGallery', 'vehicleRepair.lbl.images')
    add('btnZidadGroups', 'btnZidadGroups', 'zozavarudu.lbl.constructionGroup', 'toggleConstGroups')
    add(
      'btnSideBySide',
      'btnZidadSideBySide',
      'zozavarudu.lbl.sideBySideDisplay',
      'showSideBySide',
      'zozavarudu.lbl.toolbar.sideBySide',
    )
    // Where no floating result can appear its button isn't created, and updatePanelSwitches finds
    // null for it.
    if (!hasFloatingResult()) return
    const result = toolbarHelper.addCallbackButton(
      area,
      { id: 'btnZidadInterimResult', image: 'btnZidadInterimResult', label: 'zozavarudu.lbl.pdoHeadline2' },
      toggleFloatingResult,
    )
    toolbarHelper.showCaption(result, message('zozavarudu.lbl.toolbar.total'))
  },
} satisfies Partial<ViewToolbar>
