/*
 * Serves the files of a case: listing, download, upload, replacement, order, description, copy and
 * deletion. Changes run inside changeFiles, which checks the lock first and stores the record
 * after the callback, so a callback that throws leaves the stored case alone. Metadata lives in
 * the record and bytes in the store under the file's id, and both have to be kept in step. The
 * vehicle's picture follows the order of the photos, for which choosePicture handles the moves.
 */
import { fileTags } from '../../../www/app/media/store/fileTagsFormula.ts'
import { createHash } from 'node:crypto'
import type { PatchOperation } from '../../../www/app/shell/types.ts'
import { FileAnswer, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord, FileRecord } from '../../samples/caseRecord.ts'
import { caseOf } from '../cases/access.ts'
import { anonymise, goOnAnonymising } from './anonymising.ts'
import { addFile, fileIn, filesIn, kindOf, orderFields, placeFile, unknownType } from '../../media/caseFiles.ts'
import { changeFiles } from './changeFiles.ts'
import { contentOf, storedContent, thumbnailOf } from '../../media/pictures.ts'

const categories = ['PHOTO', 'VIDEO', 'AUDIO', 'MISC'] as const

const badRequest = (message: string): Refusal => new Refusal(400, { resultCode: 'BadRequest', message })

function listing(call: Call) {
  const record = caseOf(call)
  goOnAnonymising(call, record)
  return categories
    .map((name) => ({ name, filesMetadata: filesIn(record, name) }))
    .filter(({ filesMetadata }) => filesMetadata.length > 0)
}

async function download(call: Call) {
  const file = fileIn(caseOf(call), call.parameters.fileId)
  const content = await contentOf(call.world.store, file)
  // A size has an effect on photos alone; for other categories it is ignored and the full content
  // is sent.
  if (call.query.size && file.category === 'PHOTO') return thumbnailOf(content, call.query.size)
  // Bytes that were stored without a known type get the one that their file name suggests.
  const type = content.type === unknownType ? kindOf(file.filename).type : content.type
  return new FileAnswer(content.bytes, type, file.filename)
}

/**
 * A body that was parsed as something else, or is empty, is refused before anything is stored.
 */
function bytesOf({ body }: Call): Buffer {
  if (!Buffer.isBuffer(body) || body.length === 0) throw badRequest('The file is empty.')
  return body
}

/** A device says "null" for a photo that belongs to no position of the condition report. */
function propertiesIn(text: string): object | undefined {
  try {
    // An id of 12 becomes { stateassessment_item_id: "12" }, while a missing one or "null" gives
    // undefined. Destructuring throws if the whole text is null, so that ends in the refusal below
    // like broken JSON.
    const { stateassessment_item_id: id } = JSON.parse(text) as Record<string, unknown>
    return id && id !== 'null' ? { stateassessment_item_id: String(id) } : undefined
  } catch {
    throw badRequest('The properties cannot be read.')
  }
}

/** What the query of an upload says of its file. */
export function describedIn({ query }: Call): Partial<FileRecord> {
  // Names that the query lacks get no key at all, so Object.assign in replaceContent leaves those
  // fields as they were. An empty description is given, and does overwrite. Orders that are no
  // number become 0.
  const given = (names: readonly string[], read: (text: string) => unknown) =>
    names.flatMap((name) => (query[name] === undefined ? [] : [[name, read(query[name])]]))
  return Object.fromEntries([
    ...given(['description'], String),
    ...given([...fileTags, 'state_assessment'], (text) => text === 'true'),
    ...given(['properties'], propertiesIn),
    ...given(orderFields, (text) => Number(text) || 0),
  ]) as Partial<FileRecord>
}

/** The ids of the new files by what was asked for, since the server has started. */
const uploads = new WeakMap<Call['world'], Map<string, string>>()

/** Browsers repeat an upload by themselves when its connection breaks. `add` runs for the first only. */
export function addOnce(call: Call, { media }: CaseRecord, add: (bytes: Buffer) => FileRecord): FileRecord {
  // Recognises a repeated request by its hash and returns the file that the first one made.
  // Nothing is awaited between the lookup and the entry, so two equal requests can't both add.
  const { parameters, query, world } = call
  const known = uploads.get(world) ?? new Map<string, string>()
  uploads.set(world, known)
  const bytes = bytesOf(call)
  // Parameters and query count as well as the bytes: the same photo sent to another case, or with
  // another description, is a new file.
  const request = createHash('sha256')
    .update(JSON.stringify([parameters, query]))
    .update(bytes)
    .digest('hex')
  // The file must still be in the case. After a deletion the remembered id finds nothing, and the
  // same upload adds the photo anew.
  const file = media.files.find(({ id }) => id === known.get(request)) ?? add(bytes)
  known.set(request, file.id)
  return file
}

/** A new file comes as its bytes, whatever `base64` says. */
const upload = (call: Call) =>
  changeFiles(call, (record) =>
    addOnce(call, record, (bytes) => {
      const { filename = '' } = call.query
      const file = addFile(record, filename, describedIn(call))
      call.world.store.setFile(file.id, kindOf(filename).type, bytes)
      return file
    }),
  )

/**
 * Overwrites the bytes under the same id, so links to the file stay valid, and raises the version.
 * The type follows from the name that the file has already, not from the query. Here base64 does
 * count, unlike with a new upload.
 */
