/** Dents in light metal take longer. Whoever enters those of such a part finds the supplement ticked. */
import type { Maybe, RepairPosition, SelectablePart } from '../../../model/records.ts'

/** Light metal and aluminium, as the data of a part name them. */
const materials = ['8006', '8007']

/** Each method has a member of its own for it. */
export const lightMetalSupplement = {
  isAdditionLM: true,
  hasAluminium: 1,
  additionLM: true,
  alloyLM: true,
} satisfies Partial<RepairPosition>

/** What a new repair of the part's dents begins with. */
export const supplementOf = (part: Maybe<SelectablePart>): Partial<RepairPosition> =>
  materials.includes(String(part?.materialAttr)) ? lightMetalSupplement : {}
