/*
 * Keeps one manuals viewer per page element and opens it in that element or in a dialog. An
 * opening passes the disclaimer first, then places the container, empties the document pane and
 * starts the tree with the search options. The tree's reply may name an initial page, which the
 * document pane then fetches; a later choice in the tree reaches the same pane through a callback.
 * `showRepairManuals` reads the options afresh, so they are to be set through `on` before it is
 * called.
 */
import { follow, type Dialog } from '../global/dialog.ts'
import { createElement, markup } from '../global/markup.ts'
import { openPageDialog } from '../global/pageDialogs.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { message } from '../global/zavInstance.ts'
import { layoutData } from '../zaziduvarureriv/model/layoutData.ts'
import { passDisclaimer } from './repairManuals/disclaimer.ts'
import { DocumentPane, getManual } from './repairManuals/documentPane.ts'
import type { RepairManualOptions } from './repairManuals/records.ts'
import { TreePanel } from './repairManuals/treePanel.ts'
import './repairManuals/viewer.css'

/** The tree of the vehicle's manuals, and beside it the manual that is being read. */
class RepairManuals {
  readonly options: RepairManualOptions = { search: {}, dialogPosition: null, showPreviewPanel: false, inDialog: false }
  readonly #element: HTMLElement
  readonly #container = createElement(markup`<div id="repairManualsContainer"></div>`)
  readonly #divider = createElement(markup`<div class="rmDivider"></div>`)
  readonly #documents = new DocumentPane()
  readonly #treePanel = new TreePanel((identifier) => {
    // The tree must not go back to the initial page later.
    zavInstance.showInitialPage = false
    this.#documents.show(getManual(identifier), 'mercedes').catch(reportFailure)
  })
  #dialog: Dialog | undefined
  /**
   * True until the disclaimer is settled. A second opening in that time is dropped, so two
   * disclaimers cannot stand side by side.
   */
  #isAsking = false

  constructor(element: HTMLElement) {
    this.#element = element
    this.#container.append(this.#treePanel.element, this.#documents.element, this.#divider)
    this.#divider.addEventListener('pointerdown', (press) => {
      // The width at the press is the base for the whole drag: a tree 300 pixels wide with `x` at
      // 40 puts the divider at 340px.
      const start = this.#treePanel.element.offsetWidth
      follow(press, (x) => this.#container.style.setProperty('--divider', `${Math.round(start + x)}px`))
    })
  }

  async showRepairManuals(): Promise<void> {
    if (this.#isAsking) return
    this.#isAsking = true
    this.#dialog?.close()
    this.#container.remove()
    // The flag falls on failure too; otherwise one failed request would block later openings.
    if (!(await passDisclaimer(this.options.dialogPosition).finally(() => (this.#isAsking = false)))) return
    this.#place()
    // This also disowns a fetch from the previous opening, whose late reply would otherwise appear
    // here.
    this.#documents.clear()
    // Zero or less means that no group is chosen: 0 becomes null, 12 stays 12.
    const selectedGroup = layoutData.currentGroup > 0 ? layoutData.currentGroup : null
    zavInstance.selectedGroup = selectedGroup
    const reply = await this.#treePanel.start(this.options.search, selectedGroup)
    // With a group selected, the initial page is left out even if the reply names one.
    if (!reply?.initialPage || selectedGroup !== null) return
    // The flag waits for the result, since the user may have picked another manual during the
    // fetch.
    if (await this.#documents.show(getManual(reply.initialPage), null)) zavInstance.showInitialPage = true
  }

  #place(): void {
    const { inDialog, showPreviewPanel, dialogPosition } = this.options
    // A width dragged earlier does not outlast a new opening.
    this.#container.style.removeProperty('--divider')
    this.#divider.hidden = this.#documents.element.hidden = !showPreviewPanel
    if (!inDialog) return this.#element.append(this.#container)
    const content = createElement(markup`<div id="repairManualsDialog"></div>`)
    content.append(this.#container)
    this.#dialog = openPageDialog(content, {
      title: message('vehicleRepair.lbl.repairManuals'),
      position: dialogPosition ?? 'center',
    })
  }
}

const viewers = new WeakMap<Element, RepairManuals>()

export const repairManuals = {
  /** The element's viewer, which is made at the first call. The options replace those of the same name. */
  on(element: HTMLElement, options: Partial<RepairManualOptions>): RepairManuals {
    const viewer = viewers.get(element) ?? new RepairManuals(element)
    viewers.set(element, viewer)
    // Options not named keep their values from earlier calls, while `search` is replaced as a
    // whole, not merged.
    Object.assign(viewer.options, options)
    return viewer
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.repairManuals': typeof repairManuals
  }
}

declare module '../global/zavInstance.ts' {
  interface ZavInstance {
    /** The construction group at the last opening of the manuals. */
    selectedGroup?: number | null
    /** The manuals' initial page is on show, and the next tree is to select it. */
    showInitialPage?: boolean
    previousTab?: string
  }
}
