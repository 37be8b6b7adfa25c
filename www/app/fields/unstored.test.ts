/*
 * Checks that the content of an answer decides whether an entry counts as saved, not its result
 * code. Every faked answer says OK and differs only in the case data it brings back. The three
 * entries build on each other: the first is refused and kept, the second empties the field, the
 * third is saved.
 */
import { expect, test, vi } from 'vitest'
import { startFormUser } from '../testing/formUser.ts'
import { openOffice } from '../testing/office.ts'

const field = 'Claim number'

test('an entry that does not come back in the answer is not saved, and stays on the device', async () => {
  const anna = await startFormUser(await openOffice())
  await anna.visit(field)
  const { server, caseService, storage } = anna.services
  await vi.waitFor(() => expect(caseService.hasUserLock()).toBe(true))
  async function enter(text: string, casedata: object): Promise<string> {
    // Holds for one request only, so each entry gets the answer meant for it.
    vi.spyOn(server, 'put').mockResolvedValueOnce({ resultCode: 'OK', responseStatus: 200, casedata })
    await anna.type(field, text)
    await anna.leaveField(field)
    return vi.waitUntil(() => ['saved', 'refused'].find((end) => end === anna.field(field)!.edit.state.value))
  }
  const keptKeys = (): string[] => Object.keys(storage.getStorage()).filter((key) => key.startsWith('keptEntry'))

  // The answer brings a time of change but no claim number, so the entry is refused.
  expect(await enter('A 1', { admin_data: { last_modified: 'now' } })).toBe('refused')
  expect(keptKeys()).toHaveLength(1)
  // Who empties the field is rid of it, although nothing comes back then either.
  expect(await enter('', { admin_data: { last_modified: 'now' } })).toBe('saved')
  // "a2" is not what was typed, but the claim number did come back, and the server may write it in
  // its own form.
  expect(await enter('A 2', { admin_data: { claim_number: 'a2' } })).toBe('saved')
  expect(keptKeys()).toEqual([])
})
