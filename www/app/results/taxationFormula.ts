/** Which tax rate holds for each result of a case, and how net, tax and gross of a result keep together while they are edited. */
import { cents, taxedFrom, type Taxed } from '../../shared/taxFormula.ts'
import { priceOfBlock } from '../valuation/priceBlocksFormula.ts'
import { memberOf, partOf, resultBlocks, type ResultBlock, type ResultPart, type TaxType } from './resultsFormula.ts'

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
  result: Record<ResultPart, Members>
  /** `taxation_is_usual`: nobody has chosen the taxation that it holds. */
  valuation?: Members
  vehicle_data?: Members
  admin_data?: object
  participants?: { participants?: Party[] }
  /** What somebody has entered last of each result; the other side was worked out from it. */
  entered_amounts?: Partial<Record<ResultBlock, { side: Side; amount: number }>>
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

const ownerIn = ({ participants }: TaxedCase) =>
  participants?.participants?.find(({ type }) => Array.isArray(type) && type.includes('VO'))

/** The results can answer for the owner. */
export const ownerDeductsTax = (record: TaxedCase): boolean | undefined =>
  answerIn(record.result.vehicle.tax_deduction) ?? answerIn(ownerIn(record)?.tax_deduction)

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
  const owner = ownerIn(record)
  return owner !== undefined && isCompany(owner) && ownerDeductsTax(record) === undefined
}

/** Codes of lorry, flatbed lorry and tipper. Businesses buy and sell them, so their full tax is deducted. */
const lorryTypes = [4, 11, 14]
const van = 2

/** Dealers sell young cars with their full tax, since these come from companies. */
const youngYears = 3
const yearLength = 365.25 * 24 * 60 * 60 * 1000

/** At the loss, or when the case was opened: a value must not change with the calendar. */
function isYoung({ admin_data = {}, vehicle_data }: TaxedCase): boolean {
  const registered = Date.parse(String(vehicle_data?.vehicle_first_registration))
  const [day = Date.now()] = ['claim_date', 'creation_date']
    .map((name) => Date.parse(String(Reflect.get(admin_data, name))))
    .filter(Number.isFinite)
  return day - registered < youngYears * yearLength
}

/** Nobody has damaged it, and somebody wants to know what a dealer pays or asks for it, such as a driver who takes over his leased car. */
const isForSale = ({ admin_data = {}, valuation }: TaxedCase): boolean =>
  String(valuation?.zav_valueindication).startsWith('ValuesDealer') && !Reflect.get(admin_data, 'claim_date')

/**
 * As a dealer sells such a vehicle to its owner: a used car by margin, and with its full tax what a company replaces by the like. A company
 * that sells one invoices the tax, however old it is.
 */
function usualTaxation(record: TaxedCase): string {
  const type = Number(record.vehicle_data?.vehicle_type_code)
  const isOfCompany = ownerDeductsTax(record) === true && (type === van || isYoung(record) || isForSale(record))
  return lorryTypes.includes(type) || isOfCompany ? 'regular' : 'differential'
}

/** The taxation of a vehicle's values that somebody has chosen. */
export const chosenTaxation = ({ result, valuation }: TaxedCase): string | undefined =>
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

