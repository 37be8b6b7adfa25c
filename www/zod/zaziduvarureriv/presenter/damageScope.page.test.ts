/*
 * Runs the damage scope tab in a real browser. A test loads positions and opens the tab, then
 * types and clicks like a user, saves, and compares the stored positions, the inputs or the
 * message with what it expects. The main controller is replaced by spies, two of which lead back
 * to the tab, so that a save also redraws the list. Positions and catalogue data live in shared
 * models; a test that changes them after opening calls `updatePositions` or `resize` itself to
 * have them shown.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import '../../../styles/theme.css'
import '../css/fields.css'
import '../css/layout.css'
import { listenForActions } from '../../global/actions.ts'
import { provide, type ModuleId } from '../../modules.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { answerDispatcher, spyModule, type Spies } from '../testing/coordinator.ts'
import { graphical, loadPositions, manual } from '../testing/positions.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairCode, RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { damageScope } from './damageScope.ts'

/**
 * Made anew before each test, so its call counts start at zero.
 */
let coordinator: Spies

beforeEach(async () => {
  await openPageForDialogs()
  activityRelatedData.resetToDefaults()
  calculationResultData.resetToDefaults()
  listenForActions()
  spyModule('zod.view.mainLayout')
  coordinator = spyModule('zod.controller.mainEventController', {
    // The tab is the one that is seen.
    positionsModified: vi.fn(() => damageScope.updatePositions()),
    submitModifications: vi.fn(() => damageScope.saveModifications()),
  })
  provide('zod.presenter.damageScope' as ModuleId, damageScope as never)
})

/**
 * The positions are loaded before the tab is built. The whole body is replaced, so a test can open
 * the tab twice without finding rows of the first one.
 */
async function open(...positions: RepairPosition[]): Promise<void> {
  loadPositions(...positions)
  const panel = document.createElement('div')
  panel.id = 'zidAdDamageScope'
  document.body.replaceChildren(panel)
  damageScope.initialize(panel)
  damageScope.resize()
  await expect.poll(() => damageScope.displayed).toBe(true)
}

type Input = HTMLInputElement
const all = <E extends HTMLElement = Input>(selector: string): E[] => [...document.querySelectorAll<E>(selector)]
/**
 * Titles of hidden tables stay in the document, so they are sorted out by their visibility.
 */
const shownTables = () => all('h2').flatMap((title) => (title.checkVisibility() ? [title.textContent] : []))
/** An input by the table, the row's first text in it, and its label. */
function input(table: string, text: string, label: string): Input {
  // What stands in an input is not part of `textContent`, so the values are compared as well. Text
  // may match in part, a value only as a whole.
  const row = all<HTMLTableRowElement>(`#${table}PosTable tbody tr`).find(
    (each) => each.textContent.includes(text) || all<Input>('input').some((i) => each.contains(i) && i.value === text),
  )!
  return row.querySelector<Input>(`[aria-label="${label}"]`)!
}
/**
 * The catalogue of these tests calls part 1234 Door and part 55 Lamp.
 */
const price = (text: string) => input('material', text, 'Price, net / EUR')
/**
 * A member that is missing or undefined is given as null, while 0 stays 0.
 */
const stored = (...members: string[]) =>
  positionsData.currentPositions.map((position) => members.map((member) => position[member] ?? null))

/** What the user is told, and has to confirm before he can go on. */
async function confirmMessage(): Promise<string> {
  // Waits for exactly one button, so a second message that is open at the same time fails the
  // test, too.
  await expect.poll(() => all('dialog .btn_ok').length).toBe(1)
  const text = all('.zidAdMsgDlg')[0]!.textContent
  all('dialog .btn_ok')[0]!.click()
  return text
}

test('where an Italian contract counts an alternative part, its number and price stand in the empty inputs', async () => {
  const maker = { dvnLeft: 1234, desc: 'Door', priceLeft: 612, partNoLeft: '505' }
  selectablePartsData.partsByDvn[1234] = { ...selectablePartsData.partsByDvn[1234]!, ...maker }
  await open(graphical(1234, 'E', { partNumber: '505', partNumberOrigin: 0 }))
  // Empty placeholders are dropped, which leaves the hints in the order of rows and columns.
  const hints = () => all('#materialPosTable input[placeholder]').flatMap(({ placeholder }) => placeholder || [])
  expect(hints()).toEqual(['505', '612,00'])
  const row = { processNo: '1234', partNo: 'RK-505', partPrice: '336,60', optimizedPart: 'common.lbl.yes' }
  // The calculation has a row for the same process number, so its 336,60 takes the place of the
  // 612,00 from the catalogue. The tab reads it on the next `resize`.
  calculationResultData.initializeData({ italyCommon: { ItaliaPositions: { listData: [row] } } })
  damageScope.resize()
  expect(hints()).toEqual(['RK-505', '336,60'])
})

test('the price of a part that depends on equipment follows when the user tells what the vehicle has', async () => {
  const plain = { dvnLeft: 1234, desc: 'Alloy wheel', priceLeft: 286, partNoLeft: '512' }
  selectablePartsData.partsByDvn[1234] = { ...selectablePartsData.partsByDvn[1234]!, ...plain }
  await open(graphical(1234, 'E'))
  const hints = () => all('#materialPosTable input[placeholder]').flatMap(({ placeholder }) => placeholder || [])
  expect(hints()).toEqual(['512', '286,00'])
  // Only price and number are merged into the catalogue entry; the position itself is not touched,
  // so just the hints may change.
  selectablePartsData.mergeDeltaPartInformation({ 1234: { priceLeft: 342, partNoLeft: '512 R' } })
  damageScope.resize()
  expect(hints()).toEqual(['512 R', '342,00'])
})

