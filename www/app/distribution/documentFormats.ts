/*
 * Builds file links and writes dates in the user's format, with all date work left to the given
 * `i18nService`.
 */
import type { I18nService } from '../shell/i18nService.ts'

export function documentFormats(i18nService: I18nService) {
  const parseDate = (date: unknown): string => i18nService.qvDate(date)
  return {
    getFileUrl: (baseUrl: string, parameters: Record<string, string> = {}): string =>
      `${baseUrl}?${new URLSearchParams(parameters)}`,
    parseDate,
    parseDateTime: (value: unknown): string => i18nService.formatDateTime(value),
    // Overwrites `document_date` in the given records, and returns the same array.
    formatDates<Dated extends { document_date?: unknown }>(documents: Dated[]): Dated[] {
      for (const document of documents) document.document_date = parseDate(document.document_date)
      return documents
    },
  }
}
