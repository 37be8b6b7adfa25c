import { action, defineActions } from '../../../global/actions.ts'
import { attribute, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { PositionGroup } from '../../model/records.ts'
import { nameOf } from './names.ts'
import { offeredTabs } from './offer.ts'
import { clearDetail, isCode, showTab, shownSides } from './parts.ts'
import { statesOf } from './states.ts'
import { bothSides, dialog, type ExtendedSelectionDialog, type Side } from './types.ts'

/** Everything that can be done with the part of a side, in words and large enough for any finger. */
function createWorks(side: Side): Markup {
  const dvn = dialog[`dvn${side}`]!
  const states = statesOf(dvn)
  const names = offeredTabs(dvn, dialog[`rcs${side}`] ?? []).filter((name) => name !== '-')
  const title = dialog.partCount === 2 && markup`<strong>${message(`zozavarudu.lbl.${side.toLowerCase()}`)}</strong>`
  // Without room for both sides, the button for the side tells which one is shown.
  const isOther = dvn !== dialog.getPopupDvn()
  return markup`<div class="zidAdExtSelWorks"${attribute('data-other', isOther && '')}>${title}${names.map((name) => {
    const { checked, disabled } = states.get(name)!
    const isLocked = disabled && !configurationData.readOnly
    return markup`<button type="button" data-checked="${checked}"${attribute('disabled', isLocked && '')}${action(
      'extendedSelectionDialog.choose',
      dvn,
      name,
    )}>${nameOf(name)}</button>`
  })}</div>`
}

export const works = {
  noTabActive() {
    const { type, entries, entryIdx } = dialog
    const part = entries[entryIdx]
    const { left, right } = shownSides()
    const sides = bothSides.filter((side) => (side === 'Left' ? left : right) && dialog[`dvn${side}`] !== null)
    const warning = dialog.isInvalidEuro(part)
      ? 'zozavarudu.lbl.lackZAVEuroNotAvailable'
      : dialog.isInvalidManuf(part) && 'zozavarudu.lbl.lackHSTNotAvailable'
    Object.assign(dialog, { detailPanel: null, position: null, selDvn: null, selRc: null })
    setMarkup(
      clearDetail(),
      markup`<div class="zidAdWaitingInnerPanel">${message(
        type === 'hail' ? 'common.lbl.pleaseSelect' : 'vehicleRepair.lbl.detail.selectRC',
      )}</div>${warning && markup`<div class="zidAdWarning">${message(warning)}</div>`}<div class="zidAdExtSelSides">${sides.map(createWorks)}</div>`,
    )
  },
} satisfies Partial<ExtendedSelectionDialog>

defineActions({
  'extendedSelectionDialog.choose'([part, work]) {
    const [dvn, name] = [Number(part), String(work)]
    if (configurationData.readOnly || statesOf(dvn).get(name)?.selected) showTab(dvn, name)
    else if (isCode(name)) dialog._toggleRcSelection(dvn, name)
    else dialog._toggleGroupSelection(name as PositionGroup, dvn)
  },
})
