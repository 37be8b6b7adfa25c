import { expect, test, vi } from 'vitest'
import { keptFiles } from '../media/grid/keptFiles.ts'
import { openOffice } from '../testing/office.ts'
import { sendWaitingWork } from './waitingWork.ts'

test('files left on the device wait until their user has chosen a company, and are not sent by whoever signs in next, or before his cases on the device are at hand', async () => {
  const { services } = (await openOffice()).open({ stored: { user: { id: 'user-anna' } } })
  const { loginService, userService } = services
  const look = vi.spyOn(keptFiles, 'ownersFrom').mockResolvedValue([])
  sendWaitingWork(services)
  const email = 'carla@example.org'
  const { accessToken, potential_clients } = await loginService.loginUser(email, 'test', false)
  userService.logInMultiClient(email, accessToken, potential_clients)
  const { user, client, ...chosen } = await loginService.loginUserToClient(
    potential_clients![0]!.id,
    email,
    accessToken,
    false,
  )
  expect(look).not.toHaveBeenCalled()

  const opened = Promise.withResolvers<void>()
  const open = vi.spyOn(services.caseOffline, 'resume').mockReturnValue(opened.promise)
  userService.discardMultiClientSession()
  userService.logIn(chosen.accessToken, user!, client!, email)
  await vi.waitFor(() => expect(open).toHaveBeenCalled())
  expect(look).not.toHaveBeenCalled()
  opened.resolve()
  await vi.waitFor(() => expect(look.mock.calls).toEqual([[`${user!.id}/`]]))
})
