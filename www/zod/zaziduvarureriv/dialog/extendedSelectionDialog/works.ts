/*
 * Fills the detail area while no tab is shown: with the list of works for a part, or with the
 * question which side is meant if that is open. noTabActive drops the shown selection from the
 * shared dialog object and draws this content. Ticking a work toggles it through the dialog;
 * afterwards either its fields stay open or the list is drawn again at the same place.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { attribute, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, PositionGroup } from '../../model/records.ts'
import { nameOf } from './names.ts'
import { offeredTabs } from './offer.ts'
import { clearDetail, find, isCode, noteEntry, showTab, sideOf } from './parts.ts'
import { statesOf } from './states.ts'
import { bothSides, dialog, type ExtendedSelectionDialog, type Side } from './types.ts'

/**
 * Everything that can be done with a part, in words and large enough for any finger. It shows where the columns have no room.
 * Several works can be ticked one after the other; what is ticked leads to its fields.
 */
function createWorks(dvn: Dvn): Markup {
  // The lookup in states below assumes that each offered name except "-" has a state.
  const states = statesOf(dvn)
  const names = offeredTabs(dvn, dialog[`rcs${sideOf(dvn)}`] ?? []).filter((name) => name !== '-')
  return markup`<div class="zidAdExtSelWorks">${names.map((name) => {
    const { checked, disabled, selected } = states.get(name)!
    const isLocked = disabled && !configurationData.readOnly
    const text = message('zozavarudu.lbl.show').replace('{0}', nameOf(name))
    const details = markup`<button type="button" class="zidAdExtSelWorkDetails" aria-label="${text}"${action(
      'extendedSelectionDialog.showWork',
      dvn,
      name,
    )}>${message('zozavarudu.lbl.workDetails')}</button>`
    return markup`<div><button type="button" role="checkbox" aria-checked="${String(checked !== '0')}" data-checked="${checked}" data-work="${name}"${attribute(
      'disabled',
      isLocked && '',
    )}${action('extendedSelectionDialog.choose', dvn, name)}>${nameOf(name)}</button>${selected && details}</div>`
  })}</div>`
}

/** Which part of a pair is meant, where only one of them has room. */
const createSides = (): Markup =>
  markup`<div class="zidAdExtSelSides"><p>${message('zozavarudu.lbl.whichSide')}</p>${bothSides.map(
    (side) =>
      markup`<button type="button"${action('extendedSelectionDialog.chooseSide', side)}>${message(
        side === 'Left' ? 'zozavarudu.lbl.left' : 'zozavarudu.lbl.right',
      )}</button>`,
  )}</div>`

export const works = {
  noTabActive() {
    const { type, entries, entryIdx } = dialog
    const part = entries[entryIdx]
    const dvn = dialog.getPopupDvn()
    // One warning at most: the second check runs only if the first does not apply.
    const warning = dialog.isInvalidEuro(part)
      ? 'zozavarudu.lbl.lackZAVEuroNotAvailable'
      : dialog.isInvalidManuf(part) && 'zozavarudu.lbl.lackHSTNotAvailable'
    // Panel, position and selection are cleared together, so that nothing goes on referring to
    // fields that are about to be removed.
    Object.assign(dialog, { detailPanel: null, position: null, selDvn: null, selRc: null })
    const codeList = find<HTMLSelectElement>('zidAdExtSelRcDropdown')
    // Setting the value by code fires no change event, so this does not start another selection.
    if (codeList) codeList.value = ''
    // A null part leads to the two side buttons, any other to its works.
    setMarkup(
      clearDetail(),
      markup`<div class="zidAdWaitingInnerPanel">${message(
        type === 'hail' ? 'common.lbl.pleaseSelect' : 'vehicleRepair.lbl.detail.selectRC',
      )}</div>${warning && markup`<div class="zidAdWarning">${message(warning)}</div>`}${dvn === null ? createSides() : createWorks(dvn)}`,
    )
  },
} satisfies Partial<ExtendedSelectionDialog>

// The names here must match those that the markup passes to action().
defineActions({
  'extendedSelectionDialog.choose'([part, work]) {
    const [dvn, name] = [Number(part), String(work)]
    // When read-only, a click just shows the fields and toggles nothing. That is why createWorks
    // leaves the buttons enabled in this mode.
    if (configurationData.readOnly) return showTab(dvn, name)
    noteEntry()
    // Taken before the toggle, because the content of the area may change from there on.
    const { scrollTop } = find('zidAdExtSelDetail')!
    // The two toggles take their arguments in opposite order.
    if (isCode(name)) dialog._toggleRcSelection(dvn, name)
    else dialog._toggleGroupSelection(name as PositionGroup, dvn)
    // Only what the user still has to fill in takes the place of the list.
    const { detailPanel } = dialog
    // The fields stay open for a group, for a code whose panel is not selected, and for a code
    // where submitRcData returns entries. For a code that is selected and returns an empty list,
    // or without any panel, the list comes back.
    if (detailPanel && (!isCode(name) || !detailPanel.isSelected() || detailPanel.submitRcData().length > 0)) return
    dialog.noTabActive()
    // Looked up again, since the area was cleared and filled in between.
    const list = find('zidAdExtSelDetail')!
    list.scrollTop = scrollTop
    // The button that was clicked is gone after redrawing, so focus goes to its successor;
    // preventScroll keeps the position just restored.
    const row = list.querySelector<HTMLElement>(`[data-work="${name}"]`)
    row?.focus({ preventScroll: true })
  },
  'extendedSelectionDialog.showWork': ([dvn, name]) => showTab(Number(dvn), String(name)),
  'extendedSelectionDialog.chooseSide': ([side]) => dialog.chooseSide(side as Side),
})
