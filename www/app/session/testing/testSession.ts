/*
 * Builds the services of a session for tests, wired together over one storage and one state.
 * Storage, user service and login service are the real ones; requests end in a fake server that
 * records them and answers from a table. Neighbours that would reach further are mocks, whose
 * calls a test can inspect. A test usually fills the answers, calls a service and then reads the
 * requests, the storage or the mocks.
 */
import { vi } from 'vitest'
import { createAppState } from '../../shell/appState.ts'
import { AppVariantService } from '../../shell/clientSettings.ts'
import { ServerRequests, type Method, type Parameters, type RequestOptions } from '../../shell/serverRequests.ts'
import { StorageService, type DeviceStorage } from '../../shell/storageService.ts'
import type { User } from '../../shell/types.ts'
import { memoryStore } from '../../testing/memoryStore.ts'
import { LoginService } from '../loginService.ts'
import { UserService } from '../userService.ts'

export { memoryStore }

/** Answers by resource; an error is a refusal. Remembers what it was asked. */
export class FakeServer extends ServerRequests {
  /**
   * The key is the resource alone, so parameters and method make no difference. A resource without
   * an entry resolves to undefined and does not fail.
   */
  readonly answers: Record<string, unknown> = {}
  readonly requests: {
    method: Method
    resource: string
    parameters: Parameters
    body: unknown
    options: RequestOptions
  }[] = []

  override async send<Answer>(
    method: Method,
    resource: string,
    parameters: Parameters = {},
    body?: unknown,
    options: RequestOptions = {},
  ): Promise<Answer> {
    // Recorded before the answer is looked up, so a refused request is remembered too.
    this.requests.push({ method, resource, parameters, body, options })
    const answer = this.answers[resource]
    if (answer instanceof Error) throw answer
    // The caller gets a copy and may change it without spoiling the answer to the next request.
    // Answers must be plain data, as `structuredClone` throws on functions.
    return structuredClone(answer) as Answer
  }

  /**
   * Bodies come in the order of the requests; one that was sent without a body counts as
   * undefined.
   */
  bodies(resource: string): unknown[] {
    return this.requests.filter((request) => request.resource === resource).map(({ body }) => body)
  }
}

export const anna: User = { id: '1', firstName: 'Anna', lastName: 'Lindner' }

/** The services of signing in and out on a device of its own. */
export function createTestSession({ variant = 'zav', credentials = memoryStore(), stored = {} as DeviceStorage } = {}) {
  const storage = new StorageService(memoryStore())
  // Must come before the services are built, so that they find the stored values from the start.
  // The copy is shallow: nested objects remain those of the test.
  Object.assign(storage.getStorage(), stored)
  const state = createAppState()
  const server = new FakeServer(storage.getStorage())
  const appVariantService = new AppVariantService(variant)
  const caseOffline = { initialize: vi.fn(async () => {}), upsertGeneralData: vi.fn(async () => {}), reset: vi.fn() }
  const userWidgetService = { get: vi.fn(async () => []), saveLocalSettings: vi.fn() }
  const userService = new UserService({
    storage,
    state,
    appVariantService,
    caseOffline,
    userWidgetService,
    controlEventsSocket: { register: vi.fn() },
    i18nService: { applyLanguage: vi.fn() },
    settingsService: { getSingle: vi.fn(async () => ({ content: { value: 12 } })) },
  })
  // `lose` really sets the shared state offline, so whatever reads `state.online` afterwards takes
  // its path without a connection. The other mocks change nothing.
  return {
    storage,
    state,
    server,
    serverReach: { lose: vi.fn(() => void (state.online = false)) },
    appVariantService,
    caseOffline,
    userWidgetService,
    userService,
    loginService: new LoginService(server, storage, credentials),
    currencyLabelService: { init: vi.fn(), clear: vi.fn() },
    navigation: { go: vi.fn(async (_state: string) => {}) },
  }
}
