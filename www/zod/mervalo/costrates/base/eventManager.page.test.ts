/*
 * Number formatting, wage conversion hints and the fields that radios and multiple selects switch
 * are exercised here in a real browser page. The tests that draw a tab pass a record and a
 * function returning its descriptors to `show`, act on the fields by typing or clicking, and
 * compare what the fields show or what is read back from them. The hint test needs no fields and
 * calls the conversion directly. Modules are forgotten after each test, so page state does not
 * carry over to the next.
 */
import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { forgetModules } from '../../../modules.ts'
import { checkbox, getTimeSystem, getWageProXxxx, ratePage, select } from '../costratesBase.ts'
import type { AdditionalData, Descriptor, FactorTab } from '../costratesBase.ts'
import { id, items, radio, readBack, show } from '../testing/madeUpTab.ts'
import { enter, field, startRates } from '../testing/ratesPage.ts'

afterEach(forgetModules)

/**
 * With 12 units to the hour, a wage of 60 per hour is 5 per unit. `inUnits` turns the direction
 * round: 100 per unit is 1200 per hour.
 */
const twelfths = { typeSpecificCdData: { workTimeUnitsPerHour: 12 } }
const inUnits = { ...twelfths, isManufacturerTimeUnitSystem: true }

// Comma and point both pass as decimal sign. Two decimals are the default, but a small value such
// as 0,004 gets four, so that it isn't shown as zero. The rule of the field, the time system and
// the vehicle flag each change the count.
test.each<[string, string, string, AdditionalData?]>([
  ['plain', '1.234,5', '1234,50'],
  ['plain', '12.5', '12,50'],
  ['plain', '-5 €', '-5,00'],
  ['plain', '0,004', '0,0040'],
  ['plain', ' ', ''],
  ['fine', '0,005', '0,0050'],
  ['fine', '1,5', '1,500'],
  ['wage', '5', '5,00', twelfths],
  ['wage', '5', '5,0000', inUnits],
  ['materialManufSt1Price', '12,34', '12,340', { isVehicleOpel: true }],
])('in the field %s, "%s" becomes "%s"', async (property, typed, shown, additionalData) => {
  // Only `fine` brings a rule for its decimals and only `wage` a time system; the other properties
  // rely on what `tab.number` does by itself.
  const describe = (tab: FactorTab) => [
    tab.number(property, {
      ...(property === 'fine' && { rules: { decimalPlaces: 3 } }),
      ...(property === 'wage' && { timeSystem: getTimeSystem() }),
    }),
  ]
  await show({ [property]: null }, describe, { additionalData })
  enter(id(property), typed)
  expect([field(id(property)).value, field(id(property)).matches('.error')]).toEqual([shown, false])
})

// `fill` leaves the cursor in the field, so no change event has reformatted the text when it is
// read.
test('a number that is still under the cursor is read as it will be shown', async () => {
  await show({ plain: null }, (tab) => [tab.number('plain')])
  await userEvent.fill(field(id('plain')), '12.5')
  expect(readBack().plain).toBe(12.5)
})

test('a text that is no number stays, marked until it is mended', async () => {
  await show({ wage: 1 }, (tab) => [tab.number('wage', { timeSystem: 'hour' })], { additionalData: twelfths })
  const shown = () => [
    field(id('wage')).value,
    field(id('wage')).matches('.error'),
    field(id('wage')).parentElement!.textContent,
  ]
  // A letter among the digits and a comma with three digits after it are both refused. The text
  // stays as typed, and the hint beside it is emptied rather than left at the earlier wage.
  for (const text of ['1o0', '1,255']) {
    enter(id('wage'), text)
    expect(shown()).toEqual([text, true, ''])
  }
  // 5 per hour over 12 units gives 0,4167, so mending the text clears the mark and brings the hint
  // back.
  enter(id('wage'), '5')
  expect(shown()).toEqual(['5,00', false, '0,4167'])
})

// The last column is empty where nothing can be converted: without the units per hour, or with a
// wage of 0. AE multiplies by ten without needing that number. The lacquer prefixes add the unit
// of the result.
test.each<[string, string, number, AdditionalData, string]>([
  ['LabourCostFactor', 'STD', 60, twelfths, '5,0000'],
  ['LabourCostFactor', 'AW', 100, inUnits, '1.200,00'],
  ['LabourCostFactor', 'AE', 5, { isAETimeUnitSystem: true }, '50,00'],
  ['LabourCostFactor', 'STD', 60, {}, ''],
  ['LabourCostFactor', 'STD', 0, twelfths, ''],
  ['EuroLacquerFactor', 'STD', 60, twelfths, '5,0000 (EUR/WU)'],
  ['EuroLacquerFactor', 'AW', 5, inUnits, '60,00 (EUR/hour)'],
  ['AztLacquerFactor', 'STD', 60, { ...inUnits, isAztEuroLacquerInHours: true }, '5,0000 (EUR/h)'],
])('the hint of a wage of the %s in %s: %d', (prefix, timeUnit, value, additionalData, hint) => {
  startRates({ CalculationFactor: {} }, { additionalData })
  expect(getWageProXxxx({ prefix, factor: { timeUnit, wage: { value } } }, 'wage')).toBe(hint)
})

