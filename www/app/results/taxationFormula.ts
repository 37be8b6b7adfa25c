/** Which tax rate holds for each result of a case, and how net, tax and gross of a result keep together while they are edited. */
import { cents, taxedFrom, type Taxed } from '../../shared/taxFormula.ts'
import { priceOfBlock } from '../valuation/priceBlocksFormula.ts'
import {
  isLost,
  memberOf,
  partOf,
  resultBlocks,
  type ResultBlock,
  type ResultPart,
  type TaxType,
} from './resultsFormula.ts'

type Members = Record<string, unknown>
type Side = 'net' | 'gross'

interface Party {
  type?: unknown
  tax_deduction?: unknown
  is_company?: unknown
  name1?: string | null
  name2?: string | null
  name3?: string | null
}

/** What a case says about its taxes. */
export interface TaxedCase {
  /** `country`: that of its company. */
  locale?: { country?: unknown }
  result: Record<ResultPart, Members>
  /** `taxation_is_usual`: nobody has chosen the taxation that it holds. */
  valuation?: Members
  vehicle_data?: Members
  admin_data?: object
  participants?: { participants?: Party[] }
  /** The results that somebody has entered. */
  entered?: Record<string, unknown>
  /** Which sides of each result somebody has typed; the others are worked out. */
  entered_amounts?: Partial<Record<ResultBlock, TypedSides>>
}

export interface TypedSides {
  /** The one with or without tax that was typed last, as it was then. */
  side?: Side
  amount?: number
  /** The last one or two of all three. Older records have `side` alone. */
  typed?: TaxType[]
}

/** In percent, where it is not the standard rate: a used car that a dealer sells is taxed on his margin only, and one from a private seller not at all. */
const ratesOfTaxation = new Map<unknown, number | undefined>([
  ['differential', 2],
  ['differential24', 2.4],
  ['neutral', 0],
  ['regular', undefined],
])

export const numberIn = (value: unknown): number | undefined =>
  Number.isFinite(Number.parseFloat(String(value))) ? Number(value) : undefined

/** Of the values of a vehicle. */
export const valueRate = <Rate extends number | undefined>(taxation: unknown, standard: Rate): number | Rate =>
  ratesOfTaxation.get(taxation) ?? standard

/** Undefined while nobody has said yes or no. */
export const answerIn = (value: unknown): boolean | undefined => (typeof value === 'boolean' ? value : undefined)

const partyIn = ({ participants }: TaxedCase, kind: string) =>
  participants?.participants?.find(({ type }) => Array.isArray(type) && type.includes(kind))

/** The results can answer for the owner. */
export const ownerDeductsTax = (record: TaxedCase): boolean | undefined =>
  answerIn(record.result.vehicle.tax_deduction) ?? answerIn(partyIn(record, 'VO')?.tax_deduction)

/** A lost vehicle is paid to its leasing company. Undefined for all others, and while nobody has said it. */
export const lessorDeductsTax = (record: TaxedCase): boolean | undefined =>
  isLost(record.result.vehicle) ? answerIn(partyIn(record, 'LE')?.tax_deduction) : undefined

/** Whether who is paid for repair or vehicle deducts input tax. */
export const payeeDeductsTax = (record: TaxedCase): boolean | undefined =>
  lessorDeductsTax(record) ?? ownerDeductsTax(record)

/** Any of these ends the name of a company. */
const legalForms = [
  String.raw`g?[Gg]?[Mm][Bb][Hh]|AG|KG(aA)?|OHG|GbR|SE|UG( ?\(haftungsbeschränkt\))?|e\.? ?K(fm|fr)?\.?`,
  String.raw`PartG|(PartG? ?)?mbB|eG`,
  // In Austria, and in the other languages of Switzerland.
  String.raw`OG|e\. ?U\.|Sagl|S\.?A\.?`,
  String.raw`S\.?[AaÀà]? ?[Rr]\.?[Ll]\.?|S\.?[Pp]\.?A\.?|Sp\. ?z ?o\. ?o\.`,
]
const legalForm = new RegExp(String.raw`\s(${legalForms.join('|')})$`)

