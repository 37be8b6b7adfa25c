/*
 * Takes one device from a server to its copy and back, each start fed with what the killed session
 * leaves behind, and checks that an unsaved text reaches only the server it was typed for.
 */
import { expect, test, vi } from 'vitest'
import { startFormUser } from '../testing/formUser.ts'
import { openOffice } from '../testing/office.ts'

test('what was typed for one server waits for it, while its copy has the same user and cases', async () => {
  const [office, copy] = [await openOffice(), await openOffice()]
  const field = 'Claim number'
  const anna = await startFormUser(office)
  const kept = anna.services.storage.getStorage()
  kept.firstServer = kept.selectedApiDomain
  await anna.visit(field)
  anna.goOffline()
  await anna.type(field, 'in the rain')
  await anna.leaveField(field)

  const elsewhere = await startFormUser(copy, { ...anna.kill(), token: undefined })
  const before = elsewhere.stored(field)
  await elsewhere.visit(field)
  await elsewhere.type(field, 'in the copy')
  expect(before).not.toBe('in the rain')
  // The text kept for the first server was not sent here, and the new one has not left its field
  // yet.
  expect(copy.control.received('casePatch')).toEqual([])
  elsewhere.goOffline()
  await elsewhere.leaveField(field)

  const back = await startFormUser(office, { ...elsewhere.kill(), token: undefined })
  await back.visit(field)
  await vi.waitUntil(() => back.stored(field) === 'in the rain', { timeout: 15_000 })
})
