import type { Tool } from '../../global/drawing/shapes.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { use } from '../../modules.ts'
import { imageData, type ImageGroup, type ImageId } from '../model/imageData.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { exportImage, printImage } from './imgEventController/handingOut.ts'
import { loadGroup, loadImage } from './imgEventController/loading.ts'
import {
  canvas,
  gallery,
  groupSelection,
  layout,
  showStored,
  showToolbox,
  state,
  toolbar,
} from './imgEventController/panel.ts'
import { askAboutChanges, discardChanges, hasChanges, markAsStored } from './imgEventController/unsaved.ts'
import { areAccepted, deleteImage, saveImage, uploadImages } from './imgEventController/writing.ts'

const run = (work: Promise<unknown>): void => void work.catch(reportFailure)

/** Whether nothing is left unsaved after the user was asked. */
async function settleChanges(): Promise<boolean> {
  const answer = await askAboutChanges()
  if (answer !== 'discard') return answer === 'save' && saveImage()
  discardChanges()
  showStored()
  return true
}

/** Goes on at once without changes, else once they are saved or discarded. */
function checkSave(goOn: () => void, stay?: () => void): void {
  if (hasChanges()) run(settleChanges().then((isSettled) => (isSettled ? goOn() : stay?.())))
  else goOn()
}

const fileInput = () => layout().part<HTMLInputElement>('imgFileUpload')

/** A browser opens the chooser only shortly after a click, and a save may have taken longer. */
function chooseFiles(): void {
  if (navigator.userActivation?.isActive ?? true) return fileInput().click()
  dialogHelper.showMessage('imageeditor.upload.choose', 'imageeditor.btn.add', null, () => fileInput().click())
}

function setTool(tool: Tool | null): void {
  state.currentAction = tool
  if (tool) canvas().startAction(tool)
  else canvas().cancelAction()
  toolbar().selectAction(tool)
  showToolbox()
}

/** Pixels of the panel. */
const narrow = 600

function startAction(tool: Tool): void {
  if (tool === state.currentAction) return setTool(null)
  // On a phone it would take half of the photo.
  if (tool === 'text' && layout().$element!.clientWidth > narrow) setSidebar(false)
  setTool(tool)
}

function setSidebar(isMinimized: boolean): void {
  imageData.sidebarMinimized = isMinimized
  gallery().showGallery()
  use('zod.presenter.imgGallerybar').updateButtons()
  layout().resize()
}

let isLeaving = false

/** All that the user can do in the image management. */
export const imgEventController = {
  get currentAction(): Tool | null {
    return state.currentAction
  },

  /** A panel has been built for what the bean holds. */
  start(): void {
    markAsStored()
    setTool(null)
  },

  /** Closes once the server has answered to what is on its way, and nothing is unsaved. */
  leave(close: () => void): void {
    if (isLeaving) return
    isLeaving = true
    run(state.writing.finally(() => (isLeaving = false)).then(() => checkSave(close)))
  },

  checkSave,
  loadGroup: (group: ImageGroup): void =>
    checkSave(
      () => run(loadGroup(group)),
      () => groupSelection().showGroupDropdown(),
    ),
  load: (id: ImageId): void => checkSave(() => run(loadImage(id))),
  save: (successCallback?: () => void): void => run(saveImage().then((isSaved) => isSaved && successCallback?.())),
  delete: (): void => run(deleteImage()),
  export: (): void => checkSave(exportImage),
  print: printImage,

  upload(): void {
    if (imageData.isAddAllowed) checkSave(chooseFiles)
  },

  /** Sends what was chosen. The new image takes the place of the current one. */
  _upload(): void {
    const files = [...(fileInput().files ?? [])]
    // Else choosing the same files again would be no change.
    fileInput().value = ''
    if (imageData.isAddAllowed && files.length > 0 && areAccepted(files)) checkSave(() => run(uploadImages(files)))
  },

  startAction,
  cancelAction: (): void => setTool(null),
  drawSquare: (): void => startAction('square'),
  drawEllipse: (): void => startAction('ellipse'),
  drawPolygon: (): void => startAction('polygon'),
  drawTriangle: (): void => startAction('triangle'),
  drawPen: (): void => startAction('pen'),
  drawArrow: (): void => startAction('arrow'),
  drawText: (): void => startAction('text'),

  undo: (): void => canvas().undo(),
  redo: (): void => canvas().redo(),
  rotateLeft: (): void => canvas().rotateLeft(),
  rotateRight: (): void => canvas().rotateRight(),
  graphicsFitToScreen: (): void => canvas().fitToScreen(),
  graphicsOriginalSize: (): void => canvas().originalSize(),
  graphicsZoomIn: (): void => canvas().zoomIn(),
  graphicsZoomOut: (): void => canvas().zoomOut(),

  minimizeSidebar: (): void => setSidebar(true),
  restoreSidebar: (): void => setSidebar(false),
  updateToolbar: (): void => toolbar().updateButtons(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.imgEventController': typeof imgEventController
  }
}
