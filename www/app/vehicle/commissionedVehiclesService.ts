import type { MessageService } from '../dialogs/messageService.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { StatusEnvelope } from '../shell/types.ts'

type CommissionedField = 'vin' | 'plate_number' | 'claim_number'

/** Another case of the company about the same vehicle or claim. */
export interface CommissionedCase {
  id: string
  client_id: string
  case_no: string
  vehicle_plate_number: string
  vehicle_manufacturer: string
  vehicle_model: string
  creation_date: string
}
export type CommissionedAnswer = StatusEnvelope<{ row_count: number; cases: CommissionedCase[] }>

/** Finds out whether somebody works on the same vehicle or claim already. */
export class CaseCommissionedVehiclesService {
  readonly #server: Pick<ServerRequests, 'get' | 'patch'>
  readonly #messageService: Pick<MessageService, 'commissionedVehicles'>

  constructor(
    server: Pick<ServerRequests, 'get' | 'patch'>,
    messageService: Pick<MessageService, 'commissionedVehicles'>,
  ) {
    this.#server = server
    this.#messageService = messageService
  }

  checkVehicleCommissioned(caseId: string, field: CommissionedField, value: string): Promise<CommissionedAnswer> {
    return this.#server.get('caseVehicleIdentCheck', { caseId, [field]: value })
  }

  copyVehicleFromCase(caseId: string, sourceClientId: string, sourceCaseId: string): Promise<StatusEnvelope> {
    return this.#server.patch(
      'caseVehicleIdentCheck',
      { caseId },
      { op: 'copy', from: `${sourceClientId};${sourceCaseId}` },
    )
  }

  /** Shows the other cases. Where they are about the same vehicle, the user can take its data over. */
  async showModal(caseId: string, field: CommissionedField, value: string): Promise<void> {
    const answer = await this.checkVehicleCommissioned(caseId, field, value)
    await this.#messageService.commissionedVehicles(answer, field === 'claim_number' ? undefined : caseId)
  }
}
