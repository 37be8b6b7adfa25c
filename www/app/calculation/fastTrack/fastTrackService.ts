/*
 * Gathers the requests of the damage sketch in one object, along with the call that opens its
 * dialog. Six requests come from a table that names a method, a resource and the arguments in
 * order; the interface gives the same operations their types. Configuration and image are written
 * out, as one has a default and the other reworks the answer.
 */
import { requestOperations } from '../../case/requestTable.ts'
import type { Services } from '../../services.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import type { ConfigurationRecord, DamageRecord, PartRecord } from './records.ts'

type Answer<Data = unknown> = Promise<StatusEnvelope<Data>>

interface SimpleRequests {
  init(caseId: string, calculationId: string): Answer<object>
  getPositions(caseId: string, calculationId: string): Answer<DamageRecord[]>
  getPosition(caseId: string, calculationId: string, positionId: string): Answer<DamageRecord>
  /**
   * The order of the parameters has to agree with `takes` in the table, where `data` stands as
   * 'body' after the three ids.
   */
  storePosition(caseId: string, calculationId: string, positionId: string, data: DamageRecord): Answer<DamageRecord>
  deletePosition(caseId: string, calculationId: string, positionId: string): Answer
  getParts(caseId: string, calculationId: string): Answer<PartRecord[]>
}

const ofCalculation = ['caseId', 'calculationId']
const ofPosition = [...ofCalculation, 'positionId']

/** The requests of the capture on the sketch. They always go to the server, also for a case on the device. */
export const createFastTrackService = ({ server, messageService }: Pick<Services, 'server' | 'messageService'>) => ({
  CONST: {
    IMAGE_KEY_TOP: 'top',
    IMAGE_KEY_FRONT: 'front',
    IMAGE_KEY_REAR: 'rear',
    IMAGE_KEY_LEFT: 'left',
    IMAGE_KEY_RIGHT: 'right',
  } as const,

  ...requestOperations<SimpleRequests>(server, {
    init: { method: 'PUT', resource: 'fastTrackInit', takes: ofCalculation },
    getPositions: { method: 'GET', resource: 'fastTrackDamagePositions', takes: ofCalculation },
    getPosition: { method: 'GET', resource: 'fastTrackDamagePositions', takes: ofPosition },
    storePosition: { method: 'PUT', resource: 'fastTrackDamagePositions', takes: [...ofPosition, 'body'] },
    deletePosition: { method: 'DELETE', resource: 'fastTrackDamagePositions', takes: ofPosition },
    getParts: { method: 'GET', resource: 'fastTrackParts', takes: ofCalculation },
  }),

  // `multiple_images` is sent in either case, as false when the caller leaves it out.
  getConfiguration: (caseId: string, calculationId: string, separateImages = false): Answer<ConfigurationRecord> =>
    server.get('fastTrackConfiguration', { caseId, calculationId, multiple_images: separateImages }),

  async getImage(caseId: string, calculationId: string): Promise<{ data: string }> {
    const text = await server.get<string>('fastTrackImage', { caseId, calculationId }, { answer: 'text' })
    const image = new DOMParser().parseFromString(text, 'image/svg+xml')
    // DOMParser doesn't throw on malformed XML but returns a document with a `parsererror`
    // element. Without this check that error document would be serialised and returned as the
    // sketch.
    if (image.querySelector('parsererror')) throw new Error('The sketch is not well-formed XML')
    return { data: new XMLSerializer().serializeToString(image) }
  },

  openFastTrackModal: (caseId: string, calculationId: string): Promise<void> =>
    messageService.fastTrackDialog({ caseId, calculationId }),
})

export type FastTrackService = ReturnType<typeof createFastTrackService>
