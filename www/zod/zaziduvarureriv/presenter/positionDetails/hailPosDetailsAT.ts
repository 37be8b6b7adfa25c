/*
 * Registers the Austrian hail panel under its module name: callers get a new panel for each
 * getInstance call and the one shared table of methods from getHailMethods.
 */
import { message } from '../../../global/zavInstance.ts'
import type { HailArguments } from './hailPosDetails/panel.ts'
import { HailDetailPanelAT } from './hailPosDetailsAT/panel.ts'
import { austrianMethods } from './hailPosDetailsAT/pressFormula.ts'

const DENTS_METHOD = {
  AUSTRIA_HAIL: {
    key: austrianMethods.press,
    // A getter, so the text is asked for at each read and not fixed when the module loads.
    get label(): string {
      return message('zozavarudu.lbl.hailDamageSoftRepair')
    },
  },
}

/** The hail panel of Austria. */
export const hailPosDetailsAT = {
  getInstance: (...panel: HailArguments): HailDetailPanelAT => new HailDetailPanelAT(...panel),
  getHailMethods: () => DENTS_METHOD,
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.hailPosDetailsAT': typeof hailPosDetailsAT
  }
}
