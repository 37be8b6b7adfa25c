/*
 * Draws the buttons that narrow the list to certain kinds of positions, and turns a click into a
 * new selection. The keys of filters serve as the ids of the buttons, which is how
 * toggleFilterSelection finds the filter of a clicked one. The selection lives in
 * damageScope.selectedTypes: drawing reads it to mark the buttons, a click replaces it, and
 * updateAllTableVisibilities then applies it to the tables. An empty selection means that all
 * kinds are shown.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { setStatus } from '../../util/toolbarHelper.ts'
import { rowTypeOf } from './rows.ts'
import { damageScope, type DamageScope, type RowType } from './types.ts'

/**
 * Two filters can have the same inputType, as the two graphical ones do, so rowType has to tell
 * their rows apart. A filter without isOffered is offered in any case.
 */
export interface Filter {
  inputType: InputType
  icon: string
  title: string
  rowType: RowType
  isOffered?(): boolean
}

/** By the id of the button. */
export const filters: Readonly<Record<string, Filter>> = {
  showGraphical: {
    inputType: inputTypes.GRAPHICAL,
    icon: 'btnZidadGroup',
    title: 'vehicleRepair.lbl.inputTypes.graphical',
    rowType: 'graphical',
  },
  showExtensionGraphical: {
    inputType: inputTypes.GRAPHICAL,
    icon: 'btnExtensionGroup',
    title: 'vehicleRepair.lbl.inputTypes.graphical',
    rowType: 'extensiongraphical',
  },
  showManual: {
    inputType: inputTypes.MANUAL,
    icon: 'btnZidadManual',
    title: 'vehicleRepair.lbl.inputTypes.manual',
    rowType: 'manual',
  },
  showExtensionMan: {
    inputType: inputTypes.MANUAL,
    icon: 'btnExtensionMan',
    title: 'vehicleRepair.lbl.inputTypes.manual',
    rowType: 'extensionman',
  },
  showAdditional: {
    inputType: inputTypes.ADDITIONAL,
    icon: 'btnZidadAdditional',
    title: 'vehicleRepair.lbl.inputTypes.additional',
    rowType: 'additional',
  },
  showMaintenance: {
    inputType: inputTypes.MAINTENANCE,
    icon: 'btnZidadMaintenance',
    title: 'vehicleRepair.lbl.maintenance',
    rowType: 'maintenance',
    // A function, so that the vehicle data are asked when the buttons are drawn and not once when
    // the module loads.
    isOffered: () => vehicleDependentData.hasMaintenance,
  },
  showOpelGoodwill: {
    inputType: inputTypes.OPEL_GOODWILL,
    icon: 'btnZidadOpelGoodwill',
    title: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
    rowType: 'opelgoodwill',
    isOffered: () => Boolean(configurationData.goodwillDVNs),
  },
  showIFL: {
    inputType: inputTypes.IFL,
    icon: 'btnZidadIFL',
    title: 'vehicleRepair.lbl.inputTypes.ifl',
    rowType: 'ifl',
    isOffered: () => configurationData.iflPossible,
  },
  showRefurbish: {
    inputType: inputTypes.TREATMENT,
    icon: 'btnZidadRefurbish',
    title: 'vehicleRepair.lbl.inputTypes.refurbish',
    rowType: 'refurbish',
    isOffered: () => configurationData.refurbishPossible,
  },
  showExternal: {
    inputType: inputTypes.EXTERNAL,
    icon: 'btnZidadExternal',
    title: 'mervalo.lbl.tagFremdleistung',
    rowType: 'external',
  },
  showHail: {
    inputType: inputTypes.HAIL_DAMAGE,
    icon: 'btnZidadHail',
    title: 'vehicleRepair.lbl.inputTypes.hail',
    rowType: 'hail',
  },
  showRemoved: {
    inputType: inputTypes.REMOVED,
    icon: 'btnZidadSuppress',
    title: 'zozavarudu.lbl.extentOfDamageRemovedPositions',
    rowType: 'removed',
  },
  showNotAllowed: {
    inputType: inputTypes.PM_NOTALLOWED,
    icon: 'btnZidadInvalid',
    title: 'zozavarudu.lbl.extentOfDamageNotAllowedItems',
    rowType: 'invalid',
  },
}

