/** A sample case with its condition report and selected calculation, which a test changes by the requests of the app, and brings back. */
import { reportsIn, type Report } from '../conditionReport/report.ts'
import { afterAll, beforeAll, beforeEach } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import type { Call, Method, Operation } from '../handler.ts'
import { handlers } from '../handlers.ts'
import type { Contract } from '../contracts/contract.ts'
import { selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'

export const edits = (members: object) =>
  Object.entries(members).map(([path, value]) => ({ op: 'replace', path, value: value as unknown }))

/** `server`: the one that runs by the time of each call. */
export function sampleCase(server: () => RunningServer) {
  const id = sampleCaseId(1)
  const store = () => server().world.store
  const cases = () => store().collection<CaseRecord>('case')
  const stored = (): CaseRecord => cases().get(id)!
  const report = (): Report => reportsIn(store()).get(id)!
  const contract = (): Contract => selectedContract(store(), stored())!
  function request<Answer>(operation: Operation, method: Method, more: Partial<Call> = {}): Answer {
    const parameters = { id, caseId: id, vehicleId: id, ...more.parameters }
    const session = { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' }
    const call: Call = { world: server().world, query: {}, body: undefined, headers: {}, session, ...more, parameters }
    return handlers[operation]![method]!(call) as Answer
  }
  const keep = () => structuredClone({ record: stored(), report: reportsIn(store()).get(id), contract: contract() })
  return {
    id,
    store,
    cases,
    stored,
    report,
    contract,
    request,
    edit: (members: object): unknown => request('case', 'PATCH', { body: edits(members) }),
    keep,
    bringBack(kept: ReturnType<typeof keep>): void {
      cases().set(id, kept.record)
      if (kept.report) reportsIn(store()).set(id, kept.report)
      else reportsIn(store()).delete(id)
      store().collection<Contract>('contract').set(kept.contract.id, kept.contract)
    },
  }
}

type SampleCase = ReturnType<typeof sampleCase>

/** The same, with a server for the tests of one file. Each of them begins with the case as `prepare` leaves it. */
export function freshSampleCase(prepare: (sample: SampleCase) => unknown = () => {}): SampleCase {
  let server: RunningServer
  const sample = sampleCase(() => server)
  let prepared: ReturnType<SampleCase['keep']>
  beforeAll(async () => {
    server = await startServer()
    prepare(sample)
    prepared = sample.keep()
  })
  beforeEach(() => sample.bringBack(prepared))
  afterAll(() => server.close())
  return sample
}
