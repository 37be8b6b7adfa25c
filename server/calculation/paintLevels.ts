/** The level at which a part is painted. A contract has it as its paint method numbers it, the catalogue as Germany does. */
import { paintRatesMissingIn } from '../../www/zod/global/paintRatesFormula.ts'
import { isDeepStrictEqual } from 'node:util'
import {
  atCatalogueLevel,
  catalogueLevelIn,
  hasLevels,
  knowsLevel,
  levelConversion,
  withMovedLevel,
  type PaintScale,
} from '../../www/zod/zaziduvarureriv/model/commonFieldData/paintScalesFormula.ts'
import type { ModificationsRecord, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { lacquerFactorName, paintMethodOf, paintMethods, type CostRates } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { paintLevels } from '../sampleCar/records.ts'
import { textIn, type Language } from '../language.ts'
import { carPartOf, nameOf } from './catalogue.ts'

/** As the catalogue numbers it. */
const surface = 1

type Scaled = Pick<Contract, 'profile' | 'costRateFactors'>

const scaleOf = (contract: Scaled): PaintScale => ({
  method: paintMethodOf(contract.costRateFactors),
  dataCountry: profileOf(contract).country.code,
})

export const isPlastic = (position: RepairPosition): boolean => carPartOf(position)?.material === 'plastic'

/** As the contract names it. */
export const levelCodeOf = ({ piezasOP, lacquerLevel }: RepairPosition, { costRateFactors }: Scaled): string =>
  String((paintMethodOf(costRateFactors) === 'cz' && piezasOP) || lacquerLevel)

/** Nothing for a position that names no level. */
export const catalogueLevelOf = (position: RepairPosition, contract: Scaled): number | undefined =>
  catalogueLevelIn(scaleOf(contract), position, isPlastic(position))

/** The user has chosen that the part needs no paint. */
export const isLeftUnpainted = (position: RepairPosition, contract: Scaled): boolean =>
  hasLevels(paintMethodOf(contract.costRateFactors)) && catalogueLevelOf(position, contract) === 0

type Painted = Scaled & Pick<Contract, 'positions'>

/**
 * What the part selection proposes by the other work on the part, of the catalogue's levels. Under the Spanish methods it only says that
 * time and material are those of the catalogue.
 */
function proposedLevel({ processNumber }: RepairPosition, contract: Painted): number | undefined {
  const { method, dataCountry } = scaleOf(contract)
  if (!processNumber) return undefined
  const has = (code: string): boolean =>
    contract.positions.some((other) => other.processNumber === processNumber && other.repairCode === code)
  if (has('E')) return paintLevels.E
  if (has('I') || has('/')) return paintLevels.I
  const isSurface = dataCountry === 'CH' ? method !== 'manufacturer' : !hasLevels(method)
  return isSurface ? surface : undefined
}

/** Where nobody has chosen a level, the part selection shows the proposed one. So that one counts. */
export function withShownLevel(position: RepairPosition, contract: Painted): RepairPosition {
  if (catalogueLevelOf(position, contract) !== undefined) return position
  const level = proposedLevel(position, contract)
  return level === undefined ? position : atCatalogueLevel(position, scaleOf(contract), level, isPlastic(position))
}

/** A position with a level of the catalogue, as the contract numbers it. */
export const onScaleOf = (contract: Scaled, position: RepairPosition): RepairPosition =>
  position.lacquerLevel
    ? atCatalogueLevel(position, scaleOf(contract), Number(position.lacquerLevel), isPlastic(position))
    : position

/** Work from a device that did not know of the contract's new paint method yet. */
export function fromScaleOf(method: unknown, contract: Scaled, work: ModificationsRecord): ModificationsRecord {
  const to = scaleOf(contract)
  const known = paintMethods.find((name) => name === method) ?? to.method
  if (known === to.method) return work
  const moved = (position: RepairPosition): RepairPosition =>
    withMovedLevel(position, { from: { ...to, method: known }, to, isPlastic: isPlastic(position) })
  return { ...work, added: work.added.map(moved), modified: work.modified.map(moved) }
}

/**
 * The work of a contract whose rates may name another paint method than they did: each part is painted as before. What has come together
 * with the new method is on its scale already.
 */
export function followPaintMethod<Own extends Painted>(before: Painted, after: Own): Own {
  const [from, to] = [scaleOf(before), scaleOf(after)]
  if (from.method === to.method) return after
  const stored = new Map(before.positions.map((position) => [position.lnr, position]))
  const moved = (own: RepairPosition): RepairPosition =>
    isDeepStrictEqual(own, stored.get(own.lnr)) ? withMovedLevel(own, { from, to, isPlastic: isPlastic(own) }) : own
  return { ...after, positions: after.positions.map(moved) }
}

/** Names of the parts for whose paint another method has no level of its own. The nearest one will stand for it. */
export function partsWithoutLevel(contract: Painted, method: PaintScale['method'], language: Language): string[] {
  const from = scaleOf(contract)
  const to = { ...from, method }
  return contract.positions
    .filter((own) => !knowsLevel(own, { from, to, isPlastic: isPlastic(own) }))
    .map((own) => textIn(language, nameOf(own)))
}

/** By these the part selection proposes its levels. */
export const levelConversionsOf = (contract: Scaled) => ({
  lacquerLevelConvMetal: levelConversion(scaleOf(contract), false),
  lacquerLevelConvPlastic: levelConversion(scaleOf(contract), true),
})

/** Whether painting by the method of `wanted` would lose something that was entered in these rates or for a part. */
export function losesPaint(contract: Contract, rates: CostRates, wanted: CostRates): boolean {
  const paintOf = (own: CostRates) => ({ name: lacquerFactorName(own), factor: own[lacquerFactorName(own)] ?? {} })
  return (
    partsWithoutLevel(contract, paintMethodOf(wanted), 'en').length > 0 ||
    paintRatesMissingIn(paintOf(wanted), paintOf(rates)).length > 0
  )
}
