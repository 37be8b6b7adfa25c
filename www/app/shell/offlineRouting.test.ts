/*
 * Wraps a small service with a twin and flips `stored` between calls, to show that the choice is
 * made at each call and that onlineOf gets past it.
 */
import { expect, test, vi } from 'vitest'
import { onlineOf, withOfflineTwin } from './offlineRouting.ts'

class Cases {
  #count = 1
  get = vi.fn(() => Promise.resolve({ from: 'server' }))
  getCasePageUrl = () => 'online'
  /**
   * A private field can be read only on the service itself, so this would throw if onlineOf ran it
   * on its proxy.
   */
  format = (): number => this.#count
}

test('calls about a stored case are answered by the twin, all others run as they are', async () => {
  const online = new Cases()
  const { get } = online
  const twin = {
    get: (id: string) => {
      // Thrown at once, yet the caller gets a rejected promise, because the twin runs inside the
      // async default of `answer`.
      if (id === 'broken') throw new Error('nothing stored')
      return { from: 'device' }
    },
    getCasePageUrl: () => 'offline',
    format: () => 99,
  }
  let stored = true
  const cases = withOfflineTwin('CaseService', online, twin, () => stored) as Cases & {
    get(id: string): Promise<unknown>
  }

  await expect(cases.get('7')).resolves.toEqual({ from: 'device' })
  await expect(cases.get('broken')).rejects.toThrow('nothing stored')
  expect(cases.getCasePageUrl()).toBe('offline')
  expect(cases.format()).toBe(1)
  expect(get).not.toHaveBeenCalled()
  await expect(onlineOf(cases).get('7')).resolves.toEqual({ from: 'server' })
  expect(onlineOf(cases).format()).toBe(1)

  stored = false
  await expect(cases.get('7')).resolves.toEqual({ from: 'server' })
  expect(cases.getCasePageUrl()).toBe('online')
})
