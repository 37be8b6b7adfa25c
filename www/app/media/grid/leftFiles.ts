import type { Services } from '../../services.ts'
import { userHere } from '../../shell/storageService.ts'

/** Sends the new files that a restart has left on the device. */
export async function sendLeftFiles(services: Services): Promise<void> {
  const { keptFiles } = await import('./keptFiles.ts')
  // Those of a case that lies on the device stay there.
  await services.caseOffline.resume().catch(console.warn)
  const start = `${userHere(services.storage.getStorage())}/`
  const places = new Set((await keptFiles.ownersFrom(start)).map((owner) => owner.slice(start.length)))
  for (const place of places) {
    const isOfReport = place.includes('/')
    // To read them is to send them.
    if (isOfReport)
      (await import('../../conditionReport/services.ts')).withConditionReport(services).positionUploads.readLeft(place)
    else (await import('../tab/services.ts')).withMediaTab(services).outgoingFilesOf(place)
  }
}
