/** What an amount was worked out from. */
export type Source = 'damage' | 'vehicle' | 'rates' | 'excess'

/** Those about a repair, whichever record has its amounts. */
export type RepairDoubt = 'otherModel' | 'outdated' | 'lacksAmounts' | 'noPaintType'

/** Those about single parts, which they name. */
export type PartDoubt =
  | 'twoVersions'
  | 'openVersion'
  | 'otherRims'
  | 'noTyrePrice'
  | 'priceOfOther'
  | 'otherTread'
  | 'comesWithOther'
  | 'otherLumpSum'
  | 'noPaintRate'
  | 'unpainted'
  | 'workBeside'

/** The parts are the maker's where somebody goes by others on the web, or the rates are not those for glass where somebody goes by these. */
export type ChoiceDoubt = 'alternativeParts' | 'glassRates'

/**
 * The rates are those of a body shop that the case no longer has, or were agreed with another insurer, or previous damage is deducted that was
 * repaired.
 */
type CaseDoubt = 'formerShop' | 'otherInsurer' | ChoiceDoubt | 'repairedDamage'

/**
 * The valuation deducts worn tyres, and the purchase price of a condition report new ones; or since a cost was corrected, nobody has entered
 * anew what counts in the purchase price, or the loss of value that was entered before.
 */
type DefectDoubt = 'wornTyres' | 'noPrice' | 'noLoss'

/**
 * The repair amounts hold, but what is paid of them may be another: the excess is that of another kind of cover, or not the one for glass, or
 * nobody has said whether the company that owns the vehicle deducts input tax.
 */
export type ClaimDoubt = 'otherCover' | 'glassExcess' | 'openInputTax'

/** A figure that has changed since somebody entered an amount which goes by it. */
export interface Since {
  amount: string
  figure: string
  before: number | string | boolean
  now: number | string | boolean
}

/** Why an amount does not hold, or not for certain. A server that sends none of these has no doubts. */
export interface Doubt<
  Kind =
    | RepairDoubt
    | PartDoubt
    | CaseDoubt
    | DefectDoubt
    | ClaimDoubt
    | 'oldValue'
    | 'oldFigure'
    | 'oldLoss'
    | 'oldRepair'
    | 'changedSince',
> {
  kind: Kind
  /** The model that it was worked out for, where the case has another vehicle by now. */
  model?: string
  /** Of an outdated amount: what was changed since. Empty or absent where nobody knows. */
  changed?: Source[]
  /** Parts that are charged in two versions, each with the names of both, or those whose price is in doubt. */
  parts?: string[]
  since?: Since
  /** The results of the case that are meant. Absent where it is all amounts of the record that has the doubt. */
  amounts?: string[]
}

/** Whether one of a case's results would come out differently by now. That an excess is missing makes none older. */
export const isDoubted = (doubts: Pick<ShownDoubt, 'kind' | 'amounts'>[] | undefined, amount: string): boolean =>
  doubts?.some(({ kind, amounts }) => kind !== 'otherCover' && amounts?.includes(amount)) ?? false

/** Marked damage that waits on the device makes any amount old, whatever else has changed. */
export type ShownDoubt = Doubt<Doubt['kind'] | 'unsent'>
export const withUnsent = (doubts: Doubt[], hasUnsentDamage: boolean): ShownDoubt[] =>
  hasUnsentDamage ? [{ kind: 'unsent' }, ...doubts.filter(({ kind }) => kind !== 'outdated')] : doubts

/** Whether calculating again would give other amounts. */
export const areOutdated = (doubts: ShownDoubt[]): boolean =>
  doubts.some(({ kind }) => kind === 'unsent' || kind === 'outdated')

type TextsOfDoubts = Partial<Record<ShownDoubt['kind'], string>>

const textsOfParts: Record<PartDoubt, string> = {
  twoVersions: 'calculation.twoVersions',
  openVersion: 'calculation.openVersion',
  otherRims: 'calculation.otherRims',
  noTyrePrice: 'calculation.noTyrePrice',
  priceOfOther: 'calculation.priceOfOther',
  otherTread: 'calculation.otherTread',
  comesWithOther: 'calculation.comesWithOther',
  otherLumpSum: 'calculation.otherLumpSum',
  noPaintRate: 'calculation.noPaintRate',
  unpainted: 'calculation.unpainted',
  workBeside: 'calculation.workBeside',
}

