/** The older result page: one calculation, chapter by chapter. */
import { ZavClass } from '../../../global/zavClass.ts'
import { calculationTypes } from './calculationTypes.ts'
import { blanket } from './chapters/blanket.ts'
import './chapters/chapters.css'
import { doubleRequest } from './chapters/doubleRequest.ts'
import { dialogs } from './dialogs.ts'
import { formatters } from './formatters.ts'
import { grids } from './grids.ts'
import './page.css'
import type { ResultPageMembers } from './page.ts'
import { pageLife } from './pageLife.ts'
import { partners } from './partners.ts'
import { printing } from './printing.ts'
import { recalculation } from './recalculation.ts'
import { reloading } from './reloading.ts'
import { render } from './render.ts'
import './runCommand.ts'

/**
 * The parts are spread in this order, so where two of them share a name the later one wins, and a
 * new part must not reuse a name by accident. `satisfies` checks the merged object against
 * `ResultPageMembers`, while `extend` still receives the exact inferred type.
 */
export const CalculationResultPageClass = ZavClass.extend({
  render,
  ...formatters,
  ...grids,
  ...doubleRequest,
  ...pageLife,
  ...recalculation,
  ...calculationTypes,
  ...reloading,
  ...printing,
  ...blanket,
  ...dialogs,
  ...partners,
} satisfies ResultPageMembers)

/**
 * A second name for the same class, not a subclass.
 */
export const pageClass = CalculationResultPageClass
