/** The figures of a report. */
import type { Content } from 'pdfmake'
import { flagOf, isClaimUntaxed, memberOf, partOf, type ResultBlock } from '../../www/app/results/resultsFormula.ts'
import { payeeDeductsTax, taxationOf } from '../../www/app/results/taxationFormula.ts'
import { isOtherDamage, repairCostIn } from '../../www/app/salvage/offerFormula.ts'
import type { BidRecord } from '../../www/app/salvage/records.ts'
import { priceOfBlock } from '../../www/app/valuation/priceBlocksFormula.ts'
import type { Costs } from '../calculation/costs.ts'
import type { PrintOrder } from './template.ts'
import { bidsIn, marketNames } from '../results/bids.ts'
import { excessMembers } from '../contracts/excess.ts'
import { canHaveDeductible } from '../contracts/deductible.ts'
import { ownerDeductsTax } from '../contracts/fromCase.ts'
import { passages, table } from '../pdf/blocks.ts'
import {
  countingContract,
  countsAsEntered,
  insuredIn,
  isClaimTold,
  isTotalLoss,
  resultsIn,
  resultWithFlags,
  selectedContract,
} from '../results/amounts.ts'
import { deductionNames, excessOffClaim, isBettermentStatedIn } from '../results/repairByHand.ts'
import { areDaysWithoutDamage } from '../results/vehicleFigures.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { optionLists } from '../samples/settings.ts'
import { leftOutOfReplacementValue, sourceOf, valuesLessRepairIn } from '../valuation/caseResults.ts'
import { bidNotices, noticesOf, resultSayings } from './outdatedNotice.ts'
import { deductedRepair } from './valuation.ts'
import { wordingOf, type AboutStored, type Wording } from './wording.ts'
import { joined, textOf } from '../joined.ts'

/**
 * The parts of the stored result, under one of which storedValue looks up a member.
 */
type Block = keyof CaseRecord['result']
/** Without a kind it is money. */
type Figure = [block: Block, member: string, english: string, german: string, kind?: keyof typeof writers]

/**
 * The endings of these names are relied on elsewhere: nameInNotice cuts them off, and nameOf
 * exchanges or removes them. Whoever rewords "with tax" or "mit MwSt." here must change those
 * places too.
 */
const netTaxGross = (block: ResultBlock, english: string, german: string): Figure[] => [
  [partOf(block), memberOf(block, 'net'), `${english} without tax`, `${german} ohne MwSt.`],
  [partOf(block), memberOf(block, 'tax'), `${english}, tax`, `${german}, MwSt.`],
  [partOf(block), memberOf(block, 'gross'), `${english} with tax`, `${german} mit MwSt.`],
]

/**
 * Each group becomes one table in resultsOf, and the order within it is the order on paper. The
 * member names carry meaning as well: one that ends in _text is printed as a passage below the
 * table, and one that starts with claims_amount follows the rules for the claim. summaryOf and
 * resultRows choose from the same lists, so a new name shows there too.
 */
