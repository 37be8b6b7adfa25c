/*
 * Turns doubts about a case into warnings on paper. The kind of a doubt picks a text in both
 * languages; text and the lists for its numbered places form a saying, which noticesOf then writes
 * in the wanted language and wraps as a block for pdfmake. repairSayings and resultSayings stop at
 * the saying, so that a caller can add others before the writing. Bids go another way: their flaws
 * are marks on the bid itself, gathered into one saying per kind of flaw. Without doubts the lists
 * stay empty and add nothing to the page.
 */
import type { Content } from 'pdfmake'
import { lacksAmounts } from '../calculation/invalidProcesses.ts'
import type { ClaimDoubt, Doubt, RepairDoubt, Source } from '../../www/app/calculation/doubts.ts'
import type { BidRecord } from '../../www/app/salvage/records.ts'
import type { Costs } from '../calculation/costs.ts'
import { hasExcessForGlass, otherGlassExcess } from '../calculation/glass.ts'
import type { Contract } from '../contracts/contract.ts'
import { notice } from '../pdf/blocks.ts'
import { lacksExcess } from '../contracts/excess.ts'
import { doubtsAboutCalculation, doubtsAboutTold } from '../results/doubts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Language } from '../handler.ts'
import { textIn, type Text } from '../language.ts'
import { asTyped, saidIn, type Saying } from '../sayings.ts'
import { wordingOf, type AboutCase, type AboutStored, type Wording } from './wording.ts'

/**
 * The Record type demands a text for every kind of doubt, so a new kind does not compile until it
 * has one. {0} is the place of the other model and {1} that of the changes, in the order in which
 * repairSaying hands over its lists.
 */
const repairTexts: Record<RepairDoubt | ClaimDoubt, Text> = {
  otherModel: {
    en: 'The repair was calculated for another vehicle: {0}. The repair amounts shown are not those of this vehicle.',
    de: 'Die Reparatur wurde für ein anderes Fahrzeug kalkuliert: {0}. Die genannten Reparaturbeträge gelten nicht für dieses Fahrzeug.',
  },
  outdated: {
    en: 'The calculation is out of date. Changed after it was made: {1}. The repair amounts shown do not include these changes.',
    de: 'Die Kalkulation ist nicht mehr aktuell. Danach geändert: {1}. Die genannten Reparaturbeträge enthalten diese Änderungen nicht.',
  },
  lacksAmounts: {
    en: 'The repair amounts lack the price or the time of at least one part.',
    de: 'In den Reparaturbeträgen fehlt bei mindestens einem Teil der Preis oder die Zeit.',
  },
  noPaintType: {
    en: 'No paint type is chosen: the paint costs are only an estimate.',
    de: 'Die Lackart fehlt: Die Lackkosten sind nur geschätzt.',
  },
  otherCover: {
    en: 'An excess is entered, but none for this kind of cover.',
    de: 'Eine Selbstbeteiligung ist eingetragen, aber keine für diese Deckungsart.',
  },
  glassExcess: otherGlassExcess,
  openInputTax: {
    en: 'It is not stated whether input tax is deducted.',
    de: 'Ob Vorsteuer abgezogen wird, ist nicht angegeben.',
  },
}

const sourceNames: Record<Source, Text> = {
  damage: { en: 'damage', de: 'Schäden' },
  vehicle: { en: 'vehicle', de: 'Fahrzeug' },
  rates: { en: 'rates or options', de: 'Sätze oder Optionen' },
  excess: { en: 'excess', de: 'Selbstbeteiligung' },
}
/**
 * Fills the place of the changes when a doubt does not tell which they were, so that the sentence
 * still names something.
 */
const someSource = { en: 'damage, vehicle or rates', de: 'Schäden, Fahrzeug oder Sätze' }

/**
 * Both lists are built whatever the kind, because the texts refer to them by position: {1} must
 * stay the second list even where no model is known. With changed = ['damage', 'rates'] the second
 * list holds the names of these two; with an empty one it holds someSource alone.
 */
