/*
 * Mounts a page that uses `useCaseLock` with a real router and real services, and checks when the
 * case is locked, given free and loaded anew as its user leaves, loses the connection, is
 * displaced or comes back. `server.send` is replaced: it notes each request in `sent` and answers
 * from `lock`, so a test plays a colleague by changing `lock` and reads the order of events from
 * `sent`. `openCase` returns once the lock was asked for and taken, which gives the first two
 * entries of `sent`. A `casePatch` hangs until the test settles `saving`.
 */
import '@ionic/vue/css/core.css'
import { IonApp, IonicVue } from '@ionic/vue'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref, type App } from 'vue'
import { createMemoryHistory, createRouter, onBeforeRouteLeave, RouterView } from 'vue-router'
import AppPage from '../components/AppPage.vue'
import TextField from '../fields/TextField.vue'
import { type } from '../testing/showPage.ts'
import { createServices, provideServices, type Services } from '../services.ts'
import { useServices } from '../useServices.ts'
import type { PageData } from '../shell/navigation.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { StorageService } from '../shell/storageService.ts'
import { testTranslation } from '../testing/platform.ts'
import { caseNumbers } from './caseNumbers.ts'
import { useCaseLock } from './useCaseLock.ts'

/** What a part of the page answers to who wants to leave. */
let letsGo = true
/** What the page saves beside its fields. */
const savePending = vi.fn(async () => {})

/** A page with a field that saves itself, and one of which the device keeps nothing. */
const createPage = () =>
  defineComponent({
    setup() {
      const { caseId } = useCaseLock({ savePending })
      // Read at each attempt to leave, so a test can change `letsGo` while the page is open.
      onBeforeRouteLeave(() => letsGo)
      const { caseService } = useServices()
      // Starts empty in each page that is built. A text that is there after a return or a rebuild
      // was therefore put back from what had been kept.
      const number = ref('')
      const save = (value: string | null | undefined) =>
        caseService.patch(caseId, [{ op: 'replace', path: 'admin_data/claim_number', value }])
      const field = () =>
        h(TextField, {
          label: 'Claim number',
          modelValue: number.value,
          'onUpdate:modelValue': (value: string | undefined) => (number.value = value ?? ''),
          save,
        })
      // Saves to the same path as the field above, so `PUT casePatch` in `sent` does not tell
      // which of the two has written.
      const code = () => h(TextField, { label: 'Access code', type: 'password', save })
      return () => h(AppPage, { title: 'Case' }, () => [field(), code()])
    },
  })

let app: App | undefined
// An app left mounted would keep its inputs in the document, and `input()` of the next test would
// find them first.
afterEach(() => app?.unmount())

