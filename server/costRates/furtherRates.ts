/** What a further calculation of the same repair begins with, and how it goes with corrections of that. */
import { codeOf, valueAt } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { includes, labourType, lumpSumType, materialChoices, methodPath } from './caseBindings.ts'
import { unitsPerHourIn, type CaseRates } from './caseRates.ts'
import { offeredRatesIn } from './formerShop.ts'
import { rememberTypedRates } from './typedRates.ts'

export const methodOf = (rates: CaseRates): unknown => codeOf(valueAt({ ...rates }, methodPath))

const consumables = ['consumablesType', 'consumablesPercentage', 'consumablesWagePercentage']
const paintShares = [
  'lacquerMaterialIndex',
  'lacquerMaterialChargePerPoint',
  'lacquerDisposalCosts',
  'lacquerLeadTimePercentage',
  'lacquerLeadTimeMetal',
  'lacquerLeadTimePlastic',
]

/** Whether a discount is an amount, which is given once, and otherwise its percentage. */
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

/** By what the paint material is charged, unless that is a lump sum. */
function chargeOfMaterial(former: CaseRates): string[] {
  const choice = materialChoices[String(methodOf(former))]
  if (!choice) return []
  const isChosen = (path: string): boolean => valueAt({ ...former }, path) === 1
  const isLumpSum = isChosen(labourType) || (isChosen(choice) && isChosen(lumpSumType))
  return isLumpSum ? [] : [includes, choice, lumpSumType, 'repair_parameters/lacquerMaterialPercentage']
}

/** Shares hold for further work, too. A transport or a lump sum is paid once. */
export function sharesForFurther(former: CaseRates, calculation: CaseRates): string[] {
  const isLumpSum = former.repair_parameters.consumablesType === 0
  const isSameMethod = methodOf(former) === methodOf(calculation)
  const parameters = ['partsCorrection', ...(isLumpSum ? [] : consumables), ...(isSameMethod ? paintShares : [])]
  const ofDiscounts = [...discounts, ...(isSameMethod ? paintDiscounts : [])].flatMap(([choice, percentage]) => [
    `additional_parameters/${choice}`,
    `repair_parameters/${percentage}`,
  ])
  return [
    ...parameters.map((name) => `repair_parameters/${name}`),
    ...ofDiscounts,
    ...(isSameMethod ? chargeOfMaterial(former) : []),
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

type Section = 'repair_wages' | 'repair_parameters' | 'additional_parameters'

/** Calculations that have begun with the rates of this one have them corrected, too, but for what was typed there. */
export function correctFurther(
  record: CaseRecord,
  before: Calculation,
  calculation: Calculation,
  contract?: Contract,
): void {
  const isSame = (other: Calculation): boolean => unitsPerHourIn(other) === unitsPerHourIn(calculation)
  // Another paint method, or the unit of time, changes rates that nobody has corrected.
  if (!isSame(before) || methodOf(before) !== methodOf(calculation)) return
  for (const further of record.calculations.calculations) {
    if (further.begun_with !== calculation.id || !isSame(further)) continue
    const former = structuredClone(further)
    for (const path of ratesForFurther(record, calculation, further, contract)) {
      const [old, now, held] = [before, calculation, further].map((own) => valueAt(own, path))
      const [section, name] = path.split('/') as [Section, string]
      // Before it is calculated, it lacks the wages that nobody had typed.
      const isOwn = codeOf(held) !== codeOf(old) && (section !== 'repair_wages' || name in further.repair_wages)
      if (isOwn || codeOf(now) === codeOf(old)) continue
      further[section][name] = structuredClone(now)
    }
    rememberTypedRates(record, former, further, contract)
    correctFurther(record, former, further)
  }
}