const repairSaying = ({ kind, model = '', changed = [] }: Doubt<RepairDoubt | ClaimDoubt>): Saying => ({
  text: repairTexts[kind],
  lists: [[asTyped(model)], changed.length > 0 ? changed.map((source) => sourceNames[source]) : [someSource]],
})

/**
 * The saying goes along with its written form, so notice gets the text in both languages as well
 * as the one to print.
 */
export const noticesOf = (sayings: Saying[], language: Language): Content[] =>
  sayings.map((saying) => notice(saidIn(language, saying), saying))

/**
 * Without a record there is nothing to doubt. Leaving out wanted lets every kind through, since
 * only undefined is replaced by true; an empty wanted, by contrast, lets none through.
 */
export const repairSayings = (
  record: CaseRecord | undefined,
  contract: Contract | undefined,
  wanted?: RepairDoubt[],
): Saying[] =>
  (record ? doubtsAboutCalculation(record, contract) : [])
    .filter(({ kind }) => wanted?.includes(kind) ?? true)
    .map(repairSaying)

/** Stands above the amounts on paper. */
export const outdatedNotice = (
  record: CaseRecord,
  contract: Contract | undefined,
  language: Language,
  wanted?: RepairDoubt[],
): Content[] => noticesOf(repairSayings(record, contract, wanted), language)

/** Stands where the excess of a calculation is told, unless it is that of the glass result. */
export function claimNotice(record: CaseRecord | undefined, contract: Contract, language: Language): Content[] {
  // The two are independent and can stand together. The first needs the record to compare the
  // covers, the second goes by the contract alone.
  const texts = [
    ...(record && lacksExcess(record, contract.insurance) ? [repairTexts.otherCover] : []),
    ...(hasExcessForGlass(contract) ? [otherGlassExcess] : []),
  ]
  // These are bare texts without lists, so a text added here must not have numbered places.
  return noticesOf(
    texts.map((text) => ({ text })),
    language,
  )
}

/** Stands beside a repair cost that is worked out for the print, as on the web, where somebody always chooses a paint type. */
export const repairNotice = (
  record: CaseRecord | undefined,
  contract: Contract,
  result: Costs,
  language: Language,
): Content[] =>
  noticesOf(
    [
      ...repairSayings(record, contract, ['otherModel']),
      ...(lacksAmounts({ ...contract, result }) ? [{ text: repairTexts.lacksAmounts }] : []),
    ],
    language,
  )

/**
 * Used both by outdatedValuationNotice and, as oldValue, by resultSayings, so a change to the
 * wording shows in both.
 */
const valuationText = {
  en: 'The valuation is out of date: the vehicle or what is known of it was changed after it was made. The values shown do not include these changes.',
  de: 'Die Bewertung ist nicht mehr aktuell: Das Fahrzeug oder Angaben dazu wurden danach geändert. Die genannten Fahrzeugwerte enthalten diese Änderungen nicht.',
}

/**
 * Does not check whether the valuation is out of date: the caller decides that and calls this only
 * then.
 */
export const outdatedValuationNotice = (language: Language): Content =>
  notice(textIn(language, valuationText), { text: valuationText })

/**
 * {0} takes the names of the figures concerned, as resultSayings lists them.
 */
const figuresText = {
  en: 'Out of date, since details behind it were changed afterwards: {0}.',
  de: 'Nicht mehr aktuell, da zugrunde liegende Angaben danach geändert wurden: {0}.',
}

const sinceText = {
  en: 'Details have changed since this was entered: {0}.',
  de: 'Seit der Eingabe haben sich Angaben geändert: {0}.',
}

const lossesText = {
  en: 'Vehicle values go by amounts of the condition report that are out of date or missing.',
  de: 'Fahrzeugwerte beruhen auf Beträgen des Zustandsberichts, die nicht mehr aktuell sind oder fehlen.',
}
const deductedRepairText = {
  en: 'Repair costs that are out of date were deducted from purchase price, actual cash value and market value.',
  de: 'Von Einkaufswert, Zeitwert und Marktwert sind Reparaturkosten abgezogen, die nicht mehr aktuell sind.',
}

/**
 * The keys are the kinds of doubt that doubtsAboutTold gives for single results, apart from those
 * about the repair, which go through repairSaying. Texts without a numbered place get the list of
 * names too and leave it unused.
 */
