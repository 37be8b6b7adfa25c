import { isDeepStrictEqual } from 'node:util'
import { Refusal, type Call } from '../../handler.ts'
import { changesBetween } from '../../contracts/changesBetween.ts'
import type { Contract, ContractParty, PartyRole } from '../../contracts/contract.ts'
import { contractsOfCase } from '../../contracts/startOfContract.ts'
import { followOwnersAnswer, partiesOf, withPlate } from '../../contracts/fromCase.ts'
import type { CaseRecord, Participant } from '../../samples/caseRecord.ts'
import { followShopRates } from '../calculationRates/bodyShopRates.ts'
import { calculationWithOtherRates } from '../calculationRates/joiningShop.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { stampSections } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/** The party that the address names. */
export function participantIn(call: Call, all = caseOf(call).participants.participants): Participant {
  const participant = all.find(({ id }) => id === call.parameters.participantId)
  if (!participant) throw new Refusal(404, { resultCode: 'ParticipantNotFound' })
  return participant
}

/** What was typed in the contract stays, unless the case now names somebody else. */
function followed(role: PartyRole, own?: ContractParty, old?: ContractParty, now?: ContractParty) {
  if (!own || !old || old.name !== now?.name) return withPlate(now, own?.plate)
  // Another insurer was chosen for the contract, whose address this is not.
  if (role === 'insurer' && own.name !== old.name) return own
  const changes = changesBetween(old, now)
  return { ...own, ...changes, ...('title' in changes && { printTitle: undefined }) }
}

/** The contracts of the case print its parties, and take what has changed in them. */
export function followInContracts({ world }: Call, record: CaseRecord, before: Contract['parties']): void {
  const now = partiesOf(record)
  const roles = Object.keys({ ...before, ...now }) as PartyRole[]
  const changed = roles.filter((role) => !isDeepStrictEqual(before[role], now[role]))
  if (changed.length === 0) return
  const contracts = world.store.collection<Contract>('contract')
  for (const contract of contractsOfCase(world.store, record)) {
    for (const role of changed) contract.parties[role] = followed(role, contract.parties[role], before[role], now[role])
    contracts.set(contract.id, contract)
  }
}

/** Changes the parties of the case, if its lock allows it, and stores them. The answer of `work` also names what the app has to ask. */
export function changeParticipants<Answer extends object>(
  call: Call,
  work: (all: Participant[]) => Answer,
): Answer & { other_rates_in?: string } {
  const record = caseOf(call)
  checkLock(call, record, ['participants'])
  const before = structuredClone(record)
  const answer = work(record.participants.participants)
  followShopRates(call.world.store, record, before)
  followOwnersAnswer(record, before)
  stampSections(call, record, { participants: {} })
  storeCase(call, record)
  followInContracts(call, record, partiesOf(before))
  return { ...answer, other_rates_in: calculationWithOtherRates(call.world.store, record, before) }
}

export const changeParticipant = <Answer extends object>(call: Call, work: (participant: Participant) => Answer) =>
  changeParticipants(call, (all) => work(participantIn(call, all)))