export const figures = {
  general: [
    ['vehicle', 'total_loss', 'Assessment', 'Beurteilung', 'totalLoss'],
    ['vehicle', 'deductible_fullcoverage', 'Excess, comprehensive', 'Selbstbeteiligung Vollkasko'],
    ['vehicle', 'deductible_partialcoverage', 'Excess, partial cover', 'Selbstbeteiligung Teilkasko'],
    ['vehicle', 'deductible_percentage', 'Excess in percent', 'Selbstbeteiligung in Prozent', 'percent'],
    ['vehicle', 'repair_approval', 'Repair approved', 'Reparatur freigegeben', 'yesNo'],
    ['vehicle', 'repair_approval_date', 'Date of the approval', 'Datum der Freigabe', 'day'],
    ['vehicle', 'tax_deduction', 'Entitled to deduct input tax', 'Vorsteuerabzugsberechtigt', 'yesNo'],
    ['vehicle', 'notice_of_assignment', 'Declaration of assignment given', 'Abtretungserklärung liegt vor', 'yesNo'],
  ],
  repair: [
    ['calculation', 'costs_parts', 'Spare parts', 'Ersatzteile'],
    ['calculation', 'costs_labor', 'Labour', 'Arbeitslohn'],
    ['calculation', 'costs_paint', 'Paintwork', 'Lackierung'],
    ['calculation', 'costs_additional', 'Small parts, additional costs', 'Kleinersatzteile, Nebenkosten'],
    ...netTaxGross('costs_repair', 'Repair cost', 'Reparaturkosten'),
    ['calculation', 'replacement_parts_tax', 'Tax on exchange parts', 'Altteilsteuer'],
    ['calculation', 'costs_appreciation', 'New-for-old deduction without tax', 'Neu für alt ohne MwSt.'],
    ['calculation', 'appreciation_net', 'Betterment without tax', 'Wertverbesserung ohne MwSt.'],
    [
      'calculation',
      'costs_previous_damage',
      'Deduction for earlier damage without tax',
      'Abzug für Vorschäden ohne MwSt.',
    ],
    ...netTaxGross('claims_amount', 'Claim amount', 'Schadenbetrag'),
    ['calculation', 'reduced_market_value', 'Diminution in value', 'Merkantile Wertminderung'],
    ['vehicle', 'duration_repair', 'Duration of the repair', 'Reparaturdauer', 'days'],
  ],
  valuation: [
    ...netTaxGross('replacement_value', 'Replacement value', 'Wiederbeschaffungswert'),
    ['valuation', 'replacement_value_tax_type', 'Taxation', 'Besteuerung', 'taxType'],
    ['valuation', 'replacement_value_text', 'On the replacement value', 'Zum Wiederbeschaffungswert', 'text'],
    ...netTaxGross('actual_cash_value', 'Actual cash value', 'Zeitwert'),
    ...netTaxGross('purchase_price', 'Dealer’s purchase price', 'Händlereinkaufswert'),
    ...netTaxGross('selling_price', 'Dealer’s selling price', 'Händlerverkaufswert'),
    ['vehicle', 'duration_replacement', 'Time to find a replacement', 'Wiederbeschaffungsdauer', 'days'],
    ...netTaxGross('price_original', 'Price when new', 'Neupreis'),
    ...netTaxGross('price_market', 'Market value', 'Marktwert'),
    ...netTaxGross('price_salvage', 'Salvage value', 'Restwert'),
    ['vehicle', 'price_salvage_text', 'On the salvage value', 'Zum Restwert', 'text'],
  ],
  further: [
    ...netTaxGross('costs_conversion', 'Conversion', 'Umbaukosten'),
    ['vehicle', 'costs_conversion_text', 'On the conversion', 'Zum Umbau', 'text'],
    ...netTaxGross('costs_temporary_repair', 'Temporary repair', 'Notreparatur'),
    ...netTaxGross('costs_disposal', 'Disposal', 'Entsorgung'),
    ['vehicle', 'rental_car_group', 'Rental car class', 'Mietwagenklasse', 'text'],
    ['vehicle', 'costs_rental_car', 'Rental car per day', 'Mietwagenkosten je Tag'],
    ['vehicle', 'costs_contingency', 'Standby costs per day', 'Vorhaltekosten je Tag'],
    ['vehicle', 'downtime_group', 'Loss-of-use class', 'Nutzungsausfallgruppe', 'text'],
    [
      'vehicle',
      'downtime_group_excluding_age',
      'Loss-of-use class regardless of age',
      'Nutzungsausfallgruppe ohne Altersabstufung',
      'text',
    ],
    ['vehicle', 'costs_downtime', 'Loss of use per day', 'Nutzungsausfall je Tag'],
  ],
} satisfies Record<string, Figure[]>

/**
 * The keys are unknown so that any stored value can be looked up without a cast. A value that is
 * not listed gives no name, and its row is then left out.
 */
const taxTypes = new Map<unknown, [english: string, german: string]>([
  ['differential', ['Margin scheme', 'Differenzbesteuert']],
  ['differential24', ['Margin scheme, 2.4 %', 'Differenzbesteuert, 2,4 %']],
  ['neutral', ['Tax-neutral', 'Steuerneutral']],
  ['regular', ['Standard taxation', 'Regelbesteuert']],
])

