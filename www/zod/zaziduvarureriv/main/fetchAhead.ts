import { loaded } from '../../modules.ts'
import { damageListIcons } from '../util/damageListIcons.ts'
import { imageHelper } from '../util/imageHelper.ts'

/** The build names in the page what is to be at hand without a connection; sources are not fetched ahead. */
const addressesInPage = (): string[] =>
  document.querySelector<HTMLMetaElement>('meta[name="later"]')?.content.split(' ') ?? []

/** A worker that keeps the app's files has all of a build or none. */
const isKept = async (address: string): Promise<boolean> =>
  Boolean(navigator.serviceWorker?.controller && (await caches.match(address, { ignoreVary: true })))

/** A browser asks the server about a picture in its cache before it shows it again, unless the page still holds it. */
const heldPictures = new Map<string, HTMLImageElement>()

function holdPictures(): void {
  for (const name of damageListIcons) {
    // One that failed is asked for again with the next contract.
    if (heldPictures.get(name)?.naturalWidth) continue
    const picture = new Image()
    picture.src = imageHelper.getImageUrl(name)
    heldPictures.set(name, picture)
  }
}

async function fetchLater([first, ...others]: readonly string[]): Promise<void> {
  if (!first || (await isKept(first))) return
  holdPictures()
  await Promise.all([first, ...others].map(async (address) => (await fetch(address, { priority: 'low' })).blob()))
}

/**
 * The connection may be gone by the time that somebody opens the search or the result. The files come into the browser's cache without
 * running, which would hold up the page just when the user wants to mark the damage.
 */
export async function fetchAhead(): Promise<void> {
  if (!navigator.onLine) return
  // Somebody may wait for a drawing.
  await loaded('zod.controller.mobileController')?.whenGraphicsCame()
  await fetchLater(addressesInPage()).catch((error: unknown) =>
    console.warn('Not everything will work without a connection', error),
  )
}
