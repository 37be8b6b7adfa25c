/** The catalogue's pictures of a vehicle. It has some of cars and vans. */
import { ok, type Handlers } from '../../handler.ts'
import type { Car } from '../../samples/cars.ts'
import { frontOrRear } from '../../samples/photos/frontOrRear.ts'
import { sideView } from '../../samples/photos/sideView.ts'
import { vehicleIn } from '../../vehicleCatalogue/searchTree.ts'
import { wordingIn, type CatalogueVehicle } from '../../vehicleCatalogue/types.ts'
import { vehicleTypes } from '../../vehicleCatalogue/vehicles.ts'
import { caseOf } from '../cases/access.ts'

/**
 * Vehicles that are neither car nor van give undefined, which the handler answers with an empty
 * list. A car without a body classification falls through to 'hatchback'.
 */
function bodyOf({ vehicle_type: type, classification }: CatalogueVehicle): Car['body'] | undefined {
  if (type !== vehicleTypes.car) return type === vehicleTypes.van ? 'van' : undefined
  // The English name is read whatever the language of the user, because the next line compares it
  // with an English word.
  const name = wordingIn('en', classification.vehicle_body?.[0]?.name ?? '')
  return name.startsWith('Estate') ? 'estate' : 'hatchback'
}

async function draw(vehicle: CatalogueVehicle, body: Car['body']): Promise<{ imageBase64: string }[]> {
  // The image library is loaded only when something has to be drawn, not when the server starts.
  const { default: sharp } = await import('sharp')
  const car = { vehicle, body, plate: '', colour: 'SILVER', mileage: 0 }
  const drawings = [sideView(car, 'left'), frontOrRear(car, 'front'), sideView(car, 'right'), frontOrRear(car, 'rear')]
  const pictures = await Promise.all(drawings.map((svg) => sharp(Buffer.from(svg)).resize(640).png().toBuffer()))
  return pictures.map((picture) => ({ imageBase64: picture.toString('base64') }))
}

/**
 * Holds promises, not finished pictures, so requests that arrive during the drawing wait for the
 * same work. The key is the body alone: a second estate gets the pictures drawn for the first.
 */
const drawn = new Map<Car['body'], ReturnType<typeof draw>>()

export const vehicleImageHandlers: Handlers = {
  zavImages: {
    GET: async (call) => {
      const vehicle = vehicleIn(caseOf(call).vehicle_data)
      const body = vehicle && bodyOf(vehicle)
      if (!body) return ok({ content: [] })
      if (!drawn.has(body)) drawn.set(body, draw(vehicle, body))
      return ok({ content: await drawn.get(body) })
    },
  },
}
