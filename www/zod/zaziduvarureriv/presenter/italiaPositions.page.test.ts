/*
 * Drives the Italian positions table through its panel the way a user does and checks what is
 * shown and what would be saved. Before each test a page is opened and five positions are laid
 * down, which the sample rows refer to by process number, name or part number. A test then
 * delivers rows, types into inputs whose ids end in the row's index, and saves or removes. The
 * outcome is read from the inputs and from the controller's save data, which lists added, modified
 * and removed positions apart from the added, modified and removed overwrites. Numbers are typed
 * and shown with a decimal comma, but saved as plain numbers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ResultRow } from '../../calcResult/model/records.ts'
import { message } from '../../global/zavInstance.ts'
import { positionsController } from '../controller/positionsController.ts'
import { changePosition } from '../controller/positionsController/store.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { deliver, field, openItalianPage, type } from '../testing/italianResult.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { calcResultPositions as panel } from './calcResultPositions.ts'
import { fields } from './italiaPositions/columns.ts'

const row = (members: ResultRow): ResultRow => ({ aggregateComponentType: 'E', amount: '1', ...members })
/**
 * Price and corrected price agree and no discount is set, so whatever differs after typing comes
 * from the test itself.
 */
const priced = { partPrice: '100,00', partPriceCorrected: '100,00', discountType: '' }
/**
 * Process number 10 ties this row to the first position laid down below. Its edits are saved as an
 * overwrite record, not in that position.
 */
const door = row({
  processNo: '10',
  partNoItalia: '77',
  description: 'Door',
  repairCodes: 'E',
  timeLA: '2,00',
  ...priced,
})
/**
 * Belongs to position 2, and its part is among the selectable parts. Without an Italian part
 * number its edits go into the position itself.
 */
const handle = row({ processNo: '20', description: 'Handle', repairCodes: 'E', timeLA: '0,50', ...priced })
/**
 * No process number: the row stands for positions 3 and 4, which share the name Clip. The first
 * holds the price for code E, the second the 0.3 hours for code L.
 */
const clip = row({ description: 'Clip', repairCodes: 'EL', timeVE: '0,30', ...priced })
/**
 * Neither a price nor a position of its own. Its code lacks E, so a corrected price typed here
 * counts as the price itself as long as no discount type is set.
 */
const rail = row({ processNo: '30', processNoParent: '10', description: 'Rail', repairCodes: 'A', timeSR: '0,40' })
/**
 * Matched to position 5 by the part number 99999, as both lack a real process number.
 */
const bench = row({ aggregateComponentType: 'C', partNoItalia: '99999', description: 'Bench', ...priced })

const show = (...listData: ResultRow[]): void => deliver({ ItaliaPositions: { listData } })
/**
 * Asks for the save data anew at each call, so a test can compare the state before and after a
 * step.
 */
const sent = () => positionsController.getSaveData()
/**
 * The order is price, percentage, type, corrected price, and it is that of the first row. Every
 * expected list of four below follows it.
 */
const prices = (): string[] =>
  ['partPrice', 'discountPercentage', 'discountType', 'partPriceCorrected'].map(
    (name) => field(`input_${name}_0`).value,
  )
/**
 * Clicks the real checkbox, so the table's own event handling does the selecting. A row without a
 * box would make this throw.
 */
const tick = (...rows: number[]): void =>
  rows.forEach((index) => panel.table.body!.rows[index]!.querySelector<HTMLElement>('.zidAdItaliaSelect')!.click())