test('a part that comes with another new one costs nothing more, until that one is given up; of a pair only on its side', async () => {
  const { partsByDvn } = selectablePartsData
  // The mirror is a pair, 5190 on the left and 5191 on the right, and it includes both caps. A new
  // right mirror therefore makes only the right cap, 1235, free of charge.
  const mirror = { dvnLeft: 5190, dvnRight: 5191, includedDvns: [1234, 1235] }
  const cap = { ...partsByDvn[1234]!, dvnLeft: 1234, dvnRight: 1235, priceLeft: 71, priceRight: 71 }
  Object.assign(partsByDvn, { 5190: mirror, 5191: mirror, 1234: cap, 1235: cap })
  const caps = [graphical(1234, 'E'), graphical(1235, 'E')]
  const hints = () => all('#materialPosTable [id$="-price"]').flatMap(({ placeholder }) => placeholder || [])
  await open(...caps, graphical(5191, 'E'))
  expect(hints()).toEqual(['71,00', '0,00'])
  // With another repair code the mirror is no new part, so the right cap costs its 71,00 again.
  await open(...caps, graphical(5191, 'A'))
  expect(hints()).toEqual(['71,00', '71,00'])
})

test('a part number typed in the Italian result stands here, too, until another is entered, be it that of the catalogue', async () => {
  selectablePartsData.partsByDvn[1234] = { ...selectablePartsData.partsByDvn[1234]!, dvnLeft: 1234, partNoLeft: '505' }
  await open(graphical(1234, 'E', { partNumber: '505', partNumberOrigin: 0, price: 10 }))
  positionsData.italiaOverwrites = [{ processNumber: 1234, partNumber: 'X1', internalState: 0 }]
  damageScope.updatePositions()
  const number = () => all('#materialPosTable [id$="-partNumber"]')[0]!
  // Puts side by side what the input shows, what the Italian result holds and what the position
  // itself has stored.
  const now = () => [number().value, positionsData.italiaOverwrites![0]!.partNumber, ...stored('partNumber')[0]!]
  // The changed price gives the save something to do, so that the untouched number is put to the
  // test.
  await userEvent.fill(price('Door'), '20')
  // Y is typed and then replaced by the former X1. The number ends as it began, so the entry of
  // the result has to stay.
  for (const text of ['Y', 'X1']) await userEvent.fill(number(), text)
  expect([damageScope.saveModifications(), ...now()]).toEqual([true, 'X1', 'X1', '505'])
  // An emptied input removes the number from the result, but the 505 of the position is kept.
  await userEvent.fill(number(), '')
  expect(damageScope.saveModifications()).toBe(true)
  await expect.poll(now).toEqual(['', null, '505'])
})

/**
 * With type M the percentage is a surcharge, so the discount input has to stay empty.
 */
const surcharge = { discountType: 'M', discountPercentage: 10 }

// The second member of a case is what the position has stored, the third what the Italian result
// lays over it.
test.each([
  ['was entered for the position', surcharge, {}],
  ['was typed over its discount', { discountPercentage: 5 }, { discount: 10, discountType: 'M' }],
  ['was overwritten by a discount of 0', surcharge, { discount: 0, discountType: 'S' }],
])('a surcharge of the Italian result that %s is no discount, and ends with one', async (_, own, typed) => {
  await open(graphical(1234, 'E', { price: 10, ...own }))
  positionsData.italiaOverwrites = [{ processNumber: 1234, timeLA: 2, internalState: 0, ...typed }]
  damageScope.updatePositions()
  const discount = () => all('#materialPosTable [id$="-discount"]')[0]!
  expect(discount().value).toBe('')
  await userEvent.fill(price('Door'), '20')
  // The discount is typed and cleared again, so the save may only take over the price and has to
  // leave the surcharge alone.
  for (const text of ['3', '']) await userEvent.fill(discount(), text)
  expect(damageScope.saveModifications()).toBe(true)
  // The comparison by identity tells the cases apart: only those that use `surcharge` itself have
  // a type.
  expect(stored('discountPercentage', 'discountType')).toEqual([
    [own.discountPercentage, surcharge === own ? 'M' : null],
  ])
  expect(positionsData.italiaOverwrites[0]).toMatchObject(typed)

  await expect.poll(() => discount().value).toBe('')
  await userEvent.fill(discount(), '3')
  expect(damageScope.saveModifications()).toBe(true)
  // A real discount of 3 replaces the surcharge. Type M becomes S, a position without a type stays
  // without one, and the discount of the result is emptied.
  expect(stored('discountPercentage', 'discountType')).toEqual([[3, surcharge === own ? 'S' : null]])
  expect(positionsData.italiaOverwrites[0]!.discount ?? null).toBeNull()
})

test('the box that picks a part for deletion names its side', async () => {
  // One name serves both sides, with the left one before the @ and the right one after it. Here
  // `zodInfo` begins with the letter of the side.
  const processName = 'Door left@Door right'
  await open(
    graphical(1234, 'E', { processName, zodInfo: 'L|EI|1235|EI|' }),
    graphical(1235, 'E', { processName, zodInfo: 'R|EI|1234|EI|' }),
  )
  const names = all('#materialPosTable tbody [role="checkbox"]').map(({ ariaLabel }) => ariaLabel)
  expect(names).toEqual(['Door left: select or deselect', 'Door right: select or deselect'])
})

test('a typed price is taken over, and only that', async () => {
  // The time of 0.333 would show it if the save also wrote back inputs that nobody touched, in the
  // form in which they are displayed.
  await open(graphical(1234, 'E', { price: 10, time: 0.333, manualWorkTime: 1 }), graphical(55, 'E', { price: 7 }))
  expect(shownTables()).toEqual(['Spare parts', 'Work'])
  // Calls made while the tab was opening must not count.
  coordinator.updateButtons!.mockClear()
  await userEvent.fill(price('Door'), '20,5')
  // Until it is saved, the new price stands only in the input; the position keeps its 10.
  expect([damageScope.hasModifications(), stored('price')]).toEqual([true, [[10], [7]]])
  expect(coordinator.updateButtons).toHaveBeenCalledOnce()
  expect(damageScope.saveModifications()).toBe(true)
  expect(stored('price', 'time')).toEqual([
    [20.5, 0.333],
    [7, null],
  ])
  // The lamp was not changed, so it must not be among the modified positions.
  expect(positionsData.modifiedPositions).toHaveLength(1)
  expect([damageScope.hasModifications(), coordinator.positionsModified!.mock.calls]).toEqual([false, [[true]]])
})

