/** The markup of the inputs themselves. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { attrs } from '../../../../global/templates.ts'
import { blockType } from '../constants.ts'
import { splitId, unCapitalize } from '../names.ts'
import { parentFactor } from '../page/lockTest.ts'
import { ratePage } from '../page/types.ts'
import type { ElementModel, OptionEntry } from '../types.ts'
import { getPlainText, isNumeric } from '../values.ts'

/**
 * The lookup below turns a missing block type into 0, so neither MIN nor MAX may be 0, or a field
 * without a parent's bound would get one.
 */
const bounds: Record<number, 'min' | 'max'> = { [blockType.MIN]: 'min', [blockType.MAX]: 'max' }

/** Where the parent allows nothing below or above its own value, the validator learns of it. */
function addCustomMinMax2Rules({ id = '', type = 'text' }: ElementModel): void {
  const page = ratePage()
  const [factorName, property] = splitId(id)
  const bound = bounds[page.getParentBlockType(factorName, property) ?? 0]
  const limit = getPlainText(parentFactor(factorName)?.[property])
  // A bound needs both a MIN or MAX type and a numeric value of the parent. With MIN and a stored
  // 80 the rule becomes `{ interval: { min: 80 } }`, and the other end stays open.
  if (!bound || !isNumeric(limit)) return
  page.addRules(unCapitalize(factorName), property, type, { interval: { [bound]: Number(limit) }, customMinMax: true })
}

/**
 * Compares whole names, so `floating` does not count as `float`. A model without a class gives
 * false.
 */
export const hasClass = (model: ElementModel, name: string): boolean => model.class?.split(' ').includes(name) ?? false

const commonAttrs = (model: ElementModel): Markup =>
  attrs({
    id: model.id,
    name: model.name,
    class: model.class || undefined,
    style: model.style || undefined,
    title: model.title || undefined,
    'aria-label': model.caption,
    blocked: model.blocked && 'blocked',
  })

/** A phone's pad for decimals has no minus. */
const isDecimal = (model: ElementModel): boolean => !hasClass(model, 'plainText') && !hasClass(model, 'negative')

/**
 * Building the markup also registers the parent's bound with the page, so a call has an effect
 * beyond the string it returns.
 */
export function fiInputAttrs(model: ElementModel): Markup {
  const { type, value, mode, blocked, readOnly, disabled, timeSystem } = model
  addCustomMinMax2Rules(model)
  // HTML knows no `readonly` for checkboxes and radios, so a blocked one is disabled instead.
  // Their `value` attribute carries the mode, while the model's value decides whether they are
  // checked.
  const own =
    type === 'text'
      ? {
          value,
          mode,
          timesystem: timeSystem,
          inputmode: isDecimal(model) && 'decimal',
          autocomplete: 'off',
          readonly: Boolean(readOnly || blocked),
          disabled: Boolean(disabled),
        }
      : { value: mode, checked: value === 'checked', disabled: Boolean(disabled || blocked) }
  return markup`${attrs({ type })}${commonAttrs(model)}${attrs(own)}`
}

export const input = (model: ElementModel): Markup => markup`<input${fiInputAttrs(model)}>`

function option({ key, value, selected, optData: { datastyle, dataclass, hasTypeVin } = {} }: OptionEntry): Markup {
  return markup`<option${attrs({ value: key, selected, datastyle, dataclass, hasTypeVin })}>${value}</option>`
}

export function fiSelect(model: ElementModel): Markup {
  const { noVal, options = [], optionGroups = [], isMutipleSelect, blocked, disabled } = model
  const groups = optionGroups.map(
    ({ id, group, options }) => markup`<optgroup id="${id}" label="${group}">${options.map(option)}</optgroup>`,
  )
  const state = attrs({ multiple: Boolean(isMutipleSelect), disabled: Boolean(blocked || disabled) })
  // The entry for no choice comes first because a browser shows the first option of a single
  // select when none is selected.
  return markup`<select${commonAttrs(model)}${state}>${noVal && option(noVal)}${options.map(option)}${groups}</select>`
}
