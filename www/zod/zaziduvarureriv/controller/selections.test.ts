/*
 * Checks the choices that equipmentController and the goodwill controller keep between calls. Both
 * are shared objects, so each test relies on the reset that runs before it.
 */
import { beforeEach, expect, test } from 'vitest'
import { equipmentController } from './equipmentController.ts'
import { guaranteeGoodwillSystemController as goodwill } from './guaranteeGoodwillSystemController.ts'

beforeEach(() => {
  // reset leaves the modified flag alone, as the first test shows, so the flag is cleared
  // separately.
  equipmentController.reset()
  equipmentController.setWasModified(false)
  Object.assign(goodwill, { selectedGoodwillData: {}, tempGoodwillData: {} })
})

test('equipment enters its list with the first choice and leaves the other one with the second', () => {
  equipmentController.updateEquipment([5, 6], null)
  // 5 joins deselected but also stays in selected; addSelected then takes it out of deselected
  // without listing it twice.
  equipmentController.addDeselected(5)
  expect(equipmentController.getSaveData()).toEqual({ selected: [5, 6], deselected: [5] })
  equipmentController.addSelected(5)
  expect(equipmentController.getSaveData()).toEqual({ selected: [5, 6], deselected: [] })
  equipmentController.setWasModified(true)
  equipmentController.reset()
  expect([equipmentController.hasModifications(), equipmentController.getWasModified()]).toEqual([false, true])
})

test('a goodwill choice replaces or clears its own part only', () => {
  const row = { APN: 1 }
  goodwill.saveSelection({ rulesetId: '2L', dvnMap: { 100: [row], 200: [row] } })
  goodwill.saveSelection({ rulesetId: '3L' })
  expect(goodwill.getSelection()).toEqual({ rulesetId: '2L', dvnMap: { 100: [row], 200: [row] } })
  goodwill.setTempGoodwillData({ DVN: 100, ruleset: '20.40', rulesetId: '3L', selection: [row] })
  // An empty selection removes DVN 200 and does not bring its rulesetId '2L'; DVN 300 without a
  // selection adds no entry.
  goodwill.setTempGoodwillData({ DVN: 200, ruleset: 'other', rulesetId: '2L', selection: [] })
  goodwill.setTempGoodwillData({ DVN: 300 })
  goodwill.saveSelection(goodwill.getTempGoodwillData())
  expect(goodwill.getSelection()).toEqual({ paintMaterial: '20.40', rulesetId: '3L', dvnMap: { 100: [row] } })
  goodwill.setTempGoodwillData(null)
  expect(goodwill.getTempGoodwillData()).toEqual({})
})
