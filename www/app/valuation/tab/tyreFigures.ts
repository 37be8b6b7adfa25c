import type { TiresData } from '../../vehicle/tyres/types.ts'

/** Of an axle; what a valuation reckons with. */
const valued = [
  'tire_id',
  'price',
  'dimension',
  'twins',
  'retread',
  'tread_depth_left_outer',
  'tread_depth_left_inner',
  'tread_depth_right_inner',
  'tread_depth_right_outer',
] as const

/** All that a value follows from, as one text, to tell when it changes. A switch that nobody has touched is off. */
export const tyreFigures = ({ serial = [], mounted = [], unmounted = [] }: TiresData, unit: unknown): string =>
  JSON.stringify([
    unit || 'mm',
    ...[serial, mounted, unmounted].map((axles) =>
      axles.map((axle) => valued.map((name) => (axle[name] === false ? '' : (axle[name] ?? '')))),
    ),
  ])
