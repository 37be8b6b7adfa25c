import type { ModuleId, Modules } from '../../../modules.ts'
import type { CalculationController } from '../../controller/calculationController/types.ts'
import type { MenuHelper } from '../../util/menuHelper/types.ts'
import type { activityRelatedData } from '../activityRelatedData.ts'
import type { BrowserData } from '../browserData.ts'
import type { calculationResultData } from '../calculationResultData.ts'
import type { configurationData } from '../configurationData.ts'
import type { graphicsData } from '../graphicsData.ts'
import type { LayoutData } from '../layoutData.ts'
import type { PositionsData } from '../positionsData.ts'
import type { tiresData } from '../tiresData.ts'
import type { vehicleDependentData } from '../vehicleDependentData.ts'

/** What the tests of an entry may ask. */
export interface MenuContext {
  browserData: BrowserData
  configurationData: typeof configurationData
  layoutData: LayoutData
  graphicsData: typeof graphicsData
  vehicleDependentData: typeof vehicleDependentData
  activityRelatedData: typeof activityRelatedData
  calculationResultData: typeof calculationResultData
  positionsData: PositionsData
  tiresData: typeof tiresData
  aircTipsDialog: Pick<Modules['zod.dialog.aircTipsDialog'], 'areTipsAvailable'>
  calculationController: CalculationController
  menuHelper: MenuHelper
}

export type MenuId =
  | 'mainMenu'
  | 'vehicleData'
  | 'additionalDetails'
  | 'repairInfo'
  | 'settings'
  | 'sideBySideLeft'
  | 'multiSelect'
  | 'zoom'

/** One line of a menu. Every text is a message key. */
export interface MenuEntry {
  id?: string
  /** Name of the entry within its menu, by which toolbars find it and dropdowns remember it. */
  option?: string
  /** Name of a button icon. */
  image?: string
  label?: string
  /** Text of an entry that opens a sub menu. */
  menuLabel?: string
  /** The sub menu that the entry opens. */
  entries?: MenuId
  /** A line between entries; it needs nothing else. */
  separator?: true
  /** Always visible without it. */
  display?(context: MenuContext): boolean
  /** Always enabled without it. */
  enabled?(context: MenuContext): boolean
  /** Module and its operation without arguments; they go before `action`. */
  component?: ModuleId
  method?: string
  action?(event?: Event): void
}
