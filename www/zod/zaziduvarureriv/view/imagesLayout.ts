import '../css/imgManagement.css'
import type { Tool } from '../../global/drawing/shapes.ts'
import { setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { isModuleId, loadAll, loadByName, loaded, use } from '../../modules.ts'
import { imageData, type ImageOptionPanel } from '../model/imageData.ts'
import { images } from '../panel/images.ts'
import { makeDraggable, placeWindow } from './imagesLayout/toolWindow.ts'

/** A drawing tool, the options of the image, or nothing. */
export type ToolboxContent = Tool | 'custom' | null

const presenters = {
  imgToolbar: 'zod.presenter.imgToolbar',
  imgToolbox: 'zod.presenter.imgToolbox',
  imgImage: 'zod.presenter.imgImage',
  imgGallerybar: 'zod.presenter.imgGallerybar',
  imgGallery: 'zod.presenter.imgGallery',
  imgGroupSelectionbar: 'zod.presenter.imgGroupSelection',
} as const

/** Between the tool window and the edges of the canvas area. */
const gap = 8

/** The name comes from the server. The panel works without a module that is unknown or of another kind. */
async function loadOptionsPanel(name: string | null): Promise<ImageOptionPanel | null> {
  if (!name?.startsWith('zod.presenter.imgOption') || !isModuleId(name)) return null
  return loadByName(name).then(
    (panel) => panel as ImageOptionPanel,
    (error: unknown) => (console.error(error), null),
  )
}

/** Arranges the image management. The style sheet gives the sizes; this decides what is seen. */
class ImagesLayout {
  $element: HTMLElement | null = null
  initialized = false
  waitScreen = false
  #waitInfo: string | null = null
  #isToolboxMoved = false

  /** An element of the panel that is shown now. */
  part<E extends HTMLElement = HTMLElement>(id: string): E {
    return this.$element!.querySelector<E>(`#${id}`)!
  }

  async createLayout(element: HTMLElement): Promise<void> {
    Object.assign(this, { $element: element, initialized: false })
    element.classList.add('imgHost')
    setMarkup(element, images)
    const [optionsPanel] = await Promise.all([
      loadOptionsPanel(imageData.optionsPanel),
      // The actions ask the registry for the layout too.
      loadAll(['zod.view.imagesLayout', 'zod.controller.imgEventController', ...Object.values(presenters)]),
    ])
    if (this.$element !== element) return
    imageData.optionsPanelComponent = optionsPanel
    for (const [id, presenter] of Object.entries(presenters)) use(presenter).initialize(this.part(id))
    makeDraggable(this.part('imgToolboxWindow'), this.part('imgToolboxTitleDiv'), () => (this.#isToolboxMoved = true))
    loaded('zod.view.mainLayout')?.addTooltipEvents(element)
    this.initialized = true
    this.initialize()
  }

  initialize(): void {
    if (!this.initialized) return
    this.#isToolboxMoved = false
    use('zod.controller.imgEventController').start()
    this.resize()
    this.#updateWaitScreen()
  }

  resize(): void {
    if (!this.initialized) return
    const { isGroupSelectionVisible, groups, sidebarMinimized, currentImage } = imageData
    this.part('imgGroupSelectionbar').hidden = !isGroupSelectionVisible || groups.length <= 1
    this.part('imgSidebar').toggleAttribute('data-minimized', sidebarMinimized)
    this.part('imgToolbar').hidden = !currentImage
    this.resizeToolbox()
    for (const presenter of [presenters.imgImage, presenters.imgToolbar, presenters.imgGallery]) use(presenter).resize()
  }

  showToolbox(tool: ToolboxContent): void {
    const toolbox = use(presenters.imgToolbox)
    const [height, width] = [toolbox.getRequiredHeight(tool), toolbox.getRequiredWidth(tool)]
    this.part('imgToolboxTitle').textContent = toolbox.getTitle(tool)
    this.part('imgToolboxWindow').hidden = height === 0
    Object.assign(this.part('imgToolbox').style, { minWidth: `${width}px`, minHeight: `${height}px` })
    toolbox.showToolbox(tool)
    this.resizeToolbox()
  }

  /** The window keeps to the upper right corner of the canvas area until the user drags it elsewhere. */
  resizeToolbox(): void {
    const window = this.part('imgToolboxWindow')
    if (window.hidden) return
    const { offsetLeft, offsetTop, offsetWidth } = this.part('imgImage')
    window.style.maxHeight = `calc(100% - ${offsetTop + gap}px)`
    if (this.#isToolboxMoved) placeWindow(window, parseFloat(window.style.left), parseFloat(window.style.top))
    else placeWindow(window, offsetLeft + offsetWidth - window.offsetWidth - gap, offsetTop + gap)
  }

  showWaitScreen(info: string | null = null): void {
    this.waitScreen = true
    this.#waitInfo = info
    this.#updateWaitScreen()
  }

  hideWaitScreen(): void {
    this.waitScreen = false
    this.#updateWaitScreen()
  }

  #updateWaitScreen(): void {
    if (!this.initialized) return
    const overlay = this.part('imgWaiting')
    overlay.hidden = !this.waitScreen
    this.part('imgThrobberInfo').textContent = this.#waitInfo ?? message('common.lbl.pleaseWait')
    // The overlay stops no key. The cursor stays in the host, where Escape is heard.
    const covered = [...this.part('imgMainPanel').children].filter((child) => child !== overlay)
    if (this.waitScreen && covered.some((child) => child.contains(document.activeElement))) this.$element!.focus()
    for (const child of covered) child.toggleAttribute('inert', this.waitScreen)
  }

  close(): void {
    Object.assign(this, { $element: null, initialized: false, waitScreen: false })
  }
}

export const imagesLayout = new ImagesLayout()

declare module '../../modules.ts' {
  interface Modules {
    'zod.view.imagesLayout': ImagesLayout
  }
}
