import { computed, createApp } from 'vue'
import { sampleCaseId } from '../../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../../server/samples/caseRecord.ts'
import { openOffice } from '../../../testing/office.ts'
import { servicesKey } from '../../../useServices.ts'
import { withVehicle } from '../../services.ts'
import { createVehiclePage } from '../createVehiclePage.ts'
import { loadVehiclePage } from '../loadVehiclePage.ts'

interface Visit {
  /** Number of the sample case. */
  sample?: number
  /** Members that its vehicle has on the server before the page opens. */
  vehicle?: Record<string, unknown>
  /** A colleague holds the case. */
  isHeld?: boolean
}

/** For tests in Node: the state of the vehicle page on a stand-in server, with the lock step done and no start step run. */
export async function openVehiclePage({ sample = 1, vehicle, isHeld }: Visit = {}) {
  const office = await openOffice()
  const caseId = sampleCaseId(sample)
  const cases = office.world.store.collection<CaseRecord>('case')
  const record = cases.get(caseId)!
  Object.assign(record.vehicle_data, vehicle)
  cases.set(caseId, record)
  if (isHeld) await (await office.signIn('ben@example.org')).services.caseService.enterCase(caseId)

  const app = await office.signIn()
  const services = withVehicle(app.services)
  const values = await loadVehiclePage(services, caseId)
  const entered = services.caseService.enterCase(caseId)
  const lock = { caseId, entered, readOnly: computed(() => !services.caseService.getCanIEditTheCase()) }
  const host = createApp({}).provide(servicesKey, services)
  const page = app.run(() => host.runWithContext(() => createVehiclePage(services, values, lock)))
  await entered

  return {
    ...office,
    ...app,
    page,
    /** The vehicle as the server has it now. */
    stored: () => cases.get(caseId)!.vehicle_data,
    lastSent: (operation: string) => office.control.received(operation).at(-1)?.body,
  }
}
