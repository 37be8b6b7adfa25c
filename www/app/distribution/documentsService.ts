/*
 * Offers the templates, the distribution options and the editable text blocks of letters, together
 * with the codes and helpers for links and dates. Plain requests are declared as a table that
 * `requestOperations` turns into methods, while templates are fetched by hand because their answer
 * has no envelope. `CaseDocumentsService` takes over the link and date helpers from here.
 */
import { requestOperations } from '../case/requestTable.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { StatusEnvelope } from '../shell/types.ts'
import * as codes from './codes.ts'
import type { TemplateRecord } from './records.ts'

/** The text of a document that the user may edit. */
export interface DistributionTextBlock {
  content?: string | null
  [member: string]: unknown
}

/**
 * The order matters: all four are strings, so the compiler doesn't notice swapped ids.
 */
export type DocumentIds = [caseID: string, participantID: string, jobID: string, documentID: string]

interface Requests {
  getDistributionTextBlocks(...ids: DocumentIds): Promise<StatusEnvelope<DistributionTextBlock>>
  saveDistributionTextBlocks(...values: [...DocumentIds, data: DistributionTextBlock]): Promise<StatusEnvelope>
  getDistributionOptions(): Promise<StatusEnvelope>
  getCaseDistributionOptions(caseId: string): Promise<StatusEnvelope<{ id: string; recipient_name: string }[]>>
}

/**
 * Has to keep the order of `DocumentIds`, as these names are matched to the arguments by position.
 */
const ids = ['caseID', 'participantID', 'jobID', 'documentID']

/**
 * Dates are handled before other objects, because `JSON.stringify` would put quotes around them.
 */
function queryText(value: unknown): string {
  if (value instanceof Date) return value.toISOString()
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/**
 * Names are sorted, so equal parameters give the same link in whatever order they were set. An
 * array repeats its name: `/doc/7?v=2` with `id: [1, 2]` becomes `/doc/7?v=2&id=1&id=2`. Null and
 * undefined are left out, but false and 0 stay.
 */
function getFileUrl(baseUrl: string, parameters: Record<string, unknown>): string {
  const pairs = Object.keys(parameters)
    .toSorted()
    .flatMap((name) =>
      [parameters[name]]
        .flat()
        .filter((value) => value !== undefined && value !== null)
        .map((value) => `${encodeURIComponent(name)}=${encodeURIComponent(queryText(value))}`),
    )
  return `${baseUrl}${baseUrl.includes('?') ? '&' : '?'}${pairs.join('&')}`
}

/** The company's templates and recipients, and the texts of letters. Jobs belong to `CaseDocumentsService`. */
export function createDocumentsService(
  server: ServerRequests,
  i18nService: Pick<I18nService, 'qvDate' | 'formatDateTime'>,
) {
  // The answer is fetched as text and parsed here, so an empty body rejects with a `SyntaxError`
  // instead of passing for an empty list.
  const getTemplatesFromCategory = async (categories?: string) => ({
    content: JSON.parse(
      await server.get<string>('templates', { withVersions: false, categories }, { answer: 'text' }),
    ) as { entries: TemplateRecord[] }[],
  })

  return {
    ...codes,
    ...requestOperations<Requests>(server, {
      getDistributionTextBlocks: { method: 'GET', resource: 'distributionTextBlocks', takes: ids },
      saveDistributionTextBlocks: { method: 'PUT', resource: 'distributionTextBlocks', takes: [...ids, 'body'] },
      getDistributionOptions: { method: 'GET', resource: 'clientDistributionOptions' },
      getCaseDistributionOptions: { method: 'GET', resource: 'caseDistributionOptions', takes: ['caseId'] },
    }),
    // Passes no category, which leaves `categories` out of the query altogether.
    getTemplates: () => getTemplatesFromCategory(),
    getTemplatesFromCategory,
    getFileUrl,
    parseDate: i18nService.qvDate,
    parseDateTime: (datetime: unknown): string => i18nService.formatDateTime(datetime),

    /** Changes the records that it is given. */
    formatDates<Documents extends { document_date?: unknown }[]>(documents: Documents): Documents {
      for (const document of documents) document.document_date = i18nService.qvDate(document.document_date)
      return documents
    },
  }
}

export type DocumentsService = ReturnType<typeof createDocumentsService>
