/*
 * Draws the column of tabs for one side and keeps its look in step with the working copies. The
 * markup is made once per side; later changes find the drawn elements by ids built from part
 * number and name, and write the result of statesOf into them. Drawing also notes on the shared
 * dialog object whether hail is offered and which selected position comes first. Marking a tab
 * records the shown part and name there, which the code list and the works list rely on.
 */
import { action } from '../../../global/actions.ts'
import { attribute, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { defaultCopies, isSelected } from '../../controller/positionsController/workingCopies.ts'
import type { Dvn } from '../../model/records.ts'
import { groupLooks, nameOf, noLacquerBadge, shortNameOf } from './names.ts'
import { offeredTabs } from './offer.ts'
import { copiesOf, find, idPart, isCode, sideOf } from './parts.ts'
import { statesOf, type TabState } from './states.ts'
import { tickCodeList } from './topArea.ts'
import { dialog, type ExtendedSelectionDialog, type Side } from './types.ts'

/**
 * Codes and groups have different prefixes, so the two kinds cannot collide. Drawing and lookup
 * must both go through these helpers, or updates miss their element.
 */
const checkboxId = (dvn: Dvn, name: CodeOrGroup): string =>
  isCode(name) ? `vorAzUveRc${dvn}${idPart(name)}` : `vorAzUveGroup${dvn}_${name}`
const tabId = (dvn: Dvn, name: CodeOrGroup): string =>
  isCode(name) ? `zidAdActRc${dvn}${idPart(name)}` : `zidAdActGroup${dvn}_${name}`
/**
 * Unlike the two ids above, this one has the same form for codes and groups.
 */
const labelId = (dvn: Dvn, name: CodeOrGroup): string => `zidAdLabelActRc${dvn}${idPart(name)}`

const withTooltip = (key: string, name: CodeOrGroup): Markup => {
  const text = message(key).replace('{0}', nameOf(name))
  return markup`${attribute('data-title', text)}${attribute('aria-label', text)}`
}

/**
 * A name found in groupLooks gets its picture as label, any other name a translated text.
 */
function createTab(dvn: Dvn, name: CodeOrGroup, side: Side): Markup {
  const group = groupLooks[name]
  const { getSvgImage } = use('zod.util.formattingHelper')
  const label = group
    ? getSvgImage('buttons', group.image, { cssClass: group.css })
    : message(`zozavarudu.lbl.repairCodes.${name}`)
  // The first button toggles the selection. The second has no action of its own; showing the
  // fields is the action of the surrounding element.
  const parts = [
    markup`<button type="button" id="${checkboxId(dvn, name)}" class="zidAdExtSelCheckbox" role="checkbox"${withTooltip(
      'zozavarudu.lbl.deSelect',
      name,
    )}${action('extendedSelectionDialog.toggle', dvn, name)}></button>`,
    markup`<button type="button" id="${labelId(dvn, name)}" class="zidAdRcBtn"${withTooltip(
      'zozavarudu.lbl.show',
      name,
    )}>${label}</button>`,
  ]
  // The right column mirrors the left: label first, then checkbox.
  return markup`<div id="${tabId(dvn, name)}" class="zidAdRcTab${side}"${action('extendedSelectionDialog.show', dvn, name)}>${
    side === 'Left' ? parts : parts.toReversed()
  }<span class="zidAdRcName">${shortNameOf(name)}</span></div>`
}

/** What is selected for the part, in one line. The letters are for those who know them; the style shows the names instead. */
function createMarkers(dvn: Dvn, states: Map<CodeOrGroup, TabState>): Markup {
  const own = sideOf(dvn) === 'Left' ? 'L' : 'R'
  // The paint that could replace the one coming with a hail repair has selected set but checked
  // '0', so it is kept here and gets data-sel "false", while the implied paint gets "true".
  const chosen = [...states].filter(([, { selected }]) => selected)
  // Groups come before codes; within each, the order of the states map stays.
  const [ofGroup, ofCodes] = [chosen.filter(([name]) => !isCode(name)), chosen.filter(([name]) => isCode(name))]
  const markers = [...ofGroup, ...ofCodes].map(([name, { ofHail, checked }]) => {
    const title = name === 'hail' ? message('vehicleRepair.lbl.inputTypes.hail') : isCode(name) && nameOf(name)
    return markup`<span class="zidAdExtSelRcInfo${name === 'hail' && ' zidAdExtSelRcHail'}" data-sel="${
      ofHail ? String(checked === '1') : own
    }" data-name="${shortNameOf(name)}"${attribute('data-title', title)}>${isCode(name) && name}</span>`
  })
  if (markers.length > 0) return markup`${markers}`
  const none = message('vehicleRepair.lbl.positions.noneSelected')
  return markup`<span class="zidAdExtSelRcInfo" data-sel="N" data-title="${none}">-</span>`
}

export const tabs = {
  createRcs(dvn, codes, side, label) {
    const names = offeredTabs(dvn, codes)
    dialog.hailPossible[dvn] = names.includes('hail')
    const copies = defaultCopies(copiesOf(dvn))
    // Once a position is found, later calls keep it. With null the next side may still supply one,
    // so the order in which the sides are drawn matters.
    dialog.firstExistingPos ??=
      names
        .filter(isCode)
        .map((code) => copies[code])
        .find((copy) => isSelected(copy)) ?? null
    return markup`<div id="zidAdExtSelDvn${side}" class="zidAdExtSelDvn">${
      label && markup`<strong>${label}</strong>`
    }<span>${dvn}</span>${noLacquerBadge(codes)}</div>
    <div id="zidAdExtSelScrollRCs${side}" class="zidAdExtSelScrollRCs">${names.map((name) =>
      name === '-' ? markup`<div class="zidAdRcTabSpacing"></div>` : createTab(dvn, name, side),
    )}</div>
    <div id="zidAdExtSelRCBtns${side}" class="zidAdExtSelRCBtns"></div>`
  },

  // With a code given, conflicting positions are removed first, because statesOf has to read the
  // copies as they are afterwards.
  updateRcSelections(dvn, code) {
    if (!dialog.$dialog) return
    if (code) use('zod.controller.positionsController').removeConflictingPositions(copiesOf(dvn), dvn, code)
    const states = statesOf(dvn)
    for (const [name, { checked, disabled, selected, replaced }] of states) {
      // The states cover more names than the column offers; those without a checkbox are skipped.
      const checkbox = find<HTMLButtonElement>(checkboxId(dvn, name))
      if (!checkbox) continue
      checkbox.dataset.checked = checked
      // '+' counts as ticked for assistive technology, just like '1'.
      checkbox.ariaChecked = String(checked !== '0')
      checkbox.disabled = disabled
      const label = dialog.getTabLabelElem(dvn, name)
      label?.classList.toggle('zidAdRcSelected', selected)
      label?.classList.toggle('zidAdRcStateConflicting', replaced)
    }
    const line = find(`zidAdExtSelectedRcs${dvn}`)
    if (line) setMarkup(line, createMarkers(dvn, states))
    tickCodeList()
  },

  // Returns the checkbox, not the button with the label.
  getRcBtnElem: (dvn, code) => find<HTMLButtonElement>(checkboxId(dvn, code)),
  getTabElem: (dvn, code) => find(tabId(dvn, code)),
  getTabLabelElem: (dvn, code) => find(labelId(dvn, code)),
} satisfies Partial<ExtendedSelectionDialog>

/** Marks the tab whose fields are shown. */
export function markTab(dvn: Dvn, name: CodeOrGroup): void {
  // Set before the tab is looked up, so the selection holds even where no tab is drawn.
  Object.assign(dialog, { selDvn: dvn, selRc: name })
  for (const tab of dialog.$dialog?.querySelectorAll('.zidAdRcTabAct') ?? []) tab.classList.remove('zidAdRcTabAct')
  const tab = find(tabId(dvn, name))
  tab?.classList.add('zidAdRcTabAct')
  // On a phone held sideways the column shows a few works only.
  tab?.scrollIntoView({ block: 'nearest' })
}
