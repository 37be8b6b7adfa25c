import '../../css/details.css'
import type { Lookup } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import type { SelectableDetailPanel } from './detailPanel.ts'
import type { HailArguments } from './hailPosDetails/panel.ts'
import { hailPosDetailsAT } from './hailPosDetailsAT.ts'
import { hailPosDetailsCH } from './hailPosDetailsCH.ts'
import { hailPosDetailsDE } from './hailPosDetailsDE.ts'

interface CountryPanel {
  /** Draws the panel into the element at once. */
  getInstance(...panel: HailArguments): SelectableDetailPanel
  /** Null where hail damage is not offered. */
  getHailMethods(): object | null
}

/** By the data country, letter for letter. All others count as Germany does. */
const ownPanels: Lookup<CountryPanel> = { A: hailPosDetailsAT, CH: hailPosDetailsCH }

const panelOfCountry = (): CountryPanel => ownPanels[vehicleDependentData.dataCountry] ?? hailPosDetailsDE

export const hailPosDetails: CountryPanel = {
  getInstance: (...panel) => panelOfCountry().getInstance(...panel),
  getHailMethods: () => panelOfCountry().getHailMethods(),
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.hailPosDetails': CountryPanel
  }
}
