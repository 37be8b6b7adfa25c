import { FileAnswer, Refusal, type Call, type Handlers } from '../handler.ts'
import type { FileRecord } from '../samples/caseRecord.ts'
import { caseOf } from './cases/access.ts'

const categories = ['PHOTO', 'VIDEO', 'AUDIO', 'MISC'] as const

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
