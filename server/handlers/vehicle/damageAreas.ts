/*
 * Answers with one graphic for each of four kinds of vehicle, from a fixed list that is built once
 * when the module loads.
 */
import type { DamageGraphic } from '../../../www/app/vehicle/damageAreas/areas.ts'
import { success, type Handlers } from '../../handler.ts'
import { vehicleTypes } from '../../vehicleCatalogue/vehicles.ts'
import { caseOf } from '../cases/access.ts'

const kinds = ['car', 'van', 'lorry', 'motorhome'] as const

const graphics = kinds.map((kind): DamageGraphic => ({
  graphic_key: kind,
  vehicle_type_codes: [vehicleTypes[kind].code],
}))

export const damageAreaHandlers: Handlers = {
  damageAreaMetadata: {
    GET: (call) => {
      // The result is not used, as the graphics are the same for each case.
      caseOf(call)
      return success(graphics)
    },
  },
}
