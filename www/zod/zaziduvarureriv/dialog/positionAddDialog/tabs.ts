/*
 * Holds the table that ties each tab id to its icon, tooltip, condition of visibility, needed
 * catalogues and content. The strip takes its order and its visible tabs from here, and loads a
 * tab's requiredData before it calls the content's create and init. The conditions read shared
 * configuration and catalogue data at the time of the call, so their answer may change from one
 * opening of the dialog to the next.
 */
import type { buttonIcons } from '../../../icons/icons.ts'
import { addDialogData, type CatalogueName } from '../../model/addDialogData.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { dvnTab } from './dvnTab.ts'
import { additionalTab } from './itemTabs/additionalTab.ts'
import { iflTab, refurbishTab } from './itemTabs/byPieceTabs.ts'
import { externalTab } from './itemTabs/externalTab.ts'
import { predefinedTab } from './itemTabs/predefinedTab.ts'
import { manualTab } from './manualTab.ts'
import { tiresTab } from './tiresTab.ts'
import type { TabContent, TabId } from './types.ts'

interface Tab {
  icon: keyof typeof buttonIcons
  /** Key of the tooltip; the word below the icon is "zozavarudu.addTab." and the tab's id. */
  title: string
  /**
   * May return a length, an object or undefined; isTabVisible reduces it to a boolean, so an empty
   * list hides the tab just as a missing one does.
   */
  isVisible(): unknown
  /** Loaded before the tab is built. */
  requiredData: CatalogueName[]
  content: TabContent
}

const hasCatalogue = (): boolean => !configurationData.manualMode
/**
 * Stricter than hasCatalogue: mobile mode also rules out the tabs that use this.
 */
const canAskForParts = (): boolean => hasCatalogue() && !browserData.mobileMode

/** In the order of the tab strip. */
export const tabs: Record<TabId, Tab> = {
  man: {
    icon: 'btnZidadManual',
    title: 'zozavarudu.lbl.manualPaint',
    // Must stay true, as the strip falls back on this tab when the selected one is not visible.
    isVisible: () => true,
    requiredData: [],
    content: manualTab,
  },
  manSel: {
    icon: 'btnZidadManualList',
    title: 'vehicleRepair.lbl.positions.predefined',
    isVisible: () => configurationData.manualCategories?.length,
    requiredData: [],
    content: predefinedTab,
  },
  manDvn: {
    icon: 'btnZidadGroup',
    title: 'zozavarudu.lbl.addGraphicRepairProcess',
    isVisible: canAskForParts,
    requiredData: ['additionalRepairProcesses'],
    content: dvnTab,
  },
  add: {
    icon: 'btnZidadAdditional',
    title: 'zozavarudu.lbl.extentOfDamageAdditionalItems',
    isVisible: hasCatalogue,
    requiredData: ['additionalRepairProcesses', 'additionalRepairProcessGroups', 'operatingSupplies'],
    content: additionalTab,
  },
  ifl: {
    icon: 'btnZidadIFL',
    title: 'zozavarudu.lbl.addIFLPositions',
    isVisible: () => configurationData.iflPossible,
    requiredData: ['iflPositions'],
    content: iflTab,
  },
  refurbish: {
    icon: 'btnZidadRefurbish',
    title: 'zozavarudu.lbl.extentOfDamageTreatmentItems',
    isVisible: () => configurationData.refurbishPossible,
    requiredData: ['refurbishPositions'],
    content: refurbishTab,
  },
  ext: {
    icon: 'btnZidadExternal',
    title: 'zozavarudu.lbl.fremdleistung',
    // Depends on a catalogue, not just on the configuration: until externalPositions is loaded the
    // length is undefined and the tab stays away. That is why tabStripData names this catalogue.
    isVisible: () => hasCatalogue() && addDialogData.externalPositions?.length,
    requiredData: ['externalPositions'],
    content: externalTab,
  },
  tires: {
    icon: 'btnTires',
    title: 'vehicleRepair.lbl.tyres',
    // An empty dvnPos object would still count as present. The tyre catalogue itself plays no part
    // here, as it is loaded only when the tab is shown.
    isVisible: () => canAskForParts() && configurationData.showTires && tiresData.dvnPos,
    requiredData: ['tireData'],
    content: tiresTab,
  },
}

/**
 * Object.keys keeps the order in which the entries are written, since no id looks like an integer;
 * moving an entry moves its tab.
 */
export const tabOrder = Object.keys(tabs) as TabId[]

/** What it takes to tell which tabs there are. */
export const tabStripData: CatalogueName[] = ['externalPositions']

export const isTabVisible = (tab: TabId): boolean => Boolean(tabs[tab].isVisible())
