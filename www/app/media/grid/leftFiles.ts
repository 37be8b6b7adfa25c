import { watch } from 'vue'
import type { Services } from '../../services.ts'
import { caseSession, userHere } from '../../shell/storageService.ts'

/** New files that a restart has left on the device go on their way as soon as they can, whichever page is open. */
export function sendLeftFiles(services: Services): void {
  const { caseOffline, state, storage } = services
  const stored = storage.getStorage()

  async function send(): Promise<void> {
    const { keptFiles } = await import('./keptFiles.ts')
    // Those of a case that lies on the device stay there.
    await caseOffline.resume().catch(console.warn)
    const start = `${userHere(stored)}/`
    const places = new Set((await keptFiles.ownersFrom(start)).map((owner) => owner.slice(start.length)))
    for (const place of places) {
      const isOfReport = place.includes('/')
      // To read them is to send them.
      if (isOfReport)
        (await import('../../conditionReport/services.ts'))
          .withConditionReport(services)
          .positionUploads.readLeft(place)
      else (await import('../tab/services.ts')).withMediaTab(services).outgoingFilesOf(place)
    }
  }

  watch(
    () => state.online && caseSession(stored),
    (session) => {
      if (session) send().catch((error: unknown) => console.warn('Files left on the device were not sent', error))
    },
    { immediate: true },
  )
}