test('the price of another supplier’s part goes with its number, but not while a number is typed over it', async () => {
  const formerDiscount = { discountPercentage: 12.5, discountType: null }
  const chosen = { partNumber: 'TW-1', partNumberOrigin: 4, price: 8, formerDiscount }
  // The two positions differ in the origin of their number, and only the one with origin 4 loses
  // its price later.
  await open(graphical(1234, 'E', chosen), graphical(55, 'E', { ...chosen, partNumberOrigin: 1 }))
  const numbers = all('#materialPosTable [id$="-partNumber"]')
  for (const number of numbers) {
    // The input is empty for a moment before the new number is typed. The price must survive that
    // and may go only when the input is left empty.
    await userEvent.clear(number)
    await userEvent.type(number, 'TW-2')
  }
  await userEvent.tab()
  expect(all('#materialPosTable [id$="-price"]').map(({ value }) => value)).toEqual(['8,00', '8,00'])
  for (const number of numbers) await userEvent.clear(number)
  await userEvent.tab()
  expect(damageScope.saveModifications()).toBe(true)
  // With origin 4 the price goes and the former discount of 12.5 comes back. With origin 1 the
  // price of 8 stays, and the former discount is dropped without being applied.
  expect([stored('price'), stored('discountPercentage', 'formerDiscount')]).toEqual([
    [[null], [8]],
    [
      [12.5, null],
      [null, null],
    ],
  ])
})

test('an Italian part has the price of the result here, too, until another is entered, be it the one before', async () => {
  await open(graphical(1234, 'E', { price: 10 }), graphical(55, 'E', { price: 7 }))
  const values = { partPrice: 5, discount: 0, discountType: '', timeLA: 2, internalState: 0 }
  // Each call makes an object of its own, so a price removed from one entry stays in the other.
  const typed = (processNumber: number) => ({ processNumber, ...values })
  positionsData.italiaOverwrites = [typed(1234), typed(55)]
  damageScope.updatePositions()
  expect([price('Door').value, all(`#materialPosTable [aria-label="Price, net / EUR"]`).length]).toEqual(['5,00', 2])
  // A discount of 0 in the result is shown as an empty input.
  expect(all('#materialPosTable [id$="-discount"]').map(({ value }) => value)).toEqual(['', ''])
  // The position itself already has the price 10, so its stored value does not change. The entry
  // still counts, because the input showed 5,00 from the result.
  await userEvent.fill(price('Door'), '10')
  await userEvent.keyboard('{Tab}')
  expect(damageScope.saveModifications()).toBe(true)
  // Only the price of the door leaves the result; its time, and the lamp that nobody touched,
  // stay.
  expect(positionsData.italiaOverwrites.map(({ partPrice, timeLA }) => [partPrice, timeLA])).toEqual([
    [null, 2],
    [5, 2],
  ])
  expect(stored('price')).toEqual([[10], [7]])
  await expect.poll(() => price('Door').value).toBe('10,00')
  // The price just saved is the new starting point, so nothing is left to take back.
  expect(damageScope.isUndoPossible()).toBe(false)
})

// Each case gives what the position has stored, the time in the Italian result and the time
// expected in the input. The result's 2 and the insurers' 1.5 both go before the position's own 3.
test.each<[string, Partial<RepairPosition>, number | null, string]>([
  ['chosen from the insurers’ table', { italiaTime: 1.5, italiaWorkLevel: '2avg' }, null, '1,50'],
  ['typed in the result', { manualWorkTime: 1, time: 3 }, 2, '2,00'],
  ['chosen after another was entered', { manualWorkTime: 1, time: 3, italiaTime: 1.5 }, null, '1,50'],
])(
  'an Italian repair has the time here that was %s, until another is entered, be it the one before',
  async (...row) => {
    const [, own, timeLA, expected] = row
    await open(graphical(1234, 'I', own))
    positionsData.italiaOverwrites = [{ processNumber: 1234, timeLA, internalState: 0 }]
    damageScope.updatePositions()
    // Both are functions, because a save may redraw the table and an element kept from before
    // would then be out of date.
    const [time, level] = ['workTimeHours', 'workLevel'].map((name) => () => all(`#workPosTable [id$="-${name}"]`)[0]!)
    expect(time!().value).toBe(expected)
    const before = [positionsData.currentPositions[0]!.italiaTime ?? null, timeLA]
    const now = () => [
      positionsData.currentPositions[0]!.italiaTime ?? null,
      positionsData.italiaOverwrites![0]!.timeLA,
    ]
    // The level is really changed, while the time goes to 4 and back. The save therefore has to
    // store the level and leave both Italian times as they were.
    await userEvent.selectOptions(level!(), '2')
    for (const text of ['4', expected]) await userEvent.fill(time!(), text)
    expect([damageScope.saveModifications(), ...now()]).toEqual([true, ...before])
    expect(stored('workLevel', 'time')).toEqual([[2, own.time ?? null]])

    await expect.poll(() => time!().value).toBe(expected)
    // Now 3 is entered for good. It clears both Italian times, even where the position already had
    // 3 as its own time.
    await userEvent.fill(time!(), '3')
    expect([damageScope.saveModifications(), ...now()]).toEqual([true, null, null])
    expect(stored('manualWorkTime', 'time')).toEqual([[1, 3]])
  },
)

test('the title of a price stands above it', async () => {
  await open(graphical(1234, 'E', { price: 10 }))
  const title = all('#materialPosTable th').find((one) => one.textContent.includes('Price'))!
  const right = (element: Element) => element.getBoundingClientRect().right
  // The title has to end within 20 pixels of the right edge of its heading, where the amounts end,
  // too.
  expect(right(title.querySelector('.dt-column-title')!)).toBeGreaterThan(right(title) - 20)
})

