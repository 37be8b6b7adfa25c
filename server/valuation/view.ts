/** The valuation as the app gets it. Its section `vehicle` is a view of the case's vehicle data. */
import { isDeepStrictEqual } from 'node:util'
import { pricesEntered } from '../../www/app/valuation/priceBlocksFormula.ts'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { mileageSources } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import { numberIn } from '../results/amounts.ts'
import { changedSince } from '../results/changedSince.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { ServerClient } from '../samples/users.ts'
import type { Store } from '../store.ts'
import { completed, type Fields } from './amounts.ts'
import { bodiesOf } from './bodies.ts'
import { isRunOutdated, lastResultsOf } from './caseResults.ts'
import { doubtsAboutDeduction } from './deductedCosts.ts'
import {
  areOwnersUnknown,
  changesInValue,
  corrections,
  costAmounts,
  countedOwners,
  dayIn,
  detailsOf,
  entriesOf,
  isBackdated,
  priceRate,
  pricedVehicle,
  productsFor,
  standardRate,
} from './entries.ts'
import { isOfValuation } from './ownEntries.ts'
import { calculatedRepairCost } from './repairCosts.ts'
import { requirementsOf } from './requirements.ts'
import { catalogueValues, tradeMarginOf, valuate } from './valuate.ts'

/** In the case each of these begins with "vehicle_". */
export const vehicleMembers = [
  ...mileageSources.flatMap((source) => ['', '_unit_code', '_unit_value'].map((end) => `mileage_${source}${end}`)),
  ...['mileage_comment', 'first_registration', 'deregistration', 'count_owner', 'count_owner_unknown'],
  ...['state_zav_code', 'state_zav_value'],
]

/** The lowest first. */
const variants = ['corvane.pro', 'corvane.expert', 'corvane.expertPlusPartner']

/**
 * Sent to the app as an object in which each key maps to itself, the same for every case.
 */
const valueIndications = [
  'ReplacementValue',
  'ActualCashValue',
  'ValuesDealerProcurementPrice',
  'ValuesDealerSalesPrice',
  'ValuesDealerProcurementPriceAndDealerSalesPrice',
  'ValueAccordingToMarket',
]

/** Those that the user chooses from. A certificate is about today's market only. */
export function documentTypesOf(record: CaseRecord): { key: string }[] {
  // A backdated case with product 'ZAV' is left with DOCUMENT and EXPERTISE; otherwise the
  // certificate stands between the two.
  const certificate = isBackdated(record) ? [] : ['ESTIMATION_CERTIFICATE']
  // With any product but 'ZAV' the date plays no part: BAFA is the single type.
  return (entriesOf(record).product === 'ZAV' ? ['DOCUMENT', ...certificate, 'EXPERTISE'] : ['BAFA']).map((key) => ({
    key,
  }))
}

/** What only the server decides. */
export function offersFor(store: Store, record: CaseRecord) {
  // Without a priced vehicle the manual service is all that is left.
  const vehicle = pricedVehicle(record)
  // The client may not be found. Then no variant matches and `zav_product_variant` is undefined.
  // Otherwise `findLast` takes the highest one the client has, because `variants` runs upwards:
  // with pro and expert it is expert.
  const client = store.collection<ServerClient>('client').get(record.client_id)
  // Undefined results count as not outdated. Once there are some, each view values the case afresh
  // to compare, so `valuate` has to give equal results for an unchanged case.
  const results = lastResultsOf(record)
  return {
    products: productsFor(record),
    services_possible: vehicle ? ['ZAV', 'ZAV_MANUAL'] : ['ZAV_MANUAL'],
    zav_product_variant: variants.findLast((code) => client?.productVariants?.includes(code)),
    value_indications_possible: Object.fromEntries(valueIndications.map((key) => [key, key])),
    document_types: documentTypesOf(record),
    /** A run would give other results by now. */
    outdated: results !== undefined && !isDeepStrictEqual(results, valuate(record)),
    values_outdated: isRunOutdated(record),
    doubts: [
      ...changedSince(store, record).flatMap((since) =>
        isOfValuation(since.amount) ? { kind: 'changedSince' as const, since } : [],
      ),
      ...doubtsAboutDeduction(store, record),
    ],
  }
}

