/** The cells of one side of a row: its box or hail button, and what the code adds. */
import { action } from '../../../global/actions.ts'
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { isPlastic } from '../../model/commonFieldData/lacquerScales.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { groupLooks, nameOf, noLacquerBadge } from '../extendedSelectionDialog/names.ts'
import { currentInput, drawInput, updateInput } from './inputs.ts'
import { getAllDvns, partOf } from './offer.ts'
import { getPartLabel, hasBox, isChecked, isLocked, sideName } from './states.ts'
import { dialog, find, isImageMode, type RowSide } from './types.ts'

/**
 * The id joins row and part, since a part may stand in several rows. Row 2 with part 31 gives
 * zidAdQuickSelBox2_31, and updateSide finds the box by the same id.
 */
const idOf = ({ row, dvn }: RowSide): string => `zidAdQuickSelBox${row}_${dvn}`

/**
 * Draws the box without its state; updateSide sets that once the button is in the dialog. In the
 * image modes the title names the part alone, because selectedRc is no repair code there.
 */
function createCheckbox(box: RowSide): Markup {
  const subject = isImageMode() ? getPartLabel(box) : `${nameOf(dialog.selectedRc)}${colon()} ${getPartLabel(box)}`
  const title = formattingHelper.formatMessage('zozavarudu.lbl.deSelect', [subject])
  return markup`<button type="button" role="checkbox" id="${idOf(box)}" class="zidAdExtSelCheckbox" data-title="${title}"
    aria-label="${title}"${action('quickSelection.toggle', box.dvn, box.row)}></button>`
}

/** Dents in plastic can't be pressed out, so such a part is repaired by type of damage. */
function createHailButton(box: RowSide): Markup | false {
  const { dvn, row, codes } = box
  const part = partOf(dvn)
  // Without a known part neither a button nor a caption is drawn.
  if (!part) return false
  const hasHail = ['I', 'E'].some((code) => positionsData.doesPositionExist(inputTypes.HAIL_DAMAGE, dvn, null, code))
  const isHail = codes.includes('I') && codes.includes('L') && (hasHail || !isPlastic(part.lacquerPartType))
  // The pressed state comes from positionsData, not from the dialog's working copies.
  const isSelected = isHail ? hasHail : positionsData.doesPositionExist(inputTypes.GRAPHICAL, dvn, null, '/')
  const name = message(isHail ? 'zozavarudu.lbl.hailDamageBtn' : 'zozavarudu.lbl.repairCodes.info.RE')
  const title = `${name}${colon()} ${getPartLabel(box)}`
  const face = isHail
    ? formattingHelper.getSvgImage('buttons', groupLooks.hail!.image)
    : message('zozavarudu.lbl.repairCodes.RE')
  // showDetail takes the row first and then the part, the other way round from toggle.
  return markup`<button type="button" class="zidAdQuickSelHail" data-title="${title}" aria-label="${title}"
    aria-pressed="${String(isSelected)}"${action('quickSelection.showDetail', row, dvn)}>${face}</button>`
}

function createLacquerInfo({ entry, dvn, codes }: RowSide): Markup | false {
  if (!dvn) return false
  // This badge goes first: with the code U the goodwill list isn't looked at.
  if (codes.includes('U')) return noLacquerBadge(codes)
  // The number is searched with a comma on both sides, so that 12 is not found within ",112,". The
  // list must therefore begin and end with a comma too. The question is put for the whole entry,
  // so both sides of a row get the same answer.
  const hasGoodwill =
    activityRelatedData.getLacquerMethod() === 'manufacturer' &&
    getAllDvns([entry]).some((each) => configurationData.goodwillDVNs?.includes(`,${each},`))
  const { image, title } = groupLooks.goodwill!
  return hasGoodwill && formattingHelper.getSvgImage('buttons', image, { title, cssClass: 'zidAdQuickSelGoodwill' })
}

/** What stands beside the boxes. */
export function codeColumn(): 'input' | 'info' | 'none' {
  // An input takes precedence over the paint information, as both would use the same column.
  if (currentInput()) return 'input'
  return dialog.selectedRc === 'E' && dialog.type !== 'hail' ? 'info' : 'none'
}

export function createSideCells(side: RowSide): Markup {
  // A side without a box still gets its cells, which keeps the row in line with the header.
  const isOffered = hasBox(side)
  const control = isOffered && (dialog.type === 'hail' ? createHailButton(side) : createCheckbox(side))
  const caption = control && side.side !== 'Single' && markup`<small>${sideName(side.side)}</small>`
  const column = codeColumn()
  // Paint information doesn't depend on a box, but an input does. The cell can be focused only if
  // it has information to show.
  const more = column === 'info' ? createLacquerInfo(side) : isOffered && drawInput(side)
  return markup`<td class="zidAdQuickSelBox">${control}${caption}</td>${
    column !== 'none' &&
    markup`<td class="zidAdQuickSelValue"${attribute('tabindex', column === 'info' && more && 0)}>${more}</td>`
  }`
}

/** Shows the state of a part in its box and its input. */
export function updateSide(box: RowSide): void {
  const button = find<HTMLButtonElement>(`#${idOf(box)}`)
  // Hail buttons carry no id, so in the hail drawing the function ends here and they stay as they
  // were drawn.
  if (!button) return
  const checked = isChecked(box.dvn)
  button.dataset.checked = checked ? '1' : '0'
  button.ariaChecked = String(checked)
  button.disabled = isLocked(box.dvn)
  updateInput(box)
}
