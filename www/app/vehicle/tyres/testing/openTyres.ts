/*
 * Sets up tyres for tests against the office from the testing folder: it signs in, adds the
 * vehicle services, creates the tyres for a sample case and loads the axles before it returns. The
 * result lets a test compare what the tyres hold with what the service gives and with the patches
 * received.
 */
import { sampleCaseId } from '../../../../../server/sampleCases/buildCase.ts'
import type { AxleKind } from '../../../case/caseService/vehicle.ts'
import { openOffice } from '../../../testing/office.ts'
import { withVehicle } from '../../services.ts'
import { createTyres } from '../tyres.ts'

/** Of the stand-in's catalogue. */
export const winterTyre = { id: '7321', description: 'Fjell 3 205/55 R16 91V' }

/** The loaded tyres of a sample car with two axles. */
export async function openTyres() {
  const office = await openOffice()
  const app = await office.signIn()
  const services = withVehicle(app.services)
  const caseId = sampleCaseId(1)
  // The same object goes into the case and back to the test, so changes on either side are seen on
  // the other.
  const vehicle: Record<string, unknown> = {}
  const tyres = createTyres({
    services,
    case2: { getId: () => caseId, data: { vehicle_data: vehicle } },
    manufacturers: () => [{ code: '1', value: 'Nordgrip' }],
    isShown: () => true,
  })
  // Does not reject when loading fails; hasLoadFailed tells.
  await tyres.getAxles()
  return {
    ...app,
    services,
    control: office.control,
    tyres,
    vehicle,
    axle: (position = 0, kind: AxleKind = 'mounted') => tyres.tiresData[kind]![position]!,
    // Asks the service anew, past the state that the tyres hold.
    stored: async (kind: AxleKind = 'mounted') => (await services.caseService.getAxles(caseId)).content![kind]!,
    patches: () => office.control.received('vehicleAxlesPatch').map(({ body }) => body),
  }
}
