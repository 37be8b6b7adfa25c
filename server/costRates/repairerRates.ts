/** Where the rates of the repairer database stand in a set. What has no place there is only shown. */
import {
  garagesThatCount,
  type Garage,
  type GarageType,
  type MergeRules,
  type Rates,
} from '../../www/zod/mervalo/repDb/repDbFormula.ts'
import { companyNamed, isSameCompany } from '../companyNames.ts'
import type { Contract } from '../contracts/contract.ts'
import { breaksLimits, type CopiedSet } from './limits.ts'
import {
  discountEntry,
  discountIn,
  discountModes,
  lacquerFactorName,
  lacquerFactorNames,
  modeOf,
  perHour,
  valueOf,
  withRates,
  type CostRates,
  type Factor,
} from './rates.ts'
import { percent } from './standardRates.ts'
import { wageIn } from './timeUnits.ts'

/** Where several factors have one rate, it is the same in all. */
type Place = [factors: string | string[], property: string, kind: 'wage' | 'discount' | 'number']

/** A garage is paid by the hour, for its material as listed, and for small parts a share of the parts, whatever the company charges. */
const choices: Record<string, Rates> = {
  rateLack: { lackWithMaterial: 0, lackLumpSum: 0 },
  matIndexLackPCT: { lackMaterialMode: 0 },
  smallMatPCT: { smallMatModel: 1 },
}
const isChoice = (name: string): boolean => Object.values(choices).some((choice) => name in choice)

function placesIn(rates: CostRates): Record<string, Place> {
  const lacquer = lacquerFactorName(rates)
  // Not every paint method has an index and a share for disposal. Under another they wait for one of those, and count nowhere else.
  const methodsWithIndex = Object.values(lacquerFactorNames).filter((name) => 'materialIndex' in (rates[name] ?? {}))
  const byIndex = methodsWithIndex.includes(lacquer) ? lacquer : methodsWithIndex
  const wages = Object.entries({ Mech: 'mechanic', Carr: 'body', Elek: 'electric' }).flatMap(([short, kind]) =>
    [1, 2, 3].map((level) => [`rate${short}${level}`, ['LabourCostFactor', `${kind}Wage${level}`, 'wage']]),
  )
  return {
    ...(Object.fromEntries(wages) as Record<string, Place>),
    rateDDChosen: ['LabourCostFactor', 'dentWage', 'wage'],
    rateLack: [lacquer, 'wage', 'wage'],
    smallMatPCT: ['SparePartFactor', 'smallSparePartPercentOfPart', 'number'],
    maxSmallMat: ['SparePartFactor', 'smallSparePartPercentOfPartMax', 'number'],
    matIndexLackPCT: [byIndex, 'materialIndex', 'number'],
    lackDisposalPCT: [byIndex, 'disposalCostPercent', 'number'],
    surUnderChargeParts: ['SparePartFactor', 'increaseDecrease', 'number'],
    discParts: ['SparePartFactor', 'discount', 'discount'],
    discWork: ['LabourCostFactor', 'discount', 'discount'],
    discLackSalary: [lacquer, 'discountWage', 'discount'],
    discLackMat: [lacquer, 'discountMaterial', 'discount'],
    discSum: ['CalculationFactor', 'discount', 'discount'],
    lackWithMaterial: [lacquer, 'calculationType', 'number'],
    lackLumpSum: [lacquer, 'wageMode', 'number'],
    lackMaterialMode: [lacquer, 'materialMode', 'number'],
    smallMatModel: ['SparePartFactor', 'smallSparePartCalculationModel', 'number'],
  }
}

const mergeOrder: GarageType[] = ['REPAIRER', 'BODYSHOP']

