/** Printing the condition report; for some products together with a new valuation. */
import type { DocumentRecord } from '../../../www/app/conditionReport/types.ts'
import { defaultLocaleOf, hasOpenPositions, totalOf, type Report } from '../../conditionReport/report.ts'
import { languageIn, localeKeys } from '../../conditionReport/schemes.ts'
import { linksOf } from '../../conditionReport/view.ts'
import { conditionReportTemplates, documentsBasis } from '../../documents/conditionReport.ts'
import { valuationDocument } from '../../documents/valuation.ts'
import { inOwnLanguage, wordingOf } from '../../documents/wording.ts'
import { FileAnswer, languageOf, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { writePdf } from '../../pdf/document.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { entriesOf } from '../../valuation/entries.ts'
import { noteSource } from '../../valuation/repairCosts.ts'
import { documentTypesOf } from '../../valuation/view.ts'
import { caseOf } from '../cases/access.ts'
import { changeValuation } from '../valuation/access.ts'
import { orderDocument } from '../valuation/documents.ts'
import { refusalOfRun, runValuation } from '../valuation/record.ts'
import {
  allDocumentsOf,
  changeReport,
  deleteDocuments,
  editableCase,
  reportOf,
  storeDocument,
  type Printed,
} from './access.ts'
import { writtenIn } from '../../language.ts'

function getFile(call: Call): FileAnswer {
  const documents = allDocumentsOf(reportOf(call, caseOf(call)))
  // The name in the address is the id plus `.pdf`, not the readable filename. The search covers
  // this case's report alone, so an id from another case ends in the 404 below.
  const document = documents.find(({ id }) => `${id}.pdf` === call.parameters.filename)
  // An entry left by a failed print has no id and therefore no file; it ends in the 404 too.
  const file = document?.id && call.world.store.getFile(document.id)
  if (!file) throw new Refusal(404, { resultCode: 'DocumentNotAvailable' })
  return new FileAnswer(file.bytes, file.type, document.filename)
}

/**
 * Either bytes that still have to be stored, or a finished record that tells why a language could
 * not be printed. `generate` tells them apart by `bytes`.
 */
type Outcome = Printed | DocumentRecord

/** The main language first. */
function printReports({ world }: Call, record: CaseRecord, report: Report): Promise<Outcome[]> {
  // Gives 1 for the main language and 0 for the others. Sorting is stable and descending, so of A,
  // B and C with B as the main one the order becomes B, A, C.
  const isMain = ({ key }: { key: string }): number => Number(key === defaultLocaleOf(report))
  const locales = report.locales.filter(({ selected }) => selected).toSorted((a, b) => isMain(b) - isMain(a))
  // The languages print side by side, and `Promise.all` keeps their order. A language without a
  // known template yields an error entry beside the others, but a print that fails rejects the
  // whole call with 422, before `generate` has touched the earlier documents.
  const printing = locales.map(async ({ key: locale_key, template_code }): Promise<Outcome> => {
    const template = conditionReportTemplates.find(({ key }) => key === template_code)
    if (!template) return { locale_key, error: 'stateasessment.template.not-assigned' }
    const about = inOwnLanguage({ world, record, language: languageIn(locale_key) })
    const { case_no: reference } = record.admin_data
    const sections = await template.print(about).catch((failure: Error) => {
      throw new Refusal(422, { status: 'FAIL', message: failure.message })
    })
    const bytes = await writePdf({ language: about.language, sender: wordingOf(about).company, reference, sections })
    return { locale_key, filename: `${template.name[about.language]} ${reference}.pdf`, bytes }
  })
  return Promise.all(printing)
}

function valuationTypesOf(record: CaseRecord): string[] {
  const offered = documentTypesOf(record).map(({ key }) => key)
  // The type chosen in the case counts while it is still offered; otherwise the first offered one
  // steps in. The list must not be empty, as the first entry is taken without a check.
  return [offered.find((key) => key === entriesOf(record).document_type) ?? offered[0]!, 'PROTOCOL']
}

/** The valuation's own documents come a moment later; the links of this answer must work at once. */
function printValuation(call: Call, record: CaseRecord): Promise<Printed[]> {
  // These follow the language of the call, not the languages selected in the report.
  const language = writtenIn(languageOf(call))
  const printing = valuationTypesOf(record).map(async (type) => {
    const document = valuationDocument({ world: call.world, record, language }, type)
    const filename = `${document.sections[0]!.title} ${record.admin_data.case_no}.pdf`
    return { filename, locale_key: localeKeys[language], bytes: await writePdf(document) }
  })
  return Promise.all(printing)
}

/**
 * Works in a fixed order: check, change the valuation, print, then store. Printing needs the
 * record that the valuation step returns, and storing needs all the prints.
 */
async function generate(call: Call) {
  const copiesPrice = call.query.copy_considered_price === 'true'
  const valuesAgain = call.query.refresh_valuation_documents === 'true'
  let record = editableCase(call)
  const report = reportOf(call, record)
  if (hasOpenPositions(record, report))
    throw new Refusal(500, { status: 'INTERNAL_ERROR', message: 'mandatory items missing' })
  // Asked before anything is changed, so that a refused run leaves valuation and documents as they
  // were.
  const refusal = valuesAgain && refusalOfRun(call, record)
  if (refusal) return refusal

  if (copiesPrice || valuesAgain)
    record = changeValuation(call, (stored) => {
      const repair_costs = totalOf(report, 'dealer_proc_price_considered')
      // A report without such an amount has nothing to put in the place of the valuation's own.
      if (copiesPrice && repair_costs !== null) {
        // The gross amount is emptied as well, or the old one would stand beside a net cost it
        // does not belong to.
        Object.assign(stored.valuation, { repair_costs, repair_costs_gross: null })
        noteSource(stored)
      }
      if (!valuesAgain) return
      // Comes after the copying, so that the run finds the new repair cost already in the record.
      runValuation(call, stored)
      for (const type of valuationTypesOf(stored)) orderDocument(call, stored, type)
    })
  // Leaving out the parameter means yes; just the literal `false` switches the report off.
  const isReportWanted = call.query.create_state_assessment !== 'false'
  // Printing is asynchronous and so cannot happen inside `changeReport`. The basis is made from
  // the same record and report as the prints, for the later comparison that tells whether they are
  // outdated.
  const [documents, basis, valuationDocuments] = await Promise.all([
    isReportWanted ? printReports(call, record, report) : undefined,
    isReportWanted ? documentsBasis({ world: call.world, record }, report) : undefined,
    valuesAgain ? printValuation(call, record) : [],
  ])

  // Fetches the report anew instead of storing `report` from above, so that what was stored during
  // the printing is not overwritten.
  return changeReport(call, (now) => {
    const replace = (name: 'documents' | 'valuationDocuments', outcomes: Outcome[]): void => {
      // Has to come before the assignment, because the old list is where the ids of the old files
      // are found.
      deleteDocuments(call, now[name])
      now[name] = outcomes.map((outcome) => ('bytes' in outcome ? storeDocument(call, record.id, outcome) : outcome))
    }
    // When no report was wanted, this is undefined, and the earlier prints stay together with
    // their basis.
    if (documents) {
      replace('documents', documents)
      now.documentsBasis = basis
    }
    // Runs without a new valuation too: the empty list then removes the valuation documents of an
    // earlier call.
    replace('valuationDocuments', valuationDocuments)
    // The first link belongs to the report in its first printed language. An empty string holds
    // that place when there is none, so that the valuation's links still begin at the second.
    return success({
      files: now.documents,
      link: [linksOf(now.documents)[0] ?? '', ...linksOf(now.valuationDocuments)],
    })
  })
}

/**
 * One address serves both: with a filename it delivers a stored file, without one it prints.
 */
export const conditionDocumentHandlers: Handlers = {
  caseStateAssessmentDoc: { GET: (call) => (call.parameters.filename ? getFile(call) : generate(call)) },
}
