/*
 * Checks how many working days a repair takes and which loss-of-use group a vehicle falls into.
 * The first test hands bare hours to workingDaysOf, the last gives a minimal case to downtimeOf.
 * Those in between build a contract from a few positions, calculate it and pass the costs on with
 * the contract's rates. Their cases lie where the number of days turns: paint that dries, earlier
 * damage, towing and work that is paid by an amount.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from '../calculation/calculate.ts'
import { sumOfHours } from '../calculation/money.ts'
import { contractWith, door } from '../calculation/testing/testContract.ts'
import { exact } from '../costRates/rates.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { downtimeOf, workingDaysOf } from './vehicleFigures.ts'

/**
 * A unit is a twelfth of an hour, so 126 units are 10.5 hours.
 */
const hoursOf = (units: number[]): number => sumOfHours(units.map((own) => exact(own / 12)))

// 126 units are 630 minutes and 20 + 20 + 26 are 330, together 960 or exactly two days, and drying
// adds the third. One unit more makes 965 minutes, which begins another day. 96 units are 480
// minutes, one full day without paint.
test.each([
  [[126], [20, 20, 26], 3],
  [[126], [20, 20, 27], 4],
  [[96], [], 1],
])('work of %j and paint of %j units of five minutes takes %i days', (work, paint, days) => {
  const hours = { hours: hoursOf(work), paintHours: hoursOf(paint) }
  expect(workingDaysOf({ ...hours, paint: 0, lines: [] }, {})).toBe(days)
})

test.each<[string, Partial<RepairPosition>, days: number]>([
  ['at a flat wage', { manualWorkTime: 2, workFlatRate: 99 }, 2],
  ['at a flat amount with its paint', { manualWorkTime: 6, price: 200 }, 2],
  ['at level 0', { lacquerLevel: 0 }, 1],
])('the paint of a part that is painted %s dries, too', (_, own, days) => {
  const contract = contractWith([door('E'), door('L', own)])
  expect(workingDaysOf(calculate(contract), contract.costRateFactors)).toBe(days)
})

const newWing = [door('E', { processNumber: 4010 }), door('L', { processNumber: 4010 })]
const repairedDoor = (own: Partial<RepairPosition>) => [
  door('I', { manualWorkTime: 1, time: 12, ...own }),
  door('L', own),
]
// In the last row the wing comes without its paint position. The door's paint is no longer owed,
// so nothing owed has to dry and a single day is left.
test.each<[string, RepairPosition[], days: number]>([
  ['in full', [...newWing, ...repairedDoor({ preDamage: true })], 2],
  [
    'in its paint alone, which has to be renewed now',
    [door('I', { manualWorkTime: 1, time: 12 }), door('L', { preDamage: true })],
    3,
  ],
  ['to a share', [...newWing, ...repairedDoor({ preDamagePercentage: 80 })], 4],
  ['in full, beside a part that is not painted', [newWing[0]!, ...repairedDoor({ preDamage: true })], 1],
])('nobody owes days without the car for a door that was damaged before %s', (_, positions, days) => {
  const contract = contractWith(positions)
  expect(workingDaysOf(calculate(contract), contract.costRateFactors)).toBe(days)
})

test('a vehicle that was towed is repaired in no more days', () => {
  const towing: RepairPosition = {
    type: 2,
    processNumber: 0,
    repairCode: 'I',
    processName: 'Abschleppen',
    manualWorkTime: 1,
    time: 6,
  }
  // The same wing without and with the towing position; the hours of towing must not lengthen the
  // repair.
  const days = [[], [towing]].map((more) => {
    const contract = contractWith([...newWing, ...more])
    return workingDaysOf(calculate(contract), contract.costRateFactors)
  })
  expect(days).toEqual([2, 2])
})

const dents: Partial<RepairPosition> = { type: 7, repairCode: 'I', dentsSize: 20, dentsCount: 60 }
test.each<[string, Partial<RepairPosition>, days: number]>([
  ['at a price for each dent', { ...dents, method: 16 }, 4],
  ['at a flat amount for each panel', { ...dents, method: 2, manualWorkTime: 2, price: 450 }, 4],
  ['at a flat wage', { repairCode: 'I', manualWorkTime: 2, workFlatRate: 310 }, 3],
  ['painted at a flat wage', { repairCode: 'L', manualWorkTime: 2, workFlatRate: 200 }, 3],
])('eight panels %s take as long as that pays for', (_, own, days) => {
  const panels = [3010, 4010, 4011, 5010, 5011, 7010, 8010, 9010]
  const contract = contractWith(panels.map((processNumber) => door('I', { ...own, processNumber })))
  expect(workingDaysOf(calculate(contract), contract.costRateFactors)).toBe(days)
})

// Group 5 is E as new and goes down to D on the fifth anniversary, 19 November 2026. A minute
// earlier it is still E. The last row has no day of the loss, so the opening counts: 22:59 UTC is
// 23:59 at an offset of one hour, still the day before.
test.each([
  ['2026-11-19T00:00:00+01:00', '2026-12-01T08:00:00Z', 'D'],
  ['2026-11-18T23:59:00+01:00', '2026-12-01T08:00:00Z', 'E'],
  [null, '2026-11-18T22:59:00Z', 'E'],
])('a vehicle is five years old from the first minute of the day: %s, case of %s', (loss, opened, downtime_group) => {
  // Holds just what downtimeOf reads. As the vehicle is not locked, no catalogue class is looked
  // up and the entered group 5 counts.
  const record = {
    admin_data: { claim_date: loss, creation_date: opened },
    vehicle_data: { vehicle_first_registration: '2021-11-19' },
    result: { vehicle: { rental_car_group: '5' } },
    entered: { rental_car_group: {} },
  } as unknown as CaseRecord
  expect(downtimeOf(record)).toMatchObject({ downtime_group, downtime_group_excluding_age: 'E' })
})
