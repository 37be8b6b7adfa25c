/*
 * Maps each type of field to the way it is drawn, read back, and explained when its input can't be
 * read. Small factories build the entries that differ in a parameter, such as the two checkboxes,
 * the two times and the dropdowns. Reading separates null, an empty input, from not-a-number, an
 * unreadable one; findProblem answers the latter by calling unreadable with the same id,
 * descriptor and context. The two methods of a type must therefore agree on the number of
 * decimals, or the message would not fit the refusal.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import type { FieldContext, FieldDescriptor, FieldType, FieldValue } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { checkboxButton, floatInput, integerInput, isTicked, textInput, type Control } from './controls.ts'
import { createDropdown } from './dropdowns.ts'
import { classNames, formatting, inputElement, isSet, sameValue, textOf } from './elements.ts'
import { percentageDecimalPlaces } from './inputs.ts'
import { extendedTimeProblem, floatProblem, type Problem } from './problems.ts'
import { getCurrencyInput, getExtendedTimeInput, getFloatInput, getIntegerInput } from './reading.ts'
import { hoursLabel, manufacturerUnits, timePair } from './timeControls.ts'

/** What a field is drawn from. */
interface FieldDrawing extends Control {
  value: FieldValue
  unit: Maybe<string>
  descriptor: FieldDescriptor
  context: FieldContext
}

interface DrawnField {
  control: Markup
  /** In parentheses behind the label; without it the field's unit, with null none. */
  labelUnit?: string | null
  /** Behind the input, where the caller wants one; without it the field's unit. */
  cellUnit?: string
  /** When it isn't the field's id. */
  inputId?: string
}

interface TypeOfField {
  /** Null when there is nothing to show. */
  draw(field: FieldDrawing): DrawnField | null
  /** The typed value: null for an empty input, not-a-number for an unreadable one. */
  read(id: string, descriptor: FieldDescriptor, context: FieldContext): FieldValue
  /** What to say about not-a-number; a text is shown as it is. */
  unreadable?(id: string, descriptor: FieldDescriptor, context: FieldContext): Problem | string | null
  changesOn: 'edit' | 'choice' | 'click'
}

/**
 * A stored true becomes 1 and false 0, because the number inputs take numbers or text; null and
 * undefined pass through unchanged.
 */
const numeric = (value: FieldValue): Maybe<number | string> => (typeof value === 'boolean' ? Number(value) : value)

/** A "float" field without decimals of its own has those of the currency. */
const ownDecimals = (descriptor: FieldDescriptor, context: FieldContext): Maybe<number> =>
  descriptor.decimals ?? descriptor.getDecimals?.(context)

/**
 * Because of ??, 0 decimals count as the field's own: 0 stays 0, while undefined becomes 2 if the
 * currency has 2.
 */
const decimalsOf = (descriptor: FieldDescriptor, context: FieldContext): number =>
  ownDecimals(descriptor, context) ?? localizationData.currencyDecimals

const message = (hintClass: string, tableClass: string): TypeOfField => ({
  draw: ({ id, value, context }) => ({
    control: markup`<span id="${id}" class="${context.isInTable ? tableClass : hintClass}">${formatting().escapeQuotes(value)}</span>`,
  }),
  read: () => null,
  changesOn: 'edit',
})

/**
 * The state is read from data-checked, and an absent element counts as unticked. The result is
 * false or 0 then and not null, so it differs from an empty input.
 */
const checkbox = (read: (checked: boolean) => FieldValue): TypeOfField => ({
  draw({ id, value, disabled, descriptor: { info }, context }) {
    const text = info && !context.isInTable ? formatting().formatMessage(info) : null
    return { control: checkboxButton({ id, ticked: isTicked(value), disabled, info: text }), labelUnit: null }
  },
  read: (id) => read(inputElement(id)?.dataset.checked === '1'),
  changesOn: 'click',
})

/**
 * Only the fixed limits are given to the input. Limits from getMin and getMax are applied later,
 * when findProblem checks the value.
 */
const whole = ({ value, descriptor: { min, max }, ...control }: FieldDrawing): DrawnField => ({
  control: integerInput({ ...control, value: numeric(value), min, max }),
})

const decimal = (
  { value, descriptor: { min, max, step }, ...control }: FieldDrawing,
  decimals: number,
): DrawnField => ({
  control: floatInput({ ...control, value: numeric(value), decimals, min, max, step }),
})

/**
 * Shared by currency fields and by float fields without decimals of their own; a unit from the
 * caller takes the place of the currency.
 */
const money = (field: FieldDrawing): DrawnField => ({
  ...decimal(field, localizationData.currencyDecimals),
  labelUnit: field.unit ?? localizationData.currency,
})

/** A table has room for one input of a time. */
export const showsHoursOnly = (lacquer: boolean): boolean =>
  manufacturerUnits(lacquer).perHour === 1 || vehicleDependentData.isManualTimeInHours

/**
 * The value is in hours whichever input is used: at 12 units per hour, 18 typed units are stored
 * as 1.5.
 */
