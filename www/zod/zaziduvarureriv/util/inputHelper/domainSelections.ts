import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { workTypeEntries } from '../../model/commonFieldData/workTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { DropdownEntry, FieldValue, MessageString } from '../../model/fields.ts'
import type { Maybe, PositionGroup, RepairCode } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { createDropdown } from './dropdowns.ts'
import type { Flag } from './elements.ts'
import { inRow, textEntries } from './entries.ts'
import { endInputRow, startInputRow } from './rows.ts'

type Label = Maybe<MessageString>

/** A repair code, "-" for a line between groups of codes, or a group of positions. */
export type RepairCodeEntry = RepairCode | PositionGroup

/** All repair codes in display order. */
export const rcOrder: readonly RepairCodeEntry[] = 'E I / R - L M C - A N K B O J Q P S T D Z - hail goodwill'.split(
  ' ',
)
/** What the quick selection and the graphic toolbar offer. */
export const quickSelRcs: readonly RepairCodeEntry[] = 'E I / R - L M C - N'.split(' ')
/** What a position without part can be. */
export const manRcs: readonly RepairCodeEntry[] = 'E I / R L M C A N P S T D Z hail'.split(' ')

const plainEntries = (values: readonly (string | number)[]): DropdownEntry[] => values.map((value) => [value, value])

export function createRepairCodeSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  rcs: readonly RepairCodeEntry[],
  disabled?: Flag,
  defaultValue?: Maybe<string | number>,
): Markup {
  const entries = rcs.map((rc): DropdownEntry => {
    if (rc === '-') return [-2, 20]
    return [rc, message(rc === 'hail' ? 'vehicleRepair.lbl.hail' : `zozavarudu.lbl.repairCodes.info.${rc}`)]
  })
  const select = createDropdown(id, 'zidAdExtSelRepairCode', value, entries, mandatory, disabled, defaultValue)
  return inRow(id, label, mandatory, select)
}

export function createWorkLevelSelection(id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup {
  const entries = plainEntries([0, ...vehicleDependentData.workLevelsList])
  return inRow(id, label, mandatory, createDropdown(id, 'zidAdExtSelWorkLevel', value, entries, mandatory, false, -1))
}

/** Callers show and hide its row by the id with "LabelRow" behind it. */
export function createGlassRepairCountSelection(
  id: string,
  label: Label,
  inputEntries: readonly (string | number)[],
  value: FieldValue,
  mandatory?: Flag,
): Markup {
  const select = createDropdown(id, 'zidAdExtSeldamagePoints', value, plainEntries(inputEntries), mandatory)
  return markup`${startInputRow(`${id}Label`, label, mandatory, false, null, null, id)}${select}${endInputRow()}`
}

export function createWorkTypeSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory?: Flag,
  rc?: Maybe<RepairCode>,
): Markup {
  const entries = workTypeEntries(vehicleDependentData.workTypesList, rc)
  return inRow(id, label, mandatory, createDropdown(id, 'zidAdExtSelWorkType', value, entries, mandatory, false, -1))
}

export const createLocationSelection = (id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup =>
  inRow(id, label, mandatory, createLocationDropdown(id, value, mandatory))

/** Location 0 stands for none and has a text of its own. */
export function createLocationDropdown(id: string, value: FieldValue, mandatory?: Flag, disabled?: Flag): Markup {
  const entries = textEntries([0, 1, 2, 3, 4, 5], 'zozavarudu.lbl.extentOfDamage.dataGrid.location.')
  return createDropdown(id, 'zidAdExtSelWorkType', value, entries, mandatory, disabled, 0)
}

const countSelection =
  (counts: readonly number[]) =>
  (id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup =>
    inRow(
      id,
      label,
      mandatory,
      createDropdown(id, 'zidAdExtSelWorkType', value, plainEntries(counts), mandatory, false, 0),
    )
export const createPlasticDamageCount = countSelection([1, 2, 3])
export const createGlassDamageCount = countSelection([1, 2, 3, 4])

export function createLacquerFinishSelection(id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup {
  const entries = textEntries([0.1, 0.3], 'zozavarudu.lbl.extendedPartSelection.lacquerNoScratchTime.')
  const select = createDropdown(id, 'zidAdExtSelLacquerFinish', value, entries, mandatory, false, -1)
  return inRow(id, label, mandatory, select)
}

export function createSwissHailMethodSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory?: Flag,
  disabled?: Flag,
): Markup {
  const methods = Object.entries(configurationData.pressMethodsSwitzerland)
  // Character by character, as the other programs list them.
  methods.sort(([, first], [, second]) => (first < second ? -1 : Number(first > second)))
  const entries: DropdownEntry[] = [[0, message('zozavarudu.lbl.method.0')], ...methods]
  const select = createDropdown(id, 'zidAdExtSelSwissHailMethod', value, entries, mandatory, disabled, -1)
  return inRow(id, label, mandatory, select)
}

export function createSwissDentSizeSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  method: string | number,
): Markup {
  const sizes = Object.keys(configurationData.hailDamageWorkTimes[method] ?? {})
  const entries = plainEntries(sizes.toSorted((first, second) => Number(first) - Number(second)))
  const select = createDropdown(id, 'zidAdExtSelSwissDentSize', value, entries, mandatory, false, -1)
  return inRow(id, label, mandatory, select)
}

export function createSwissDentSetupTimeSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory?: Flag,
): Markup {
  const entries = textEntries([1, 2, 3, 4], 'zozavarudu.lbl.setupTime.')
  const select = createDropdown(id, 'zidAdExtSelSwissSetupTime', value, entries, mandatory, false, -1)
  return inRow(id, label, mandatory, select)
}

function groupSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  groups: readonly DropdownEntry[],
): Markup {
  const entries: DropdownEntry[] = [...groups, [-1, message('zozavarudu.lbl.textGroupsAll')]]
  return inRow(id, label, mandatory, createDropdown(id, 'zidAdExtSelAddPosGroup', value, entries, mandatory))
}

/** The groups of additional repair processes, and all of them. */
export const createAddPosGroupSelection = (id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup =>
  groupSelection(
    id,
    label,
    value,
    mandatory,
    (addDialogData.additionalRepairProcessGroups ?? []).map(({ number, name }) => [number, name]),
  )

/** The categories of predefined manual positions, and all of them. */
export const createManGroupSelection = (id: string, label: Label, value: FieldValue, mandatory?: Flag): Markup =>
  groupSelection(
    id,
    label,
    value,
    mandatory,
    configurationData.manualCategories.map(({ lnr, desc }) => [lnr, desc]),
  )
