/*
 * Checks that a late answer about image parts cannot replace a newer one; the test holds back the
 * answers and releases them out of order.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { answeringPage } from '../../../testing/answeringPage.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { closeCoordinator, openCoordinator } from '../../testing/coordinator.ts'
import { mainEventController } from '../mainEventController.ts'

beforeEach(() => void openCoordinator())
afterEach(closeCoordinator)

test('of two changes to the parts of an image the later one is shown, in whatever order they are answered', async () => {
  // Each request takes the next promise, so the index of an answer is the order in which its
  // request was sent.
  const answers = [0, 1, 2].map(() => Promise.withResolvers<object>())
  const waiting = answers.map(({ promise }) => promise)
  const sent = answeringPage(() => waiting.shift())
  const strip = document.body.appendChild(document.createElement('div'))
  strip.className = 'zidAdImgGallery'
  const shown: unknown[] = []
  strip.addEventListener('imagesUpdated', () => shown.push(zodImageData.dvnsById[7]))
  const assign = (dvn: number) => mainEventController.addImageAssignment(7, dvn)
  const answer = (index: number, ...dvns: number[]) =>
    answers[index]!.resolve({ zodImageData: { dvnsById: { 7: dvns } }, imageData: {} })

  assign(1010)
  assign(2010)
  await expect.poll(() => sent).toHaveLength(2)
  answer(1, 1010, 2010)
  await expect.poll(() => shown).toHaveLength(1)
  // The first request is answered after the second and must be dropped, so shown keeps its single
  // entry.
  answer(0, 1010)
  assign(3010)
  answer(2, 1010, 2010, 3010)
  await expect.poll(() => shown.at(-1)).toHaveLength(3)
  // Three answers came, but only the second and the third were shown.
  expect(shown).toHaveLength(2)
})
