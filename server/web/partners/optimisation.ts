/** Searches alternatives to the maker's parts, and keeps the user's choice among them. */
import type {
  AlternativePart,
  OePart,
  Profiles,
  SpoParts,
} from '../../../www/zod/calcResult/dialog/sparePartOptimizationDialog/records.ts'
import { isItalian, standardCostsOf } from '../../calculation/calculate.ts'
import { partOf } from '../../calculation/catalogue.ts'
import {
  alternativesFor,
  chooseAlternatives,
  offersFor,
  withMakersParts,
} from '../../calculation/chosenAlternatives.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { cents, percentOf } from '../../calculation/money.ts'
import { calcTypeIds, costsOfType } from '../../calculation/resultTypes.ts'
import { dayOf } from '../../calculation/result/writer.ts'
import { discountOf } from '../../calculation/work.ts'
import { entryOf } from '../../joinTables.ts'
import { sayIn, textIn } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { isRecord } from '../../records.ts'
import { priceLists } from '../../sampleCar/priceLists.ts'
import { profileOf } from '../../samples/profiles.ts'
import { changeOpenContract, contractOf, jsonIn, writableContractOf, type Component, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { refusal } from '../../refusals.ts'
import { problem } from './problems.ts'

/**
 * The keys are the ids that come back as profileId and are stored with the choice, so a changed
 * key would detach choices already stored.
 */
const profiles = {
  1: { name: { en: 'New parts only', de: 'Nur Neuteile' }, takesUsed: false },
  2: { name: { en: 'New and used parts', de: 'Neu- und Gebrauchtteile' }, takesUsed: true },
}

/** The suppliers don't deliver to the others. */
const countries = ['DE', 'AT', 'CH', 'IT']

/** Of the list whose prices the calculation has, and with them the alternatives. */
const priceDateOf = ({ costRateFactors }: Contract): string =>
  dayOf(String(costRateFactors.SparePartFactor?.priceDate || priceLists()[0]!.format('YYYY-MM-DD')))

/** Part numbers. Who optimises again with the same profile begins with the own choice; another profile proposes anew. */
const earlierChoice = ({ optimisation, chosenAlternatives = [] }: Contract, profileId: string | null): string[] =>
  optimisation?.profileId === profileId ? [...chosenAlternatives, ...(optimisation?.keptParts ?? [])] : []

/** Of one that was ordered instead, the maker's price is not known here any more. */
const isOfOtherSupplier = ({ position, partNumber }: CostLine, contract: Contract): boolean => {
  // A position without a catalogue part has no offers to compare with, so it does not count as
  // another supplier's.
  const part = partOf(position)
  return part !== undefined && alternativesFor(contract, part).some((offer) => offer.partNumber === partNumber)
}

/**
 * The price that an alternative has to undercut. A part at 612 with 10 percent discount gives 612
 * - 61.2 = 550.8.
 */
const discountedPriceOf = ({ unitPrice, position }: CostLine): number =>
  cents(unitPrice - percentOf(unitPrice, discountOf(position)))

/**
 * Returns every offer, also those that the profile rules out, which are marked as suppressed. The
 * proposal (selected) and the earlier choice (isUsersChoice) are independent of each other and may
 * fall on different offers.
 */
function alternativesTo(
  line: CostLine,
  contract: Contract,
  { language }: WebCall,
  takesUsed: boolean,
  earlier: readonly string[],
): AlternativePart[] {
  const say = sayIn(language)
  const offers = offersFor(line.position, contract)
  const allowed = offers.filter(({ supplier }) => takesUsed || supplier.isNew)
  // Beside a discount the maker's part can be the cheapest.
  const [cheapest] = allowed
    .filter(({ price }) => price < discountedPriceOf(line))
    .toSorted((one, other) => one.price - other.price)
  // Filtering and sorting keep the same objects, so the cheapest can be found by identity. If no
  // allowed offer undercuts the maker's discounted price, it is undefined and nothing is selected.
  return offers.map((offer) => {
    const { name, manufacturer, isNew } = offer.supplier
    return {
      partID: offer.partNumber,
      amNumber: offer.partNumber,
      description: textIn(language, line.name),
      manufacturer,
      distributor: name,
      quality: isNew ? say('New', 'Neu') : say('Used', 'Gebraucht'),
      unitPrice: offer.price,
      selected: offer === cheapest,
      isUsersChoice: earlier.includes(offer.partNumber),
      suppressed: allowed.includes(offer) ? undefined : 'SUPPLIER_LEVEL',
      spDate: priceDateOf(contract),
      dataSource: name,
    }
  })
}

/**
 * findAlternatives leaves the listed part numbers in the conversation, and saveSpoSelection reads
 * them there. Only so can it tell a part for which the user wants the maker's from one that was
 * not shown.
 */
export const sparePartOptimisation: Component = {
  listSpoProfiles(call): Profiles {
    // In other countries the page gets an empty record, not an error.
    if (!countries.includes(profileOf(contractOf(call)).country.iso)) return {}
    return Object.fromEntries(Object.entries(profiles).map(([id, { name }]) => [id, textIn(call.language, name)]))
  },

  getDatabases: (call): string[] => [priceDateOf(contractOf(call))],

  /** A part number stands once, since the choice is stored by it. */
  findAlternatives(call): SpoParts {
    const stored = contractOf(call)
    // An Italian calculation is first taken back to the maker's parts, since the dialog compares
    // with their prices and not with those of a choice already made. The earlier choice itself is
    // still read from the stored contract.
    const contract = isItalian(stored) ? withMakersParts(stored) : stored
    const profile = entryOf(profiles, call.parameters.get('profileId') ?? '')
    // Refused before the conversation is touched, so an unknown profile leaves the earlier list in
    // place.
    if (!profile) throw refusal('unknownItem', call.language)
    const isGlass = call.parameters.get('baseCalcType') === String(calcTypeIds.glass)
    const costs = isGlass ? costsOfType(contract, 'glass') : standardCostsOf(contract)
    // Without a glass result there are no costs, and the list is empty instead of failing.
    const lines =
      costs?.lines.filter((line) => line.parts > 0 && line.partNumber && !isOfOtherSupplier(line, contract)) ?? []
    // The choice that comes back is one among these.
    const optimisedParts = [...new Set(lines.map(({ partNumber }) => partNumber!))]
    // Replaces the list of the search before. After a search for glass, only the glass parts count
    // as listed when the choice is saved.
    conversationsIn(call.store).update(call.conversation.cid, (stored) => (stored.optimisedParts = optimisedParts))
    const earlier = earlierChoice(stored, call.parameters.get('profileId'))
    // Lines with the same number become one entry: quantities 1 and 2 give the amount 3. Price,
    // dvn, description and alternatives are those of the first line.
    const parts = [...Map.groupBy(lines, ({ partNumber }) => partNumber!)].map(([oePart, same]): OePart => {
      const line = same[0]!
      return {
        oePart,
        // The alternative comes without the discount of this part.
        price: discountedPriceOf(line),
        amount: same.reduce((total, { quantity }) => total + quantity, 0),
        dvn: Number(line.position.processNumber) || undefined,
        description: textIn(call.language, line.name),
        isUsersChoice: earlier.includes(oePart),
        amParts: alternativesTo(line, contract, call, profile.takesUsed, earlier),
      }
    })
    return { parts }
  },

  saveSpoSelection(call) {
    const contract = writableContractOf(call)
    // Maps the maker's part number to the chosen alternative, such as '505 101 00' to
    // 'TW-50510100'. A listed part without an entry stays with the maker.
    const selection = jsonIn<unknown>(call, 'spoFile')
    if (!isRecord(selection)) throw refusal('unreadable', call.language)
    const { optimisedParts } = call.conversation
    const replaceable = standardCostsOf(contract).lines.flatMap(({ partNumber, position }) => {
      const offers = offersFor(position, contract).map((offer) => offer.partNumber)
      if (!partNumber || offers.length === 0) return []
      // If the conversation holds no list, every replaceable part counts as listed.
      return { partNumber, offers, wasListed: optimisedParts?.includes(partNumber) ?? true }
    })
    const chosen = Object.values(selection).map(String)
    // An empty selection passes, and takes back the alternatives of the listed parts.
    if (!chosen.every((id) => replaceable.some(({ offers }) => offers.includes(id))))
      return problem('noAlternative', call.language)
    // Who has optimised the glass alone has said nothing of the rest.
    const others = replaceable.filter(({ wasListed }) => !wasListed)
    const { chosenAlternatives = [], optimisation } = contract
    const keptParts = replaceable.flatMap(({ partNumber, wasListed }) => {
      // For a listed part the new selection decides; for another one the earlier decision is
      // carried on. earlierChoice later marks these numbers as the user's own choice.
      const isKept = wasListed ? !Object.hasOwn(selection, partNumber) : optimisation?.keptParts.includes(partNumber)
      return isKept ? partNumber : []
    })
    // Earlier alternatives survive only where they are on offer for a part that was not listed.
    // For the listed ones the new selection stands alone.
    const stay = chosenAlternatives.filter((one) => others.some(({ offers }) => offers.includes(one)))
    const profileId = call.parameters.get('spoProfileId') ?? ''
    // All checks are done by now, so a refused selection leaves the contract as it was. Choice,
    // profile and kept parts are written in one change because earlierChoice reads them together.
    changeOpenContract(call, (stored) => {
      if (isItalian(stored)) chooseAlternatives(stored, [...stay, ...chosen])
      else stored.chosenAlternatives = [...stay, ...chosen]
      stored.optimisation = { profileId, keptParts }
    })
    return {}
  },
}
