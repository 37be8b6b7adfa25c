/*
 * Answers requests for a document's free text, for blocks and case fields to insert, and for the
 * templates to choose from. Reading and writing both pass the call through the same renaming of
 * parameters first. A read then finds the job and document itself, while a write only checks the
 * body and leaves the rest to storeFreeText.
 */
import { fail, languageOf, success, type Call, type Handlers } from '../../handler.ts'
import { freeTextBlocksIn } from '../../sampleCases/freeTextBlocks.ts'
import { fieldCategoriesIn } from '../../textBlocks/caseFields.ts'
import { storeFreeText } from './documents.ts'
import { documentIn, jobOf } from './jobs.ts'
import { documentTemplates, freeTextOf, isDeclaration } from './templates.ts'
import { textIn, writtenIn } from '../../language.ts'

/** This one address spells its values with "ID". */
function spelledAsUsual(call: Call): Call {
  // Only the end of a name is changed: "documentID" becomes "documentId", and a name without that
  // ending stays as it is.
  const parameters = Object.entries(call.parameters).map(([name, value]) => [name.replace(/ID$/, 'Id'), value])
  return { ...call, parameters: Object.fromEntries(parameters) }
}

function readText(call: Call) {
  const job = jobOf(call)
  const document = documentIn(job, call.parameters.documentId)
  return success({ document_id: document.id, content: freeTextOf(job, document, writtenIn(languageOf(call))) })
}

function writeText(call: Call) {
  // A call without a body is treated like one without content and fails below instead of throwing
  // here.
  const { content } = (call.body ?? {}) as { content?: unknown }
  return typeof content === 'string' ? storeFreeText(call, content) : fail('textblock.content.missing')
}

function listTemplates(call: Call) {
  // Without this parameter the list stays undefined and the filter lets every category through;
  // "A,B" keeps the templates of either.
  const wanted = call.query.categories?.split(',')
  const templates = documentTemplates.filter(
    (template) => (wanted?.includes(template.category) ?? true) && !isDeclaration(template),
  )
  return [...Map.groupBy(templates, ({ category }) => category)].map(([name, own]) => ({
    name,
    entries: own.map(({ key, name }) => ({ key, display_name: textIn(languageOf(call), name) })),
  }))
}

export const letterTextHandlers: Handlers = {
  distributionTextBlocks: {
    GET: (call) => readText(spelledAsUsual(call)),
    PUT: (call) => writeText(spelledAsUsual(call)),
  },
  freeTextBlocks: { GET: (call) => success(freeTextBlocksIn(writtenIn(languageOf(call)))) },
  textBlocksFieldsTranslated: { GET: ({ query }) => fieldCategoriesIn(writtenIn(query.locale)) },
  templates: { GET: listTemplates },
}
