/*
 * Opens the dialog for a list of entries, fills it and closes it again. The caller's wishes go
 * into the shared dialog object first; then the window opens, and its open handler loads the
 * panels and lets a pending save finish before the content is built and the wanted work
 * preselected. The window may be gone after such a wait, so the later steps check for it. OK,
 * cancel, the window's own close and a new opening share one way out, which resets the shared
 * state.
 */
import { dialogOf } from '../../../global/dialog.ts'
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { defaultCopies, isSelected } from '../../controller/positionsController/workingCopies.ts'
import { reportInternalError } from '../../controller/neighbours.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Dvn, PositionGroup } from '../../model/records.ts'
import { ignoreChoice } from '../../util/dialogHelper/questions.ts'
import { isTiresDvn } from '../../util/tireParts.ts'
import { withPanels } from '../detailPanels.ts'
import { rememberPaintShopNumber, restorePaintShopNumber } from '../paintShopNumber.ts'
import { restoreCostRates } from './costRates.ts'
import { addExtraButtons } from './extraButtons.ts'
import { closeInfoPanels, updateInfoButtons } from './infoPanels.ts'
import { isLocked } from './offer.ts'
import { copiesOf, find, isCode, toDvn } from './parts.ts'
import { bindTopArea, rememberSide } from './topArea.ts'
import { closedState, dialog, type ExtendedSelectionDialog, type Side } from './types.ts'

declare module '../../../global/zavInstance.ts' {
  interface ZavInstance {
    /** Only pages that can go on to the choice of tyres have it. */
    showTireDialog?(): void
  }
}

const helper = () => use('zod.util.dialogHelper')

/** Selects what the caller wants to be done, unless that would take away something else. */
function preselect(dvn: Dvn | null, name: CodeOrGroup | null): void {
  // A part that doesn't belong to the current entry is ignored, as is a call without a part or a
  // name.
  if (isLocked() || !dvn || !name || (dvn !== dialog.dvnLeft && dvn !== dialog.dvnRight)) return
  const { isTemporaryPositionSelected, hasConflictingPositions } = use('zod.controller.positionsController')
  const canTakeHail = dialog.hailPossible[dvn] && !dialog.isPlastic(dvn)
  // Where hail can't be chosen, the wish for it turns into "/"; other names stay as they are.
  const wanted = name === 'hail' && !canTakeHail ? '/' : name
  // The calls below toggle, so work that is already selected would be taken away.
  if (isTemporaryPositionSelected(dialog.positions, dvn, wanted)) return
  if (hasConflictingPositions(copiesOf(dvn), wanted)) return
  if (isCode(wanted)) dialog._toggleRcSelection(dvn, wanted)
  else dialog._toggleGroupSelection(wanted as PositionGroup, dvn)
}

/** The drawing of a group shows one part for both sides, so what counts is where the user came from. That of hail has no such way. */
const touchedSide = (): Side | null =>
  layoutData.currentSide && ({ L: 'Left', R: 'Right' } as const)[layoutData.currentSide]

/**
 * Reads the working copies, so it has to be asked before closeDialog resets them.
 */
const hasNewTyre = (): boolean =>
  configurationData.showTiresInQuickSelection &&
  Object.entries(dialog.positions).some(
    ([dvn, copies]) => toDvn(dvn) && dialog.isTiresDvn(Number(dvn)) && isSelected(defaultCopies(copies).E),
  )