let coordinator: ReturnType<typeof openItalianPage>
beforeEach(() => {
  coordinator = openItalianPage()
  selectablePartsData.addParts([{ dvnLeft: 20, rcsLeft: ['E', 'L'], desc: 'Handle', descId: 5, partNo: 'H1' }], [])
  // The order matters as well as the numbers: tests reach into allPositions by index, where index
  // 0 is lnr 1 and index 4 is lnr 5.
  positionsData.initializeData({
    allPositions: [
      { lnr: 1, type: 1, processNumber: 10, repairCode: 'E' },
      { lnr: 2, type: 1, processNumber: 20, repairCode: 'E', italiaWorkLevel: '02avg' },
      { lnr: 3, type: 2, processNumber: 0, processName: 'Clip', repairCode: 'E', price: 100 },
      { lnr: 4, type: 2, processNumber: 0, processName: 'Clip', repairCode: 'L', time: 0.3 },
      { lnr: 5, type: 10, processNumber: 0, partNumber: '99999', repairCode: 'N', price: 100 },
    ],
  })
  // Both dialogs are replaced so that a refused save opens nothing, while the calls can still be
  // counted and their messages compared.
  vi.spyOn(dialogHelper, 'showValidationErrors').mockReturnValue()
  vi.spyOn(dialogHelper, 'showMessage').mockReturnValue()
})
afterEach(() => void vi.restoreAllMocks())

/**
 * Names stand in the order of the columns, because the expected text is compared with the filtered
 * field list joined by blanks.
 */
const discounts = 'partPrice discountAsterisk discountType discountPercentage partPriceCorrected'
const times = 'timeSR timeLA timeVE timeME'

test.each<[string, ResultRow, string]>([
  ['an Italian part', door, `partNo description timeSR timeLA timeVE ${discounts}`],
  ['a part that is not included', handle, `partNo description ${times} ${discounts}`],
  ['one that is not painted', rail, `partNo description timeSR timeLA timeME ${discounts}`],
  ['a typed line', clip, fields.join(' ')],
  ['an alternative part', { ...handle, optimizedPart: 'common.lbl.yes' }, times],
  ['a component', { ...door, aggregateComponentType: 'B', partNoItalia: ' NI' }, `partNo ${discounts}`],
  ['an assembly', { ...door, aggregateComponentType: 'A' }, `description ${times}`],
  ['the bench', bench, `${times} partPrice discountPercentage partPriceCorrected`],
  ['another correction', { ...bench, partNoItalia: 'WASTE' }, ''],
])('the fields of %s', (_, own, expected) => {
  // A field that may not be edited is still rendered, as a hidden input beside its text. Filtering
  // by type therefore leaves just the editable ones.
  show(own)
  expect(fields.filter((name) => field(`input_${name}_0`).type !== 'hidden').join(' ')).toBe(expected)
})

test('a read-only calculation has no fields, and texts and colours from outside stay what they are', () => {
  configurationData.readOnly = true
  // The text colour is plain hex digits and is taken over. The background holds more than digits,
  // so it must yield no style rule at all.
  show({ ...clip, description: '<i>a</i>\nb', description_tc: 'f00', description_bc: 'fff;display:none' })
  // An i element here would mean that the description was inserted as markup and not as text.
  expect(panel.element.querySelector('input:not([type=hidden]), select, i')).toBeNull()
  // The text stands in the element after the hidden input. The line break has become a blank, and
  // the colour is the whole of the style.
  expect(field('input_description_0').nextElementSibling!.outerHTML).toContain('"color:#f00">&lt;i&gt;a&lt;/i&gt; b<')
})

