/*
 * Fills the title bars of the panels with their icon buttons. A table lists the buttons for each
 * title bar, and createTitleButtons puts each in place of the element that holds its id. A click
 * goes on to a presenter, to the event coordinator or to mainLayout; those that close a panel here
 * change layoutData first and then have the panels laid out anew.
 */
import { createElement } from '../../../global/markup.ts'
import { layoutData } from '../../model/layoutData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { callPresenter, eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout } from './types.ts'

/**
 * Returns the handler and calls nothing yet, so the presenter is looked up at the click and not
 * while the table is being built.
 */
const preview = (operation: 'centerImage' | 'zoomIn' | 'zoomOut') => (): void =>
  callPresenter('zod.presenter.imagePreview', operation)
const hailDrawing = (operation: 'fitToScreen' | 'zoomIn' | 'zoomOut') => (): void =>
  callPresenter('zod.presenter.hailGraphics', operation)

function closeImageGallery(): void {
  // Set before the panels are laid out, so that the pass already reckons without the gallery.
  layoutData.imageGalleryVisible = false
  mainLayout.resizePanels()
  eventCoordinator().updateButtons()
}

function closeSideBySide(): void {
  // Both flags are off before the layout is saved, so the closed state is what gets stored.
  layoutData.sideBySideEnabledZone = false
  layoutData.sideBySideEnabled = false
  mainLayout.saveLayout()
  eventCoordinator().updateButtons()
  mainLayout.resizePanels()
}

function editPreviewedImage(): void {
  const image = layoutData.previewImageId
  // Compared with null and undefined rather than tested for truth, so an image with the id 0 can
  // be edited too.
  if (image !== null && image !== undefined) eventCoordinator().editImage(image)
}

const moveGroups = 'zozavarudu.lbl.move.constructionGroups'
const close = 'offlineClient.eventList.dialogClose'
const fitToScreen = 'imageeditor.view.toolbar.tooltip.fitToScreen'

/**
 * The order is that of the parameters of initTitleButton, because createTitleButtons spreads the
 * entry into the call.
 */
type TitleButton = readonly [id: string, icon: string, title: string, click: (event: MouseEvent) => void]

/**
 * Keyed by the id of the title bar, which also receives the tooltip events. The handlers are
 * wrapped in functions because the table is built on loading, and the members of mainLayout are to
 * be read at the click.
 */
const titleBars: Record<string, TitleButton[]> = {
  zidAdConstructionGroupsTop: [
    ['zidAdConstGrpsTopMove', 'btnMove', moveGroups, (event) => mainLayout.showConstGrpsMoveOptions(event)],
    ['zidAdConstGrpsTopClose', 'btnWindowClose', close, () => mainLayout.closeConstGrps()],
  ],
  zidAdConstructionGroupsSideGroupsTitle: [
    ['zidAdConstGrpsSideMove', 'btnMove', moveGroups, (event) => mainLayout.showConstGrpsMoveOptions(event)],
    ['zidAdConstGrpsSideClose', 'btnWindowClose', close, () => mainLayout.closeConstGrps()],
  ],
  zidAdZoneTitleDiv: [
    ['zidAdZoneToTop', 'btnMoveUp', 'zozavarudu.tt.zone.moveUp', () => mainLayout.moveZoneToTop()],
    ['zidAdZoneToBottom', 'btnMoveDown', 'zozavarudu.tt.zone.moveDown', () => mainLayout.moveZoneToBottom()],
  ],
  zidAdImagesTitle: [
    ['zidAdImgMove', 'btnMove', 'zozavarudu.lbl.move.images', () => mainLayout.showImgMoveOptions()],
    ['zidAdImgEditor', 'btnImageEditor', 'zozavarudu.lbl.imageEditor', () => eventCoordinator().openImageManagement()],
    ['zidAdImgClose', 'btnWindowClose', close, closeImageGallery],
  ],
  zidAdImagePreviewTitle: [
    ['zidAdImgPreviewEditor', 'btnImageEditor', 'zozavarudu.lbl.imageEditor', editPreviewedImage],
    ['zidAdImgPreviewZoomScreen', 'btnZoomScreen', fitToScreen, preview('centerImage')],
    ['zidAdImgPreviewZoomIn', 'btnZoomIn', 'zozavarudu.lbl.zoomIn', preview('zoomIn')],
    ['zidAdImgPreviewZoomOut', 'btnZoomOut', 'zozavarudu.lbl.zoomOut', preview('zoomOut')],
    ['zidAdImgPreviewClose', 'btnWindowClose', close, () => mainLayout.hideImagePreview()],
  ],
  zidAdSideTitle: [
    ['zidAdSideClose', 'btnWindowClose', close, closeSideBySide],
    ['zidAdHailZoomScreen', 'btnZoomScreen', fitToScreen, hailDrawing('fitToScreen')],
    ['zidAdHailZoomIn', 'btnZoomIn', 'zozavarudu.lbl.zoomIn', hailDrawing('zoomIn')],
    ['zidAdHailZoomOut', 'btnZoomOut', 'zozavarudu.lbl.zoomOut', hailDrawing('zoomOut')],
  ],
}

export function createTitleButtons(): void {
  for (const [titleBar, buttons] of Object.entries(titleBars)) {
    for (const button of buttons) mainLayout.initTitleButton(...button)
    // The events are bound to the bar and not to the single buttons, so a button that is put in
    // later has its tooltip as well.
    mainLayout.addTooltipEvents(byId(titleBar))
  }
}

export const titleButtons = {
  // Gives null when the page has no element with this id, so a caller that goes on with the button
  // must allow for that.
  initTitleButton(id, image, title, clickFunction) {
    const place = byId(id)
    if (!place) return null
    // The new button carries the id of the element it replaces. Later lookups find the button, and
    // another call replaces it in turn.
    const button = createElement(formattingHelper.getSvgImage('buttons', image, { id, title, cssClass: 'btnFlat32' }))
    button.addEventListener('click', clickFunction)
    // Listeners on the replaced element go with it, so a repeated call doesn't make one click
    // count twice.
    place.replaceWith(button)
    return button
  },
} satisfies Partial<MainLayout>
