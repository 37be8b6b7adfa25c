/** Whether a calculation still has the rates of a body shop that its case no longer has. */
import { isDeepStrictEqual } from 'node:util'
import {
  chargePerPoint,
  exchangeRates,
  materialIndex,
  shopOptions,
  valueAt,
} from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import { isSameCompany } from '../companyNames.ts'
import { isPaidBy } from '../calculation/work.ts'
import type { Contract, ContractParty } from '../contracts/contract.ts'
import { partyIn, partyOf } from '../contracts/fromCase.ts'
import type { Calculation, CaseRecord, Participant } from '../samples/caseRecord.ts'
import { ratesOfBodyShop } from './bodyShopRates.ts'
import { makersUnitsIn, unitsPerHourIn } from './caseRates.ts'

/** The address of the calculation's shop, with its rates. */
export function shopOf({ participants }: CaseRecord, calculation: Calculation) {
  const party = participants.participants.find(({ id }) => id === calculation.bodyshop_id)
  return party?.bodyshop_details.find(({ id }) => id === calculation.bodyshop_detail_id)
}

/** All rates of body shops that the app offers to a calculation of the case. */
export const offeredRatesIn = ({ participants }: CaseRecord) =>
  participants.participants
    .filter(({ type }) => type?.includes('BS'))
    .flatMap((party) =>
      (party.bodyshop_details ?? []).filter(({ type_code }) => type_code === 'ZAV').map((shop) => ({ party, shop })),
    )

export const bodyShopsIn = ({ participants }: CaseRecord): Participant[] =>
  participants.participants.filter(({ type, name1 }) => type?.includes('BS') && name1)

/** Of whom rates are: a party that was typed over can be another body shop, or the same one with its mistakes corrected. */
export type Shop = Pick<ContractParty, 'name' | 'street' | 'houseNumber' | 'city'>

const shopIn = ({ name, street, houseNumber, city }: ContractParty): Shop => ({ name, street, houseNumber, city })

/** Some write the number behind the street. */
const houseOf = ({ street, houseNumber }: Shop): string => [street, houseNumber].filter(Boolean).join(' ')

/** As far as an address is known. */
export const isElsewhere = (own: Shop, other: Shop): boolean =>
  own.street ? houseOf(own) !== houseOf(other) : Boolean(own.city) && own.city !== other.city

/** A body shop can move, and its name can be corrected. */
export const isOtherShop = (own: Shop, other: Shop): boolean =>
  !isSameCompany(own.name, other.name) && isElsewhere(own, other)

/** On the web, somebody may have typed another one for this contract alone. */
export function presentShop(record: CaseRecord, party: Participant, contract: Contract | undefined): Shop {
  const typed = partyIn(record, 'BS') === party ? contract?.parties.garage : undefined
  return shopIn(typed ?? partyOf(party))
}

/** Of whom rates are that were there `before`. Nothing to remember, as long as the party has only been completed. */
function formerShop(known: unknown, before: Participant, now: Participant): Shop | undefined {
  const [shop, present] = [(known as Shop | undefined) ?? shopIn(partyOf(before)), partyOf(now)]
  const isCompleted =
    Boolean(present.name) &&
    isSameCompany(shop.name, present.name) &&
    houseOf(present).startsWith(houseOf(shop)) &&
    (present.city ?? '').startsWith(shop.city ?? '')
  return isCompleted ? undefined : shop
}

/** Parties may have been typed over. Whoever has edited their rates has done so for the shop that is there now. */
export function rememberShops(record: CaseRecord, { participants: { participants: before } }: CaseRecord): void {
  for (const party of record.participants.participants) {
    const old = before.find(({ id }) => id === party.id)
    if (!old) continue
    for (const rates of party.bodyshop_details) {
      const oldRates = old.bodyshop_details.find(({ id }) => id === rates.id)
      if (!oldRates) continue
      const isEdited = !isDeepStrictEqual(rates, oldRates)
      rates.entered_for = isEdited ? undefined : formerShop(rates.entered_for, old, party)
    }
    for (const calculation of record.calculations.calculations)
      if (calculation.bodyshop_id === party.id)
        calculation.bodyshop_entered_for =
          formerShop(calculation.bodyshop_entered_for, old, party) ?? shopIn(partyOf(party))
  }
}