// Each case gives the texts typed, the four prices then shown and part of the saved record. A
// percentage without a type gets S, so 10 on 100,00 leaves 90,00, while M adds and gives 110,00.
// From 3000 to 2000 the field shows 33,33, but 33.33333333 is saved, since 33.33 percent off 3000
// would leave 2000.10. In the last case the price was emptied first, so the 90 becomes the price
// and no discount.
test.each<[Record<string, string>, string[], Record<string, unknown>]>([
  [{ discountPercentage: '10' }, ['100,00', '10', 'S', '90,00'], { discount: 10, discountType: 'S', partPrice: null }],
  [{ discountType: 'M', discountPercentage: '10' }, ['100,00', '10', 'M', '110,00'], { discount: 10 }],
  [{ discountPercentage: '10', discountType: '' }, ['100,00', '', '', ''], { discount: 0 }],
  [{ discountPercentage: '10', partPrice: '0' }, ['0', '', '', ''], { discount: 0, partPrice: 0 }],
  [{ partPriceCorrected: '80' }, ['100,00', '20,00', '', '80'], { discount: 20 }],
  [{ partPrice: '3.000', partPriceCorrected: '2.000' }, ['3.000', '33,33', '', '2.000'], { discount: 33.33333333 }],
  [{ discountType: 'M', partPriceCorrected: '110' }, ['100,00', '10,00', 'M', '110'], { discount: 10 }],
  [{ discountType: 'M', discountPercentage: '150' }, ['100,00', '150', 'M', '250,00'], { discount: 150 }],
  [{ partPrice: '', discountPercentage: '0', partPriceCorrected: '90' }, ['90,00', '', '', '90'], { partPrice: 90 }],
])('typing %j: the prices follow, and what is saved gives the price shown', (typed, shown, record) => {
  show(door)
  // The fields are typed in the order in which the case lists them, and that order counts:
  // clearing the type after the percentage also empties the percentage.
  for (const [name, text] of Object.entries(typed)) type(`input_${name}_0`, text)
  expect(prices()).toEqual(shown)
  expect(panel.saveModifications()).toBe(true)
  // The delivered price was not changed in the first case, so its record holds null for it and
  // carries the discount alone.
  expect(sent()).toMatchObject({ modified: [], italiaOverwritesAdded: [{ processNumber: 10, ...record }] })
})

test('a corrected price typed into a row without a price is its price, digit by digit, and takes it along when it is emptied', () => {
  show(rail)
  // After the first digit the price is already 4. Were that taken for a given price, 45 would be
  // reckoned as a change against it, so the row stays marked as having no price of its own.
  for (const text of ['4', '45', '450']) type('input_partPriceCorrected_0', text)
  expect(prices()).toEqual(['450,00', '', '', '450'])
  // The same row delivered again gets the waiting texts back, and with them the knowledge that the
  // price came from the corrected field. Emptying that field can thus still clear both.
  show(rail)
  expect(prices()).toEqual(['450,00', '', '', '450'])
  type('input_partPriceCorrected_0', '')
  expect([prices(), panel.isUndoPossible()]).toEqual([['', '', '', ''], false])

  // A price typed into its own field ends that state. The percentage brings the type S, and with a
  // type set 400 is read as a discount: 100 off 500 is 20 percent.
  type('input_partPriceCorrected_0', '500')
  type('input_discountPercentage_0', '10')
  type('input_partPriceCorrected_0', '400')
  expect(prices()).toEqual(['500,00', '20,00', 'S', '400'])
})

test('the price that was typed for a repaired part is corrected and taken back by the field in which it was typed', () => {
  // This record stands for a price saved earlier, so the 450,00 in the row is the user's own and
  // not the catalogue's.
  positionsData.italiaOverwrites = [{ lnr: 9, processNumber: 30, partPrice: 450, internalState: 0 }]
  show({ ...rail, partPrice: '450,00', partPriceCorrected: '450,00' })
  type('input_partPriceCorrected_0', '60')
  expect(prices()).toEqual(['60,00', '', '', '60'])
  type('input_partPriceCorrected_0', '')
  expect(prices()).toEqual(['', '', '', ''])
  panel.saveModifications()
  // The record stays under its number with an empty price; it is modified, not removed.
  expect(sent().italiaOverwritesModified).toMatchObject([{ lnr: 9, partPrice: null }])

  // With a discount type the row has a real price to reckon from. Emptying the corrected field
  // leaves the 80,00 in place, and 40 then means 50 percent.
  show({ ...rail, partPrice: '80,00', discountPercentage: '10,00', discountType: 'S', partPriceCorrected: '72,00' })
  for (const text of ['', '4', '40']) type('input_partPriceCorrected_0', text)
  expect(prices()).toEqual(['80,00', '50,00', 'S', '40'])
})