async function openCase(fetch?: () => Promise<PageData>) {
  const store = { keys: async () => [], get: async () => null, set: async () => {}, remove: async () => {} }
  const storage = new StorageService(store)
  // This id has to match the `lock_user_id` that the mocked `caseLock` sets, or the page would
  // take its own lock for that of somebody else.
  Object.assign(storage.getStorage(), { user: { id: 'anna' }, token: 'token' })
  // Each inner route gets a component of its own, so going from the first to the second builds
  // another page. The one outside has no lock, as after signing out.
  const routes = ['inner.first', 'inner.second', 'outside'].map((name) => ({
    name,
    path: `/${name}/:caseId`,
    component: name === 'outside' ? { render: () => null } : createPage(),
    meta: { fetch },
  }))
  const router = createRouter({ history: createMemoryHistory(), routes })
  const translation = testTranslation('en')
  // Unless a test says otherwise a dialog gives `undefined`, so the user has agreed to nothing.
  const dialogs = {
    open: vi.fn(async (): Promise<never> => undefined as never),
    closeAll: async () => {},
    openCount: 0,
  }
  const services = createServices({ storage, router, translation, dialogs })

  const sent: string[] = []
  // The server's side of the lock. Tests change it in place, and the mock below answers with a
  // copy, so an earlier answer does not change afterwards.
  const lock = { id: 'c1', is_locked: false, lock_user_id: null as string | null, lock_user_name: '' }
  const saving = Promise.withResolvers<void>()
  vi.spyOn(services.server, 'send').mockImplementation(async (method, resource): Promise<never> => {
    sent.push(`${method} ${resource}`)
    // The request is noted before it waits, so `sent` shows when a save began, not when it ended.
    // A promise settles once: after `saving.reject` each further save fails as well, until a test
    // replaces `send`.
    if (resource === 'casePatch') await saving.promise
    if (resource === 'caseUnlock') Object.assign(lock, { is_locked: false, lock_user_id: null })
    if (method === 'PUT' && resource === 'caseLock') Object.assign(lock, { is_locked: true, lock_user_id: 'anna' })
    return { resultCode: 'OK', lockdata: { ...lock } } as never
  })

  caseNumbers.c1 = 'HH-1'
  router.beforeResolve(async (to) => void (await services.navigation.fetchPageData(to)))
  await router.push({ name: 'inner.first', params: { caseId: 'c1' } })
  // A new key makes Vue discard the page and build it again. So the tests read `pageKey` as the
  // sign of a rebuild: 0 is the page that was opened first.
  app = createApp({ render: () => h(IonApp, () => h(RouterView, { key: services.navigation.pageKey.value })) })
    .use(IonicVue, { animated: false })
    .use(translation)
  provideServices(app, services)
  app.use(router).mount(document.body.appendChild(document.createElement('div')))
  await vi.waitFor(() => expect(sent).toEqual(['GET caseLock', 'PUT caseLock']))
  return {
    services,
    dialogs,
    router,
    sent,
    lock,
    saving,
    // Looked up at each call, since a rebuilt page has another element. The text field comes
    // first, before the password.
    input: () => document.querySelector<HTMLInputElement>('main input')!,
  }
}

test('what was typed last is saved before the case is given free, and the next page takes it again', async () => {
  const { router, sent, saving, input } = await openCase()
  await type(input(), 'S-77')
  // Not awaited yet: leaving waits for the save, and that hangs until `saving` is resolved below.
  const leaving = router.push({ name: 'inner.second', params: { caseId: 'c1' } })
  await vi.waitFor(() => expect(sent).toContain('PUT casePatch'))
  // Gives an unlock that comes too early the time to show. `waitFor` cannot wait for something
  // that must not happen.
  await new Promise((resolve) => setTimeout(resolve, 30))
  expect(sent).toEqual(['GET caseLock', 'PUT caseLock', 'PUT casePatch'])

  saving.resolve()
  await leaving
  await vi.waitFor(() => expect(sent.slice(3)).toEqual(['PUT caseUnlock', 'GET caseLock', 'PUT caseLock']))
})

test('who signs out gives the case free first, but not when a part of the page keeps him', async () => {
  const { router, sent } = await openCase()
  const leave = () => router.push({ name: 'outside', params: { caseId: 'c1' } })
  letsGo = false
  // `push` also returns when a guard refuses. The flag is set back even if it throws, as the other
  // tests share it.
  await leave().finally(() => (letsGo = true))
  expect(sent).not.toContain('PUT caseUnlock')

  // Goes into the same list as the requests, so the order of unlocking and leaving can be
  // compared.
  const stop = router.afterEach(() => void sent.push('left'))
  await leave()
  stop()
  expect(sent.slice(2)).toEqual(['PUT caseUnlock', 'left'])
})

