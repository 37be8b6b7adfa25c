/** What users have entered for a valuation, and what counts where they have not. */
import dayjs, { type Dayjs } from 'dayjs'
import { taxationOf, valueRate } from '../../www/app/results/taxationFormula.ts'
import { ownersAfter } from '../../www/app/valuation/ownersFormula.ts'
import { pricesEntered } from '../../www/app/valuation/priceBlocksFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { sum } from '../calculation/money.ts'
import { dayOf } from '../contracts/fromCase.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord, VehicleData } from '../samples/caseRecord.ts'
import { profileFor, profiles } from '../samples/profiles.ts'
import { clients } from '../samples/users.ts'
import { vehicleIn } from '../vehicleCatalogue/searchTree.ts'
import type { CatalogueVehicle } from '../vehicleCatalogue/types.ts'
import { grossIn, type Fields } from './amounts.ts'
import { followedCosts } from './repairCosts.ts'

export const corrections = [
  'initial_registration_correction',
  'mileage_correction',
  'owner_correction',
  'condition_correction',
] as const
export const changesInValue = ['increase', 'decrease'] as const

/** Entered amounts that bear the standard rate. */
export const costAmounts = [
  ...corrections,
  ...changesInValue.map((change) => `${change}_in_value`),
  ...['original_price_without_equipment', 'base_price', 'repair_costs'],
]
export const enteredAmounts = [...costAmounts, ...pricesEntered]

const defaults = {
  product: 'ZAV',
  service: 'ZAV',
  zav_valueindication: 'ReplacementValue',
  document_type: 'DOCUMENT',
  gross_values: true,
}

/** The grant is for electric and hybrid cars. */
export const productsFor = (record: CaseRecord): string[] =>
  /ELECTRIC|HYBRID/.test(pricedVehicle(record)?.fuel ?? '') ? ['ZAV', 'ZAV_BAFA'] : ['ZAV']

export function entriesOf(record: CaseRecord): Fields {
  const { valuation } = record
  function counts(name: string, value: unknown): boolean {
    if (name === 'tax_type_doc') return !valuation.taxation_is_usual
    // The vehicle may have been identified anew since its product was chosen.
    return name !== 'product' || productsFor(record).includes(String(value))
  }
  const given = Object.entries(valuation).filter(
    ([name, value]) => value !== null && value !== '' && counts(name, value),
  )
  const followed = { date: dateOf(record) || undefined, ...followedCosts(record) }
  const usual = {
    ...defaults,
    // Whoever enters all else with tax, or without, does not expect another kind of amount here.
    equipment_gross_values: valuation.gross_values !== false,
    tax_type_doc: taxationOf(record),
  }
  return { ...usual, ...Object.fromEntries(given), ...followed }
}

/** A price of the assessor's own, in place of the sum that the valuation finds. */
export const hasOwnPrice = ({ valuation }: CaseRecord): boolean => valuation.values_source === 'ASSESSOR'

export const isManual = (record: CaseRecord): boolean => entriesOf(record).service === 'ZAV_MANUAL'

export const isOwnCorrection = (record: CaseRecord, name: (typeof corrections)[number]): boolean =>
  isManual(record) || record.valuation[`${name}_sel`] === 'ASSESSOR'

/** What was entered before anybody knew the previous owners holds until these are known. */
const ownersKnownSince = (data: VehicleData): number | undefined =>
  data.vehicle_count_owner_is_older ? ownersAfter(data.vehicle_count_previous_owner) : undefined

/** As the previous owners of the case say, unless somebody has entered or emptied the number. Undefined where it has to be asked for. */
export const countedOwners = (data: VehicleData): number | undefined =>
  ownersKnownSince(data) ??
  numberIn(data.vehicle_count_owner) ??
  (data.vehicle_count_owner_follows === false ? undefined : ownersAfter(data.vehicle_count_previous_owner))

export const areOwnersUnknown = (data: VehicleData): boolean =>
  Boolean(data.vehicle_count_owner_unknown) && ownersKnownSince(data) === undefined

/** The vehicle, if the catalogue has a market for it. */
export function pricedVehicle({ vehicle_data }: CaseRecord): CatalogueVehicle | undefined {
  const vehicle = vehicle_data.vehicle_locked ? vehicleIn(vehicle_data) : undefined
  return vehicle?.markets.length ? vehicle : undefined
}

/** Without a tax rate in the case, its company's country has one. */
const countryRate = ({ client_id }: CaseRecord): number =>
  profiles[profileFor(clients.find(({ id }) => id === client_id))].country.vat

export const standardRate = (record: CaseRecord): number =>
  numberIn(record.result.vehicle.tax_percentage) ?? countryRate(record)

export const priceRate = (record: CaseRecord): number => valueRate(entriesOf(record).tax_type_doc, standardRate(record))

export function dayIn(value: unknown): Dayjs | undefined {
  const day = typeof value === 'string' && value !== '' ? dayjs(value) : undefined
  return day?.isValid() ? day.startOf('day') : undefined
}

/** The valuation date. That of the loss, once taken over, may prove to be another. */
export const dateOf = ({ admin_data, valuation }: CaseRecord): unknown =>
  valuation.date_is_of_loss ? dayOf(admin_data.claim_date) : valuation.date

