import { marketIds, shortKeyOf } from '../../../www/app/salvage/marketsFormula.ts'
import { isForeignOffice } from '../../company.ts'
import { sayIn } from '../../language.ts'
import { languageOf, Refusal, unreadable, type Call } from '../../handler.ts'
import { followRelativeValue } from '../../conditionReport/relativeValue.ts'
import { contractOfCompany } from '../../offlineService/contracts.ts'
import { followClaim } from '../../offlineService/followClaim.ts'
import { followVehicle } from '../../offlineService/followVehicle.ts'
import { followTaxation, workOutStored } from '../../results/follow.ts'
import { isCaseRecord, type CaseRecord, type Participant } from '../../samples/caseRecord.ts'
import { typeLabel } from '../../samples/parties.ts'
import type { ServerUser } from '../../samples/users.ts'
import { inLanguage } from '../../vehicleCatalogue/wordings.ts'

export const casesOf = ({ world }: Pick<Call, 'world'>) => world.store.collection<CaseRecord>('case')

/** The case that the address names, in the user's language; only cases of his company can be seen. */
export function findCase(call: Call): CaseRecord | undefined {
  const { id, caseId, vehicleId } = call.parameters
  const record = casesOf(call).get(id ?? caseId ?? vehicleId ?? '')
  if (record?.client_id !== call.session.clientId) return undefined
  return record && inLanguage(record, languageOf(call))
}

export function caseOf(call: Call): CaseRecord {
  const record = findCase(call)
  if (record) return record
  // Who works for several companies may follow a link of another one.
  const message = sayIn(languageOf(call))(
    'There is no such case in this company (any more).',
    'In dieser Firma gibt es den Fall nicht (mehr).',
  )
  throw new Refusal(404, { resultCode: 'CaseNotFound', message })
}

export function nameOf({ world }: Pick<Call, 'world'>, userId: string): string {
  const user = world.store.collection<ServerUser>('user').get(userId)
  return user ? `${user.record.firstName} ${user.record.lastName}` : ''
}

/** The parties of a case, with what they are in the user's language. */
export const participantsFor = (call: Pick<Call, 'headers'>, { participants }: CaseRecord): Participant[] =>
  participants.participants.map((party) => ({ ...party, type_label: typeLabel(party.type, languageOf(call)) }))

const contractsIn = ({ calculations }: CaseRecord): unknown[] =>
  calculations.calculations.flatMap(({ zav_contract_number }) => zav_contract_number ?? [])

/** Photos, valuation documents, and offers as they were sent to the markets. */
const filesIn = ({ media, valuation, salvage }: CaseRecord): unknown[] => [
  ...[...media.files, ...((valuation.documents ?? []) as { id: string }[])].map(({ id }) => id),
  ...marketIds.map((id) => salvage[`${shortKeyOf[id]}_protocol_id`]),
]

/** All these are found by their id alone. One that a user has written into the case must not lead to another company's. */
function namesForeign({ world: { store } }: Call, record: CaseRecord, before: CaseRecord | undefined): boolean {
  function added(idsIn: (record: CaseRecord) => unknown[]): unknown[] {
    const known = new Set(before && idsIn(before))
    return idsIn(record).filter((id) => !known.has(id))
  }
  return (
    added(({ office_id }) => [office_id]).some((office) => isForeignOffice(store, record.client_id, office)) ||
    added(contractsIn).some((number) => !contractOfCompany(store, record.client_id, number)) ||
    // The server adds files by itself.
    added(filesIn).some((id) => store.getFile(String(id)))
  )
}

/** Contracts and condition report follow vehicle and claim, whichever request has changed them. What is no case any more is not stored. */
export function storeCase(call: Call, record: CaseRecord): CaseRecord {
  const before = casesOf(call).get(record.id)
  if (!isCaseRecord(record) || namesForeign(call, record, before)) throw unreadable(call)
  const stored = casesOf(call).set(record.id, record)
  // A text in another language is no change.
  if (before) {
    followVehicle(call.world.store, inLanguage(before, languageOf(call)), record)
    followClaim(call.world.store, before, record)
    followTaxation(call.world.store, before, record)
    followRelativeValue(call.world.store, before, record)
  }
  return workOutStored(call.world.store, casesOf(call).get(stored.id)!)
}
