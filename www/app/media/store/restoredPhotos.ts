import { App, type RestoredListenerEvent } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { toRaw } from 'vue'
import type { Services } from '../../services.ts'

type Needs = Pick<Services, 'events' | 'messageService' | 'navigation' | 'reportFailure' | 'storage'>

/** The page on which it was taken offers to send the photo, once the user is signed in again. */
function tellInside({ messageService, navigation, reportFailure }: Needs, page: string): void {
  const { router } = navigation
  const tell = async (): Promise<void> => {
    const title = 'case.media.restored.open'
    const follow = (): void => void router.push(page).catch(reportFailure)
    await messageService.errorWithLinks('case.media.restored.Title', 'case.media.restored.Text', [
      { url: page, title, follow },
    ])
  }
  if (navigation.current.startsWith('inner.')) return void tell().catch(reportFailure)
  const stop = router.afterEach(() => {
    if (!navigation.current.startsWith('inner.')) return
    stop()
    void tell().catch(reportFailure)
  })
}

export async function keepRestoredPhoto(needs: Needs, result: RestoredListenerEvent): Promise<void> {
  const stored = needs.storage.getStorage()
  const { photoUnderway } = stored
  const address = (result.data as { path?: string } | undefined)?.path
  if (result.pluginId !== 'Camera' || !photoUnderway) return
  if (result.success && address) {
    const [{ keptFiles }, { readLocalFile }] = await Promise.all([
      import('../grid/keptFiles.ts'),
      import('./localFiles.ts'),
    ])
    // The device's store takes no reactive record.
    const { page, ...place } = toRaw(photoUnderway)
    const content = await readLocalFile(address)
    const file = new File([content], address.slice(address.lastIndexOf('/') + 1), { type: 'image/jpeg' })
    const id = await keptFiles.keep({ ...place, file })
    if (id === undefined) throw new Error('The device could not keep the photo')
    // Others of its place may have been read already, to be sent.
    needs.events.raise('photo:restored', { ...place, file, id: Number(id) })
    tellInside(needs, page)
  }
  delete stored.photoUnderway
}

/**
 * Android may end the app while its camera is open, and hands the photo over at the next start. It joins the unsent files of the place
 * for which it was taken.
 */
export function followRestoredPhotos(needs: Needs): void {
  if (Capacitor.getPlatform() !== 'android') return
  const keep = (result: RestoredListenerEvent): void => void keepRestoredPhoto(needs, result).catch(needs.reportFailure)
  App.addListener('appRestoredResult', keep).catch(console.error)
}
