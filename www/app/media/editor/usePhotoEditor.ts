/*
 * Holds the state of the photo editor and leads the user from photo to photo. The page calls
 * loadImage first, which fetches the picture and brings back steps kept on the device, and then
 * reports each change through takeStep. An export hands the picture to the opener's saveFn; once
 * that has succeeded, the steps are forgotten and the editor closes or loads the neighbour. Photo,
 * position and history belong to the context, so a page built again with the same context finds
 * them as they were.
 */
import { downloadOutline, pricetagOutline } from 'ionicons/icons'
import { computed, ref, shallowRef } from 'vue'
import { waitFor } from '../../shell/waitFor.ts'
import type { MediaServices } from '../services.ts'
import type { FileRecord } from '../store/types.ts'
import type { History } from './kit/history.ts'
import type { Edits } from './kit/photoCanvas.ts'
import { keptEdits } from './keptEdits.ts'
import { getFileObject, type EditingContext, type ExportAction, type ExportResult } from './photoEditing.ts'

interface EditorKit<Photo> {
  load(link: string): Promise<Photo>
  /** The edited picture as a data URL of this type. */
  export(type: string): string
  /** The steps on a photo as a text, and back. */
  store(history: History<Edits>): string
  /**
   * Must reject for a text that it cannot read, since that is how restore learns to drop it.
   */
  read(text: string): Promise<History<Edits>>
}

/** In milliseconds. A slider makes many steps. */
const keepingPause = 300

/**
 * EXPORT has no entry, because exportImage returns before it looks here.
 */
const steps = { EXPORT_LOAD_PREV: -1, EXPORT_LOAD_NEXT: 1 }

const startOf = (context: EditingContext) => ({
  fileObj: shallowRef(getFileObject(context.imageData)),
  index: ref(context.index),
  /** The steps on this photo, from the first one on. */
  history: shallowRef<History<Edits>>(),
})
/**
 * Keyed weakly by the context object: the same object finds its progress again, an equal but new
 * one starts afresh.
 */
const progress = new WeakMap<EditingContext, ReturnType<typeof startOf>>()

/** Outlives the page, which is built afresh when the user gets back a case that he had lost. */
function progressOf(context: EditingContext) {
  const own = progress.get(context) ?? startOf(context)
  progress.set(context, own)
  return own
}