test('what is typed and taken back, or only walked through, changes nothing', async () => {
  await open(graphical(1234, 'E', { price: 10, time: 0.333, manualWorkTime: 1 }))
  await userEvent.fill(price('Door'), '20')
  // 10,00 is how the stored 10 is displayed, so typing it counts as no change.
  await userEvent.fill(price('Door'), '10,00')
  await userEvent.click(input('work', 'Door', 'Work entered as'))
  // Moving through the selection with the keyboard must not be taken for an entry.
  await userEvent.keyboard('{Tab}{ArrowLeft}')
  expect(damageScope.isUndoPossible()).toBe(false)
  expect(damageScope.saveModifications()).toBe(true)
  expect(positionsData.modifiedPositions).toEqual([])
})

test('nothing is taken over while something is wrong', async () => {
  await open(graphical(1234, 'E', { price: 10 }), graphical(55, 'E', { price: 7 }))
  // This price is valid, but it has to wait as long as the lamp has an error: a save takes over
  // everything or nothing.
  await userEvent.fill(price('Door'), '20')
  await userEvent.fill(price('Lamp'), 'x')
  expect(damageScope.hasInputErrors()).toBe(true)
  expect(damageScope.saveModifications()).toBe(false)
  expect([stored('price'), price('Lamp').value]).toEqual([[[10], [7]], 'x'])
  // The message names the position, the column and the reason, in this order. The `s` flag lets
  // the pattern reach across line breaks.
  expect(await confirmMessage()).toMatch(/correct it first.*Lamp.*Price.*number/s)

  damageScope.undoModifications()
  expect([price('Door').value, price('Lamp').value, damageScope.isUndoPossible()]).toEqual(['10,00', '7,00', false])
})

test('a discount is typed with its percent sign, and is no amount of money', async () => {
  await open(graphical(1234, 'E', { price: 10 }))
  // The label has a no-break space before the percent sign, and an ordinary space would not match
  // it.
  const discount = input('material', 'Door', 'Discount\u00a0%')
  await userEvent.fill(discount, '5 €')
  expect(damageScope.saveModifications()).toBe(false)
  await confirmMessage()
  await userEvent.fill(discount, '5 %')
  expect([damageScope.saveModifications(), stored('discountPercentage')]).toEqual([true, [[5]]])
})

test('an amount that is still missing is marked, and shown when the input is to be saved', async () => {
  await open(graphical(1234, 'I', { time: 2, manualWorkTime: 1 }), graphical(55, 'E', { price: 7 }))
  // Flat payment is chosen, but no amount has been entered yet, so exactly that input is marked.
  await userEvent.selectOptions(input('work', 'Door', 'Work entered as'), '2')
  expect(all('.zidAdInputInvalid').map(({ id }) => id)).toEqual(['zidAdDS_pos_0-workFlat'])
  // The search hides the row of the door together with its marked input. The failed save has to
  // bring it back into view, or the user could not find what is missing.
  await userEvent.fill(all('#zidAdDSSearchInput')[0]!, 'Lamp')
  expect(damageScope.saveModifications()).toBe(false)
  expect(document.querySelector('.zidAdInputInvalid')!.checkVisibility()).toBe(true)
  await confirmMessage()
})

test('an invalid input that another choice hides is no error', async () => {
  await open(graphical(1234, 'I', { time: 2, manualWorkTime: 1 }))
  // The inputs of this cell share one label, so they are told apart by their order: the kind comes
  // first, then the time, and the flat amount is the fifth.
  const [kind, time, , , flat] = all<Input>('#workPosTable [aria-label="Work entered as"]').filter(
    (each) => !each.id.endsWith('Units'),
  )
  await userEvent.fill(time!, 'x')
  await userEvent.selectOptions(kind!, '2')
  await userEvent.fill(flat!, '90')
  // The x is still in the input for the time, but kind 2 hides that input, so it must not block
  // the save.
  expect([damageScope.hasInputErrors(), damageScope.saveModifications()]).toEqual([false, true])
  // The former time of 2 is removed, as the work is now paid by the flat amount.
  expect(stored('manualWorkTime', 'workFlatRate', 'time')).toEqual([[2, 90, null]])
})

test('the user learns when a repair costs as much as a new part', async () => {
  selectablePartsData.partsByDvn[1234]!.noDefPrice = false
  // A new part comes to 200 for parts and 80 for work, 280 together. The flat amount of 100 lies
  // below that, and the 300 typed next lies above it.
  answerDispatcher({ costCompareMulti: { 1234: { parts: 200, work: 80 } } })
  await open(graphical(1234, 'I', { workFlatRate: 100, manualWorkTime: 2 }))
  const flat = document.querySelector<Input>('#workPosTable [id$="-workFlat"]')!
  await userEvent.fill(flat, '300')
  expect(damageScope.saveModifications()).toBe(true)
  expect(await confirmMessage()).toContain('280,00 EUR')
})

const bulb = manual('Bulb', 'E', { price: 5, time: 0.1, manualWorkTime: 1 })
const bracket = manual('Bracket', 'E', { price: 9, time: 0.2, manualWorkTime: 1 })
const nameIn = (table: string, text: string) => input(table, text, 'Description')

test('a description is changed among the parts or the work, and never twice the same', async () => {
  await open(bulb, bracket)
  // The space at the end is kept while typing goes on, and the row is found again by exactly this
  // value.
  await userEvent.fill(nameIn('material', 'Bulb'), 'Fog lamp ')
  await userEvent.type(nameIn('material', 'Fog lamp '), 'bulb')
  // The same position has a row in both tables, and the new description reaches the other one
  // before anything is saved.
  expect(nameIn('work', 'Fog lamp bulb')).toBeTruthy()

  // This makes the second position clash with the first one, whose new name is itself not saved
  // yet. The names are thus compared as typed.
  await userEvent.fill(nameIn('work', 'Bracket'), 'Fog lamp bulb')
  expect([damageScope.hasInputErrors(), damageScope.saveModifications()]).toEqual([true, false])
  expect(await confirmMessage()).toContain('Another position has this description')
  // Either of the two can give way.
  await userEvent.fill(document.querySelector<Input>('#zidAdDS_pos_0-processNameDamageScope')!, 'Bracket')
  // Bracket is free again, because the second position has given it up. The save stores both new
  // names together.
  expect([damageScope.hasInputErrors(), damageScope.saveModifications()]).toEqual([false, true])
  expect(stored('processName', 'price')).toEqual([
    ['Bracket', 5],
    ['Fog lamp bulb', 9],
  ])
  // The index has its keys in capitals, and the former name Bulb must be gone from it.
  expect(Object.keys(positionsData.manPositionsByName).toSorted()).toEqual(['BRACKET', 'FOG LAMP BULB'])
})

