import type { MessageService } from '../dialogs/messageService.ts'
import type { Case } from '../entities/case.ts'
import { FIRST_REGISTRATION } from './identification/constants.ts'

type ReadableCase = Pick<Case, 'getProperty'>

const warning = 'case.business.vehicle_first_registration_is_selected_construction_time'

export const followsFirstRegistration = (caseEntity: ReadableCase): boolean =>
  caseEntity.getProperty('vehicle_data.vehicle_construction_time_by') === FIRST_REGISTRATION

export const createCaseCommonHelperService = (messageService: Pick<MessageService, 'confirm'>) => ({
  /** Tells the user when a new first registration also moves the construction time. The date is stored in any case. */
  async preSaveVehicleFirstRegistrationConditionsCheck(caseEntity: ReadableCase): Promise<void> {
    if (followsFirstRegistration(caseEntity))
      await messageService.confirm(`${warning}.title`, `${warning}.text`, { onlyOk: true })
  },
})