test('what the server refused is tried again on leaving, and the user decides when it is refused again', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { dialogs, router, sent, saving, input } = await openCase()
  saving.reject(new FailedRequest(500, ''))
  await type(input(), 'S-78')
  input().dispatchEvent(new FocusEvent('blur'))
  await vi.waitFor(() => expect(document.querySelector('.field--refused')).not.toBeNull())
  const saves = (): number => sent.filter((request) => request === 'PUT casePatch').length
  const before = saves()

  // The dialog gives no consent here, so after another vain save the user stays, with his text and
  // with the lock.
  await router.push({ name: 'inner.second', params: { caseId: 'c1' } })
  expect(saves()).toBeGreaterThan(before)
  expect(router.currentRoute.value.name).toBe('inner.first')
  expect(input().value).toBe('S-78')
  expect(sent).not.toContain('PUT caseUnlock')

  // With this answer he leaves although the text is still refused. It is not lost: his return to
  // the first page puts it back and sends it once more.
  dialogs.open.mockResolvedValue('USER_OK' as never)
  await router.push({ name: 'inner.second', params: { caseId: 'c1' } })
  expect(router.currentRoute.value.name).toBe('inner.second')
  // It is sent from its own page only.
  const atLast = saves()
  await vi.waitFor(() => expect(sent.at(-1)).toBe('PUT caseLock'))
  expect([saves(), input().value]).toEqual([atLast, ''])
  await router.push({ name: 'inner.first', params: { caseId: 'c1' } })
  await vi.waitFor(() => expect([saves(), input().value]).toEqual([atLast + 1, 'S-78']))
})

test('what was typed without a connection is saved by itself once there is one', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { services, lock, saving, input } = await openCase()
  services.state.online = false
  saving.reject(new FailedRequest(0, ''))
  await type(input(), 'S-80')
  input().blur()
  await vi.waitFor(() => expect(document.querySelector('.field--refused')).not.toBeNull())

  // The rejected `saving` would refuse the repeat, too, so `send` is replaced. The lock is still
  // Anna's, and the page can stay as it is.
  vi.mocked(services.server.send).mockResolvedValue({ resultCode: 'OK', lockdata: lock } as never)
  services.state.online = true
  await vi.waitFor(() => expect(document.querySelector('.field--refused')).toBeNull())
  // The fourth argument of `send` holds the patch operations.
  expect(vi.mocked(services.server.send).mock.lastCall?.[3]).toMatchObject([{ value: 'S-80' }])
  expect(input().value).toBe('S-80')
})

test('a text that was begun before the line broke off the lock is written to the end, and saved once the case is locked', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { services, lock, sent, saving, input } = await openCase()
  saving.resolve()
  await type(input(), 'S-8')
  Object.assign(lock, { is_locked: false, lock_user_id: null })
  // Breaks just the next request, which is the question for the lock in `enterCase`. It bypasses
  // the mock that fills `sent`, so the list still has two entries further down.
  vi.mocked(services.server.send).mockRejectedValueOnce(new FailedRequest(0, ''))
  await services.caseService.enterCase('c1')
  // The lock is gone by now, but the field was begun before and takes the rest of the text. Only
  // leaving it makes it read-only.
  await type(input(), 'S-82')
  input().blur()
  await vi.waitFor(() => expect(document.querySelector('.field--refused')).not.toBeNull())
  expect([input().readOnly, sent]).toEqual([true, ['GET caseLock', 'PUT caseLock']])

  services.state.online = false
  // Vue gathers changes within a tick. Without this pause a watcher would see `online` go from
  // true to true, and nothing would start.
  await nextTick()
  services.state.online = true
  await vi.waitFor(() => expect(vi.mocked(services.server.send).mock.lastCall?.[3]).toMatchObject([{ value: 'S-82' }]))
  expect([input().readOnly, input().value]).toEqual([false, 'S-82'])
  expect(sent.indexOf('PUT casePatch')).toBeGreaterThan(sent.lastIndexOf('PUT caseLock'))
})

