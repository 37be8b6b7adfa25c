/**
 * The markup of a tab. A row is a list item of the class `<Factor>_<property>_label`; it holds a span `.rateLabel` and a span
 * `.rateInput` for its field, then the same for each appendix.
 */
import { createAccordion } from '../../../../global/accordion.ts'
import { attribute, markup, type Markup, type MarkupValue } from '../../../../global/markup.ts'
import { createTabs } from '../../../../global/tabs.ts'
import { attrs } from '../../../../global/templates.ts'
import { message } from '../../../../global/zavInstance.ts'
import { splitId } from '../names.ts'
import { ratePage } from '../page/types.ts'
import type { ElementModel, FieldModels, Row, TabsModel } from '../types.ts'
import { hierarchy } from './hierarchyControls.ts'
import { fiSelect, input } from './inputs.ts'

const classes = (...names: (string | false | undefined)[]): Markup =>
  attribute('class', names.filter(Boolean).join(' '))

export const mandatoryMark: Markup = markup`<span class="required inputSpanText"> *</span>`

const isControl = ({ type }: ElementModel): boolean =>
  type === 'text' || type === 'checkbox' || type === 'select' || type === 'multipleSelect'

function label(model: ElementModel, field: ElementModel): Markup | false {
  const { id, value, isMandatory, style, blod, labelSpan } = model
  const own = attrs({ id, for: isControl(field) && field.id, class: model.class, style })
  const heading = blod && attrs({ role: 'heading', 'aria-level': 3 })
  return (
    model.type === 'label' &&
    markup`<span${classes('rateLabel', labelSpan, blod && 'rateHeading')}${heading}><label${own}>${value}${isMandatory && mandatoryMark}</label></span>`
  )
}

const radio = (model: ElementModel): Markup =>
  markup`${input(model)}<label${attribute('for', model.id)}>${model.radioText}${model.isMandatory && mandatoryMark}</label>`

/** One of the radios behind a discount. */
const modeRadio = (model: ElementModel): Markup =>
  markup`<label class="rateMode">${input(model)}${model.radioText}</label>`

const hint = ({ spanText, spanTextField, spanTextTitle }: ElementModel): MarkupValue =>
  Boolean(spanText || spanTextField) &&
  markup`<span class="inputSpanText"${attribute('title', spanTextTitle)}>${spanText}</span>`

/** Beside a rate that changes no amount. */
function idleNote({ id = '' }: ElementModel): MarkupValue {
  const [factor, rate] = splitId(id)
  const isIdle = ratePage().currentAdditionalData?.idleRates?.[factor]?.includes(rate)
  return isIdle && markup`<span class="rateLock">${message('vehicleRepair.lbl.costrates.idle')}</span>`
}

export const fiGroups = ({ id, class: names, mode, legend, rows = [] }: ElementModel): Markup =>
  markup`<fieldset${attrs({ id, class: names || undefined, val: mode })}>${
    legend && markup`<legend><h3>${legend}</h3></legend>`
  }${rowList(rows)}</fieldset>`

/** What the record holds for each panel of an accordion. */
export const sectionValuesOf = (accordion: Element): number[] =>
  [...accordion.querySelectorAll<HTMLElement>(':scope > .ui-accordion-content > .rateRows')].map(({ dataset }) =>
    Number(dataset.value),
  )

/** The controls of the choice stand on its first panel. */
const fiAccordion = (model: ElementModel): Markup =>
  createAccordion(
    model.id!,
    (model.items ?? []).map(({ title, rows, value }, index) => ({
      title,
      controls: index === 0 && hierarchy(model),
      content: rowList(rows, value ?? index),
    })),
  )

function content(model: ElementModel): MarkupValue {
  switch (model.type) {
    case 'text':
    case 'checkbox':
      return [input(model), model.discount?.map(modeRadio)]
    case 'select':
    case 'multipleSelect':
      return fiSelect(model)
    // No input, so that it is neither read back nor a stop for the Tab key.
    case 'title':
    case 'span':
      return model.value !== '' && markup`<span class="rateText"${attribute('id', model.id)}>${model.value}</span>`
    default:
      return null
  }
}

const elementIn = (models: FieldModels): ElementModel => models.at(-1)!

function field(models: FieldModels): Markup {
  const model = elementIn(models)
  if (model.type === 'radio') return markup`<span class="rateLabel rateChoice">${radio(model)}</span>`
  const caption = label(models[0], model)
  if (model.type === 'accordion') return markup`${caption}${fiAccordion(model)}`
  if (model.type === 'group') return markup`${caption}${fiGroups(model)}`
  const own = markup`${classes('rateInput', model.inputSpan)}${attribute('data-caption', model.caption)}`
  return markup`${caption}<span${own}>${content(model)}${hint(model)}${idleNote(model)}</span>`
}

/** One with a label of its own wraps as a whole. */
const appendix = (models: FieldModels): Markup =>
  models[0].type === 'label' ? markup`<span class="rateAppendix">${field(models)}</span>` : field(models)

/** A page that is for viewing says so once, at its top. */
const lockNote = (models: readonly ElementModel[]): Markup | false =>
  !ratePage().data.isReadOnly &&
  models.some((model) => model.blocked && isControl(model)) &&
  markup`<span class="rateLock">${message('vehicleRepair.lbl.costrates.locked')}</span>`

function row({ row: parts }: Row): Markup {
  const main = parts.filter((part) => !Array.isArray(part)) as FieldModels
  const appendices = parts.filter((part) => Array.isArray(part))
  const { id, name, type } = elementIn(main)
  const elements = [main, ...appendices].map(elementIn)
  const isWide = type === 'accordion' || type === 'group'
  const controls = !isWide && elements.map(hierarchy)
  return markup`<li${classes('rateRow', `${id ?? name}_label`, isWide && 'rateWide')}>${field(main)}${appendices.map(
    appendix,
  )}${lockNote(elements)}${controls}</li>`
}

/** List items, for rows that join a tab later. */
export const manufMaterialCosts = ({ rows }: { rows: readonly Row[] }): Markup => markup`${rows.map(row)}`

const rowList = (rows: readonly Row[], value?: number): Markup =>
  markup`<ul class="rateRows webFields"${attribute('data-value', value)}>${manufMaterialCosts({ rows })}</ul>`

/** The rows of one tab, or a strip of tabs in which those without rows stay empty. */
export function fiTabs(model: { rows: readonly Row[] } | TabsModel): Markup {
  if ('rows' in model) return rowList(model.rows)
  const tabs = model.tabs.map(({ id, desc, rows }) => ({ id, label: desc, content: rows.length > 0 && rowList(rows) }))
  return markup`${createTabs(model.tabId, tabs)}${
    model.hierarchyLevel && markup`<div class="rateMethodControls webFields">${hierarchy(model)}</div>`
  }`
}
