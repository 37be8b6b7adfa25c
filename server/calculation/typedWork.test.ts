/*
 * Checks that the wording of typed work leaves the results of `calculate` and `glassCostsOf`
 * alone, and that such work still adds its own price. Both tests compare two calculations with
 * each other instead of with fixed sums, using the same `rates`, whose extra amounts would show up
 * if a name set them off.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { hourly } from '../costRates/standardRates.ts'
import { calculate } from './calculate.ts'
import { glassCostsOf } from './glass.ts'
import { contractWith, door } from './testing/testContract.ts'

const [windscreen, sidePanel, driveAxle] = [44_910, 11_080, 12_170].map((processNumber) => door('E', { processNumber }))
const rates = {
  CalculationFactor: { vehicleTransferCost: 150 },
  SparePartFactor: { bracketSetRentCost: 300, bodyInWhiteProcurementCost: 30 },
  GlassFactor: { wage: hourly(90), transferCosts: 45, disposalCosts: 12, disableCoPayment: 2 },
}

const typed: Record<string, Partial<RepairPosition>> = {
  'further costs': { repairCode: 'N', price: 60 },
  'a new part': { repairCode: 'E', price: 400, manualWorkTime: 1, time: 2 },
  'a repair': { repairCode: 'I', manualWorkTime: 1, time: 1.5 },
  painting: { repairCode: 'L', manualWorkTime: 1, time: 1.5 },
  'work of another firm': { type: 11, repairCode: 'A', manualWorkTime: 2, workFlatRate: 160 },
}

test.each([
  'Verbringung Kamerakalibrierung',
  'Richtwinkelsatz, Miete',
  'Seitenwand rechts',
  'Windschutzscheibe',
  'Lackmaterial',
  'Achsvermessung',
  'Transfer',
])('what work is called changes no amount: %s', (name) => {
  // Five kinds of entry beside four sets of other positions give 20 rows. Each holds the kind,
  // which tells a failure apart, and three values from either calculation.
  const amountsWith = (processName: string) =>
    Object.entries(typed).flatMap(([kind, entry]) =>
      [[], [door('E'), door('L')], [windscreen!], [sidePanel!, driveAxle!]].map((marked) => {
        // The entry follows the defaults, so that work of another firm keeps its type 11.
        const position = { type: 2, processNumber: 0, ...entry, processName } as const
        const contract = contractWith([...marked, position], rates, { insurance: { deductible: { amount: 150 } } })
        const all = [calculate(contract), glassCostsOf(contract)]
        return [kind, ...all.flatMap(({ net, claim, possibleLines }) => [net, claim.gross, possibleLines.length])]
      }),
    )
  expect(amountsWith(name)).toEqual(amountsWith('Probefahrt'))
})

test('typed work adds what was typed for it, also where the rates pay for something of that name', () => {
  const netWith = (...further: RepairPosition[]) => calculate(contractWith([door('L'), ...further], rates)).net
  const calibration = { type: 2, repairCode: 'N', processName: 'Verbringung Kamerakalibrierung', price: 60 } as const
  // Only the typed 60 may be added. If the name also brought in the 150 of `vehicleTransferCost`,
  // the difference would be 210.
  expect(netWith(calibration) - netWith()).toBeCloseTo(60)
})
