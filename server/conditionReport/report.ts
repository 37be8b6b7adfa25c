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
import { percentOf, sum } from '../calculation/money.ts'
import type { Language } from '../handler.ts'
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
  /** The repair cost was taken over from the calculation. */
  isCostCalculated?: boolean
  /** What of that is for damage that the vehicle had before. It is no loss of value by this defect. */
  previousDamage?: number
  /** The loss of value is the share of the repair cost that the relative vehicle value proposes. */
  isLossCalculated?: boolean
  /** The loss of value was taken over into the purchase price, and counts there by whatever it is. */
  isLossConsidered?: boolean
  /** The amounts that the user has entered himself, each with what he could have taken over instead, as it was then. */
  entered?: Partial<Record<Amount, number | null>>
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

/** It counts in the purchase price, but since its repair cost was corrected nobody has said how much. */
export const lacksPrice = (position: Position): boolean =>
  position.dealer_proc_price_considered === null &&
  Number(position.repair_cost_total) > 0 &&
  (position.isLossConsidered === true || position.entered?.dealer_proc_price_considered !== undefined)

/** Also one that is empty since its repair cost was corrected: only the user can say it anew. */
export const isLossOwn = ({ value_red_there_of_above_average: loss, isLossCalculated, entered }: Position): boolean =>
  loss === null ? entered?.value_red_there_of_above_average !== undefined : !isLossCalculated

/** What the proposed loss of value follows from was changed since. */
export const isLossOutdated = ({ settings }: Report, position: Position): boolean => {
  const [loss, share] = [position.value_red_there_of_above_average, settings.relative_vehicle_value]
  return loss !== null && share !== null && !isLossOwn(position) && loss !== aboveAverageOf(position, share)
}

/** To be called after each change of the loss of value. */
export function followLoss(position: Position): void {
  if (position.isLossConsidered) position.dealer_proc_price_considered = position.value_red_there_of_above_average
}

/** With each loss of value by the cost and the relative vehicle value of now, but for those that the user has entered himself. */
export const withLossesRenewed = ({ positions, settings }: Report): Position[] =>
  positions.map((position) => {
    if (position.repair_cost_total === null || isLossOwn(position)) return position
    const value_red_there_of_above_average = aboveAverageOf(position, settings.relative_vehicle_value)
    const renewed = { ...position, value_red_there_of_above_average, isLossCalculated: true }
    followLoss(renewed)
    return renewed
  })

/** A file's `order` is its place in the whole case, so that in its position is kept apart. */
export const placeInPosition = (file: FileRecord): number => Number(file.order_in_position ?? file.order)

export const imagesOf = ({ media }: CaseRecord, { id }: Position): FileRecord[] =>
  media.files
    .filter(
      ({ properties }) =>
        (properties as { stateassessment_item_id?: string } | undefined)?.stateassessment_item_id === id,
    )
    .toSorted((a, b) => placeInPosition(a) - placeInPosition(b))
