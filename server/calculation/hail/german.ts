/** The German methods, by the same formulas as the hail panel. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import {
  calculateLacquerWage,
  calculatePressWage,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import {
  adhesive,
  bvatWork,
  takesBvatSetup,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/bvatFormula.ts'
import {
  findCivdEffort,
  hasCivdRates,
  surfaceOf,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/civdFormula.ts'
import { commissionWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/commissionFormula.ts'
import { enteredOf } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/enteredFormula.ts'
import {
  hukExtras,
  hukPrice,
  takesHukExtra,
  type HukExtra,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/hukFormula.ts'
import {
  methodKeys,
  methodOf,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/methodFormula.ts'
import { lacquerFactorName } from '../../costRates/rates.ts'
import { germanHailTables, xlkoConstants } from '../../sampleCar/hailTables.ts'
import { agreed, hailRatesOf, isFirstWith, type DentMethod } from './dentWork.ts'
import { filled, type Text, type WrittenLanguage } from '../../language.ts'

/**
 * Without set-up time and adhesive there is no note at all, rather than an empty one.
 */
function supplementNote(hasSetup: boolean, hasAdhesive: boolean): Text | undefined {
  if (hasSetup && hasAdhesive) return { en: 'with set-up time and adhesive', de: 'mit Rüstzeit und Klebematerial' }
  if (hasSetup) return { en: 'with set-up time', de: 'mit Rüstzeit' }
  return hasAdhesive ? { en: 'with adhesive', de: 'mit Klebematerial' } : undefined
}

const bvat: DentMethod = {
  block: 'HailBvat',
  // Null means that the position has no price. That test has to come before the flat wage, because
  // agreed needs a number.
  price(position, contract) {
    const data = { ...germanHailTables, xlkoConstants }
    const rates = hailRatesOf(contract)
    // Set-up time is paid once in a repair. What the position itself says is therefore replaced by
    // whether it is the first hail repair that takes it, earlier defects included.
    const isSetupTime = isFirstWith(position, contract, (own) => takesBvatSetup(own, data, rates))
    const { totalTime, amount } = bvatWork({ ...position, isSetupTime }, data, rates)
    if (amount === null) return null
    // A flat wage is passed on without hours, adhesive or note, and no discount lowers it.
    if (enteredOf(position).flatWage) return agreed(amount)
    const material = position.adhesiveMethod ? adhesive.material : 0
    // Rates come without discounts, which the calculation takes off later. Adhesive is named as
    // the undiscounted share of labour, so that just the rest is lowered.
    return {
      hours: totalTime!,
      wage: calculatePressWage(1, rates)!,
      labor: amount,
      adhesive: material,
      undiscounted: { labor: material },
      note: supplementNote(isSetupTime, Boolean(position.adhesiveMethod)),
    }
  },
}

const commission: DentMethod = {
  block: 'HailGerComm',
  // The wage is what one hour costs at these rates, and the amount stays undiscounted here. At 136
  // an hour, 2.3 hours give 312.80.
  price(position, contract) {
    const rates = hailRatesOf(contract)
    const { time, amount } = commissionWork(position, germanHailTables, rates)
    if (amount === null) return null
    if (enteredOf(position).flatWage) return agreed(amount)
    return { hours: time!, wage: calculatePressWage(1, rates)!, labor: amount }
  },
}

const extraNames: Record<HukExtra, Text> = {
  isSetupTime: { en: 'set-up', de: 'Rüstzeit' },
  finishing: { en: 'finish', de: 'Finish' },
  readError: { en: 'fault read-out', de: 'Fehlerauslese' },
}

const huk: DentMethod = {
  block: 'HailPrePress',
  price(position, contract) {
    // The extras go by the paint wage but count as labour, so no sum would take the discount on painting off them.
    const { costRateFactors } = contract
    // Spread last, the paint rates replace those of hailRatesOf and so bring their discounts back
    // in. A discount of 50 percent then makes 69 and 34.50 out of extras of 138 and 69.
    const rates = { ...hailRatesOf(contract), lacquer: costRateFactors[lacquerFactorName(costRateFactors)] }
    // Whether an extra is paid here is decided for each one separately. One repair can carry the
    // set-up while a later one carries the read-out, if the first did not ask for it.
    const paid = hukExtras.filter((extra) =>
      isFirstWith(position, contract, (own) => takesHukExtra(own, extra, germanHailTables, rates)),
    )
    // All three flags are written, also those that are false, so that an extra entered on a second
    // repair is switched off before the price is worked out.
    const flags = Object.fromEntries(hukExtras.map((extra) => [extra, paid.includes(extra)]))
    const amount = hukPrice({ ...position, ...flags }, germanHailTables, rates)
    const noteIn = (language: WrittenLanguage) =>
      ['HUK', ...paid.map((extra) => extraNames[extra][language])].join(' + ')
    // The discount on painting is already in the amount. As agreed labour it is kept out of the
    // discounts that follow, which would otherwise lower it again.
    return amount === null ? null : { ...agreed(amount), note: { en: noteIn('en'), de: noteIn('de') } }
  },
}

/** Its effort is painting, and stands there. Only a repair without an amount is listed with the work. */
const civd: DentMethod = {
  block: 'HailPrePress',
  // The amounts go to the fields for painting and none to labor. A discount on painting is thus
  // taken off the sum later, in contrast to HUK, where it is already in the price.
  price(position, contract) {
    const [effort, rates] = [findCivdEffort(position, germanHailTables), hailRatesOf(contract)]
    // Without an effort in the tables, as with too few dents, or without usable rates, as with a
    // flat paint wage, the repair has no price.
    if (!effort || !hasCivdRates(rates)) return null
    // For CIVD dentsCount is a density, the dents on a square metre, and not the number on the
    // part.
    const noteIn = (density: string): string =>
      ['CIVD', filled('{0} m²', surfaceOf(position)), filled(density, position.dentsCount ?? 0)].join(', ')
    return {
      paintHours: effort.time,
      paintWage: calculateLacquerWage(1, rates) ?? 0,
      paintLabor: calculateLacquerWage(effort.time, rates) ?? 0,
      paintMaterial: effort.material,
      note: { en: noteIn('{0} dents per m²'), de: noteIn('{0} Dellen je m²') },
    }
  },
}

const methods: Record<number, DentMethod | undefined> = {
  [methodKeys.BVAT]: bvat,
  [methodKeys.GERMAN_COMMISION]: commission,
  [methodKeys.HUK]: huk,
  [methodKeys.CIVD]: civd,
}

/**
 * Undefined for a method without an entry above, which the caller has to deal with.
 */
export const germanMethodOf = (position: RepairPosition): DentMethod | undefined => methods[methodOf(position)]