const fullTexts: TextsOfDoubts & Record<RepairDoubt | PartDoubt, string> = {
  unsent: 'calculation.unsent',
  otherModel: 'calculation.otherModel',
  outdated: 'calculation.outdated',
  lacksAmounts: 'calculation.lacksAmounts',
  noPaintType: 'calculation.noPaintType',
  formerShop: 'calculation.formerShop',
  otherInsurer: 'calculation.otherInsurer',
  otherCover: 'calculation.otherCover',
  alternativeParts: 'calculation.alternativeParts',
  glassRates: 'calculation.glassRates',
  repairedDamage: 'calculation.repairedDamage',
  glassExcess: 'calculation.glassExcess',
  openInputTax: 'calculation.openInputTax',
  ...textsOfParts,
  oldValue: 'results.outdatedValues',
  oldLoss: 'results.outdatedLosses',
  oldRepair: 'results.outdatedRepair',
  wornTyres: 'results.wornTyres',
  oldFigure: 'results.outdatedFigures',
  changedSince: 'results.since',
}

/** The message keys for each place that shows doubts. The short ones in a report leave some out. */
export const doubtTexts: Record<'inReport', TextsOfDoubts> &
  Record<'full' | 'notNow' | 'atPosition', TextsOfDoubts & Record<RepairDoubt | PartDoubt, string>> &
  Record<'inList', TextsOfDoubts & Record<RepairDoubt | Exclude<PartDoubt, 'workBeside'>, string>> = {
  full: fullTexts,
  /** Where nobody can calculate at the moment, he is not asked to. */
  notNow: { ...fullTexts, outdated: 'case.overview.calculations.outdated' },
  inList: {
    unsent: 'case.overview.calculations.unsent',
    otherModel: 'case.overview.calculations.otherModel',
    outdated: 'case.overview.calculations.outdated',
    lacksAmounts: 'case.overview.calculations.lacksAmounts',
    noPaintType: 'case.overview.calculations.noPaintType',
    formerShop: 'case.overview.calculations.formerShop',
    otherInsurer: 'case.overview.calculations.otherInsurer',
    otherCover: 'case.overview.calculations.otherCover',
    alternativeParts: 'case.overview.calculations.alternativeParts',
    glassRates: 'case.overview.calculations.glassRates',
    repairedDamage: 'case.overview.calculations.repairedDamage',
    glassExcess: 'case.overview.calculations.glassExcess',
    openInputTax: 'case.overview.calculations.openInputTax',
    twoVersions: 'case.overview.calculations.twoVersions',
    openVersion: 'case.overview.calculations.openVersion',
    otherRims: 'case.overview.calculations.otherRims',
    noTyrePrice: 'case.overview.calculations.noTyrePrice',
    priceOfOther: 'case.overview.calculations.priceOfOther',
    otherTread: 'case.overview.calculations.otherTread',
    comesWithOther: 'case.overview.calculations.comesWithOther',
    otherLumpSum: 'case.overview.calculations.otherLumpSum',
    noPaintRate: 'case.overview.calculations.noPaintRate',
    unpainted: 'case.overview.calculations.unpainted',
  },
  atPosition: {
    unsent: 'calculation.unsent',
    otherModel: 'assessment.editor.otherModel',
    outdated: 'assessment.editor.outdated',
    changedSince: 'results.since',
    wornTyres: 'assessment.editor.wornTyres',
    lacksAmounts: 'calculation.lacksAmounts',
    noPaintType: 'calculation.noPaintType',
    ...textsOfParts,
  },
  inReport: {
    otherModel: 'assessment.positions.costOutdated',
    outdated: 'assessment.positions.costOutdated',
    changedSince: 'assessment.positions.changedSince',
    noPrice: 'assessment.positions.priceMissing',
    lacksAmounts: 'case.overview.calculations.lacksAmounts',
    noPaintType: 'case.overview.calculations.noPaintType',
  },
}
