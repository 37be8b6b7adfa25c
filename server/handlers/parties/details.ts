import { success, type Handlers } from '../../handler.ts'
import { participantIn } from './access.ts'

/** The contact persons and body shops of a party. */
export const partyDetailHandlers: Handlers = {
  caseParticipantsContactPerson: { GET: (call) => success(participantIn(call).contact_person) },
  caseParticipantsBodyShop: { GET: (call) => success(participantIn(call).bodyshop_details) },
}
