import { startBodies } from '../bodies/panel/bodiesPanel.ts'
import { loadDamageArea } from '../damageAreas/damageAreas.ts'
import { startEquipment } from '../equipment/tab/caseEquipment.ts'
import { startZavImages } from '../equipment/tab/zavImages.ts'
import { startIdentification } from '../identification/panel/identificationPanel.ts'
import { setMileage } from '../mileage/tab/oneReading.ts'
import { startReferenceVehicle } from '../reference/referencePanel.ts'
import { createFirstInspection } from './inspections/inspections.ts'
import type { VehiclePage } from './vehiclePage.ts'

/**
 * Runs while the page is set up, before its panels are; watchers that it registers at once end with the page. Nobody waits for a step,
 * and the user is told of one that fails. A step that changes the case awaits `page.entered` and then looks at `page.readOnly`.
 */
export type StartStep = (page: VehiclePage) => unknown

/**
 * What each visit starts with. A panel joins with one line, for a function that its own folder exports; what concerns nobody but the
 * panel may as well start in its component.
 */
export const startSteps: StartStep[] = [
  startIdentification,
  startReferenceVehicle,
  createFirstInspection,
  setMileage,
  startZavImages,
  startEquipment,
  loadDamageArea,
  startBodies,
]