/** The corrections that the catalogue proposes, each under its name after "original_". */
function proposalsFor(record: CaseRecord): Fields {
  // One open requirement is enough to hold back all proposals. The other sales price is exempt, so
  // a case that lacks just this one still gets them.
  const gaps = requirementsOf(record, 'ESTIMATE').filter(({ field }) => field !== 'sales_price_other')
  if (!pricedVehicle(record) || gaps.length > 0) return {}
  const values = catalogueValues(record)
  const names = corrections.map((name) => `original_${name}`)
  // Only gross amounts go in. A correction x is entered as original_x_gross but named to
  // `completed` as original_x, without the ending.
  const proposed = Object.fromEntries(corrections.map((name) => [`original_${name}_gross`, values[name]]))
  return completed(proposed, names, standardRate(record))
}

/** A mileage that is not set is left out: the app takes each one that is there for a source of its own. */
function vehicleSection(record: CaseRecord): Fields {
  const data = record.vehicle_data
  // The section drops the prefix "vehicle_" that the case uses, so the steps below work with the
  // short names.
  const section: Fields = Object.fromEntries(vehicleMembers.map((name) => [name, data[`vehicle_${name}`]]))
  section.count_owner = countedOwners(data)
  // A mark that is not set stays as it is; one that is set has to be confirmed by the owner data.
  section.count_owner_unknown &&= areOwnersUnknown(data)
  for (const name of mileageSources.map((source) => `mileage_${source}`)) {
    // Zero becomes undefined too, and the filter at the end then takes the member out.
    section[name] = numberIn(section[name]) || undefined
    // The code has to be settled before the value, which falls back on it: with neither set both
    // become 'km'. Both units stay in the section even where the mileage itself is left out.
    section[`${name}_unit_code`] ||= 'km'
    section[`${name}_unit_value`] ||= section[`${name}_unit_code`]
  }
  // A date that cannot be read becomes undefined and is left out as well.
  for (const name of ['first_registration', 'deregistration'])
    section[name] = dayIn(section[name])?.format('YYYY-MM-DD')
  // Undefined, null and empty text are dropped, while 0 and false stay. The last two members are
  // added after the filter, so it does not touch them.
  return {
    ...Object.fromEntries(Object.entries(section).filter(([, value]) => (value ?? '') !== '')),
    type_code: data.vehicle_type_code,
    hgvplatformbodies_available: bodiesOf(record).some(({ locked }) => locked),
  }
}

/** The lines behind the changes in value, each with both sides. */
const detailsFor = (record: CaseRecord): Fields =>
  Object.fromEntries(
    changesInValue.flatMap((change) => {
      const [name, details] = [`${change}_in_details`, detailsOf(record, change)]
      const lines = record.valuation[name] as Fields[]
      // Lines and details are paired by position, so both lists need the same order. Where both
      // have a member, that of the details wins. Without details the change is left out, and
      // `lines` is not touched, as it may be undefined then.
      return details.length > 0 ? [[name, lines.map((line, index) => ({ ...line, ...details[index] }))]] : []
    }),
  )

/**
 * The members renamed with an underscore are taken out so that they do not reach the app with the
 * rest of the entries. The margin flag and the dealer price are taken out too, but still used
 * below.
 */
export function valuationView(store: Store, record: CaseRecord): ValuationRecord & { vehicle: Fields } {
  const {
    dealer_proc_price_considered,
    repair_costs_source: _source,
    date_is_of_loss: _loss,
    estimate: _estimate,
    valued_day: _day,
    described_damage: _described,
    taxation_is_usual: _usual,
    increase_comment_is_left: _increase,
    decrease_comment_is_left: _decrease,
    margin_is_percentage: isPercentage,
    ...entries
  } = entriesOf(record)
  // Later spreads override earlier ones, so completed amounts replace the raw entries, and what
  // the server decides comes last. A margin flag other than true spreads false, which adds
  // nothing. Amounts that are not there go out as null instead of being left out.
  return {
    id: record.id,
    valuation: {
      ...entries,
      ...detailsFor(record),
      ...completed(entries, costAmounts, standardRate(record)),
      ...completed(entries, pricesEntered, priceRate(record)),
      ...(isPercentage === true && tradeMarginOf(record, { percentage: Number(entries.margin_percentage) })),
      ...proposalsFor(record),
      ...offersFor(store, record),
    },
    vehicle: vehicleSection(record),
    calculation_result: { repair_costs: calculatedRepairCost(record) ?? null },
    state_assessment_result: { dealer_proc_price_considered: numberIn(dealer_proc_price_considered) ?? null },
  }
}
