import { randomUUID } from 'node:crypto'
import { vatOf } from '../costRates/rates.ts'
import { isForeignOffice } from '../company.ts'
import { unreadable, type Call } from '../handler.ts'
import { startOfContract } from '../contracts/startOfContract.ts'
import { isCaseRecord, newCaseRecord, type CaseRecord } from '../samples/caseRecord.ts'
import type { ServerClient } from '../samples/users.ts'
import type { Store } from '../store.ts'

/** What the app sends for a new case: members of the record, some of them only in part. */
export type NewCaseData = { [Section in keyof CaseRecord]?: Partial<CaseRecord[Section]> | string } & {
  workflow?: { id?: string }
}

/** Stores a case of the user's company with the next number. */
export function createCase(call: Pick<Call, 'world' | 'session' | 'headers'>, data: NewCaseData = {}): CaseRecord {
  const { world, session } = call
  const cases = world.store.collection<CaseRecord>('case')
  const client = world.store.collection<ServerClient>('client').get(session.clientId ?? '')
  const record = newCaseRecord(randomUUID(), client ?? { id: '' })
  // Its calculations begin with the company's own rate, too.
  if (client) record.result.vehicle.tax_percentage = vatOf(startOfContract(world.store, { clientId: client.id }))
  const ofCompany = cases.all().filter(({ client_id }) => client_id === client?.id)
  record.admin_data.case_no = nextNumberOf(world.store, data.office_id, ofCompany)
  for (const section of ['admin_data', 'vehicle_data', 'dorozodu', 'inbox'] as const)
    Object.assign(record[section], data[section])
  if (typeof data.office_id === 'string') record.office_id = data.office_id
  if (data.workflow?.id) record.workflow_id = data.workflow.id
  if (!isCaseRecord(record) || isForeignOffice(world.store, record.client_id, record.office_id)) throw unreadable(call)
  return cases.set(record.id, record)
}

/**
 * Each office counts on by itself, behind its sign: "HB-2087" is followed by "HB-2088", whatever Hamburg has. Who numbers his cases in a way of
 * his own goes on with that.
 */
export function nextNumberOf(store: Store, officeId: unknown, ofCompany: CaseRecord[]): string {
  const offices = store.collection<{ officeCode?: string }>('office')
  const sign = offices.get(String(officeId))?.officeCode
  if (!sign) return nextNumber(ofCompany) ?? '1'
  const signs = offices.all().flatMap(({ officeCode }) => officeCode || [])
  const bySign = Map.groupBy(ofCompany, ({ admin_data }) =>
    signs.find((own) => admin_data.case_no.startsWith(`${own}-`)),
  )
  const withoutSign = (bySign.get(undefined) ?? []).filter(({ office_id }) => office_id === officeId)
  return nextNumber(bySign.get(sign) ?? []) ?? nextNumber(withoutSign) ?? `${sign}-1`
}

/** One above the highest number in use, whatever stands before it; nothing before the first. */
function nextNumber(records: CaseRecord[]): string | undefined {
  const used = records.map(({ admin_data }) => /^(.*?)(\d+)$/.exec(admin_data.case_no))
  // Somebody may have typed an insurer's long number, which a plain number would round.
  const valueOf = (match: RegExpExecArray | null): bigint => BigInt(match?.[2] ?? 0)
  const highest = used.reduce((best, match) => (valueOf(match) > valueOf(best) ? match : best), null)
  // "BZ-0518" is followed by "BZ-0519".
  return highest ? `${highest[1]}${String(valueOf(highest) + 1n).padStart(highest[2]!.length, '0')}` : undefined
}
