/** The first cells of a row: what can be done with it, and what kind of position it is. */
import { action } from '../../../global/actions.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import { nameOnSide } from '../../model/commonFieldData/descriptions.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { positionFlagsHelper } from '../../util/positionFlagsHelper.ts'
import { canBeOpened } from './opening.ts'
import { damageScope, type DamageScope, type WorkingRow } from './types.ts'

/** A row in two tables has a checkbox in each. */
function createCheckbox({ _index }: WorkingRow, cssClass?: string): Markup {
  // The row's index stands last and a counter before it. For row 7 the first checkbox is
  // zidAdDS_sel_1_7; if that one is already on the page, the next becomes zidAdDS_sel_2_7. Only
  // elements within the document are found, so a checkbox that is not yet inserted does not raise
  // the counter.
  const idOf = (number: number): string => `zidAdDS_sel_${number}_${_index}`
  let number = 1
  while (document.getElementById(idOf(number))) number++
  return inputHelper.createCheckboxButton(idOf(number), null, { inline: true, cssClass })
}

/**
 * The button carries the row's index, not the position. The index is looked up in
 * damageScope.positions at the click, so it fits only as long as the tables show the rows they
 * were drawn from.
 */
const createEditButton = ({ _index }: WorkingRow): Markup =>
  formattingHelper.getSvgImage('buttons', 'btnEdit', {
    title: 'vehicleRepair.lbl.positions.edit',
    cssClass: browserData.touch ? 'btnFlat32' : 'btnFlat24',
    click: action('damageScope.editPosition', _index),
  })

/** Says what a checkbox is for, which stands in a row of its own. */
export function nameCheckbox(
  container: Element,
  { processName, zodInfo }: Pick<WorkingRow, 'processName' | 'zodInfo'>,
): void {
  const checkbox = container.querySelector('.zidAdExtSelCheckbox')
  const name = processName && nameOnSide(processName, zodInfo)
  const label = formattingHelper.formatMessage('zozavarudu.lbl.deSelect', [name])
  // A container without such a checkbox is left as it is. The state is written as not ticked
  // without looking at the element.
  if (checkbox) Object.assign(checkbox, { role: 'checkbox', ariaChecked: 'false', ariaLabel: label })
}

/**
 * How one kind of position looks in the list, and where it is sorted.
 */
interface Kind {
  /** Among the pictures of the buttons, without its end. */
  image: string
  title: string
  /** In this order the kinds are sorted; the others come first. */
  place?: number
}

/**
 * This kind and the manual one have names of their own because the titles of their extensions are
 * built from theirs.
 */
const graphical: Kind = { image: 'btnZidadGroup', title: 'vehicleRepair.lbl.inputTypes.graphical', place: 1 }
const manual: Kind = { image: 'btnZidadManual', title: 'vehicleRepair.lbl.inputTypes.manual', place: 4 }

/**
 * A new kind needs its picture in damageListIcons as well, with the ending Grey, or the test of
 * the pictures fails. A type without an entry gets an empty cell.
 */
const kinds: Partial<Record<InputType, Kind>> = {
  [inputTypes.GRAPHICAL]: graphical,
  [inputTypes.HAIL_DAMAGE]: {
    image: 'btnZidadHail',
    title: 'zozavarudu.lbl.hailDamageManualDescription',
    place: 3,
  },
  [inputTypes.MANUAL]: manual,
  [inputTypes.MAINTENANCE]: { image: 'btnZidadMaintenance', title: 'vehicleRepair.lbl.maintenance', place: 6 },
  [inputTypes.ADDITIONAL]: {
    image: 'btnZidadAdditional',
    title: 'zozavarudu.lbl.extentOfDamageAdditionalItems',
    place: 7,
  },
  [inputTypes.IFL]: { image: 'btnZidadIFL', title: 'zozavarudu.lbl.extentOfDamageIFLItems', place: 8 },
  [inputTypes.TREATMENT]: {
    image: 'btnZidadRefurbish',
    title: 'zozavarudu.lbl.extentOfDamageTreatmentItems',
    place: 9,
  },
  [inputTypes.EXTERNAL]: { image: 'btnZidadExternal', title: 'zozavarudu.lbl.fremdleistung', place: 10 },
  [inputTypes.OPEL_GOODWILL]: {
    image: 'btnZidadOpelGoodwill',
    title: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
    place: 11,
  },
  [inputTypes.REMOVED]: { image: 'btnZidadSuppress', title: 'zozavarudu.lbl.extentOfDamageRemovedPositions' },
  [inputTypes.PM_NOTALLOWED]: { image: 'btnZidadInvalid', title: 'zozavarudu.lbl.extentOfDamageNotAllowedItems' },
}

/**
 * Their places come right after those of the ordinary kinds: 2 after 1, and 5 after 4.
 */
const extensions: Partial<Record<InputType, Kind>> = {
  [inputTypes.GRAPHICAL]: { image: 'btnExtensionGroup', title: `${graphical.title}.ext`, place: 2 },
  [inputTypes.MANUAL]: { image: 'btnExtensionMan', title: `${manual.title}.ext`, place: 5 },
}

/**
 * An extension without an entry of its own falls back to the ordinary kind. A manual extension is
 * thus sorted at 5, while a hail position marked as an extension stays at 3.
 */
const kindOf = ({ type, isExtensionPos }: WorkingRow): Kind | undefined =>
  (isExtensionPos === true && extensions[type]) || kinds[type]

/**
 * Each cell is asked for with a purpose. Only 'display' may create elements; a checkbox made for
 * sorting or searching would be wasted work.
 */
export const rowCells = {
  renderEditButton(_, purpose, row) {
    if (purpose !== 'display') return ''
    if (row.type === inputTypes.MAINTENANCE) return markup`<div></div>`
    // The checkbox stays even when canBeOpened refuses the position; only the edit button is left
    // out.
    return markup`<div class="zidAdDSButtons">${createCheckbox(row, 'zidAdDamageScopeButton')} ${
      canBeOpened(row) && createEditButton(row)
    }</div>`
  },

  // Unlike renderEditButton, this one makes no exception for maintenance.
  renderSelectionCheckbox: (_, purpose, row) =>
    purpose === 'display' ? markup`<div class="zidAdDSButtons">${createCheckbox(row)}</div>` : '',

  renderInputType(type: InputType, purpose, row) {
    const kind = kindOf(row)
    if (purpose === 'sort') return kind?.place ?? ''
    // Searching gets the bare type, which an extension shares with its ordinary kind; only sorting
    // and the picture tell the two apart.
    if (purpose !== 'display') return type
    return kind && positionFlagsHelper.createImage(`buttons/${kind.image}Grey`, kind.title, damageScope.iconSize)
  },
} satisfies Partial<DamageScope>
