/*
 * Keeps the files of a case in two places: the metadata in the case record and the bytes in the
 * store, joined by a common id. An upload derives category and content type from the extension of
 * the file name, stores the bytes, and then saves the changed record. A GET with a file id returns
 * the bytes, and one without returns the metadata in groups.
 */
import { randomUUID } from 'node:crypto'
import { FileAnswer, Refusal, type Call, type Handlers } from '../handler.ts'
import type { FileRecord } from '../samples/caseRecord.ts'
import { caseOf, storeCase } from './cases/access.ts'

/**
 * The order here is the order of the groups in the listing.
 */
const categories = ['PHOTO', 'VIDEO', 'AUDIO', 'MISC'] as const

/** The files of a case by category, each list in its own order. */
const listing = (files: FileRecord[]) =>
  categories.flatMap((name) => {
    const filesMetadata = files.filter(({ category }) => category === name).toSorted((a, b) => a.order - b.order)
    // The empty list makes flatMap leave out a category without files.
    return filesMetadata.length > 0 ? [{ name, filesMetadata }] : []
  })

function contentOf(call: Call, files: FileRecord[]): FileAnswer {
  // The search covers this case alone, so the id of another case's file gives 404 even if the
  // store has its bytes.
  const file = files.find(({ id }) => id === call.parameters.fileId)
  const content = file && call.world.store.getFile(file.id)
  if (!content) throw new Refusal(404, { resultCode: 'FileNotFound' })
  return new FileAnswer(content.bytes, content.type)
}

const extensions: Record<string, FileRecord['category']> = {
  ...Object.fromEntries(['jpg', 'jpeg', 'png', 'gif', 'svg'].map((extension) => [extension, 'PHOTO'])),
  ...Object.fromEntries(['mov', '3gp', 'mp4'].map((extension) => [extension, 'VIDEO'])),
  ...Object.fromEntries(['wav', 'amr', 'mp3'].map((extension) => [extension, 'AUDIO'])),
}
/**
 * Types that "image/" plus the extension would not give, or that belong to no photo. A png needs
 * no entry, while an mp4 falls through to application/octet-stream.
 */
const types: Record<string, string> = { jpg: 'image/jpeg', svg: 'image/svg+xml', pdf: 'application/pdf' }

/** Keeps a new file, and makes the first photo the picture of the vehicle. */
function addFile(call: Call): FileRecord {
  const record = caseOf(call)
  const { filename = '', description = '', order = '0' } = call.query
  const id = randomUUID()
  // "Front.JPG" gives "jpg", hence PHOTO and image/jpeg. Without a dot, lastIndexOf gives -1 and
  // the whole name is taken: "README" becomes "readme", hence MISC.
  const extension = filename.slice(filename.lastIndexOf('.') + 1).toLowerCase()
  const category = extensions[extension] ?? 'MISC'
  const type = types[extension] ?? (category === 'PHOTO' ? `image/${extension}` : 'application/octet-stream')
  const hasTag = (name: string): boolean => call.query[name] === 'true'
  const file: FileRecord = {
    id,
    filename,
    category,
    type,
    link: `/api/vehicles/${record.id}/files/${id}`,
    version: 1,
    description,
    lastmodified: new Date().toISOString(),
    assessment: hasTag('assessment'),
    salvage: hasTag('salvage'),
    repair_confirmation: hasTag('repair_confirmation'),
    followup_inspection: hasTag('followup_inspection'),
    order: Number(order),
    order_assessment: hasTag('assessment') ? Number(order) : null,
    order_salvage: hasTag('salvage') ? Number(order) : null,
    order_repair_confirmation: hasTag('repair_confirmation') ? Number(order) : null,
    order_followup_inspection: hasTag('followup_inspection') ? Number(order) : null,
  }
  call.world.store.setFile(id, type, call.body as Buffer)
  record.media.files.push(file)
  record.media.last_modification_date = file.lastmodified
  // An existing picture stays, because ||= assigns only where there is none yet.
  if (category === 'PHOTO') record.vehicle_data.vehicle_foto ||= file.link
  storeCase(call, record)
  return file
}

export const fileHandlers: Handlers = {
  contentStoreVehicleFiles: {
    GET: (call) => {
      const { files } = caseOf(call).media
      return call.parameters.fileId ? contentOf(call, files) : listing(files)
    },
    POST: addFile,
  },
}
