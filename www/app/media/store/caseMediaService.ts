import type { Services } from '../../services.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { mergeAnswer, mergeListing } from './anonymisedCopies.ts'
import { CaseFileStore, type FileStoreNeeds } from './caseFileStore.ts'
import type { FileRecord, ListEntry, MediaService, MediaServiceState } from './types.ts'

interface Needs extends FileStoreNeeds {
  caseAnywhere: Pick<Services['caseAnywhere'], 'toOffline'>
  messageService: Pick<Services['messageService'], 'error'>
  state: Pick<Services['state'], 'loading'>
  userPermissions: Pick<Services['userPermissions'], 'hasModule' | 'hasService'>
}

type Processed = Pick<FileRecord, 'media_services'> | undefined

const isRecord = (item: unknown): item is FileRecord => Boolean((item as Partial<FileRecord> | null)?.id)

/**
 * The files of a case, and the outside service that makes faces and number plates unrecognisable. A page hands in two lists, which
 * are changed in place: all photos of the case, and those that it shows.
 */
export class CaseMediaService extends CaseFileStore {
  readonly mediaServices = { BRIGHTER_AI: 'BRIGHTER_AI' } as const
  readonly mediaServiceStates = { PROCESSING: 'PROCESSING', SUCCESS: 'SUCCESS', ERROR: 'ERROR' } as const
  readonly #needs: Needs

  constructor(needs: Needs) {
    super(needs)
    this.#needs = needs
  }

  brighterAIisActive(): boolean {
    const { userPermissions } = this.#needs
    return userPermissions.hasModule('module_velmora_plus') && userPermissions.hasService('MEDIA_SERVICE.BRIGHTER_AI')
  }

  getMediaServiceState(file: Processed, service: MediaService): MediaServiceState | undefined {
    return file?.media_services?.[service]
  }

  hasMediaServices(file: Processed): boolean {
    return Object.values(this.mediaServices).some((service) => this.getMediaServiceState(file, service))
  }

  isProcessingMediaService(file: Processed, service: MediaService): boolean {
    return this.getMediaServiceState(file, service) === 'PROCESSING'
  }

  processingMediaServices(file: Processed): MediaService[] {
    return Object.values(this.mediaServices).filter((service) => this.isProcessingMediaService(file, service))
  }

  isProcessingMediaServices(file: Processed): boolean {
    return this.processingMediaServices(file).length > 0
  }

  /** Sends those that were never sent. The poller is to repeat `mediaServiceUpdate`. */
  async anonymizePhotos(
    caseId: string,
    entries: readonly ListEntry[],
    all: ListEntry[],
    shown: ListEntry[],
    poller?: { restart(): unknown },
  ): Promise<void> {
    const files = entries
      .map(({ envelope }) => envelope)
      .filter((file) => !this.getMediaServiceState(file, 'BRIGHTER_AI'))
    if (files.length === 0) return
    try {
      const send = () => this.actionVehicleFiles(caseId, this.bulkOperations.ANONYMIZE, files)
      const answer = await waitFor(this.#needs.state, send)
      this.handleAnonymizeResponse(answer.filter(isRecord), all, shown)
      poller?.restart()
    } catch (error) {
      console.error('Something went wrong during BRIGHTER_AI operation.', error)
      // Nobody should offer a car with photos that he only believes to be anonymised.
      const area = 'case.media.error.Anonymize'
      void this.#needs.messageService.error(`${area}.Title`, `${area}.Text`, error)
    }
  }

  handleAnonymizeResponse(files: FileRecord | FileRecord[], all: ListEntry[], shown: ListEntry[]): void {
    mergeAnswer(this.#entriesOf([files].flat()), all, shown)
  }

  /** Looks how far the service has got. Succeeds also when it can't, so that a poll goes on. */
  async mediaServiceUpdate(caseId: string, all: ListEntry[], shown: ListEntry[]): Promise<void> {
    try {
      const photos = (await this.getFiles(caseId)).find(({ name }) => name === 'PHOTO')?.filesMetadata ?? []
      mergeListing(this.#entriesOf(photos, caseId), all, shown)
    } catch (error) {
      const text = 'case.media.error.RetrieveFiles.Text'
      void this.#needs.messageService.error('case.media.error.RetrieveFiles.Title', text, error)
    }
  }

  #entriesOf(files: FileRecord[], caseId?: string): ListEntry[] {
    const isLoaded = this.#needs.caseAnywhere.toOffline(caseId)
    return files.map((envelope) => ({ envelope, isLoaded }))
  }
}