/** Many enter the name alone, without choosing a title. */
export const isCompany = ({ is_company, name1, name2, name3 }: Party): boolean =>
  is_company === true || [name1, name2, name3].some((line) => legalForm.test(` ${line?.trim()}`))

/** Most companies deduct it. Until somebody has said so, they are paid with tax like anybody. */
export function isInputTaxOpen(record: TaxedCase): boolean {
  const payee = (isLost(record.result.vehicle) && partyIn(record, 'LE')) || partyIn(record, 'VO')
  return payee !== undefined && isCompany(payee) && payeeDeductsTax(record) === undefined
}

/** Codes of lorry, flatbed lorry and tipper. Businesses buy and sell them, so their full tax is deducted. */
const lorryTypes = [4, 11, 14]
const van = 2

const yearLength = 365.25 * 24 * 60 * 60 * 1000

/** At the loss, or when the case was opened: a value must not change with the calendar. */
function yearsOf({ admin_data = {}, vehicle_data }: TaxedCase): number {
  const registered = Date.parse(String(vehicle_data?.vehicle_first_registration))
  const [day = Date.now()] = ['claim_date', 'creation_date']
    .map((name) => Date.parse(String(Reflect.get(admin_data, name))))
    .filter(Number.isFinite)
  return (day - registered) / yearLength
}

/** Nobody has damaged it, and somebody wants to know what a dealer pays or asks for it, such as a driver who takes over his leased car. */
const isForSale = ({ admin_data = {}, valuation }: TaxedCase): boolean =>
  String(valuation?.zav_valueindication).startsWith('ValuesDealer') && !Reflect.get(admin_data, 'claim_date')

/** As such cars are sold in Germany: young ones come from companies, with their full tax, and the oldest from private sellers. */
function taxationByAge(years: number): string {
  if (years < 3) return 'regular'
  return years > 10 ? 'neutral' : 'differential24'
}

/** Businesses sell lorries, vans and whatever else is theirs with the full tax. Other used cars come from dealers or private sellers. */
function usualTaxation(record: TaxedCase): string {
  const [type, years] = [Number(record.vehicle_data?.vehicle_type_code), yearsOf(record)]
  const isOfCompany = payeeDeductsTax(record) === true
  if (lorryTypes.includes(type) || (isOfCompany && (type === van || isForSale(record)))) return 'regular'
  if (record.locale?.country === 'DE') return taxationByAge(years)
  return isOfCompany && years < 3 ? 'regular' : 'differential'
}

/** The taxation of a vehicle's values that somebody has chosen. */
const chosenTaxation = ({ result, valuation }: TaxedCase): string | undefined =>
  valuation?.taxation_is_usual
    ? undefined
    : [result.valuation.replacement_value_tax_type, valuation?.tax_type_doc]
        .map(String)
        .find((taxation) => ratesOfTaxation.has(taxation))

export const taxationOf = (record: TaxedCase | undefined): string =>
  record ? (chosenTaxation(record) ?? usualTaxation(record)) : 'differential'

/** Around whatever writes the taxation of values into the case: while nobody has chosen it, it stays the usual one of owner and vehicle. */
export function noteTaxation<Result>(record: TaxedCase, write: () => Result): Result {
  const isUsual = chosenTaxation(record) === undefined
  const result = write()
  if (isUsual && record.result.valuation.replacement_value_tax_type) (record.valuation ??= {}).taxation_is_usual = true
  return result
}

/** Owner or vehicle have changed, by which it goes. */
export function hasOldTaxation(record: TaxedCase): boolean {
  const { replacement_value_tax_type: held } = record.result.valuation
  return Boolean(held && record.valuation?.taxation_is_usual) && held !== usualTaxation(record)
}

/** Another run of the valuation must not bring the old one back, nor must a value keep its tax when the choice is emptied. */
function useTaxation(record: TaxedCase, before: TaxedCase): void {
  const { valuation: values } = record.result
  const valuation = (record.valuation ??= {})
  if (values.replacement_value_tax_type !== before.result.valuation.replacement_value_tax_type) {
    // A device has found the usual one itself.
    if (values.replacement_value_tax_type !== usualTaxation(record)) valuation.taxation_is_usual = false
  } else if (hasOldTaxation(record)) values.replacement_value_tax_type = usualTaxation(record)
  else return
  Object.assign(valuation, { tax_type_doc: values.replacement_value_tax_type ?? null, tax_type_doc_label: null })
}

