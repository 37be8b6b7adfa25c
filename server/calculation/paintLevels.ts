/** Countries and paint methods number the levels in their own ways. The catalogue counts as Germany does, with the new part as 4. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { lacquerFactorName } from '../costRates/rates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { carPartOf } from './catalogue.ts'

type Scaled = Pick<Contract, 'profile' | 'costRateFactors'>

/** Switzerland and Austria count a new part as level 1. */
function alpineScale(iso: string, method: string, isPlastic: boolean): number[] | undefined {
  const isEuro = method === 'EuroLacquerFactor'
  if (!['AT', 'CH'].includes(iso) || !(isEuro || method === 'ManufacturerLacquerFactor')) return undefined
  return isPlastic && isEuro && iso === 'AT' ? [0, 5, 1, 2, 3, 4] : [0, 4, 1, 2, 3, 5]
}

/** For each level of the contract that of the catalogue. */
function scaleOf(contract: Scaled, isPlastic: boolean): number[] {
  const method = lacquerFactorName(contract.costRateFactors)
  if (method === 'CesvimapLacquerFactor') return [0, 4, 1, 2, 3, 3]
  if (method === 'AztLacquerFactor' && isPlastic) return [0, 1, 2, 4, 5, 4]
  return alpineScale(profileOf(contract).country.iso, method, isPlastic) ?? [0, 1, 2, 3, 4, 5]
}

/** Where a method doesn't tell two levels of the catalogue apart, the lower one stands for both. */
const numberIn = (scale: number[], level: number): number =>
  level > 0 && !scale.includes(level) ? numberIn(scale, level - 1) : scale.indexOf(level)

function scaleFor(position: RepairPosition, contract: Scaled): number[] {
  return scaleOf(contract, carPartOf(position)?.material === 'plastic')
}

/** Centro Zaragoza knows new parts, plastic that isn't primed, and repaired parts. */
const czLevels: Record<string, number> = { S: 4, SI: 4, SN: 5, R: 2, RP: 2 }

const czCodeOf = ({ piezasOP }: RepairPosition, { costRateFactors }: Scaled): string | undefined =>
  lacquerFactorName(costRateFactors) === 'CzLacquerFactor' && piezasOP ? String(piezasOP) : undefined

/** As the contract names it. */
export const levelCodeOf = (position: RepairPosition, contract: Scaled): string =>
  czCodeOf(position, contract) ?? String(position.lacquerLevel)

/** Nothing for a position that names no level. */
export function catalogueLevelOf(position: RepairPosition, contract: Scaled): number | undefined {
  const code = czCodeOf(position, contract)
  if (code) return czLevels[code]
  const level = Number(position.lacquerLevel ?? Number.NaN)
  return Number.isNaN(level) ? undefined : (scaleFor(position, contract)[level] ?? level)
}

/** A position with a level of the catalogue, as the contract numbers it. */
export const onScaleOf = (contract: Scaled, position: RepairPosition): RepairPosition =>
  position.lacquerLevel
    ? { ...position, lacquerLevel: numberIn(scaleFor(position, contract), Number(position.lacquerLevel)) }
    : position

/** By these the part selection proposes its levels. */
export function levelConversionsOf(contract: Scaled) {
  const conversion = (isPlastic: boolean) => {
    const scale = scaleOf(contract, isPlastic)
    return Object.fromEntries([0, 1, 2, 3, 4, 5].map((level) => [level, numberIn(scale, level)]))
  }
  return { lacquerLevelConvMetal: conversion(false), lacquerLevelConvPlastic: conversion(true) }
}