test('a description is taken whatever its case, though twins from the server may stay', async () => {
  // Two positions are called Bracket from the start, which is no error as long as nobody changes
  // them.
  await open(bulb, bracket, { ...bracket, price: 1 })
  const [own, twin] = [nameIn('material', 'Bulb'), nameIn('material', 'Bracket')]
  await userEvent.fill(own, 'BRACKET')
  expect(damageScope.hasInputErrors()).toBe(true)
  // One twin gives way, but the other is still called Bracket, so the error of the first row
  // remains.
  await userEvent.fill(twin, 'Clip')
  expect(damageScope.hasInputErrors()).toBe(true)
  // This is the row's own name in capitals, so it clashes with nobody.
  await userEvent.fill(own, 'BULB')
  // Back at its loaded name, the twin is again the same as the other one, and that is allowed.
  await userEvent.fill(twin, 'Bracket')
  expect([damageScope.hasInputErrors(), damageScope.saveModifications()]).toEqual([false, true])
  // Capitals are sorted before small letters, which puts BULB ahead of Bracket.
  expect(stored('processName').flat().toSorted()).toEqual(['BULB', 'Bracket', 'Bracket'])
})

/**
 * Searches the text of the rows only, so it does not find a description that stands in an input.
 */
const tick = (table: string, text: string): void =>
  all(`#${table}PosTable tbody tr`)
    .find(({ textContent }) => textContent.includes(text))!
    .querySelector<HTMLElement>('[id^="zidAdDS_sel_"]')!
    .click()
const ticked = () => all('[data-checked="1"]').length

test('chosen positions are deleted, dents with the painting after them', async () => {
  const hail = { type: inputTypes.HAIL_DAMAGE }
  await open(graphical(55, 'E'), graphical(1234, 'I', hail), graphical(1234, 'L', hail), bulb)
  tick('hail', 'Door')
  // The dents of the door bring along the painting of the same part, though it stands in another
  // table.
  expect([ticked(), all('tr.selected').length]).toEqual([2, 2])
  // Taking the choice back at the painting takes it back at the dents as well.
  tick('lacquer', 'Door')
  expect(ticked()).toBe(0)
  tick('material', 'Lamp')
  // The lamp is one position with a row among the parts and another in the work, and both boxes
  // follow.
  expect(ticked()).toBe(2)
  damageScope.saveModifications()
  // A save gives up the choice, so the rows have to be ticked again before they can be deleted.
  expect(ticked()).toBe(0)
  tick('material', 'Lamp')
  tick('hail', 'Door')
  expect(damageScope.deleteSelected()).toBe(true)
  expect([stored('processName'), damageScope.isDeletePossible()]).toEqual([[['Bulb']], false])
})

test('paint that is deleted before anything was sent does not come back from the calculation', async () => {
  configurationData.lacquerAutomatics = true
  await open(graphical(55, 'E'), graphical(55, 'L', { lnr: null, lacquerLevel: 4 }))
  tick('lacquer', 'Lamp')
  damageScope.deleteSelected()
  // The paint stays as a removed position instead of vanishing. This entry is what keeps the
  // automatic painting from adding it again.
  expect(stored('type', 'repairCode')).toEqual([
    [inputTypes.GRAPHICAL, 'E'],
    [inputTypes.REMOVED, 'L'],
  ])
})

// Unlike in the test before, no removed position may be left behind. In the first case the new
// part is an extension, in the second the catalogue lists L among its repair codes.
test.each([
  ['may only become necessary', { isExtensionPos: true }, []],
  ['is painted only on request', {}, ['E', 'L', 'U']],
])('deleted paint of a new part that %s is not noted, as the calculation would add none', async (_, work, rcsLeft) => {
  configurationData.lacquerAutomatics = true
  selectablePartsData.partsByDvn[55] = { ...selectablePartsData.partsByDvn[55]!, rcsLeft: rcsLeft as RepairCode[] }
  await open(graphical(55, 'E', work), graphical(55, 'L', { lnr: null, lacquerLevel: 4 }))
  tick('lacquer', 'Lamp')
  damageScope.deleteSelected()
  expect(stored('type', 'repairCode')).toEqual([[inputTypes.GRAPHICAL, 'E']])
})

test('who deletes the work on a part, but not its paint, reads that it is still painted', async () => {
  await open(graphical(1234, 'E'), graphical(1234, 'L'), graphical(55, 'I'), graphical(55, 'L'))
  // The lamp loses its work and its paint at once, so there is nothing to tell. The message
  // further down then names the door alone.
  for (const table of ['work', 'lacquer']) tick(table, 'Lamp')
  damageScope.deleteSelected()
  tick('material', 'Door')
  damageScope.deleteSelected()
  expect(await confirmMessage()).toContain('still painted: Door.')
  expect(stored('processNumber', 'repairCode')).toEqual([[1234, 'L']])
})

test('who deletes a new part reads that one is still painted that came with it, no longer as a new one', async () => {
  const lamp = selectablePartsData.partsByDvn[55]!
  // The lamp includes the door, so the door counts as new only as long as the lamp is replaced.
  selectablePartsData.partsByDvn[55] = { ...lamp, includedDvns: [1234] }
  await open(graphical(55, 'E'), graphical(1234, 'L', { lacquerLevel: 4 }))
  tick('material', 'Lamp')
  damageScope.deleteSelected()
  expect(await confirmMessage()).toContain('still painted: Door.')
  // The paint of the door stays, but its level falls from 4, as for a new part, to 1.
  expect(stored('repairCode', 'lacquerLevel')).toEqual([['L', 1]])
})

