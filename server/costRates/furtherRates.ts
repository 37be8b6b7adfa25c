/** What a further calculation of the same repair begins with, and how it goes with corrections of that. */
import { isDeepStrictEqual } from 'node:util'
import {
  chargePerPoint,
  codeOf,
  materialIndex,
  shopOptions,
  takenIn,
  valueAt,
} from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { Contract } from '../contracts/contract.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { includes, isPaint, labourType, lumpSumType, materialChoices, methodPath, typePath } from './caseBindings.ts'
import { ratesByMethodOf, shownValues, unitsPerHourIn, type CaseRates } from './caseRates.ts'
import { usualVatOf } from '../samples/profiles.ts'
import { offeredRatesIn } from './formerShop.ts'
import { lastingFields } from './lastingRates.ts'
import { exact } from './rates.ts'
import { rememberTypedRates } from './typedRates.ts'

export const methodOf = (rates: CaseRates): unknown => codeOf(valueAt({ ...rates }, methodPath))

export const haveSameShop = (one: Calculation, other: Calculation): boolean =>
  ['bodyshop_id', 'bodyshop_detail_id'].every((name) => (one[name] ?? null) === (other[name] ?? null))

/** Calculations that have begun with the `former` paint method of this one, and go with another. If the vehicle has its own, all begin with that. */
export function furtherByMethod(
  { calculations, vehicle_data }: CaseRecord,
  calculation: Calculation,
  former: unknown,
): Calculation[] {
  if (vehicle_data.vehicle_paint_method_code && !calculation.bodyshop_detail_id) return []
  return calculations.calculations.filter(
    (own) => own.begun_with === calculation.id && haveSameShop(own, calculation) && methodOf(own) === former,
  )
}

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
  ['selLacquerNFO', 'lacquerNFOPercent'],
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
  if (!isSameMethod) return shares
  const isLabourPaidOnce = isChosen(labourType)
  const ofLabour = { paths: [includes, labourType], isPaidOnce: isLabourPaidOnce }
  const material = materialChoices[String(methodOf(rates))]
  if (!material) return [...shares, ofLabour]
  return [
    ...shares,
    ofLabour,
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

/** What a body shop brings itself. Discounts and all else were entered beside its rates. */
const isOfShops = (path: string): boolean =>
  path in shopOptions ||
  path.startsWith('repair_parameters/consumables') ||
  [materialIndex, chargePerPoint, includes, labourType, lumpSumType, ...Object.values(materialChoices)].includes(path)

/** What was entered for one calculation holds for a further one, but for what is paid once. */
export function sharesForFurther(former: CaseRates, calculation: CaseRates, hasShop = false): string[] {
  const method = methodOf(former)
  const isSameMethod = method === methodOf(calculation)
  const paths = [
    ...lastingFields(method).filter((path) => path !== typePath && (isSameMethod || !isPaint(path))),
    ...sharesOrAmounts(former, isSameMethod).flatMap((share) => share.paths),
  ]
  return [...new Set(paths)].filter((path) => !hasShop || !isOfShops(path))
}

/** Where a body shop of the case has rates, the app offers these for the next calculation, and only if that has no wages yet. */
export const hasRatesToOffer = (record: CaseRecord): boolean => offeredRatesIn(record).length > 0

/** A garage of the repairer database holds for calculations that begin after its choice, and its rates are nothing for the others. */
export const isAtOtherGarage = (former: Contract | undefined, further: Contract | undefined): boolean =>
  former?.repDbData?.taken !== undefined && !isDeepStrictEqual(former.repDbData.taken, further?.repDbData?.taken)

function ratesForFurther(
  record: CaseRecord,
  before: Calculation,
  former: Calculation,
  calculation: Calculation,
  isElsewhere: boolean,
): string[] {
  if (isElsewhere) return [typePath]
  const isOffered = hasRatesToOffer(record) && !Object.values(calculation.repair_wages).some(Boolean)
  // It may have begun with what was typed there in place of a former shop's rates.
  const goesWithShop =
    haveSameShop(former, calculation) || (!calculation.bodyshop_detail_id && haveSameShop(before, former))
  if (!goesWithShop || isOffered) return [typePath, ...sharesForFurther(former, calculation, true)]
  const isSameMethod = methodOf(former) === methodOf(calculation)
  const wages = Object.keys(former.repair_wages).filter((name) => isSameMethod || !name.startsWith('lacquer'))
  return [typePath, ...sharesForFurther(former, calculation), ...wages.map((name) => `repair_wages/${name}`)]
}

/** What stood in the place of a lump sum before it was typed. Where that isn't known, further calculations keep what they have. */
function usualIn(before: Calculation, contract: Contract | undefined): (path: string) => unknown {
  if (!contract?.copiedRates) return (path) => valueAt(before, path)
  const usual = shownValues(before, ratesByMethodOf(before, contract.copiedRates), usualVatOf(contract))
  const ofShop = Object.fromEntries(takenIn(before).map(({ path, given }) => [path, codeOf(given)]))
  return (path) => ofShop[path] ?? usual[path]
}

/** A box that nobody has ticked may have no value yet. */
const entryOf = (value: unknown): unknown => (codeOf(value) === 0 ? 0 : codeOf(value) || null)
const isSame = (one: unknown, other: unknown): boolean => entryOf(one) === entryOf(other)

/** Calculations that have begun with the rates of this one have them corrected, too, but for what was typed there. */
export function correctFurther(
  record: CaseRecord,
  before: Calculation,
  calculation: Calculation,
  contract?: Contract,
  contractOf?: (further: Calculation) => Contract | undefined,
): void {
  const units = unitsPerHourIn(calculation)
  // Another unit of time, and for the painting another method, changes rates that nobody has corrected.
  if (unitsPerHourIn(before) !== units) return
  const hasOtherMethod = methodOf(before) !== methodOf(calculation)
  const usual = usualIn(before, contract)
  const lasting = [before, calculation].map((own) => withoutLumpSums(own, usual))
  const hasOtherShop = !haveSameShop(before, calculation)
  for (const further of record.calculations.calculations) {
    if (further.begun_with !== calculation.id) continue
    const [former, own] = [structuredClone(further), contractOf?.(further)]
    // The discounts of a garage go with its wages.
    const isElsewhere = isAtOtherGarage(contract, own) || (hasOtherShop && own?.repDbData?.taken !== undefined)
    for (const path of ratesForFurther(record, before, calculation, further, isElsewhere)) {
      if (hasOtherMethod && isPaint(path)) continue
      const [section, name] = placeOf(path)
      const inItsUnits = (value: unknown): unknown =>
        section === 'repair_wages' && typeof value === 'number'
          ? exact((value * units) / unitsPerHourIn(further))
          : value
      const [old, now] = lasting.map((own) => inItsUnits(valueAt(own, path)))
      const held = valueAt(further, path)
      // Before it is calculated, it lacks the wages that nobody had typed.
      const isOwn = !isSame(held, old) && (section !== 'repair_wages' || name in further.repair_wages)
      if (isOwn || isSame(now, old)) continue
      further[section][name] = structuredClone(now)
    }
    rememberTypedRates(record, former, further, contract)
    correctFurther(record, former, further)
  }
}
