import { ok, type Handlers } from '../handler.ts'
import { joinTables } from '../joinTables.ts'
import { caseOf, participantsFor } from './cases/access.ts'
import { calculationHandlers } from './cases/calculations.ts'
import { lockHandlers } from './cases/locks.ts'
import { recordHandlers } from './cases/record.ts'

/** What the server answers about cases and what belongs to them. */
export const caseHandlers: Handlers = joinTables<Handlers>(recordHandlers, lockHandlers, calculationHandlers, {
  caseParticipants: {
    GET: (call) => {
      const { participantType } = call.query
      const all = participantsFor(call, caseOf(call))
      if (call.parameters.participantId)
        return ok({ participant: all.find(({ id }) => id === call.parameters.participantId) })
      return ok({ participants: all.filter(({ type }) => !participantType || type.includes(participantType)) })
    },
  },
})