/** Painting belongs to the repair of the same part. */
export const isCounted = ({ type, repairCode }: RepairPosition): boolean =>
  type !== inputTypes.HAIL_DAMAGE || !['L', 'M'].includes(repairCode ?? '')

/**
 * The input type picks the list, the row type narrows it. Of five graphical positions, two of them
 * with the row type 'extensiongraphical' and three with 'graphical', the one button counts 2 and
 * the other 3. An input type without a list counts as 0.
 */
function countPositions({ inputType, rowType }: Filter): number {
  const positions = positionsData.positionsByInputType[inputType] ?? []
  return positions.filter((position) => rowTypeOf(position) === rowType && isCounted(position)).length
}

/** Leaves only one kind of positions, and tells how many there are. Without any there is nothing to see. */
export function createFilterButton(id: string, { icon, title }: Filter, count: number, isSelected: boolean): Markup {
  // Having no positions goes before being selected, so a kind whose last position is gone is drawn
  // as disabled even while it is still in the selection.
  const status = count === 0 ? 'disabled' : isSelected ? 'selected' : null
  const button = formattingHelper.getSvgImage('buttons', icon, {
    id,
    title,
    cssClass: 'btnFlat32 zidAdFilterButton',
    status,
  })
  // The hidden attribute is more than looks: updateAllTableVisibilities counts the items without
  // it to decide whether the filter bar and the search are worth showing.
  return markup`<span class="zidAdFilterItem"${count === 0 && markup` hidden`}>${button}${
    count > 0 && markup`<span class="zidAdFilterBubble">${count}</span>`
  }</span>`
}

/**
 * Takes the mark from the stored selection, so buttons that are drawn anew keep what the user
 * chose.
 */
const createInputSelection = ([id, filter]: [string, Filter]): Markup =>
  createFilterButton(id, filter, countPositions(filter), damageScope.selectedTypes.includes(filter.rowType))

export const filterBar = {
  createFilterButtons: () =>
    markup`<span class="zidAdFilterLabels"><span class="zidAdFilterLabelFilter">${message(
      'zozavarudu.lbl.extendDamage.PositionSelectionFilter',
    )}${colon()}</span></span>${Object.entries(filters)
      .filter(([, { isOffered }]) => isOffered?.() ?? true)
      .map(createInputSelection)}`,

  toggleFilterSelection(button) {
    const filter = filters[button.id]
    // An id that is no key of filters is ignored, and so is a kind without positions, which could
    // only empty the list.
    if (!filter || button.dataset.status === 'disabled') return
    const { rowType } = filter
    const { selectedTypes } = damageScope
    const isSelected = selectedTypes.includes(rowType)
    // Kinds add up: with ['manual'] a click on showGraphical gives ['manual', 'graphical'] and
    // rows of either kind are shown; a second click leads back to ['manual']. A new array is made
    // each time, the old one is not altered.
    damageScope.selectedTypes = isSelected
      ? selectedTypes.filter((type) => type !== rowType)
      : [...selectedTypes, rowType]
    // Done before the tables are updated, because that may drop the whole selection and then
    // resets the buttons it finds marked as selected. Marked afterwards, this one would stay lit
    // without a filter behind it.
    setStatus(button, isSelected ? null : 'selected')
    // Nobody sees what is deleted when it is chosen and then hidden.
    damageScope.removeSelection()
    // Reads the selection from damageScope, so it has to come after the assignment above.
    damageScope.updateAllTableVisibilities()
  },
} satisfies Partial<DamageScope>
