/** What edits and copies make of an axle's tyres: the same at the server as on a device without connection. */
interface Edit {
  op: string
  path?: string
}

interface Axle {
  dimension?: string | null
  tire_id?: unknown
  price_calculated?: unknown
  twins?: unknown
  comment?: unknown
  /** They came with the tyres of another axle, and nobody has measured them here since. */
  depths_copied?: unknown
}

const depths = ['left_outer', 'left_inner', 'right_inner', 'right_outer'].map((wheel) => `tread_depth_${wheel}`)

/** With a tyre of the catalogue goes the price that it has there, but not one that was typed. */
const priceGone = ({ price_calculated }: Axle) => price_calculated === true && { price: null, price_calculated: false }

/** What else changes with an edit that the axle already has. Only the server knows what a tyre of the catalogue brings along. */
export function followersOf({ op, path }: Edit, axle: Axle): Record<string, unknown> {
  const isRemoved = op === 'remove'
  if (path === 'tire_title') return { tire_id: null, ...priceGone(axle) }
  if (path === 'tire_id' && isRemoved) return { ...priceGone(axle) }
  if (depths.includes(path ?? '')) return { ...(axle.depths_copied === true && { depths_copied: false }) }
  return path === 'price' && isRemoved ? { price_calculated: false } : {}
}

/** Gives an axle the size of another. A tyre of the catalogue has one size, so it stays only where that is the same. */
export function takeSize(axle: Axle, dimension: string | null | undefined): void {
  if (!dimension) return
  if (!axle.dimension || !dimension.startsWith(axle.dimension)) Object.assign(axle, { tire_id: null }, priceGone(axle))
  axle.dimension = dimension
}

const depthsOf = (axle: Axle) => depths.map((name) => [name, Reflect.get(axle, name) as unknown] as const)
export const hasDepths = (axle: Axle): boolean => depthsOf(axle).some(([, depth]) => (depth ?? '') !== '')

/** What stays with an axle when it gets the tyres of another: all that somebody has found on it itself. */
export function findingsOf(axle: Axle, source: Axle): Record<string, unknown> {
  const isMeasured = axle.depths_copied !== true && hasDepths(axle)
  return {
    ...(isMeasured && Object.fromEntries(depthsOf(axle))),
    depths_copied: (!isMeasured && hasDepths(source)) || undefined,
    ...(typeof axle.twins === 'boolean' && { twins: axle.twins }),
    ...(Boolean(axle.comment) && { comment: axle.comment }),
  }
}
