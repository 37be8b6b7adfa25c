/*
 * Gathers what an identification needs from the application: the request helper, the dialogs, the
 * loading state and a way to report failures. `createIdentificationNeeds` builds it once from the
 * services, and identifications reach it as `$needs`.
 */
import type { MessageService } from '../../dialogs/messageService.ts'
import type { AppState } from '../../shell/appState.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import type { Services } from '../../services.ts'
import { createVehicleIdentificationHelperService, type HelperNeeds } from './helperService.ts'
import { VehicleIdentificationModalsService } from './modalsService.ts'

export interface IdentificationNeeds {
  helper: ReturnType<typeof createVehicleIdentificationHelperService>
  modals: VehicleIdentificationModalsService
  messageService: MessageService
  state: Pick<AppState, 'loading'>
  /** Tells the user why the identification has stopped. */
  tellFailure(failure: unknown): void
}

/**
 * The helper's own needs plus the services used directly below.
 */
type Given = HelperNeeds & Pick<Services, 'messageService' | 'state' | 'errorKeys' | 'caseErrorHandler'>

/** Frozen, so that the reactive objects that keep it don't wrap the services, too. */
export function createIdentificationNeeds(services: Given): IdentificationNeeds {
  const { messageService, state, errorKeys, caseErrorHandler } = services
  return Object.freeze({
    helper: Object.freeze(createVehicleIdentificationHelperService(services)),
    modals: new VehicleIdentificationModalsService(messageService),
    messageService,
    state,
    tellFailure(failure: unknown) {
      // Anything but a `FailedRequest` is logged, as it has no status or result code to show, and
      // ends in the general message.
      const refusal = failure instanceof FailedRequest ? failure : undefined
      if (!refusal) console.error(failure)
      // The notice on screen tells of this very failure, in better words.
      if (messageService.isNoticeShown) return
      // Status 423 and the listed result codes go to the case's own handler, status 0 is told as a
      // missing connection, and the rest gets the general text with the refusal attached.
      if (refusal?.status === 423 || errorKeys.includes(refusal?.data?.resultCode ?? '')) caseErrorHandler(failure)
      else if (refusal?.status === 0) void messageService.error('errors.noConnection.Title', 'errors.noConnection.Text')
      else void messageService.error('errors.RequestTitle', 'errors.RequestText', refusal)
    },
  })
}
