/*
 * Builds the case services for tests in two ways. `createTestCases` wires the real case,
 * permission and error code to mocked dialogs and navigation, with the server handed in by the
 * test. `startTestOffice` runs a real server and, for each sign-in, calls `createTestCases` with
 * requests that carry that user's token, then connects a push socket to the same events. `close`
 * has to be called at the end, as sockets and server stay open until then.
 */
import { vi } from 'vitest'
import { startServer, type RunningServer } from '../../../../server/app.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { DialogAnswer } from '../../dialogs/answers.ts'
import { UserPermissions } from '../../session/userPermissions.ts'
import { AppEvents } from '../../shell/events.ts'
import { PushSocket } from '../../shell/pushSocket.ts'
import { SecurityService } from '../../shell/securityService.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import type { StorageService } from '../../shell/storageService.ts'
import type { User } from '../../shell/types.ts'
import { createCaseErrors, type CaseErrors } from '../caseErrors.ts'
import { createCaseService } from '../caseService.ts'
import type { CaseServiceNeeds } from '../caseService/types.ts'
import { CaseStatesService } from '../caseStatesService.ts'
import { DisabledByWorkflowService } from '../disabledByWorkflow.ts'

/**
 * The case that the mocked navigation starts with.
 */
export const openCaseId = sampleCaseId(1)

/** The case services without a server or a page, the user being Anna. What a test needs differently it hands in. */
export function createTestCases(needs: Partial<CaseServiceNeeds> & Pick<CaseServiceNeeds, 'server'>, user?: User) {
  // Fresh for each call, so two users in one test hear only what reaches their own events.
  const events = new AppEvents()
  // The pages stand for the rights of the user. With a user handed in, his own list counts
  // instead.
  const getUser = (): User | undefined => user ?? { id: 'anna', pages: ['vehicle', 'case_info', 'calculation'] }
  const userService = { getUser, getUserServices: () => ({}), getUserFeatures: () => ({}), getOptions: () => ({}) }
  const userPermissions = new UserPermissions(userService)
  const translate = (key: string | undefined): string => key ?? ''
  const i18nService = { translate, getLibraryDateFormat: () => 'DD.MM.YYYY' }
  const luvanActionSheet = { setup: vi.fn<CaseServiceNeeds['luvanActionSheet']['setup']>() }
  // Questions are answered with `USER_OK` at once, so code behind a confirmation runs on. A test
  // of a refusal has to replace the answer.
  const messageService = {
    error: vi.fn<CaseServiceNeeds['messageService']['error']>(async () => {}),
    confirm: vi.fn<CaseServiceNeeds['messageService']['confirm']>(async (): Promise<DialogAnswer> => 'USER_OK'),
    confirmDelete: vi.fn<CaseServiceNeeds['messageService']['confirmDelete']>(async () => 'USER_OK'),
    caseNotes: vi.fn<CaseServiceNeeds['messageService']['caseNotes']>(async () => undefined),
  }
  // A plain object whose `go` records the call but leaves `current` as it is; a test that needs
  // another page sets the member itself.
  const navigation = {
    caseId: openCaseId as string | undefined,
    current: 'inner.case-view',
    go: vi.fn<CaseServiceNeeds['navigation']['go']>(async () => {}),
    goBack: vi.fn<CaseServiceNeeds['navigation']['goBack']>(async () => {}),
    reload: vi.fn(async () => {}),
  }
  const disabledByWorkflowService = new DisabledByWorkflowService(i18nService)
  const caseAnywhere = { toOffline: vi.fn((_caseId?: string) => false), isLost: vi.fn(() => false) }
  // `needs` is spread last and so replaces any default for the case service. The object returned
  // below and the error handler still hold the defaults, so a test that hands in its own mock
  // should look at that one.
  const allNeeds: CaseServiceNeeds = {
    events,
    navigation,
    i18nService,
    luvanActionSheet,
    messageService,
    userService,
    userPermissions,
    securityService: new SecurityService(userService, userPermissions),
    appVariantService: { getVariantId: () => 'zav' },
    caseStatesService: new CaseStatesService(needs.server, i18nService, luvanActionSheet),
    disabledByWorkflowService,
    caseAnywhere,
    // `errors` is declared only further down, since it needs the case service and the case service
    // needs it. The arrow function puts off the access until a failure is reported; naming the
    // handler directly would throw a ReferenceError here.
    reportFailure: (failure) => errors.caseErrorHandler(failure),
    ...needs,
  }
  const caseService = createCaseService(allNeeds)
  const errors: CaseErrors = createCaseErrors({ messageService, navigation, caseService })
  return {
    caseService,
    caseErrorHandler: errors.caseErrorHandler,
    caseAnywhere,
    disabledByWorkflowService,
    events,
    luvanActionSheet,
    messageService,
    navigation,
  }
}

/** A server of its own with sample cases, and the app of each user who signs in there. */
export async function startTestOffice() {
  // The server notes its requests, and `...server` below hands its members on to the test.
  const server: RunningServer = await startServer({ notesRequests: true })
  const selectedApiDomain = new URL(server.address).host
  const sockets: PushSocket[] = []

  // The order matters: the login runs without a token, the token then goes into the storage object
  // that `requests` already holds, and only after that does the socket register with the same
  // storage.
  async function signIn(email: string) {
    const storage: ConstructorParameters<typeof ServerRequests>[0] = { selectedApiDomain }
    const requests = new ServerRequests(storage)
    const answer = await requests.post<{ accessToken: string; user: User }>('login', { cred1: email, cred2: 'test' })
    storage.token = answer.accessToken
    const app = createTestCases({ server: requests }, answer.user)
    const socket = new PushSocket(app.events, { getStorage: () => storage } as StorageService, '/push')
    sockets.push(socket)
    socket.register()
    // The listener is set before the first greeting, so none can be missed on this side.
    const hears = new Promise((resolve) => app.events.on('socket:welcome', resolve))
    // A message pushed before the socket is connected would not arrive, so the greeting is
    // repeated every 10 milliseconds until one is heard. After `signIn` a test can rely on pushes
    // reaching this user.
    const greeting = setInterval(() => server.world.push('welcome', {}, answer.user.id), 10)
    await hears
    clearInterval(greeting)
    return { ...app, requests, user: answer.user }
  }

  async function close(): Promise<void> {
    // Sockets go first, while their server is still there.
    for (const socket of sockets) socket.close()
    await server.close()
  }
  // `close` stands after the spread to take the place of the server's own, which would leave the
  // sockets open.
  return { ...server, signIn, close }
}
