import type { ServerRequests } from '../../shell/serverRequests.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import { readLocalFile } from './localFiles.ts'

/** Hands files of outside services to the server, which takes their content over into a case. */
export class ImportService {
  readonly IMPORT_SERVICES = { HAST: 'hast' } as const
  readonly #server: Pick<ServerRequests, 'addressOf' | 'upload'>

  constructor(server: Pick<ServerRequests, 'addressOf' | 'upload'>) {
    this.#server = server
  }

  /**
   * `force` imports a file that the case has already. What was picked decides the way, not the platform: on Android, too, a file
   * input gives the file itself.
   */
  importToCaseForService(caseId: string, service: string, file: Blob | string, force?: boolean) {
    return typeof file === 'string'
      ? this.importToCaseForServiceOnAndroid(caseId, service, file, force)
      : this.importToCaseForServiceOnNonAndroid(caseId, service, file, force)
  }

  async importToCaseForServiceOnAndroid(caseId: string, service: string, localAddress: string, force?: boolean) {
    return this.importToCaseForServiceOnNonAndroid(caseId, service, await readLocalFile(localAddress), force)
  }

  async importToCaseForServiceOnNonAndroid(caseId: string, service: string, file: Blob, force?: boolean) {
    const address = this.#server.addressOf('importToCaseForService', { caseId, service, force })
    const { data } = await this.#server.upload<Partial<StatusEnvelope> | undefined>('POST', address, file)
    return data ?? {}
  }
}
