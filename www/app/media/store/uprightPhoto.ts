import type { MediaHelper } from './mediaHelper.ts'
import { readPictureHeader } from './pictureHeader.ts'
import { limitTo } from './queues.ts'
import type { RedrawOrder } from './redraw.worker.ts'
// Part of the script, so that it also starts when the connection is gone.
// oxlint-disable-next-line import/default -- the build makes it
import RedrawWorker from './redraw.worker.ts?worker&inline'

/** The file has the name of a picture, but is none or is damaged. Another try won't help. */
export class UnreadablePicture extends Error {
  override name = 'UnreadablePicture'
}

/** Scans, and the photos of some phones, are of kinds that not every browser reads. They may be intact. */
export class PictureOfOtherKind extends UnreadablePicture {}

/** At once they take 64 MB while they are made smaller. Most photos have fewer, and some far more. */
const pixelsOfOne = 16_000_000
/** One processor is left for the page, and phones have no memory for more. */
const mostPixels = pixelsOfOne * Math.min(3, Math.max(1, navigator.hardwareConcurrency - 1))
const withinMemory = limitTo(mostPixels)
const oneAtATime = limitTo(1)

/** Some cameras write more than a few notes before the size. */
async function headerOf(picture: Blob): Promise<ReturnType<typeof readPictureHeader>> {
  const start = picture.slice(0, 128 * 1024)
  const header = readPictureHeader(await start.arrayBuffer())
  return header || start.size === picture.size ? header : readPictureHeader(await picture.arrayBuffer())
}

/** They wait for the next of several photos, since the page stands still for a moment while one starts. */
const restingWorkers: Worker[] = []
let unfinished = 0

/** Beside the page, which a large photo would hold up. */
async function redraw(order: RedrawOrder): Promise<Blob> {
  const worker = restingWorkers.pop() ?? new RedrawWorker()
  const answer = await new Promise<Blob | string>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Blob | string>) => resolve(data)
    worker.onerror = ({ message }) => {
      worker.terminate()
      reject(new Error(message))
    }
    worker.postMessage(order, [])
  })
  restingWorkers.push(worker)
  if (typeof answer === 'string') throw new UnreadablePicture(answer)
  return answer
}

/** One that broke off on its way is told of now, while the car is still there, and not by the report that can't print it. */
async function intact(picture: Blob): Promise<Blob> {
  if (!('createImageBitmap' in globalThis)) return picture
  const pixels = await createImageBitmap(picture).catch((error: unknown) => {
    throw new UnreadablePicture(String(error))
  })
  pixels.close()
  return picture
}

interface Size {
  width: number
  height: number
}

async function turnUpright(picture: Blob, target: Size, shouldResize: MediaHelper['shouldResize']): Promise<Blob> {
  const header = await oneAtATime(() => headerOf(picture))
  if (!header) {
    // Pictures from messengers and web pages are often of another kind than their name says; a browser may read them all the same.
    if (!('createImageBitmap' in globalThis)) throw new PictureOfOtherKind('The kind of picture is not known')
    const type = picture.type === 'image/png' ? picture.type : 'image/jpeg'
    const order = { picture, type, longestSide: Math.max(target.width, target.height) }
    return withinMemory(() => redraw(order), mostPixels).catch((error: unknown) => {
      throw error instanceof UnreadablePicture ? new PictureOfOtherKind(error.message) : error
    })
  }
  const { type, width, height, orientation } = header
  const scale = shouldResize(width, height) ? Math.min(1, target.width / width, target.height / height) : 1
  const work = () =>
    scale === 1 && orientation === 1
      ? intact(picture)
      : redraw({ picture, type, longestSide: Math.max(width, height) * scale })
  return withinMemory(work, Math.max(pixelsOfOne, width * height))
}

/**
 * The photo as it is to be seen. Cameras keep the picture as the device was held and only note how to turn it, which is lost on paper;
 * a photo that is too large is made smaller, too. Pictures that need neither stay as they are.
 */
export async function uprightPhoto(...photo: Parameters<typeof turnUpright>): Promise<Blob> {
  unfinished++
  try {
    return await turnUpright(...photo)
  } finally {
    // Their memory is free at once.
    if (--unfinished === 0) for (const worker of restingWorkers.splice(0)) worker.terminate()
  }
}
