/*
 * Exercises the external page's ready call and relocation in the variant `byMessage`, with the
 * server's answers simulated and `parent.postMessage` replaced by a spy. The spy's calls show what
 * the surrounding site is told and for which origin. The tests need a page that runs in a frame,
 * because `byMessage` navigates by itself when the parent is its own window.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { ZavInstance } from '../global/zavInstance.ts'
import { answeringPage, outOfOrder } from '../testing/answeringPage.ts'
import { prepareForExternalReadyCall, readyAddress, type ExternalMembers } from './zavClassForExternal.ts'

const lastCallData = { clientLocation: 'https://host.example/case', caktAz: '4711', cid: 'abc' }

function setUp(answer: () => unknown = () => ({})) {
  answeringPage(answer, { lastCallData })
  prepareForExternalReadyCall('byMessage')
  return { page: zavInstance as ZavInstance & ExternalMembers, told: vi.spyOn(parent, 'postMessage').mockReturnValue() }
}
afterEach(() => void vi.restoreAllMocks())

test.each([
  ['https://a.example/', 'https://a.example/#ready_4711~cid_abc'],
  ['https://a.example/#x', 'https://a.example/#x#ready_4711~cid_abc'],
  ['https://a.example/?q#x', 'https://a.example/?q#x&ready_4711~cid_abc'],
])('the site at %s goes on at %s', (clientLocation, address) => {
  expect(readyAddress({ ...lastCallData, clientLocation })).toBe(address)
})

test('only the site that opened the page is told, once the server has answered the ready call', async () => {
  // Only the first call fails. The exact list of messages below thus also proves that the failed
  // call told the site nothing.
  const { page, told } = setUp(vi.fn().mockImplementationOnce(outOfOrder))
  page.externalReadyCall({}, lastCallData)
  await expect.poll(() => document.body.textContent).toContain('Out of order')
  page.externalReadyCall({}, lastCallData)
  await expect
    .poll(() => told.mock.calls)
    .toEqual([[{ message: 'https://host.example/case#ready_4711~cid_abc' }, 'https://host.example']])
})

test('relocates to a web address with its parameters, and to nothing else', async () => {
  const { page, told } = setUp()
  // Without `params` no address comes about, so this call ends before any relocation.
  page.handleRealReadyHandler({ url: 'https://host.example/alone' })
  // A plain string does reach `relocate`, which refuses it for not being a web address.
  page.handleRealReadyHandler('javascript:alert(1)')
  page.readyHandler('https://host.example/?a=1', { b: 'x&y' })
  await expect
    .poll(() => told.mock.calls.map(([data]) => data))
    .toEqual([{ message: 'https://host.example/?a=1&b=x%26y' }])
})
