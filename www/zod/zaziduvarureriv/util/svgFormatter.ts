import { animation } from './svgFormatter/animation.ts'
import { attributes } from './svgFormatter/attributes.ts'
import { materials } from './svgFormatter/materials.ts'

/** The looks of elements in a vehicle drawing: material colours, outlines and the blinking highlight. */
export const svgFormatter = Object.assign(animation, materials, attributes)

export type { ElementSet } from './svgFormatter/attributes.ts'

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.svgFormatter': typeof svgFormatter
  }
}
