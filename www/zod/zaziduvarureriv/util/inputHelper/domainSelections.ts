/*
 * Builds the selects for repair codes, work types and levels, damage locations and counts, and the
 * Swiss hail and dent choices. Each turns a fixed list or the loaded vehicle, configuration or
 * dialog data into pairs of value and label, then hands them with a CSS class to the shared
 * selection or dropdown builders. Builders made with selectionOf get their entries as a function,
 * which leaves the moment of reading the data to selectionOf.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { hasLevels } from '../../model/commonFieldData/paintScalesFormula.ts'
import { workTypeEntries } from '../../model/commonFieldData/workTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import type { Maybe, PositionGroup, RepairCode } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { createDropdown } from './dropdowns.ts'
import type { Flag } from './elements.ts'
import { textEntries } from './entries.ts'
import { endInputRow, startInputRow } from './rows.ts'
import { selection, selectionOf, type Label, type SelectionOptions } from './selections.ts'

/** A repair code, "-" for a line between groups of codes, or a group of positions. */
export type RepairCodeEntry = RepairCode | PositionGroup

/** All repair codes in display order. */
export const rcOrder: readonly RepairCodeEntry[] = 'E I / R - L M C - A N K B O J Q P S T D Z - hail goodwill'.split(
  ' ',
)
/** What the quick selection and the graphic toolbar offer. */
export const quickSelRcs: readonly RepairCodeEntry[] = 'E I / R - L M C - N'.split(' ')
/** Those of them that the paint method of the calculation allows. */
export function offeredQuickSelRcs(): RepairCodeEntry[] {
  // Without levels, L and M drop out and "E I / R - C - N" remains. The lines between the groups
  // stay.
  const isByLevel = hasLevels(activityRelatedData.getLacquerMethod())
  return quickSelRcs.filter((code) => isByLevel || (code !== 'L' && code !== 'M'))
}
/** What a position without part can be. */
export const manRcs: readonly RepairCodeEntry[] = 'E I / R L M C A N P S T D Z hail'.split(' ')

/**
 * For values that are their own label and need no translated text.
 */
const plainEntries = (values: readonly (string | number)[]): DropdownEntry[] => values.map((value) => [value, value])

interface RepairCodeOptions extends SelectionOptions {
  rcs: readonly RepairCodeEntry[]
  disabled?: Flag
  defaultValue?: Maybe<string | number>
}

export function createRepairCodeSelection(id: string, label: Label, { rcs, ...options }: RepairCodeOptions): Markup {
  const entries = rcs.map((rc): DropdownEntry => {
    // A line has no code of its own: all lines share the value -2, and the label 20 is the one
    // that the measures dropdowns give a separator too.
    if (rc === '-') return [-2, 20]
    // Hail has its text outside the family of repair codes; goodwill is looked up inside it like a
    // code.
    return [rc, message(rc === 'hail' ? 'vehicleRepair.lbl.hail' : `zozavarudu.lbl.repairCodes.info.${rc}`)]
  })
  // Entries and class stand behind the spread, so options can't replace them.
  return selection(id, label, { ...options, entries, cssClass: 'zidAdExtSelRepairCode' })
}

/**
 * Level 0 isn't taken from the vehicle's list but put in front of it.
 */
export const createWorkLevelSelection = selectionOf('zidAdExtSelWorkLevel', -1, () =>
  plainEntries([0, ...vehicleDependentData.workLevelsList]),
)

/** Callers show and hide its row by the id with "LabelRow" behind it. */
export function createGlassRepairCountSelection(
  id: string,
  label: Label,
  { entries, ...options }: SelectionOptions & { entries: readonly (string | number)[] },
): Markup {
  const cssClass = 'zidAdExtSeldamagePoints'
  const select = createDropdown(id, { ...options, entries: plainEntries(entries), cssClass })
  // The row is opened under the id with "Label" behind it, while the select keeps the plain id.
  // For "count" that gives the row "countLabelRow", and inputId ties the label to the select
  // "count".
  return markup`${startInputRow(`${id}Label`, label, { mandatory: options.mandatory, inputId: id })}${select}${endInputRow()}`
}

