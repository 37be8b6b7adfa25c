/*
 * Types into the panels for additional work and for work by the piece as a user would, then
 * compares what the inputs show with what a submit writes into the repair position. Each `show`
 * draws into the shared `element` and returns the position together with its panel, so a test can
 * open, type, submit and open again. The number format and the time units are set before every
 * test, and the expected texts depend on them. What recurs is that displayed values are rounded
 * while stored ones keep their full precision.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { provide } from '../../../modules.ts'
import type { SimpleDetailOptions } from '../../dialog/detailPanels.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { addDialogData, type AdditionalRepairProcess } from '../../model/addDialogData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { openPageForAddDialog } from '../../testing/addDialog.ts'
import { enter, find } from '../../testing/dialogs.ts'
import { additionalPosDetails } from './additionalPosDetails.ts'
import { simplePosDetails } from './simplePosDetails.ts'

let element: HTMLElement

beforeEach(async () => {
  await openPageForAddDialog()
  // With these separators "2,5" is read as 2.5, and amounts of money are shown as "4,00".
  Object.assign(localizationData, { decimalSeparator: ',', thousandsSeparator: '.', currency: 'EUR' })
  // Ten units make an hour and units have no decimals, so 1,50 hours stand beside 15 units.
  Object.assign(vehicleDependentData, { timeUnits: 'WU', timeUnitsPerHour: 10, timeUnitsDecimals: 0 })
  element = document.body.appendChild(Object.assign(document.createElement('dialog'), { open: true }))
})

const values = (...ids: string[]) => ids.map((id) => find(id).value)
/**
 * Gives the ids that are locked instead of a yes or no, so a failed comparison names the field. A
 * select has no `readOnly`, hence the second check.
 */
const locked = (...ids: string[]) => ids.filter((id) => find(id).readOnly || find(id).disabled)
/**
 * Takes only the first text node, which leaves out any elements that follow it inside the label.
 */
const labelOf = (id: string) => find(`${id}Row`).querySelector('label')!.firstChild!.textContent

