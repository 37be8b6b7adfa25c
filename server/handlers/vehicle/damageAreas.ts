import type { DamageGraphic, OuterArea } from '../../../www/app/vehicle/damageAreas/areas.ts'
import { success, type Handlers } from '../../handler.ts'
import { vehicleTypes } from '../../vehicleCatalogue/vehicles.ts'
import { caseOf } from '../cases/access.ts'

/** Every kind has the same areas, so that another picture keeps what is marked. */
const rows: OuterArea[][] = [
  ['FRONT_LEFT', 'FRONT', 'FRONT_RIGHT'],
  ['SIDE_FRONT_LEFT', 'WINDSCREEN', 'SIDE_FRONT_RIGHT'],
  ['SIDE_REAR_LEFT', 'ROOF', 'SIDE_REAR_RIGHT'],
  ['REAR_LEFT', 'REAR', 'REAR_RIGHT'],
]
const widths = [34, 32, 34]
/** In per cent; they fit the pictures that scripts/damagePictures.mjs draws. */
const rowHeights = {
  car: [27, 22, 28, 23],
  van: [19, 24, 37, 20],
  lorry: [15, 22, 43, 20],
  motorhome: [17, 23, 40, 20],
}

const graphics = Object.entries(rowHeights).map(([kind, heights]): DamageGraphic => ({
  graphic_key: kind,
  vehicle_type_codes: [vehicleTypes[kind as keyof typeof rowHeights].code],
  areas: rows.flatMap((codes, row) =>
    codes.map((code, column) => ({ code, width: widths[column]!, height: heights[row]! })),
  ),
}))

export const damageAreaHandlers: Handlers = {
  damageAreaMetadata: {
    GET: (call) => {
      caseOf(call)
      return success(graphics)
    },
  },
}
