/*
 * Disturbs an upload, sends the work again, doubles the damage in the store as a late arrival
 * would, and waits until watchLateUploads has undone it and forgotten the contract.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { startTestOffice } from '../case/testing/testCases.ts'
import { forgetModules } from '../../zod/modules.ts'
import { graphical } from '../../zod/zaziduvarureriv/testing/positions.ts'
import { addTwice } from '../../zod/zaziduvarureriv/testing/testService.ts'
import { watchLateUploads } from './lateUploads.ts'
import { openTestCalculation } from './testing/testCalculation.ts'

/**
 * Owns the watchers, which no component would stop; stopping it also clears their timers.
 */
const scope = effectScope()
afterEach(() => {
  scope.stop()
  forgetModules()
})

test('damage that a late upload has doubled is single again without a tap, also after a restart', async () => {
  const office = await startTestOffice()
  const { needs, contract, open, visits } = await openTestCalculation(office)
  const stored = needs.storage.getStorage()
  Object.assign(stored, { token: 'token', user: { id: 'anna' } })
  const door = graphical(5010, 'E')
  const doors = () => contract().positions.filter(({ processNumber }) => processNumber === 5010)

  visits.push({ added: [door], saves: true })
  office.control.disturb('saveOfflineModifications', { kind: 'break' })
  await open().openZidad()
  expect(stored.lateUploads).toBeUndefined()
  await open().sendWork()

  for (const start of ['the first run', 'a restart']) {
    addTwice(office.world.store, contract().id, [door])
    expect(doors(), start).toHaveLength(2)
    // The single look at 0 seconds replaces the default ones, the first of which would come after
    // 5 seconds.
    scope.run(() => watchLateUploads(needs, [0]))
    await vi.waitFor(() => expect(doors(), start).toHaveLength(1))
  }

  // Two hours are far less than longestMemory, so age alone does not drop the note. Forgetting the
  // last one leaves an empty object, not undefined.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * 60 * 60_000)
  scope.run(() => watchLateUploads(needs, [0]))
  await vi.waitFor(() => expect(stored.lateUploads).toEqual({}))
  vi.mocked(Date.now).mockRestore()
  await office.close()
})
