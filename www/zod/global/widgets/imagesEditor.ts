/**
 * An editor for pictures that knows its host only by callbacks. This file brings the canvas library: fetch it with `import()`, when
 * an editor is shown.
 */
import { dataAddressOf } from '../dataAddress.ts'
import type { Dialog } from '../dialog.ts'
import { createElement, markup, setMarkup } from '../markup.ts'
import { openPageDialog } from '../pageDialogs.ts'
import { reportFailure } from '../reportFailure.ts'
import { b64toBlob, jpegBlob, jpegName, propertiesOf, propertiesToSave } from './imagesEditor/files.ts'
import './imagesEditor/imagesEditor.css'
import { askAboutChanges, tell } from './imagesEditor/questions.ts'
import type { EditorOptions, GivenImage, GroupId, ImageRecord, SavedImage } from './imagesEditor/records.ts'
import { groupKey, SideBar } from './imagesEditor/sideBar.ts'
import { fillTexts, textKey } from './imagesEditor/texts.ts'
import { Workbench } from './imagesEditor/workbench.ts'

export type { EditorOptions, ImageProperties, SavedImage } from './imagesEditor/records.ts'

const defaults = { groupType: '', maxSize: 20 * 1024 * 1024, isAddAllowed: false }

const saveButtons = markup`<div class="imagesEditorButtons">
  <button type="button" class="webButton webButtonMain" name="save"${textKey('waitwindow.btnSaveToFile.label')}></button>
  <button type="button" class="webButton" name="saveAsCopy"${textKey('menu.lbl.saveAsCopy')}></button>
</div>`

/**
 * For callers that can't wait, such as event handlers: a rejection goes to `reportFailure` instead
 * of staying unhandled. An error thrown before there is a promise, as in `load(undefined)`, passes
 * by it.
 */
const started = (work: Promise<unknown>): void => void work.catch(reportFailure)

export class ImagesEditor {
  readonly options: EditorOptions
  readonly workbench: Workbench
  readonly b64toBlob = b64toBlob
  initialized = true
  /**
   * Counts downwards: pictures without an id get -1, then -2, and so stay apart from the host's
   * positive ids.
   */
  idCounter = 0
  readonly #host: HTMLElement
  readonly #sideBar: SideBar
  readonly #dialog: Dialog | undefined
  readonly #life = new AbortController()
  /** By group. An answer is kept, also a failed one. */
  readonly #groupContents = new Map<string, Promise<ImageRecord[]>>()
  /** Such an answer must not bring them back. */
  readonly #deleted = new Set<number>()
  #saving: Promise<void> | undefined
  /** Counts how often the canvas was emptied: what arrives for an earlier turn is not shown. */
  #turn = 0

  constructor(host: HTMLElement, given: Partial<EditorOptions> = {}) {
    const options = (this.options = { ...defaults, ...given, images: given.images ?? {}, groups: given.groups ?? [] })
    const { currentImageIndex, images, translate, onSave, onDelete, dialog } = options
    // `Object.values` lists whole-number keys in ascending order, so without a start index the
    // picture with the lowest such id opens first, in whatever order the host wrote them.
    const first = currentImageIndex ? images[currentImageIndex] : Object.values(images)[0]
    if (currentImageIndex && !first) throw new Error('Cannot load a null object')
    options.currentImageIndex = undefined

    this.#host = host
    host.classList.add('imagesEditor', 'webFields')
    setMarkup(host, markup`<aside></aside><div class="imagesEditorMain"></div>${onSave && saveButtons}`)
    this.#sideBar = new SideBar(host.querySelector('aside')!, options, {
      onGroup: (id) => started(this.#changeGroup(id)),
      onImage: (id) => void (id !== options.currentImageIndex && started(this.load(options.images[id]))),
      onFile: (file) => started(this.#add(file)),
    })
    this.workbench = new Workbench(host.querySelector('.imagesEditorMain')!, {
      translate,
      nameOfPicture: () => this.#current?.name ?? 'image',
      onChange: () => void (this.#current && this.workbench.hasPicture && (this.#current.modified = true)),
      onDelete: onDelete && (() => this.remove()),
    })
    for (const button of host.querySelectorAll<HTMLButtonElement>('.imagesEditorButtons > button'))
      button.addEventListener(
        'click',
        () => void (this.workbench.hasPicture && started(this.save(button.name !== 'save'))),
      )
    fillTexts(host, translate)
    // The controller itself serves as the listener's options, since it has a `signal`; `destroy`
    // aborts it and so removes the listener.
    addEventListener(
      'beforeunload',
      (event) => (this.#hasChanges || this.#saving) && event.preventDefault(),
      this.#life,
    )
    if (dialog) this.#dialog = this.#openDialog(dialog)
    if (first) started(this.load(first))
  }

  getDialog(): HTMLElement | undefined {
    return this.#dialog?.content
  }

  /**
   * Group and picture can't simply be written, because the drawing on the canvas may have to be
   * saved first. The promise also settles when the user keeps the old group or picture; another
   * option is set at once.
   */
  async option<Name extends keyof EditorOptions>(name: Name, value: EditorOptions[Name]): Promise<void> {
    if (name === 'groupId') return this.#changeGroup(value as GroupId)
    if (name === 'currentImageIndex') return this.load(this.options.images[value as number])
    this.options[name] = value
    this.#sideBar.draw()
  }

  /** Shows a picture of the map, or a new one. Settles when it is on the canvas. */
  load(img: GivenImage | undefined): Promise<void> {
    if (!img) throw new Error('Cannot load a null object')
    return this.#load(img)
  }

  /** While one save is under way, a second tap only waits for it. */
  save(asCopy = false): Promise<void> {
    // The first call decides: `save(true)` during a `save(false)` gets the same promise and makes
    // no copy. The field is emptied after a failure too, so that saving can be tried again.
    return (this.#saving ??= this.#save(asCopy).finally(() => {
      this.#saving = undefined
      this.#host.ariaBusy = null
    }))
  }

