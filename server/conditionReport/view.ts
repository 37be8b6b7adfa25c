/** A condition report as the app gets it. Plain texts are in the report's main language. */
import { amounts } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Translations } from '../../www/app/entities/translatableEntity.ts'
import { unaskedRepairsOf } from '../calculation/versions.ts'
import { existingContract } from '../contracts/toCase.ts'
import type { CaseRecord, FileRecord } from '../samples/caseRecord.ts'
import type { Language } from '../handler.ts'
import type { Store } from '../store.ts'
import { numberIn } from '../results/amounts.ts'
import { valuationView } from '../valuation/view.ts'
import { wordingIn } from '../vehicleCatalogue/types.ts'
import { doubtsAboutPartsIn, doubtsAboutPosition } from './repair.ts'
import {
  defaultLocaleOf,
  groupsOf,
  imagesOf,
  isMandatory,
  outdatedTextsOf,
  placeInPosition,
  schemeOf,
  totalOf,
  type Position,
  type Report,
} from './report.ts'
import { commentForGreen, schemePosition, translationsOf } from './schemes.ts'

/**
 * Gives each text twice: plainly in the one language, empty if it has none there, and under
 * `_translated` in all languages. All texts of an object have to go into one call, because when
 * two results are spread into the same object, the second `_translated` replaces the first.
 */
export function translated(localeKey: string, texts: Record<string, Translations>) {
  const each = (valueOf: (t9n: Translations) => unknown) =>
    Object.fromEntries(Object.entries(texts).map(([name, t9n]) => [name, valueOf(t9n)]))
  return { ...each((t9n) => t9n[localeKey] ?? ''), _translated: each((t9n) => ({ t9n })) }
}

/**
 * The app gets the place within the position as `order`: a file with `order` 12 and
 * `order_in_position` 2 is sent with 2. The stored file stays as it is.
 */
export const imageView = (file: FileRecord) => ({ ...file, order: placeInPosition(file) })

export function positionView(store: Store, record: CaseRecord, report: Report, position: Position, language: Language) {
  // The members named here with an underscore are kept from the app, and title and comment come
  // back through `translated`. Everything else goes out with `findings`, so a new member of
  // `Position` is sent unless it is added to this list.
  const {
    key,
    title,
    comment,
    textAges: _ages,
    isCostCalculated: _cost,
    isLossCalculated: _loss,
    isLossConsidered: _considered,
    previousDamage: _damage,
    entered: _entered,
    printedTotal: _total,
    printedClaim: _claim,
    printedCost: _typed,
    ...findings
  } = position
  const { textBlocks, hasNoCosts, hasNoPhotos } = schemePosition(key)
  const locale = defaultLocaleOf(report)
  // Without a contract there is nothing to ask about, and `unasked_repairs` stays empty.
  const contract = existingContract(store, position)
  return {
    ...findings,
    ...translated(locale, { title, comment }),
    outdated_texts: outdatedTextsOf(report, position),
    doubts: [...doubtsAboutPosition(store, record, report, position), ...doubtsAboutPartsIn(store, position, language)],
    unasked_repairs: contract && unaskedRepairsOf(contract),
    client_id: record.client_id,
    vehicle_id: record.id,
    image_upload_available: !hasNoPhotos,
    repair_costs_available: !hasNoCosts,
    images: imagesOf(record, position).map(imageView),
    textblocks: textBlocks.map((wording, index) => ({
      id: `${key}-${index + 1}`,
      item_id: position.id,
      sort_order: index + 1,
      ...translated(locale, { title: translationsOf(wording), content: translationsOf(wording) }),
    })),
  }
}

/**
 * Documents without a link are left out, so the result may be shorter than the list and its
 * indexes don't match.
 */
export const linksOf = (documents: Report['documents']): string[] => documents.flatMap(({ link }) => link ?? [])

export function reportView(store: Store, record: CaseRecord, report: Report, language: Language) {
  const locale = defaultLocaleOf(report)
  const { valuation } = valuationView(store, record)
  // Ids and sort orders come from the place in the scheme, counted from 1. The groups have no id
  // of their own, so the first is the report's id with `-1`. The same list serves below for the
  // process and for the print.
  const definitions = groupsOf(report).map(({ title, positions }, index) => ({
    id: `${report.id}-${index + 1}`,
    scheme_id: report.schemeId,
    sort_order: index + 1,
    ...translated(locale, { title: translationsOf(title) }),
    items: positions.map((position, place) => ({
      mandatory: isMandatory(report, position),
      sort_order: place + 1,
      data: positionView(store, record, report, position, language),
    })),
  }))
  // The settings lie flat beside the totals, whose names get a prefix: `repair_cost_total` becomes
  // `result_repair_cost_total`, and is null while no position has that amount. Members further
  // down win over a setting of the same name.
  return {
    ...report.settings,
    ...Object.fromEntries(amounts.map((amount) => [`result_${amount}`, totalOf(report, amount)])),
    ...translated(locale, { item_comment_state_green: translationsOf(commentForGreen) }),
    id: report.id,
    client_id: record.client_id,
    vehicle_id: record.id,
    original_scheme_id: report.schemeId,
    title: wordingIn(language, schemeOf(report).title),
    locales: report.locales,
    locale_default_key: locale,
    process_definitions: definitions,
    print_definitions: definitions,
    documents: report.documents,
    document_link: linksOf(report.documents),
    valuation: {
      relative_vehicle_value: report.settings.relative_vehicle_value,
      decrease_in_value: numberIn(valuation.decrease_in_value) ?? null,
      decrease_in_details: valuation.decrease_in_details,
      zav_product_variant: valuation.zav_product_variant ?? '',
      link_condition_report: linksOf(report.valuationDocuments),
      documents: report.valuationDocuments,
    },
  }
}