describe('additional work', () => {
  // The stored values are spread into a new object, so opening a panel with the position of an
  // earlier one leaves that position untouched. The default `dvn` and `rc` form the key '99031/A'
  // under which the test of supplies registers its items.
  function show(rules: Partial<AdditionalRepairProcess>, stored: Partial<RepairPosition> = {}) {
    const process = { dvn: 99031, rc: 'A', desc: 'Change oil', stnr: 7, ...rules }
    const position: RepairPosition = { type: inputTypes.ADDITIONAL, repairCode: process.rc, ...stored }
    return { position, panel: additionalPosDetails.getInstance(element, position, process, '') }
  }

  // The middle column is the unit price and the total. 10 for 2.5 units gives 4,00 each; 10 for 3
  // shows 3,33 but stores 10 / 3. An amount of 0 can't be divided by, so the unit price stays
  // empty and the total itself is stored, as it is without an amount.
  test.each<[Record<string, string>, string[], Partial<RepairPosition>]>([
    [{ Units: '2,5', Price: '10' }, ['4,00', '10'], { amount: 2.5, price: 4 }],
    [{ Units: '3', Price: '10' }, ['3,33', '10'], { amount: 3, price: 10 / 3 }],
    [{ PricePerUnit: '4' }, ['4', '4,00'], { amount: null, price: 4 }],
    [{ Price: '9' }, ['', '9'], { amount: null, price: 9 }],
    [{ Units: '0', Price: '9' }, ['', '9'], { amount: 0, price: 9 }],
    [{ Units: '2' }, ['', ''], { amount: 2, price: null }],
  ])('typing %o', (typed, prices, stored) => {
    // With '+' the price may stay empty, as the last case shows; with '*', used further down, an
    // empty one is refused.
    const { position, panel } = show({ price: '+' })
    // The fields are filled in the order of the object's keys. It matters, because the price typed
    // last is the one that the other follows.
    for (const [id, text] of Object.entries(typed)) enter(id, text)
    expect(values('PricePerUnit', 'Price')).toEqual(prices)
    expect(panel.submitRcData()).toEqual([])
    expect(position).toMatchObject(stored)
  })

  test('a total shared by three comes back as it was typed', () => {
    const { position, panel } = show({ price: '+' }, { amount: 3, price: 10 / 3 })
    expect(values('PricePerUnit', 'Price')).toEqual(['3,33', '10,00'])
    panel.submitRcData()
    // The comparison is exact. A price read back from the shown 3,33 would make the total 9,99.
    expect(position.price).toBe(10 / 3)
  })

  test('work without inputs loses its time and keeps its material', () => {
    // The rules name neither price nor time, so the panel consists of the description alone. The
    // submit still clears the time, while amount and price pass through as stored.
    const { position, panel } = show({}, { time: 1, manualWorkTime: 1, amount: 2, price: 5 })
    expect([element.textContent, panel.submitRcData()]).toEqual(['Change oil', []])
    expect(position).toMatchObject({ processName: 'Change oil', time: null, manualWorkTime: 0, amount: 2, price: 5 })
  })

  test('all errors are told together, and the price stays', () => {
    const { position, panel } = show({ price: '*', time: '*' }, { price: 5 })
    enter('Price', '')
    enter('Units', 'x')
    // One submit yields three errors: an unreadable quantity, a mandatory price that was emptied,
    // and a mandatory time that was never entered. The part before the colon is the label of the
    // field.
    expect(panel.submitRcData().map((error) => error.split(':')[0])).toEqual(['Quantity', 'Price, net', 'Working time'])
    expect([position.price, find('Units').matches('.zidAdInputInvalid')]).toEqual([5, true])
  })

  test('a supply fixes what it states and asks for the rest', () => {
    const items = [
      { name: '<b>5W</b>', price: 1.23, amount: 2.5 },
      { name: '0W', price: 2, unitAttr: 'KG' },
    ]
    // The first item has no unit of its own and falls back to 'L', the unit of the whole entry;
    // the second brings 'KG'.
    addDialogData.initializeData({
      allUnits: ['STCK', 'L', 'KG'],
      operatingSupplies: { '99031/A': { items, unit: 'L' } },
    })
    const { position, panel } = show({ price: '+', unitAttr: 'TEIL' })
    const inputs = ['Units', 'PricePerUnit', 'Price']
    expect(values('materialQuantityUnit')).toEqual(['STCK'])
    // The second supply states a price but no amount. Both prices are therefore locked, and the
    // quantity is open and has to be entered.
    enter('Template', 1)
    expect([locked(...inputs), labelOf('Units')]).toEqual([['PricePerUnit', 'Price'], 'Quantity (kg)'])
    expect(panel.submitRcData()).toEqual(['Quantity: Please enter a value.'])
    enter('Template', 0)
    expect([values(...inputs), locked(...inputs)]).toEqual([['2,50', '1,23', '3,08'], inputs])
    expect([labelOf('PricePerUnit'), panel.submitRcData()]).toEqual(['Price, net (EUR/l)', []])
    // 2.5 × 1.23 is 3.075, which is rounded to 3,08. The stored unit price is that total shared
    // out again, 3.08 / 2.5 = 1.232, and not the 1.23 of the supply.
    expect(position).toMatchObject({ processName: '<b>5W</b>', processNameTextNumber: null, price: 3.08 / 2.5 })

    const again = show({ price: '+', unitAttr: 'TEIL' }, position)
    expect(values('Template', 'materialQuantityUnit')).toEqual(['0', 'L'])
    enter('Template', 0)
    // Going back to no supply unlocks the inputs and keeps the price, but name, text number and
    // unit become those of the process again.
    enter('Template', -1)
    expect([values('Price'), locked(...inputs), again.panel.submitRcData()]).toEqual([['3,08'], [], []])
    expect(again.position).toMatchObject({
      processName: 'Change oil',
      processNameTextNumber: 7,
      materialQuantityUnit: 'STCK',
    })
  })

  test('a filling quantity becomes the amount', () => {
    addDialogData.fillingQuantities = [{ type: 1, value: 4.5 }]
    // This controller chooses 4.5 at once, so the click alone completes the choice.
    provide('zod.controller.mainEventController', {
      showFillingQuantities: (_types, choose) => choose!({ amount: 4.5 }),
    })
    show({ price: '+', dvn: 99032 })
    expect(find('FillingQuantities')).toBeNull()
    show({ price: '+' }, { amount: 1, price: 10 })
    find('FillingQuantities').click()
    // The unit price of 10 holds and the total follows: 4.5 × 10 = 45.
    expect(values('Units', 'Price')).toEqual(['4,50', '45,00'])
  })

  test('painting starts with the first level, and has no catalogue time unless the part is off', () => {
    activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
    vehicleDependentData.lacquerLevelConvMetal = { 1: 2 }
    const { position, panel } = show({ rc: 'L', time: '+' })
    // Nothing has been submitted yet: drawing the panel already writes the level into the
    // position.
    expect([position.lacquerLevel, find('DefaultTime')]).toEqual([2, null])
    enter('LacquerLevel', 3)
    expect([panel.submitRcData(), position.lacquerLevel]).toEqual([[], 3])
    show({ rc: 'M', time: '+', workTime: 4 })
    // `workTime` is shown as it is, so it counts units and is not multiplied by the ten units of
    // an hour.
    expect(find('DefaultTime').textContent).toBe('4 WU')
  })

  test('a calculation that may only be viewed is not written to', () => {
    // Has to be set before the panel is drawn, because the controls are locked while the rows are
    // drawn.
    configurationData.readOnly = true
    const { position, panel } = show({ price: '*', time: '*' }, { price: 5 })
    expect(locked('Units', 'Price', 'TimeHours')).toHaveLength(3)
    // The missing time would be refused otherwise. The name stays undefined because no submitter
    // runs.
    expect([panel.submitRcData(), position.processName]).toEqual([[], undefined])
  })
})