const time = (lacquer: boolean): TypeOfField => ({
  draw({ value, unit, context: { isInTable }, ...control }) {
    const hours = numeric(value) as Maybe<number>
    const pair = timePair({ ...control, lacquer, value: hours, isInTable, addUnit: lacquer ? null : unit })
    // A table cell shows one input, so the unit behind it has to belong to that input. A unit
    // named by the caller goes first: cellUnit stays undefined then.
    const shownUnit = showsHoursOnly(lacquer) ? hoursLabel() : manufacturerUnits(lacquer).name
    return {
      control: pair.control,
      labelUnit: pair.unit,
      cellUnit: isInTable && !isSet(unit) ? shownUnit : undefined,
      inputId: pair.inputId,
    }
  },
  read: getExtendedTimeInput,
  unreadable: extendedTimeProblem,
  changesOn: 'edit',
})

/**
 * The parameters are the value that stands for no choice, unless the descriptor has its own, and
 * the conversion of the chosen text into the stored type.
 */
const dropdown = (defaultNull: string | number, parse: (text: string) => FieldValue): TypeOfField => ({
  draw({ id, value, mandatory, disabled, cssClass, descriptor, context }) {
    const entries = descriptor.getEntries ? descriptor.getEntries(context) : descriptor.entries
    if (!entries) return null
    // The select adds its empty entry to the list, which the catalogue keeps for other positions.
    const list = [...entries]
    // Must be worked out as in read below. If the two differed, choosing the empty entry would
    // store its value instead of null.
    const nullValue = descriptor.nullValue ?? defaultNull
    const { suppressDefault } = descriptor
    return {
      control: createDropdown(id, {
        cssClass,
        value,
        entries: list,
        mandatory,
        disabled,
        defaultValue: nullValue,
        suppressDefault,
      }),
      labelUnit: null,
    }
  },
  // The select gives text, so the comparison has to match "-1" with the number -1. An absent
  // select reads as null too.
  read(id, descriptor) {
    const chosen = inputElement(id)?.value
    return chosen === undefined || sameValue(chosen, descriptor.nullValue ?? defaultNull) ? null : parse(chosen)
  },
  // Reached when parsing gives not-a-number, which takes an entry whose value doesn't begin with a
  // number.
  unreadable: () => 'Internal error!',
  changesOn: 'choice',
})

/**
 * The Record type makes the compiler demand an entry for each FieldType, so a new type can't be
 * left without its drawing and reading.
 */
export const fieldTypes: Record<FieldType, TypeOfField> = {
  hint: message('zidAdInputHint', 'zidAdTableInputHint'),
  warning: message('zidAdInputWarning', 'zidAdTableInputWarning'),
  checkbox: checkbox((checked) => checked),
  intCheckbox: checkbox(Number),
  text: {
    draw: ({ descriptor: { maxLen }, ...control }) => ({ control: textInput({ ...control, maxLength: maxLen }) }),
    // Empty text becomes null, so that findError can take it for a missing value in a mandatory
    // field.
    read: (id) => textOf(id) || null,
    changesOn: 'edit',
  },
  integer: {
    draw: whole,
    read: getIntegerInput,
    unreadable: (id) => floatProblem(id, 0),
    changesOn: 'edit',
  },
  float: {
    draw(field) {
      // Three cases: without own decimals the field is drawn as money, with 0 as a whole number,
      // otherwise with that many decimals. The test for unset must come first, since 0 is a valid
      // answer.
      const decimals = ownDecimals(field.descriptor, field.context)
      if (!isSet(decimals)) return money(field)
      return decimals === 0 ? whole(field) : decimal(field, decimals)
    },
    // Uses the same fallback to the currency's decimals as the drawing, so a shown value can be
    // read back.
    read: (id, descriptor, context) => getFloatInput(id, decimalsOf(descriptor, context)),
    unreadable: (id, descriptor, context) => floatProblem(id, decimalsOf(descriptor, context)),
    changesOn: 'edit',
  },
  currency: {
    draw: (field) => ({ ...money(field), cellUnit: field.unit ?? localizationData.currency }),
    read: getCurrencyInput,
    unreadable: (id) => floatProblem(id, localizationData.currencyDecimals),
    changesOn: 'edit',
  },
  percentage: {
    draw: (field) =>
      decimal({ ...field, cssClass: classNames('zidAdExtSelPercentage', field.cssClass) }, percentageDecimalPlaces),
    read: (id) => getFloatInput(id, percentageDecimalPlaces),
    unreadable: (id) => floatProblem(id, percentageDecimalPlaces),
    changesOn: 'edit',
  },
  workTime: time(false),
  lacquerTime: time(true),
  intDropdown: dropdown(-1, (text) => Number.parseInt(text, 10)),
  floatDropdown: dropdown(-1, Number.parseFloat),
  textDropdown: dropdown('', (text) => text),
}

export const isTimeField = ({ type }: FieldDescriptor): boolean => type === 'workTime' || type === 'lacquerTime'
export const isMessageField = ({ type }: FieldDescriptor): boolean => type === 'hint' || type === 'warning'