export function mergeRulesFor(rates: CostRates): MergeRules {
  const current = Object.entries(placesIn(rates)).map(([name, [factors, property, kind]]) => {
    const factor = rates[[factors].flat()[0]!] ?? {}
    const entry = discountIn(factor, property)
    if (kind === 'discount' && modeOf(entry) === discountModes.amount) return [name, null]
    return [name, (kind === 'wage' ? perHour(factor, property) : valueOf(entry)) ?? null]
  })
  return {
    currentFactors: Object.fromEntries(current) as Rates,
    painterFields: [
      ...['rateLack', 'waterbase', 'matIndexLackPCT', 'lackDisposalPCT', 'discLackSalary', 'discLackMat'],
      ...['lackWithMaterial', 'lackLumpSum', 'lackMaterialMode'],
    ],
    choices,
    mergeOrder,
  }
}

const entryOf: Record<Place[2], (factor: Factor, property: string, value?: number) => Factor> = {
  wage: (factor, property, value) => ({ [property]: wageIn(factor, value) }),
  discount: (factor, property, value) => discountEntry(factor, property, percent(value ?? null)),
  number: (_, property, value) => ({ [property]: value ?? null }),
}

/** A rate that the contract's set does not allow stays as it is. One that is null becomes empty. */
export function withRepairerRates(contract: CopiedSet, typed: CostRates, taken: Rates): CostRates {
  return Object.entries(placesIn(typed)).reduce((rates, [rate, [factors, property, kind]]) => {
    const value = valueOf(taken[rate])
    if (value === undefined && taken[rate] !== null) return rates
    const entries = [factors].flat().map((name) => [name, entryOf[kind](rates[name] ?? {}, property, value)] as const)
    const changed = withRates(rates, Object.fromEntries(entries))
    return breaksLimits({ ...contract, costRateFactors: rates }, changed) ? rates : changed
  }, typed)
}

type WithGarages = Pick<Contract, 'parties' | 'insurance' | 'repDbData' | 'costRateFactors'>

/** Rates that were agreed with any insurer are not meant for who pays the repair himself. */
const hasNoInsurer = ({ insurance }: Pick<Contract, 'insurance'>): boolean => insurance.isInsuredEvent === false

/** Those whose rates count, unless others were typed over all of them. */
function garagesOf({ repDbData, costRateFactors }: WithGarages): Garage[] {
  if (!repDbData?.taken) return []
  const { taken, before = {} } = repDbData
  const { currentFactors } = mergeRulesFor(costRateFactors)
  const hasLeft = Object.keys(taken).some(
    (name) => !isChoice(name) && taken[name] === currentFactors[name] && taken[name] !== before[name],
  )
  return hasLeft ? garagesThatCount(repDbData, { mergeOrder }) : []
}

/** The insurer for whose claims the contract's rate set is meant, if that is another than its own. */
export function insurerOfSet(contract: Pick<Contract, 'parties' | 'insurance' | 'rateSetInsurer'>) {
  const { parties, rateSetInsurer } = contract
  if (!rateSetInsurer || hasNoInsurer(contract)) return rateSetInsurer
  const insurer = parties.insurer?.name
  return insurer && !isSameCompany(rateSetInsurer, insurer) ? rateSetInsurer : undefined
}

/** The garages whose rates hold for another insurer than that of the contract, though it has agreed some of its own. */
export function garagesOfOtherInsurer(contract: WithGarages): Garage[] {
  const insurer = contract.parties.insurer?.name.trim()
  return garagesOf(contract).filter(({ selectedInsurance, insurancePartner = [] }) => {
    if (!selectedInsurance) return false
    if (hasNoInsurer(contract)) return true
    const own = insurer && companyNamed(insurer, insurancePartner)
    return own && own.name !== selectedInsurance
  })
}

/** The garage whose rates were taken over for a body shop that the contract no longer has. */
export function garageOfFormerShop(contract: WithGarages): Garage | undefined {
  const { parties, repDbData } = contract
  if (!repDbData?.bodyShop || !parties.garage?.name || isSameCompany(repDbData.bodyShop, parties.garage.name))
    return undefined
  // A painter can stay with any shop.
  const garage = garagesOf(contract).find((own) => own !== repDbData.garages.PAINTER)
  const present = [parties.garage, parties.bodybuilder].flatMap((party) => party?.name || [])
  return present.some((name) => isSameCompany(name, garage?.companyName ?? '')) ? undefined : garage
}
