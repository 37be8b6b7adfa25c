/** Switzerland and Austria count a new part as level 1. The catalogue counts as Germany does, with the new part as 4. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { lacquerFactorName } from '../costRates/rates.ts'
import type { Contract } from '../offlineService/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { carPartOf } from './catalogue.ts'

type Scaled = Pick<Contract, 'profile' | 'costRateFactors'>

/** The catalogue's levels, in the order in which the contract numbers them. */
function scaleOf(contract: Scaled, isPlastic: boolean): number[] {
  const { iso } = profileOf(contract).country
  const method = lacquerFactorName(contract.costRateFactors)
  const isEuro = method === 'EuroLacquerFactor'
  if (!['AT', 'CH'].includes(iso) || !(isEuro || method === 'ManufacturerLacquerFactor')) return [0, 1, 2, 3, 4, 5]
  return isPlastic && isEuro && iso === 'AT' ? [0, 5, 1, 2, 3, 4] : [0, 4, 1, 2, 3, 5]
}

function scaleFor(position: RepairPosition, contract: Scaled): number[] {
  return scaleOf(contract, carPartOf(position)?.material === 'plastic')
}

/** Nothing for a position that names no level. */
export function catalogueLevelOf(position: RepairPosition, contract: Scaled): number | undefined {
  const level = Number(position.lacquerLevel ?? Number.NaN)
  return Number.isNaN(level) ? undefined : (scaleFor(position, contract)[level] ?? level)
}

/** A position with a level of the catalogue, as the contract numbers it. */
export const onScaleOf = (contract: Scaled, position: RepairPosition): RepairPosition =>
  position.lacquerLevel
    ? { ...position, lacquerLevel: scaleFor(position, contract).indexOf(Number(position.lacquerLevel)) }
    : position

/** By these the part selection proposes its levels. */
export function levelConversionsOf(contract: Scaled) {
  const conversion = (isPlastic: boolean) =>
    Object.fromEntries(scaleOf(contract, isPlastic).map((level, own) => [level, own]))
  return { lacquerLevelConvMetal: conversion(false), lacquerLevelConvPlastic: conversion(true) }
}
