/*
 * Works the input helper in a browser page: fields from a small catalogue are drawn, typed into
 * and submitted, and the position is compared with what was expected. openForm draws and
 * initializes the fields and returns the position together with the contexts that the change
 * callback received; type and submit then act on them. Catalogue, messages and settings are shared
 * state, which beforeEach sets anew. A test that needs other ones changes them before it draws its
 * fields, because drawing already reads them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { markup, setMarkup } from '../../../global/markup.ts'
import { forgetModules, load, provide } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { DropdownEntry, FieldCatalogue, FieldContext } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { inputHelper } from '../inputHelper.ts'

/**
 * Kept apart because several tests spread it into a catalogue of their own. The const assertion
 * keeps 'currency' a literal, as the descriptor type needs.
 */
const price = { type: 'currency', field: 'price', label: 'price' } as const
/**
 * Named so that a test can check that drawing a select leaves this very list at two entries.
 */
const levels: DropdownEntry[] = [
  [1, 'one'],
  [2, 'two'],
]

/**
 * The fields cover different sources of decimals: length asks the position, 1 decimal for type 1
 * and otherwise 0, while material has none and falls back to the currency. Using satisfies checks
 * the catalogue yet keeps its exact keys and field names for the lookups below.
 */
const catalogue = {
  price,
  amount: { type: 'integer', field: 'amount', label: 'amount', min: 1, max: 10 },
  discount: { type: 'percentage', field: 'discountPercentage', label: 'discount', min: 0 },
  length: { type: 'float', field: 'length', label: 'length', getDecimals: ({ pos }) => (pos.type === 1 ? 1 : 0) },
  material: { type: 'float', field: 'lacquerMaterial', label: 'material' },
  time: { type: 'workTime', field: 'time', label: 'time' },
  note: { type: 'text', field: 'note', label: 'note', maxLen: 5, getHint: () => 'a < b' },
  level: { type: 'intDropdown', field: 'workLevel', label: 'level', entries: levels },
  used: { type: 'checkbox', field: 'signUsedPart', label: 'used', info: '*a < b' },
  optional: { type: 'intCheckbox', field: 'optimization', label: 'optional' },
} satisfies FieldCatalogue

/**
 * The placeholders make the arguments of a problem visible: a maxLen of 5 gives "longer than 5",
 * so a test also notices a wrong limit.
 */
const errors: Record<string, string> = {
  MandatoryFieldMissing: 'missing',
  InvalidInt: 'whole {0}',
  InvalidFloat: 'number {0} {1} {2}',
  AmbiguousNumber: 'two ways',
  TooManyDecimals: 'decimals {0}',
  NumberValidatorNegative: 'negative',
  NumberValidatorLowerThanMin: 'below {0}',
  NumberValidatorExceedsMax: 'above {0}',
  TooLong: 'longer than {0}',
}
/**
 * Each field name is its own label text, which is why errors read like "price: missing".
 */
const messages: Record<string, string> = {
  'common.lbl.pleaseSelect': 'choose',
  'common.lbl.noValue': 'none',
  'vehicleRepair.lbl.costrates.idle': 'not counted here',
  ...Object.fromEntries(Object.keys(catalogue).map((name) => [name, name])),
  ...Object.fromEntries(Object.entries(errors).map(([key, text]) => [`zozavarudu.lbl.msgError${key}`, text])),
}

/**
 * Copied when the module loads, before a test changes the units; beforeEach writes these values
 * back.
 */
const original = { ...vehicleDependentData }

beforeEach(async () => {
  // An input that is taken away while it has the cursor still tells of its change.
  document.body.replaceChildren()
  // Comes before the calls of provide below, so that the catalogue and the helper are registered
  // after the old modules are forgotten.
  forgetModules()
  globalThis.zavInstance = { messages } as typeof zavInstance
  Object.assign(localizationData, { decimalSeparator: ',', thousandsSeparator: '.', currencyDecimals: 2 })
  Object.assign(configurationData, { readOnly: false, idleFields: [] })
  Object.assign(vehicleDependentData, original)
  useCatalogue(catalogue)
  provide('zod.util.inputHelper', inputHelper)
  await load('zod.util.formattingHelper')
})

/**
 * A test calls this before openForm to replace the catalogue that beforeEach provided.
 */
const useCatalogue = (fields: FieldCatalogue): void =>
  provide('zod.model.commonFieldData', fields as unknown as Record<never, never>)

/**
 * The cast hides that an unknown id gives null; a test then fails at the first access to the
 * element.
 */
const element = <E extends HTMLElement = HTMLInputElement>(id: string): E => document.getElementById(id) as E

interface Form {
  pos: RepairPosition
  changes: FieldContext[]
}