// `now` is laid over the lock that Anna held. In the first row `is_locked` thus stays true, with
// Ben as its owner, and nothing may be written. In the second the case is free, so it is locked
// again before the text is sent.
test.each([
  ['has the case now', { lock_user_id: 'ben', lock_user_name: 'Ben Okafor' }, []],
  // The page is built afresh then, with what he has stored.
  ['had it meanwhile', { is_locked: false, lock_user_id: null }, ['PUT caseLock', 'PUT casePatch']],
])('what was typed without a connection spares the work of a colleague who %s', async (_, now, writes) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { services, sent, lock, saving, input } = await openCase()
  services.state.online = false
  saving.reject(new FailedRequest(0, ''))
  await type(input(), 'S-81')
  input().blur()
  await vi.waitFor(() => expect(document.querySelector('.field--refused')).not.toBeNull())

  // Emptied in place, because the mock goes on adding to this same array.
  sent.length = 0
  Object.assign(lock, now)
  services.state.online = true
  // The list of writes is empty at first, which is just what the first row expects. Waiting for
  // two questions about the lock makes sure that the page has had its chance to write.
  await vi.waitFor(() => expect(sent.filter((request) => request === 'GET caseLock')).toHaveLength(2))
  await vi.waitFor(() => expect(sent.filter((request) => /^PUT case(Lock|Patch)/.test(request))).toEqual(writes))
})

test('a page is built anew once everything that the device does not keep has reached the server', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { services, lock, saving } = await openCase()
  const { navigation, server, state } = services
  state.online = false
  saving.reject(new FailedRequest(0, ''))
  const code = document.querySelector<HTMLInputElement>('input[type=password]')!
  await type(code, '4711')
  code.blur()
  await vi.waitFor(() => expect(document.querySelector('.field--refused')).not.toBeNull())

  const photo = Promise.withResolvers<void>()
  // Stands for a photo that is still on its way: the page has to wait for it, although the field
  // could be saved at once.
  savePending.mockClear().mockReturnValueOnce(photo.promise)
  // A lock that has become free means that a colleague may have been in the case, and this is what
  // calls for the rebuild.
  Object.assign(lock, { is_locked: false, lock_user_id: null })
  const send = vi
    .mocked(server.send)
    .mockClear()
    .mockResolvedValue({ resultCode: 'OK', lockdata: lock } as never)
  const reload = vi.spyOn(navigation, 'reload')
  state.online = true
  await vi.waitFor(() => expect(savePending).toHaveBeenCalled())
  expect(reload).not.toHaveBeenCalled()
  photo.resolve()
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
  // The call order is counted across all mocks, so a save can be compared with a reload. If no
  // save was sent the index is -1, its order is undefined, and the comparison fails.
  const saved = send.mock.calls.findIndex(([, resource]) => resource === 'casePatch')
  expect(send.mock.invocationCallOrder[saved]).toBeLessThan(reload.mock.invocationCallOrder[0]!)
})

test('a page is built anew only when the dialogs that it has opened are closed', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { dialogs, services, sent, lock, saving, input } = await openCase()
  saving.resolve()
  dialogs.openCount = 1
  services.state.online = false
  await nextTick()
  Object.assign(lock, { is_locked: false, lock_user_id: null })
  const reload = vi.spyOn(services.navigation, 'reload')
  services.state.online = true
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
  // `reload` is only watched and really runs. It has to end before the key is read, or 0 would
  // prove nothing.
  await reload.mock.results[0]!.value
  expect([services.navigation.pageKey.value, sent.includes('PUT caseUnlock')]).toEqual([0, false])
  // Nobody else is to work on the case meanwhile.
  await vi.waitFor(() => expect(lock.lock_user_id).toBe('anna'))
  dialogs.openCount = 0
  // What the dialog brings may go over a colleague's work, so the page built anew sends it.
  await type(input(), 'S-83')
  input().blur()
  // The open dialogs are a plain number here, so nothing announces that it has dropped. The page
  // may take longer to see it than the one second that `waitFor` allows by default.
  await vi.waitFor(() => expect(services.navigation.pageKey.value).toBe(1), 5000)
  await vi.waitFor(() => expect(sent).toContain('PUT casePatch'))
  expect(sent.indexOf('PUT casePatch')).toBeGreaterThan(sent.indexOf('PUT caseUnlock'))
})