/** These stand on the first sheet. */
const headlines = new Set([
  'total_loss',
  'costs_repair_net',
  'costs_repair_gross',
  'claims_amount_net',
  'claims_amount_gross',
  'reduced_market_value',
  'duration_repair',
  'replacement_value_gross',
  'duration_replacement',
  'price_salvage_gross',
])

const isOfClaim = (member: string): boolean => member.startsWith('claims_amount')
/**
 * These need more than their flag: isPrinted also asks isClaimTold before it lets them through.
 */
const hangsOnRepair = (member: string): boolean => isOfClaim(member) || member === 'reduced_market_value'

/** There too for whoever deducts the tax, and so is paid without it. */
const headlinesUntaxed = new Set(['replacement_value_net', 'price_salvage_net'])

/** False and null take a figure out. */
const isPrinted = (record: CaseRecord, member: string): boolean =>
  resultWithFlags(record)[flagOf(member)] === true && (!hangsOnRepair(member) || isClaimTold(record, member))

/**
 * Gives the value as it is stored, still unwritten; valueOf puts it into words. Two members are
 * exceptions, because their value does not lie under their own name.
 */
function storedValue(record: CaseRecord, [block, member]: Figure): unknown {
  const values = resultsIn(record, block)
  if (member === 'total_loss') return values.total_loss_code
  // Worked out from the record instead of read from the result, so the printed answer agrees with
  // the one that nameOf uses for the rental car.
  if (member === 'tax_deduction') return ownerDeductsTax(record)
  return values[member]
}

/** A private seller's price has no tax in it. */
const untaxedValues: string[] = (Object.keys(priceOfBlock) as (keyof typeof priceOfBlock)[]).map((block) =>
  memberOf(block, 'gross'),
)

/**
 * Makes a writer out of a list of choices. An unknown value gives two empty names, and thus no
 * row.
 */
const oneOf =
  (choices: Map<unknown, readonly string[]>) =>
  (value: unknown, { say }: Wording): string => {
    const [english = '', german = ''] = choices.get(value) ?? []
    return say(english, german)
  }

/**
 * Each writer takes unknown, since the results hold numbers, texts, dates and booleans side by
 * side. An empty string means that there is nothing to tell: rowsFor then drops the row with its
 * name.
 */
const writers = {
  money: (value, { money }) => money(value),
  text: textOf,
  day: (value, { day }) => day(value),
  // Only exactly 1 takes the singular, so 1 gives "day" while 0 and 5 give "days".
  days: (value, { measure, say }) => measure(value, Number(value) === 1 ? say('day', 'Tag') : say('days', 'Tage')),
  percent: (value, { measure }) => measure(value, '%'),
  // False is an answer and prints as No. Null or undefined means that nobody has answered, and
  // must not look like a No.
  yesNo: (value, { say }) => (typeof value === 'boolean' ? (value ? say('Yes', 'Ja') : say('No', 'Nein')) : ''),
  taxType: oneOf(taxTypes),
  totalLoss: oneOf(new Map(optionLists.total_loss_assessment!.map(([code, ...texts]) => [code, texts]))),
} satisfies Record<string, (value: unknown, wording: Wording) => string>

const valueOf = (record: CaseRecord, figure: Figure, wording: Wording): string =>
  writers[figure[4] ?? 'money'](storedValue(record, figure), wording)

/** An amount is out of date with tax and without, and is named once. Apart from its table, a comment must be called one. */
const nameInNotice = (name: string): string =>
  name
    .replace(/(,| with| without) tax$|(,| mit| ohne) MwSt\.$/, '')
    .replace(/^On the /, 'Comment on the ')
    .replace(/^Zum /, 'Bemerkung zum ')

/**
 * Takes the same figures as the table below it, but names only those whose flag and claim rules
 * let them be printed.
 */
function noticesFor(order: AboutStored, shown: Figure[]): Content[] {
  const told = shown.filter(([, member]) => isPrinted(order.record, member))
  // Net, tax and gross of one block end up with the same name: "Repair cost without tax", "Repair
  // cost, tax" and "Repair cost with tax" all become "Repair cost". The member stays beside it,
  // since the doubts go by members.
  const amounts = told.map(([, amount, en, de]) => ({ amount, en: nameInNotice(en), de: nameInNotice(de) }))
  return noticesOf(resultSayings(order, amounts), order.language)
}

