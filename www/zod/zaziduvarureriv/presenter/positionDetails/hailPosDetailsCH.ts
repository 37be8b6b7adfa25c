/*
 * Registers the Swiss hail panel under its module name, with a new panel for each getInstance call
 * and one shared list of methods.
 */
import type { HailArguments } from './hailPosDetails/panel.ts'
import { SWISS_METHODS } from './hailPosDetailsCH/methods.ts'
import { HailDetailPanelCH } from './hailPosDetailsCH/panel.ts'

/** The hail panel of Switzerland. */
export const hailPosDetailsCH = {
  getInstance: (...panel: HailArguments): HailDetailPanelCH => new HailDetailPanelCH(...panel),
  getHailMethods: () => SWISS_METHODS,
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.hailPosDetailsCH': typeof hailPosDetailsCH
  }
}
