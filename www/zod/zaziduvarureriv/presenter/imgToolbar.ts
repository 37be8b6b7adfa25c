/*
 * Builds the row of image buttons from a table of commands and keeps their look in step with the
 * image. A call to initialize has to come first: it drops the commands that the flags in imageData
 * forbid, creates a button for each of the others and remembers the pairs in #buttons. From then
 * on updateButtons walks these pairs, and selectAction changes currentAction before it does so. A
 * click only passes the command on to the image event controller.
 */
import type { Tool } from '../../global/drawing/shapes.ts'
import { createElement, markup } from '../../global/markup.ts'
import { use, type Modules } from '../../modules.ts'
import { imageData } from '../model/imageData.ts'
import { scrollButtonHelper, type ScrollButtonHelper } from '../util/scrollButtonHelper.ts'
import { setStatus, toolbarHelper } from '../util/toolbarHelper.ts'
import { tools } from './imgToolbox/tools.ts'

interface Command {
  id: string
  icon: string
  label: string
  run(actions: Modules['zod.controller.imgEventController']): void
  /** The flag without which it is left out. */
  needs?: 'isSaveAllowed' | 'isDeleteAllowed' | 'isEditAllowed'
  /**
   * Asked again at each updateButtons. A command without it is never disabled here.
   */
  isPossible?(): boolean
  /**
   * Makes the button a toggle, which is active while currentAction holds the same tool.
   */
  tool?: Tool
}

/**
 * Shared by undoing, rotating and drawing, so that all of them vanish together when editing is not
 * allowed.
 */
const needs = 'isEditAllowed'

/** Spacers stand between the groups. */
const groups: Command[][] = [
  [
    {
      id: 'imgSaveBtn',
      icon: 'btnSave',
      label: 'imageeditor.waitwindow.btnSaveToFile.label',
      run: (actions) => actions.save(),
      needs: 'isSaveAllowed',
      // A changed checkbox in the tool window is enough to enable saving, even if the drawing is
      // untouched: setOptionsModified sets the second flag.
      isPossible: () => imageData.modified || imageData.modifiedOptions,
    },
    {
      id: 'imgDeleteBtn',
      icon: 'btnRemove',
      label: 'imageeditor.toolbar.tooltip.btnRemove',
      run: (actions) => actions.delete(),
      needs: 'isDeleteAllowed',
    },
    {
      id: 'imgExportBtn',
      icon: 'btnExportImage',
      label: 'imageeditor.toolbar.tooltip.btnExport',
      run: (actions) => actions.export(),
    },
    {
      id: 'imgPrintBtn',
      icon: 'btnPrint',
      label: 'imageeditor.toolbar.tooltip.btnPrint',
      run: (actions) => actions.print(),
    },
  ],
  [
    {
      id: 'imgFitToScreen',
      icon: 'btnZoomScreen',
      label: 'imageeditor.view.toolbar.tooltip.fitToScreen',
      run: (actions) => actions.graphicsFitToScreen(),
    },
    {
      id: 'imgOriSize',
      icon: 'btnZoomOri',
      label: 'imageeditor.view.toolbar.tooltip.originalSize',
      run: (actions) => actions.graphicsOriginalSize(),
    },
    {
      id: 'imgZoomIn',
      icon: 'btnZoomIn',
      label: 'imageeditor.view.toolbar.tooltip.zoomIn',
      run: (actions) => actions.graphicsZoomIn(),
    },
    {
      id: 'imgZoomOut',
      icon: 'btnZoomOut',
      label: 'imageeditor.view.toolbar.tooltip.zoomOut',
      run: (actions) => actions.graphicsZoomOut(),
    },
  ],
  [
    {
      id: 'imgBtnUndo',
      icon: 'btnUndo',
      label: 'imageeditor.toolbar.tooltip.btnUndo',
      run: (actions) => actions.undo(),
      needs,
      isPossible: () => imageData.undoPossible,
    },
    {
      id: 'imgBtnRedo',
      icon: 'btnRedo',
      label: 'imageeditor.toolbar.tooltip.btnRedo',
      run: (actions) => actions.redo(),
      needs,
      isPossible: () => imageData.redoPossible,
    },
  ],
  [
    {
      id: 'imgBtnRotateLeft',
      icon: 'btnImgRotateLeft',
      label: 'imageeditor.toolbar.tooltip.rotateLeft',
      run: (actions) => actions.rotateLeft(),
      needs,
    },
    {
      id: 'imgBtnRotateRight',
      icon: 'btnImgRotateRight',
      label: 'imageeditor.toolbar.tooltip.rotateRight',
      run: (actions) => actions.rotateRight(),
      needs,
    },
  ],
  (Object.keys(tools) as Tool[]).map((tool) => {
    // The key goes into the command as its tool, so the pen button is the active one while
    // currentAction is 'pen'.
    const { id, icon, label } = tools[tool]
    return { id, icon, label, tool, needs, run: (actions) => actions.startAction(tool) }
  }),
]

/** The buttons above the current image. */
class ImgToolbar {
  /**
   * Null when no tool is chosen. It outlives initialize, so a rebuilt toolbar marks the same tool
   * again.
   */
  currentAction: Tool | null = null
  #buttons: [Command, HTMLElement][] = []
  #scrolling?: ScrollButtonHelper

  initialize(element: HTMLElement): void {
    const area = createElement(markup`<div id="imgToolbarScrollArea"></div>`)
    element.classList.add('zidAdToolbarTop')
    element.replaceChildren(area)
    // Without this, updateButtons would go on working on buttons that are no longer in the page.
    this.#buttons = []
    for (const group of groups) {
      // The flags are read only here, so a changed permission takes effect with the next
      // initialize.
      const allowed = group.filter((command) => !command.needs || imageData[command.needs])
      // An empty group gets no spacer, nor does the first one shown. Without isEditAllowed the
      // last three groups are empty, and a single spacer remains, before the zoom buttons.
      if (allowed.length > 0 && area.firstChild) toolbarHelper.addSpacer(area)
      for (const command of allowed) {
        const { id, icon, label } = command
        // Looks the controller up at the click, so it need not exist while the toolbar is built.
        const run = () => command.run(use('zod.controller.imgEventController'))
        this.#buttons.push([
          command,
          toolbarHelper.addCallbackButton(area, { id, image: icon, label, enforceFlat: true }, run),
        ])
      }
    }
    this.#scrolling = scrollButtonHelper.getInstance(area, 'zidAdScrollToolbar')
    this.#scrolling.setDirection(true)
    this.updateButtons()
  }

  selectAction(tool: Tool | null): void {
    this.currentAction = tool
    this.updateButtons()
  }

  updateButtons(): void {
    // No command has both a tool and isPossible, so the two kinds of status never compete for one
    // button.
    for (const [{ tool, isPossible }, button] of this.#buttons) {
      const isActive = tool === this.currentAction
      if (isPossible) setStatus(button, isPossible() ? null : 'disabled')
      if (!tool) continue
      setStatus(button, isActive ? 'active' : null)
      button.ariaPressed = String(isActive)
    }
  }

  resize(): void {
    this.#scrolling?.updateScrollButtons()
  }
}

export const imgToolbar = new ImgToolbar()

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.imgToolbar': ImgToolbar
  }
}
