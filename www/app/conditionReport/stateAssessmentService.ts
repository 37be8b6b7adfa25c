import type { LocalesCollection } from '../entities/locales.ts'
import { readLocalFile } from '../media/store/localFiles.ts'
import type { MediaHelper } from '../media/store/mediaHelper.ts'
import { limitTo } from '../media/store/queues.ts'
import { fileTags } from '../media/store/types.ts'
import type { Services } from '../services.ts'
import { FailedRequest, type UploadAnswer, type UploadOptions } from '../shell/serverRequests.ts'
import { createTurns } from '../shell/turns.ts'
import type { PatchOperation, StatusEnvelope } from '../shell/types.ts'
import { TEMPLATE_CODE_EXTERNAL } from './entities/caseStateAssessment.ts'
import type {
  CreateOption,
  GeneratedDocuments,
  ImageCommentRecord,
  ImageRecord,
  PositionAnswer,
  ReportRecord,
  SchemeEntry,
} from './types.ts'

type Answer<Data = unknown> = Promise<StatusEnvelope<Data>>

/** The data of an answer. A refusal that came with status 200 is thrown like any other. */
export function dataOf<Data>(answer: StatusEnvelope<Data>): Data | undefined {
  if (answer.status !== 'SUCCESS') throw new FailedRequest(200, '', { ...answer })
  return answer.data
}

const inTurn = createTurns()

