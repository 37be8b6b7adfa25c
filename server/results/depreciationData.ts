/** A saved depreciation beside the figures that it was worked out from, as they are now. */
import { vatOf } from '../costRates/rates.ts'
import {
  type DepreciationData,
  type DepreciationMethod,
  type SavedName,
} from '../../www/zod/global/depreciationFormula.ts'
import type { Language } from '../handler.ts'
import { filled, sayIn } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { depreciationConstants } from '../samples/depreciationConstants.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import { caseOfContract } from '../contracts/toCase.ts'
import { withDepreciationOfClaim } from './amounts.ts'
import { priceWhenNew } from '../valuation/caseResults.ts'
import { ageAtLoss } from '../calculation/age.ts'
import { changeSaid, repairCostSince } from '../calculation/depreciation.ts'
import { assessedValueOf, chosenContainerOf, replacementValueOf } from './evaluation.ts'
import { writerFor } from '../calculation/result/writer.ts'

/** Where each method has the vehicle's value, and what the page proposes for it. */
export const valueEntries: Record<DepreciationMethod, { name: SavedName; side: 'net' | 'gross'; share: number }> = {
  MFM: { name: 'vwFaktor', side: 'gross', share: 0.9 },
  BVSK: { name: 'vbwFaktor', side: 'gross', share: 1 },
  HW: { name: 'hw_vwFaktor', side: 'net', share: 1 },
  RS: { name: 'rs_vwFaktor', side: 'net', share: 1 },
}

type VehicleValue = Record<'net' | 'gross', number>

export function vehicleValueOf(store: Store, contract: Contract): VehicleValue | undefined {
  const value = replacementValueOf(store, contract, writerFor(contract, 'en'))
  return value ? { net: value.net, gross: value.gross } : undefined
}

function vehicleValueSince(store: Store, contract: Contract, language: Language): string | undefined {
  const { vehicleValue, selectedAlgorithm } = contract.depreciation ?? {}
  const now = vehicleValue && vehicleValueOf(store, contract)
  if (!selectedAlgorithm || !now) return undefined
  const { side } = valueEntries[selectedAlgorithm]
  if (now[side] === vehicleValue[side]) return undefined
  const say = sayIn(language)
  const text =
    side === 'gross'
      ? say(
          'Worked out when the vehicle’s value was {0}; it is {1} now.',
          'Berechnet bei einem Fahrzeugwert von {0}, jetzt beträgt er {1}.',
        )
      : say(
          'Worked out when the vehicle’s value without tax was {0}; it is {1} now.',
          'Berechnet bei einem Fahrzeugwert ohne MwSt. von {0}, jetzt beträgt er {1}.',
        )
  return changeSaid(text, [vehicleValue[side], now[side]], language, profileOf(contract).country.currency)
}

/** Where the methods that reckon with the price when new have it. */
export const priceEntries: Partial<Record<DepreciationMethod, SavedName>> = { MFM: 'npFaktor', HW: 'hw_npFaktor' }

/** What an assessor has written into the case, or else of the same vehicle as the value: the case's, or the equipment line of an estimate. */
export function priceWhenNewOf(store: Store, contract: Contract): number | undefined {
  const line = chosenContainerOf(contract)?.price
  const record = caseOfContract(store, contract)
  const written = Number(record?.result.vehicle.price_original_gross) || undefined
  const ofCase = record && priceWhenNew(record)
  return written ?? (assessedValueOf(record) ? (ofCase ?? line) : (line ?? ofCase))
}

function priceWhenNewSince(store: Store, contract: Contract, language: Language): string | undefined {
  const then = contract.depreciation?.priceWhenNew
  const now = then && priceWhenNewOf(store, contract)
  if (!now || now === then) return undefined
  const text = sayIn(language)(
    'Worked out for a price when new of {0}; it is {1} now.',
    'Berechnet für einen Neupreis von {0}, jetzt beträgt er {1}.',
  )
  return changeSaid(text, [then, now], language, profileOf(contract).country.currency)
}

/** On the day of the loss, or else when the contract was opened. */
export const monthsOf = ({ created, insurance, vehicleDetails: { firstRegistration } }: Contract): number | null =>
  firstRegistration ? Math.floor(ageAtLoss(firstRegistration, insurance.dateOfLoss, 'month', created)) : null

function ageSince(contract: Contract, language: Language): string | undefined {
  const { selectedAlgorithm, age } = contract.depreciation ?? {}
  const now = monthsOf(contract)
  if (selectedAlgorithm === 'BVSK' || age === undefined || now === null || now === age) return undefined
  const text = sayIn(language)(
    'Worked out for an age of {0} months; it is {1} now.',
    'Berechnet für ein Alter von {0} Monaten, jetzt sind es {1}.',
  )
  return filled(text, String(age), String(now))
}

/** Says which figures are no longer those for which the saved one was worked out. Where the case has another repair cost, it goes by that. */
export function figuresSince(store: Store, given: Contract, language: Language): string | undefined {
  const contract = withDepreciationOfClaim(store, caseOfContract(store, given), given)
  const notes = [
    repairCostSince(contract, language),
    vehicleValueSince(store, contract, language),
    priceWhenNewSince(store, contract, language),
    ageSince(contract, language),
  ]
  return notes.filter(Boolean).join(' ') || undefined
}

/** BVSK goes without one, but what is saved with it is what the other methods find later. */
export const repairCostNames = { MFM: 'rkFaktor', BVSK: 'rkFaktor', HW: 'hw_rkFaktor', RS: 'rs_rkFaktor' } as const

/** For both result pages. Without a saved depreciation it has no method, and they say so. */
export function depreciationDataOf(store: Store, contract: Contract, language: Language): DepreciationData {
  const {
    selectedAlgorithm = null,
    vehicleValue: _value,
    priceWhenNew: _price,
    age: _age,
    classedFor: _cost,
    ...saved
  } = contract.depreciation ?? {}
  return {
    ...saved,
    method: selectedAlgorithm,
    mwst: vatOf(contract),
    changedSince: figuresSince(store, contract, language),
    jsonFaktors: JSON.stringify(depreciationConstants),
  }
}
