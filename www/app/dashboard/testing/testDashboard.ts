/*
 * Sets up a dashboard for tests against a real server started for the occasion. It signs in first,
 * then builds the services on that session, while pages, messages and device storage are mocks
 * that tests can inspect or override. `needs` is what the composables take, `run` calls them
 * inside an effect scope, and `close` ends both scope and server, so each test has to call it.
 */
import { vi } from 'vitest'
import { effectScope } from 'vue'
import { startServer } from '../../../../server/app.ts'
import { CaseStatesService } from '../../case/caseStatesService.ts'
import { memoryStore } from '../../session/testing/testSession.ts'
import { UserWidgetService } from '../../session/userWidgetService.ts'
import { createAppState } from '../../shell/appState.ts'
import { Config } from '../../shell/config.ts'
import { AppEvents } from '../../shell/events.ts'
import type { Navigation } from '../../shell/navigation.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { StorageService } from '../../shell/storageService.ts'
import type { User } from '../../shell/types.ts'
import { createInboxTable, InboxService } from '../inboxService.ts'
import { OverviewTableFactory } from '../overviewTable.ts'
import { SearchSuggestionsService } from '../searchSuggestionsService.ts'

/** What the dashboard needs, with Anna signed in at a server of its own. Pages and dialogs are only noted. */
export async function createTestDashboard() {
  const running = await startServer({ notesRequests: true })
  const storage = new StorageService(memoryStore())
  const stored = storage.getStorage()
  // `host` includes the port but not the protocol, the form in which servers are stored.
  stored.selectedApiDomain = new URL(running.address).host
  const server = new ServerRequests(stored)
  const session = await server.post<{ accessToken: string; user: User }>(
    'login',
    {},
    { cred1: 'anna@example.org', cred2: 'test' },
  )
  // ServerRequests was given this same object before there was a token, so the token is written
  // into it and not into a copy.
  stored.token = session.accessToken

  // Composables such as useCaseOverview register watchers and clean-up, which need a scope when no
  // component is around them.
  const scope = effectScope()
  const state = createAppState()
  // With this permission useCaseOverview offers the offline tab.
  const user = { ...session.user, allowOffline: true }
  const translate = (key: string | undefined, parameters?: object): string =>
    parameters ? `${key} ${JSON.stringify(parameters)}` : (key ?? '')
  const luvanActionSheet = { setup: vi.fn() }
  const i18nService = {
    translate,
    // The prefixes `day` and `time` let a test see which of the two formats a cell went through.
    qvDate: (value: unknown) => `day ${String(value)}`,
    qvDateTime: (value: unknown) => `time ${String(value)}`,
  }
  const inboxService = new InboxService(server)
  const needs = {
    state,
    server,
    serverReach: { lose: vi.fn(() => void (state.online = false)) },
    storage,
    navigation: {
      router: {
        currentRoute: { value: { path: '/inner/dashboard' } },
        // Takes the last part of the path as the case id: a path ending in `/c1` gives `c1`.
        resolve: (path: string) => ({ path, params: { caseId: path.split('/').at(-1) } }),
      },
    } as unknown as Navigation,
    config: Config,
    events: new AppEvents(),
    i18nService,
    luvanActionSheet,
    userService: { getUser: () => user },
    userWidgetService: new UserWidgetService(server, storage),
    caseStatesService: new CaseStatesService(server, i18nService, luvanActionSheet),
    overviewTable: OverviewTableFactory(server),
    searchSuggestionsService: new SearchSuggestionsService(server),
    inboxTable: createInboxTable(inboxService),
    caseOffline: { getGeneral: vi.fn((_key: string): unknown => ({})) },
    overviewWidgetOffline: { getWidgetCaseData: vi.fn(() => [{ id: 'kept', case_no: 'HH-1' }]) },
    caseAnywhere: { isSentInPart: vi.fn((_caseId: string) => false), remove: vi.fn(async (_caseId: string) => {}) },
    caseService: {
      pingExistenceAndViewCase: vi.fn(async (_caseId: string) => {}),
      // Goes to the running server, unlike the mocks beside it, so forwarding has its real effect
      // there.
      forwardToAssignee: (id: string, forwardTo: string, comment: string) =>
        server.put('forwardToAssignee', { id, forwardTo }, { comment }),
    },
    reportFailure: vi.fn((_failure: unknown) => {}),
    casePermissionDenied: vi.fn((_failure: unknown) => {}),
    messageService: {
      error: vi.fn(async () => {}),
      confirmDelete: vi.fn(async () => 'USER_OK' as const),
      memoInfo: vi.fn(async () => {}),
      forwardCase: vi.fn(async () => ({ code: 'user-ben', value: 'Ben Okafor' })),
      declineCase: vi.fn(async () => ({ comment: 'too far' })),
    },
  }
  return {
    needs,
    user,
    control: running.control,
    // A stopped scope runs nothing and gives undefined, which the `!` hides, so this is for use
    // before `close`.
    run: <Result>(work: () => Result): Result => scope.run(work)!,
    close: async () => {
      // The scope goes first, so that watchers and timers are gone before the server they might
      // ask.
      scope.stop()
      await running.close()
    },
  }
}
export type TestDashboard = Awaited<ReturnType<typeof createTestDashboard>>