/** The way through the photo editor: a photo is loaded, edited and handed to the opener; only when that has stored it, it goes on. */
export function usePhotoEditor<Photo>(services: MediaServices, context: EditingContext, kit: EditorKit<Photo>) {
  const { i18nService, luvanActionSheet, mediaHelper, messageService, navigation, reportFailure, state } = services
  const { fileObj, index, history } = progressOf(context)
  const photo = shallowRef<Photo>()
  const hasFailed = ref(false)
  /** What became of edits that the user could not save last time. */
  const fromLastTime = ref<'restored' | 'unreadable'>()
  // Follows only the replacing of the history: a shallowRef does not notice a step made inside the
  // same object.
  const historyChanged = computed(() => history.value?.canUndo === true)

  const { imagesList = [] } = context
  const canLoadPrevImage = (position: number): boolean => position > 0 && position <= imagesList.length
  // With three photos, positions 0 and 1 pass and 2 does not. An empty list lets none pass.
  const canLoadNextImage = (position: number): boolean => position >= 0 && position + 1 < imagesList.length
  const getFileObjectByIdx = (position: number): FileRecord => getFileObject(imagesList[position]!)
  // The time makes the address differ from one load to the next, even when link and version are
  // the same.
  const getFileUrl = (file: FileRecord): string =>
    mediaHelper.getFileUrl(file, { version: 'latest', vs: file.version, _t: Date.now() })

  const caseId = navigation.caseId ?? ''
  // Looked up at each call, because fileObj changes on the way through the list.
  const kept = () => keptEdits(services, caseId, fileObj.value)
  let keeping: ReturnType<typeof setTimeout> | undefined
  function takeStep(edits: History<Edits>): void {
    history.value = edits
    clearTimeout(keeping)
    // Each step starts the pause anew, so ten steps 50 ms apart are written once, 300 ms after the
    // last.
    keeping = setTimeout(() => {
      // When every step has been undone there is nothing to restore, so the kept text goes, too.
      if (edits.canUndo) kept().note(kit.store(edits), fileObj.value.filename)
      else kept().drop()
    }, keepingPause)
  }
  function forgetSteps(): void {
    // A timer still running would write the steps again after they were dropped, and by then
    // perhaps under the next photo.
    clearTimeout(keeping)
    kept().drop()
    history.value = undefined
    fromLastTime.value = undefined
  }

  async function restore(): Promise<void> {
    // Steps in memory are newer than the kept ones and win.
    const text = history.value ? undefined : kept().read()
    if (text === undefined) return
    try {
      history.value = await kit.read(text)
      fromLastTime.value = 'restored'
    } catch (error) {
      fromLastTime.value = 'unreadable'
      // Otherwise the same text would fail again each time the photo is opened.
      kept().drop()
      console.error('The earlier changes to a photo could not be read', error)
    }
  }

  /** The page shows the wait itself, so that the user can leave while a photo is slow to come. */
  async function loadImage(file = fileObj.value): Promise<void> {
    // Set before the fetch, so that after a failure a call without an argument tries this photo
    // again.
    fileObj.value = file
    photo.value = undefined
    hasFailed.value = false
    try {
      if (!mediaHelper.isImage(file.filename)) throw new Error('Pictures of this kind cannot be written')
      const loaded = await kit.load(getFileUrl(file))
      // Comes before the photo is shown, so that the page has the earlier steps as soon as it has
      // a picture.
      await restore()
      photo.value = loaded
    } catch (error) {
      console.warn('The photo could not be loaded', error)
      hasFailed.value = true
    }
  }

  const close = navigation.wayBack(() => navigation.router.back())

  async function saveImage(
    how: Pick<ExportResult, 'saveToSalvage' | 'action' | 'withdrawsOriginal'>,
  ): Promise<boolean> {
    const file = fileObj.value
    // The picture keeps the type of its file; JPEG serves where the type is not known.
    const fileBlob = kit.export(mediaHelper.getMimeType(file) || 'image/jpeg')
    const result = { fileBlob, ...how, historyChanged: historyChanged.value, index: index.value }
    // The opener has told the user what went wrong.
    const [saved] = await Promise.allSettled([context.saveFn(file, result)])
    // An opener that returns nothing has saved. Only a rejection or an explicit false counts as
    // failure.
    return saved.status === 'fulfilled' && saved.value !== false
  }

  /** Undefined when the user has closed the question, and so saves nothing. */
  async function askAboutOriginal(): Promise<boolean | undefined> {
    const area = 'case.media.PhotoEditor.original'
    const buttons = { ok: { text: `${area}.withdraw` }, cancel: { text: `${area}.keep` } }
    const answer = await messageService.choose(`${area}.Title`, `${area}.Text`, { buttons })
    // Keeps three cases apart: USER_OK gives true, another answer false, and a closed question
    // stays undefined.
    return answer && answer === 'USER_OK'
  }

  async function exportImage(saveToSalvage = false, action: ExportAction = 'EXPORT'): Promise<void> {
    // The question makes sense only for a changed salvage copy whose original is marked for
    // salvage as well.
    const isOffered = saveToSalvage && historyChanged.value && fileObj.value.salvage
    const withdrawsOriginal = isOffered ? await askAboutOriginal() : false
    if (withdrawsOriginal === undefined) return
    const save = () => saveImage({ saveToSalvage, action, ...(withdrawsOriginal && { withdrawsOriginal }) })
    // After a failed save, the steps, the position and the kept text stay as they are for another
    // try.
    if (!(await waitFor(state, save, 'case.media.PhotoEditor.saving'))) return
    // Belongs between save and load: the save still reads historyChanged, and the next photo must
    // not inherit these steps.
    forgetSteps()
    if (action === 'EXPORT') return close()
    // From position 1, EXPORT_LOAD_PREV leads to 0 and EXPORT_LOAD_NEXT to 2. The range is not
    // checked here; actionSheet offers only moves that exist.
    index.value += steps[action]
    await loadImage(getFileObjectByIdx(index.value))
  }

  function actionSheet(): void {
    const button = (name: string, icon: string, ...how: Parameters<typeof exportImage>) => ({
      text: i18nService.translate(`case.media.PhotoEditor.button.${name}`),
      icon,
      // Handles the rejection on the spot, so a failed export is reported whatever the sheet does
      // with the promise.
      callback: () => exportImage(...how).catch(reportFailure),
    })
    const buttons = [
      ...(canLoadPrevImage(index.value) ? [button('ExportLoadPrev', downloadOutline, false, 'EXPORT_LOAD_PREV')] : []),
      ...(canLoadNextImage(index.value) ? [button('ExportLoadNext', downloadOutline, false, 'EXPORT_LOAD_NEXT')] : []),
      button('ExportToSalvage', pricetagOutline, true),
      button('Export', downloadOutline),
    ]
    luvanActionSheet.setup(buttons, i18nService.translate('common.Cancel'))
  }

  async function mayLeave(): Promise<boolean> {
    // A user who is logged out is let go without a question, and his kept steps stay for his
    // return.
    if (!historyChanged.value || !services.userService.isLoggedIn()) return true
    const buttons = {
      ok: { text: 'case.media.PhotoEditor.unsaved.discard' },
      cancel: { text: 'case.media.PhotoEditor.unsaved.stay' },
    }
    const text = 'case.media.PhotoEditor.unsaved.Text'
    const answer = await messageService.confirm('case.media.PhotoEditor.unsaved.Title', text, { buttons })
    // Discarding also removes the kept text, or the steps would come back at the next opening.
    if (answer === 'USER_OK') forgetSteps()
    return answer === 'USER_OK'
  }

  return {
    ...{ fileObj, photo, hasFailed, fromLastTime, history, historyChanged },
    ...{ takeStep, loadImage, exportImage, actionSheet, mayLeave, close },
  }
}
