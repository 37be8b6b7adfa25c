/** The image management as a page of its own, which another page shows in a frame. */
import './imageManagementPage.css'
import { createElement, markup } from '../../global/markup.ts'
import { pageData } from '../../global/pageFrame.ts'
import { message } from '../../global/zavInstance.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { loadAll } from '../../modules.ts'
import { imgEventController } from '../controller/imgEventController.ts'
import {
  askGroup,
  askImages,
  takeGroup,
  tellFailure,
  type ImageRecord,
} from '../controller/imgEventController/requests.ts'
import { askBeforeUnload, titleOfGroup } from '../dialog/imageManagement.ts'
import { initBrowserData } from '../main/browserDetection.ts'
import { imageData, type ImageGroup } from '../model/imageData.ts'
import { imagesLayout } from '../view/imagesLayout.ts'

export interface ImagePageData {
  /** The one that the address asks for. */
  group?: ImageGroup
  imageData?: ImageRecord
}

/** What the opener finds in the frame. */
export interface FramedPage {
  /** Absent until the server has answered. */
  imageData?: typeof imageData
  /** Goes on once nothing is unsaved; not at all when the user wants to stay. */
  leave(close: () => void): void
}

/** A name from the server must stay below the static root. */
const isPlainPath = (name: string): boolean => /^[\w-]+([./][\w-]+)*$/.test(name)

/** The server may say "null" in place of a list. */
const filesIn = (names: unknown): string[] => (Array.isArray(names) ? names.filter(isPlainPath) : [])

const loadAdditionals = (): void =>
  zavInstance.loadCssJs(filesIn(imageData.additionalCSS), filesIn(imageData.additionalJS))

/** Where the user can choose no other group. `frameElement` is null in a page of another origin. */
function nameGroupInTitle(): void {
  const { groups, isGroupSelectionVisible, groupDescriptions, currentGroup } = imageData
  if (isGroupSelectionVisible && groups.length !== 1) return
  if (groupDescriptions && currentGroup !== null && !groupDescriptions[currentGroup]) return
  const title = frameElement?.closest('dialog')?.querySelector('h2')
  if (title) title.textContent = titleOfGroup()
}

async function initializeLayout(): Promise<void> {
  nameGroupInTitle()
  const base = createElement(markup`<div id="imageManagement" style="position: fixed; inset: 0"></div>`)
  document.body.prepend(base)
  document.body.classList.add('showsImages')
  addEventListener('resize', () => imagesLayout.resize())
  addEventListener('beforeunload', askBeforeUnload)
  await imagesLayout.createLayout(base)
}

/** Without images the page would be empty. */
function offerAgain(key: string, failure: unknown): void {
  const button = createElement<HTMLButtonElement>(
    markup`<button type="button" id="imagesAgain" class="webButton">${message('zozavarudu.lbl.tryAgain')}</button>`,
  )
  button.addEventListener('click', () => location.reload())
  document.body.prepend(button)
  tellFailure(key, failure)
}

function loadGroupData(group: ImageGroup): Promise<void> {
  return askGroup(group).then(
    (record) => {
      takeGroup(record)
      return initializeLayout()
    },
    (failure: unknown) => offerAgain('imageeditor.frame.groupError', failure),
  )
}

function setBaseImageData({ group }: ImagePageData, record: ImageRecord): Promise<void> {
  Object.assign(zavInstance, { imageData })
  imageData.modifiedGroups = []
  takeGroup(record)
  loadAdditionals()
  return group && group !== imageData.currentGroup ? loadGroupData(group) : initializeLayout()
}

export const toExtend = {
  leave: (close: () => void): void => imgEventController.leave(close),

  async render(): Promise<void> {
    const data = pageData<ImagePageData>()
    initBrowserData()
    await loadAll(['zod.util.formattingHelper', 'zod.util.dialogHelper'])
    if (data.imageData) return setBaseImageData(data, data.imageData)
    await askImages({ action: 'getBaseImageData' }, { global: true }).then(
      (record) => setBaseImageData(data, record),
      (failure: unknown) => offerAgain('imageeditor.frame.baseError', failure),
    )
  },
}

export const pageClass = ZavClass.extend(toExtend)
