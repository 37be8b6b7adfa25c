/** The cost rates of a contract, as the web page and the phone get them and send them back. */
import { createHash } from 'node:crypto'
import type { ContractRateData } from '../../www/zod/mervalo/costrates/base/records.ts'
import { withOwnVat } from '../customerSettings.ts'
import { partsWithoutLevel } from '../calculation/paintLevels.ts'
import { Refusal, type Language } from '../handler.ts'
import { findContract, type Contract } from '../offlineService/contracts.ts'
import { saveWork } from '../offlineService/work.ts'
import { isRecord } from '../records.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { refusal } from '../refusals.ts'
import { additionalDataOf, chaptersOf } from '../costRates/additionalData.ts'
import { withGoodwillRate, withGoodwillRule } from '../costRates/goodwillRates.ts'
import { breaksLimits } from '../costRates/limits.ts'
import { paintMethods, valueOf, withRates, type CostRates, type Factor } from '../costRates/rates.ts'
import { ratesOfSetBehind } from '../costRates/rateSets.ts'
import { withSharedPaint } from '../costRates/sharedPaint.ts'
import { fromForm, inTimeSystem, timeSystemOf } from '../costRates/timeUnits.ts'
import { textIn } from '../language.ts'

/** `rates` may be others than the stored ones, such as those of a form in another time unit. */
export function contractRateData(
  store: Store,
  contract: Contract,
  language: Language,
  rates = contract.costRateFactors,
): ContractRateData {
  const { clientId, caseId, vin, rateSetId, rateLimits = {} } = contract
  const profile = profileOf(contract)
  const isWithoutWear = !contract.order?.hasWearCalculation
  const { lacquerMethods, ...additionalData } = additionalDataOf({
    store,
    language,
    clientId,
    profile,
    rates,
    vin,
    isWithoutWear,
  })
  // The page compares the bounds with what is typed.
  const inheritedCostRates = inTimeSystem(rateLimits, timeSystemOf(rates), profile.timeUnitsPerHour)
  return {
    costRateFactors: withGoodwillRule(rates, profile),
    chapters: chaptersOf(rates, profile),
    additionalData: {
      ...additionalData,
      lacquerMethods: Object.fromEntries(
        Object.entries(lacquerMethods ?? {}).map(([key, method]) => {
          const partsAtOtherLevel = partsWithoutLevel(contract, paintMethods[Number(key) - 1]!, language)
          return [key, { ...method, partsAtOtherLevel }]
        }),
      ),
      inheritedCostRates,
      isAppreciationFinal: caseId !== null,
    },
    hierarchyData: { inheritedCostRates },
    contextLnr: rateSetId === undefined ? undefined : Number(rateSetId),
    repDbDataJSON: contract.repDbData && JSON.stringify(contract.repDbData),
    isReadOnly: profile.readOnly ?? false,
  }
}

/** It changes with the rates, whoever changes them and by whatever way. */
export const ratesVersionOf = ({ costRateFactors }: Pick<Contract, 'costRateFactors'>): string =>
  createHash('sha256').update(JSON.stringify(costRateFactors)).digest('base64url')

/** A wage or a discount would be stored as an empty one. */
const isNoNumber = (entry: unknown): boolean =>
  isRecord(entry) && 'mode' in entry && (entry.value ?? '') !== '' && valueOf(entry) === undefined

/** The factors in the JSON text of a form. */
export function ratesIn(text: unknown, language: Language): Record<string, Factor> {
  try {
    const sent: unknown = JSON.parse(String(text))
    const isSound = (factor: unknown): boolean => isRecord(factor) && !Object.values(factor).some(isNoNumber)
    if (isRecord(sent) && Object.values(sent).every(isSound)) return sent as Record<string, Factor>
  } catch {
    // Refused below, like a text of the wrong shape.
  }
  throw refusal('unreadable', language)
}

/** The contract's rates with those of a form over them. The form has no say in which factors there are, nor in their locks. */
export function withFormRates(store: Store, contract: Contract, text: unknown, language: Language): CostRates {
  const { costRateFactors } = contract
  const sent = Object.entries(ratesIn(text, language))
    .filter(([name]) => Object.hasOwn(costRateFactors, name))
    .map(([name, { blockedPositions: _locks, ...factor }]) => [name, factor])
  const rates = withGoodwillRate(fromForm(withRates(costRateFactors, Object.fromEntries(sent))), profileOf(contract))
  // An emptied tax rate is the company's again.
  const hadVat = valueOf(costRateFactors.CalculationFactor?.vatRate) !== undefined
  const taxed = hadVat ? withOwnVat(store, contract.clientId, profileOf(contract).country, rates) : rates
  return withSharedPaint(contract, taxed, undefined, ratesOfSetBehind(store, contract))
}

const lockedRate = {
  en: 'The rate set does not allow one of the changed rates. Nothing was saved',
  de: 'Die Kostensatzvorlage lässt einen der geänderten Sätze nicht zu. Es wurde nichts gespeichert',
}

export function saveFormRates(
  store: Store,
  id: unknown,
  text: unknown,
  language: Language,
  repDbData?: Contract['repDbData'],
): Contract {
  const contract = findContract(store, id)
  const costRateFactors = withFormRates(store, contract, text, language)
  if (breaksLimits(contract, costRateFactors)) throw new Refusal(422, textIn(language, lockedRate))
  return saveWork(store, id, { costRateFactors, repDbData })
}
