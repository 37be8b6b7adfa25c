import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { readyToValue } from '../../../../server/valuation/testing/readyToValue.ts'
import { Case } from '../../entities/case.ts'
import { openOffice } from '../../testing/office.ts'
import { withVehicle } from '../../vehicle/services.ts'
import { CaseValuation } from '../caseValuation.ts'
import { withValuation, type ValuationServices } from '../services.ts'

/** Over a case without its vehicle facade, whose own requests would outlast a test. */
export async function loadValuation(services: ValuationServices, caseId: string): Promise<CaseValuation> {
  const case2 = await new Case({ ...services, createVehicle: () => undefined }, caseId).init()
  return CaseValuation.create(withVehicle(services), case2).init()
}

/** The loaded valuation of a sample case that lacks nothing, after `prepare` has changed the case on the server. */
export async function openValuation(prepare: (record: CaseRecord) => unknown = () => {}, sample = 1) {
  const office = await openOffice()
  const caseId = sampleCaseId(sample)
  const cases = office.world.store.collection<CaseRecord>('case')
  cases.update(caseId, (record) => prepare(readyToValue(record)))
  const app = await office.signIn()
  const services = withValuation(app.services)
  const valuation = await loadValuation(services, caseId)
  return { ...office, ...app, services, caseId, valuation, stored: () => cases.get(caseId)! }
}
