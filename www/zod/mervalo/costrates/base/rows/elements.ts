/** From a descriptor and the stored values to the models of a row. */
import { findMessage } from '../../../../global/zavInstance.ts'
import { accordionId, APP, manufMaterials, mode, msgPrefix } from '../constants.ts'
import { fieldId, useDiscount } from '../names.ts'
import { ratePage } from '../page/types.ts'
import type { Factor } from '../records.ts'
import type { AccordionItem, Descriptor, ElementModel, FieldModels, InputKeys, Row } from '../types.ts'
import { getPlainText, getTextValue, isModeValue } from '../values.ts'
import { getComboValue } from './selectOptions.ts'

/** The plain text of a key, with currency and units filled in; the key itself when it has none. */
export const msg = (key: string, active?: number): string =>
  ratePage().setupPlaceholder(findMessage(key) ?? key, active)

/** The same for a key after the prefix of the cost rates. */
export const labelText = (name: string, active?: number): string => msg(msgPrefix + name, active)

export interface ElementInputs extends Descriptor {
  /** The factor's name. */
  prefix?: string
  value?: unknown
  /** The place of the lacquer tab that the row stands in. */
  active?: number
}

function labelOf(inputs: ElementInputs): string {
  const { id, label, msgKey = id, calculationUnit, msgAddtional = '', active } = inputs
  const isWholeKey = inputs.withMsgPrefix || manufMaterials.includes(id)
  const unit = calculationUnit && !isWholeKey ? ` (${calculationUnit})` : ''
  const text = label ?? msg(isWholeKey ? msgKey : msgPrefix + msgKey, active) + unit
  return ratePage().setupPlaceholder(text + msgAddtional, active)
}

function labelModel(inputs: ElementInputs): ElementModel {
  if (inputs.inputOnly) return {}
  const field = fieldId(inputs.prefix, inputs.id)
  // The table of the discount steps takes this label's place.
  const id = field === 'DiscountRuleFactor_discountMap' ? field : `${field}_label`
  const { classL, styleL, isMandatoryL, blod, labelSpan } = inputs
  const look = { class: classL, style: styleL, isMandatory: isMandatoryL, blod, labelSpan }
  return { id, name: id, type: 'label', value: labelOf(inputs), ...look }
}

const listIn = <Item>(value: unknown): Item[] => (Array.isArray(value) ? value : [])

/** What a kind of field makes of its value. */
function contentOf(inputs: ElementInputs): ElementModel {
  const { type, value, prefix, id } = inputs
  switch (type) {
    case 'text':
    case 'span':
      return { value: getTextValue(inputs) }
    case 'plainText':
      return { type: 'text', value: String(getPlainText(value) ?? '') }
    case 'title':
      return { value: String(getPlainText(value) ?? '') }
    case 'checkbox':
      return { value: getPlainText(value) ? 'checked' : null }
    case 'radio': {
      const radioText = labelText(inputs.msgKey ?? id, inputs.active)
      return { value: value ? 'checked' : null, radioText, isMandatory: inputs.isMandatoryL }
    }
    case 'select':
    case 'imgselectmenu':
    case 'editableSelect':
    case 'multipleSelect':
      return getComboValue(inputs, value)
    case 'accordion':
      return { id: fieldId(prefix, accordionProperty(inputs)), name: undefined, items: listIn<AccordionItem>(value) }
    case 'group':
      return { name: undefined, class: inputs.classG ?? inputs.classE, rows: listIn<Row>(value) }
    default:
      return {}
  }
}

/** The property that stores which panel is open. */
export const accordionProperty = ({ id }: Descriptor): string =>
  id === 'smallSparePartCalculationModel' ? id : accordionId

const passedOn = [
  'mode',
  'radioName',
  'style',
  'inputSpan',
  'title',
  'caption',
  'readOnly',
  'disabled',
  'blocked',
  'timeSystem',
  'spanText',
  'spanTextField',
  'spanTextTitle',
  'legend',
  'hierarchyLevel',
  'blockType',
  'hierarchyGroupFields',
] as const satisfies (keyof InputKeys)[]

function toElement(inputs: ElementInputs): ElementModel {
  const { prefix, id, name = id, type, blocked, spanText, active } = inputs
  const classes = [inputs.classE, type === 'plainText' && 'plainText', blocked && 'readOnly']
  return {
    ...Object.fromEntries(passedOn.map((key) => [key, inputs[key]])),
    id: inputs.noId ? undefined : fieldId(prefix, id),
    name: fieldId(prefix, name),
    type,
    class: classes.filter(Boolean).join(' '),
    discount: inputs.rdiscount,
    spanText: spanText && ratePage().setupPlaceholder(spanText, active),
    ...contentOf(inputs),
  }
}

export function createRowBasicElement(inputs: ElementInputs): FieldModels {
  if (!inputs) throw new Error('the property is not defined.......')
  return inputs.type === 'radio' ? [toElement(inputs)] : [labelModel(inputs), toElement(inputs)]
}

/** The radios "…Mode1" for percent and "…Mode0" for an amount, named like their field. */
export function createDiscountModes(
  prefix: string,
  id: string,
  stored: unknown,
  { blocked, readOnly }: Pick<Descriptor, 'blocked' | 'readOnly'> = {},
): ElementModel[] {
  const current = isModeValue(stored) && Number.isFinite(stored.mode) ? stored.mode : mode.discount.percent.val
  // A bound in percent says nothing about an amount, so it holds the mode too.
  const isBounded = ratePage().getParentBlockType(prefix, id) !== undefined
  const radio = (suffix: string, { val }: { val: number }, msgKey: string): ElementModel =>
    toElement({
      prefix,
      id: id + suffix,
      name: id,
      type: 'radio',
      mode: val,
      value: val === current,
      msgKey,
      blocked: blocked || isBounded,
      readOnly,
    })
  return id === 'appreciation'
    ? [
        radio('Mode1', mode.appreciation.percent, 'appreciationSumNet'),
        radio('Mode0', mode.appreciation.absolute, 'appreciationSumGross'),
        ...(ratePage().productVariante === APP.quintaro
          ? [radio('Mode3', mode.appreciation.Steuerneutral, 'appreciationTaxNeutral')]
          : []),
      ]
    : [
        radio('Mode1', mode.discount.percent, 'repairWageDiscountPercRate'),
        radio('Mode0', mode.discount.absolute, 'repairWageDiscountAmount'),
      ]
}

/** Writes the mode of a radio without one, and the radios of a discount, into the descriptor. */
export function createElements(
  prefix: string,
  descriptor: Descriptor,
  values: Factor,
  active?: number,
): { row: FieldModels } {
  const { id, name = id, type } = descriptor
  let value = values[id]
  if (type === 'radio') value = (value || values[name] || 0) === (descriptor.mode ??= 0)
  if (type === 'text' && useDiscount(id) && !descriptor.noMode)
    descriptor.rdiscount = createDiscountModes(prefix, id, value, descriptor)
  return { row: createRowBasicElement({ ...descriptor, prefix, value, active }) }
}

/** Each descriptor, followed by its appendices. */
export const fetchVData = (descriptors: readonly Descriptor[] = []): Descriptor[] =>
  descriptors.flatMap((descriptor) => [descriptor, ...fetchVData(descriptor.appendices)])
