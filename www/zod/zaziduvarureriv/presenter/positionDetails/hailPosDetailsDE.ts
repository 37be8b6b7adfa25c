import type { HailArguments } from './hailPosDetails/panel.ts'
import { DENTS_METHOD } from './hailPosDetailsDE/methods.ts'
import { HailDetailPanelDE } from './hailPosDetailsDE/panel.ts'

/** The hail panel of Germany, and of all countries without one of their own. */
export const hailPosDetailsDE = {
  getInstance: (...panel: HailArguments): HailDetailPanelDE => new HailDetailPanelDE(...panel),
  getHailMethods: () => DENTS_METHOD,
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.hailPosDetailsDE': typeof hailPosDetailsDE
  }
}
