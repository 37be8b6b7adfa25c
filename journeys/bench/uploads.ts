/*
 * Measures how long twenty large photos take from being picked until the page has sent them, and
 * the longest gap between two frames meanwhile. The photos lie in a temporary folder, and a
 * watcher in the page has to be running before they are picked. The folder is removed at the end
 * even if a step fails.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { sampleCaseId } from '../../server/sampleCases/buildCase.ts'
import { openDevice, signIn } from '../support.ts'
import { note } from './figures.ts'

const count = 20

/** Grainy, since a plain picture would be far smaller and quicker to read than a camera's. */
export function grainyPhoto(width: number, height: number): Promise<Buffer> {
  const noise = { type: 'gaussian', mean: 128, sigma: 12 } as const
  return sharp({ create: { width, height, channels: 3, background: 'grey', noise } })
    .jpeg({ quality: 90 })
    .toBuffer()
}

/** The photos are picked from the disk: handing them over as bytes would itself hold up the page. */
export async function measureUploads(address: string): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), 'photos-'))
  const device = await openDevice()
  try {
    const photo = await grainyPhoto(4000, 3000)
    const paths = Array.from({ length: count }, (_, index) => join(folder, `photo-${index + 1}.jpg`))
    await Promise.all(paths.map((path) => writeFile(path, photo)))
    const page = await device.newPage()
    await signIn(page, address, 'anna@example.org')
    await page.goto(`${address}/inner/case/edit-media-data/${sampleCaseId(2)}`)
    await page.locator('.media-tab__hint').waitFor()

    const watching = await page.evaluateHandle(() => {
      async function watch() {
        // Listens while the event is still on its way down, so the clock starts before the input's
        // own listeners do their work.
        await new Promise((resolve) => addEventListener('change', resolve, { capture: true }))
        const start = performance.now()
        let [last, pause] = [start, 0]
        // Lets a frame pass before the first check, since the progress isn't shown yet when the
        // event comes. It has to be there by then, or the loop ends.
        do {
          await new Promise(requestAnimationFrame)
          // Frames at 16, 33 and 90 ms after the start give a pause of 57.
          pause = Math.max(pause, performance.now() - last)
          last = performance.now()
        } while (document.querySelector('.outgoing-progress'))
        // An entry that is left once the progress has gone is taken as a failed upload.
        return { time: last - start, pause, hasFailed: document.querySelector('.outgoing') !== null }
      }
      return { result: watch() }
    })
    await page.locator('#inputPhotoUpload').setInputFiles(paths)
    const { time, pause, hasFailed } = await watching.evaluate(({ result }) => result)
    // Thrown before anything is noted, so a failed run adds no figures.
    if (hasFailed) throw new Error('Not all photos were stored')
    note('uploads', time)
    note('uploadPause', pause)
  } finally {
    // The browser reads the photos from the folder, so it is closed first.
    await device.close()
    await rm(folder, { recursive: true })
  }
}
