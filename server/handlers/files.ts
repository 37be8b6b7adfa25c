import { FileAnswer, Refusal, type Call, type Handlers } from '../handler.ts'
import type { CaseRecord, FileRecord } from '../samples/caseRecord.ts'

const categories = ['PHOTO', 'VIDEO', 'AUDIO', 'MISC'] as const

/** The case of a request that names it in its address; only cases of the user's company can be seen. */
function caseOf({ world, session, parameters }: Call): CaseRecord {
  const record = world.store.collection<CaseRecord>('case').get(parameters.vehicleId ?? '')
  if (!record || record.client_id !== session.clientId) throw new Refusal(404, { resultCode: 'CaseNotFound' })
  return record
}

/** The files of a case by category, each list in its own order. */
const listing = (files: FileRecord[]) =>
  categories.flatMap((name) => {
    const filesMetadata = files.filter(({ category }) => category === name).toSorted((a, b) => a.order - b.order)
    return filesMetadata.length > 0 ? [{ name, filesMetadata }] : []
  })

function contentOf(call: Call, files: FileRecord[]): FileAnswer {
  const file = files.find(({ id }) => id === call.parameters.fileId)
  const content = file && call.world.store.getFile(file.id)
  if (!content) throw new Refusal(404, { resultCode: 'FileNotFound' })
  return new FileAnswer(content.bytes, content.type)
}

export const fileHandlers: Handlers = {
  contentStoreVehicleFiles: {
    GET: (call) => {
      const { files } = caseOf(call).media
      return call.parameters.fileId ? contentOf(call, files) : listing(files)
    },
  },
}