test('who deletes a price to type another keeps its discount', () => {
  show({ ...door, discountPercentage: '10', discountType: 'D', discountAsterisk: '*', partPriceCorrected: '90,00' })
  // Emptying the price clears the discount fields but remembers their texts. The first digit after
  // that puts them back, so 200 less 10 percent gives 180,00.
  for (const text of ['10', '', '2', '20', '200']) type('input_partPrice_0', text)
  expect([prices(), field('input_discountAsterisk_0').checked]).toEqual([['200', '10', 'D', '180,00'], true])
  type('input_partPrice_0', '')
  expect(prices()).toEqual(['', '', '', ''])
  // Typing into a discount field drops the remembered texts, which is why the next price comes
  // without a discount.
  type('input_discountPercentage_0', '')
  type('input_partPrice_0', '100')
  expect(prices()).toEqual(['100', '', '', '100,00'])
})

test('a part whose price is emptied costs what the catalogue says, wherever the price was typed', () => {
  // The door has a price in two places, its position and an overwrite record, and the handle in
  // its position alone. Emptying the field has to clear them all.
  changePosition(positionsData.allPositions[0]!, { price: 80 })
  changePosition(positionsData.allPositions[1]!, { price: 90 })
  positionsData.italiaOverwrites = [{ lnr: 9, processNumber: 10, partPrice: 100, internalState: 0 }]
  show(door, handle)
  for (const index of [0, 1]) type(`input_partPrice_${index}`, '')
  panel.saveModifications()
  expect(positionsData.allPositions.map(({ price }) => price ?? null).slice(0, 2)).toEqual([null, null])
  expect(sent().italiaOverwritesModified).toMatchObject([{ lnr: 9, partPrice: null }])
})

test('a wrong field holds back prices and saving until it is mended; the delivered value is no change', () => {
  show(door)
  type('input_timeLA_0', '1,234')
  // The price is valid, but the wrong time in the same row keeps the corrected price at 100,00.
  // The price field is remembered as the one to follow.
  type('input_partPrice_0', '200')
  expect([prices().at(-1), panel.hasInputErrors(), panel.saveModifications()]).toEqual(['100,00', true, false])
  expect(dialogHelper.showMessage).toHaveBeenCalledOnce()
  // Mending the time lets the waiting price through. The text 2 equals the delivered 2,00 as a
  // number, so it is no change either.
  type('input_timeLA_0', '2')
  expect(prices().at(-1)).toBe('200,00')
  type('input_partPrice_0', '100')
  expect([panel.isUndoPossible(), panel.saveModifications()]).toEqual([false, true])
  // Saving without any change succeeds, but the coordinator must not be told of modified
  // positions.
  expect(coordinator.positionsModified).not.toHaveBeenCalled()
})

// The first pair is typed and must be refused, the second mends it. In the last case they differ
// in field: 150 percent is fine for M, which adds, but S would leave 100 at -50, and the fault is
// shown at the percentage.
test.each<[string, ResultRow, [wrong: [string, string], mended: [string, string]]]>([
  [
    'a price',
    door,
    [
      ['partPrice', '-50'],
      ['partPrice', '50'],
    ],
  ],
  [
    'a price after its discount',
    door,
    [
      ['partPriceCorrected', '-1'],
      ['partPriceCorrected', '1'],
    ],
  ],
  [
    'work',
    door,
    [
      ['timeLA', '-3'],
      ['timeLA', '3'],
    ],
  ],
  [
    'a number of pieces',
    clip,
    [
      ['amount', '-2'],
      ['amount', '2'],
    ],
  ],
  [
    'what a discount leaves',
    door,
    [
      ['discountPercentage', '150'],
      ['discountPercentage', '15'],
    ],
  ],
  [
    'what another kind of discount leaves',
    { ...door, discountPercentage: '150', discountType: 'M' },
    [
      ['discountType', 'S'],
      ['discountPercentage', '15'],
    ],
  ],
])('%s is not less than nothing', (_, own, [[wrong, text], [mended, right]]) => {
  show(own)
  type(`input_${wrong}_0`, text)
  expect([field(`input_${mended}_0`).ariaInvalid, panel.saveModifications()]).toEqual(['true', false])
  type(`input_${mended}_0`, right)
  expect(panel.saveModifications()).toBe(true)
})

