/** The actions of the page on which a company's sets of cost rates are kept. */
import type { SavedSet, SetContext } from '../../../www/zod/mervalo/administration/records.ts'
import { ratesIn, ratesVersionOf } from '../../offlineService/contractRates.ts'
import { changesSet, deleteSet, newSet, saveSetRates, storeSet } from '../../costRates/keepingSets.ts'
import { listRateSets, type RateSet } from '../../costRates/rateSets.ts'
import { contextChoices, restrictionLists, setRateData, setRows } from '../../costRates/setRecords.ts'
import { countries } from '../../samples/profiles.ts'
import { jsonIn, onlyFor, type Component, type WebCall } from '../call.ts'
import { arrangeChapters } from '../chapters.ts'
import { refusal } from '../../refusals.ts'
import { paintPrices } from './activityRelatedDataPage.ts'

/** The ISO code of the country that a parameter names. */
function countryIn({ parameters, language }: WebCall, name: string): string {
  // Both codes are trimmed before they are compared, so padding on either side doesn't matter. A
  // missing parameter gives undefined, which equals no code and so ends in the refusal.
  const country = Object.values(countries).find(({ code }) => code.trim() === parameters.get(name)?.trim())
  if (!country) throw refusal('unknownItem', language)
  return country.iso
}

/**
 * Searches only the sets listed for the conversation's client, so any other number is refused as
 * unknown. The number may come from JSON or from a parameter; `String` makes both comparable with
 * the id.
 */
function ownSet({ store, conversation, language }: WebCall, number: unknown): RateSet {
  const set = listRateSets(store, conversation.clientId).find(({ id }) => id === String(number))
  if (!set) throw refusal('unknownRateSet', language)
  return set
}

const rowsOf = (call: WebCall, country: string) => setRows(call, call.conversation.clientId, country)

/** Those above it may change meanwhile: the page saves only the set's own rates. */
const versionOf = ({ factors }: RateSet): string => ratesVersionOf({ costRateFactors: factors })

/**
 * Takes only the positions that `restrictionLists` has, and leaves out those without a value: ''
 * or 0 gives no entry at all, while 7 is kept as '7'.
 */
const restrictionsIn = ({ positionValues }: SetContext): Record<string, string> =>
  Object.fromEntries(
    Object.keys(restrictionLists).flatMap((position) => {
      const value = positionValues?.[position]
      return value ? [[position, String(value)]] : []
    }),
  )

const choices = (call: WebCall) => contextChoices(call, call.parameters.get('vehicleType') ?? '')

/**
 * The actions of `paintPrices` are spread first, so one of the same name below would take their
 * place.
 */
export const administrationPage: Component = onlyFor('assessor', {
  ...paintPrices,
  onChangeCountry: (call) => rowsOf(call, countryIn(call, 'zavCountry')),
  getContextData: choices,
  getModelData: (call) => ({ manufacturers: choices(call).manufacturers }),

  crudCostRate(call) {
    const country = countryIn(call, 'countryZavCode')
    const context = jsonIn<SetContext>(call, 'hContext')
    if (!context?.set) throw refusal('unreadable', call.language)
    const { lnr, benn, kzDefault } = context.set
    const isDefault = kzDefault === 1
    if (call.parameters.get('isDelete') === 'true') deleteSet(call, ownSet(call, lnr))
    else {
      // Without an `lnr` the set is a new one for the chosen country; otherwise it must be among
      // the company's own.
      const set = lnr ? ownSet(call, lnr) : newSet(call.store, call.conversation.clientId, country, isDefault)
      // The spread carries over whatever the form doesn't send, such as the rates of an existing
      // set. Name, default mark and restrictions are replaced as a whole.
      storeSet(call, { ...set, name: String(benn ?? ''), isDefault, restrictions: restrictionsIn(context) })
    }
    return rowsOf(call, country)
  },

  onDafaultChange(call) {
    storeSet(call, { ...ownSet(call, call.parameters.get('setLnr')), isDefault: true })
    return {}
  },

  onSelectCostRate(call) {
    const set = ownSet(call, call.parameters.get('costRateId'))
    const data = setRateData(call, set)
    const chapters = arrangeChapters(call, 'administrationPage', data.chapters)
    // The page sends this version back when it saves, and `onSaveFactors` compares it with the set
    // as it is by then.
    return { ...data, chapters, ratesVersion: versionOf(set) }
  },

  // Refuses to overwrite rates that changed since the page loaded them: if the versions differ and
  // the sent rates would change the set, nothing is saved and the current version is answered. A
  // call without a version skips this check.
  onSaveFactors(call): SavedSet {
    const { parameters, language } = call
    const [set, known] = [ownSet(call, parameters.get('contextLnr')), parameters.get('ratesVersion')]
    const sent = ratesIn(parameters.get('factors'), language)
    // One that is repeated after a lost answer replaces nothing.
    if (known && known !== versionOf(set) && changesSet(call, set, sent))
      return { isOutdated: true, ratesVersion: versionOf(set) }
    saveSetRates(call, set, sent)
    // The set is looked up again because `set` was read before the saving; a version from that
    // state would make the page's next change count as outdated.
    return { costRateContexts: rowsOf(call, set.country), ratesVersion: versionOf(ownSet(call, set.id)) }
  },
})
