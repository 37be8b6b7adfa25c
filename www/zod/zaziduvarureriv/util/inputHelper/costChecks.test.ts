/*
 * Exercises the cost warnings through the public inputHelper, with parts, wage and server answer
 * replaced by small fixed data. The checks pass one text along, so the tests feed the result of
 * one call into the next and compare the whole text at the end. Wage and formatter come from the
 * module registry, which is filled before a test and emptied after it.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { dispatcher } from '../../../global/dispatcher.ts'
import { forgetModules, load, provide } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { inputHelper } from '../inputHelper.ts'

const ajaxCall = vi.fn()
const getSelectedWagePerHour = vi.fn(() => 100 as number | null)

beforeEach(async () => {
  const messages = {
    'vehicleRepair.lbl.sparePartsPriceOEM.msg': 'price of {0}',
    'zozavarudu.lbl.otherSeriesOnly.withDVN': 'series of {0}',
    'zozavarudu.lbl.warnReplaceCheaperRepair.withDVN': '{0}: {1} <= {2}',
    'zozavarudu.lbl.warnReplaceCheaperRepairWithWork.withDVN': '{0}: {1} + {2} = {3} <= {4}',
  }
  globalThis.zavInstance = { messages, ajaxCall } as unknown as typeof zavInstance
  // A new object for each test, so the part that one test adds under 4 is gone in the next. Part 1
  // has a price to compare with, part 2 none.
  selectablePartsData.partsByDvn = { 1: { price: 300, noDefPrice: true }, 2: { noDefPrice: true, repairSet: true } }
  // The checks fetch both modules with use() and don't wait for them, so they have to be
  // registered before a check runs.
  provide('zod.model.commonFieldData', { getSelectedWagePerHour })
  await load('zod.util.formattingHelper')
})
afterEach(() => {
  forgetModules()
  // This drops the recorded calls but keeps the implementations: the wage stays 100, and counts of
  // calls start at zero.
  vi.clearAllMocks()
  browserData.mobileMode = false
})

const repair = (dvn: number, members: Partial<RepairPosition>): RepairPosition => ({
  type: 1,
  processNumber: dvn,
  ...members,
})
/**
 * 3 hours at a wage of 100 make 300, exactly the price of part 1. Equal costs already warn.
 */
const byTime = repair(1, { manualWorkTime: 1, time: 3 })

test.each([
  ['by time', { manualWorkTime: 1, time: 1.5 }, 150],
  ['by time, without one', { manualWorkTime: 1 }, null],
  ['flat wage', { manualWorkTime: 2, workFlatRate: 80 }, 80],
  ['flat price with material', { manualWorkTime: 6, price: 90 }, 90],
  ['otherwise', { manualWorkTime: 3, time: 1 }, null],
])('labour costs %s', (_, members, costs) => {
  expect(inputHelper.calculateWageCosts(repair(1, members))).toBe(costs)
})

test('labour without a known wage costs nothing that could be compared', () => {
  getSelectedWagePerHour.mockReturnValueOnce(null)
  expect(inputHelper.calculateWageCosts(byTime)).toBeNull()
})

// The first three add nothing: a price of 0 counts as given, part 2 is a repair set, and part 3 is
// unknown. At 2.9 hours the labour is 290, below 300, so the last call returns the text unchanged.
test('warnings of single positions are added up', () => {
  let text = inputHelper.checkPartPrice(repair(1, { price: 0 }), null)
  text = inputHelper.checkPartPrice(repair(2, {}), text)
  text = inputHelper.checkPartPrice(repair(3, {}), text)
  expect(text).toBeNull()
  text = inputHelper.checkPartPrice(repair(1, {}), text)
  text = inputHelper.checkRepairCosts(byTime, text)
  text = inputHelper.checkRepairCosts({ ...byTime, time: 2.9 }, text)
  expect(text).toBe('price of 1\n\n1: 300,00 EUR <= 300,00 EUR')
})

test('the price of another model series counts once it is accepted', () => {
  selectablePartsData.partsByDvn[4] = { price: 300, noDefPrice: false, otherSeries: true }
  expect(inputHelper.checkPartPrice(repair(4, {}), null)).toBe('series of 4')
  expect(inputHelper.checkPartPrice(repair(4, { crossSeries: true }), null)).toBeNull()
  // Labour of 300 would reach the price, but this check ignores crossSeries and has no price to
  // compare for such a part.
  expect(inputHelper.checkRepairCosts({ ...byTime, processNumber: 4 }, null)).toBeNull()
})

test('repairs are compared with what the server says of new parts', async () => {
  // Position 1 ties at 300. An empty answer counts as 0 + 0, which a flat rate of 0 reaches. 301
  // is above 300, and position 9 has no answer, so neither warns.
  ajaxCall.mockResolvedValue({ 1: { parts: 200, work: 100 }, 2: {}, 3: { parts: 301 } })
  const positions = [byTime, repair(2, { manualWorkTime: 2, workFlatRate: 0 }), { ...byTime, processNumber: 3 }]
  expect(
    await inputHelper.checkRepairCostsMulti([...positions, repair(9, { manualWorkTime: 1, time: 9 })], 'first'),
  ).toBe('first\n\n1: 200,00 + 100,00 = 300,00 EUR <= 300,00 EUR\n\n2: 0,00 + 0,00 = 0,00 EUR <= 0,00 EUR')
  const [request, options] = ajaxCall.mock.calls[0]!
  expect(options).toMatchObject({ type: 'POST', global: false })
  expect(JSON.parse(request.positions)[0]).toEqual({ type: 1, processNumber: 1, repairCode: 'E' })
})

test('without an answer, without positions and on the phone there is no new warning, nor a notice', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  onTestFinished(() => void vi.unstubAllGlobals())
  const ajaxErrorCallback = vi.fn()
  Object.assign(zavInstance, { ...dispatcher, ajaxCall, ajaxErrorCallback, sessionTimeoutInit() {} })
  // The real dispatcher runs behind the mock, so the rejected fetch passes through its error
  // handling while calls are still counted.
  ajaxCall.mockImplementation(dispatcher.ajaxCall)
  expect(await inputHelper.checkRepairCostsMulti([byTime], 'first')).toBe('first')
  expect(await inputHelper.checkRepairCostsMulti([], null)).toBeNull()
  browserData.mobileMode = true
  expect(await inputHelper.checkRepairCostsMulti([byTime], null)).toBeNull()
  // Only the first check asks the server; the empty list and mobile mode return before the
  // request.
  expect(ajaxCall).toHaveBeenCalledOnce()
  expect(ajaxErrorCallback).not.toHaveBeenCalled()
})