test('a deduction may take time off', () => {
  // Rows of component type C may hold a negative time. The door above is refused for the same kind
  // of entry.
  show({ ...bench, partNoItalia: 'B0004' })
  type('input_timeLA_0', '-0,5')
  expect(panel.saveModifications()).toBe(true)
})

test('all faults come in one box, in the order of the rows, and nothing is written', () => {
  show(handle)
  // The second name repeats the first, since the leading mark and the case of letters do not
  // count. The third is blank and so is no name. Row 0 is the handle, hence index + 1.
  for (const [index, name] of ['Door', '# door', ' '].entries()) {
    panel.createNewItaliaPosition!()
    type(`input_description_${index + 1}`, name)
  }
  // The handle already has 0,50 in timeLA, and the two times exclude each other. The discount type
  // lacks its percentage, so this row has two faults.
  type('input_timeME_0', '2')
  type('input_discountType_0', 'D')
  expect(panel.saveModifications()).toBe(false)
  expect(dialogHelper.showValidationErrors).toHaveBeenCalledExactlyOnceWith([
    message('vehicleRepair.lbl.italia.errorLaOrMe'),
    message('solvenra.lbl.discountError'),
    message('vehicleRepair.message.doubleManualPosition'),
    message('solvenra.lbl.descriptionError'),
  ])
  // Of two equal names the later one is marked, not the first.
  expect([1, 2].map((index) => field(`input_description_${index}`).ariaInvalid)).toEqual([null, 'true'])
  expect(Object.values(sent()).flat()).toEqual([])

  // Undoing takes away the three new lines as well as the typed texts.
  panel.undoModifications()
  expect([panel.table.rows.length, field('input_timeME_0').value, panel.isUndoPossible()]).toEqual([1, '', false])
})

test('typed lines and parts that are not included are written as positions, once', () => {
  show(handle, clip)
  // Moving the time from timeLA to timeME keeps one position and changes its work type. The paint
  // time has no position yet and needs a new one with code L.
  const typed = { timeLA_0: '', timeME_0: '1,5', timeVE_0: '0,4', description_0: 'Grip', partNo_0: 'X' }
  for (const [name, text] of Object.entries(typed)) type(`input_${name}`, text)
  type('input_description_1', 'Peg')
  // Position 4 held nothing but this time, so emptying it removes the position, while position 3
  // keeps the price and gets the new name.
  type('input_timeVE_1', '')
  panel.createNewItaliaPosition!()
  // The name Clip is free again because the old line is renamed in the same save. Price and time
  // of one line become two positions, with codes E and A.
  for (const [name, text] of Object.entries({ description: 'Clip', amount: '3', partPrice: '2', timeSR: '0,1' }))
    type(`input_${name}_2`, text)
  // The second save finds nothing left to write. Were the new line written again, the list of
  // added positions would grow.
  expect([panel.saveModifications(), panel.saveModifications()]).toEqual([true, true])
  expect(sent()).toMatchObject({
    removed: [4],
    modified: [
      { lnr: 2, processName: '# Grip', italiaTime: 1.5, workType: 1, italiaWorkLevel: '02avg', partNumberOrigin: 1 },
      { lnr: 3, processName: 'Peg', price: 100 },
    ],
    added: [
      { processNumber: 20, repairCode: 'L', italiaTime: 0.4 },
      { processName: 'Clip', repairCode: 'E', amount: 3, price: 2 },
      { processName: 'Clip', repairCode: 'A', italiaTime: 0.1 },
    ],
    italiaOverwritesAdded: [],
  })
})