// Both positions belong to the same part. Only the one with code E is ticked, so the one with W is
// left and has to be named in the message.
test('who deletes a new tyre, but not its balancing, reads that it is still charged', async () => {
  await open(graphical(55, 'E'), graphical(55, 'W'))
  tick('material', 'Lamp')
  damageScope.deleteSelected()
  expect(await confirmMessage()).toContain('Balancing')
  expect(stored('repairCode')).toEqual([['W']])
})

test('the painting after hail that has no row is deleted with its dents', async () => {
  const hail = { type: inputTypes.HAIL_DAMAGE }
  // The position with code M cannot be ticked, as it has no row. If it stayed, the user would have
  // no way to remove it here.
  await open(graphical(1234, 'I', hail), graphical(1234, 'M', hail), bulb)
  tick('hail', 'Door')
  damageScope.deleteSelected()
  expect(stored('processName')).toEqual([['Bulb']])
})

test('the flat price of painting after hail is shown, and stays when the level is changed', async () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  await open(graphical(1234, 'L', { type: inputTypes.HAIL_DAMAGE, lacquerLevel: 2, manualWorkTime: 2, price: 120 }))
  const [flat] = all('input[id$="-lacquerFlatWithMaterial"]')
  expect([flat!.value, flat!.checkVisibility()]).toEqual(['120,00', true])
  // The level goes from 2 to 3, while the price of 120 was agreed as a flat amount and must not be
  // lost with it.
  await userEvent.selectOptions(all('select[id$="-lacquerLevel"]')[0]!, '3')
  damageScope.saveModifications()
  expect(stored('lacquerLevel', 'price')).toEqual([[3, 120]])
})

test('a filter and a search leave the input alone, and drop a choice that can no longer be seen', async () => {
  await open(graphical(1234, 'E', { price: 10 }), graphical(55, 'E'), bulb, graphical(55, 'L'))
  await userEvent.fill(price('Door'), '20')
  tick('material', 'Door')
  const filter = document.querySelector<HTMLElement>('#showManual')!
  filter.click()
  // Only the bulb was entered by hand, and it has a row among the parts and one in the work.
  expect([shownTables(), all('#materialPosTable tbody tr').length]).toEqual([['Spare parts', 'Work'], 1])
  expect([damageScope.isDeletePossible(), ticked()]).toEqual([false, 0])
  filter.click()
  // The price typed before comes back with its row, but the choice does not: what was out of sight
  // must not be deleted by surprise.
  expect([price('Door').value, all('tr.selected')]).toEqual(['20', []])

  const search = document.querySelector<Input>('#zidAdDSSearchInput')!
  await userEvent.fill(search, 'lamp')
  // The search ignores capitals, and it also finds the lamp's paint in the third table.
  expect([shownTables(), all('#materialPosTable tbody tr').length]).toEqual([['Spare parts', 'Work', 'Painting'], 1])
  await userEvent.fill(search, 'nowhere')
  expect([shownTables(), document.body.innerText]).toEqual([[], expect.stringContaining('No position matches')])
  // No row is in view now, and still the price typed for the door is stored.
  expect(damageScope.saveModifications()).toBe(true)
  expect(stored('price')[0]).toEqual([20])
})

test('parts are sorted and found by what the catalogue says where nothing was typed', async () => {
  Object.assign(selectablePartsData.partsByDvn[1234]!, { priceLeft: 90, partNoLeft: '501 1' })
  // The door has no price of its own. Its 90 from the catalogue has to put it between 80 and 100.
  await open(graphical(55, 'E', { price: 80 }), graphical(1234, 'E'), graphical(56, 'E', { price: 100 }))
  const names = () => all('#materialPosTable .zidAdDSDvnCell').map(({ textContent }) => textContent)
  all('#materialPosTable th')
    .find(({ textContent }) => textContent.includes('Price'))!
    .click()
  // The heading has the same class as the cells, so the first entry is left out.
  await expect.poll(() => names().slice(1)).toEqual(['55', '1234', '56'])
  // The part number, too, is only a hint from the catalogue, and the search has to find it all the
  // same.
  await userEvent.fill(all('#zidAdDSSearchInput')[0]!, '501')
  expect(names().slice(1)).toEqual(['1234'])
})

test('rows with one description are sorted by their numbers, then by their repair codes', async () => {
  const rows = [
    [1234, 'I', 'Lamp'],
    [55, 'I', 'Lamp'],
    [55, 'E', 'Lamp'],
    [56, 'E', 'Door'],
  ] as const
  // Positions of this type are listed in a table of their own, whatever their repair code.
  await open(
    ...rows.map(([dvn, code, processName]) => graphical(dvn, code, { type: inputTypes.PM_NOTALLOWED, processName })),
  )
  all('#invalidPosTable th')
    .find(({ textContent }) => textContent.includes('Description'))!
    .click()
  // Takes the part number and the letter of the repair code from the text of each row.
  const codes = () =>
    all('#invalidPosTable tbody tr').map(({ innerText }) => innerText.match(/\d+\s+\w/)![0].split(/\s+/))
  await expect.poll(codes).toEqual([
    ['56', 'E'],
    ['55', 'E'],
    ['55', 'I'],
    ['1234', 'I'],
  ])
})

test('an empty price says what counts: that of the catalogue, also for risk work, or none', async () => {
  const { partsByDvn } = selectablePartsData
  Object.assign(partsByDvn[1234]!, { priceLeft: 90, rcsLeft: ['E', 'R'] })
  await open(graphical(1234, 'R'), graphical(55, 'E'))
  expect(price('Door').placeholder).toBe('90,00')
  // A part from another series has no price that could count, so the hint changes even though 90
  // is still in the catalogue.
  partsByDvn[1234]!.otherSeries = true
  damageScope.updatePositions()
  expect(price('Door').placeholder).toBe('No price')
  // The hint stands in the input alone; the cell must not repeat it as text.
  expect(price('Door').closest('td')!.innerText.trim()).toBe('')
})

