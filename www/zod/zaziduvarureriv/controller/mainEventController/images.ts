/** Keeps the case images, and the parts that they show, in step with the server. */
import { loaded, use, withModule } from '../../../modules.ts'
import { imageData, type ImageId } from '../../model/imageData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, GraphicEntry, Maybe, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { imageEntries } from '../../util/svgHelper/selection.ts'
import { REMOTE_HELPER } from '../calculationController/controller.ts'
import { saveInHost } from '../hostWidget.ts'
import { mainLayout } from '../neighbours.ts'
import { mainEventController, type MainEventController } from './types.ts'

/**
 * The images change between two calls, so an answer out of a cache could show an older state.
 */
const uncached = { dataType: 'json', cache: false } as const

type Assignments = Record<'zodImageData' | 'imageData', object>

/**
 * The two counters belong to the whole module. Reading all images and changing assignments share
 * them, so an answer of either kind can overtake one of the other.
 */
let asked = 0
let shown = 0

/** Every answer tells of all images. One that a later one has overtaken would bring back how things stood. */
function inOrder<Answer>(show: (answer: Answer) => void): (answer: Answer) => void {
  // The number is taken when the handler is made, before the request goes out, and not when the
  // answer arrives. If request 2 is answered first, shown becomes 2, and the answer to request 1
  // is dropped because 1 < 2. Answered in order, both are shown.
  const number = ++asked
  return (answer) => {
    if (number < shown) return
    shown = number
    show(answer)
  }
}

/**
 * Callers fill the models first, so that the views find the new state when they are told to
 * update. Views that are not loaded are left out.
 */
function showAssignments(): void {
  loaded('zod.presenter.groupGraphics')?.updateImageFlags()
  loaded('zod.presenter.hailGraphics')?.updateImageFlags()
  if (layoutData.selectedTab === 'damageScope') loaded('zod.presenter.damageScope')?.updatePositions()
  for (const strip of document.querySelectorAll('.zidAdImgGallery'))
    strip.dispatchEvent(new CustomEvent('imagesUpdated', { bubbles: true }))
}

function renewPreview(): void {
  const id = layoutData.previewImageId
  // The test is for null and undefined, not for falsy values, so an id of 0 would still count as
  // an image.
  if (id === null || id === undefined) return
  // The ids in the order are turned into numbers because includes() compares strictly and '7'
  // would not match 7. An image that is gone from the order loses its preview.
  if (zodImageData.order.map(Number).includes(id)) mainEventController.displayImage(id)
  else mainLayout().hideImagePreview()
}

/** A part comes with the drawing of its group, which may never have been shown. */
function withParts(dvns: Dvn[], go: () => void): void {
  const missing = dvns.filter((dvn) => !selectablePartsData.partsByDvn[dvn])
  // With nothing missing, go runs at once, within this call; otherwise it waits for the answer,
  // and runs even if that brings no parts.
  if (missing.length === 0) return go()
  zavInstance
    .ajaxCall<{ parts?: Maybe<SelectablePart[]> }>(
      { componentName: REMOTE_HELPER, action: 'getFullPartDataForDvns', dvns: missing },
      uncached,
    )
    .done(({ parts }) => {
      selectablePartsData.addParts(parts ?? [])
      go()
    })
}

/** Goes on with the parts that have positions or are among the groups, those of the image first; not at all without any. */
export function withImageEntries(id: ImageId, groups: string[], go: (entries: GraphicEntry[]) => void): void {
  const keys = [...Object.keys(positionsData.positionsByProcessNumber), ...groups]
  // Keys of objects are strings, so they become numbers before duplicates are dropped. The filter
  // removes 0, negative numbers and keys that are not numeric: '55', '55' and '0' leave just 55.
  const dvns = [...new Set(keys.map(Number))].filter((dvn) => dvn > 0)
  // An image without any assignment gives an empty set, and then no entry is moved to the front.
  const assigned = new Set<unknown>(zodImageData.dvnsById[id]?.map(Number))
  withParts(dvns, () => {
    const parts = imageEntries(dvns.map((dvn) => ({ dvn })))
    // One assigned side is enough to count the whole entry as a part of the image.
    const own = parts.filter(({ dvn, dvn2 }) => assigned.has(dvn) || assigned.has(dvn2))
    // A set keeps the first place of each entry, so own entries lead and are not repeated: with B
    // assigned, A, B, C becomes B, A, C.
    if (parts.length > 0) go([...new Set([...own, ...parts])])
  })
}