/** Its value, and "open" or "mandatory" where it is that. */
function stateOf(property: string): string {
  // Falsy parts are dropped, so a closed field without a value gives an empty string, and a closed
  // one with a value gives just that value.
  const { value, readOnly, disabled, classList } = field(id(property))
  return [value, !readOnly && !disabled && 'open', classList.contains('mandatory') && 'mandatory']
    .filter(Boolean)
    .join(' ')
}
/**
 * The label's `for` holds prefix and property joined by an underscore; the second part is the
 * property.
 */
const marked = (): string[] =>
  [...document.querySelectorAll<HTMLLabelElement>('label:has(.required)')].map(({ htmlFor }) => htmlFor.split('_')[1]!)

/**
 * Three radios share `wageMode`, each with a field of its own. `index` and `print` stand in rows
 * of their own and hang on `perHour` alone, one with a marked label, the other without being
 * mandatory.
 */
const options = (contentSilient: boolean) => (tab: FactorTab) => {
  tab.offer('rate', items(1, 2))
  const includeChanges = [
    { id: 'index', hasMandatoryLabel: true },
    { id: 'print', noMandatory: true },
  ]
  return [
    radio('perHour', 0, { contentSilient, includeChanges, appendices: [tab.number('hourly', { inputOnly: true })] }),
    radio('lumpSum', 1, { contentSilient, appendices: [tab.number('flat', { inputOnly: true, readOnly: true })] }),
    radio('byRate', 2, { contentSilient, appendices: [select('rate', { inputOnly: true, readOnly: true })] }),
    tab.number('index'),
    checkbox('print'),
  ]
}
const chosen = { wageMode: 0, hourly: 60, flat: null, rate: null, index: 100, print: false }
const states = () => ['hourly', 'flat', 'index'].map(stateOf)

// Going back to `perHour` opens `hourly` and `index` empty: text fields that a radio has emptied
// don't get their 60 and 100 back.
test('a radio opens its own fields and those it includes, and empties the others', async () => {
  await show({ ...chosen }, options(false))
  field(id('lumpSum')).click()
  expect([states(), marked(), field(id('print')).disabled]).toEqual([['', 'open mandatory', ''], ['lumpSum'], true])
  field(id('perHour')).click()
  expect([states(), marked()]).toEqual([
    ['open mandatory', '', 'open mandatory'],
    ['perHour', 'index'],
  ])
  expect(field(id('print')).disabled).toBe(false)

  // Choosing the radio also opens the menu of its select, so the option can be clicked without a
  // click on the select itself.
  await userEvent.click(field(id('byRate')))
  await userEvent.click([...document.querySelectorAll('[role="option"]')].at(-1)!)
  expect(readBack()).toMatchObject({ wageMode: 2, rate: 2 })
})

test('a silent radio keeps the values, and no radio empties or opens a locked field', async () => {
  await show({ ...chosen }, options(true))
  field(id('lumpSum')).click()
  expect(states()).toEqual(['60,00', 'open mandatory', '100,00'])

  // Both fields are locked in the record, so even a radio that isn't silent passes them over: they
  // keep 60 and 100 and stay closed.
  const additionalData = { dontBlockRelatedPositions: true }
  await show({ ...chosen, blockedPositions: { hourly: 1, index: 1 } }, options(false), { additionalData })
  field(id('perHour')).click()
  expect(states()).toEqual(['60,00', '', '100,00'])
})

test('a choice of a multiple select opens its field with a default, and dropping it empties the field', async () => {
  await show({ addition: [], counter: null }, (tab): Descriptor[] => {
    tab.offer('addition', items('A', 'B'))
    const includeChanges = [{ id: 'counter', active_val: 'A', defaultValue: 1 }]
    return [{ id: 'addition', type: 'multipleSelect', includeChanges, appendices: [tab.number('counter')] }]
  })
  // The default is written straight into the field, hence "1" and not "1,00".
  enter(id('addition'), 'A')
  expect([stateOf('counter'), marked()]).toEqual(['1 open mandatory', ['counter']])
  enter(id('addition'), 'B')
  expect([stateOf('counter'), marked()]).toEqual(['', []])
  expect(ratePage().fulfillFactors().CalculationFactor).toEqual({ addition: ['B'], counter: null })
})