test('the time of work that counts by the piece says so, unlike that of typed parts', async () => {
  const work = { amount: 3, price: 7.9, manualWorkTime: 1, time: 0.2 }
  // The two differ only in name and type, so the type alone decides whether the time counts per
  // piece.
  await open(manual('Plate holder', 'E', { ...work, type: inputTypes.IFL }), manual('Clip', 'E', work))
  const saysSo = (id: string) => all(`#workPosTable td:has(#${id})`).map((cell) => cell.innerText.includes('per unit'))
  expect(['zidAdDS_pos_0-workTimeHours', 'zidAdDS_pos_1-workTimeHours'].flatMap(saysSo)).toEqual([true, false])
})

test('beside the price of one piece stands a quantity that has no input in the list', async () => {
  const hire = { amount: 3, price: 49 }
  const parts = [manual('Clip', 'E', hire), manual('Hire', 'N', hire), manual('Towing', 'N', { ...hire, amount: 1 })]
  await open(...parts, graphical(1234, 'E', { amount: 2.5 }))
  const besidePrice = (text: string) => price(text).closest('td')!.innerText.trim()
  // The clip has its quantity in an input, and a quantity of 1 needs no mention. The other two are
  // told beside the price, a broken one with two decimals.
  expect(['Clip', 'Hire', 'Towing', 'Door'].map(besidePrice)).toEqual(['', 'Quantity: 3', '', 'Quantity: 2,50'])
})

test('flat wages are sorted by their amount, however high', async () => {
  const flat = (dvn: number, workFlatRate: number) => graphical(dvn, 'I', { manualWorkTime: 2, workFlatRate })
  // Sorted as displayed text, the amount of 1.2 million would come before 99,999.99.
  await open(flat(55, 100_000), flat(1234, 99_999.99), flat(56, 1_200_000))
  const dvns = () => all('#workPosTable .zidAdDSDvnCell').map(({ textContent }) => textContent)
  all('#workPosTable th')
    .find(({ textContent }) => textContent.includes('Work entered as'))!
    .click()
  await expect.poll(() => dvns().slice(1)).toEqual(['1234', '55', '56'])
})

test('input survives when the server answers to an earlier save', async () => {
  await open(graphical(55, 'E'), graphical(1234, 'E', { price: 10 }))
  await userEvent.fill(price('Door'), '20')
  // This invalid entry must vanish together with its position, or it would block every later save
  // without being seen.
  await userEvent.fill(price('Lamp'), 'x')
  // The lamp is gone, and the numbers of all others have changed.
  loadPositions(graphical(1234, 'E', { price: 10, lnr: 101 }), bulb)
  damageScope.updatePositions()
  // The door was second and is now first, yet its unsaved 20 has followed it.
  expect([price('Door').value, damageScope.hasInputErrors()]).toEqual(['20', false])
  expect(damageScope.saveModifications()).toBe(true)
  expect(stored('price')).toEqual([[20], [5]])
})

const edit = (table: string): void => all(`#${table}PosTable [data-action="damageScope.editPosition"]`)[0]!.click()

test('a menu that opens over the list is not covered by its headings', async () => {
  await open(graphical(1234, 'E'))
  // The menu comes after the list and has no `z-index`. It covers the headings only if their own
  // stacking does not reach beyond the list.
  const menu = document.createElement('div')
  Object.assign(menu.style, { position: 'absolute', inset: '0' })
  document.body.append(menu)
  const { x, y } = all('#materialPosTable th')[0]!.getBoundingClientRect()
  expect(document.elementFromPoint(x + 5, y + 5)).toBe(menu)
})

test('two quick taps on a checkbox open nothing', async () => {
  await open(graphical(1234, 'E', { price: 10 }))
  const [checkbox] = all('#materialPosTable .zidAdExtSelCheckbox')
  // A double click on a row opens its position, so the checkbox has to keep its two clicks to
  // itself.
  await userEvent.dblClick(checkbox!)
  expect(coordinator.showExtendedPartSelectionForPosition).not.toHaveBeenCalled()
  await userEvent.dblClick(checkbox!.closest('tr')!.querySelector('.zidAdDSNameCell')!)
  expect(coordinator.showExtendedPartSelectionForPosition).toHaveBeenCalledOnce()
})

test('a position opens where its kind is edited, once the input is settled', async () => {
  await open(graphical(1234, 'E', { price: 10 }), manual('Polish', 'N', { price: 1 }))
  edit('material')
  expect(coordinator.showExtendedPartSelectionForPosition!.mock.lastCall).toEqual([
    null,
    positionsData.currentPositions[0],
  ])

  await userEvent.fill(price('Polish'), '2')
  // The price of 2 is not saved yet, so nothing opens; the one call that is counted is the one
  // from before.
  edit('work')
  expect(coordinator.showExtendedPartSelectionForPosition).toHaveBeenCalledOnce()
  expect(await confirmMessage()).toContain('not saved yet')

  // The phone has no button for it.
  browserData.mobileMode = true
  // In mobile mode pending input does not hold the dialog back. It is saved on the way, as the
  // stored name and price show below.
  await userEvent.fill(nameIn('material', 'Polish'), 'Polish all')
  all('#materialPosTable [data-action="damageScope.editPosition"]')[1]!.click()
  expect(coordinator.showEditDialog!.mock.lastCall).toEqual([positionsData.currentPositions[1]])
  expect(stored('processName', 'price')[1]).toEqual(['Polish all', 2])
})

// The position is listed in both modes, but in the app it has no button.
test.each([
  [false, 1],
  [true, 0],
])('in the app (%s) goodwill has %i ways to open it', async (mobileMode, ways) => {
  browserData.mobileMode = mobileMode
  await open(graphical(1234, 'I', { type: inputTypes.OPEL_GOODWILL, processName: 'Rust', time: 1 }))
  expect(document.body.textContent).toContain('Rust')
  expect(all('[data-action="damageScope.editPosition"]')).toHaveLength(ways)
})