/**
 * The betterment has an amount but no deduction of its kind, so it is told without being taken
 * off. With an amount of 0 or none this is false, whatever the deductions are.
 */
const isOnlyStated = ({ appreciation, deductions }: Costs): boolean =>
  Boolean(appreciation) && !deductions?.some(({ kind }) => kind === 'appreciation')

/** Who takes the money in place of a repair or another vehicle is paid without tax. */
const isPaidUntaxed = (record: CaseRecord): boolean => isClaimUntaxed(resultsIn(record, 'calculation'))

/** It would stand there twice, or nobody is paid it: for a lost vehicle, whoever deducts input tax gets the amount without. */
const isToldByNet = (record: CaseRecord, member: string, wanted: Figure[]): boolean =>
  ['claims_amount_tax', 'claims_amount_gross'].includes(member) &&
  wanted.some(([, own]) => own === 'claims_amount_net') &&
  isPrinted(record, 'claims_amount_net') &&
  (isPaidUntaxed(record) || (isTotalLoss(record) && payeeDeductsTax(record) === true))

/** A discount on the total and an excess have no figures of their own. The discount can make the additional costs negative. */
function nameOf({ world, record }: AboutStored, [, member, en, de]: Figure, { say, money }: Wording): string {
  // The gross claim then holds no tax, and its usual name would be wrong. This shows where
  // isToldByNet has not already removed the row, for instance because the net claim is not
  // printed.
  const isUntaxed = member === 'claims_amount_gross' && isPaidUntaxed(record)
  const english = isUntaxed ? en.replace('with tax', 'without tax') : en
  const german = isUntaxed ? de.replace('mit MwSt.', 'ohne MwSt.') : de
  const result = countingContract(world.store, record)?.result
  // An amount that counts as entered is not the calculated one, so the discount of the calculation
  // must not be mentioned beside it.
  const isOwn = countsAsEntered(record, 'costs_additional')
  if (member === 'costs_additional' && !isOwn && selectedContract(world.store, record)?.result?.totalDiscount)
    return say(`${english} less the discount on the total`, `${german} abzüglich Rabatt auf die Summe`)
  // A calculation that counts answers this from its own deductions; only without one is the
  // betterment entered by hand asked about.
  const isStated = result ? isOnlyStated(result) : isBettermentStatedIn(world.store, record)
  if (member === 'appreciation_net' && isStated) return say(`${english}, only stated`, `${german}, nur ausgewiesen`)
  const excess = excessOffClaim(record)
  // The tax row is left alone, as only net and gross are named with the excess. An excess of 0
  // adds nothing. The name may already have been changed above, which can give "Claim amount
  // without tax, after the excess of" and the sum.
  if (/^claims_amount_(net|gross)$/.test(member) && excess)
    return say(`${english}, after the excess of ${money(excess)}`, `${german}, nach ${money(excess)} Selbstbeteiligung`)
  if (member === 'duration_repair' && areDaysWithoutDamage(world.store, record))
    return say(`${english}, without earlier damage`, `${german}, ohne Vorschäden`)
  // Then the field asks for it with tax.
  if (member === 'costs_rental_car' && ownerDeductsTax(record)) return say(`${english} with tax`, `${german} mit MwSt.`)
  // With neutral taxation the gross price has no tax in it, so the ending goes and the bare name
  // remains.
  if (untaxedValues.includes(member) && taxationOf(record) === 'neutral')
    return say(english.replace(' with tax', ''), german.replace(' mit MwSt.', ''))
  // The cases above return at once, so a name gets at most one addition; what arrives here is the
  // plain name, or the claim renamed as untaxed.
  return say(english, german)
}

/**
 * Turns figures into finished rows of name and value, keeping the order of wanted. tableOf and
 * resultRows both go through it, so the rules for leaving out a figure hold in the report and in
 * other papers alike.
 */
