/*
 * Opens a dialog for the work on one part, with a `tab` for each `Dvn` the part has, and stores
 * them together on OK. `showDialog` keeps the part and the opening, and the dialog's own callbacks
 * then lead to `open`, which lets the calculation controller choose between the inputs and a wait
 * display. `finish` validates before it stores, and `closeDialog` resets the state. One shared
 * instance holds that state, so an earlier dialog has to be closed before a new one takes its
 * place.
 */
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { activateTab, activeTab, createTabs, startTabs } from '../../global/tabs.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { confirmLoss } from '../util/dialogHelper/questions.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import type { SelectionOpening } from '../controller/mainEventController/types.ts'
import type { Dvn, SelectablePart } from '../model/records.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { calculatorButtons } from './calculatorButtons.ts'
import { tab, type ItaliaDetailTab } from './italiaPartSelection/tab.ts'
import { sharedName } from './quickSelectionDialog/states.ts'

/**
 * Looked up at each call, so neither controller has to be registered when this module loads.
 */
const coordinator = () => use('zod.controller.mainEventController')
const calculation = () => use('zod.controller.calculationController')

/**
 * Left before right, without the missing ones: a part with only `dvnRight: 7` gives `[7]`. `sides`
 * and `tabs` rely on this order.
 */
const dvnsOf = ({ dvnLeft, dvnRight }: SelectablePart): Dvn[] => [dvnLeft, dvnRight].flatMap((dvn) => dvn || [])

const sides = [
  { id: 'italiaRcDialog__left', prefix: 'zidAdItLeft', member: 'descLeft', name: 'zozavarudu.lbl.left' },
  { id: 'italiaRcDialog__right', prefix: 'zidAdItRight', member: 'descRight', name: 'zozavarudu.lbl.right' },
] as const

type Opening = Pick<SelectionOpening, 'dvn' | 'onClose'>

interface WayOut {
  id: string
  image: string
  title: string
  isWebOnly?: boolean
  go(part: SelectablePart, shownDvn: Dvn, opening: Opening): void
}

const waysOut: readonly WayOut[] = [
  {
    id: 'btnCalculateZAV',
    image: 'btnItaliaCalcZAV',
    title: 'zozavarudu.lbl.btn.italia.toDefaultSelection',
    go: (part, dvn, { onClose }) =>
      coordinator().showExtendedPartSelectionByDvn('zav', part.constGrp, dvn, { onClose }),
  },
  {
    id: 'btnOpenVI',
    image: 'btnImages',
    title: 'zozavarudu.lbl.imageEditorBtn',
    isWebOnly: true,
    go: (_, dvn) => coordinator().openImageManagement(dvn),
  },
  {
    id: 'btnHighlight',
    image: 'btnZidadGroup',
    title: 'vehicleRepair.lbl.search.show',
    // Takes the first of a pair, whichever side is shown, unlike the other ways out.
    go: (part) => coordinator().constructionGroupSelected(part.constGrp, dvnsOf(part)[0]),
  },
]

/** The work on a part by the Italian insurers' times: a tab for each side, stored together. */
class ItaliaPartSelection {
  /**
   * Outlives the closing, since a way out still passes it on afterwards.
   */
  part: SelectablePart = {}
  /**
   * Null means closed; `initialize`, `initializeWait` and `closeDialog` then do nothing.
   */
  $dialog: HTMLElement | null = null
  /**
   * In the order of `dvnsOf`; empty until `initialize` has run and again after closing.
   */
  tabs: ItaliaDetailTab[] = []
  #opening: Opening = {}

