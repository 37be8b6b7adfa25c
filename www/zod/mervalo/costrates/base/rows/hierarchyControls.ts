/** Beside each field of a set that stands in a hierarchy: what the sets below may do, and whether this one takes its parent's value. */
import { markup, noMarkup, type Markup } from '../../../../global/markup.ts'
import { attrs } from '../../../../global/templates.ts'
import { message } from '../../../../global/zavInstance.ts'
import { blockType } from '../constants.ts'
import { fieldId, splitId } from '../names.ts'
import { beginsLocked } from '../page/lockTest.ts'
import { ratePage } from '../page/types.ts'
import type { ElementModel } from '../types.ts'
import { getCostratesFactorValue, isBlank } from '../values.ts'
import { hasClass } from './inputs.ts'

/** A title or an accordion stands for its radio group. */
function positionOf({ id = '', radioName }: ElementModel): [factorName: string, property: string] {
  const [factorName, property] = splitId(id)
  return [factorName, radioName ?? property]
}

const chosenOption = ({ options = [], optionGroups = [] }: ElementModel) =>
  [...options, ...optionGroups.flatMap((group) => group.options)].findLast(({ selected }) => selected)

function getValue(model: ElementModel): unknown {
  const stored = getCostratesFactorValue(ratePage().data.costRateFactors, ...positionOf(model))
  if (model.options) return chosenOption(model)?.key ?? stored
  return !model.type || model.type === 'custom' || model.radioName ? stored : model.value
}

/** Fields that share their control are inherited together, or not at all. */
function isFactorOverriden(model: ElementModel): boolean {
  const { overriddenPositions } = ratePage().hierarchyData ?? {}
  const positions = [positionOf(model), ...(model.hierarchyGroupFields ?? []).map(splitId)]
  return positions.some(([factorName, property]) => overriddenPositions?.[factorName]?.includes(property))
}

/** Also of an empty field: a rate that is typed into it later must not be locked unasked. */
function shownBlockType(model: ElementModel): number | '' {
  const [factorName] = positionOf(model)
  return model.blockType || (beginsLocked(model.hierarchyLevel, factorName) ? blockType.ALWAYS : '')
}

export function fiSelectBlockType(model: ElementModel): Markup {
  const bounds = hasClass(model, 'float') && { min: blockType.MIN, max: blockType.MAX }
  const types = { always: blockType.ALWAYS, none: '', ...bounds }
  return markup`${Object.entries(types).map(([name, value]) => {
    const selected = shownBlockType(model) === value
    const text = message(`vehicleRepair.lbl.costrates.blockType.${name}`)
    return markup`<option${attrs({ value, selected })}>${text}</option>`
  })}`
}

function controlAttrs(model: ElementModel, mode: 'allow' | 'inherit'): Markup {
  const { radioName, hierarchyGroupFields: group, hierarchyLevel } = model
  const id = fieldId(...positionOf(model))
  const hasValue = model.type === 'checkbox' || !isBlank(getValue(model))
  const parentBlockType = ratePage().getParentBlockType(...positionOf(model))
  /** Within a bound of the parent the set may have a value of its own. */
  const isFixed = parentBlockType === blockType.ALWAYS
  const isInherited = !isFactorOverriden(model)
  const isFree = !model.blockType
  const isAllow = mode === 'allow'
  return attrs({
    id: `${id}_hie_${mode}`,
    name: model.name && `${model.name}_hie_${mode}`,
    class: `hierarchy ${mode}`,
    radioName,
    ...(group ? { tofactorids: group.map((field) => `${field},`).join('') } : { tofactorid: id }),
    discounts: model.discount && 'true',
    checked: hasValue && (isAllow ? isFree : isInherited || isFixed),
    disabled:
      hierarchyLevel !== 'TOP' && (isFixed || (isAllow && (parentBlockType !== undefined || (isFree && isInherited)))),
    hidden: !hasValue && !radioName,
    hierarchymode: mode,
  })
}

export const fiInputAttrsHierarchyAllow = (model: ElementModel): Markup => controlAttrs(model, 'allow')
export const fiInputAttrsHierarchyInherit = (model: ElementModel): Markup => controlAttrs(model, 'inherit')

/** The allow control comes first: saving drops an inherited value, and a lock is only written for a value that is there. */
export function hierarchy(model: ElementModel): Markup {
  if (!model.hierarchyLevel || !model.id) return noMarkup
  const allow = markup`<label>${message('vehicleRepair.lbl.costrates.allow')}<select${fiInputAttrsHierarchyAllow(
    model,
  )}>${fiSelectBlockType(model)}</select></label>`
  const inherit =
    model.hierarchyLevel !== 'TOP' &&
    markup`<label><input type="checkbox"${fiInputAttrsHierarchyInherit(model)}>${message('vehicleRepair.lbl.costrates.inherit')}</label>`
  return markup`<span class="rateHierarchy">${allow}${inherit}</span>`
}

/** A set at the top has no inherit control. */
export const controlsOf = (mainId: string) => ({
  allow: document.getElementById(`${mainId}_hie_allow`) as HTMLSelectElement | null,
  inherit: document.getElementById(`${mainId}_hie_inherit`) as HTMLInputElement | null,
})

export const isInheritControl = (control: Element): control is HTMLInputElement => control.matches('.inherit')

/** The fields that a control stands for. */
export const _retrieveFactorIds = (control: Element): string[] =>
  (control.getAttribute('tofactorid') ?? control.getAttribute('tofactorids') ?? '').split(',').filter(Boolean)