function rowsFor(order: AboutStored, wanted: Figure[]): [name: string, value: string][] {
  const wording = wordingOf(order)
  // One that was entered before the claim became one on liability is still in the results.
  const hasExcess = canHaveDeductible(insuredIn(order.world.store, order.record))
  // Filters on the raw figures come first, while member and stored value are still at hand; the
  // last one sees only written text. A deduction of 0 is removed, and so is a null one, because
  // Number(null) is 0. A 0 in another figure goes on to its writer.
  return wanted
    .filter(([, member]) => isPrinted(order.record, member) && (hasExcess || !excessMembers.includes(member)))
    .filter(([, member]) => !isToldByNet(order.record, member, wanted))
    .filter((figure) => !deductionNames.includes(figure[1]) || Number(storedValue(order.record, figure)) !== 0)
    .map((figure): [string, string] => [nameOf(order, figure, wording), valueOf(order.record, figure, wording)])
    .filter(([, value]) => value)
}

/** So that another paper of the case tells some of its results as the report does, and also those that the report leaves out. */
export function resultRows({ record, ...about }: AboutStored, members: string[]) {
  const { calculation, valuation, vehicle } = record.result
  // A new record with only these three blocks, so anything else in the result, such as a choice of
  // what the report prints, has no say here. The blocks themselves are shared with the caller's
  // record and must not be changed.
  const order = { ...about, record: { ...record, result: { calculation, valuation, vehicle } } }
  const all = Object.values<Figure[]>(figures).flat()
  // The order is that of members, not that of figures. A name that no figure has is passed over
  // silently, and one given twice gives two rows.
  const wanted = members.flatMap((name) => all.filter(([, member]) => member === name))
  // Rows and notices are made from the same copy, so both follow the same rules on what is told.
  return { rows: rowsFor(order, wanted), notices: noticesFor(order, wanted) }
}

function tableOf(order: PrintOrder, title: string, wanted: Figure[]): Content[] {
  // Among the amounts, sentences would squeeze the names into a narrow strip.
  const isRemark = ([, member]: Figure): boolean => member.endsWith('_text')
  const rows = rowsFor(
    order,
    wanted.filter((figure) => !isRemark(figure)),
  )
  // The title of the group heads the column of names, which spares a heading above the table.
  const columns = [
    { title, isWide: true },
    { title: '', isNumber: true },
  ]
  // The notices are stacked with their table and kept on one page, so a warning is not parted from
  // its amounts. They are given the remarks as well, although these are printed below, which is
  // why nameInNotice calls them comments. Without rows there is no empty table with a title.
  return [
    ...(rows.length > 0 ? [{ stack: [...noticesFor(order, wanted), table(columns, rows)], unbreakable: true }] : []),
    ...passages(rowsFor(order, wanted.filter(isRemark))),
  ]
}

/**
 * Picks the main figures out of the same lists as the full report, so names, values and rules
 * match. They appear in the order of figures, not in that of headlines.
 */
export function summaryOf(order: PrintOrder): Content[] {
  const { claims_amount_gross: claim, costs_repair_gross: cost } = resultsIn(order.record, 'calculation')
  const deductsTax = payeeDeductsTax(order.record)
  // Whoever settles by the value must know how much tax to take off it.
  const isValueTold =
    isPrinted(order.record, 'replacement_value_gross') && order.record.result.valuation.replacement_value_gross
  // A figure gets here in three ways: it is one of the fixed headlines, it is a net value for a
  // payee who deducts the tax, or it is the taxation beside a replacement value that is told.
  const isHeadline = (member: string) =>
    headlines.has(member) ||
    (deductsTax && headlinesUntaxed.has(member)) ||
    (isValueTold && member === 'replacement_value_tax_type')
  // A claim equal to the repair cost would only repeat it: with 4000 for both, the claim rows go;
  // with a cost of 4000 and a claim of 3500, both stay. Only the gross amounts are compared, but
  // the whole claim goes.
  return tableOf(
    order,
    wordingOf(order).say('Main figures', 'Wichtigste Beträge'),
    Object.values<Figure[]>(figures)
      .flat()
      .filter(([, member]) => isHeadline(member) && (claim !== cost || !isOfClaim(member))),
  )
}

/** What is not in the values that the valuation has found. */
function remarksOnValues(order: PrintOrder): Content[] {
  const { record } = order
  const { say } = wordingOf(order)
  // One printed member is enough, since a remark on a value holds for its net and gross amount
  // alike.
  const isTold = (members: string[]): boolean => members.some((member) => isPrinted(record, member))
  const source = sourceOf(record)
  const isValueTold = isTold(['replacement_value_gross', 'replacement_value_net'])
  // The repair is mentioned only if a value it was deducted from is printed. What was left out of
  // the replacement value is likewise told only beside that value, otherwise its text is empty.
  return passages([
    ...(source && isTold(valuesLessRepairIn(record)) ? [deductedRepair(order, source)] : []),
    [say('Not included in the value', 'Nicht mitbewertet'), isValueTold ? leftOutOfReplacementValue(record, say) : ''],
  ])
}