/** For whom a party's rates were entered, if that was another shop. */
export function formerNameIn(party: Participant, { entered_for }: Record<string, unknown>): string | undefined {
  const shop = entered_for as Shop | undefined
  return shop && isOtherShop(shop, partyOf(party)) ? shop.name : undefined
}

/** For a calculation that has taken over the rates of a party. */
export function rememberTaken(record: CaseRecord, calculation: Calculation, contract?: Contract): void {
  const party = record.participants.participants.find(({ id }) => id === calculation.bodyshop_id)
  if (!party) return
  const enteredFor = shopOf(record, calculation)?.entered_for
  calculation.bodyshop_entered_for = enteredFor ?? presentShop(record, party, contract)
}

const wages = 'repair_wages/'

/** Many paint by the same method. Who has typed the prices of the new shop has seen to that, too. */
export const isOwnPrice = (path: string): boolean =>
  path.startsWith(wages) || [...Object.keys(shopOptions), materialIndex, chargePerPoint].includes(path)

const isIdleWage = (path: string, contract: Contract | undefined): boolean =>
  path.startsWith(wages) &&
  contract !== undefined &&
  !isPaidBy(path.slice(wages.length), contract.positions, contract.costRateFactors)

/** Few repairs press dents, and nobody types a wage for nothing. Other work may follow. */
export const isIdlePrice = (path: string, contract: Contract | undefined): boolean =>
  path === `${wages}dents` && isIdleWage(path, contract)

/** Who comes back to a body shop of the address book finds its rates under another id. */
function hasRatesOf(calculation: Calculation, shop: Record<string, unknown>): boolean {
  const rates = ratesOfBodyShop(shop, unitsPerHourIn(calculation), makersUnitsIn(calculation))
  const prices = rates.filter(([path]) => isOwnPrice(path))
  return prices.length > 0 && prices.every(([path, rate]) => isDeepStrictEqual(valueAt(calculation, path), rate))
}

/**
 * Paths of what the calculation has from its body shop although the case has another one by now, whose rates nobody has taken over. Where
 * it has none any more, the calculation goes on with what was agreed.
 */
function pricesOfFormerShop(record: CaseRecord, calculation: Calculation, contract?: Contract): string[] {
  const present = bodyShopsIn(record)
  const party = present.find(({ id }) => id === calculation.bodyshop_id)
  const enteredFor = calculation.bodyshop_entered_for as Shop | undefined
  const isTypedOver = party && enteredFor && isOtherShop(enteredFor, presentShop(record, party, contract))
  const isPresent = party && !isTypedOver && shopOf(record, calculation)
  if (present.length === 0 || isPresent) return []
  const isBack = party && !isTypedOver && party.bodyshop_details.some((shop) => hasRatesOf(calculation, shop))
  if (isBack) return []
  return exchangeRates(calculation, {}).flatMap(([path, before]) =>
    isOwnPrice(path) && !isDeepStrictEqual(valueAt(calculation, path), before) ? path : [],
  )
}

export const hasRatesOfFormerShop = (...about: Parameters<typeof pricesOfFormerShop>): boolean =>
  pricesOfFormerShop(...about).some((path) => !isIdlePrice(path, about[2]))

/** Whoever has typed those of the present shop has left out the wages of work that the repair does not have. */
export const isPaidAsFormerShop = (...about: Parameters<typeof pricesOfFormerShop>): boolean =>
  pricesOfFormerShop(...about).some((path) => !isIdleWage(path, about[2]))
