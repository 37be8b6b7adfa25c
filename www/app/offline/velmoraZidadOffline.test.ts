import { expect, test, vi } from 'vitest'
import type { CaseRow } from '../dashboard/overviewRows.ts'
import { createServices } from '../services.ts'
import { testPlatform } from '../testing/platform.ts'
import { VelmoraZidadOffline, type NativeHandOver } from './velmoraZidadOffline.ts'

const row = { id: 'case-1' } as CaseRow
const refuse = () => Promise.reject(new Error('Refused'))

/**
 * Changes are spread last and replace whole members, so a changed Zidad loses the default
 * fetchProcess spy.
 */
function setUp(changes: Partial<NativeHandOver> = {}) {
  const services = createServices(testPlatform([]))
  const native = {
    getCase: async () => ({ selectedCalculation: { zav_contract_number: 4711 } }),
    getCredentials: async () => ({ customerNumber: '7', customerLogin: 'anna', customerSignature: 'signed' }),
    handBack: vi.fn(async () => {}),
    Zidad: { fetchProcess: vi.fn(async () => 'fetched') },
    ...changes,
  }
  const heard: string[] = []
  for (const name of ['credentials:available', 'credentials:error', 'fetch:success', 'fetch:error'] as const)
    services.events.on(`zav-${name}`, () => heard.push(name))
  // Read at the time of the call, because the list is created only when the hand-over first
  // touches it.
  const cases = () => services.storage.getStorage().velmoraOfflineCases
  return { services, native, heard, cases, handOver: new VelmoraZidadOffline(services, native) }
}

// Refused credentials still leave one stored case, since it is entered before they are asked for.
// Without a contract the list stays empty.
test.each<[string, Partial<NativeHandOver>, string[], number]>([
  ['all goes well', {}, ['credentials:available', 'fetch:success'], 1],
  ['the case has no contract', { getCase: async () => ({}) }, ['fetch:error'], 0],
  ['the case is not answered', { getCase: refuse }, ['fetch:error'], 0],
  ['the credentials are refused', { getCredentials: refuse }, ['credentials:error'], 1],
  ['the plug-in fails', { Zidad: { fetchProcess: refuse } }, ['credentials:available', 'fetch:error'], 1],
])('the hand-over tells how it ended when %s', async (_name, changes, events, stored) => {
  const { handOver, heard, cases, services } = setUp(changes)
  // Resolves for failures too, as they are turned into events.
  await handOver.makeAvailableOffline(row)
  expect([heard, cases()?.length, services.state.loading]).toEqual([events, stored, false])
})

test('a case that was handed over is handed back', async () => {
  const { handOver, native } = setUp()
  await handOver.zidadStatus(row)
  // Finds the id stored by the first call, so it hands back and fetches nothing more.
  await handOver.zidadStatus(row)
  expect(native.Zidad.fetchProcess).toHaveBeenCalledExactlyOnceWith(4711, '7', 'anna', 'signed')
  expect(native.handBack).toHaveBeenCalledExactlyOnceWith(row)
})
