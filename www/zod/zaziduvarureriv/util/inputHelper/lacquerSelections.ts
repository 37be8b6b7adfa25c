import { markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { activityRelatedData, type LacquerMethod } from '../../model/activityRelatedData.ts'
import type { DropdownEntry, FieldValue } from '../../model/fields.ts'
import type { Lookup, Maybe, SelectablePart } from '../../model/records.ts'
import { vehicleDependentData, type LacquerLayer } from '../../model/vehicleDependentData.ts'
import { type Flag } from './elements.ts'
import {
  getFinishtypCz,
  getLacquerDifficultyLevelsCesvi,
  getLacquerFinishTypesCesviMap,
  getLacquerLevelCzMetal,
  getLacquerLevelCzPlastic,
  getLacquerLevels,
  getLacquerLevelsCesviMap,
} from './lacquerLevels.ts'
import { selection, type Label, type Selection } from './selections.ts'

interface LacquerSelection extends Omit<Selection, 'entries' | 'cssClass'> {
  entries: DropdownEntry[] | null
  cssClass?: Maybe<string>
}

/** Nothing, not even a row, when there is nothing to choose from. */
const lacquerSelection = ({ entries, cssClass, ...choice }: LacquerSelection): Markup =>
  entries?.length ? selection({ ...choice, entries, cssClass: cssClass ?? 'zidAdExtSelLacquerLevel' }) : noMarkup

/** Swiss calculations can't do without a level. */
const isLevelRequired = (mandatory: Flag): Flag => mandatory || vehicleDependentData.dataCountry === 'CH'

const plasticSample = '0'

/** Metal levels, a line, and the plastic levels: for a part whose material isn't known. Level 0 is the same for both. */
function mixedLevels(method: LacquerMethod): DropdownEntry[] {
  const plastic = getLacquerLevels(plasticSample, method) ?? []
  return [...(getLacquerLevels(null, method) ?? []), [-2, 30], ...plastic.filter(([level]) => Number(level) > 0)]
}

export function createLacquerLevelSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory?: Flag,
  part?: Maybe<SelectablePart>,
  method?: Maybe<LacquerMethod>,
  disabled?: Flag,
  cssClass?: Maybe<string>,
): Markup {
  const current = method ?? activityRelatedData.getLacquerMethod()
  const material = part?.lacquerPartType
  const isMixed = (!material || material === 'unknown') && (current === 'euro' || current === 'azt')
  const entries = isMixed ? mixedLevels(current) : getLacquerLevels(material, current, part)
  const required = isLevelRequired(mandatory)
  return lacquerSelection({ id, label, value, entries, mandatory: required, disabled, defaultValue: -1, cssClass })
}

export function createLacquerLevelCzSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  partType: Maybe<string>,
  isReplace: Maybe<boolean>,
  isOverhaul: Maybe<boolean>,
  disabled?: Flag,
): Markup {
  const isMetal = partType === 'I' || partType === 'E'
  const levels = isMetal ? getLacquerLevelCzMetal : partType === 'P' ? getLacquerLevelCzPlastic : null
  return lacquerSelection({ id, label, value, entries: levels && levels(isReplace, isOverhaul), mandatory, disabled })
}

export function createLacquerFinishTypeCzSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  piezasPO: Maybe<string>,
  piezasOP: Maybe<string>,
  disabled?: Flag,
): Markup {
  const finishes = piezasPO === 'P' ? getFinishtypCz(piezasOP) : null
  return lacquerSelection({ id, label, value, entries: [['', null], ...(finishes ?? [])], mandatory, disabled })
}

export function createLacquerLevelCesviSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  partTypeCesvimap: Maybe<string>,
  grupoPlastico: Maybe<string>,
  partPositionCode?: Maybe<string>,
  disabled?: Flag,
): Markup {
  const entries = getLacquerLevelsCesviMap(partTypeCesvimap, grupoPlastico, partPositionCode)
  return lacquerSelection({ id, label, value, entries, mandatory: isLevelRequired(mandatory), disabled })
}

export function createLacquerDifficultyLevelCesviSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  partTypeCesvimap: Maybe<string>,
): Markup {
  return lacquerSelection({ id, label, value, entries: getLacquerDifficultyLevelsCesvi(partTypeCesvimap), mandatory })
}

export function createLacquerFinishTypeCesviSelection(
  id: string,
  label: Label,
  value: FieldValue,
  mandatory: Flag,
  partTypeCesvimap: Maybe<string>,
  grupoPlastico: Maybe<string>,
  disabled?: Flag,
): Markup {
  const entries = getLacquerFinishTypesCesviMap(partTypeCesvimap, grupoPlastico)
  return lacquerSelection({ id, label, value, entries, mandatory: isLevelRequired(mandatory), disabled })
}

/** The vehicle maker's lacquer levels as a table. */
export function createLacquerLevelDetails(items: Readonly<Lookup<LacquerLayer>>): Markup {
  const titles = [
    `ZAV-${message('zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel.short')}`,
    message('zozavarudu.lbl.extentOfDamage.dataGrid.header.name'),
    message('zozavarudu.lbl.repair.cb.metal'),
    message('zozavarudu.lbl.repair.cb.plastic'),
  ]
  const rows = Object.values(items).flatMap((item) =>
    item ? [[item.zavLacquerLayer, item.desc, item.descMetal, item.descPlastic]] : [],
  )
  const cells = (row: readonly Maybe<string | number>[]) => row.map((cell) => markup`<td>${cell}</td>`)
  return markup`<table class="zidAdLacquerLevels"><thead><tr>${titles.map(
    (title) => markup`<th>${title}</th>`,
  )}</tr></thead><tbody>${rows.map((row) => markup`<tr>${cells(row)}</tr>`)}</tbody></table>`
}