/** In percent; nothing while the case has no rate. A repair has that of its calculation until somebody enters another in the results. */
export function taxRateOf(record: TaxedCase, block: ResultBlock): number | undefined {
  const { calculation, vehicle } = record.result
  const standard = numberIn(vehicle.tax_percentage)
  if (block in priceOfBlock) return valueRate(taxationOf(record), standard)
  const isOfRepair = partOf(block) === 'calculation' && (record.entered?.tax_percentage ?? null) === null
  return (isOfRepair ? numberIn(calculation.tax_percentage_zav) : undefined) ?? standard
}

/**
 * Vans are offered without tax. One costs as much with it when its owner proves to deduct none, and the usual taxation becomes another. Whoever
 * chooses a taxation says anew what is in the value.
 */
export const keepsItsTax = (record: TaxedCase, before: TaxedCase): boolean =>
  chosenTaxation(record) === undefined && usualTaxation(record) !== 'regular' && taxationOf(before) === 'regular'

type Sides = Partial<Taxed>
const sides = ['net', 'tax', 'gross'] as const

export const sidesIn = (result: TaxedCase['result'], block: ResultBlock): Sides =>
  Object.fromEntries(sides.map((side) => [side, numberIn(result[partOf(block)][memberOf(block, side)])]))

export const memberNamesOf = (block: ResultBlock): string[] => sides.map((side) => memberOf(block, side))

/** Under the names that they have in the results. */
export const membersOf = (block: ResultBlock, amounts: Sides): Record<string, number | null> =>
  Object.fromEntries(sides.map((side) => [memberOf(block, side), amounts[side] ?? null]))

export const between = (net: number, gross: number): Taxed => ({ net, tax: cents(gross - net), gross })

/** All three amounts as they are paid: the side that was worked out, and its tax, can be missing. */
export function wholeBlock(record: TaxedCase, block: ResultBlock): Taxed | undefined {
  const { net, tax, gross } = sidesIn(record.result, block)
  const rate = taxRateOf(record, block)
  if (net !== undefined && gross !== undefined) return between(net, gross)
  // What is paid with tax is known without a rate, too.
  if (gross !== undefined)
    return tax === undefined ? taxedFrom('gross', gross, rate ?? 0) : between(cents(gross - tax), gross)
  if (net === undefined || (tax ?? rate) === undefined) return undefined
  return tax === undefined ? taxedFrom('net', net, rate!) : between(net, cents(net + tax))
}

/** Work is priced without tax, a vehicle with it: the other side is worked out from this one until somebody types it. */
const mainSide = (block: ResultBlock): Side => (partOf(block) === 'calculation' ? 'net' : 'gross')

/** The sides that somebody has typed, the last one at the end. */
export function typedSides({ entered_amounts, result }: TaxedCase, block: ResultBlock): TaxType[] {
  const { side, amount, typed } = entered_amounts?.[block] ?? {}
  return typed ?? (side && sidesIn(result, block)[side] === amount ? [side] : [])
}

/** The last two sides that were typed count. */
export function noteTyped(record: TaxedCase, block: ResultBlock, sides: TaxType[]): void {
  const typed = sides.slice(-2)
  const { [block]: _, ...others } = record.entered_amounts ?? {}
  const side = typed.findLast((own) => own !== 'tax')
  const amount = side && sidesIn(record.result, block)[side]
  record.entered_amounts = typed.length > 0 ? { ...others, [block]: { ...(side && { side, amount }), typed } } : others
}

/**
 * To be called after an edit of these sides. One that was emptied is worked out again, and so is the one typed before if gross is below net.
 * Only a claim can be so, since the salvage value that is taken off it can have more tax.
 */
export function noteEdited(record: TaxedCase, block: ResultBlock, edited: TaxType[]): void {
  const held = sidesIn(record.result, block)
  const isOtherWrong = block !== 'claims_amount' && !edited.includes('tax') && held.gross! < held.net!
  const kept = typedSides(record, block).filter((side) => !edited.includes(side) && (side === 'tax' || !isOtherWrong))
  noteTyped(record, block, [...kept, ...edited.filter((side) => held[side] !== undefined)])
}

