/*
 * Opens the measuring dialog against a faked server answer, clicks the element with the id btnsave
 * and expects the galleries' controller to be told exactly once.
 */
import { expect, test, vi } from 'vitest'
import { load } from '../../../modules.ts'
import { answeringPage } from '../../../testing/answeringPage.ts'
import { measuringContent, openMeasuring } from './measuring.ts'

test('the galleries of the page learn of the photos that were saved while measuring', async () => {
  answeringPage(() => ({ html: '<div id="pnlVisualInformationTool"></div>' }))
  const coordinator = await load('zod.controller.mainEventController')
  // Stubbed, so the call is counted but the real update does not run.
  const imagesUpdated = vi.spyOn(coordinator, 'imagesUpdated').mockReturnValue()
  await openMeasuring(measuringContent())
  document.getElementById('btnsave')!.click()
  await expect.poll(() => imagesUpdated).toHaveBeenCalledOnce()
})