  /**
   * Null for a part with a single side, as only `#buildSides` draws the strip.
   */
  get #strip(): HTMLElement | null {
    return this.$dialog?.querySelector('#italiaRcSides') ?? null
  }

  get currentTab(): number {
    return this.#strip ? activeTab(this.#strip) : 0
  }

  /** Of a pair it shows the side of `dvn` first, else the left one. */
  showDialog(part: SelectablePart, opening: Opening = {}): void {
    // Before the fields change, so that the earlier opening gets its own `onClose` and not the new
    // one.
    this.closeDialog()
    this.#opening = opening
    this.part = part
    this.$dialog = createElement(markup`<div id="italiaRcDialog"></div>`)
    dialogHelper.openSized(
      {
        content: this.$dialog,
        title: sharedName({ desc: part.desc }) ?? part.desc?.replace('@', ' / '),
        buttons: calculatorButtons('detailInfoModalCancel', 'detailInfoModalOk', () => {
          // With errors the dialog stays open and keeps what was entered.
          if (this.finish()) this.closeDialog()
        }),
        open: () => this.open(),
        close: () => this.closeDialog(),
      },
      [780, 720, 'auto', 'auto'],
    )
  }

  open(): void {
    calculation().checkPendingSave(
      dvnsOf(this.part),
      () => this.initialize(),
      () => this.initializeWait(),
    )
  }

  initializeWait(): void {
    if (this.$dialog) setMarkup(this.$dialog, dialogHelper.createWaitHtml())
  }

  initialize(): void {
    const content = this.$dialog
    if (!content) return
    this.#addWaysOut(content)
    const dvns = dvnsOf(this.part)
    if (dvns.length > 1) this.#buildSides(content, dvns)
    else this.tabs = dvns.map((dvn) => tab.getInstance(content, 'zidAdItOnly', dvn))
    dialogHelper.adjustStyles(content)
  }

  #addWaysOut(content: HTMLElement): void {
    for (const { id, image, title, isWebOnly, go } of waysOut) {
      if (isWebOnly && browserData.mobileMode) continue
      const leave = (): void => {
        // Read before closing, which empties `tabs`.
        const { dvn } = this.tabs[this.currentTab]!
        // First, since closing withdraws whatever waits for a save, and the next dialog may have to wait.
        this.closeDialog()
        go(this.part, dvn, this.#opening)
      }
      dialogHelper.addButton(content, id, image, title, () => {
        if (!this.tabs.some((own) => own.isEdited())) return leave()
        confirmLoss(
          'tamberil.discard.title',
          'solvenra.message.timesNotStored',
          leave,
          'zozavarudu.lbl.toolbar.discard',
        )
      })
    }
  }

  #buildSides(content: HTMLElement, dvns: Dvn[]): void {
    const heads = sides.map(({ id, member, name }, index) => ({
      id,
      label: `${dvns[index]} (${this.part[member] || message(name)})`,
    }))
    // Has to come before the strip and its panels are looked up by their ids.
    setMarkup(content, createTabs('italiaRcSides', heads))
    const strip = this.#strip!
    startTabs(strip)
    this.tabs = sides.map(({ id, prefix }, index) =>
      tab.getInstance(strip.querySelector(`#${id}`)!, prefix, dvns[index]!),
    )
    // Without a `dvn` this compares not-a-number, which equals nothing, so the left side stays in
    // front.
    if (Number(this.#opening.dvn) === dvns[1]) activateTab(strip, 1)
    // OK stores the side behind as well, so its head tells what is chosen there.
    const showCodes = (): void =>
      strip
        .querySelectorAll<HTMLElement>('[role="tab"]')
        .forEach((head, index) => (head.dataset.codes = this.tabs[index]!.selectedRcs.join(' ')))
    // The panels lie inside the strip, so clicks that bubble up from them renew the codes too.
    strip.addEventListener('click', showCodes)
    showCodes()
  }

  /** False when errors were shown. */
  finish(): boolean {
    if (configurationData.readOnly) return true
    // Both sides are validated before either is stored, so an error on one leaves the other
    // unstored as well. Errors of `[[], ['x']]` make `faulty` 1 and bring the right side to the
    // front.
    const errors = this.tabs.map((own) => own.validatePositions())
    const faulty = errors.findIndex(({ length }) => length > 0)
    if (faulty >= 0) {
      if (this.#strip) activateTab(this.#strip, faulty)
      dialogHelper.showValidationErrors(errors.flat())
      return false
    }
    for (const own of this.tabs) own.submitPositions()
    coordinator().graphicalPositionModified(this.part.dvnLeft, this.part.dvnRight)
    return true
  }

  closeDialog(): void {
    const content = this.$dialog
    if (!content) return
    calculation().cancelWaitForPendingSave()
    // Cleared before the dialog is closed, so that its `close` callback, which leads back here,
    // returns at once and `onClose` isn't called twice.
    this.$dialog = null
    this.tabs = []
    dialogOf(content)?.close()
    coordinator().graphicsRemoveSelection()
    this.#opening.onClose?.()
  }
}

export const italiaPartSelection = new ItaliaPartSelection()

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.italiaPartSelection': typeof italiaPartSelection
  }
}