test('work of the catalogue that is renamed has the new name, and no longer the number of the old one', () => {
  // Gives the position a text number, as if its name had come from the catalogue.
  changePosition(positionsData.allPositions[2]!, { processNameTextNumber: 7 })
  show(clip)
  type('input_description_0', 'Peg')
  panel.saveModifications()
  expect(positionsData.allPositions[2]).toMatchObject({ processName: 'Peg', isManualName: true })
  expect(positionsData.allPositions[2]!.processNameTextNumber ?? null).toBeNull()
})

test('a row keeps its one record, which gives way to what is entered for its position later', () => {
  // The second round must change the records of the first, not add others, so two rows still end
  // with two records.
  for (const text of ['3', '4']) {
    show(door, bench)
    for (const id of ['input_timeLA_0', 'input_timeSR_0', 'input_timeLA_1']) type(id, text)
    panel.saveModifications()
  }
  // Copied before the records are cleared, then restored from the copy, so the check covers a full
  // round of saving and loading.
  const record = structuredClone(sent())
  positionsData.italiaOverwrites = []
  positionsController.restoreSavedData(record)
  expect(sent().italiaOverwritesAdded).toMatchObject([{ timeLA: 4 }, { partNoItalia: '99999', timeLA: 4 }])

  // A time entered at the door's position empties timeLA in its record but leaves timeSR. Removing
  // the position at index 4, the bench, takes its record along.
  changePosition(positionsData.allPositions[0]!, { italiaTime: 1 })
  positionsController.removePosition(4, true)
  expect(sent().italiaOverwritesAdded).toMatchObject([{ processNumber: 10, timeLA: null, timeSR: 4 }])
})

test('a part that is not included has one time, which its dialog shows too', () => {
  // The position has a time from its dialog, 0.5. Typing 3 must change that one too, or dialog and
  // table would show different times.
  changePosition(positionsData.allPositions[1]!, { manualWorkTime: 1, time: 0.5 })
  show(handle)
  type('input_timeLA_0', '3')
  panel.saveModifications()
  expect(positionsData.allPositions[1]).toMatchObject({ manualWorkTime: 1, time: 3, italiaTime: 3 })
})

test.each(['L', 'M'])(
  'a time takes the place of a flat amount that was entered before for the same work, with paint by %s',
  (code) => {
    const [ofDoor, ofHandle] = positionsData.allPositions
    // Door and handle both start with a flat amount of 100, and the door's paint gets one of 300
    // below.
    for (const position of [ofDoor!, ofHandle!])
      changePosition(position, { manualWorkTime: 2, workFlatRate: 100, workType: 3 })
    const paint = {
      type: 1,
      processNumber: 10,
      repairCode: code,
      manualWorkTime: 6,
      price: 300,
      flatRate: true,
    } as const
    positionsController.addPosition(paint, true)
    // Shows each position with manual work as an amount or as hours, so one list tells which
    // entries have been replaced.
    const work = () =>
      positionsData.currentPositions
        .filter(({ manualWorkTime }) => manualWorkTime)
        .map(({ time, workFlatRate, price }) => (workFlatRate || price ? `${workFlatRate || price} EUR` : `${time} h`))
    // The steps build on one another. The time in timeSR replaces no amount, whereas timeLA
    // replaces that of its own row and timeVE that of the paint.
    for (const [id, text, expected] of [
      ['input_timeSR_0', '1', ['100 EUR', '100 EUR', '300 EUR']],
      ['input_timeLA_0', '5', ['5 h', '100 EUR', '300 EUR']],
      ['input_timeVE_0', '3', ['5 h', '100 EUR', '3 h']],
      ['input_timeLA_1', '4', ['5 h', '4 h', '3 h']],
    ] as const) {
      show({ ...door, repairCodes: `E${code}` }, handle)
      type(id, text)
      panel.saveModifications()
      expect(work()).toEqual(expected)
    }
    expect(sent().italiaOverwritesAdded).toMatchObject([{ timeSR: 1, timeLA: 5, timeVE: 3 }])
    // Else the time would count in both trades.
    expect(positionsData.allPositions[0]!.workType).toBe(2)
  },
)

