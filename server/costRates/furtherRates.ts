/** What a further calculation of the same repair begins with, and how it goes with corrections of that. */
import { codeOf, valueAt } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { includes, labourType, lumpSumType, materialChoices, methodPath } from './caseBindings.ts'
import { ratesByMethodOf, shownValues, unitsPerHourIn, type CaseRates } from './caseRates.ts'
import { usualVatOf } from '../samples/profiles.ts'
import { offeredRatesIn } from './formerShop.ts'
import { rememberTypedRates } from './typedRates.ts'

export const methodOf = (rates: CaseRates): unknown => codeOf(valueAt({ ...rates }, methodPath))

const paintShares = [
  'lacquerMaterialIndex',
  'lacquerMaterialChargePerPoint',
  'lacquerDisposalCosts',
  'lacquerLeadTimePercentage',
  'lacquerLeadTimeMetal',
  'lacquerLeadTimePlastic',
  ...[1, 2, 3, 4].map((level) => `lacquerLevelPrice${level}`),
]

/** Whether a discount is an amount, and otherwise its percentage. */
const discounts = [
  ['selDiscount', 'discountPercentage'],
  ['selAppreciationParts', 'partsDiscountPercentage'],
  ['selAppreciationWages', 'repairWageDiscountPercentage'],
]
const paintDiscounts = [
  ['selAppreciationLacquerComplete', 'lacquerPaintWorkDiscountPercentage'],
  ['selAppreciationLacquerMaterial', 'lacquerMaterialDiscountPercentage'],
  ['selAppreciationLacquerWages', 'lacquerWageDiscountPercentage'],
]

interface Share {
  paths: string[]
  /** An amount takes its place. */
  isPaidOnce: boolean
}

/** What can be an amount as well. */
function sharesOrAmounts(rates: CaseRates, isSameMethod: boolean): Share[] {
  const isChosen = (path: string): boolean => valueAt({ ...rates }, path) === 1
  const consumables = ['consumablesType', 'consumablesPercentage', 'consumablesWagePercentage']
  const shares = [
    {
      paths: consumables.map((name) => `repair_parameters/${name}`),
      isPaidOnce: rates.repair_parameters.consumablesType === 0,
    },
    ...[...discounts, ...(isSameMethod ? paintDiscounts : [])].map(([choice, percentage]) => ({
      paths: [`additional_parameters/${choice}`, `repair_parameters/${percentage}`],
      isPaidOnce: isChosen(`additional_parameters/${choice}`),
    })),
  ]
  const material = materialChoices[String(methodOf(rates))]
  if (!isSameMethod || !material) return shares
  const isLabourPaidOnce = isChosen(labourType)
  return [
    ...shares,
    { paths: [includes], isPaidOnce: isLabourPaidOnce },
    {
      paths: [material, lumpSumType, 'repair_parameters/lacquerMaterialPercentage'],
      isPaidOnce: isLabourPaidOnce || (isChosen(material) && isChosen(lumpSumType)),
    },
  ]
}

type Section = 'repair_wages' | 'repair_parameters' | 'additional_parameters'
export const placeOf = (path: string): [Section, string] => path.split('/') as [Section, string]

/** In place of each lump sum stands what is usual, as further work is not paid by it. */
export function withoutLumpSums<Rates extends CaseRates>(rates: Rates, usual: (path: string) => unknown): Rates {
  const lasting = structuredClone(rates)
  for (const path of sharesOrAmounts(rates, true).flatMap(({ paths, isPaidOnce }) => (isPaidOnce ? paths : []))) {
    const [section, name] = placeOf(path)
    lasting[section][name] = usual(path) ?? null
  }
  return lasting
}

/** Shares hold for further work, too. */
export function sharesForFurther(former: CaseRates, calculation: CaseRates): string[] {
  const isSameMethod = methodOf(former) === methodOf(calculation)
  return [
    ...['partsCorrection', ...(isSameMethod ? paintShares : [])].map((name) => `repair_parameters/${name}`),
    ...sharesOrAmounts(former, isSameMethod).flatMap(({ paths }) => paths),
  ]
}

/** Where a body shop of the case has rates, the app offers these for the next calculation, and only if that has no wages yet. */
export const hasRatesToOffer = (record: CaseRecord): boolean => offeredRatesIn(record).length > 0

/** The rates of a body shop are corrected there. */
const isTyped = ({ bodyshop_id: shop }: Calculation): boolean => !shop

function ratesForFurther(
  record: CaseRecord,
  former: Calculation,
  calculation: Calculation,
  contract?: Contract,
): string[] {
  const paintType = 'repair_parameters/lacquerType'
  const isOffered = hasRatesToOffer(record) && !Object.values(calculation.repair_wages).some(Boolean)
  // A garage of the repairer database was chosen for the former one alone.
  const isOfGarage = contract?.repDbData?.taken !== undefined
  if (!isTyped(former) || !isTyped(calculation) || isOffered || isOfGarage) return [paintType]
  const isSameMethod = methodOf(former) === methodOf(calculation)
  const wages = Object.keys(former.repair_wages).filter((name) => isSameMethod || !name.startsWith('lacquer'))
  return [paintType, ...sharesForFurther(former, calculation), ...wages.map((name) => `repair_wages/${name}`)]
}

/** What stood in the place of a lump sum before it was typed. Where that isn't known, further calculations keep what they have. */
function usualIn(before: Calculation, contract: Contract | undefined): (path: string) => unknown {
  if (!contract?.copiedRates) return (path) => valueAt(before, path)
  const usual = shownValues(before, ratesByMethodOf(before, contract.copiedRates), usualVatOf(contract))
  return (path) => usual[path]
}

const isSame = (one: unknown, other: unknown): boolean => (codeOf(one) ?? null) === (codeOf(other) ?? null)

/** Calculations that have begun with the rates of this one have them corrected, too, but for what was typed there. */
export function correctFurther(
  record: CaseRecord,
  before: Calculation,
  calculation: Calculation,
  contract?: Contract,
): void {
  const isInSameUnits = (other: Calculation): boolean => unitsPerHourIn(other) === unitsPerHourIn(calculation)
  // Another paint method, or the unit of time, changes rates that nobody has corrected.
  if (!isInSameUnits(before) || methodOf(before) !== methodOf(calculation)) return
  const usual = usualIn(before, contract)
  const lasting = [before, calculation].map((own) => withoutLumpSums(own, usual))
  for (const further of record.calculations.calculations) {
    if (further.begun_with !== calculation.id || !isInSameUnits(further)) continue
    const former = structuredClone(further)
    for (const path of ratesForFurther(record, calculation, further, contract)) {
      const [old, now, held] = [...lasting, further].map((own) => valueAt(own, path))
      const [section, name] = placeOf(path)
      // Before it is calculated, it lacks the wages that nobody had typed.
      const isOwn = !isSame(held, old) && (section !== 'repair_wages' || name in further.repair_wages)
      if (isOwn || isSame(now, old)) continue
      further[section][name] = structuredClone(now)
    }
    rememberTypedRates(record, former, further, contract)
    correctFurther(record, former, further)
  }
}