test('a kind that has no panel is listed without a way to open it', async () => {
  await open(graphical(1234, 'N', { type: inputTypes.MAINTENANCE, price: 5 }))
  expect([all('#materialPosTable tbody tr').length, all('[data-action]').length]).toEqual([1, 0])
})

test('the paint work is shown as its method asks, also when that changes', async () => {
  await open(graphical(1234, 'L', { lacquerLevel: 2 }))
  // The number of headings stands for the columns of the method. An update has to rebuild them, as
  // new rows alone would not fit.
  const headers = () => all('#lacquerPosTable th').length
  expect(headers()).toBe(5)
  activityRelatedData.EuroLacquerFactor = { calculationType: 0, materialMode: 0 }
  damageScope.updatePositions()
  expect(headers()).toBe(11)
  activityRelatedData.EuroLacquerFactor = { calculationType: 1 }
  damageScope.updatePositions()
  expect(headers()).toBe(10)
})

test('the price of material can be read on a tablet, also where the other rows have a painted area', async () => {
  // The width matters here: the table has to fit into it without scrolling sideways.
  await page.viewport(1180, 820)
  activityRelatedData.ManufacturerLacquerFactor = { calculationType: 0, materialMode: 0 }
  await open(manual('Film', 'L', { lacquerMaterial: 140.5, manualWorkTime: 1, time: 1.2 }))
  // This input also serves the painted area of other rows, so its width has to suffice for an
  // amount of money.
  const material = all('#lacquerPosTable [id$="-lacquerSurface"]')[0]!
  expect(material.value).toBe('140,50')
  // Text that is cut off would make the content wider than the input.
  expect(material.scrollWidth).toBeLessThanOrEqual(material.clientWidth)
  const { scrollWidth, clientWidth } = document.querySelector('#lacquerPosTable')!.parentElement!
  expect(scrollWidth).toBeLessThanOrEqual(clientWidth)
})

/**
 * Gives the visible texts of the first row, with white space reduced to single spaces and empty
 * cells left out. Values of inputs are missing from it.
 */
const cells = (table: string) =>
  all(`#${table}PosTable tbody tr:first-child td`).flatMap(
    ({ innerText }) => innerText.trim().replaceAll(/\s+/g, ' ') || [],
  )

// Each case names the table in which its position has to appear, and the texts that can be read
// there.
test.each<[string, string, RepairPosition, string[]]>([
  [
    'dents that are pressed at a price',
    'hail',
    graphical(1234, 'I', { type: inputTypes.HAIL_DAMAGE, costComparision: 1, dentsCount: 7, price: 90, time: 2 }),
    ['1234', 'Door', 'Press out', '7', '* 90,00 EUR'],
  ],
  [
    'dents that are pressed before painting',
    'hail',
    graphical(55, 'I', { type: inputTypes.HAIL_DAMAGE, costComparision: 3, method: 2, dentsCount: 7, prePressTime: 2 }),
    ['55', 'Lamp', 'Press out, then paint', '7', '2,00 h'],
  ],
  [
    'a position that is left out',
    'removed',
    graphical(55, 'E', { type: inputTypes.REMOVED, processName: 'Lamp', parentProcessNumber: 1234, removedCombi: 2 }),
    ['55', 'E', 'Lamp', '1234', 'Contained in the work'],
  ],
  [
    'a position that is not allowed',
    'invalid',
    graphical(55, 'E', { type: inputTypes.PM_NOTALLOWED, processName: 'Lamp', price: 9, time: 1 }),
    ['55', 'E', 'Lamp', '9,00', '1,00 h'],
  ],
  [
    'material for maintenance',
    'material',
    graphical(0, 'E', { type: inputTypes.MAINTENANCE, processName: 'Oil', location: 2 }),
    ['E', 'Oil', 'Group 6'],
  ],
  [
    'a worn part',
    'material',
    graphical(55, 'E', { wearGroup: '3', wearAdditional: 5, wearAge: 4, wearMileage: 60000 }),
    ['55', 'E', 'Lamp', 'Group 3 5,0%, 4 years / 60.000 km'],
  ],
])('%s is told in its table', async (_, table, position, texts) => {
  configurationData.wearCalculation = true
  await open(position)
  expect(cells(table)).toEqual(texts)
})

test('what is painted is told by the lacquer method of the country', async () => {
  activityRelatedData.CzLacquerFactor = {}
  // The position has values for both methods at once, so what is shown can depend only on the
  // method that is set.
  await open(graphical(1234, 'L', { piezasOP: 'SN', lacquerFinishCzReplace: 'LT', lacquerMaterial: 12, time: 1.5 }))
  expect(cells('lacquer').at(-1)).toMatch(/^Finish: ./)
  // The former method has to be taken away, not just joined by the new one.
  activityRelatedData.CzLacquerFactor = null
  activityRelatedData.CesvimapLacquerFactor = {}
  damageScope.updatePositions()
  expect(cells('lacquer').at(-1)).toBe('Paint material: 12,00 Painting time: 1,50 h')
})

test('a calculation that may only be viewed shows its values, and takes no input', async () => {
  configurationData.readOnly = true
  await open(graphical(1234, 'E', { price: 10 }), bulb)
  expect(all<HTMLInputElement>('table input').map(({ value }) => value)).toContain('10,00')
  // Looks for controls that would still accept something; the values themselves remain in their
  // inputs.
  expect(all('table :is(input:read-write, select:enabled)')).toEqual([])
  // The click must have no effect, as a row that is ticked could be deleted.
  tick('material', 'Door')
  expect([damageScope.isDeletePossible(), damageScope.hasModifications()]).toEqual([false, false])
})

test('an empty list says so', async () => {
  // The tab counts as displayed without positions, too; otherwise `open` would wait in vain.
  await open()
  expect([shownTables(), document.body.innerText.trim()]).toEqual([
    [],
    expect.stringContaining('Choose a damaged part'),
  ])
})
