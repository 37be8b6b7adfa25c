/*
 * Decides which photos a sample case shows for a kind of damage, and in what order. Small
 * factories bind a view and an optional damage to a `Photo`, whose `draw` makes the SVG only when
 * it is given a car. The lists are built once at loading and shared by all callers, so they must
 * not be changed in place.
 */
import type { Car } from './cars.ts'
import { closeUp } from './photos/closeUp.ts'
import { frontOrRear } from './photos/frontOrRear.ts'
import { mileageReading } from './photos/instruments.ts'
import { sideView } from './photos/sideView.ts'

/**
 * A new kind needs an entry in `photos` here and in the details of the close-up, or neither
 * compiles. The side, front and rear views may leave it out and then show an intact car.
 */
export type Damage = 'frontLeft' | 'rear' | 'side' | 'hail' | 'scratch' | 'heavy' | 'none'
export type PhotographedCar = Car & { plate: string; colour: string; mileage: number }

interface Photo {
  name: string
  description: string
  /** Photos of the whole car also go with a salvage offer. */
  shows: 'car' | 'detail'
  /**
   * Takes the car late, so the same photo object serves cars of any body, colour and plate.
   */
  draw(car: PhotographedCar): string
}

const left = (damage?: Damage): Photo => ({
  name: 'left-side',
  description: 'Linke Seite',
  shows: 'car',
  draw: (car) => sideView(car, 'left', damage),
})
const right = (damage?: Damage): Photo => ({
  name: 'right-side',
  description: 'Rechte Seite',
  shows: 'car',
  draw: (car) => sideView(car, 'right', damage),
})
const front = (damage?: Damage): Photo => ({
  name: 'front',
  description: 'Front',
  shows: 'car',
  draw: (car) => frontOrRear(car, 'front', damage),
})
const rear = (damage?: Damage): Photo => ({
  name: 'rear',
  description: 'Heck',
  shows: 'car',
  draw: (car) => frontOrRear(car, 'rear', damage),
})
/**
 * Here the damage is required, unlike in the views of the whole car, which show an intact side
 * without one.
 */
const detail = (damage: Damage): Photo => ({
  name: 'damage-detail',
  description: 'Schaden im Detail',
  shows: 'detail',
  draw: (car) => closeUp(car, damage),
})
const mileage: Photo = {
  name: 'mileage',
  description: 'Laufleistung',
  shows: 'detail',
  draw: (car) => mileageReading(car.mileage),
}

/**
 * A view gets the damage only where it can be seen: for 'rear' these are the rear and the right
 * side, while left and front stay intact. 'hail' and 'scratch' leave out the right side and so
 * have five photos instead of six.
 */
const photos: Record<Damage, Photo[]> = {
  frontLeft: [left('frontLeft'), front('frontLeft'), detail('frontLeft'), right(), rear(), mileage],
  rear: [rear('rear'), right('rear'), detail('rear'), left(), front(), mileage],
  side: [right('side'), detail('side'), left(), front(), rear(), mileage],
  hail: [left('hail'), detail('hail'), front('hail'), rear(), mileage],
  scratch: [left('scratch'), detail('scratch'), front(), rear(), mileage],
  heavy: [front('heavy'), left('heavy'), detail('heavy'), right(), rear(), mileage],
  none: [left(), front(), right(), rear(), mileage],
}

/** What an assessor photographs first: the damaged side, then the detail, then the rest of the car. */
export const photosOf = (damage: Damage): Photo[] => photos[damage]
