/** Whatever a user types or pastes means the same number in every field of the app, the part selection and the web pages. */
import { beforeAll, describe, expect, test } from 'vitest'
import { readNumber } from '../app/fields/numbers.ts'
import { stringToNumber } from '../zod/calcResult/dialog/depreciationCalculationWidget/notation.ts'
import { inputHelper as resultFields } from '../zod/calcResult/util/inputHelper.ts'
import { setMarkup, markup } from '../zod/global/markup.ts'
import { ZavClass, startPage } from '../zod/global/zavClass.ts'
import { readAmount } from '../zod/mervalo/calculationResult/older/typing.ts'
import { numberIn } from '../zod/mervalo/costrates/base/events/textChange.ts'
import { load } from '../zod/modules.ts'
import { localizationData } from '../zod/zaziduvarureriv/model/localizationData.ts'
import { formattingHelper } from '../zod/zaziduvarureriv/util/formattingHelper.ts'
import { inputHelper } from '../zod/zaziduvarureriv/util/inputHelper.ts'
import { typedNumbers } from './testing/typedNumbers.ts'
import { numberOrNaN } from './typedNumber.ts'

/**
 * The names serve as columns of `typedNumbers` too. A sign can change its meaning between
 * notations: `readTypedNumber` takes "1,234" as 1234 in the English one, but as ambiguous in the
 * Swiss one, where the comma is neither sign.
 */
const countries = {
  german: { decimalSeparator: ',', thousandsSeparator: '.' },
  english: { decimalSeparator: '.', thousandsSeparator: ',' },
  swiss: { decimalSeparator: '.', thousandsSeparator: '’' },
}
type Country = keyof typeof countries

const field = () => document.querySelector('input')!

/**
 * Setting `value` from code fires no input or change event. The field is returned so that a call
 * can stand as an argument.
 */
function type(text: string): HTMLInputElement {
  field().value = text
  return field()
}

function paste(text: string): void {
  field().focus()
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', text)
  // `dispatchEvent` gives false only if a listener has called `preventDefault`, which has no
  // effect without `cancelable`. Such a listener has to fill the field itself; the raw text must
  // not overwrite its work.
  const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
  // The browser itself only pastes for a user.
  if (field().dispatchEvent(event)) type(text)
}

/** These have no word for an empty text. */
const unlessEmpty = (text: string, read: () => number | string): number | null =>
  text.trim() === '' ? null : Number(read())

/** Null for an empty text, not-a-number for a refused one. */
const readers: Record<string, (text: string, country: Country) => number | null> = {
  'a field of the app'(text, country) {
    const { decimalSeparator, thousandsSeparator: groupSeparator } = countries[country]
    return numberOrNaN(readNumber(text, { locale: 'de', decimalSeparator, groupSeparator, fraction: 2 }))
  },
  'an amount of the part selection'(text) {
    setMarkup(document.body, inputHelper.createCurrencyInput('a', '*Price'))
    type(text)
    return inputHelper.getCurrencyInput('a')
  },
  'an amount pasted into the part selection'(text) {
    setMarkup(document.body, inputHelper.createCurrencyInput('a', '*Price'))
    paste(text)
    return inputHelper.getCurrencyInput('a')
  },
  'a working time'(text) {
    setMarkup(document.body, inputHelper.createExtendedTimeInput('a', '*Time'))
    type(text)
    return inputHelper.getExtendedTimeInput('a')
  },
  'an amount of the result'(text) {
    setMarkup(document.body, resultFields.createCurrencyInput('a', '*Price'))
    type(text)
    return resultFields.getCurrencyInput('a')
  },
  'text of the part selection': (text) => formattingHelper.parseFloat(text, 2),
  'text of the result': (text) => resultFields.parseFloat(text, 2),
  'a rate'(text) {
    setMarkup(document.body, markup`<input id="LabourCostFactor_wage">`)
    return numberOrNaN(numberIn(type(text)))
  },
  'a checked field of a form'(text) {
    setMarkup(document.body, markup`<input>`)
    // As an argument, `type` runs before `validateNumber`, so the text already stands in the field
    // during the check.
    const isValid = zavInstance.validateNumber(text, type(text), { min: -1e9, max: 1e9 })
    // The server is sent what stands in the field then.
    return isValid ? unlessEmpty(field().value, () => zavInstance.parseNumber(field().value)) : Number.NaN
  },
  'a text of a page'(text) {
    // A result of another type becomes not-a-number here, since `Number` would turn null or an
    // empty text into 0 and hide a refusal.
    const read = zavInstance.strToNumber(text, { decimalPlaces: 2 })
    return unlessEmpty(text, () => (typeof read === 'number' ? read : Number.NaN))
  },
  'an amount of the older result': (text) => unlessEmpty(text, () => readAmount(text)),
  'a depreciation': (text) => unlessEmpty(text, () => stringToNumber(text)),
}

beforeAll(() => load('zod.util.formattingHelper'))

describe.each(Object.keys(countries) as Country[])('in %s notation', (country) => {
  test.each(Object.entries(readers))('%s', (_, read) => {
    // The signs go to three places: the page, `localizationData` and `resultFields`. The last two
    // are shared by all cases and keep their values, so each case sets them anew. `startPage`
    // comes before the first use of `zavInstance`.
    startPage(ZavClass, { ...countries[country], messages: {} })
    Object.assign(zavInstance, { vMap: {} })
    Object.assign(localizationData, countries[country])
    Object.assign(resultFields, countries[country])
    // A row without a value of its own for the country takes the German one. Fault words become
    // not-a-number, since a reader tells only that a text was refused, not why.
    const meant = typedNumbers.map((row) => [row.text, numberOrNaN(row[country] ?? row.german)])
    // With the text in each pair, one failure names every text that was read wrongly. `toEqual`
    // takes not-a-number as equal to itself.
    expect(typedNumbers.map(({ text }) => [text, read(text, country)])).toEqual(meant)
  })
})
