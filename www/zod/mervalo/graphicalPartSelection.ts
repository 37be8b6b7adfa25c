/** The web page of the graphical part selection. */
import { dentValuesWithHours } from '../zaziduvarureriv/page/mixin/dentHelp.ts'
import { GraphicalPartSelectionClass } from '../zaziduvarureriv/page/zidadDialogs.ts'
import { componentBridge } from './graphicalPartSelection/componentBridge.ts'
import { costRateFrame } from './graphicalPartSelection/costRateFrame.ts'
import { dialogs } from './graphicalPartSelection/dialogs.ts'
import { leaving } from './graphicalPartSelection/leaving.ts'
import { rendering } from './graphicalPartSelection/rendering.ts'
import type { PageExtension } from './graphicalPartSelection/types.ts'

/**
 * Spread order matters: where two parts carry the same member name, the later one wins.
 * `satisfies` has the compiler check the merged object against `PageExtension` but keeps its own
 * inferred type, so `extend` below receives the members exactly as they are declared in their
 * parts.
 */
export const graphicalPartSelectionExtend = {
  ...rendering,
  ...leaving,
  ...componentBridge,
  ...dialogs,
  ...dentValuesWithHours,
  ...costRateFrame,
  doNothing() {},
} satisfies PageExtension

export const pageClass = GraphicalPartSelectionClass.extend(graphicalPartSelectionExtend)