export const images = {
  imagesUpdated() {
    saveInHost()
    const show = inOrder((answer: object) => {
      zodImageData.initializeData(answer)
      // Visibility is set before the panels are resized, and an empty order closes the gallery.
      layoutData.imageGalleryVisible = zodImageData.order.length > 0
      mainLayout().resizePanels()
      mainEventController.updateButtons()
      showAssignments()
      renewPreview()
    })
    zavInstance.ajaxCall<object>({ componentName: REMOTE_HELPER, action: 'readZodImageData' }, uncached).done(show)
  },

  updateImageAssignment(id, assignedDvns, unassignedDvns) {
    const show = inOrder((answer: Assignments) => {
      // Both models are replaced before any view is told, as the answer carries them together.
      zodImageData.initializeData(answer.zodImageData)
      imageData.initializeData(answer.imageData)
      showAssignments()
      mainLayout().resizeImageAssignment()
    })
    zavInstance
      .ajaxCall<Assignments>(
        { componentName: REMOTE_HELPER, action: 'updateImageAssignments', id, assignedDvns, unassignedDvns },
        { ...uncached, type: 'POST' },
      )
      .done(show)
  },
  addImageAssignment: (id, dvn): void => mainEventController.updateImageAssignment(id, [dvn], []),
  removeImageAssignment: (id, dvn): void => mainEventController.updateImageAssignment(id, [], [dvn]),

  assignImageExisting(id) {
    // Besides the parts with positions, those that already have images are offered. When the
    // dialog ends, all images are read again.
    withImageEntries(id, Object.keys(zodImageData.idsByDvn), (entries) =>
      withModule('zod.dialog.quickSelectionDialog', (dialog) =>
        dialog.showQuickSelection(null, entries, 'img', { endCallback: mainEventController.imagesUpdated, rc: id }),
      ),
    )
  },

  assignImageSelect(id) {
    // The drawing is looked up only when start runs. From another tab, start is handed over with
    // the group that has to be opened first.
    const start = () => use('zod.presenter.groupGraphics').startMultipleImgSelection(Number(id))
    mainLayout().hideImagePreview()
    if (layoutData.selectedTab === 'group') start()
    else mainEventController.constructionGroupSelected(layoutData.currentGroup, null, null, start)
  },

  displayImage: (id) => withModule('zod.util.zodImgGalleryHelper', (helper) => helper.displayImage(null, id)),
  displayImageDialog: (id) =>
    withModule('zod.util.zodImgGalleryHelper', (helper) => helper.displayImageDialog(null, id)),

  toggleImageGallery() {
    // Without thumbnails there is no gallery to toggle, so the image management opens and the
    // layout stays as it is.
    const isEmpty = Object.keys(zodImageData.thumbnails).length === 0
    if (isEmpty) return mainEventController.openImageManagement()
    layoutData.imageGalleryVisible = !layoutData.imageGalleryVisible
    if (layoutData.imageGalleryPos === 'left' || layoutData.imageGalleryPos === 'right') {
      // The main area has another width now.
      layoutData.sideBySideDividerPos = null
      layoutData.repairManualsDividerPos = null
    }
    mainLayout().resizePanels()
    mainEventController.updateButtons()
    // Saved last, so that the new visibility and the reset dividers are both included.
    layoutData.save()
  },
} satisfies Partial<MainEventController>
