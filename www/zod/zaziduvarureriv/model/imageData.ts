import type { Markup } from '../../global/markup.ts'
import { dataHelper } from './dataHelper.ts'
import type { Lookup } from './records.ts'

/** Id of a case image. */
export type ImageId = number | string
/** A part, the empty text for all images, or "-123456789" for images of no part. */
export type ImageGroup = string

/** Options that belong to the current image, shown in the tool window while no tool is chosen. */
export interface ImageOptionPanel {
  /** Least pixels of the window's content. */
  getWidth(): number
  getHeight(): number
  getTitle(): string
  getHtml(): Markup
  /** The content is in the page. */
  initElements(): void
  onElementChanged(): void
  /** False stops the save of a changed picture; the panel tells why. */
  validate(): boolean
}

/** The image management: what may be done, the current image, and the settings of the drawing tools. */
export const imageData = dataHelper.addInitializeData({
  /** Accepted for upload. */
  suppExt: ['gif', 'png', 'jpg'],
  /** Width and height; for a larger image the user is asked whether to shrink it. */
  maxSize: [1024, 1024],
  maxSizeMarket: [512, 512],
  isAddAllowed: true,
  isEditAllowed: true,
  isSaveAllowed: true,
  isDeleteAllowed: true,
  isGroupSelectionVisible: true,
  /** Module id. */
  optionsPanel: null as string | null,
  buttonStyle: 'blue' as 'blue' | 'flat' | null,
  /** The scroll bar of the browser, or scroll buttons of our own. */
  galleryScrolling: 'system' as 'system' | 'zav',
  additionalJS: null as string[] | null,
  additionalCSS: null as string[] | null,

  groups: [] as ImageGroup[],
  groupDescriptions: null as Lookup<string> | null,
  currentGroup: null as ImageGroup | null,
  currentImgId: null as ImageId | null,
  currentFilename: null as string | null,
  /** JPEG as base64, like all images here. */
  currentImage: null as string | null,
  currentImgGroups: null as ImageGroup[] | null,
  currentOptions: {} as Record<string, unknown>,
  /** Of the current group. */
  thumbnails: {} as Lookup<string>,
  groupImageCount: {} as Lookup<number>,
  modifiedGroups: [] as ImageGroup[],
  /** The loaded options panel. */
  optionsPanelComponent: null as ImageOptionPanel | null,

  fonts: [
    'Noto Sans',
    'Open Sans',
    'Open Sans Condensed',
    'PT Sans',
    'PT Sans Narrow',
    'Nunito',
    'Noto Serif',
    'Lora',
    'PT Mono',
    'Cutive Mono',
    'Inconsolata',
    'Itim',
    'Courgette',
    'Dancing Script',
  ],
  sidebarMinimized: false,
  modified: false,
  modifiedOptions: false,
  undoPossible: false,
  redoPossible: false,
  lineColor: '#ff0000',
  /** null: shapes are not filled. */
  fillColor: null as string | null,
  lineWidth: 3,
  fontSize: 30,
  font: 'Noto Sans',
  /** null: the hint text is shown. */
  text: null as string | null,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.imageData': typeof imageData
  }
}
