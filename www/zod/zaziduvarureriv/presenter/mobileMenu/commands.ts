/** The lines of the tool menu. */
import type { ModuleId } from '../../../modules.ts'
import { configurationData as configuration } from '../../model/configurationData.ts'
import { hasVinAnswer } from '../../model/menuData/commands.ts'
import { tiresData } from '../../model/tiresData.ts'

/**
 * What a line shows and which method it calls. The method is given by its name and looked up at
 * the time of the click, so the compiler does not notice when it is renamed.
 */
export interface Command {
  id: string
  icon: string
  /** A message key. */
  text: string
  member: string
  /** The event coordinator, unless another is named. */
  module?: ModuleId
}

const line = (id: string, icon: string, text: string, member: string, module?: ModuleId): Command => ({
  id,
  icon,
  text,
  member,
  module,
})

/** Null stands for a separator. */
type Lines = (Command | null)[]

/**
 * Gives the lines for spreading into a list, or nothing. A separator passed along with them
 * disappears together with them. The condition may be any value: a length of 0, null or an empty
 * string leave the lines out. The arguments are built in either case, so they must not depend on
 * the condition.
 */
const when = (condition: unknown, ...lines: Lines): Lines => (condition ? lines : [])

/** All of them need a connection. */
export const appLines = (): Lines => [
  ...when(
    !configuration.readOnly && !configuration.manualMode,
    line('btnMobileSelectRims', 'btnRimGraphics', 'vehicleRepair.lbl.rims.title', 'showRimsDialog'),
    null,
  ),
  line('btnMobileCalculatePreview', 'btnZidadInterimResult', 'vehicleRepair.lbl.mobile.calcPreview', 'showCalcPreview'),
  null,
  line('btnCostRates', 'btnCostRates', 'vehicleRepair.lbl.mobile.costRates', 'showCostRatesDialog'),
]

/**
 * The lines that concern the vehicle itself; the result may be empty. The one for tires does not
 * depend on `isOpen`, so a read-only calculation can still show it.
 */
function vehicleLines(): Lines {
  const isOpen = !configuration.isZelkora() && !configuration.readOnly
  return [
    ...when(
      isOpen && !hasVinAnswer() && configuration.showConstructionTimeButton,
      line(
        'btnChangeCt',
        'btnZidadConstructionTime',
        'vehicleSelection.lbl.changeConstructionTime',
        'openConstructionTimeDialog',
      ),
    ),
    ...when(isOpen, line('btnRim', 'btnRimGraphics', 'vehicleSelection.lbl.selectRim', 'openRimDialog')),
    ...when(
      configuration.showTires && tiresData.dvnPos,
      line('btnTires', 'btnTires', 'vehicleRepair.lbl.tyres', 'showTireSelection'),
    ),
  ]
}

/**
 * Reads the configuration anew at every call, so a menu that is built again follows its changes.
 */
export function webLines(): Lines {
  // Kept in a variable because its length decides about the separator after it. Without any
  // vehicle line the menu would otherwise begin with a separator of this group.
  const vehicle = vehicleLines()
  // Decides about two lines that stand apart, btnZkf and btnVazeZavizi. The second also needs a
  // calculation that can be changed, and brings its own separator.
  const hasRepairInfo = !configuration.isBrisklane() && !configuration.isSolvenra()
  const hasSettings = configuration.isQuintaro() || configuration.isDorventa()
  // The separator before the legend has no condition. With nothing else to show, the list is that
  // separator and the legend.
  return [
    ...when(vehicle.length, ...vehicle, null),
    ...when(
      configuration.showFillingQuantities,
      line('btnFillingQuantities', 'btnZidadOil', 'common.btn.fillingQuantitiesInfo', 'showFillingQuantities'),
    ),
    ...when(
      hasRepairInfo,
      line('btnZkf', 'btnZidadZKF', 'zozavarudu.lbl.zkfTipsTitle', 'showAircTips', 'zod.dialog.aircTipsDialog'),
    ),
    ...when(
      configuration.zavodiDudezUrl,
      line('btnZavodiDudez', 'btnZidadZavodiDudez', 'zozavarudu.lbl.zavodiDudezTitle', 'zavodiDudezLink'),
    ),
    ...when(
      hasRepairInfo && !configuration.readOnly && configuration.vazezaviziActivated,
      null,
      line('btnVazeZavizi', 'btnZidadVazeZavizi', 'zozavarudu.lbl.vazezaviziTitle', 'openFgServices'),
    ),
    null,
    line('btnMaterialLegend', 'btnHelp', 'mervalo.lbl.legendTitle', 'showMaterialLegend'),
    ...when(
      hasSettings && !configuration.isZelkora(),
      line('btnEditPredManPos', 'btnZidadCompanyData', 'vehicleRepair.lbl.masterData', 'showPredifinedManPosDlg'),
    ),
    ...when(hasSettings, line('btnZidAdSettings', 'btnSettings', 'vehicleRepair.lbl.settings', 'showZidAdSettings')),
  ]
}
