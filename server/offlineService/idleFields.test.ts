/*
 * Checks the list of idle fields against the calculation itself. Each row computes a contract with
 * and without one changed field, and the net sums may be equal only where the field is marked idle
 * for that profile and repair code.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, door } from '../calculation/testing/testContract.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { idleFieldsOf } from './idleFields.ts'

/**
 * The amount is idle only on a line without a part, and the check below ignores that flag, so the
 * row has to bring such a line.
 */
const line = { type: 2, processNumber: 0, processName: 'Spoiler', time: 2, manualWorkTime: 1 } as const

test.each<[ProfileName, string, string, Partial<RepairPosition>, Partial<RepairPosition>]>([
  ['italy', 'workLevel', 'E', {}, { workLevel: 2 }],
  ['standard', 'workLevel', 'E', {}, { workLevel: 2 }],
  ['italy', 'workType', 'A', {}, { workType: 1 }],
  ['standard', 'workType', 'A', {}, { workType: 1 }],
  ['italy', 'workType', 'E', {}, { workType: 1 }],
  ['standard', 'amount', 'L', line, { amount: 3 }],
  ['standard', 'amount', 'E', {}, { amount: 3 }],
])('in the profile %s the field %s of work "%s" is marked exactly when it changes no amount', (...row) => {
  const [profile, field, code, own, change] = row
  const contract = contractWith([door(code, own)], {}, { profile })
  // An entry without repair codes counts for every code. "LM" includes "L" but not "E".
  const isMarked = idleFieldsOf(contract).some(
    (idle) => idle.field === field && (idle.repairCodes?.includes(code) ?? true),
  )
  const changed = { ...contract, positions: [door(code, { ...own, ...change })] }
  expect(calculate(changed).net === calculate(contract).net).toBe(isMarked)
})
