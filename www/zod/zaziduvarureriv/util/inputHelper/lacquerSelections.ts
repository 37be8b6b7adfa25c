/*
 * Turns the lists of lacquer levels, difficulties and finishes into dropdowns with a label, and
 * shows the vehicle maker's levels as a table. The functions that create a dropdown separate what
 * describes the part from the options of the field, get the matching entries and pass both to
 * lacquerSelection. That function returns empty markup for a missing or empty list, so a caller
 * can insert the result without checking. Where a level is required depends on the caller's wish
 * and on the country.
 */
import type { DropdownOptions } from '../../../global/inputFields/dropdowns.ts'
import { markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { activityRelatedData, type LacquerMethod } from '../../model/activityRelatedData.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import type { Lookup, Maybe, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData, type LacquerLayer } from '../../model/vehicleDependentData.ts'
import type { Flag } from './elements.ts'
import {
  getFinishtypCz,
  getLacquerDifficultyLevelsCesvi,
  getLacquerFinishTypesCesviMap,
  getLacquerLevelCzMetal,
  getLacquerLevelCzPlastic,
  getLacquerLevels,
  getLacquerLevelsCesviMap,
} from './lacquerLevels.ts'
import { selection, type Label, type SelectionOptions } from './selections.ts'

/**
 * A class given here replaces the usual one for lacquer levels instead of being added to it.
 */
interface LacquerOptions extends SelectionOptions {
  disabled?: Flag
  cssClass?: Maybe<string>
}

/** Nothing, not even a row, when there is nothing to choose from. */
const lacquerSelection = (
  id: string,
  label: Label,
  { entries, ...options }: LacquerOptions & Pick<DropdownOptions, 'defaultValue'> & { entries: DropdownEntry[] | null },
): Markup =>
  entries?.length
    ? selection(id, label, { ...options, entries, cssClass: options.cssClass ?? 'zidAdExtSelLacquerLevel' })
    : noMarkup

/** Swiss calculations can't do without a level. */
const isLevelRequired = (mandatory: Flag): Flag => mandatory || vehicleDependentData.dataCountry === 'CH'

/**
 * A material that counts as plastic, used to get the general plastic list when the real material
 * isn't known.
 */
const plasticSample = '0'

/** Metal levels, a line, and the plastic levels: for a part whose material isn't known. Level 0 is the same for both. */
function mixedLevels(method: LacquerMethod): DropdownEntry[] {
  // No part is handed over, so levels that a certain part excludes stay in this list.
  const plastic = getLacquerLevels(plasticSample, method) ?? []
  // The entry with -2 draws a line of 30 bars. Dropping level 0 from the plastic half keeps it
  // from appearing twice, but other numbers do: with the AZT method 3 is found on both sides, so
  // the value alone doesn't tell the material.
  return [...(getLacquerLevels(null, method) ?? []), [-2, 30], ...plastic.filter(([level]) => Number(level) > 0)]
}

export function createLacquerLevelSelection(
  id: string,
  label: Label,
  { part, method, ...options }: LacquerOptions & { part?: Maybe<SelectablePart>; method?: Maybe<LacquerMethod> } = {},
): Markup {
  // The method is settled here already, because it also decides whether a mixed list is possible.
  const current = method ?? activityRelatedData.getLacquerMethod()
  const material = part?.lacquerPartType
  // Only these two methods get the mixed list. With another one, a part of unknown material goes
  // through getLacquerLevels like the rest.
  const isMixed = (!material || material === 'unknown') && (current === 'euro' || current === 'azt')
  const entries = isMixed ? mixedLevels(current) : getLacquerLevels(material, current, part)
  const mandatory = isLevelRequired(options.mandatory)
  // The computed mandatory has to follow the spread options, or the caller's own value would win
  // and a Swiss level could stay optional. The default of -1 is the value of the empty entry.
  return lacquerSelection(id, label, { ...options, entries, mandatory, defaultValue: -1 })
}

/**
 * Both kinds of work may be set together; the list then has the levels of each.
 */
interface CzLevelOptions extends LacquerOptions {
  partType: Maybe<string>
  isReplace?: Maybe<boolean>
  isOverhaul?: Maybe<boolean>
}

export function createLacquerLevelCzSelection(id: string, label: Label, choice: CzLevelOptions): Markup {
  // What describes the part is taken out, so that only options of the field are passed on.
  const { partType, isReplace, isOverhaul, ...options } = choice
  const isMetal = partType === 'I' || partType === 'E'
  const levels = isMetal ? getLacquerLevelCzMetal : partType === 'P' ? getLacquerLevelCzPlastic : null
  // A plastic part that is replaced gets the empty entry, SI and SN. The mandatory option goes
  // through unchanged here, whatever the country.
  return lacquerSelection(id, label, { ...options, entries: levels && levels(isReplace, isOverhaul) })
}

export function createLacquerFinishTypeCzSelection(
  id: string,
  label: Label,
  { piezasPO, piezasOP, ...options }: LacquerOptions & { piezasPO: Maybe<string>; piezasOP: Maybe<string> },
): Markup {
  const finishes = piezasPO === 'P' ? getFinishtypCz(piezasOP) : null
  // The empty entry is there in each case, so this field is drawn even without a finish to choose.
  // A plastic part with RP has six entries, a part of metal just the empty one.
  return lacquerSelection(id, label, { ...options, entries: [['', null], ...(finishes ?? [])] })
}

interface CesviOptions extends LacquerOptions {
  partTypeCesvimap: Maybe<string>
  grupoPlastico: Maybe<string>
}

export function createLacquerLevelCesviSelection(
  id: string,
  label: Label,
  choice: CesviOptions & { partPositionCode?: Maybe<string> },
): Markup {
  const { partTypeCesvimap, grupoPlastico, partPositionCode, ...options } = choice
  const entries = getLacquerLevelsCesviMap(partTypeCesvimap, grupoPlastico, partPositionCode)
  // As with the other levels, Swiss calculations make the field mandatory even if the caller
  // doesn't; this must come after the spread options.
  return lacquerSelection(id, label, { ...options, entries, mandatory: isLevelRequired(options.mandatory) })
}

/**
 * Only rims have real difficulties. Metal and plastic show a field with nothing but the empty
 * entry, and other types show none. The country doesn't make this field mandatory.
 */
export const createLacquerDifficultyLevelCesviSelection = (
  id: string,
  label: Label,
  { partTypeCesvimap, ...options }: SelectionOptions & Pick<CesviOptions, 'partTypeCesvimap'>,
): Markup => lacquerSelection(id, label, { ...options, entries: getLacquerDifficultyLevelsCesvi(partTypeCesvimap) })

export function createLacquerFinishTypeCesviSelection(id: string, label: Label, choice: CesviOptions): Markup {
  const { partTypeCesvimap, grupoPlastico, ...options } = choice
  // Null for anything but plastic, which leaves out the whole field, so its being mandatory in
  // Switzerland has no effect there.
  const entries = getLacquerFinishTypesCesviMap(partTypeCesvimap, grupoPlastico)
  return lacquerSelection(id, label, { ...options, entries, mandatory: isLevelRequired(options.mandatory) })
}

/** The vehicle maker's lacquer levels as a table. */
export function createLacquerLevelDetails(items: Readonly<Lookup<LacquerLayer>>): Markup {
  // The titles stand in the same order as the values of a row below; a new column has to be added
  // in both places.
  const titles = [
    `ZAV-${message('zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel.short')}`,
    message('zozavarudu.lbl.extentOfDamage.dataGrid.header.name'),
    message('zozavarudu.lbl.repair.cb.metal'),
    message('zozavarudu.lbl.repair.cb.plastic'),
  ]
  // A key of the lookup may have no layer behind it. Such gaps are skipped, so they leave no empty
  // row.
  const rows = Object.values(items).flatMap((item) =>
    item ? [[item.zavLacquerLayer, item.desc, item.descMetal, item.descPlastic]] : [],
  )
  // A missing text still gets its cell, which keeps the columns under their titles.
  const cells = (row: readonly Maybe<string | number>[]) => row.map((cell) => markup`<td>${cell}</td>`)
  return markup`<table class="zidAdLacquerLevels"><thead><tr>${titles.map(
    (title) => markup`<th>${title}</th>`,
  )}</tr></thead><tbody>${rows.map((row) => markup`<tr>${cells(row)}</tr>`)}</tbody></table>`
}
