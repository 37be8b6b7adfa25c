/*
 * Drives the correction of a vehicle's age and mileage through a running server's store and
 * compares the wear deducted from one replaced part. A helper creates a contract with the first
 * vehicle data, applies the corrected data with changeContract and passes the returned contract to
 * calculate. The test varies only the typed wear figures, so equal deductions show that they went
 * along with the correction.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { calculate } from '../calculation/calculate.ts'
import { inputTypes } from '../inputTypes.ts'
import { contractWith } from '../calculation/testing/testContract.ts'
import type { Factor } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { changeContract, createContract } from './contracts.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * At the creation date below, the first registration is 4 full years back and the corrected one 6.
 * The test types the same 4 and 60,000 as wear.
 */
const [registered, corrected] = [
  { firstRegistration: '2022-03-01', mileage: 60_000 },
  { firstRegistration: '2020-03-01', mileage: 90_000 },
]
const created = '2026-06-01T08:00:00Z'

/** What is deducted of a new bumper after age and mileage of the vehicle were corrected. */
function deductedAfter(more: object, factor: Factor = {}): unknown {
  const { store } = server.world
  const position = { lnr: 1, type: inputTypes.GRAPHICAL, processNumber: 1010, repairCode: 'E', wearGroup: '6', ...more }
  const contract = contractWith([position], { WearoutCalculationFactor: factor })
  const terms: Partial<Contract> = { created, order: { hasWearCalculation: true }, vehicleDetails: registered }
  createContract(store, '990001', {
    ...contract,
    ...terms,
    insurance: { ...contract.insurance, dateOfLoss: undefined },
  })
  return calculate(
    changeContract(store, '990001', (own) => void (own.vehicleDetails = { ...own.vehicleDetails, ...corrected })),
  ).deductions
}

// The first check makes sure that wear is deducted at all, as two empty lists would be equal too.
// With 1 year and 10,000 km the typed figures differ from the vehicle's 4 and 60,000, so they
// stay.
test('wear typed after the vehicle’s own age and mileage goes with their correction; that of a younger part stays', () => {
  const expected = deductedAfter({})
  expect(expected).toMatchObject([{ kind: 'wear' }])
  expect(deductedAfter({ wearAge: 4, wearMileage: 60_000 })).toEqual(expected)
  expect(deductedAfter({}, { componentsAge: 4, componentsMilage: 60_000 })).toEqual(expected)
  expect(deductedAfter({ wearAge: 1, wearMileage: 10_000 })).not.toEqual(expected)
})