test('removing rows takes over the edits of those that stay, or removes nothing', () => {
  positionsData.italiaOverwrites = [{ lnr: 9, processNumber: 10, timeLA: 2, internalState: 0 }]
  show(door, handle, clip, rail)
  tick(0, 2, 3)
  // A wrong text in a ticked row must not block the removal, but the one in row 1, which stays,
  // does. Then nothing at all is removed.
  type('input_timeLA_0', 'wrong, but about to go')
  type('input_partPrice_1', 'x')
  expect([panel.removeItaliaPositions!(), sent().removed]).toEqual([false, []])
  type('input_partPrice_1', '55')
  expect(panel.removeItaliaPositions!()).toBe(true)
  // Door and clip lose their positions, and the door its record 9. The rail has no position to
  // remove, so one is added for it with its parent's number.
  expect(sent()).toMatchObject({
    removed: [1, 3, 4],
    modified: [{ lnr: 2, price: 55 }],
    added: [{ type: 4, processNumber: 30, repairCode: 'A', parentProcessNumber: 10 }],
    italiaOverwritesRemoved: [9],
  })
})

test('rows are selected by box or click, and share a discount', () => {
  show(door, bench, clip, handle)
  const click = (index: number, keys = {}) =>
    panel.table.body!.rows[index]!.dispatchEvent(new MouseEvent('click', { bubbles: true, ...keys }))
  expect(panel.updateDiscounts!('D', 12.5)).toBe(false)
  click(0)
  // The shift click takes the range from row 0 to row 3, without the bench, which cannot be
  // selected. The control click then takes the clip out again.
  click(3, { shiftKey: true })
  click(2, { ctrlKey: true })
  expect(panel.table.selected).toEqual([0, 3])
  panel.updateDiscounts!('D', 12.5)
  expect([prices(), panel.table.modified]).toEqual([
    ['100,00', '12,50', 'D', '87,50'],
    [0, 3],
  ])
})

test('a line that is added while the result is out of date leaves the edits that wait alone', () => {
  show(door)
  type('input_timeLA_0', '3')
  // While the result is obsolete the door's row is not in the table, so the new line gets index 0.
  // Saving it must not touch the time that waits for the door.
  calculationResultData.calcResultObsolete = true
  panel.updateResult()
  panel.createNewItaliaPosition!()
  type('input_description_0', 'Foil')
  panel.saveModifications()
  calculationResultData.calcResultObsolete = false
  show(door)
  expect([field('input_timeLA_0').value, panel.table.rows.length]).toEqual(['3', 1])
})

test('edits that wait outlast a result that comes meanwhile', () => {
  show(door)
  type('input_discountPercentage_0', '10')
  panel.createNewItaliaPosition!()
  type('input_description_1', 'Foil')
  panel.showThrobber()
  // The door moves from index 0 to 1 and the new line from 1 to 2. Waiting texts must follow their
  // rows, not their old indexes.
  show(handle, door)
  const texts = ['input_partPriceCorrected_1', 'input_description_2'].map((id) => field(id).value)
  expect([texts, panel.table.modified]).toEqual([
    ['90,00', 'Foil'],
    [1, 2],
  ])

  show(door)
  // 66,67 percent off 1 leaves 0,33. Reckoning back from 0,33 would give 67, so the percentage
  // must come back as it was typed and not be derived anew.
  type('input_discountPercentage_0', '66,67')
  type('input_partPrice_0', '1')
  show(door)
  expect(prices()).toEqual(['1', '66,67', 'S', '0,33'])
})
