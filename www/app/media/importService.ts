import type { ServerRequests } from '../shell/serverRequests.ts'
import type { StatusEnvelope } from '../shell/types.ts'
import { rawContent } from './caseMediaService.ts'

/** Hands files of outside services to the server, which takes their content over into a case. */
export class ImportService {
  readonly IMPORT_SERVICES = { HAST: 'hast' } as const
  readonly #server: Pick<ServerRequests, 'post'>

  constructor(server: Pick<ServerRequests, 'post'>) {
    this.#server = server
  }

  /** `force` imports a file that the case has already. */
  importToCaseForService(caseId: string, service: string, file: Blob, force?: boolean): Promise<StatusEnvelope> {
    return this.#server.post('importToCaseForService', { caseId, service, force }, file, rawContent)
  }
}
