/*
 * Signs a user in and gives tests the media store together with readers for the photos of one
 * sample case.
 */
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { openOffice } from '../../testing/office.ts'
import { withMedia } from '../services.ts'
import type { ListEntry } from '../store/types.ts'

/** A user with the media services, and a sample case of six photos. */
export async function openFiles(email?: string) {
  const office = await openOffice()
  const app = await office.signIn(email)
  const services = withMedia(app.services)
  const store = services.caseMediaService
  const caseId = sampleCaseId(1)
  // Each call asks the store again, so a test sees its own changes; a case without a `PHOTO` group
  // gives an empty list.
  const photos = async () => (await store.getFiles(caseId)).find(({ name }) => name === 'PHOTO')?.filesMetadata ?? []
  const entries = async (): Promise<ListEntry[]> => (await photos()).map((envelope) => ({ envelope }))
  return { ...app, office, services, store, caseId, photos, entries }
}
