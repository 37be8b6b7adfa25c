/*
 * Makes anonymised copies of photos in the background. The state lives in media_services of each
 * file: anonymise sets PROCESSING, goOnAnonymising schedules the work, and finish sets SUCCESS or
 * ERROR, adds the copy and tells the user. As the waiting state is part of the record, a later
 * listing can take the work up again.
 */
import { Refusal, type Call } from '../../handler.ts'
import type { CaseRecord, FileRecord } from '../../samples/caseRecord.ts'
import type { ServerUser } from '../../samples/users.ts'
import { casesOf } from '../cases/access.ts'
import { addFile, fileIn } from '../../media/caseFiles.ts'
import { changeFiles, storeFiles } from './changeFiles.ts'
import { blurred, contentOf } from '../../media/pictures.ts'

const workingTime = 4000

const isProcessing = (file: FileRecord): boolean => file.media_services?.BRIGHTER_AI === 'PROCESSING'

/** The copy takes the original's place in the salvage offer, which is where strangers see photos. */
function addCopy(record: CaseRecord, original: FileRecord): FileRecord {
  // Read before the original is cleared below, or the copy would inherit the cleared values.
  // "front.png" becomes "front-anonymised.jpg".
  const { id, filename, description, salvage, order_salvage } = original
  Object.assign(original, { salvage: false, order_salvage: null })
  return addFile(record, `${filename.replace(/\.[^.]*$/, '')}-anonymised.jpg`, {
    description,
    salvage,
    order_salvage,
    original_id: id,
    media_services: { BRIGHTER_AI: 'SUCCESS' },
  })
}

async function finish(call: Call, caseId: string, fileId: string): Promise<void> {
  const { world, session } = call
  const waiting = (record = casesOf(call).get(caseId)) =>
    record?.media.files.find((file) => file.id === fileId && isProcessing(file))
  // Several runs can be scheduled for one photo, as each listing adds one. The first to finish
  // ends the waiting state, and the later ones stop here.
  const sent = waiting()
  if (!sent) return
  const picture = await contentOf(world.store, sent)
    .then(blurred)
    .catch(() => undefined)

  // Read again: the user has gone on working meanwhile.
  const record = casesOf(call).get(caseId)
  // Tested a second time because another run may have finished, or the photo been deleted, during
  // the await. Without it a photo could get two copies.
  const original = waiting(record)
  if (!record || !original) return
  original.media_services = { BRIGHTER_AI: picture ? 'SUCCESS' : 'ERROR' }
  const data = [original]
  // On failure there is no copy, and the original keeps its place in the salvage offer.
  if (picture) {
    const copy = addCopy(record, original)
    world.store.setFile(copy.id, 'image/jpeg', picture)
    data.push(copy)
  }
  storeFiles(call, record)
  world.push('media_service.processed', { data }, session.userId)
}

/** Sees to the photos that wait. Called with each listing too, for those that were waiting when the server was stopped. */
export function goOnAnonymising(call: Call, { id, media }: CaseRecord): void {
  for (const file of media.files.filter(isProcessing))
    call.world.lateWork.after(workingTime, () => finish(call, id, file.id))
}

export function anonymise(call: Call): FileRecord[] {
  const user = call.world.store.collection<ServerUser>('user').get(call.session.userId)?.record
  if (!user?.modules?.includes('module_velmora_plus') || !user.services?.MEDIA_SERVICE?.includes('BRIGHTER_AI'))
    throw new Refusal(403, { resultCode: 'PermissionDenied' })
  return changeFiles(call, (record) => {
    const files = (call.body as FileRecord[]).map(({ id }) => fileIn(record, id))
    // A file that has a state already keeps it, so asking again makes no second copy and does not
    // retry one that ended in ERROR.
    for (const file of files) file.media_services ??= { BRIGHTER_AI: 'PROCESSING' }
    goOnAnonymising(call, record)
    return files
  })
}
