/*
 * Passes vehicle and equipment changes to the embedded component when `component()` finds one, and
 * otherwise to `withModules` or the equipment controller. The component is looked up anew on each
 * call, so no reference to it is kept between calls.
 */
import { withModule } from '../../modules.ts'
import { addIFLPosition, component, getZirOvOduv } from '../../zaziduvarureriv/page/mixin/component.ts'
import { toExtend as withModules } from '../../zaziduvarureriv/page/zidadDialogs.ts'
import { page, type ComponentBridge } from './types.ts'

export const componentBridge: ComponentBridge = {
  getZirOvOduv,
  addIFLPosition,

  updateVehicle(target, saveVehicle, trigger) {
    const embedded = component()
    if (!embedded) return withModules.updateVehicle(target, saveVehicle, trigger)
    // Set before the update starts, since neither embedded method is handed the target.
    page().targetAfterUpdate = target
    if (saveVehicle) embedded.updateVehicleWithSave()
    else embedded.updateVehicle()
  },

  reloadVehicle(doRecalc) {
    const embedded = component()
    // A component without `reloadVehicle` also takes the second path, where `doRecalc` is not
    // passed on.
    if (embedded?.reloadVehicle) embedded.reloadVehicle(doRecalc)
    else withModules.reloadVehicle()
  },

  updateEquipment(toAdd, toRemove) {
    const embedded = component()
    // The component takes one JSON text, the controller two lists: adding 3 and removing nothing
    // becomes `{"toAdd":[3],"toRemove":[]}`.
    if (embedded) embedded.updateEquipment(JSON.stringify({ toAdd, toRemove }))
    else withModule('zod.controller.equipmentController', (equipment) => equipment.updateEquipment(toAdd, toRemove))
  },
}
