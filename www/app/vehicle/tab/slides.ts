import type { Component } from 'vue'
import { isBodyPossible } from '../bodies/panel/bodiesPanel.ts'
import BodiesPanel from '../bodies/panel/BodiesPanel.vue'
import DamageAreasPanel from '../damageAreas/DamageAreasPanel.vue'
import DamageDescriptionsPanel from '../damageAreas/DamageDescriptionsPanel.vue'
import EquipmentPanel from '../equipment/tab/EquipmentPanel.vue'
import VehicleImagesPanel from '../equipment/tab/VehicleImagesPanel.vue'
import IdentificationPanel from '../identification/panel/IdentificationPanel.vue'
import VehicleCodes from '../identification/panel/VehicleCodes.vue'
import TyresPanel from '../tyres/TyresPanel.vue'
import LastRegistrationPanel from '../mileage/tab/LastRegistrationPanel.vue'
import MileagePanel from '../mileage/tab/MileagePanel.vue'
import ReferencePanel from '../reference/ReferencePanel.vue'
import ConditionPanel from './inspections/ConditionPanel.vue'
import InspectionsPanel from './inspections/InspectionsPanel.vue'
import TechnicalDataPanel from './technical/TechnicalDataPanel.vue'
import type { VehiclePage } from './vehiclePage.ts'

export interface VehicleSlide {
  name: 'identification' | 'inspections' | 'mileage' | 'equipment' | 'damageAreas' | 'bodies' | 'tyres'
  /** Message key. */
  title: string
  /** Shown one below the other. They take no props, and stay mounted while other slides are shown. */
  panels: Component[]
  /** For a slide that not every vehicle has. */
  isPossible?: (page: VehiclePage) => boolean
}

/**
 * The slides of the vehicle tab, in their order. A panel joins by being named in the `panels` of its slide; a slide without any is not
 * shown. Panels reach the page with `useVehiclePage()`; what they must start with the page stands in "startSteps.ts".
 */
export const slides: VehicleSlide[] = [
  {
    name: 'identification',
    title: 'vehicle.slide.identification',
    panels: [VehicleCodes, IdentificationPanel, ReferencePanel, TechnicalDataPanel, VehicleImagesPanel],
  },
  { name: 'inspections', title: 'vehicle.slide.inspections', panels: [InspectionsPanel, ConditionPanel] },
  { name: 'mileage', title: 'vehicle.slide.mileage', panels: [MileagePanel, LastRegistrationPanel] },
  { name: 'equipment', title: 'vehicle.slide.equipment', panels: [EquipmentPanel] },
  { name: 'damageAreas', title: 'vehicle.slide.damageAreas', panels: [DamageAreasPanel, DamageDescriptionsPanel] },
  { name: 'bodies', title: 'vehicle.slide.bodies', panels: [BodiesPanel], isPossible: isBodyPossible },
  { name: 'tyres', title: 'vehicle.slide.tyres', panels: [TyresPanel] },
]