/** Draws the fields and makes them work, with "f_" before their names. */
function openForm(fields: string[], stored: Partial<RepairPosition> = {}, mandatory = false): Form {
  // The type is 1 unless the stored values bring another, as the test with whole-number lengths
  // does.
  const pos: RepairPosition = { type: 1, ...stored }
  const changes: FieldContext[] = []
  // All rows are in the document before the first field is initialized, since a field's checks may
  // read the input of another.
  const rows = fields.map((name) => inputHelper.createFieldHtml(name, 'f_', pos, { mandatory }))
  setMarkup(document.body, markup`${rows}`)
  for (const name of fields) {
    // A copy is recorded, so later changes to the context object don't alter what the test
    // compares.
    inputHelper.initField(name, 'f_', pos, { mandatory, changeCallback: (context) => changes.push({ ...context }) })
  }
  return { pos, changes }
}

/**
 * Setting a value by script raises no event, so the input event is sent by hand. The text arrives
 * in one step, without key events.
 */
function type(id: string, text: string): void {
  element(id).value = text
  element(id).dispatchEvent(new Event('input', { bubbles: true }))
}

const submit = (name: string, pos: RepairPosition): string | null => inputHelper.submitField(name, 'f_', pos)

test.each([
  // field, typed text, what the position holds then, or the error
  ['price', '1.234,5', 1234.5, null],
  ['price', '1,234', undefined, 'price: decimals 2'],
  ['price', '-', undefined, 'price: number . , 2'],
  ['price', '', null, null],
  ['amount', '10', 10, null],
  ['amount', '11', undefined, 'amount: above 10'],
  ['amount', '0', undefined, 'amount: below 1'],
  ['discount', '-0,5', undefined, 'discount: negative'],
  ['length', '2,5', 2.5, null],
  ['length', '2,55', undefined, 'length: decimals 1'],
  ['note', ' four ', 'four', null],
  ['note', 'abcdef', undefined, 'note: longer than 5'],
])('%s takes "%s" as %s', (name, text, stored, error) => {
  const { pos } = openForm([name])
  type(`f_${name}`, text)
  // Checked before submitting: the mark has to appear while typing.
  expect(element(`f_${name}`).classList.contains('zidAdInputInvalid')).toBe(error !== null)
  expect(submit(name, pos)).toBe(error)
  // The cast only satisfies the compiler; at run time the field of the current name is looked up.
  // On an error submitField returns before it assigns, so the position has no such value.
  expect(pos[catalogue[name as 'price'].field]).toBe(stored)
})

test('a number field without decimals of its own has those of the currency', () => {
  // Set before the form opens, since the three decimals must already show in the drawn "1,500".
  localizationData.currencyDecimals = 3
  const { pos } = openForm(['material'], { lacquerMaterial: 1.5 })
  expect(element('f_material').value).toBe('1,500')
  type('f_material', '2,125')
  expect(submit('material', pos)).toBeNull()
  expect(pos.lacquerMaterial).toBe(2.125)
  type('f_material', '2,1255')
  expect(submit('material', pos)).toBe('material: decimals 3')
})

test('decimals in a number field without decimals are refused, not run together', () => {
  const { pos } = openForm(['length'], { type: 2, length: 1200 })
  expect(element('f_length').value).toBe('1200')
  // The point is the thousands separator, so simply dropping it would turn the text into 15.
  type('f_length', '1.5')
  expect(submit('length', pos)).toBe('length: whole .')
  expect(pos.length).toBe(1200)
})

test('text that is no number in a whole-number field is refused, not read as empty', async () => {
  const { pos } = openForm(['amount'], { amount: 3 })
  await userEvent.fill(element('f_amount'), '')
  // A lone minus sign has to read as not-a-number. Read as null it would pass as an empty,
  // optional field and wipe the stored 3.
  await userEvent.type(element('f_amount'), '-')
  expect(submit('amount', pos)).toBe('amount: whole .')
  expect(pos.amount).toBe(3)
})

test('a missing value is an error only when the form is stored, and all errors are collected', () => {
  const { pos, changes } = openForm(['price', 'amount', 'level'], {}, true)
  // Typing something first makes the emptying that follows a real change of the input.
  type('f_price', 'x')
  type('f_price', '')
  // validateField lets null pass; the error for a missing value is added by findError, which runs
  // on submitting.
  expect(changes.at(-1)).toMatchObject({ value: null, error: null, mandatory: true })
  type('f_amount', '11')
  // Must come before the submits, because errors join a batch only while it is open. Ending it
  // returns the texts and sets the list back to null.
  inputHelper.startBatchValidation()
  for (const name of ['price', 'amount', 'level']) submit(name, pos)
  expect(inputHelper.errors).toHaveLength(3)
  expect(inputHelper.endBatchValidation()).toEqual(['price: missing', 'amount: above 10', 'level: missing'])
  expect(inputHelper.errors).toBeNull()
  // All three submits failed, so none of them wrote to the position.
  expect(pos).toEqual({ type: 1 })
})

