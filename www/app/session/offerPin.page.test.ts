/*
 * Checks that declining the offer of a PIN is remembered by user, not by device.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import type { OfflineCase } from '../offline/store/types.ts'
import { showPage } from '../testing/showPage.ts'
import { offerPin } from './offerPin.ts'

test('who wants no PIN for the cases taken along is not asked again; a colleague on the same device is', async () => {
  const page = await showPage(
    defineComponent(() => () => null),
    { stored: { user: { id: 'anna' } } },
  )
  onTestFinished(page.close)
  const { services, dialogs } = page
  vi.spyOn(services.caseOffline, 'find').mockReturnValue([{ id: 'case' } as OfflineCase])
  const ask = vi.spyOn(services.messageService, 'confirm')

  // Not awaited yet: the offer stays open until the dialog is answered on the next line.
  const offered = offerPin(services)
  await dialogs.answer('USER_CANCEL')
  await offered
  await offerPin(services)
  expect(ask).toHaveBeenCalledOnce()

  // Only the user changes; the storage still lists anna among those who declined, which must not
  // count for ben.
  services.storage.getStorage().user!.id = 'ben'
  const offeredToBen = offerPin(services)
  await dialogs.answer('USER_CANCEL')
  await offeredToBen
  expect(ask).toHaveBeenCalledTimes(2)
})
