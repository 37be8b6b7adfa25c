/*
 * Checks the labels of paint levels, the reset of a group and the switch for aqua premium, all
 * with plain records and a stand-alone formatter. The price cases go through `getLabel`, while the
 * other two first load values from repair parameters.
 */
import { expect, test } from 'vitest'
import { LacquerLevel, LacquerLevelData } from './lacquerLevels.ts'
import { PaintAllowanceCollection } from './paintAllowances.ts'

/**
 * A missing amount becomes an empty text, but 0 becomes "0.00", which lets the cases tell a price
 * of zero from no price.
 */
const wording = { qvLocaleCurrency: (amount?: number | null) => amount?.toFixed(2) ?? '', translate: String }
const prices = { price_min: 12.5, price_max: 20 }

test.each([
  [prices, false, 'Level 1 (12.50 - 20.00)'],
  [{ price_min: 12.5 }, false, 'Level 1 (12.50)'],
  [{ price_min: 0, price_max: 0 }, false, 'Level 1 (0.00 - 0.00)'],
  [{ price_max: 20 }, false, 'Level 1'],
  [{ ...prices, price_aqua_premium_min: 15 }, true, 'Level 1 (15.00)'],
  [{ ...prices, price_aqua_premium_min: 15 }, false, 'Level 1 (12.50 - 20.00)'],
  [{ ...prices, price_aqua_premium_min: 0 }, true, 'Level 1 (12.50 - 20.00)'],
])('a level with %j, aqua premium %s', (record, aquaPremium, label) => {
  expect(new LacquerLevel({ group_value: 'Level 1', ...record }, wording).getLabel(aquaPremium)).toBe(label)
})

// The parameters turn the group's 9 into 0, so "base" is neither cleared nor removed. "one" takes
// 30, "two" is absent there and keeps its 7, and "three" has no value: it is set to null but needs
// no operation.
test('a group removes the values that are set, and clears all its levels', () => {
  const lacquer_levels = [{ field_name: 'one' }, { field_name: 'two', value: 7 }, { field_name: 'three' }]
  const group = new LacquerLevelData({ field_name: 'base', value: 9, lacquer_levels }, wording)
  const parameters = { base: 0, one: 30 }
  group.initWithRepairParameters(parameters)
  expect(group.getResetPatchData(parameters)).toEqual([
    { op: 'remove', path: 'repair_parameters/one' },
    { op: 'remove', path: 'repair_parameters/two' },
  ])
  expect(parameters).toEqual({ base: 0, one: null, two: null, three: null })
})

test('aqua premium counts only while it is selected', () => {
  const allowances = new PaintAllowanceCollection([
    { lacquer_allowance_code: 'P', field_name: 'aqua' },
    { field_name: 'matt' },
  ])
  // The second call names only "aqua", which also switches "matt" off again.
  allowances.initWithRepairParameters({ matt: true })
  expect(allowances.aquaPremiumSelected()).toBe(false)
  allowances.initWithRepairParameters({ aqua: true })
  expect(allowances.aquaPremiumSelected()).toBe(true)
})
