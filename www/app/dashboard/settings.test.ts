/*
 * Covers the logic behind the settings: changing and adding servers, removing stored drawings, and
 * giving support access for a time. `openSettings` builds useSettings on a test session with a
 * signed-in token, while the support test builds useSupport several times over one shared state.
 * Translations are the bare keys, so the tests compare keys rather than wording.
 */
import { expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { caseNumbers } from '../case/caseNumbers.ts'
import type { DialogAnswer } from '../dialogs/answers.ts'
import type { SupportAccess } from '../entities/supportAccess.ts'
import { createTestSession } from '../session/testing/testSession.ts'
import { SupportAccessService } from './supportAccessService.ts'
import { useSettings } from './useSettings.ts'
import { useSupport } from './useSupport.ts'

/**
 * Parameters are appended to the key as JSON, which lets a test check a count as well as the key.
 */
const translate = (key: string | undefined, parameters?: object): string =>
  parameters ? `${key} ${JSON.stringify(parameters)}` : (key ?? '')

function openSettings() {
  const session = createTestSession()
  const graphics = {
    getOfflineGraphics: vi.fn(async () => ['a', 'b']),
    removeGraphics: vi.fn(async (key: string) => key === 'a'),
  }
  const messageService = { success: vi.fn(), confirmDelete: vi.fn(async (): Promise<DialogAnswer> => 'USER_OK') }
  const needs = {
    ...session,
    reportFailure: vi.fn(),
    i18nService: { translate },
    messageService,
    initializeZidadOffline: async () => graphics,
  }
  // Written before useSettings is called below, so it starts with a session and one known server.
  Object.assign(session.storage.getStorage(), {
    token: 't',
    apiDomains: ['one.example'],
    selectedApiDomain: 'one.example',
  })
  return { ...session, graphics, messageService, settings: useSettings(needs) }
}

test('another server ends the session, also when the old one cannot be told', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { settings, server, storage, navigation } = openSettings()
  // Signing off fails here, yet the change of server has to go through.
  server.answers.logoff = new Error('down')
  // The case numbers are shared by the whole module, so those of the old session must be gone when
  // another server is used.
  caseNumbers.c1 = 'HH-1'
  await settings.setNewApiDomain('two.example')
  expect(caseNumbers).toEqual({})
  expect([storage.getStorage().selectedApiDomain, storage.getStorage().token]).toEqual(['two.example', undefined])
  expect(navigation.go).toHaveBeenCalledWith('auth.login')
  // There is no session to end.
  await settings.setNewApiDomain('one.example')
  // The first change removed the token, so the second one has no session to end and sends no
  // further request.
  expect(server.requests.map(({ resource }) => resource)).toEqual(['logoff'])
})

test('only new addresses of servers are added', () => {
  const { settings } = openSettings()
  // Of the four, only the third is added, without its surrounding blanks. The empty text and the
  // known server change nothing, and the last, a full URL with a path, leaves `isFaulty` set.
  for (const typed of ['', 'one.example', ' two.example:8443 ', 'https://evil.example/x']) settings.addNewServer(typed)
  expect([settings.stored.apiDomains, settings.isFaulty.value]).toEqual([['one.example', 'two.example:8443'], true])
})

test('drawings are removed after a question, except those that are needed', async () => {
  const { settings, graphics, messageService } = openSettings()
  // Cuts the key in the second argument of the last success message after `graphics.`, leaving for
  // example `Success1.Text {"count":1}`.
  const told = () => (messageService.success.mock.lastCall?.[1] as string | undefined)?.split('graphics.')[1]
  await settings.purgeGraphics()
  // Of the drawings `a` and `b` only `a` could be removed, so one is counted.
  expect(told()).toBe('Success1.Text {"count":1}')
  graphics.removeGraphics.mockResolvedValue(false)
  await settings.purgeGraphics()
  expect(told()).toContain('Success2')

  messageService.confirmDelete.mockResolvedValueOnce('USER_CANCEL')
  await settings.purgeGraphics()
  // Two purges with two drawings each make four calls; the cancelled one adds none.
  expect(graphics.removeGraphics).toHaveBeenCalledTimes(4)
  graphics.getOfflineGraphics.mockResolvedValue([])
  await settings.purgeGraphics()
  // Without drawings there is a message but no question, so the three questions are those of the
  // purges before.
  expect([told(), messageService.confirmDelete.mock.calls.length]).toEqual(['NoFiles.Text', 3])
})