/** In percent; nothing while the case has no rate. */
export function taxRateOf(record: TaxedCase, block: ResultBlock): number | undefined {
  const standard = numberIn(record.result.vehicle.tax_percentage)
  return block in priceOfBlock ? valueRate(taxationOf(record), standard) : standard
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

/** All three amounts of a result, the wanted one worked out from the others; nothing when these or the tax rate are missing. */
export function completedBlock(record: TaxedCase, block: ResultBlock, wanted: TaxType): Members | undefined {
  const [{ net, gross }, rate] = [sidesIn(record.result, block), taxRateOf(record, block)]
  if (wanted === 'tax')
    return net === undefined || gross === undefined ? undefined : membersOf(block, between(net, gross))
  const [side, amount] = wanted === 'net' ? (['gross', gross] as const) : (['net', net] as const)
  return amount === undefined || rate === undefined ? undefined : membersOf(block, taxedFrom(side, amount, rate))
}

const between = (net: number, gross: number): Taxed => ({ net, tax: cents(gross - net), gross })
const otherSide = { net: 'gross', gross: 'net' } as const

const heldSide = (side: Side, held: Sides): Side => (held[side] === undefined ? otherSide[side] : side)

/** The tax may be another than by the rate, if somebody has entered it. */
function fromTax(preferred: Side, held: Sides): Sides {
  const side = heldSide(preferred, held)
  const [amount, tax] = [held[side], held.tax]
  if (amount === undefined || tax === undefined) return held
  return side === 'net'
    ? { net: amount, tax, gross: cents(amount + tax) }
    : { net: cents(amount - tax), tax, gross: amount }
}

/** All three amounts as they are paid: the side that was worked out, and its tax, can have been emptied alone. */
export function wholeBlock(record: TaxedCase, block: ResultBlock): Taxed | undefined {
  const held = sidesIn(record.result, block)
  const side = held.gross === undefined ? 'net' : 'gross'
  const [amount, other, rate] = [held[side], held[otherSide[side]], taxRateOf(record, block)]
  if (amount === undefined) return undefined
  if (other !== undefined) return between(other, amount)
  if (held.tax !== undefined) return fromTax(side, held) as Taxed
  // What is paid with tax is known without a rate, too.
  return side === 'net' && rate === undefined ? undefined : taxedFrom(side, amount, rate ?? 0)
}

/** Without a rate, all that is there can only have been entered. */
function fromRate(preferred: Side, held: Sides, rate: number | undefined): Sides {
  const side = heldSide(preferred, held)
  const amount = held[side]
  if (amount === undefined) return {}
  if (rate !== undefined) return taxedFrom(side, amount, rate)
  return held[otherSide[side]] === undefined ? fromTax(side, held) : between(held.net!, held.gross!)
}

/** The side that the other one was worked out from. Work is priced without tax, a vehicle with it. */
export function enteredSide({ entered_amounts, result }: TaxedCase, block: ResultBlock): Side {
  const entered = entered_amounts?.[block]
  const isHeld = entered && sidesIn(result, block)[entered.side] === entered.amount
  return isHeld ? entered.side : partOf(block) === 'calculation' ? 'net' : 'gross'
}

/** Somebody has taken the tax out: he is not paid it for a corrected amount or by another rate either. */
export const isUntaxed = ({ net, tax }: Sides, rate: number | undefined): boolean =>
  tax === 0 && net !== undefined && rate !== undefined && taxedFrom('net', net, rate).tax !== 0

function settled(record: TaxedCase, before: TaxedCase, block: ResultBlock): Sides {
  const [held, old] = [sidesIn(record.result, block), sidesIn(before.result, block)]
  const [rate, rateBefore] = [taxRateOf(record, block), taxRateOf(before, block)]
  const isEdited = (side: TaxType): boolean => held[side] !== old[side]
  const entered = (['net', 'gross'] as const).filter((side) => isEdited(side) && held[side] !== undefined)
  const [side] = entered
  if (entered.length === 2) return between(held.net!, held.gross!)
  if (side) {
    const alone = { ...held, [otherSide[side]]: undefined }
    // With its tax it was copied, and nothing was worked out from it.
    if (isEdited('tax') && held.tax !== undefined) return fromTax(side, alone)
    record.entered_amounts = { ...record.entered_amounts, [block]: { side, amount: held[side]! } }
    const staysUntaxed = side === 'net' && held.tax === 0 && isUntaxed(old, rateBefore)
    return staysUntaxed ? fromTax(side, alone) : fromRate(side, held, rate)
  }
  const source = block in priceOfBlock && keepsItsTax(record, before) ? 'gross' : enteredSide(before, block)
  if (isEdited(source)) return {}
  // Whoever empties the 0 by which the tax was taken out wants it back.
  if (isEdited('tax') && held.tax === undefined && isUntaxed(old, rateBefore)) return fromRate(source, held, rate)
  if (isEdited('tax')) return fromTax(source, held)
  // Who chooses the taxation of a vehicle says anew whether there is tax in it.
  const staysUntaxed = isUntaxed(old, rateBefore) && taxationOf(record) === taxationOf(before)
  return rate === rateBefore || staysUntaxed ? held : fromRate(source, held, rate)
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
