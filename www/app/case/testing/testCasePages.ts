/*
 * Extends the app of a signed-in test user with the services that the pages of a case need.
 * Services that talk to the server share the requests of that sign-in, so they act as the same
 * user, while dialogs, the document viewer and failures are replaced by mocks. State, storage,
 * navigation and media helper are single objects handed to several services, so what a test
 * changes in one is seen by the others.
 */
import { vi } from 'vitest'
import type { Router } from 'vue-router'
import { OutdatedAmounts } from '../../calculation/outdatedAmounts.ts'
import type { ZAVZidadInstance } from '../../calculation/zavZidadInstance.ts'
import { createUploads } from '../../media/grid/uploads.ts'
import { CaseFileStore } from '../../media/store/caseFileStore.ts'
import { ImportService } from '../../media/store/importService.ts'
import { MediaHelper } from '../../media/store/mediaHelper.ts'
import { SettingsService } from '../../session/settingsService.ts'
import { Config } from '../../shell/config.ts'
import { testTranslation } from '../../testing/platform.ts'
import { CaseCommissionedVehiclesService } from '../../vehicle/commissionedVehiclesService.ts'
import { createCalculationsService } from '../calculationsService.ts'
import { CaseNumberService } from '../caseNumberService.ts'
import { CaseStatesService } from '../caseStatesService.ts'
import { ContactsHelperService } from '../contactsHelperService.ts'
import { createParticipantsService } from '../participantsService.ts'
import type { startTestOffice } from './testCases.ts'

/**
 * Derived from `startTestOffice` by a type-only import, so it follows that function without
 * loading it here.
 */
type Office = Awaited<ReturnType<typeof startTestOffice>>

/** What the pages of a case need, with a user signed in at the test's own server. Pages and dialogs are only noted. */
export async function createTestPages(office: Office, email = 'anna@example.org') {
  // Signing in comes first, as the rest is built on its requests, events and user.
  const app = await office.signIn(email)
  const { luvanActionSheet, requests } = app
  // Texts are their own keys, so tests can compare with keys in whatever language; a missing key
  // gives an empty text.
  const translate = (key: string | undefined): string => key ?? ''
  const i18nService = { translate, getLocale: () => 'de_DE', getNumberLocale: () => 'de-DE' }
  // Keeps the mocks that the case service already uses and adds those that only pages call. The
  // functions are the same in both objects, so a call counted in one is counted in the other.
  const messageService = {
    ...app.messageService,
    noZAVContractForCase: vi.fn(),
    openSimpleInputModal: vi.fn(),
    commissionedVehicles: vi.fn(async () => {}),
    openReportDelayDialog: vi.fn(),
    success: vi.fn(),
  }
  // Uploads, calculations and participants hold this same object. A test that sets `online` or
  // `forceCalculationDeletion` must change the member and not replace the object, or the services
  // keep the old one.
  const state = { online: true, loading: false, forceCalculationDeletion: undefined }
  const mediaHelper = new MediaHelper(requests, Config)
  const appVariantService = { isVariant: () => false, VARIANT_BRENNA: 'brenna' } as const
  const documentViewer = { openFileByUrl: vi.fn() }
  // Listens on the events of the signed-in app, where that user's push socket also reports, so
  // pushed messages can reach the store.
  const caseMediaService = new CaseFileStore({ server: requests, events: app.events, mediaHelper, config: Config })
  const userService = { getUser: () => app.user }
  const stored = { user: app.user }
  // Joins the name of a page and the values of its parameters in their order: `inner.case-view`
  // with caseId c1 becomes `inner.case-view/c1`. It is no real address, but enough to tell pages
  // apart.
  const addressOf = ({ name, params }: { name: string; params: object }) => [name, ...Object.values(params)].join('/')
  const router = { resolve: (page: Parameters<typeof addressOf>[0]) => ({ path: addressOf(page) }) }
  // `Object.assign` changes the app's own navigation instead of copying it. The case service
  // therefore sees the same `caseId` and `current` that a test sets here.
  const navigation = Object.assign(app.navigation, { router: router as unknown as Router })
  // Gives the same object at each call, so what one service stores is there for the next reader.
  const storage = { getStorage: () => stored }

  // Later members win: the app's are spread first, then those for uploads, and the ones listed
  // below replace both, such as `messageService` and the watched `caseErrorHandler`, which still
  // calls the real one.
  return {
    ...app,
    ...createUploads({
      ...app,
      navigation,
      caseMediaService,
      mediaHelper,
      messageService,
      state,
      storage,
      reportFailure: vi.fn(),
    }),
    config: Config,
    errorKeys: ['CannotModifyCalculationRelevantField'],
    caseErrorHandler: vi.fn(app.caseErrorHandler),
    casePermissionDenied: vi.fn(),
    i18nService,
    messageService,
    state,
    storage,
    mediaHelper,
    caseMediaService,
    importService: new ImportService(requests),
    caseStatesService: new CaseStatesService(requests, i18nService, luvanActionSheet),
    caseNumberService: new CaseNumberService(requests),
    caseCalculationsService: createCalculationsService({
      server: requests,
      state,
      i18nService,
      messageService,
      documentViewer,
    }),
    caseParticipantsService: createParticipantsService(
      requests,
      state,
      new ContactsHelperService(testTranslation('en')),
    ),
    caseCommissionedVehiclesService: new CaseCommissionedVehiclesService(requests, messageService),
    outdatedAmounts: new OutdatedAmounts(storage),
    zavZidadInstance: {
      findUnsentContracts: vi.fn<ZAVZidadInstance['findUnsentContracts']>(async () => []),
      getStored: vi.fn<ZAVZidadInstance['getStored']>(),
    },
    settingsService: new SettingsService({ server: requests, i18nService, appVariantService, config: Config }),
    userPermissions: { hasPermission: () => true, hasService: () => true, hasModule: () => false },
    userService,
  }
}