/** The requests of the condition report. The edits of one case reach the server in their order, and a read waits for them. */
export function createStateAssessmentService(
  { server, events, messageService }: Pick<Services, 'server' | 'events' | 'messageService'>,
  mediaHelper: Pick<MediaHelper, 'parseFileNameFromUrl'>,
) {
  const running = new Map<Promise<unknown>, string>()

  /** More would take up all the browser's connections, and the saves of the fields would wait. */
  const fewAtATime = limitTo(3)

  /** Reads wait for this change, which may consist of several requests. */
  function tracked<Result>(caseId: string, change: Promise<Result>): Promise<Result> {
    running.set(change, caseId)
    return change.finally(() => running.delete(change))
  }
  const edit = <Result>(caseId: string, send: () => Promise<Result>) => tracked(caseId, inTurn(caseId, send))

  /** Resolves when the edits and uploads that are under way have ended, however they did. */
  async function changesEnded(caseId: string): Promise<void> {
    await Promise.allSettled([...running].flatMap(([change, id]) => (id === caseId ? [change] : [])))
  }

  const httpUpload = <Data>(data: Blob | string, url: string, method: 'POST' | 'PUT', options?: UploadOptions) =>
    server.upload<Data>(method, url, data, options)

  async function sendImage(content: Blob | Promise<Blob>, url: string, options?: UploadOptions): Promise<ImageRecord> {
    const body = await content
    const { data } = await fewAtATime(() =>
      httpUpload<ImageRecord | StatusEnvelope<ImageRecord>>(body, url, 'POST', options),
    )
    const image = data && ('id' in data ? data : data.data)
    if (!image?.id) throw new FailedRequest(200, '', { ...data })
    return image
  }

  return {
    CONST: { TEMPLATE_CODE_EXTERNAL },
    changesEnded,
    tracked,
    httpUpload,

    /** Without `data` when no report has been started. */
    async getCaseStateAssessment(caseId: string): Answer<ReportRecord> {
      await changesEnded(caseId)
      return server.get('caseStateAssessment', { caseId })
    },

    getStateAssessmentSchemesForCase: (caseId: string): Answer<SchemeEntry[]> =>
      server.get('caseStateAssessment', { caseId, item: 'schemes' }),

    startCaseStateAssessment: (caseId: string, data: { schema_id: string }): Answer<ReportRecord> =>
      edit(caseId, () => server.post('caseStateAssessment', { caseId }, data)),

    recalculateCaseStateAssessmentWithRelativeVehicleValue: (caseId: string): Answer<ReportRecord> =>
      edit(caseId, () =>
        server.put('caseStateAssessment', { caseId, item: 'recalculate_with_relative_vehicle_value' }, null),
      ),

    patchCaseStateAssessment: (caseId: string, operations: PatchOperation[]): Answer<Partial<ReportRecord>> =>
      edit(caseId, () => server.patch('caseStateAssessment', { caseId }, operations)),

    deleteCaseStateAssessment: (caseId: string): Answer =>
      edit(caseId, () => server.delete('caseStateAssessment', { caseId })),

    /** Makes the documents anew. The key confirms a back-dated valuation. */
    async getCaseStateAssessmentDocument(
      caseId: string,
      options: readonly CreateOption[] = [],
      backDatedConfirmationKey?: string,
    ): Answer<GeneratedDocuments> {
      const choices = Object.fromEntries(options.map(({ code, selected }) => [code, selected]))
      await changesEnded(caseId)
      return server.get('caseStateAssessmentDoc', { caseId, ...choices, key: backDatedConfirmationKey || undefined })
    },

    patchCaseStateAssessmentItem: (
      caseId: string,
      itemId: string,
      operations: PatchOperation[],
    ): Answer<PositionAnswer> =>
      edit(caseId, () => server.patch('caseStateAssessmentItem', { caseId, itemId }, operations)),

    /** The file is sent as it is. A read also waits for one that is still being prepared. */
    saveCaseStateAssessmentItemImage(
      caseId: string,
      itemId: string,
      image: { filename: string; order: number; description: string },
      file: Blob | Promise<Blob>,
      options?: UploadOptions,
    ): Promise<ImageRecord> {
      const url = server.addressOf('caseStateAssessmentItemImage', { caseId, itemId, ...image })
      return tracked(caseId, sendImage(file, url, options))
    },

    /** Sends a file of the device; "file-transfer:progress" tells how far it is. */
    saveCaseStateAssessmentItemImageFromUri(
      caseId: string,
      itemId: string,
      order: number,
      description: string,
      fileURI: string,
    ): Promise<ImageRecord> {
      const filename = mediaHelper.parseFileNameFromUrl(fileURI)
      const url = server.addressOf('postAssessmentPhoto', { vehicleId: caseId, itemId, filename, order, description })
      const onProgress: UploadOptions['onProgress'] = ({ loaded, total }) =>
        events.broadcast('file-transfer:progress', { percentage: ((loaded / total) * 100).toFixed(2) })
      return tracked(caseId, sendImage(readLocalFile(fileURI), url, { onProgress }))
    },

    updateCaseStateAssessmentItemImage(
      caseId: string,
      itemId: string,
      image: ImageRecord,
      base64: string,
    ): Promise<UploadAnswer<ImageRecord>> {
      const { id: imageId, filename, order } = image
      const flags = Object.fromEntries(fileTags.map((tag) => [tag, Boolean(image[tag])]))
      const parameters = { caseId, itemId, imageId, base64: true, filename, ...flags, order }
      return edit(caseId, () => httpUpload(base64, server.addressOf('caseStateAssessmentItemImage', parameters), 'PUT'))
    },

    deleteCaseStateAssessmentItemImage: (caseId: string, itemId: string, imageId: string): Answer =>
      edit(caseId, () => server.delete('caseStateAssessmentItemImage', { caseId, itemId, imageId })),

    /** The paths are an image's id, "/metadata/" and `order` or the name of a flag. */
    caseStateAssessmentItemImageSort: (caseId: string, itemId: string, operations: PatchOperation[]): Answer =>
      edit(caseId, () => server.patch('caseStateAssessmentItemImageSort', { vehicleId: caseId, itemId }, operations)),

    getStateAssessmentImageTextBlocks: (caseId: string): Answer<ImageCommentRecord[]> =>
      server.get('caseStateAssessmentImageTextBlocks', { caseId }),

    /** Resolves with an edited copy; rejects with "USER_CANCEL" or "USER_CLOSE". */
    async openSchemeLanguageSelectionModal(locales: LocalesCollection): Promise<LocalesCollection> {
      const result = await messageService.schemeLanguages(locales)
      return typeof result === 'string' ? Promise.reject(result) : result
    },
  }
}

export type StateAssessmentService = ReturnType<typeof createStateAssessmentService>
