import { expect, onTestFinished, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { MessageService } from '../../dialogs/messageService.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { keptFiles } from './keptFiles.ts'
import { createUploads } from './uploads.ts'

/** A tab that has just been opened, on a device that all of them share. */
function openTab(userId: string, uploadFile: () => Promise<{ data: never }>, openCase?: string, online = true) {
  const error = vi.fn<MessageService['error']>(async () => {})
  // The paths contain the route names, so the address in a message shows which of the two pages it
  // leads to.
  const routes = ['inner.case-view', 'inner.case-edit-state-assessment-data'].map((name) => ({
    name,
    path: `/${name}/:caseId`,
    component: {},
  }))
  const uploads = createUploads({
    caseMediaService: { getFiles: async () => [], isUploadOf: async () => false, uploadFile },
    events: { onAppWide: vi.fn() },
    mediaHelper: { parseFileNameFromUrl: (address) => address, storedNameOf: ({ name }) => name },
    messageService: { error },
    navigation: { caseId: openCase, router: createRouter({ history: createMemoryHistory(), routes }) },
    reportFailure: vi.fn(),
    state: { online },
    storage: { getStorage: () => ({ user: { id: userId }, token: 'of a session' }) },
  })
  // Asking for the case here already starts the reading of kept files, so a photo has to be left
  // before the tab is opened.
  return { outgoing: uploads.outgoingFilesOf('c1'), uploads, error }
}
/**
 * Puts a photo into the store as an earlier run would have left it. Being on its way, it is sent
 * again without the user by the tab that gets hold of it.
 */
const leave = (userId: string) =>
  keptFiles.keep({ owner: `${userId}/c1`, file: new File(['x'], 'a.jpg'), metadata: { order: 1 }, isOnItsWay: true })

test('of two tabs that a browser opens again at once, one sends the photo that was left', async () => {
  await leave('twice')
  // The upload finishes only once both tabs list the photo. Otherwise the first could send and
  // remove it before the second has read the store, and the two would never compete.
  const sent = vi.fn(async () => {
    await vi.waitFor(() => expect(tabs.map(({ outgoing }) => outgoing.files.length)).toEqual([1, 1]))
    return { data: { id: 'f1' } as never }
  })
  const tabs = [openTab('twice', sent), openTab('twice', sent)]
  await vi.waitFor(async () => expect(await keptFiles.of('twice/c1')).toEqual([]))
  // Either tab may win, hence the sorting. The one that did not get hold of the photo still lists
  // it.
  expect(tabs.map(({ outgoing }) => outgoing.files.length).toSorted()).toEqual([0, 1])
  expect(sent).toHaveBeenCalledTimes(1)
})

test.each([
  [0, 0],
  [503, 0],
  [413, 1],
])(
  'a photo left on the device that meets the answer %i is told %i times, and holds up nobody who leaves',
  async (status, told) => {
    // A refused photo stays in the store, so each row needs an owner of its own.
    const userId = `left${status}`
    await leave(userId)
    const refuse = vi.fn(() => Promise.reject(new FailedRequest(status, '')))
    const { outgoing, error } = openTab(userId, refuse)
    await vi.waitFor(() => expect(refuse).toHaveBeenCalled())
    await vi.waitFor(() => expect(outgoing.failed).toHaveLength(1))
    expect(error).toHaveBeenCalledTimes(told)
    // Without cancelable, preventDefault would have no effect and the check below could not fail.
    const leaving = new Event('beforeunload', { cancelable: true })
    dispatchEvent(leaving)
    expect(leaving.defaultPrevented).toBe(false)
  },
)

// The columns are the open case, the place of the file and the expected link. There is none if the
// file's case is open; "c1/7" is split at the slash, and its second part selects the page for the
// state assessment of c1.
test.each([
  ['c1', 'c1', undefined],
  [undefined, 'c1', '/inner.case-view/c1'],
  ['c2', 'c1/7', '/inner.case-edit-state-assessment-data/c1'],
])('who is at the case %s when a file of %s is refused is led to %s', async (openCase, place, page) => {
  const refuse = () => Promise.reject(new FailedRequest(423, ''))
  const { uploads, error } = openTab('elsewhere', refuse, openCase)
  await uploads.sendAndKeep(place, new File(['x'], 'a.pdf'), { order: 1 })
  expect(error.mock.lastCall![4]?.map(({ url }) => url)).toEqual(page && [page])
})

test.each([
  ['room', 'Waits', false],
  ['no room', 'NoRoom', true],
])('without a connection, a photo for which the device has %s is told as "%s"', async (room, text, hasNoRoom) => {
  onTestFinished(() => void vi.restoreAllMocks())
  if (hasNoRoom)
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError')
    })
  const unreached = () => Promise.reject(new FailedRequest(0, ''))
  const { uploads, outgoing, error } = openTab(room, unreached, 'c1', false)
  const address = URL.createObjectURL(new Blob(['x']))
  // Not awaited, because this promise resolves only when the file is no longer needed, which does
  // not happen here. The one of sendAndKeep resolves after the first try.
  void uploads.sendFromDevice('c1', address, { order: 1 }, unreached)
  await uploads.sendAndKeep('c1', new File(['x'], 'a.jpg'), { order: 2 })
  await vi.waitFor(() => expect(error).toHaveBeenCalledTimes(2))
  expect(error.mock.calls.map((call) => call[1])).toEqual(Array(2).fill(`case.media.error.UploadFile.${text}`))
  expect(outgoing.failed.map((file) => file.hasNoRoom)).toEqual([hasNoRoom, hasNoRoom])
})