test('a form shows and stores what the position holds', () => {
  const stored = { price: 1234.5, time: 1.5, workLevel: 2, signUsedPart: true, optimization: 1, note: 'a "b"' }
  const { pos } = openForm(['price', 'time', 'level', 'used', 'optional', 'note'], stored)
  expect(element('f_price').value).toBe('1.234,50')
  expect(element('f_note').value).toBe('a "b"')
  expect(element('f_usedinfo').textContent).toBe('a < b')
  expect(element('f_notehintRow').textContent).toContain('a < b')
  element('f_used').click()
  // Submitting into a fresh position proves that the values come from the inputs and aren't left
  // over from the one that was drawn.
  const copy: RepairPosition = { type: 1 }
  for (const name of ['price', 'time', 'level', 'used', 'optional', 'note']) submit(name, copy)
  expect(copy).toEqual({ ...pos, signUsedPart: false })
})

test('beside a field that changes no amount stands that it does not count, for the work that is meant', () => {
  // The level is idle for all work, the amount only for codes L and M and only without a process
  // number.
  configurationData.idleFields = [{ field: 'level' }, { field: 'amount', repairCodes: 'LM', isWithoutPart: true }]
  // The first position meets both conditions for the amount, the second has a process number, and
  // the third has a code outside "LM". The level is marked in all three, the price in none.
  const marked = [{ repairCode: 'L' }, { repairCode: 'L', processNumber: 5010 }, { repairCode: 'E' }].map(
    (position) => {
      openForm(['level', 'amount', 'price'], position)
      return ['level', 'amount', 'price'].filter((name) => document.getElementById(`f_${name}hintRow`))
    },
  )
  expect(marked).toEqual([['level', 'amount'], ['level'], ['level']])
})

test('a screen reader hears whether a box is ticked', async () => {
  openForm(['optional'], { optimization: 1 })
  // Found by role and name, as assistive technology would, so the test also fails if the box loses
  // its label.
  const box = page.getByRole('checkbox', { name: 'optional' })
  await expect.element(box).toBeChecked()
  element('f_optional').click()
  await expect.element(box).not.toBeChecked()
})

test('the entry for no value stays out of the shared list, and reads as null', () => {
  const { pos } = openForm(['level'], { workLevel: 2 })
  const select = element<HTMLSelectElement>('f_level')
  expect([...select.options].map(({ text }) => text)).toEqual(['none', 'one', 'two'])
  // The select has three options, yet the list keeps two, because the dropdown adds its empty
  // entry to a copy.
  expect(levels).toHaveLength(2)
  // -1 is what an intDropdown takes for no choice by default. No event is needed, since submitting
  // reads the select itself.
  select.value = '-1'
  submit('level', pos)
  expect(pos.workLevel).toBeNull()
})

test('a field follows the one it depends on, and two such fields do not call each other for ever', () => {
  const hides = vi.fn()
  // Price and discount name each other as dependencies, which would run in a circle if each change
  // were passed on without end.
  useCatalogue({
    price: { ...price, changeDependencies: ['discount', 'warning'], onChange: hides },
    discount: {
      type: 'percentage',
      field: 'discountPercentage',
      label: 'discount',
      checkHidden: ({ getFieldValue }) => getFieldValue('price') === null,
      // An empty price counts as 0 here, so the discount is optional until the price exceeds 100.
      checkMandatory: ({ getFieldValue }) => Number(getFieldValue('price')) > 100,
      changeDependencies: ['price'],
    },
    warning: { type: 'warning', getValue: ({ getFieldValue }) => `<${getFieldValue('price') as number}>` },
  })
  const { pos, changes } = openForm(['price', 'discount', 'warning'], { discountPercentage: 5 })
  const isShown = () => element('f_discountRow').checkVisibility()
  expect(isShown()).toBe(false)

  type('f_price', '200')
  expect(isShown()).toBe(true)
  expect(element('f_discount').readOnly).toBe(false)
  expect(inputHelper.isMandatory('f_discount')).toBe(true)
  expect(element('f_warning').textContent).toBe('<200>')
  // One change each: the discount follows the price but doesn't report back to it, and the warning
  // gets its new text without a change of its own.
  expect(changes.map(({ fieldName }) => fieldName)).toEqual(['price', 'discount'])

  type('f_discount', '7')
  // The count stays at two despite the circle between the two fields.
  expect(hides).toHaveBeenCalledTimes(2)

  type('f_price', '')
  submit('discount', pos)
  expect(isShown()).toBe(false)
  // The input was last given 7 and the position began with 5, but a field that has become hidden
  // stores null.
  expect(pos.discountPercentage).toBeNull()
})

