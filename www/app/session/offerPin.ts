import type { Services } from '../services.ts'
import { userHere } from '../shell/storageService.ts'
import { lacksPin } from './confirmSignOut.ts'
import { signOut } from './signOut.ts'

/**
 * For who has taken his first case along, until he declines. A PIN needs the password, and so a new sign-in, for which there is a
 * connection now.
 */
export async function offerPin(services: Services): Promise<void> {
  const { loginService, messageService, storage } = services
  const stored = storage.getStorage()
  const user = userHere(stored)
  const declined = stored.pinDeclinedBy ?? []
  if (loginService.getNotAskForPin() || declined.includes(user) || !(await lacksPin(services))) return
  const buttons = { ok: { text: 'auth.noPin.set' }, cancel: { text: 'auth.noPin.later' } }
  const answer = await messageService.confirm('auth.noPin.Title', 'auth.noPin.offer', { buttons })
  if (answer === 'USER_OK') await signOut(services)
  else stored.pinDeclinedBy = [...declined, user]
}
