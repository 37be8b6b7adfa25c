/*
 * Draws the table of the dialog from dialog.shownEntries: a header, then for each entry the cells
 * of the left side, the part and the right side. The index of an entry is its row number, which
 * goes into ids and actions, so the rows have to be drawn anew when that list changes. codeColumn
 * decides for the header and the cells alike whether a second column stands beside the boxes. The
 * boxes are drawn without their state, which updateSide sets afterwards. After a tick updateMarks
 * renews the marks of a single row.
 */
import { action } from '../../../global/actions.ts'
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { isGroupName } from '../../controller/positionsController/repairCodes.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { GraphicEntry } from '../../model/records.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { shortNameOf } from '../extendedSelectionDialog/names.ts'
import { currentInput } from './inputs.ts'
import { getAllDvns, isReplaceOnly, partOf, whyUnavailable } from './offer.ts'
import { codeColumn, createSideCells } from './sideCells.ts'
import { positionsOf, sharedName, sidesOfRow } from './states.ts'
import { dialog, find, isImageMode } from './types.ts'

/**
 * Empty where the boxes stand for no single code. Groups have a short name of their own, while a
 * code such as E is looked up as zozavarudu.lbl.repairCodes.E.
 */
function codeLabel(): string {
  const code = dialog.selectedRc
  if (isImageMode() || dialog.type === 'hail') return ''
  return isGroupName(code) ? shortNameOf(code) : message(`zozavarudu.lbl.repairCodes.${code}`)
}

/**
 * The same side is used twice, so the header has five columns with the value column and three
 * without it, just as createRow fills them.
 */
function createHeader(): Markup {
  const more = currentInput()?.header() ?? message('zozavarudu.lbl.repairCodes.L')
  const side = markup`<th class="zidAdQuickSelBox">${codeLabel()}</th>${
    codeColumn() !== 'none' && markup`<th class="zidAdQuickSelValue">${more}</th>`
  }`
  return markup`<tr>${side}<th class="zidAdQuickSelPart">${message('vehicleRepair.lbl.description')}</th>${side}</tr>`
}

/**
 * A side without a part has the number 0 or none, and createSelInfo gets null for both.
 */
function createMarks({ dvn, dvn2 }: GraphicEntry): Markup {
  const { createSelInfo } = use('zod.controller.positionsController')
  const fastTrack = Boolean(zodImageData.dvnByFT[dvn ?? 0]) && markup`<span class="zidAdQuickSelFastTrack">FT</span>`
  return markup`${fastTrack}${createSelInfo('quickSelection', dvn || null, positionsOf(dvn), dvn2 || null, positionsOf(dvn2))}`
}

export function updateMarks(row: number): void {
  // In the image modes and for replacement only, createPartCell leaves this element out, and there
  // is nothing to renew.
  const marks = find(`#zidAdQuickSelMarks${row}`)
  if (marks) setMarkup(marks, createMarks(dialog.shownEntries[row]!))
}

const hasItalianTimes = (entry: GraphicEntry): boolean =>
  configurationData.isSolvenra() &&
  [...(entry.rcsLeft ?? []), ...(entry.rcsRight ?? [])].some((code) => code === 'E' || code === 'I') &&
  getAllDvns([entry]).some((dvn) => partOf(dvn)?.etCodeItalia)

function createPartCell(entry: GraphicEntry, row: number): Markup {
  const reason = whyUnavailable(entry)
  const warning =
    reason &&
    markup`<span class="zidAdQuickSelWarning" role="img" tabindex="0" data-title="${message(reason)}" aria-label="${message(reason)}">⚠</span> `
  const note = typeof entry.note === 'string' && entry.note && markup`<small>${entry.note}</small>`
  // "Lamp@Grille" has no shared name and becomes "Lamp / Grille"; a pair that differs just in the
  // words for left and right is shown once, without them.
  const name = sharedName(entry) ?? entry.desc?.replaceAll('@', ' / ')
  const text = markup`${hasItalianTimes(entry) && '* '}${warning}${name}${note}`
  const hasDetails = !isReplaceOnly() && !isImageMode()
  // An entry with a reason against it loses its button but keeps the options menu.
  const label =
    hasDetails && !reason
      ? markup`<button type="button" class="zidAdQuickSelLabel" data-title="${message(
          'zozavarudu.lbl.extentOfDamageGraphicalSelection',
        )}"${action('quickSelection.showDetail', row)}>${text}</button>`
      : markup`<span class="zidAdQuickSelLabel${reason && ' zidAdQuickSelUnavailable'}">${text}</span>`
  const menu = action('quickSelection.showContextMenu', getAllDvns([entry])[0] ?? 0, row)
  const options = markup`<span id="zidAdQuickSelMarks${row}" class="zidAdQuickSelMarks">${createMarks(entry)}</span>${formattingHelper.getSvgImage('buttons', 'btnMenuSub', { title: 'zozavarudu.lbl.quickSelOptions', cssClass: 'zidAdQuickSelOptions', click: menu })}`
  return markup`<td class="zidAdQuickSelPart">${label}${hasDetails && options}</td>`
}

function createRow(entry: GraphicEntry, row: number): Markup {
  // sidesOfRow looks the entry up again by its row, so the row must be its index in
  // dialog.shownEntries.
  const [left, right] = sidesOfRow(row).map(createSideCells)
  return markup`<tr class="${row % 2 === 0 ? 'even' : 'odd'}">${left}${createPartCell(entry, row)}${right}</tr>`
}

export function createTable(): Markup {
  const { shownEntries } = dialog
  if (shownEntries.length === 0)
    return markup`<p class="zidAdQuickSelTip">${message('zozavarudu.lbl.quickSelNoParts')}</p>`
  return markup`<table class="zidAdQuickSelTable" data-column="${codeColumn()}">
    <thead>${createHeader()}</thead>
    <tbody>${shownEntries.map(createRow)}</tbody>
  </table>`
}
