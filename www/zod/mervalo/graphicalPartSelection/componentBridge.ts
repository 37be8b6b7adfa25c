import { withModule } from '../../modules.ts'
import type { EmbeddedComponent } from '../../zaziduvarureriv/page/mixin/types.ts'
import { toExtend as withModules } from '../../zaziduvarureriv/page/zidadDialogs.ts'
import { page, type ComponentBridge } from './types.ts'

const find = (id: string) => document.getElementById(id) as EmbeddedComponent | null
const component = (): EmbeddedComponent | null => page().getZirOvOduv()

/** Milliseconds for which a second click counts as part of the first. */
const doubleClick = 100

export const componentBridge: ComponentBridge = {
  getZirOvOduv() {
    const embedded = find('ZirOvOduvEmbed')
    return (page().divZirOvOduv ??= typeof embedded?.updateVehicle === 'function' ? embedded : find('ZirOvOduv'))
  },

  updateVehicle(target, saveVehicle, trigger) {
    const embedded = component()
    if (!embedded) return withModules.updateVehicle(target, saveVehicle, trigger)
    page().targetAfterUpdate = target
    if (saveVehicle) embedded.updateVehicleWithSave()
    else embedded.updateVehicle()
  },

  reloadVehicle(doRecalc) {
    const embedded = component()
    if (embedded?.reloadVehicle) embedded.reloadVehicle(doRecalc)
    else withModules.reloadVehicle()
  },

  updateEquipment(toAdd, toRemove) {
    const embedded = component()
    if (embedded) embedded.updateEquipment(JSON.stringify({ toAdd, toRemove }))
    else withModule('zod.controller.equipmentController', (equipment) => equipment.updateEquipment(toAdd, toRemove))
  },

  addIFLPosition() {
    const button = document.getElementById('btnIFLShortCut')
    button?.toggleAttribute('disabled', true)
    setTimeout(() => button?.toggleAttribute('disabled', false), doubleClick)
    component()?.addIFLPosition?.()
  },

  openVisualEditor: (dvn) => component()?.openVisualEditor?.(dvn),
}