test('a field that does not apply is not drawn, and only its own submit runs', () => {
  const store = vi.fn()
  // Each field stops at another point of submitField: price has no submit and doesn't apply, own
  // still runs its submit with null, refused is drawn but fails checkSubmit, and unknown has no
  // descriptor.
  useCatalogue({
    price: { ...price, checkRender: () => false },
    own: { type: 'text', checkRender: () => false, submit: ({ value }) => store(value) },
    refused: { type: 'text', field: 'note', checkSubmit: () => false },
  })
  const { pos } = openForm(['price', 'own', 'refused', 'unknown'], { price: 5, note: 'x' })
  // The one input belongs to refused, whose checkSubmit matters only when storing.
  expect(document.querySelectorAll('input')).toHaveLength(1)
  type('f_refused', 'changed')
  for (const name of ['price', 'own', 'refused', 'unknown']) expect(submit(name, pos)).toBeNull()
  expect(pos).toEqual({ type: 1, price: 5, note: 'x' })
  expect(store).toHaveBeenCalledExactlyOnceWith(null)
})

test('a read-only calculation can be looked at, and keeps its values', () => {
  configurationData.readOnly = true
  const { pos } = openForm(['price', 'level'], { price: 5, workLevel: 1 })
  expect(element('f_price').readOnly).toBe(true)
  // HTML has no read-only state for a select, so it is disabled instead, while the text input
  // stays readable as read-only.
  expect(element('f_level').disabled).toBe(true)
  submit('price', pos)
  submit('level', pos)
  expect(pos).toEqual({ type: 1, price: 5, workLevel: 1 })
})

test('changing a repair code is stored at once, and the dialog settles the others', () => {
  const updateRcSelections = vi.fn()
  // The entry with the asterisk names no field of the catalogue; it makes the change go to the
  // position and the dialog at once.
  useCatalogue({ price: { ...price, changeDependencies: ['*updateRC'] } })
  const pos: RepairPosition = { type: 1, processNumber: 4711, repairCode: 'E' }
  setMarkup(document.body, inputHelper.createFieldHtml('price', '', pos))
  inputHelper.initField('price', '', pos, { dialog: { updateRcSelections } })
  type('price', '12')
  // No submit was called; the typed price is already in the position when the dialog is told.
  expect(pos.price).toBe(12)
  expect(updateRcSelections).toHaveBeenCalledExactlyOnceWith(4711, 'E')
})

test('a table cell shows one input of a time, with its unit, and no label', () => {
  Object.assign(vehicleDependentData, { timeUnits: 'AW', timeUnitsPerHour: 12, timeUnitsDecimals: 0 })
  const pos: RepairPosition = { type: 1, time: 0.5 }
  const cell = inputHelper.createFieldHtml('time', '', pos, { isInTable: true, appendUnits: true })
  setMarkup(document.body, cell)
  inputHelper.initField('time', '', pos, { isInTable: true })
  // The hours input is still in the document, only not visible.
  expect(element('timeHours').checkVisibility()).toBe(false)
  // innerText leaves out what isn't rendered, so a visible label or a second unit would show up
  // here.
  expect(document.body.innerText.trim()).toBe('AW')
  // At 12 units per hour, 18 units are 1.5 hours, which is what the position stores.
  type('timeUnits', '18')
  inputHelper.submitField('time', '', pos)
  expect(pos.time).toBe(1.5)
})

test('the cursor goes to the first mandatory field, else to the first that can be changed', () => {
  openForm(['price', 'amount', 'level'])
  // With the price disabled and nothing mandatory, the amount is the first field that can be
  // changed.
  inputHelper.setDisabled('f_price', true)
  inputHelper.setFocusToFirstInputRow(document.body)
  expect(document.activeElement?.id).toBe('f_amount')
  // The level is the last row, but a mandatory field goes before the earlier optional ones.
  inputHelper.setMandatory('f_level', true)
  inputHelper.setFocusToFirstInputRow(document.body)
  expect(document.activeElement?.id).toBe('f_level')
})

test('a deletion that no event tells of is read a moment later', async () => {
  const { changes } = openForm(['note'], { note: 'ab' })
  // Changes the text without an input event; the key press below is the only sign of it.
  element('f_note').value = 'a'
  element('f_note').dispatchEvent(new KeyboardEvent('keydown', { key: 'Backspace' }))
  // A keydown comes before the browser changes the text, so reading at once would be too early.
  expect(changes).toHaveLength(0)
  await vi.waitFor(() => expect(changes.at(-1)?.value).toBe('a'))
})