const resultTexts = {
  oldValue: valuationText,
  oldLoss: lossesText,
  oldRepair: deductedRepairText,
  oldFigure: figuresText,
  openInputTax: repairTexts.openInputTax,
  otherCover: repairTexts.otherCover,
  changedSince: sinceText,
}

/** Stands above values of which only the deducted costs are older. */
export const deductionNotices = (
  doubts: Doubt<'oldLoss' | 'oldRepair' | 'wornTyres'>[],
  language: Language,
): Content[] =>
  noticesOf(
    doubts.flatMap(({ kind }) => (kind === 'wornTyres' ? [] : { text: resultTexts[kind] })),
    language,
  )

/** Of those results of the case that are told. Each comes with its name. */
export function resultSayings(
  { world, record }: Pick<AboutStored, 'world' | 'record'>,
  told: (Text & { amount: string })[],
): Saying[] {
  const names = told.map(({ amount }) => amount)
  // Only the results that are told are asked about, so that no warning speaks of a figure the
  // reader cannot find.
  const { repair, others } = doubtsAboutTold(world.store, record, names)
  // Names come from told and not from the doubt, so they read as on this paper and keep its order.
  // If told holds A, B and C and a doubt concerns C and A, the list is A, C.
  return [
    ...repair.map(repairSaying),
    ...others.map(({ kind, amounts }) => ({
      text: resultTexts[kind],
      lists: [told.filter(({ amount }) => amounts.includes(amount))],
    })),
  ]
}

/** What can be wrong with a bid, and what names it there. */
const bidFlaws: { text: Text; named(bid: BidRecord, wording: Wording): string | false | undefined }[] = [
  {
    text: {
      en: 'Some bids were made for another vehicle: {0}.',
      de: 'Einige Gebote wurden für ein anderes Fahrzeug abgegeben: {0}.',
    },
    named: ({ other_vehicle }) => other_vehicle,
  },
  {
    text: {
      en: 'Some bids were made for another mileage: {0}.',
      de: 'Einige Gebote wurden für eine andere Laufleistung abgegeben: {0}.',
    },
    // The mileage itself is named, in the unit of the bid, because it tells more than the bidder
    // would. A bid without the mark gives false or undefined and is passed over.
    named: ({ other_mileage, mileage }, { measure }) => other_mileage && measure(mileage?.value, mileage?.unit),
  },
  {
    text: {
      en: 'Some bids were made for another first registration: {0}.',
      de: 'Einige Gebote wurden für eine andere Erstzulassung abgegeben: {0}.',
    },
    // Here the bidder is named, which lets the reader find the row in the table of bids.
    named: ({ other_age, bidder_name }) => other_age && bidder_name,
  },
  {
    text: {
      en: 'Some bids were made for the vehicle with other bodies: {0}.',
      de: 'Einige Gebote wurden für das Fahrzeug mit anderen Aufbauten abgegeben: {0}.',
    },
    named: ({ other_bodies, bidder_name }) => other_bodies && bidder_name,
  },
  {
    text: {
      en: 'The request for some bids was cancelled: {0}.',
      de: 'Die Anfrage zu einigen Geboten wurde storniert: {0}.',
    },
    named: ({ withdrawn, bidder_name }) => withdrawn && bidder_name,
  },
]

/** Stands above the bids on paper. */
export function bidNotices(about: AboutCase, bids: BidRecord[]): Content[] {
  const wording = wordingOf(about)
  // One notice per kind of flaw, however many bids share it, in the order of bidFlaws. A bid with
  // two flaws is named in two notices.
  const sayings = bidFlaws.flatMap(({ text, named }): Saying[] => {
    // An empty array makes flatMap drop the bid, which covers false, undefined and an empty name
    // alike. Of three bids with two marked for other bodies, two names remain.
    const names = bids.flatMap((bid) => named(bid, wording) || [])
    // Without a name the sentence would end in an empty list, so it is left out altogether.
    return names.length > 0 ? [{ text, lists: [names.map(asTyped)] }] : []
  })
  return noticesOf(sayings, about.language)
}
