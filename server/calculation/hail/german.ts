/** The German methods, by the same formulas as the hail panel. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { calculatePressWage } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import { bvatWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/bvatFormula.ts'
import { enteredOf } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/enteredFormula.ts'
import {
  methodKeys,
  methodOf,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/methodFormula.ts'
import { hailTablesOf, xlkoConstants } from '../../sampleCar/hailTables.ts'
import { profileOf } from '../../samples/profiles.ts'
import { hailRatesOf, isFirstWith, type DentMethod } from './dentWork.ts'

/** A flat wage has no time to which it could be added. */
const wantsSetup = (repair: RepairPosition) =>
  methodOf(repair) === methodKeys.BVAT && repair.isSetupTime && !enteredOf(repair).flatWage

const bvat: DentMethod = {
  block: 'HailBvat',
  price(position, contract) {
    const data = { ...hailTablesOf(profileOf(contract).country.code), xlkoConstants }
    const rates = hailRatesOf(contract)
    const isSetupTime = isFirstWith(position, contract, wantsSetup)
    const { totalTime, amount } = bvatWork({ ...position, isSetupTime }, data, rates)
    if (amount === null) return null
    if (enteredOf(position).flatWage) return { labor: amount }
    const note = isSetupTime ? { en: 'with set-up time', de: 'mit Rüstzeit' } : undefined
    return { hours: totalTime!, wage: calculatePressWage(1, rates)!, labor: amount, note }
  },
}

const methods: Record<number, DentMethod | undefined> = {
  [methodKeys.BVAT]: bvat,
}

export const germanMethodOf = (position: RepairPosition): DentMethod | undefined => methods[methodOf(position)]