export function resultsOf(order: PrintOrder): Content[] {
  const { say } = wordingOf(order)
  // The remarks follow the table of values directly, as they explain its amounts and not the
  // further costs.
  return [
    ...tableOf(order, say('Settlement', 'Regulierung'), figures.general),
    ...tableOf(order, say('Repair', 'Reparatur'), figures.repair),
    ...tableOf(order, say('Value of the vehicle', 'Fahrzeugwert'), figures.valuation),
    ...remarksOnValues(order),
    ...tableOf(order, say('Further costs', 'Weitere Kosten'), figures.further),
  ]
}

/** Whom the owner calls to sell. */
export const bidderOf = ({ bidder_name, bidder_postalcode, bidder_city, ...bidder }: BidRecord): string =>
  joined([bidder_name, joined([bidder_postalcode, bidder_city]), bidder.bidder_phone || bidder.bidder_email], '\n')

/**
 * Net or gross is enough; the tax alone does not count, as it would not tell the value.
 */
const isSalvageValuePrinted = (record: CaseRecord): boolean =>
  ['price_salvage_gross', 'price_salvage_net'].some((member) => isPrinted(record, member))

/** The highest first. They would give the salvage value away, so they go with it. */
export function bidsOf(order: PrintOrder): Content[] {
  const { record } = order
  const { say, day, money } = wordingOf(order)
  // Works on the chosen bids alone from here on, so a bid that is not printed cannot make the
  // others count as mixed.
  const bids = bidsIn(record).filter(({ print }) => print)
  if (bids.length === 0 || !isSalvageValuePrinted(record)) return []
  /** Then any difference is told: the highest bid may have been made for less damage. */
  const isMixed = new Set(bids.map(({ repair_cost }) => repair_cost)).size > 1
  // Without a repair cost in the case, the bids are compared with 0.
  const cost = repairCostIn(record) ?? 0
  // Gives the line on the repair cost, or something falsy that leaves it out. The bid must be
  // marked, and its cost must differ from the case or from other bids. The cost of the repair must
  // be printed too, or the line would reveal what the report leaves out. Bids at 3000 and 3000 are
  // not mixed; at 3000 and 4000 they are.
  const told = ({ other_repair_cost, repair_cost = 0 }: BidRecord) =>
    other_repair_cost &&
    (isMixed || isOtherDamage(cost, repair_cost)) &&
    isPrinted(record, 'costs_repair_gross') &&
    say(`At a repair cost of ${money(repair_cost)}`, `Bei Reparaturkosten von ${money(repair_cost)}`)
  const toldOfDamage = ({ other_earlier_damage }: BidRecord) =>
    other_earlier_damage && say('For other earlier damage', 'Für andere Vor- oder Altschäden')
  // toSorted gives a new list and leaves bids in its old order; equal amounts stay as they were.
  // The bidder's cell holds up to three parts, one below the other: contact, repair cost and
  // earlier damage.
  const rows = bids
    .toSorted((a, b) => Number(b.amount) - Number(a.amount))
    .map(({ provider, date_of_bid, date_valid_until, amount, ...bid }) => [
      joined([bidderOf(bid), told(bid), toldOfDamage(bid)], '\n'),
      provider ? marketNames[provider][order.language] : '',
      day(date_of_bid),
      day(date_valid_until),
      money(amount),
    ])
  // The notices stand above the table and name bids in the order of the record, not by amount.
  return [
    ...bidNotices(order, bids),
    table(
      [
        { title: say('Bidder', 'Bieter'), isWide: true },
        { title: say('Market', 'Börse') },
        { title: say('Date', 'Datum') },
        { title: say('Valid until', 'Gültig bis') },
        { title: say('Bid, gross', 'Gebot, brutto'), isNumber: true },
      ],
      rows,
    ),
  ]
}
