import { isDeepStrictEqual } from 'node:util'
import { Refusal, type Call } from '../../handler.ts'
import type { Contract } from '../../offlineService/contracts.ts'
import { partiesOf } from '../../offlineService/fromCase.ts'
import type { CaseRecord, Participant } from '../../samples/caseRecord.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { stampSections } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/** The party that the address names. */
export function participantIn(call: Call, all = caseOf(call).participants.participants): Participant {
  const participant = all.find(({ id }) => id === call.parameters.participantId)
  if (!participant) throw new Refusal(404, { resultCode: 'ParticipantNotFound' })
  return participant
}

/** The contracts of the case print its parties. Only the roles that have changed are replaced. */
export function followInContracts({ world }: Call, record: CaseRecord, before: Contract['parties']): void {
  const now = partiesOf(record)
  const roles = Object.keys({ ...before, ...now }) as (keyof Contract['parties'])[]
  const changed = roles.filter((role) => !isDeepStrictEqual(before[role], now[role]))
  if (changed.length === 0) return
  const contracts = world.store.collection<Contract>('contract')
  for (const contract of contracts.all().filter(({ caseId }) => caseId === record.id)) {
    for (const role of changed) contract.parties[role] = now[role]
    contracts.set(contract.id, contract)
  }
}

/** Changes the parties of the case, if its lock allows it, and stores them. */
export function changeParticipants<Result>(call: Call, work: (all: Participant[]) => Result): Result {
  const record = caseOf(call)
  checkLock(call, record, ['participants'])
  const before = partiesOf(record)
  const result = work(record.participants.participants)
  stampSections(call, record, { participants: {} })
  storeCase(call, record)
  followInContracts(call, record, before)
  return result
}

export const changeParticipant = <Result>(call: Call, work: (participant: Participant) => Result): Result =>
  changeParticipants(call, (all) => work(participantIn(call, all)))
