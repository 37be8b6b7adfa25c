/** The locks of a contract's set hold for the rates that are entered in its case, too. */
import { isDeepStrictEqual } from 'node:util'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { wagesIn } from '../../www/zod/global/wageModesFormula.ts'
import { Refusal, type Language } from '../handler.ts'
import type { Contract } from '../contracts/contract.ts'
import { usualVatOf } from '../samples/profiles.ts'
import { isWage } from './caseBindings.ts'
import { passChangedRates, shownValues, unitsPerHourIn, withCaseRates, type CaseRates } from './caseRates.ts'
import { blockTypes } from './inheritance.ts'
import { forbiddenChanges, takenBack, withinLimits, type CopiedSet } from './limits.ts'
import {
  appreciationModes,
  modeOf,
  perHour,
  valueOf,
  withRates,
  type CostRates,
  type Factor,
  vatOf,
  netAppreciationIn,
} from './rates.ts'
import { sharedInCase, withSharedPaint } from './sharedPaint.ts'
import { filled, textIn, type Text } from '../language.ts'

/** Of a contract, or of the start of one. */
export type ContractRates = CopiedSet & Pick<Contract, 'profile'>

/** A case has its appreciation without tax. Where the set bounds it with tax, an amount from the case is kept with tax, too. */
function withTaxOfBound(contract: ContractRates, rates: CostRates): CostRates {
  const { blockedPositions = {}, appreciation: bound } = contract.rateLimits?.CalculationFactor ?? {}
  if (modeOf(bound) !== appreciationModes.gross || !('appreciation' in (blockedPositions as object))) return rates
  const net = valueOf(rates.CalculationFactor?.appreciation)
  const value = net === undefined ? null : taxedFrom('net', net, vatOf({ ...contract, costRateFactors: rates })).gross
  return withRates(rates, { CalculationFactor: { appreciation: { value, mode: appreciationModes.gross } } })
}

function wantedRates(contract: ContractRates, calculation: CaseRates, set?: CostRates): CostRates {
  const [before, usualVat] = [contract.costRateFactors, usualVatOf(contract)]
  const entered = withCaseRates(before, calculation, usualVat)
  const wanted = withSharedPaint(contract, entered, sharedInCase(entered, usualVat), set)
  const isFromCase = !isDeepStrictEqual(wanted.CalculationFactor?.appreciation, before.CalculationFactor?.appreciation)
  return isFromCase ? withTaxOfBound(contract, wanted) : wanted
}

/** The rates by which the case is calculated. With those of its set, also the paint methods that are not chosen have their wages back. */
export const allowedCaseRates = (contract: ContractRates, calculation: CaseRates, set?: CostRates): CostRates =>
  withinLimits(contract, wantedRates(contract, calculation, set))

/** For what was entered without the server, or before the set was known: its fields show again what counts. True when some do. */
export function takeBackLockedRates(contract: ContractRates, calculation: CaseRates): boolean {
  const wanted = wantedRates(contract, calculation)
  const allowed = withinLimits(contract, wanted)
  passChangedRates(calculation, wanted, allowed, usualVatOf(contract))
  return !isDeepStrictEqual(wanted, allowed)
}

/** The fields that would show something else if the rates were `others`. */
function pathsChangedBy(others: CostRates, wanted: CostRates, calculation: CaseRates, usualVat: number): string[] {
  const [shown, instead] = [shownValues(calculation, wanted, usualVat), shownValues(calculation, others, usualVat)]
  // The app sends a group's wage for all three levels, also for those that the set does not have.
  const counts = (path: string): boolean => path in instead || (shown[path] !== null && !isWage(path))
  return Object.keys({ ...shown, ...instead }).filter((path) => shown[path] !== instead[path] && counts(path))
}

/** As the case has it. */
const boundOf = (limits: Factor, name: string, vat: number): number | undefined =>
  name === 'appreciation' ? netAppreciationIn(limits, vat) : perHour(limits, name)

interface Lock {
  /** Of the fields in the case that break it. */
  paths: string[]
  blockType: number
  /** Of a wage by the hour. None where percent and an amount would be compared. */
  bound?: number
}

export function locksBrokenIn(contract: ContractRates, calculation: CaseRates): Lock[] {
  const wanted = wantedRates(contract, calculation)
  return forbiddenChanges(contract, wanted).map((rate) => {
    const limits = contract.rateLimits![rate.factor]!
    const hasSameUnit =
      wagesIn(limits).includes(rate.name) || modeOf(limits[rate.name]) === modeOf(wanted[rate.factor]![rate.name])
    return {
      paths: pathsChangedBy(takenBack(contract, wanted, [rate]), wanted, calculation, usualVatOf(contract)),
      blockType: (limits.blockedPositions as Record<string, number>)[rate.name]!,
      bound: hasSameUnit ? boundOf(limits, rate.name, vatOf({ ...contract, costRateFactors: wanted })) : undefined,
    }
  })
}

const byBlockType: Record<number, Text> = {
  [blockTypes.ALWAYS]: { en: 'The rate set fixes this rate at {0}.', de: 'Die Vorlage gibt hier {0} fest vor.' },
  [blockTypes.MIN]: { en: 'The rate set asks for at least {0}.', de: 'Die Vorlage verlangt mindestens {0}.' },
  [blockTypes.MAX]: { en: 'The rate set allows at most {0}.', de: 'Die Vorlage erlaubt höchstens {0}.' },
}
const withoutFigure = {
  en: 'The rate set does not allow this change. Please put the field back as it was.',
  de: 'Die Kostensatzvorlage lässt diese Änderung nicht zu. Bitte stellen Sie das Feld wieder zurück.',
}

/** The figures that stand for a choice mean nothing to the user. */
const choices = /^additional_parameters\/|\/consumablesType$/

/** `calculation` has the edits already. A field that was not edited keeps no other from being saved. */
export function refuseLockedEdits(
  contract: ContractRates,
  calculation: CaseRates,
  edits: readonly { path: string; value?: unknown }[],
  language: Language,
): void {
  const locks = locksBrokenIn(contract, calculation)
  for (const { path, value } of edits) {
    const lock = locks.find(({ paths }) => paths.includes(path))
    if (!lock) continue
    const units = isWage(path) ? unitsPerHourIn(calculation) : 1
    const text = typeof value === 'number' && !choices.test(path) && byBlockType[lock.blockType]
    const figure =
      lock.bound !== undefined && (lock.bound / units).toLocaleString(language, { maximumFractionDigits: 4 })
    const message = text && figure ? filled(textIn(language, text), figure) : textIn(language, withoutFigure)
    throw new Refusal(422, { resultCode: 'RateLocked', message })
  }
}
