import type { Services } from '../services.ts'
import { lacksPin } from './confirmSignOut.ts'
import { signOut } from './signOut.ts'

/** For who has taken his first case along. A PIN needs the password, and so a new sign-in, for which there is a connection now. */
export async function offerPin(services: Services): Promise<void> {
  const { loginService, messageService } = services
  if (loginService.getNotAskForPin() || !(await lacksPin(services))) return
  const buttons = { ok: { text: 'auth.noPin.set' }, cancel: { text: 'auth.noPin.later' } }
  const answer = await messageService.confirm('auth.noPin.Title', 'auth.noPin.offer', { buttons })
  if (answer === 'USER_OK') await signOut(services)
}
