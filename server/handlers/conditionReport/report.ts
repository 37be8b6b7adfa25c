/** Starting, reading, editing and deleting the condition report of a case. */
import type { CoverSheet, PrintFlag } from '../../../www/app/conditionReport/types.ts'
import type { PatchOperation } from '../../../www/app/shell/types.ts'
import {
  defaultSettings,
  imagesOf,
  isSetting,
  newReport,
  reportsIn,
  totalOf,
  withLossesRenewed,
  type Report,
} from '../../conditionReport/report.ts'
import { relativeValueOf } from '../../conditionReport/relativeValue.ts'
import { imageComments, localeKeys, schemes, translationsOf } from '../../conditionReport/schemes.ts'
import { reportView, translated } from '../../conditionReport/view.ts'
import { fail, languageOf, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { documentsBasis } from '../../documents/conditionReport.ts'
import { requirementsOf } from '../../valuation/requirements.ts'
import { offersFor } from '../../valuation/view.ts'
import { wordingIn } from '../../vehicleCatalogue/types.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { lacking } from '../results/access.ts'
import { allDocumentsOf, changeReport, deleteDocuments, editableCase, invalid, reportOf } from './access.ts'
import { writtenIn } from '../../language.ts'

/** Those that were made together with the report go by the last run, as all documents of a valuation do. */
function isValuationOutdated({ world }: Call, record: CaseRecord, { valuationDocuments: [document] }: Report): boolean {
  // The first document stands for all, since they are printed and stored in one go. Without one
  // there is nothing to be outdated.
  if (!document) return false
  // Compared as text, which puts ISO times in their right order. A document from the very moment
  // of the run still belongs to it. A missing run time becomes a word that sorts after digits, so
  // the documents count as outdated.
  const isOfLastRun = String(record.valuation.valuated) <= String(document.created)
  return !isOfLastRun || offersFor(world.store, record).outdated
}

/** Reports from before there was a basis say nothing. */
async function areDocumentsOutdated(call: Call, record: CaseRecord, report: Report): Promise<boolean> {
  const { world } = call
  const { documents, documentsBasis: basis } = report
  // Asked first because it needs no basis: an outdated valuation settles the answer without
  // building one.
  if (isValuationOutdated(call, record, report)) return true
  return documents.length > 0 && basis !== undefined && basis !== (await documentsBasis({ world, record }, report))
}

/**
 * A case without a report is no error here: the answer is a success without report data.
 */
async function answerWith(call: Call, record: CaseRecord, report: Report | undefined) {
  if (!report) return success()
  const documents_outdated = await areDocumentsOutdated(call, record, report)
  return success({ ...reportView(call.world.store, record, report, languageOf(call)), documents_outdated })
}

function read(call: Call) {
  const record = caseOf(call)
  // Reading takes no lock. The word `schemes` in the place of an item asks for the schemes on
  // offer instead of the report.
  if (call.parameters.item !== 'schemes') return answerWith(call, record, reportsIn(call.world.store).get(record.id))
  return success(schemes.map(({ id, title }) => ({ id, title: wordingIn(languageOf(call), title) })))
}

/** Never replaces a report. A start that arrives twice gives the same one. */
function start(call: Call) {
  const record = editableCase(call)
  const reports = reportsIn(call.world.store)
  // A missing body leads to no scheme and so to the same refusal as an unknown id.
  const scheme = schemes.find(({ id }) => id === (call.body as { schema_id?: unknown } | undefined)?.schema_id)
  if (!scheme) throw invalid('schema_id')
  const started = reports.get(record.id)
  // Stands before the check for mandatory fields, so a repeated start is answered even if the case
  // has lost such a field since. A different scheme is refused below, because a new report would
  // discard the findings.
  if (started?.schemeId === scheme.id) return answerWith(call, record, started)
  if (started)
    throw lacking(
      call,
      'The case has a condition report already. Open the page again.',
      'Der Fall hat bereits einen Zustandsbericht. Öffnen Sie die Seite neu.',
    )
  if (requirementsOf(record, 'ESTIMATE').length > 0) return fail('valuation.mandatory-field-missing')
  // `set` returns the stored report, which goes straight into the answer. The case itself is not
  // stored, as nothing in it has changed.
  return answerWith(call, record, reports.set(record.id, newReport(scheme, languageOf(call), relativeValueOf(record))))
}

function recalculate(call: Call) {
  changeReport(call, (report) => {
    // Thrown inside the change, so that an unknown item leaves the stored report and the case's
    // total alone.
    if (call.parameters.item !== 'recalculate_with_relative_vehicle_value') throw invalid('item')
    report.positions = withLossesRenewed(report)
  })
  // Both are fetched again after the change, so that the answer shows what was stored.
  const record = caseOf(call)
  return answerWith(call, record, reportOf(call, record))
}

/**
 * The second argument sets two flags at once, so the above-average amount and the considered price
 * go on and off together.
 */
const flags = (costs: boolean, losses: boolean): Record<PrintFlag, boolean> => ({
  print_repair_cost_total: costs,
  print_red_there_of_above_average: losses,
  print_proc_price_considered: losses,
})
/**
 * NONE is left out because it brings no choice of its own; `chooseSheet` then goes back to the
 * remembered flags.
 */
const flagsOfSheet: Record<Exclude<CoverSheet, 'NONE'>, Record<PrintFlag, boolean>> = {
  DAMAGE_INSPECTION: flags(false, false),
  REPAIR_COST_REPORT: flags(true, false),
  ABOVE_AVERAGE_COSTS: flags(true, true),
}

/**
 * `Object.hasOwn` keeps inherited names such as `toString` from passing as a sheet. Null is
 * refused as well; NONE is the way to take a sheet off.
 */
const isSheet = (value: unknown): value is CoverSheet => value === 'NONE' || Object.hasOwn(flagsOfSheet, String(value))

/** Each sheet brings its own choice of amounts. Without one, that from before holds again, but for what the user has changed since. */
function chooseSheet(report: Report, sheet: CoverSheet): void {
  // Without remembered flags the default settings fill in, for instance when a report got its
  // sheet in some other way than through this function.
  const { settings, flagsWithoutSheet = defaultSettings } = report
  const { cover_sheet: before } = settings
  const { print_repair_cost_total, print_red_there_of_above_average, print_proc_price_considered } = settings
  // Remembered just when leaving the state without a sheet. On a change from one sheet to another
  // the settings hold the first sheet's flags, and saving those would lose the user's own.
  if (!before || before === 'NONE')
    report.flagsWithoutSheet = {
      print_repair_cost_total,
      print_red_there_of_above_average,
      print_proc_price_considered,
    }
  settings.cover_sheet = sheet
  // Suppose the user had losses on, and REPAIR_COST_REPORT turned them off. Back at NONE they are
  // still off, as the sheet left them, so they go on again. Had the user switched the repair cost
  // off under that sheet, it would differ from the sheet's value and stay off.
  if (sheet !== 'NONE') Object.assign(settings, flagsOfSheet[sheet])
  else if (before && before !== 'NONE')
    for (const [flag, ofSheet] of Object.entries(flagsOfSheet[before]) as [PrintFlag, boolean][])
      if (Boolean(settings[flag]) === ofSheet) settings[flag] = flagsWithoutSheet[flag]
}

/** The app sends the selected languages; the others stay on offer. */
function selectLocales(report: Report, value: unknown): void {
  const sent = Array.isArray(value) ? (value as Partial<Report['locales'][number]>[]) : []
  // Goes through the report's own languages, so unknown keys in the request are ignored. A
  // language that is not sent loses its selection but keeps its template for later; one that is
  // sent without a template gets null.
  report.locales = report.locales.map(({ key, template_code }) => {
    const chosen = sent.find((locale) => locale.key === key)
    const locale_default = chosen?.locale_default === true
    return {
      key,
      selected: Boolean(chosen),
      locale_default,
      template_code: chosen ? (chosen.template_code ?? null) : template_code,
    }
  })
  // Exactly one language has to be the main one, as texts and prints rely on it. A value that is
  // no list selects nothing and fails here too.
  if (report.locales.filter(({ locale_default }) => locale_default).length !== 1) throw invalid('locales')
}

function apply(record: CaseRecord, report: Report, { path = '', value = null }: PatchOperation): void {
  if (path === 'locales') return selectLocales(report, value)
  // A share in percent: 0 and 100 are both allowed, and null means that none is given.
  const isShare = value === null || (typeof value === 'number' && value >= 0 && value <= 100)
  if (!isSetting(path) || (path === 'relative_vehicle_value' && !isShare)) throw invalid(path)
  if (path === 'cover_sheet' && !isSheet(value)) throw invalid(path)
  // Cannot be assigned like the other settings, because choosing a sheet also moves the print
  // flags.
  if (path === 'cover_sheet') return chooseSheet(report, value as CoverSheet)
  Object.assign(report.settings, { [path]: value })
  // True again as soon as the user's value equals the one worked out from the case, even if it was
  // typed in.
  if (path === 'relative_vehicle_value') report.isRelativeValueProposed = value === relativeValueOf(record)
}

async function patch(call: Call) {
  // Case and report are handed out of the change because the check for outdated documents is
  // asynchronous and has to wait until it is over. Note that `apply` takes the case first, while
  // the callback gets the report first.
  const [record, report] = changeReport(call, (changed, ofCase) => {
    for (const operation of call.body as PatchOperation[]) apply(ofCase, changed, operation)
    return [ofCase, changed]
  })
  return success({
    ...report.settings,
    locales: report.locales,
    dealer_proc_price_considered: totalOf(report, 'dealer_proc_price_considered'),
    documents_outdated: await areDocumentsOutdated(call, record, report),
  })
}

/** Its photos stay in the case. */
function remove(call: Call) {
  const record = editableCase(call)
  const report = reportsIn(call.world.store).get(record.id)
  // Deleting twice succeeds both times.
  if (!report) return success()
  // Undoes the marks that an upload to a position sets. It needs the report's positions to find
  // the photos, so it runs before the report is deleted.
  for (const file of report.positions.flatMap((position) => imagesOf(record, position)))
    Object.assign(file, { properties: undefined, state_assessment: false, order_in_position: undefined })
  // Cleared by hand, because `changeReport` would work out a total and store the report again.
  record.valuation.dealer_proc_price_considered = null
  // The report is the one place that lists these files, so they have to go before it does.
  deleteDocuments(call, allDocumentsOf(report))
  reportsIn(call.world.store).delete(record.id)
  storeCase(call, record)
  return success()
}

function listImageComments(call: Call) {
  // The result is not used, but a refusal thrown here ends the call before any texts are sent.
  caseOf(call)
  const locale = localeKeys[writtenIn(languageOf(call))]
  // The ids are the places in the list, starting with '1', so putting a new text anywhere but at
  // the end shifts the ids after it.
  return success(
    imageComments.map((wording, index) => ({
      id: String(index + 1),
      ...translated(locale, { comment: translationsOf(wording) }),
    })),
  )
}

export const conditionReportHandlers: Handlers = {
  caseStateAssessment: { GET: read, POST: start, PUT: recalculate, PATCH: patch, DELETE: remove },
  caseStateAssessmentImageTextBlocks: { GET: listImageComments },
}