test('when somebody takes the case over the page becomes read-only, but for the text that is being typed', async () => {
  const { services, lock, sent, input } = await openCase()
  await nextTick()
  expect(input().readOnly || input().disabled).toBe(false)
  // Makes this the field that is being typed in. One that was not begun would be closed as soon as
  // the case is taken over.
  await type(input(), 'S-7')
  // The server must name Ben before the event arrives, since the page may ask for the lock again
  // because of it.
  Object.assign(lock, { lock_user_id: 'ben', lock_user_name: 'Ben Okafor' })
  services.events.broadcast('socket:caseLockTakeOver', { message: 'Ben Okafor' })
  await nextTick()
  expect(input().readOnly || input().disabled).toBe(false)
  await type(input(), 'S-79')
  input().blur()
  await nextTick()
  expect(input().readOnly || input().disabled).toBe(true)
  expect(input().value).toBe('S-79')
  await vi.waitFor(() => expect(document.querySelector('.case-lock')?.textContent).toContain('Ben Okafor'))
  expect(document.querySelector('.case-lock button')?.textContent).toContain('Take over')
  // The text that came too late stays in sight, marked.
  await vi.waitFor(() => expect(document.querySelector('.field--refused')?.textContent).toContain('Not saved'))
  // There is no button to try again, as the case belongs to somebody else now.
  expect(document.querySelector('.field--refused button')).toBeNull()
  expect(sent).not.toContain('PUT casePatch')
})

/** Locks the screen, and unlocks it so many seconds later. */
function goAwayFor(seconds: number): void {
  // The window of a test run need not have the focus, and without it the user would not count as
  // being here.
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  const screen = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  screen.mockReturnValue('visible')
  // The clock is moved instead of waiting, since an absence is measured with `Date.now()`.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + seconds * 1000)
  document.dispatchEvent(new Event('visibilitychange'))
  // Can be undone at once, because `dispatchEvent` runs its listeners before it returns.
  for (const spy of [clock, focus, screen]) spy.mockRestore()
}

// The first two rows lie on either side of the 30 seconds that count as an absence: 60 is enough,
// 5 is not. The others are away for 60 as well, and it is what `prepare` sets that keeps the page
// from looking.
test.each([
  [1, 'was away for a while', 60, () => {}],
  [0, 'was away for a moment', 5, () => {}],
  [0, 'has no connection yet', 60, ({ state }: Services) => (state.online = false)],
  [0, 'works on the parts', 60, ({ state }: Services) => (state.isPartSelectionOpen = true)],
  [0, 'may only read the case', 60, ({ caseService }: Services) => (caseService.canIEditTheCase = false)],
  [
    0,
    'has taken the case along',
    60,
    ({ caseAnywhere }: Services) => vi.spyOn(caseAnywhere, 'toOffline').mockReturnValue(true),
  ],
])('a page looks %i times whether it was changed elsewhere when its user %s', async (looks, _, seconds, prepare) => {
  const { services } = await openCase()
  const look = vi.spyOn(services.navigation, 'fetchAnew')
  prepare(services)
  goAwayFor(seconds)
  // The page waits for nothing before it asks.
  await new Promise((resolve) => setTimeout(resolve))
  expect(look).toHaveBeenCalledTimes(looks)
})

test('a page that was changed elsewhere follows once there is a connection, also if that breaks when its user comes back', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { services } = await openCase()
  const { navigation, state } = services
  // The answers are used in order: the first look finds a change, the second breaks, and those
  // after it find the change again. So one look that succeeded must not be enough for a rebuild.
  vi.spyOn(navigation, 'fetchAnew')
    .mockResolvedValue({ changed: 'by Ben' })
    .mockResolvedValueOnce({ changed: 'by Ben' })
    .mockRejectedValueOnce(new FailedRequest(0, ''))
  goAwayFor(60)
  await vi.waitFor(() => expect(warn).toHaveBeenCalled())
  expect(navigation.pageKey.value).toBe(0)
  state.online = false
  await nextTick()
  state.online = true
  await vi.waitFor(() => expect(navigation.pageKey.value).toBe(1))
})