  remove(): Promise<void> {
    const { onDelete } = this.options
    if (!onDelete) throw new Error('Delete functionality is not supported. It needs the option onDelete(imageId).')
    const record = this.#current
    if (!record) return Promise.resolve()
    // A picture with a negative id is unknown to the host, so it is removed without calling
    // `onDelete`. If `onDelete` rejects, nothing here has been changed yet.
    return Promise.resolve(record.id > 0 && onDelete(propertiesOf(record))).then(() => {
      if (!this.initialized) return
      // The user may have gone on to another picture meanwhile, which then stays. `#reset` has to
      // run before the record is deleted, because it finds the record through `images`.
      if (record === this.#current) this.#reset()
      this.#deleted.add(record.id)
      delete this.options.images[record.id]
      this.#sideBar.draw()
    })
  }

  destroy(): void {
    if (!this.initialized) return
    this.initialized = false
    this.#turn += 1
    this.#life.abort()
    this.workbench.canvas.dispose().catch(console.error)
    this.#host.replaceChildren()
    this.#dialog?.close()
  }

  get #current(): ImageRecord | undefined {
    return this.options.images[this.options.currentImageIndex ?? 0]
  }

  /** The host has yet to get a picture that the user has added, even when nothing is drawn on it. */
  get #hasChanges(): boolean {
    const record = this.#current
    return record !== undefined && this.workbench.hasPicture && (record.modified === true || record.id < 0)
  }

  #openDialog({ autoDestroy, ...options }: NonNullable<EditorOptions['dialog']>): Dialog {
    const content = createElement(markup`<div class="imagesEditorDialog"></div>`)
    content.append(this.#host)
    const mayClose = (): boolean => {
      // The question takes time, but the dialog needs an answer at once: closing is refused, and
      // `destroy` closes the dialog itself when `#unload` yields true.
      started(this.#unload().then((isFree) => isFree && this.destroy()))
      return false
    }
    return openPageDialog(content, { width: 1000, ...options, ...(autoDestroy && { mayClose, close: undefined }) })
  }

  #reset(): void {
    if (this.#current) this.#current.modified = false
    // From here on `onChange` finds no current record, so emptying the canvas can't mark the
    // picture as modified.
    this.options.currentImageIndex = undefined
    this.#turn += 1
    this.workbench.clear()
  }

  /**
   * False when the user closes the question, which is no answer to it. Rejects when a save fails: the drawing is nowhere but on the
   * canvas, so that stays.
   */
  async #unload(): Promise<boolean> {
    await this.#saving
    this.workbench.finish()
    // Without `onSave` there is nowhere to keep changes, so they are dropped without a question.
    // Otherwise 'drop' goes straight on to `#reset`, while 'save' and 'copy' save first.
    if (this.#hasChanges && this.options.onSave) {
      const answer = await askAboutChanges(this.#current!.name, this.options.translate)
      if (!answer) return false
      if (answer !== 'drop') await this.save(answer === 'copy')
    }
    if (this.initialized) this.#reset()
    return true
  }

  async #load(img: GivenImage): Promise<void> {
    if (!(await this.#unload())) return
    const { options, workbench } = this
    const id = img.id || (this.idCounter -= 1)
    // A known record wins over what was handed in, and with it its address and state. A new one is
    // a copy, so the caller's object isn't written to.
    const { groupId } = (options.images[id] ??= { ...img, id })
    if (groupKey(groupId)) await this.#changeGroup(groupId)
    // Looked up again, because loading the group can have put a new object under this id, and the
    // user can have deleted it or closed the editor.
    const record = options.images[id]
    if (!record || !this.initialized) return
    options.currentImageIndex = id
    // Taken after the group change, whose `#reset` counts too. If this load holds 5 and the user
    // moves to another picture, `#reset` makes it 6: the late picture isn't shown, and its failure
    // leaves the hint alone.
    const turn = (this.#turn += 1)
    this.#sideBar.draw()
    workbench.showHint('wait.load')
    try {
      if (!record.fullSize) Object.assign(record, await options.onImageLoad?.(record))
      if (!record.fullSize) throw new Error('The picture has no address')
      await workbench.show(record.fullSize, () => turn === this.#turn)
    } catch (cause) {
      if (turn === this.#turn) workbench.showHint('unreadableHint')
      throw new Error(`Cannot load fullSize image for id: ${id}`, { cause })
    }
  }

  async #changeGroup(groupId: GroupId): Promise<void> {
    const { options } = this
    const key = groupKey(groupId)
    if (key === groupKey(options.groupId)) return
    // The select goes back when the group stays.
    if (!(await this.#unload().finally(() => this.#sideBar.draw()))) return
    options.groupId = key ? groupId : undefined
    this.#sideBar.draw({ isEmpty: true })
    if (!key) return
    const content = this.#groupContents.get(key) ?? options.onGroupLoad?.(groupId!) ?? Promise.resolve([])
    // The promise is kept before it settles, so quick changes to and fro share one request. A
    // group that isn't in the list is asked for each time.
    if (options.groups.some(({ id }) => groupKey(id) === key)) this.#groupContents.set(key, content)
    // The picture on the canvas keeps its record, since `modified` is noted there.
    for (const record of await content)
      if (!this.#deleted.has(record.id) && record.id !== options.currentImageIndex) options.images[record.id] = record
    // By now another group may be chosen; the records stay in `images`, but the list is not
    // redrawn for them.
    if (this.initialized && key === groupKey(options.groupId)) this.#sideBar.draw()
  }

  async #add(file: File): Promise<void> {
    const { maxSize, translate, groupId } = this.options
    if (file.size > maxSize) return tell('error.maximumSizeReached', translate)
    await this.load({ name: file.name, groupId, fullSize: await dataAddressOf(file) })
  }

  async #save(asCopy: boolean): Promise<void> {
    const [{ onSave }, record] = [this.options, this.#current]
    // An empty canvas must never take the place of a picture that has not loaded.
    if (!onSave || !record || !this.workbench.hasPicture) throw new Error('There is no picture that can be saved')
    this.workbench.finish()
    if (!this.#hasChanges && !asCopy) return
    // The JPEG is made and the mark cleared before the host is called, so what is drawn during the
    // request sets the mark again and still counts as unsaved.
    const [fullSize, { modified }] = [this.workbench.toJpeg(), record]
    record.modified = false
    this.#host.ariaBusy = 'true'
    try {
      const answer = await onSave(propertiesToSave(record, asCopy), jpegBlob(fullSize), asCopy)
      if (this.initialized) this.#takeSaved(record, { id: answer.id, thumbnail: answer.thumbnail, fullSize }, asCopy)
    } catch (error) {
      record.modified ||= modified
      throw error
    }
  }

  #takeSaved(record: ImageRecord, saved: SavedImage & { fullSize: string }, asCopy: boolean): void {
    const { options } = this
    // This and the next test must come before `Object.assign`, which gives `record` the new id
    // unless it is a copy. A new picture -1 saved as 57: the index moves to 57, entry -1 goes, and
    // the same object is filed under 57. A copy of 12 saved as 58 leaves entry 12 and makes 58 the
    // current picture.
    if (options.currentImageIndex === record.id) options.currentImageIndex = saved.id
    if (!asCopy && saved.id !== record.id) delete options.images[record.id]
    options.images[saved.id] = Object.assign(
      asCopy ? { ...record, name: record.name && jpegName(record.name, true) } : record,
      saved,
    )
    // What was drawn meanwhile is on the copy.
    if (asCopy) record.modified = false
    this.#sideBar.draw()
  }
}

export const imagesEditor = (host: HTMLElement, options?: Partial<EditorOptions>): ImagesEditor =>
  new ImagesEditor(host, options)
