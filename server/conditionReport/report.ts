/** A condition report as the server keeps it. Its photos are files of the case; its totals are added up when asked for. */
import { randomUUID } from 'node:crypto'
import { isChecked } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Translations } from '../../www/app/entities/translatableEntity.ts'
import type {
  Amount,
  DocumentRecord,
  LightState,
  PrintFlag,
  ReportRecord,
} from '../../www/app/conditionReport/types.ts'
import { isSameOrRounded, percentOf, sum } from '../calculation/money.ts'
import type { Language } from '../handler.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { CaseRecord, FileRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import type { TextAge } from './textAge.ts'
import { localeKeys, schemePosition, schemes, translationsOf, type PositionKey, type Scheme } from './schemes.ts'
import { writtenIn } from '../language.ts'

export interface Position extends Record<Amount, number | null> {
  id: string
  key: PositionKey
  title: Translations
  comment: Translations
  state: LightState
  edited: boolean
  zav_contract_number: number | null
  documents: DocumentRecord[]
  /** The loss of value was the one that follows from the relative vehicle value, and not another that the user has typed. */
  isLossCalculated?: boolean
  /** What that was before the user has rounded it. */
  lossBeforeRounding?: number
  /** It was entered before more or less of the damage was found to be older. */
  isLossOlder?: boolean
  /** Of an earlier repair cost the user has charged nothing, or all. */
  wasLossFixed?: boolean
  /** The amount in the purchase price is the loss of value, perhaps rounded, and follows it until the user enters another. */
  isLossConsidered?: boolean
  /** The user has entered the whole repair cost in the purchase price. That counts by another cost, too. */
  isCostConsidered?: boolean
  /** The user has entered an amount of his own there, more than the loss of value. Only he can say what that is by another cost. */
  isOwnPrice?: boolean
  /** Or what new tyres cost there beyond what the valuation deducts for the worn ones. */
  isBeyondWornTyres?: boolean
  /** The amount in the purchase price is one for an earlier repair cost. That the app empties it decides nothing. */
  isPriceOutdated?: boolean
  /** The repair cost was taken over from the calculation. */
  isCostCalculated?: boolean
  /** What the calculation came to when the user has rounded that, or has taken earlier damage off it. */
  costBeforeRounding?: number
  /** The user has entered what the calculation of the case comes to, perhaps rounded. */
  isCostOfCase?: boolean
  /** The user has entered what so many new tyres cost at the price that the case has for them. */
  newTyres?: number
  /** The user has entered what the calculation of another defect comes to, for the same damage here: what was calculated there. */
  copiedWork?: Contract
  /** What of the calculated repair cost is for damage that the vehicle had before. It is no loss of value by this defect. */
  previousDamage?: number
  /** What the calculation in its documents comes to. */
  printedTotal?: number
  /** The same less what was damaged before. */
  printedClaim?: number
  /** The typed repair cost that they name beside it. */
  printedCost?: number
  textAges?: { title?: TextAge; comment?: TextAge }
}

export const defaultSettings = {
  contract_number: null,
  customer_number: null,
  relative_vehicle_value: null,
  cover_sheet: 'NONE',
  print_image_destination: 'POSITION',
  print_repair_cost_total: true,
  print_red_there_of_above_average: true,
  print_proc_price_considered: null,
  print_condition_certificate: null,
  template_code: '',
  template_value: '',
  valuation_code: null,
  valuation_value: null,
} as const
type Settings = Required<Pick<ReportRecord, keyof typeof defaultSettings>>
export const isSetting = (name: string): name is keyof Settings => Object.hasOwn(defaultSettings, name)

export interface Report {
  id: string
  schemeId: string
  settings: Settings
  /** What was printed without a cover sheet, which brings its own choice. */
  flagsWithoutSheet?: Pick<Settings, PrintFlag>
  /** The user has not typed another relative vehicle value. */
  isRelativeValueProposed?: boolean
  locales: { key: string; selected: boolean; locale_default: boolean; template_code: string | null }[]
  positions: Position[]
  documents: DocumentRecord[]
  valuationDocuments: DocumentRecord[]
  /** Stands for all that the documents say. */
  documentsBasis?: string
}

