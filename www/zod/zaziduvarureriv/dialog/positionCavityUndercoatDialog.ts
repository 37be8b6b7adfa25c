/*
 * Edits the works with codes O and B on one part, in one dialog with a tab for each. Opening makes
 * a draft and a panel per tab, and the panels report through updateRcSelection whether their work
 * is chosen, which also marks the tab heads. OK runs saveChanges: it checks the chosen tabs, moves
 * their drafts into positionsByRc, marks dropped works as removed and tells the dialog behind,
 * before the opener's callback runs. The single instance keeps its state in fields, which the
 * close handler clears.
 */
import '../css/calculators.css'
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { activateTab, createTabs, startTabs } from '../../global/tabs.ts'
import { message } from '../../global/zavInstance.ts'
import { isSelected, type Copies } from '../controller/positionsController/workingCopies.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn, Maybe, RepairCode, RepairPosition, SelectablePart } from '../model/records.ts'
import type {
  PositionDetailPanel,
  PositionDetailPanelClass,
} from '../presenter/positionDetails/commonPosDetails/types.ts'
import type { PanelHost } from '../presenter/positionDetails/detailPanel.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { calculatorButtons } from './calculatorButtons.ts'
import { confirmDraft, draftOf } from './drafts.ts'

/**
 * The order counts: the index of a work here is also the index of its tab head and of its entry in
 * #tabs.
 */
const works = [
  { code: 'O', id: 'zidAdCavityTab', prefix: 'extSelCavity' },
  { code: 'B', id: 'zidAdUndercoatTab', prefix: 'extSelUndercoat' },
]

interface Tab {
  code: RepairCode
  /**
   * Starts from the draft and then follows the panel. On saving it decides whether the draft is
   * checked and written or the old copy is marked as removed.
   */
  selected: boolean
  /** Edits a draft of the position. */
  panel: PositionDetailPanel
}

interface Opening {
  dvn: Maybe<Dvn>
  part: Maybe<SelectablePart>
  /** Stands before the title. */
  description: Maybe<Markup | string>
  positionsByRc: Maybe<Copies>
  dialogInstance: Maybe<PanelHost>
  /** Handed over, since this dialog can't import what imports it. */
  Panel: PositionDetailPanelClass
  callback(): void
}

/** Cavity protection and underbody coating of a part. OK writes them into the working copy; the dialog behind stores that. */
class PositionCavityUndercoatDialog implements PanelHost {
  $dialog: HTMLElement | null = null
  dvn: Maybe<Dvn> = null
  positionsByRc: Copies = {}
  dialogInstance: Maybe<PanelHost> = null
  #tabs: Tab[] = []

  showDialog({ dvn, part, description, positionsByRc, dialogInstance, Panel, callback }: Opening): void {
    this.closeDialog()
    const heads = works.map(({ id, code }) => ({ id, label: message(`zozavarudu.lbl.repairCodes.info.${code}`) }))
    const content = createElement(createTabs('zidAdCavityUndercoatTabs', heads))
    // The object of the opener is kept, not copied, so what OK writes shows up in the opener's
    // copies. Null is replaced by an empty object.
    Object.assign(this, { $dialog: content, dvn, positionsByRc: positionsByRc ?? {}, dialogInstance })
    const fill = (): void => {
      startTabs(content)
      this.#tabs = works.map(({ code, id, prefix }) => {
        const draft = draftOf(this.positionsByRc[code], part, dvn, code)
        const form = createElement(markup`<div class="zidAdForm"></div>`)
        content.querySelector(`#${id}`)!.append(form)
        const panel = new Panel(form, draft, this.positionsByRc, part, prefix, true, this)
        return { code, selected: isSelected(draft), panel }
      })
      this.#markTabs()
    }
    const confirm = (): void => {
      // A failed check leaves the dialog open with its drafts, and the callback is not called.
      if (!this.saveChanges()) return
      this.closeDialog()
      callback()
    }
    dialogHelper.openSized(
      {
        content,
        title: markup`${description && [description, ' - ']}${message('zozavarudu.lbl.undercoatCavityDialog')}`,
        class: 'zidAdProtectionDialog',
        closeOnEscape: false,
        buttons: calculatorButtons('btnExtSelCancel', 'btnExtSelOK', confirm),
        open: fill,
        // Clearing hangs on the close handler instead of closeDialog, so that it doesn't depend on
        // who closes the dialog.
        close: () => this.#forget(),
      },
      [580, 680, 580, 680],
      this,
    )
  }

  closeDialog(): void {
    if (this.$dialog) dialogOf(this.$dialog)?.close()
  }

  #forget(): void {
    // positionsByRc gets a new object. Emptying the old one would delete the working copies of the
    // opener.
    Object.assign(this, { $dialog: null, dvn: null, positionsByRc: {}, dialogInstance: null })
    this.#tabs = []
  }

  /** Shows also of the tab behind whether its work is chosen. */
  #markTabs(): void {
    this.$dialog
      ?.querySelectorAll('[role="tab"]')
      .forEach((head, index) => head.toggleAttribute('data-chosen', this.#tabs[index]!.selected))
  }

  updateRcSelection(_dvn: Dvn, repairCode: RepairCode, selected: boolean): void {
    const tab = this.#tabs.find(({ code }) => code === repairCode)
    // A code without a tab is ignored, and so is a call that comes while #tabs is still empty.
    if (!tab) return
    tab.selected = selected
    this.#markTabs()
  }

  saveChanges(): boolean {
    // With nothing open or a read-only calculation there is nothing to write, and true lets OK
    // close the dialog.
    if (!this.$dialog || configurationData.readOnly) return true
    // A tab that isn't chosen yields an empty list rather than being skipped, so positions in the
    // result stay tab indexes. With errors [[], ['x']] faulty is 1, and the second tab comes to
    // the front.
    const errors = this.#tabs.map(({ selected, panel }) => (selected ? panel.submitRcData() : []))
    const faulty = errors.findIndex(({ length }) => length > 0)
    // One faulty tab stops everything before the first write, so positionsByRc never gets only
    // half of the changes.
    if (faulty >= 0) {
      activateTab(this.$dialog, faulty)
      dialogHelper.showValidationErrors(errors.flat())
      return false
    }
    for (const { panel, selected, code } of this.#tabs.toReversed()) {
      this.savePositionChanges(panel.position, selected, code)
    }
    this.dialogInstance?.updateRcSelections?.(this.dvn ?? 0)
    return true
  }

  savePositionChanges(draft: RepairPosition, selected: boolean, repairCode: RepairCode): void {
    const { STATE_MODIFIED, STATE_NEW, STATE_REMOVED } = positionsData
    const copy = this.positionsByRc[repairCode]
    if (selected) {
      // Null and undefined both mean not stored yet. An internalId of 0 counts as stored and gives
      // STATE_MODIFIED.
      draft.internalState = (draft.internalId ?? null) === null ? STATE_NEW : STATE_MODIFIED
      this.positionsByRc[repairCode] = confirmDraft(draft, copy)
    } else if (copy) copy.internalState = STATE_REMOVED
  }

  resize(): void {
    for (const { panel } of this.#tabs) panel.resize()
  }
}

export const positionCavityUndercoatDialog = new PositionCavityUndercoatDialog()

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.positionCavityUndercoatDialog': typeof positionCavityUndercoatDialog
  }
}
