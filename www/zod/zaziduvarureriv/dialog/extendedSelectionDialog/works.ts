import { action, defineActions } from '../../../global/actions.ts'
import { attribute, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, PositionGroup } from '../../model/records.ts'
import { nameOf } from './names.ts'
import { offeredTabs } from './offer.ts'
import { clearDetail, isCode, showTab, sideOf } from './parts.ts'
import { statesOf } from './states.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

/** Everything that can be done with a part, in words and large enough for any finger. It shows where the columns have no room. */
function createWorks(dvn: Dvn): Markup {
  const states = statesOf(dvn)
  const names = offeredTabs(dvn, dialog[`rcs${sideOf(dvn)}`] ?? []).filter((name) => name !== '-')
  return markup`<div class="zidAdExtSelWorks">${names.map((name) => {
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
    const dvn = dialog.getPopupDvn()
    const warning = dialog.isInvalidEuro(part)
      ? 'zozavarudu.lbl.lackZAVEuroNotAvailable'
      : dialog.isInvalidManuf(part) && 'zozavarudu.lbl.lackHSTNotAvailable'
    Object.assign(dialog, { detailPanel: null, position: null, selDvn: null, selRc: null })
    setMarkup(
      clearDetail(),
      markup`<div class="zidAdWaitingInnerPanel">${message(
        type === 'hail' ? 'common.lbl.pleaseSelect' : 'vehicleRepair.lbl.detail.selectRC',
      )}</div>${warning && markup`<div class="zidAdWarning">${message(warning)}</div>`}${dvn !== null && createWorks(dvn)}`,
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