/** By the id of their case. */
export const reportsIn = (store: Store) => store.collection<Report>('conditionReport')

export const fullTemplateKey = 'condition-report'

export function newReport(scheme: Scheme, language: Language, relativeValue: number | null): Report {
  const own = localeKeys[writtenIn(language)]
  return {
    id: randomUUID(),
    schemeId: scheme.id,
    settings: {
      ...defaultSettings,
      relative_vehicle_value: relativeValue,
      print_proc_price_considered: scheme.isForPurchase ?? null,
    },
    isRelativeValueProposed: true,
    locales: Object.values(localeKeys).map((key) => ({
      key,
      selected: key === own,
      locale_default: key === own,
      template_code: fullTemplateKey,
    })),
    positions: scheme.groups
      .flatMap(({ positions }) => positions)
      .map((key) => ({
        id: randomUUID(),
        key,
        title: translationsOf(schemePosition(key).title),
        comment: translationsOf(''),
        state: 'NONE',
        edited: false,
        repair_cost_total: null,
        value_red_there_of_above_average: null,
        dealer_proc_price_considered: null,
        zav_contract_number: null,
        documents: [],
      })),
    documents: [],
    valuationDocuments: [],
  }
}

export const schemeOf = ({ schemeId }: Report): Scheme => schemes.find(({ id }) => id === schemeId)!
export const defaultLocaleOf = ({ locales }: Report): string => locales.find((locale) => locale.locale_default)!.key

export const groupsOf = (report: Report) =>
  schemeOf(report).groups.map(({ title, positions }) => ({
    title,
    positions: report.positions.filter(({ key }) => positions.includes(key)),
  }))

export const isMandatory = (report: Report, { key }: Position): boolean => schemeOf(report).mandatory.includes(key)

/** Null while no position has that amount. */
export function totalOf({ positions }: Report, amount: Amount): number | null {
  const given = positions.flatMap((position) => position[amount] ?? [])
  return given.length > 0 ? sum(given) : null
}

export const wasChecked = (record: CaseRecord, position: Position): boolean =>
  isChecked(position, Object.values(position.comment), imagesOf(record, position).length)

export const hasOpenPositions = (record: CaseRecord, report: Report): boolean =>
  report.positions.some(
    (position) => isMandatory(report, position) && !(position.edited && wasChecked(record, position)),
  )

/** The report's languages in which a position has a text that is older than another one's. */
export const outdatedTextsOf = ({ locales }: Report, position: Position): string[] =>
  locales.flatMap(({ key, selected }) => {
    const isBehind = (['title', 'comment'] as const).some(
      (name) => position[name][key]?.trim() && position.textAges?.[name]?.behind.includes(key),
    )
    return selected && isBehind ? key : []
  })

/** A used car loses only that share of a repair cost in value which it still has of its own. */
export const aboveAverageOf = (
  { repair_cost_total: cost, previousDamage = 0 }: Position,
  relativeValue: number | null,
): number | null => (cost === null || relativeValue === null ? null : percentOf(cost - previousDamage, relativeValue))

/** What is said of a single defect is rounded to tens at most: what was agreed on for it must not follow another amount. */
export const isMeant = (amount: number | null, from: number | null): boolean => isSameOrRounded(amount, from, 10)

function isLossOrRounded(position: Position): boolean {
  const { value_red_there_of_above_average: loss, dealer_proc_price_considered: considered } = position
  const isWholeCost = considered === position.repair_cost_total && considered !== loss
  return !isWholeCost && isMeant(considered, loss)
}

/** Reports from before this was noted have only the amounts to tell it by. */
export const isLossConsidered = (position: Position): boolean => position.isLossConsidered ?? isLossOrRounded(position)

/** It counts there, but since its repair cost was corrected nobody has said how much. */
export const lacksPrice = (position: Position): boolean =>
  isLossConsidered(position) && position.dealer_proc_price_considered === null && Number(position.repair_cost_total) > 0