test('support is let in for the chosen time, and has access until the server has ended it', async () => {
  const { state, server } = createTestSession()
  const messageService = { error: vi.fn(async () => {}) }
  const i18nService = { translate, formatDateTime: (value: unknown) => `till ${String(value)}` }
  const reportFailure = vi.fn()
  // Each call is like a new visit to the page: the state is shared, the rest is built afresh.
  const open = () =>
    useSupport({
      state,
      reportFailure,
      i18nService,
      messageService,
      supportAccessService: new SupportAccessService(server),
    })
  server.answers.supportAccess = { status: 'SUCCESS', data: {} }
  const support = open()
  expect(support.getSupportAccessState()).toMatch(/unknown$/)
  await support.load()
  await support.grantSupportAccess()
  // The one request is that of `load`. Without a chosen period, granting sends nothing.
  expect([server.requests.length, support.getSupportAccessState()]).toEqual([1, expect.stringMatching(/inactive$/)])

  server.answers.supportAccess = { status: 'FAIL' }
  support.validityPeriod.setPeriod(support.periods[0]!.mDuration)
  await support.grantSupportAccess()
  // A FAIL status is reported as a failure although the request itself got an answer.
  expect(reportFailure).toHaveBeenCalledOnce()

  const expiration = new Date(Date.now() + 3_600_000).toISOString()
  server.answers.supportAccess = { status: 'SUCCESS', data: { expiration } }
  support.validityPeriod.setPeriod(support.periods[4]!.mDuration)
  await support.grantSupportAccess()
  const sent = server.requests.at(-1)?.body as { expiration: string }
  // The fifth period is an hour. Rounding to minutes absorbs the time that passes between sending
  // and checking.
  expect(Math.round((Date.parse(sent.expiration) - Date.now()) / 60_000)).toBe(60)
  expect([support.getSupportAccessState(), (state.supportAccess as SupportAccess).expirationStr]).toEqual([
    expect.stringMatching(/active_till$/),
    `till ${expiration}`,
  ])

  server.answers.supportAccess = { status: 'FAIL' }
  await support.cancelSupportAccess()
  // A refused cancellation leaves the access shown as active, since the server still grants it,
  // and tells the user.
  expect([support.getSupportAccessState(), messageService.error.mock.calls.length]).toEqual([
    expect.stringMatching(/active_till$/),
    1,
  ])
  server.answers.supportAccess = { status: 'SUCCESS' }
  await support.cancelSupportAccess()
  expect(support.getSupportAccessState()).toMatch(/inactive$/)

  // The server may answer with a time that has already passed, which counts as no access.
  server.answers.supportAccess = { status: 'SUCCESS', data: { expiration: new Date(Date.now() - 1000).toISOString() } }
  support.validityPeriod.setPeriod(support.periods[0]!.mDuration)
  await support.grantSupportAccess()
  expect(support.getSupportAccessState(), 'after its time').toMatch(/inactive$/)

  // Ends 50 milliseconds from now, so the access runs out while the test is watching.
  server.answers.supportAccess = { status: 'SUCCESS', data: { expiration: new Date(Date.now() + 50).toISOString() } }
  support.validityPeriod.setPeriod(support.periods[0]!.mDuration)
  await support.grantSupportAccess()
  // A computed value is only worked out again when something reactive changes, so this proves that
  // an open page is updated without any action by the user.
  const shown = computed(support.getSupportAccessState)
  expect(shown.value).toMatch(/active_till$/)
  await vi.waitFor(() => expect(shown.value, 'when its time ends on the open page').toMatch(/inactive$/))

  // The next visit knows it already.
  const asked = server.requests.length
  await open().load()
  expect(server.requests).toHaveLength(asked)
})