describe('work by the piece', () => {
  // By default the position holds the price and the hours of one unit: 2 units at 10 and 0.5 hours
  // show totals of 20,00, 1,00 hour and 10 units.
  function show(stored: Partial<RepairPosition> = {}, options: SimpleDetailOptions = {}) {
    const position: RepairPosition = {
      type: inputTypes.IFL,
      repairCode: 'E',
      amount: 2,
      price: 10,
      time: 0.5,
      ...stored,
    }
    const panel = simplePosDetails.getInstance(element, position, '', {
      savedPrice: 'unit',
      multiplyWork: true,
      ...options,
    })
    return { position, panel }
  }

  beforeEach(() => void (addDialogData.iflPositions = [{ dvn: 5, rc: 'E', desc: 'Wax', descSupply: '<i>Remover</i>' }]))

  // A typed total is divided by the amount before it is stored: 25 for 2 gives 12.5, and 3 hours
  // for 4 give 0.75. Without an amount the price total is empty, but the time shown is that of one
  // unit. With an amount of 0 the typed hours can't be shared out, so the stored 0.5 stays.
  test.each<[Record<string, string>, string[], Partial<RepairPosition>]>([
    [{}, ['20,00', '1,00', '10'], { amount: 2, price: 10, time: 0.5, isManualWorkTime: 1 }],
    [{ Amount: '3' }, ['30,00', '1,50', '15'], { amount: 3, price: 10, time: 0.5 }],
    [{ Amount: '' }, ['', '0,50', '5'], { amount: null, price: 10 }],
    [{ Price: '25' }, ['25', '1,00', '10'], { price: 12.5 }],
    [{ Amount: '3', Price: '10', TimeHours: '1' }, ['10', '1', '10'], { price: 10 / 3, time: 1 / 3 }],
    [{ Amount: '3', PricePerUnit: '3,33' }, ['9,99', '1,50', '15'], { price: 3.33 }],
    [{ Amount: '4', TimeHours: '3' }, ['40,00', '3', '30'], { time: 0.75 }],
    [{ Amount: '0', TimeHours: '3' }, ['0,00', '3', '30'], { time: 0.5 }],
    [{ TimePerUnitUnits: '7' }, ['20,00', '1,40', '14'], { time: 0.7 }],
    [{ TimeHours: '1:30' }, ['20,00', '1,50', '15'], { time: 0.75 }],
    [{ TimeHours: '' }, ['20,00', '', ''], { time: null, isManualWorkTime: 0 }],
  ])('typing %o', (typed, totals, stored) => {
    const { position, panel } = show()
    for (const [id, text] of Object.entries(typed)) enter(id, text)
    // The totals are read after the submit, since that also turns a time like "1:30" into 1,50
    // when the field was never left.
    expect(panel.submitRcData()).toEqual([])
    expect(values('Price', 'TimeHours', 'TimeUnits')).toEqual(totals)
    expect(position).toMatchObject(stored)
  })

  // A price of 0 does not count as a price, so one without a time is refused. An unreadable time
  // gives only its own error, not also the one about both being absent.
  test.each<[Record<string, string>, string]>([
    [{ PricePerUnit: '0', TimeHours: '' }, 'Please enter a working time or a price.'],
    [{ PricePerUnit: '', TimeHours: 'x' }, 'Working time'],
    [{ Price: 'x' }, 'Price, net'],
    [{ Amount: '' }, 'Quantity'],
    [{ PricePerUnit: '-5' }, 'Price, net'],
    [{ TimePerUnitHours: '-0,5' }, 'Working time'],
  ])('%o is refused', (typed, error) => {
    const { panel } = show({}, { amountMandatory: true })
    for (const [id, text] of Object.entries(typed)) enter(id, text)
    expect(panel.submitRcData().map((text) => text.split(':')[0])).toEqual([error])
  })

  test('totals that three do not share evenly outlast another OK', () => {
    const { position, panel } = show({ amount: 3, price: 10 / 3, time: 1 / 3 })
    expect(values('PricePerUnit', 'Price', 'TimeHours')).toEqual(['3,33', '10,00', '1,00'])
    // Nothing was typed, so the thirds must come back unrounded and not as the 3,33 on display.
    expect([panel.submitRcData(), position.price, position.time]).toEqual([[], 10 / 3, 1 / 3])
  })

  test('totals can be locked, or be what is stored', () => {
    show({}, { totalPriceEdit: false, totalTimeEdit: false })
    const totals = ['Price', 'TimeHours', 'TimeUnits']
    expect(locked('PricePerUnit', 'TimePerUnitHours', ...totals)).toEqual(totals)
    // Here the stored 10 is the total, so one of 2 units costs 5,00 and 3 units store 15. The time
    // is not multiplied and stays 0.5 whatever the amount.
    const { position, panel } = show({}, { savedPrice: 'total', multiplyWork: false })
    expect(values('PricePerUnit')).toEqual(['5,00'])
    enter('Amount', 3)
    expect([panel.submitRcData(), position.price, position.time]).toEqual([[], 15, 0.5])
  })

  test('work without a price field keeps its price, and names its supply', () => {
    const { position, panel } = show({ repairCode: 'A', time: null, processNumber: 5 })
    expect([find('Price'), panel.submitRcData(), position.price]).toEqual([null, [], 10])
    // The supply is found although its entry has the code 'E' and the position 'A'. Tags that turn
    // up in `textContent` were written as text and not as elements.
    expect(find('zidAdIflComment')).toMatchObject({ hidden: false, textContent: '<i>Remover</i>' })
  })
})