export function replaceContent(call: Call, record: CaseRecord, file: FileRecord, described: Partial<FileRecord>) {
  const bytes = call.query.base64 === 'true' ? Buffer.from(bytesOf(call).toString(), 'base64') : bytesOf(call)
  call.world.store.setFile(file.id, kindOf(file.filename).type, bytes)
  Object.assign(file, described, { version: file.version + 1, lastmodified: new Date().toISOString() })
  placeFile(record, file)
  return file
}

const replace = (call: Call) =>
  changeFiles(call, (record) => ({
    responseStatus: 'OK',
    content: replaceContent(call, record, fileIn(record, call.parameters.fileId), describedIn(call)),
  }))

const renumber = (call: Call) =>
  changeFiles(call, (record) => {
    // Remembered before the loop, to tell afterwards whether another photo has come first.
    const [firstBefore] = filesIn(record, 'PHOTO')
    for (const { path = '', value } of call.body as PatchOperation[]) {
      // A path such as "7f/x/order" gives the id "7f" and the field name "order"; the middle part
      // is ignored.
      const [id, , name] = path.split('/')
      const field = orderFields.find((known) => known === name)
      // One bad entry refuses the whole request: changeFiles then stores none of the earlier ones.
      if (!field || typeof value !== 'number') throw badRequest(`"${path}" is no position.`)
      // A file that was deleted meanwhile does not keep the others from their places.
      const file = record.media.files.find((own) => own.id === id)
      if (file) file[field] = value
    }
    const [first] = filesIn(record, 'PHOTO')
    // If the first photo is still the same, a picture that the user chose before is left alone.
    if (first && first !== firstBefore) choosePicture(record, first)
    return ok({})
  })

/**
 * Takes the file out of the record that is handed in and deletes its bytes. Storing the record is
 * left to the caller; in changeFiles this also replaces the vehicle's picture if it was the
 * deleted photo.
 */
export function removeFile({ world }: Call, record: CaseRecord, file: FileRecord): void {
  record.media.files = record.media.files.filter((other) => other !== file)
  world.store.deleteFile(file.id)
}

const remove = (call: Call) =>
  changeFiles(call, (record) => {
    removeFile(call, record, fileIn(record, call.parameters.fileId))
    return ok({})
  })

/** The copy has the tags of its source, and stands last in each. */
const copy = (call: Call) =>
  changeFiles(call, (record) => {
    const source = fileIn(record, call.parameters.fileId)
    // Both fields are taken out, and the state is put back only for a file with an original_id. So
    // the copy of an anonymised picture still counts as one, while the copy of a plain photo
    // starts without a state and can be anonymised itself.
    const { original_id, media_services: _state, ...described } = source
    const file = addFile(record, source.filename, {
      ...described,
      ...Object.fromEntries(orderFields.map((field) => [field, 0])),
      ...(original_id && { media_services: source.media_services }),
    })
    // The copy gets its own entry in the store, so deleting or replacing either file leaves the
    // other's bytes alone.
    const { type, bytes } = storedContent(call.world.store, source)
    call.world.store.setFile(file.id, type, bytes)
    return file
  })

function moveToItsOrder(record: CaseRecord, file: FileRecord): void {
  // The file is taken out first, so that its order counts among the others. With A, B, C left and
  // an order of 2 it is put in at index 1, and A, file, B, C are numbered 1 to 4.
  const others = filesIn(record, file.category).filter((other) => other !== file)
  for (const [index, moved] of others.toSpliced(file.order - 1, 0, file).entries()) moved.order = index + 1
}

/**
 * The picture changes in two cases: the moved photo now stands first, or it was the picture itself
 * and the first photo takes over. Moving the third photo to second place changes nothing if
 * neither is the picture.
 */
function choosePicture(record: CaseRecord, moved: FileRecord): void {
  const [first] = filesIn(record, 'PHOTO')
  if (moved === first || moved.link === record.vehicle_data.vehicle_foto) record.vehicle_data.vehicle_foto = first?.link
}

/** The app sends the whole record back; the rest of it is the server's own. */
const editable = new Set(['description', 'state_assessment', 'properties', ...fileTags, ...orderFields])

const describe = (call: Call) =>
  changeFiles(call, (record) => {
    const { fileinfo, reorder } = call.body as { fileinfo: object; reorder: boolean }
    const file = fileIn(record, call.parameters.fileId)
    // Read before the new values are assigned, as the comparison further down needs the old place.
    const placeInOffer = file.order_salvage
    // Fields outside the set, such as id, link or version, are dropped without a refusal, since
    // the app sends them along with each change.
    Object.assign(file, Object.fromEntries(Object.entries(fileinfo).filter(([name]) => editable.has(name))))
    placeFile(record, file)
    if (reorder) moveToItsOrder(record, file)
    // A drag in the salvage offer is told as a move among all photos too, but says nothing about the vehicle's picture.
    if (reorder && file.order_salvage === placeInOffer) choosePicture(record, file)
    return file
  })

export const fileHandlers: Handlers = {
  contentStoreVehicleFiles: {
    GET: (call) => (call.parameters.fileId ? download(call) : listing(call)),
    // An action on several files stands where the id of one would.
    POST: (call) => (call.parameters.fileId === 'anonymize' ? anonymise(call) : upload(call)),
    PUT: replace,
    PATCH: renumber,
    DELETE: remove,
  },
  contentStoreVehicleFilesMeta: { GET: (call) => fileIn(caseOf(call), call.parameters.fileId), PUT: describe },
  contentStoreVehicleFilesCopy: { POST: copy },
}
