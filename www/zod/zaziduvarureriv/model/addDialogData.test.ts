/*
 * Checks how catalogue data gets into addDialogData on demand and what can be asked of it
 * afterwards. A stubbed zavInstance records the requests, and the tests play the server by calling
 * the handlers that came with them. The model and the mobile flag are shared by the tests, so they
 * are put back after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestFailure } from '../../global/requests.ts'
import type { ZavInstance } from '../../global/zavInstance.ts'
import { addDialogData } from './addDialogData.ts'
import { browserData } from './browserData.ts'

const ajaxCall = vi.fn<ZavInstance['ajaxCall']>()
/**
 * The handlers of the latest request. Nothing is answered until a test calls one of them, which
 * leaves room to check the state in between.
 */
const answerWith = () => ajaxCall.mock.calls.at(-1)![1]!

beforeEach(() => {
  ajaxCall.mockReset()
  vi.stubGlobal('zavInstance', { ajaxCall })
})
afterEach(() => {
  browserData.mobileMode = false
  addDialogData.resetToDefaults()
  vi.unstubAllGlobals()
})

test('only what is missing is asked for, and it is there when the caller hears of it', () => {
  addDialogData.allUnits = ['STCK']
  // The expectation runs inside the callback: were the answer stored only after the call,
  // iflPositions would still be null here.
  const onSuccess = vi.fn(() => expect(addDialogData.iflPositions).toEqual([]))
  addDialogData.loadMissingData(['allUnits', 'iflPositions'], onSuccess)
  expect(onSuccess).not.toHaveBeenCalled()
  expect(ajaxCall.mock.calls[0]![0]).toMatchObject({ action: 'getAddDialogData', requiredData: ['iflPositions'] })
  answerWith().success!({ iflPositions: [] })
  // The empty list counts as present, as only null and undefined are missing, so this call
  // succeeds at once without a second request.
  addDialogData.loadMissingData(['allUnits', 'iflPositions'], onSuccess)
  expect(onSuccess).toHaveBeenCalledTimes(2)
  expect(ajaxCall).toHaveBeenCalledTimes(1)
})

test('a failed load tells the caller and changes nothing', () => {
  const onFailure = vi.fn()
  const failure = new RequestFailure(500, 'Server error', 'broken')
  addDialogData.loadMissingData(['tireData'], () => expect.unreachable(), onFailure)
  answerWith().error!(failure)
  expect(onFailure).toHaveBeenCalledWith(failure, 'Server error', failure.message)
  expect(addDialogData.hasMissingData(['tireData'])).toBe(true)
})

test('the phone has nobody to ask', () => {
  browserData.mobileMode = true
  const onSuccess = vi.fn()
  addDialogData.loadMissingData(['tireData'], onSuccess)
  expect(onSuccess).toHaveBeenCalledTimes(1)
  expect(ajaxCall).not.toHaveBeenCalled()
})

test('additional processes by part, and fillings by type', () => {
  expect(addDialogData.isAdditionalRepairProcess(99031)).toBe(false)
  expect(addDialogData.hasFillingQuantities()).toBe(false)
  const process = (rc: string, desc: string, dvn = 99031) => ({ dvn, rc, desc })
  addDialogData.initializeData({
    additionalRepairProcesses: [process('A', 'Oil'), process('A', 'Better oil'), process('E', 'Wax', 1)],
    fillingQuantities: [{ type: 1 }, { type: 3 }],
  })
  expect(addDialogData.getAdditionalRepairProcessesByDvn('99031')).toEqual({ A: process('A', 'Better oil') })
  // Undefined and [] ask for any filling at all. Types 1 and 3 are loaded, so [4, 5] finds none
  // and [3, 4] matches by its 3.
  expect([undefined, [], [4, 5], [3, 4]].map(addDialogData.hasFillingQuantities)).toEqual([true, true, false, true])
})