test('a page that has opened without a record which was slow to come stays when its user comes back, unless that has changed meanwhile', async () => {
  const { navigation } = (await openCase(async () => ({ report: undefined }))).services
  // Differs from the `undefined` with which the page opened, but both looks bring the same. So it
  // has only come late, and counts as no change.
  const look = vi.spyOn(navigation, 'fetchAnew').mockResolvedValue({ report: 'as it was' })
  goAwayFor(60)
  await vi.waitFor(() => expect(look).toHaveBeenCalledTimes(2))
  await new Promise((resolve) => setTimeout(resolve, 30))
  expect(navigation.pageKey.value).toBe(0)
  look.mockResolvedValue({ report: 'changed' })
  goAwayFor(60)
  await vi.waitFor(() => expect(navigation.pageKey.value).toBe(1))
})

test('who comes back on a slow line can leave the page at once, and keeps the cursor on the next one', async () => {
  const { services, router, sent, input } = await openCase()
  const answer = Promise.withResolvers<PageData>()
  // Keeps the look of the first page unanswered until the user is already on the second.
  vi.spyOn(services.navigation, 'fetchAnew').mockReturnValueOnce(answer.promise)
  goAwayFor(60)
  // So the patience of the page never ends.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await router.push({ name: 'inner.second', params: { caseId: 'c1' } })
  vi.useRealTimers()
  await vi.waitFor(() => expect(sent.slice(2)).toEqual(['PUT caseUnlock', 'GET caseLock', 'PUT caseLock']))
  const field = input()
  // A rebuild would replace this element and the cursor would be lost, so the focus at the end
  // shows that the late answer has left the new page alone.
  field.focus()
  answer.resolve({ changed: 'by Cem' })
  // What the old page still does has ended when the next look of this case begins.
  services.state.online = false
  await nextTick()
  services.state.online = true
  const held = vi.spyOn(services.caseService, 'isStillHeld')
  await vi.waitFor(() => expect(held).toHaveBeenCalled())
  expect(document.activeElement).toBe(field)
})

test('who writes in a dialog goes on there when he comes back, also if the case was changed elsewhere', async () => {
  const { services, dialogs, sent } = await openCase()
  dialogs.openCount = 1
  // Plays the field of a dialog. It lies outside the app, so unmounting does not clear it away and
  // the test removes it itself.
  const letter = document.body.appendChild(document.createElement('textarea'))
  letter.focus()
  vi.spyOn(services.navigation, 'fetchAnew').mockResolvedValue({ changed: 'elsewhere' })
  goAwayFor(60)
  // The page has seen that it is old, and stays for the dialog.
  await vi.waitFor(() => expect(sent.filter((request) => request === 'GET caseLock')).toHaveLength(2))
  expect(document.activeElement).toBe(letter)
  letter.remove()
})

test('a case on the device stays as it is when the connection returns, also after another could not be locked', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { services, router } = await openCase()
  // Left over from the case that could not be locked. Taken for the state of `c2` it would cause a
  // rebuild.
  services.caseService.lockFailed = true
  vi.spyOn(services.caseAnywhere, 'toOffline').mockImplementation((caseId) => caseId === 'c2')
  await router.push({ name: 'inner.second', params: { caseId: 'c2' } })
  const looks = vi.spyOn(services.caseService, 'isStillHeld')
  services.state.online = false
  await nextTick()
  services.state.online = true
  await vi.waitFor(() => expect(looks).toHaveBeenCalledWith('c2'))
  // The page decides only after this answer, so the key is read no sooner.
  await looks.mock.results[0]!.value
  expect(services.navigation.pageKey.value).toBe(0)
})