export const opening = {
  // A dialog that is still open is closed first, which also calls its own callback. Only then is
  // the state filled, or closing would wipe out the new values.
  showExtendedSelection(type, group, entries, { selectedIndex, dvn, repairCode, onClose } = {}) {
    dialog.closeDialog()
    Object.assign(dialog, closedState(), {
      type,
      group,
      entries: entries ?? [],
      entryIdx: selectedIndex ?? 0,
      selDvn: toDvn(dvn),
      selRc: type === 'hail' ? 'hail' : (repairCode ?? null),
      side: type === 'hail' ? null : touchedSide(),
      endCallback: onClose ?? null,
    } satisfies Partial<ExtendedSelectionDialog>)
    rememberPaintShopNumber()
    dialog._showExtendedSelection()
  },

  _showExtendedSelection() {
    const { entries, entryIdx } = dialog
    if (entries.length === 0) {
      reportInternalError('Internal error: No entries or parts passed to dialog!')
      return
    }
    dialog.tabWidthDef = browserData.style === 'iOS' ? 120 : 86
    dialog.setPartDataFromEntry()
    const content = createElement(markup`<div class="zidAdExtSelDialog"></div>`)
    dialog.$dialog = content
    // The listener sits on the content element and not on the document, so it goes with the
    // dialog.
    content.addEventListener('imagesUpdated', updateInfoButtons)
    // Two parts with tabs of 86 pixels give 550 + 172 = 722, with tabs of 120 pixels 790.
    const width = 550 + dialog.tabWidthDef * dialog.partCount
    helper().openSized(
      {
        content,
        title:
          entries.length > 1
            ? message('zozavarudu.lbl.extendedPartSelectionTitle')
            : (entries[entryIdx]?.desc ?? '').replace('@', '/'),
        class: 'zidadMobileDialog',
        closeOnEscape: false,
        minWidth: browserData.mobileMode ? 300 : 500,
        minHeight: 400,
        buttons: [
          { id: 'btnExtSelCancel', class: 'btn_cancel btn32px', click: () => dialog.closeDialog() },
          {
            id: 'btnExtSelOK',
            class: 'btn_ok btn32px',
            // If the input is refused, saveChanges answers false and the dialog stays open with
            // what was entered.
            click: () => {
              if (dialog.saveChanges()) dialog.closeDialog()
            },
          },
        ],
        open: () => dialog.open(),
        close: () => dialog.closeDialog(),
        resize: () => dialog.resize(),
      },
      [width, 650, width, 650],
      dialog,
    )
  },

  open() {
    const content = dialog.$dialog
    // Both parts of an entry count, and those without a number are dropped.
    const dvns = dialog.entries.flatMap(({ dvn, dvn2 }) => [toDvn(dvn), toDvn(dvn2)]).filter((dvn) => dvn !== null)
    withPanels(
      ['commonPosDetails', 'hintDetails', 'hailPosDetails', 'opelGoodwillPosDetails'],
      () => {
        // While the panels were loading, the dialog may have been closed or opened anew. Comparing
        // the element tells the two windows apart, which a check for null would not.
        if (dialog.$dialog !== content) return
        use('zod.controller.calculationController').checkPendingSave(dvns, dialog.initialize, dialog.initializeWait)
      },
      () => dialog.initializeWait(),
    )
  },

  // Also starts over in a window that is already open: working copies and panels are dropped
  // before the content is replaced. The HTML has to be in place before the listeners are bound,
  // since the elements are looked up in it.
  initialize() {
    const content = dialog.$dialog
    if (!content) return
    // Taken up front, so that preselect gets what the caller asked for, whatever the setup of the
    // part does to these fields.
    const { selDvn, selRc } = dialog
    dialog.positions = {}
    closeInfoPanels()
    addExtraButtons()
    helper().adjustStyles(content)
    setMarkup(content, dialog.createHtml())
    loaded('zod.view.mainLayout')?.addTooltipEvents(content)
    find('zidAdExtSelPartSelection')?.addEventListener('change', () => dialog.onChangePart())
    ignoreChoice(find('zidAdExtSelPartSelection'))
    bindTopArea()
    dialog.initializePart()
    preselect(selDvn, selRc)
  },

  // For hail the part of the new side is set up afresh and hail is preselected for it. Otherwise
  // the side is remembered and no tab is opened.
  chooseSide(side) {
    const dvn = dialog[`dvn${side}`]
    dialog._updatePartInfo(dvn)
    if (dialog.type !== 'hail') {
      rememberSide()
      return dialog.noTabActive()
    }
    dialog.selDvn = dvn
    dialog.initializePart()
    preselect(dvn, 'hail')
  },

  initializeWait() {
    if (dialog.$dialog) setMarkup(dialog.$dialog, helper().createWaitHtml())
  },

  isTiresDvn,

  // The state is reset before the window is closed, because the window's close handler calls this
  // method again and has to find no content. What is needed afterwards, the tyre check and the
  // callback, is read before the reset.
  closeDialog() {
    const content = dialog.$dialog
    if (!content) return
    use('zod.controller.calculationController').cancelWaitForPendingSave()
    const isTyreDue = hasNewTyre()
    const { endCallback } = dialog
    Object.assign(dialog, closedState())
    use('zod.controller.guaranteeGoodwillSystemController').setTempGoodwillData(null)
    restoreCostRates()
    restorePaintShopNumber()
    dialogOf(content)?.close()
    if (isTyreDue) zavInstance.showTireDialog?.()
    // Comes last, so a callback may open the dialog again without its new state being reset.
    endCallback?.()
  },
} satisfies Partial<ExtendedSelectionDialog>