export function createWorkTypeSelection(
  id: string,
  label: Label,
  { rc, ...options }: SelectionOptions & { rc?: Maybe<RepairCode> } = {},
): Markup {
  // The repair code only shapes the list of entries; it is taken out of the options and doesn't
  // reach the selection.
  const entries = workTypeEntries(vehicleDependentData.workTypesList, rc)
  return selection(id, label, { ...options, entries, cssClass: 'zidAdExtSelWorkType', defaultValue: -1 })
}

/**
 * The number is both the value and the end of the message key, so a further location needs a text
 * under its number as well.
 */
const locationEntries = (): DropdownEntry[] =>
  textEntries([0, 1, 2, 3, 4, 5], 'zozavarudu.lbl.extentOfDamage.dataGrid.location.')

export const createLocationSelection = selectionOf('zidAdExtSelWorkType', 0, locationEntries)

/** Location 0 stands for none and has a text of its own. */
export const createLocationDropdown = (id: string, options: SelectionOptions & { disabled?: Flag } = {}): Markup =>
  createDropdown(id, { ...options, entries: locationEntries(), cssClass: 'zidAdExtSelWorkType', defaultValue: 0 })

export const createPlasticDamageCount = selectionOf('zidAdExtSelWorkType', 0, () => plainEntries([1, 2, 3]))
export const createGlassDamageCount = selectionOf('zidAdExtSelWorkType', 0, () => plainEntries([1, 2, 3, 4]))

/**
 * The decimal becomes part of the key: 0.1 is looked up under "lacquerNoScratchTime.0.1".
 */
export const createLacquerFinishSelection = selectionOf('zidAdExtSelLacquerFinish', -1, () =>
  textEntries([0.1, 0.3], 'zozavarudu.lbl.extendedPartSelection.lacquerNoScratchTime.'),
)

export function createSwissHailMethodSelection(
  id: string,
  label: Label,
  options: SelectionOptions & { disabled?: Flag } = {},
): Markup {
  // Object.entries makes a new array, so sorting in place leaves the configuration as it is.
  const methods = Object.entries(configurationData.pressMethodsSwitzerland)
  // Character by character, as the other programs list them.
  methods.sort(([, first], [, second]) => (first < second ? -1 : Number(first > second)))
  // Method 0 is added after the sorting and so stays first whatever its text. Its value is a
  // number, while the others are strings, being object keys.
  const entries: DropdownEntry[] = [[0, message('zozavarudu.lbl.method.0')], ...methods]
  return selection(id, label, { ...options, entries, cssClass: 'zidAdExtSelSwissHailMethod', defaultValue: -1 })
}

export function createSwissDentSizeSelection(
  id: string,
  label: Label,
  { method, ...options }: SelectionOptions & { method: string | number },
): Markup {
  // A method without work times gives a select without sizes instead of an error.
  const sizes = Object.keys(configurationData.hailDamageWorkTimes[method] ?? {})
  // Object.keys lists whole numbers first and the rest as inserted, so 10, 2 and 2.5 would come as
  // 2, 10, 2.5. Comparing as numbers gives 2, 2.5, 10; the values remain strings.
  const entries = plainEntries(sizes.toSorted((first, second) => Number(first) - Number(second)))
  return selection(id, label, { ...options, entries, cssClass: 'zidAdExtSelSwissDentSize', defaultValue: -1 })
}

export const createSwissDentSetupTimeSelection = selectionOf('zidAdExtSelSwissSetupTime', -1, () =>
  textEntries([1, 2, 3, 4], 'zozavarudu.lbl.setupTime.'),
)

/**
 * The entry for all groups has the value -1 and comes last. When there are no groups, it is the
 * only one.
 */
const groupSelection = (groups: () => DropdownEntry[]) =>
  selectionOf('zidAdExtSelAddPosGroup', undefined, () => [...groups(), [-1, message('zozavarudu.lbl.textGroupsAll')]])

/** The groups of additional repair processes, and all of them. */
export const createAddPosGroupSelection = groupSelection(() =>
  (addDialogData.additionalRepairProcessGroups ?? []).map(({ number, name }) => [number, name]),
)

/** The categories of predefined manual positions, and all of them. */
export const createManGroupSelection = groupSelection(() =>
  configurationData.manualCategories.map(({ lnr, desc }) => [lnr, desc]),
)