/**
 * To be called after each change. `isEntered`: the user has decided what counts in the purchase price. That holds for this repair cost:
 * with another one the defect goes on counting, by its new loss, by all of that cost, or by what the user says anew.
 */
export function followLoss(before: Position, position: Position, isEntered = false): void {
  const { repair_cost_total: cost, value_red_there_of_above_average: loss } = position
  const isCorrected = !isEntered && cost !== before.repair_cost_total && before.dealer_proc_price_considered !== null
  // What was empty already says nothing new.
  const decidedBefore = before.isPriceOutdated ? null : before.dealer_proc_price_considered
  const isDecided = isEntered && (position.dealer_proc_price_considered ?? decidedBefore) !== null
  const { isLossConsidered: _noted, ...amounts } = position
  if (isDecided) {
    const { dealer_proc_price_considered: entered } = position
    const [isWhole, isLoss] = [isMeant(entered, cost), isLossOrRounded(position)]
    position.isCostConsidered = isWhole && !isLoss
    position.isOwnPrice = cost !== null && !isWhole && !isLoss && Number(entered) > Number(loss)
  }
  const isTakenOver = isLossConsidered(isDecided ? amounts : before)
  const isMoved = position.isCostConsidered || loss !== before.value_red_there_of_above_average
  if (isTakenOver && !isEntered && isMoved && !position.isOwnPrice)
    position.dealer_proc_price_considered = loss !== null && position.isCostConsidered ? cost : loss
  const isCounted = isTakenOver || (isCorrected && before.dealer_proc_price_considered !== 0)
  position.isLossConsidered = isCounted && (cost ?? loss) !== null
  position.isPriceOutdated = isCorrected || (before.isPriceOutdated && !isEntered)
}

/**
 * What the loss of value follows from was changed since. One that the user has typed follows only from what is damaged by this defect, and
 * not at all if the defect is to cost nothing.
 */
export function isLossOutdated({ settings }: Report, position: Position): boolean {
  const [loss, share] = [position.value_red_there_of_above_average, settings.relative_vehicle_value]
  const { lossBeforeRounding = loss } = position
  const mayBeOld = position.isLossCalculated || (loss && position.isLossOlder)
  return Boolean(mayBeOld) && share !== null && lossBeforeRounding !== aboveAverageOf(position, share)
}

/** To be called whenever the user has entered a loss of value, or has taken over the proposed one. */
export function noteLoss({ settings }: Report, position: Position): void {
  const loss = position.value_red_there_of_above_average
  const proposed = aboveAverageOf(position, settings.relative_vehicle_value)
  const isOfProposed = loss === proposed || (loss !== aboveAverageOf(position, 100) && isMeant(loss, proposed))
  Object.assign(position, {
    isLossCalculated: loss !== null && isOfProposed,
    lossBeforeRounding: isOfProposed && loss !== proposed ? proposed : undefined,
    isLossOlder: false,
    wasLossFixed: loss === null && position.wasLossFixed,
  })
}

/**
 * Nobody pays for usual wear, and a missing key is paid in full, whatever the vehicle is worth. When the repair cost changes, perhaps because
 * there is more damage, only the user can decide that anew.
 */
export function isLossFixed(position: Position): boolean {
  const { value_red_there_of_above_average: loss, isLossCalculated, isLossOlder, wasLossFixed } = position
  if (loss === null) return Boolean(wasLossFixed)
  return !isLossCalculated && (loss === 0 || (!isLossOlder && isMeant(loss, aboveAverageOf(position, 100))))
}

/** A file's `order` is its place in the whole case, so that in its position is kept apart. */
export const placeInPosition = (file: FileRecord): number => Number(file.order_in_position ?? file.order)

export const imagesOf = ({ media }: CaseRecord, { id }: Position): FileRecord[] =>
  media.files
    .filter(
      ({ properties }) =>
        (properties as { stateassessment_item_id?: string } | undefined)?.stateassessment_item_id === id,
    )
    .toSorted((a, b) => placeInPosition(a) - placeInPosition(b))