/** To be called after an edit of the valuation date. */
export function noteDate({ admin_data, valuation }: CaseRecord): void {
  const day = dayIn(valuation.date)?.format('YYYY-MM-DD')
  valuation.date_is_of_loss = day !== undefined && day === dayOf(admin_data.claim_date)
}

/** Until a valuation date is entered, what has to be replaced is the vehicle of the day of the loss. */
export const enteredDay = (record: CaseRecord): unknown => dateOf(record) || dayOf(record.admin_data.claim_date)

/** Today, while neither is known. */
const valuationDay = (record: CaseRecord): Dayjs => dayIn(enteredDay(record)) ?? dayjs().startOf('day')

export const dayOfValuation = (record: CaseRecord): string => valuationDay(record).format('YYYY-MM-DD')

/** The market data of the last month count as today's. */
export const isBackdated = (record: CaseRecord): boolean => dayjs().diff(dayIn(dateOf(record)), 'day') > 30

/** In years on the valuation date, since the given day or else the vehicle's first registration. */
export function ageOf(record: CaseRecord, since?: unknown): number {
  const start = dayIn(since) ?? dayIn(record.vehicle_data.vehicle_first_registration)
  return start ? Math.max(0, valuationDay(record).diff(start, 'year', true)) : 0
}

interface DetailLine {
  description: string
  net: number
  gross: number
}

/** The lines behind an increase or decrease. Where a line has both sides, the one that the user sees counts. */
export function detailsOf(record: CaseRecord, change: (typeof changesInValue)[number]): DetailLine[] {
  const entries = entriesOf(record)
  const lines = entries[`${change}_in_details`]
  return (Array.isArray(lines) ? (lines as Fields[]) : []).map(({ description, net, gross }) => {
    const isNet = numberIn(gross) === undefined || (entries.gross_values === false && numberIn(net) !== undefined)
    const amount = Math.abs(numberIn(isNet ? net : gross) ?? 0)
    const sides = taxedFrom(isNet ? 'net' : 'gross', amount, standardRate(record))
    return { description: String(description ?? ''), net: sides.net, gross: sides.gross }
  })
}

/**
 * The amount of a change in value is the sum of its lines, from the moment that they are edited. Of both, what the user saw is kept, so that
 * the other side follows the tax rate.
 */
export function followDetails(record: CaseRecord, edited: string[]): void {
  const { valuation } = record
  const shown = entriesOf(record).gross_values === false ? 'net' : 'gross'
  for (const change of changesInValue.filter((each) => edited.includes(`${each}_in_details`))) {
    const amounts = detailsOf(record, change).map((line) => line[shown])
    for (const [index, amount] of amounts.entries())
      Object.assign((valuation[`${change}_in_details`] as Fields[])[index]!, {
        net: null,
        gross: null,
        [shown]: amount,
      })
    const [net, gross] = [`${change}_in_value`, `${change}_in_value_gross`]
    Object.assign(valuation, { [net]: null, [gross]: null })
    if (amounts.length > 0) valuation[shown === 'net' ? net : gross] = sum(amounts)
  }
}

/**
 * To be called after an edit, with the entries from before it: a remark on a change in value is for nothing once its amount was emptied. One that
 * was written without an amount may say why there is none.
 */
export function noteRemarks({ valuation }: CaseRecord, before: Fields): void {
  for (const change of changesInValue) {
    const hasAmount = (entries: Fields): boolean =>
      ['', '_gross'].some((side) => Number(entries[`${change}_in_value${side}`]) > 0)
    const [remark, isLeft] = [`${change}_comment`, `${change}_comment_is_left`]
    if (hasAmount(valuation) || valuation[remark] !== before[remark]) delete valuation[isLeft]
    else if (hasAmount(before)) valuation[isLeft] = true
  }
}

export const remarkOn = ({ valuation }: CaseRecord, change: (typeof changesInValue)[number]): unknown =>
  valuation[`${change}_comment_is_left`] ? '' : valuation[`${change}_comment`]

/** The app gives amounts without tax. What its user saw is kept, so that the other side follows rate and taxation. */
export function keepShownSide(record: CaseRecord, fields: Fields, name: string, rate = standardRate(record)): void {
  const gross = grossIn(fields, name, rate)
  if (entriesOf(record).gross_values === false || gross === undefined) delete fields[`${name}_gross`]
  else {
    fields[`${name}_gross`] = gross
    delete fields[name]
  }
}

/** Those that an assessor has entered without tax keep what was in them before. */
export function keepTaxOfOwnPrices({ valuation }: CaseRecord, before: CaseRecord): void {
  for (const name of pricesEntered) {
    const gross = grossIn(valuation, name, priceRate(before))
    if (gross === undefined) continue
    valuation[`${name}_gross`] = gross
    delete valuation[name]
  }
}

/** Only costs that were taken over stay as they came, since calculation and condition report have theirs without tax. */
export function keepShownSides(record: CaseRecord, edited: string[]): void {
  const { valuation } = record
  const isTakenOver = (name: string): boolean => name === 'repair_costs' && Boolean(valuation.repair_costs_source)
  for (const name of enteredAmounts.filter((amount) => edited.includes(amount) && !isTakenOver(amount)))
    keepShownSide(record, valuation, name, pricesEntered.includes(name) ? priceRate(record) : standardRate(record))
}
