/** The panes by themselves, at the rates for glass, for an insurer that settles them apart. */
import { perHour, valueOf, withRates, type CostRates, type Factor } from '../costRates/rates.ts'
import { hourly } from '../costRates/standardRates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { dvnsOf } from '../sampleCar/records.ts'
import { carParts } from '../sampleCar/sampleCar.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { standardCostsOf, type Costs } from './calculate.ts'
import type { CostLine } from './costs.ts'
import { inputTypes } from './inputTypes.ts'
import { cents } from './money.ts'
import { noAmounts } from './pricing.ts'

const panes = new Set([...carParts.values()].filter(({ material }) => material === 'glass').flatMap(dvnsOf))
const windscreens = new Set(
  [...carParts.values()].filter(({ dvn, like }) => dvn === windscreenDvn || like === windscreenDvn).flatMap(dvnsOf),
)

/** By their rates. */
const costItems: Record<string, CostLine['name']> = {
  disposalCosts: { en: 'Disposal', de: 'Entsorgung' },
  emissionSticker: { en: 'Emission sticker', de: 'Umweltplakette' },
  glassSplinterRemoval: { en: 'Removing splinters', de: 'Glassplitter entfernen' },
  cuttingWire: { en: 'Cutting wire', de: 'Schneidedraht' },
  freightCosts: { en: 'Freight', de: 'Fracht' },
  cleaningAgent: { en: 'Cleaning agent', de: 'Reinigungsmittel' },
  sunshieldFilm: { en: 'Sun protection film', de: 'Sonnenschutzfolie' },
  towingCosts: { en: 'Towing', de: 'Abschleppen' },
  rentalVehicleCosts: { en: 'Rental car', de: 'Mietwagen' },
  transferCosts: { en: 'Transfer', de: 'Verbringung' },
  mobileServiceVehicle: { en: 'Mobile service', de: 'Mobiler Service' },
  otherPositions: { en: 'Other positions', de: 'Sonstige Positionen' },
}

const costLinesOf = (glass: Factor): CostLine[] =>
  Object.entries(costItems).flatMap(([rate, name]) => {
    const price = cents(valueOf(glass[rate]) ?? 0)
    const position = { type: inputTypes.MANUAL, repairCode: 'N', price } as const
    return price ? [{ ...noAmounts, position, block: 'common', name, unitPrice: price, additional: price }] : []
  })

const wageNames = ['mechanic', 'body', 'electric'].flatMap((kind) => [1, 2, 3, 4].map((level) => `${kind}Wage${level}`))

/** What is agreed for the whole repair does not hold for a part of it. */
function glassRatesOf({ costRateFactors: rates }: Contract): CostRates {
  const { isGlassCalculation, isGlassCalculationWithoutWork } = rates.CalculationFactor ?? {}
  const { fixedPriceDiscount, rrpIncreaseDecrease } = rates.GlassFactor ?? {}
  const wage = perHour(rates.GlassFactor, 'wage')
  return withRates(rates, {
    SparePartFactor: {
      sparePartLumpSum: null,
      ...(valueOf(rrpIncreaseDecrease) !== undefined && { increaseDecrease: valueOf(rrpIncreaseDecrease) }),
    },
    LabourCostFactor: {
      labourLumpSum: null,
      ...(wage !== undefined && Object.fromEntries(wageNames.map((name) => [name, hourly(wage)]))),
    },
    CalculationFactor: {
      ...(valueOf(fixedPriceDiscount) !== undefined && { discount: fixedPriceDiscount }),
      ...(isGlassCalculation === true && isGlassCalculationWithoutWork === true && { calculationWithoutWork: true }),
    },
  })
}

/** The values of `disableCoPayment` and `reduceCoPayment` that can hold here: there is no repair of a stone chip. */
const [newWindscreen, anyGlass] = [2, 3]

/** What the insured pays of a glass repair. */
function deductibleOf({ insurance, costRateFactors }: Contract, positions: Contract['positions']) {
  const { disableCoPayment, reduceCoPayment, coPaymentReduction } = costRateFactors.GlassFactor ?? {}
  const hasNewWindscreen = positions.some(
    ({ processNumber, repairCode }) => repairCode === 'E' && windscreens.has(Number(processNumber)),
  )
  const holds = (kind: unknown): boolean =>
    Number(kind) === anyGlass || (Number(kind) === newWindscreen && hasNewWindscreen)
  const { amount = 0, percent = 0 } = insurance.deductible ?? {}
  const reduction = holds(disableCoPayment) ? 100 : holds(reduceCoPayment) ? (valueOf(coPaymentReduction) ?? 0) : 0
  const left = 1 - Math.min(100, reduction) / 100
  return { amount: amount * left, percent: percent * left }
}

export function glassCostsOf(contract: Contract): Costs {
  const positions = contract.positions.filter(({ processNumber, parentProcessNumber }) =>
    panes.has(Number(processNumber ?? parentProcessNumber)),
  )
  const further = positions.length > 0 ? costLinesOf(contract.costRateFactors.GlassFactor ?? {}) : []
  const insurance = { ...contract.insurance, deductible: deductibleOf(contract, positions) }
  return standardCostsOf({ ...contract, costRateFactors: glassRatesOf(contract), insurance, positions }, further)
}