test('a photo that found no room is kept as soon as there is some, until it is sent', async () => {
  onTestFinished(() => void vi.useRealTimers())
  // Has to come before the tab is opened, since a timer that is already set would not obey the
  // fake clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  const upload = vi.fn(() => Promise.reject<{ data: never }>(new FailedRequest(0, '')))
  const { uploads, outgoing } = openTab('later', upload, 'c1', false)
  await uploads.sendAndKeep('c1', new File(['x'], 'a.jpg'), { order: 1 })
  expect([outgoing.failed[0]!.hasNoRoom, await keptFiles.of('later/c1')]).toEqual([true, []])
  full.mockRestore()
  vi.advanceTimersByTime(30_000)
  await vi.waitFor(() => expect(outgoing.failed[0]!.hasNoRoom).toBe(false))
  // A try that did not reach the server leaves the photo on its way, and the late copy records
  // that, so a restart would send it again.
  expect(await keptFiles.of('later/c1')).toMatchObject([{ metadata: { order: 1 }, isOnItsWay: true }])

  upload.mockResolvedValue({ data: { id: 'f1' } as never })
  // Called by hand, since the tab is offline and its own regular tries are skipped then.
  outgoing.sendUnreached()
  await vi.waitFor(async () => expect(await keptFiles.of('later/c1')).toEqual([]))
})

test('a photo that has not got through is sent again a minute later, also when nobody has noticed that the line was dead', async () => {
  onTestFinished(() => void vi.useRealTimers())
  vi.useFakeTimers({ toFake: ['setInterval'] })
  const upload = vi.fn(async () => ({ data: { id: 'f1' } as never })).mockRejectedValueOnce(new FailedRequest(0, ''))
  // The tab counts as online throughout, so no change of the connection sets off the second try;
  // only the interval can.
  const { uploads, outgoing } = openTab('minute', upload, 'c1')
  await uploads.sendAndKeep('c1', new File(['x'], 'a.jpg'), { order: 1 })
  expect(outgoing.failed).toHaveLength(1)
  // Equals the pause in uploads.ts, so the interval fires once.
  vi.advanceTimersByTime(60_000)
  await vi.waitFor(() => expect(outgoing.files).toEqual([]))
})
