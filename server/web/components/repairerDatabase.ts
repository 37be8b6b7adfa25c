/** The actions of the cost-rate page that serve its repairer database. They store nothing: the page's own save does. */
import { mergedRates, type RepDbData, type RepDbReply } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import type { GarageRow } from '../../../www/zod/mervalo/repDb/searchView.ts'
import { companyNamed } from '../../companyNames.ts'
import { withFormRates } from '../../offlineService/contractRates.ts'
import { withGoodwillRule } from '../../costRates/goodwillRates.ts'
import { mergeRulesFor, withRepairerRates } from '../../costRates/repairerRates.ts'
import { repairersIn, type Repairer } from '../../costRates/repairers.ts'
import { withSharedPaint } from '../../costRates/sharedPaint.ts'
import { withGaragesLeft, withoutParty } from '../../handlers/calculationRates/changeOfShop.ts'
import type { Contract } from '../../contracts/contract.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, jsonIn, writableContractOf, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { textIn, sayIn } from '../../language.ts'

/**
 * Keyed by the repairer's type, so a new type does not compile until it has both names. The search
 * also matches against these words.
 */
const kinds: Record<Repairer['type'], { en: string; de: string }> = {
  REPAIRER: { en: 'Repairer', de: 'Werkstatt' },
  BODYSHOP: { en: 'Body shop', de: 'Karosseriebetrieb' },
  PAINTER: { en: 'Painter', de: 'Lackierer' },
}

/** The garages that the page has chosen, if it has any. */
export function repDbDataIn(call: WebCall): RepDbData | undefined {
  // A missing field and an empty one both count as no choice, and the callers then go on with
  // nothingChosen.
  if (!call.parameters.get('repDbData')) return undefined
  const record = jsonIn<Partial<RepDbData> | null>(call, 'repDbData')
  // The null test is needed because typeof null is 'object' too. A sent JSON null ends here as
  // well: both members are then undefined and the request is refused.
  const isSound = [record?.garages, record?.rates].every((member) => typeof member === 'object' && member !== null)
  if (!isSound) throw refusal('unreadable', call.language)
  return record as RepDbData
}

/**
 * Search and selection share this list, so an id from another country than that of the contract's
 * profile is not found.
 */
const repairersFor = (call: WebCall): Repairer[] => repairersIn(profileOf(contractOf(call)).country.iso)

/** The dialog begins with the first partner, and whoever takes its rates as they are shall have those agreed with his own insurer. */
function withOwnInsurerFirst(repairer: Repairer, { parties: { insurer } }: Contract): Repairer {
  // A blank insurer name is never looked up, and the repairer then keeps the order of its
  // partners.
  const own = insurer?.name.trim() ? companyNamed(insurer.name, repairer.insurancePartner) : undefined
  if (!own) return repairer
  // Builds a new object, as the repairer comes from a shared list. Partners A, B, C with B as own
  // insurer become B, A, C. The filter compares identity, so the match has to be an element of
  // that very list.
  return { ...repairer, insurancePartner: [own, ...repairer.insurancePartner.filter((partner) => partner !== own)] }
}

const nothingChosen = (): RepDbData => ({ garages: {}, rates: {}, selected: 'REPAIRER' })

/** `before` is what the form holds, but for the rates of the body shop whose place the chosen one takes. */
function rulesOf({ store, parameters, language }: WebCall, contract: Contract, chosen: RepDbData) {
  // The rates typed into the form come first, because both results build on them: the rules use
  // them whole, while factorsBefore is taken from the rates without the replaced party.
  const typed = withFormRates(store, contract, parameters.get('factors'), language)
  const before = withoutParty(store, contract, typed, chosen)
  const factorsBefore = mergeRulesFor(before).currentFactors
  return { before, rules: { ...mergeRulesFor(typed), factorsBefore, bodyShop: contract.parties.garage?.name } }
}

export const repairerDatabase: Component = {
  getRepDbData(call): RepDbReply {
    const repDbData = repDbDataIn(call) ?? nothingChosen()
    return { repDbData, ...rulesOf(call, contractOf(call), repDbData).rules }
  },

  searchRepDb(call) {
    const { parameters, language } = call
    const repairers = repairersFor(call)
    // A field that was not sent becomes an empty text, which every row contains, so it does not
    // narrow the search. Otherwise part of the word is enough, whatever its case.
    const fits = (text: string, name: string): boolean =>
      text.toLowerCase().includes((parameters.get(name) ?? '').trim().toLowerCase())
    // Rows are built before they are filtered, because the type is searched by its displayed word:
    // 'paint' finds a painter in English, 'lack' in German.
    const found = repairers
      .map(({ id, type, companyName, postCode, city }): GarageRow => {
        return { id, companyType: textIn(language, kinds[type]), companyName, postcode: postCode, city }
      })
      .filter((row) => fits(row.companyType, 'garageType') && fits(row.companyName, 'companyName'))
      .filter((row) => fits(row.postcode, 'postCode') && fits(row.city, 'city'))
    // A missing start counts as 0 and a missing length as 20. Start 20 with length 20 returns the
    // rows at index 20 to 39, or fewer at the end of the list.
    const [start, length] = [Number(parameters.get('start')), Number(parameters.get('length') ?? 20)]
    // The draw number goes back as it came, so the table can match the reply to its request. The
    // total is counted before the filters and the filtered count before the page is cut.
    return {
      draw: Number(parameters.get('draw')),
      recordsTotal: repairers.length,
      recordsFiltered: found.length,
      data: found.slice(start, start + length),
    }
  },

  getRepDbGarage(call) {
    // An id that is not in the list is answered with an error text in a normal reply, not with a
    // refusal.
    const repairer = repairersFor(call).find(({ id }) => id === Number(call.parameters.get('garageId')))
    if (repairer) return withOwnInsurerFirst(repairer, contractOf(call))
    return { error: sayIn(call.language)('This repairer is no longer listed.', 'Diese Werkstatt gibt es nicht mehr.') }
  },

  saveRepDbData(call) {
    const contract = writableContractOf(call)
    const repDbData = repDbDataIn(call) ?? nothingChosen()
    // The rules are worked out before any rate is changed, since the merge needs the rates as they
    // were typed.
    const { before, rules } = rulesOf(call, contract, repDbData)
    const taken = mergedRates(repDbData, rules)
    // Where the rate set does not allow a rate, none of the garage chosen before may stay.
    const withoutFormer = withGaragesLeft(call.store, contract, before, { ...repDbData, garages: {}, rates: {} })
    // The order matters: the former garages are cleared first, the chosen rates are then laid over
    // what is left, and the shared paint is worked out from that result. If the merge yields
    // nothing, an empty set is applied and the clearing still takes effect.
    const rates = withSharedPaint(contract, withRepairerRates(contract, withoutFormer, taken ?? {}))
    return withGoodwillRule(rates, profileOf(contract))
  },
}
