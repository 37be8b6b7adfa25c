/*
 * Reads and stores the settings for case numbers through the server calls it is given, and offers
 * its users the fixed codes and a small lookup. It keeps no settings itself, so each read asks the
 * server again.
 */
import type { DataRecord } from '../entities/paths.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'

const CONST = {
  SETTINGS_LEVEL: { CLIENT: 'CLIENT', OFFICE: 'OFFICE', DEPARTMENT: 'DEPARTMENT' },
  /** Whether the server makes a case's number or the user types it. */
  GENERATION_METHOD: { AUTOMATIC: 'AUTOMATIC', MANUAL: 'MANUAL' },
} as const

/** How a company makes its case numbers. */
export class CaseNumberService {
  readonly CONST = CONST
  readonly Helpers = {
    // A missing list counts as one without the field and gives false.
    fieldExistsInStructure: (code: string, fields?: { identifier_code?: string }[]): boolean =>
      fields?.some(({ identifier_code }) => identifier_code === code) ?? false,
  }
  readonly #server: Pick<ServerRequests, 'get' | 'put'>

  constructor(server: Pick<ServerRequests, 'get' | 'put'>) {
    this.#server = server
  }

  getCaseNumberSettings(): Promise<unknown> {
    return this.#server.get('caseNumberSettings')
  }

  updateCaseNumberSettings(settings: DataRecord): Promise<unknown> {
    return this.#server.put('caseNumberSettings', {}, settings)
  }
}
