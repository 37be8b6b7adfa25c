/** The case images at a side, the manufacturer's graphics at the bottom, and the preview over the main area. */
import { message } from '../../../global/zavInstance.ts'
import { layoutData } from '../../model/layoutData.ts'
import { noOffsets, raise, setBox, takeBand } from './boxes.ts'
import { bindDivider, bindWindow, within } from './dragBindings.ts'
import { titleHeight } from './mainArea.ts'
import { callPresenter, eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { boxInMainPanel } from './placement.ts'
import { hide } from './showing.ts'
import { mainLayout, type MainLayout, type Panel, type Side } from './types.ts'

/** What a gallery leaves to the main area. */
const leastMain = { width: 200, height: 120 }
/**
 * The band of the manufacturer's graphics keeps at least this height while it is dragged, even
 * where that leaves the main area less than its own minimum.
 */
const leastEditorGalleryHeight = 50

const sideLabels: Record<Side, string> = {
  left: 'zozavarudu.lbl.toLeft',
  right: 'zozavarudu.lbl.toRight',
  top: 'zozavarudu.lbl.up',
  bottom: 'zozavarudu.lbl.down',
}

/**
 * This is a function because the panels are read from mainLayout at each use and not once when the
 * module loads. The result serves both the layout and the binding of the drag.
 */
const sideDivider = () =>
  ({
    name: 'imageGallerySide',
    align: 'horizontal',
    bar: mainLayout.jqImageGalleryDividerHorizontal,
    handle: mainLayout.jqImageGalleryDividerHandleHorizontal,
  }) as const

const acrossDivider = () =>
  ({
    name: 'imageGalleryAcross',
    align: 'vertical',
    bar: mainLayout.jqImageGalleryDividerVertical,
    handle: mainLayout.jqImageGalleryDividerHandleVertical,
  }) as const

const editorDivider = () =>
  ({
    name: 'editorGalleryAcross',
    align: 'vertical',
    bar: mainLayout.jqEditorGalleryDivider,
    handle: mainLayout.jqEditorGalleryDividerHandle,
  }) as const

function show(...panels: Panel[]): void {
  for (const panel of panels) mainLayout.showPanel(panel)
}

/** The largest width or height of the case gallery. */
function roomForGallery(size: 'width' | 'height'): number {
  // For the width both sides are taken off, for the height only the top. In a window 1000 wide
  // with 50 taken at the left and a divider of 7, the gallery may have 1000 - 50 - 7 - 200 = 743.
  // In a very small window the result can be negative.
  const taken = noOffsets()
  mainLayout.removeToolbarOffset(taken)
  mainLayout.removeCalcResultOffset(taken)
  const { windowWidth, windowHeight, dividerSize } = mainLayout
  const free = size === 'width' ? windowWidth - taken.left - taken.right : windowHeight - taken.top
  return free - dividerSize - leastMain[size]
}

/** Gets the edge of the dragged bar, and gives where it may stand. */
function resizeGallery(edge: number, size: 'width' | 'height'): number {
  const taken = noOffsets()
  mainLayout.removeToolbarOffset(taken)
  const { windowWidth, windowHeight, dividerSize } = mainLayout
  // These are the outermost places of the bar: with no gallery at the start side it stands at
  // first, with none at the end side at last. For the height the range starts below the toolbar.
  const [first, last] = size === 'width' ? [0, windowWidth - dividerSize] : [taken.top, windowHeight - dividerSize]
  const isAtStart = layoutData.imageGalleryPos === 'left' || layoutData.imageGalleryPos === 'top'
  // The gallery lies between the window's edge and the bar. At the right of a window 1000 wide
  // with a divider of 7, last is 993, so a bar at 700 makes the gallery 293 wide.
  const thickness = within(isAtStart ? edge - first : last - edge, roomForGallery(size))
  // Width and height are stored apart, so a gallery that moves from a side to the top finds the
  // height it had there.
  layoutData[size === 'width' ? 'imageGalleryWidth' : 'imageGalleryHeight'] = thickness
  // The place is worked out from the limited thickness and not from the pointer, so the bar can't
  // part from the edge of the gallery.
  return isAtStart ? first + thickness : last - thickness
}

function resizeEditorBand(y: number): number {
  const band = boxInMainPanel(mainLayout.jqEditorGallery!)
  // At this place of the bar the band would have no height. For a band from 600 to 800 and a
  // divider of 7 it is 793, so a bar dragged to 700 gives a height of 93.
  const lowest = band.top + band.height - mainLayout.dividerSize
  const highest = boxInMainPanel(byId('zidAdSideBySideArea')!).top + leastMain.height
  // The least height is applied after the upper limit and so wins over it. With lowest at 793, a
  // bar dragged to 780 would give 13; the band gets 50 and the bar goes back to 743.
  layoutData.editorGalleryHeight = Math.max(leastEditorGalleryHeight, Math.round(within(lowest - y, lowest - highest)))
  return lowest - layoutData.editorGalleryHeight
}

function moveGallery(side: Side): void {
  // The side must be stored first, because resizeImageGallery reads it from layoutData during the
  // layout.
  layoutData.imageGalleryPos = side
  mainLayout.saveLayout()
  mainLayout.resizePanels()
}

export const galleries = {
  resizeImageGallery(offsets) {
    // A stored value that is no side falls back to the left, and the correction is kept in
    // layoutData. Object.hasOwn doesn't accept inherited names such as toString.
    if (!Object.hasOwn(sideLabels, layoutData.imageGalleryPos)) layoutData.imageGalleryPos = 'left'
    const { imageGalleryPos: side, imageGalleryWidth, imageGalleryHeight } = layoutData
    const { jqImageGallery: gallery, windowWidth: width, windowHeight: height } = mainLayout
    const isUpright = side === 'left' || side === 'right'
    // Each direction has a bar and a handle of its own. The pair that isn't needed is hidden
    // below, or it would stay on the page after the gallery moved from a side to the top or
    // bottom.
    const [{ align, name, bar, handle }, unused] = isUpright
      ? [sideDivider(), acrossDivider()]
      : [acrossDivider(), sideDivider()]
    // The size may have been stored in a larger window.
    const thickness = isUpright
      ? within(imageGalleryWidth, roomForGallery('width'))
      : within(imageGalleryHeight, roomForGallery('height'))
    const band = takeBand(offsets, { width, height }, side, thickness)
    const title = byId('zidAdImagesTitle')
    setBox(title, { ...band, height: Math.min(titleHeight, band.height) })
    // The gallery begins below its title. If the band is lower than the title, say 20 against 30,
    // the title is cut to 20 and the gallery gets 0 instead of -10.
    setBox(gallery, { ...band, top: band.top + titleHeight, height: Math.max(0, band.height - titleHeight) })
    mainLayout.positionElement(bar, offsets, side, mainLayout.dividerSize)
    hide(unused.bar, unused.handle)
    show(title, gallery, bar)
    mainLayout.positionDividerHandle(align, name, bar, handle)
    raise(gallery, 'panelResize')
  },

  hideImageGallery() {
    // Both dividers are hidden, whichever side the gallery had, so this needn't look at the stored
    // side.
    const [side, across] = [sideDivider(), acrossDivider()]
    hide(mainLayout.jqImageGallery, byId('zidAdImagesTitle'), side.bar, side.handle, across.bar, across.handle)
  },

  resizeEditorGallery(offsets) {
    const { align, name, bar, handle } = editorDivider()
    show(mainLayout.jqEditorGallery, bar)
    // The gallery takes the bottom before its bar does, so the bar comes to stand above it.
    // resizeEditorBand counts on that order.
    mainLayout.positionElement(mainLayout.jqEditorGallery, offsets, 'bottom', layoutData.editorGalleryHeight)
    mainLayout.positionElement(bar, offsets, 'bottom', mainLayout.dividerSize)
    mainLayout.positionDividerHandle(align, name, bar, handle)
  },

  resizePreviewImage(offsets) {
    const { jqImagePreviewTitle: title, jqImagePreview: preview } = mainLayout
    // The title and the preview lie over the main area and take no room from it. The copy keeps
    // the caller's offsets for the main panel, which is laid out next.
    const area = { ...offsets }
    if (layoutData.previewImage) show(title, preview)
    else hide(title, preview)
    mainLayout.positionElement(title, area, 'top', titleHeight)
    mainLayout.positionElement(preview, area)
    if (layoutData.previewImage) mainLayout.resizeImageAssignment()
  },

  showImagePreview(mimetype, image, info, imgId) {
    // Only null and undefined mean that there is no id. An id of 0, or the string '0', becomes 0
    // and still opens the editor below.
    const id = imgId === null || imgId === undefined ? null : Number(imgId)
    // The data has to be stored before the presenter is told to display.
    Object.assign(layoutData, {
      previewImageType: mimetype,
      previewImage: image,
      previewImageInfo: info ?? null,
      previewImageId: id,
    })
    hide(byId('zidAdImgPreviewEditor'), byId('zidAdImageAssign'))
    show(mainLayout.jqImagePreviewTitle, mainLayout.jqImagePreview)
    callPresenter('zod.presenter.imagePreview', 'display')
    // Without an id only the picture is shown; the editor and the assignment, hidden above, stay
    // hidden.
    if (id === null) return
    show(byId('zidAdImgPreviewEditor'))
    mainLayout.resizeImageAssignment()
  },

  showImgMoveOptions() {
    const { left, bottom } = byId('zidAdImgMove')!.getBoundingClientRect()
    // The entries follow the order of the keys in sideLabels, without the present side: a gallery
    // at the left is offered right, top and bottom.
    const entries = (Object.keys(sideLabels) as Side[])
      .filter((side) => side !== layoutData.imageGalleryPos)
      .map((side) => ({ label: message(sideLabels[side]), function: () => moveGallery(side) }))
    eventCoordinator().showContextMenu(left, bottom, entries)
  },

  initializeDraggingImageAssignment() {
    const panel = byId('zidAdImageAssign')
    bindWindow(panel, '#zidAdImageAssignTitle', (position) => {
      // The call below gets the name of this field and not the position itself, so the position is
      // stored first.
      layoutData.imageAssignPos = position
      const area = mainLayout.calcOffsetsInMainPanel(mainLayout.jqImagePreview)
      mainLayout.positionFloatElement(
        panel,
        area,
        { width: panel!.offsetWidth, height: panel!.offsetHeight },
        'imageAssignPos',
        0,
      )
    })
  },

  initializeDraggingImageGalleryDivider() {
    // Both dividers are bound at once, whichever is in use. resizeGallery looks up the side during
    // the drag, so moving the gallery needs no new binding.
    bindDivider({ ...sideDivider(), resize: (x) => resizeGallery(x, 'width') })
    bindDivider({ ...acrossDivider(), resize: (y) => resizeGallery(y, 'height') })
  },

  initializeDraggingEditorGallery: () => bindDivider({ ...editorDivider(), resize: resizeEditorBand }),
} satisfies Partial<MainLayout>