const byRate =
  (rate: number | undefined) =>
  (side: Side, amount: number): Sides =>
    rate === undefined ? { [side]: amount } : taxedFrom(side, amount, rate)

/**
 * All three sides: of two that were typed the third is worked out, of one the others, mostly by the tax rate. `base` is what counts without an
 * entry; a tax that was typed alone belongs to that.
 */
export function withTyped(
  record: TaxedCase,
  block: ResultBlock,
  base: Sides,
  othersFrom = byRate(taxRateOf(record, block)),
): Sides {
  const [held, typed] = [sidesIn(record.result, block), typedSides(record, block)]
  const [net, tax, gross] = sides.map((side) => (typed.includes(side) ? held[side] : undefined))
  if (net !== undefined && gross !== undefined) return between(net, gross)
  const isTyped = net !== undefined || gross !== undefined
  const side = net !== undefined ? 'net' : gross !== undefined ? 'gross' : mainSide(block)
  const amount = net ?? gross ?? base[side]
  if (tax !== undefined && amount === undefined) return { tax }
  if (tax !== undefined)
    return side === 'net' ? between(amount!, cents(amount! + tax)) : between(cents(amount! - tax), amount!)
  if (!isTyped) return base
  return othersFrom(side, amount!)
}

function settled(record: TaxedCase, before: TaxedCase, block: ResultBlock): Sides {
  const [held, old] = [sidesIn(record.result, block), sidesIn(before.result, block)]
  const [rate, rateBefore] = [taxRateOf(record, block), taxRateOf(before, block)]
  const edited = sides.filter((side) => held[side] !== old[side])
  if (edited.length === 0 && rate === rateBefore) return held
  // A device has noted itself which of them was typed.
  const [noted, notedBefore] = [record, before].map((own) => JSON.stringify(own.entered_amounts?.[block]))
  if (edited.length > 0 && noted === notedBefore) noteEdited(record, block, edited)
  const isOfVehicle = block in priceOfBlock
  const keepsTax = isOfVehicle && keepsItsTax(record, before)
  if (keepsTax) noteTyped(record, block, [])
  // Who chooses the taxation of a vehicle says anew what tax is in it.
  else if (isOfVehicle && taxationOf(record) !== taxationOf(before))
    noteTyped(
      record,
      block,
      typedSides(record, block).filter((side) => side !== 'tax'),
    )
  const typedBefore = typedSides(before, block).findLast((side) => side !== 'tax')
  const source = keepsTax ? 'gross' : (typedBefore ?? mainSide(block))
  const amount = held[source]
  if (amount === undefined) return withTyped(record, block, {})
  return withTyped(record, block, byRate(rate)(source, amount))
}

/**
 * Brings the amounts of each result together again after an edit of the case, and gives those that have changed by it. What was worked out
 * can be emptied alone; what was entered takes the others along.
 */
export function followTaxes(record: TaxedCase, before: TaxedCase): Partial<Record<ResultPart, Members>> {
  const { valuation } = record.result
  const { replacement_value_tax_type: entered } = valuation
  useTaxation(record, before)
  const changed = noteTaxation(record, () => followRates(record, before))
  const { replacement_value_tax_type: taxation } = valuation
  if (taxation !== entered) changed.valuation = { ...changed.valuation, replacement_value_tax_type: taxation }
  return changed
}

function followRates(record: TaxedCase, before: TaxedCase): Partial<Record<ResultPart, Members>> {
  const changed: Partial<Record<ResultPart, Members>> = {}
  for (const block of Object.values(resultBlocks)) {
    const part = partOf(block)
    for (const [name, amount] of Object.entries(membersOf(block, settled(record, before, block)))) {
      if ((record.result[part][name] ?? null) === amount) continue
      record.result[part][name] = amount
      changed[part] = { ...changed[part], [name]: amount }
    }
  }
  const { valuation } = record.result
  // By which taxation, everybody must see.
  if (changed.valuation) valuation.replacement_value_tax_type ||= taxationOf(record)
  return changed
}
