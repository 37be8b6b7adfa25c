/*
 * Offers a check list of toolbar buttons and applies the choice. Opening filters `entries` by
 * device and configuration and ticks those whose switch in `layoutData.toolbar` is true; in the
 * app a choice of language may follow. Saving reads `list`, so it needs an opened dialog. It
 * updates `layoutData.toolbar`, refreshes the toolbar and starts storing, on the device or on the
 * server. Nothing waits for that: a failure is reported later, with the new switches already in
 * effect.
 */
import { markup, type Markup } from '../../global/markup.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { use, withModule } from '../../modules.ts'
import { REMOTE_HELPER } from '../controller/calculationController/controller.ts'
import { tableName } from '../controller/mobileController/languageScripts.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData as configuration } from '../model/configurationData.ts'
import { layoutData, type ToolbarSwitch, type ToolbarSwitches } from '../model/layoutData.ts'
import { inputHelper } from '../util/inputHelper.ts'
import { openCheckList, type CheckList } from './checkList.ts'

interface Entry {
  id: ToolbarSwitch
  label: string
  /** On the web alone, unless it says otherwise. */
  place?: 'app' | 'both'
  /**
   * Asked at each opening, so it sees the configuration of that moment. Without it, `place` alone
   * decides.
   */
  isOffered?(): boolean
}

/**
 * All the conditions have to hold; an empty or missing `aircUrl` is enough to drop the entry.
 */
const hasTips = (): boolean =>
  !configuration.manualMode &&
  !configuration.isBrisklane() &&
  !configuration.isSolvenra() &&
  Boolean(configuration.aircUrl)

/**
 * The dialog gets its entries in this order. An `id` is also the key in `layoutData.toolbar` and
 * in what is stored, so it can't be renamed here alone.
 */
const entries: Entry[] = [
  { id: 'maintenance', label: 'vehicleRepair.lbl.maintenance' },
  {
    id: 'repInstr',
    label: 'vehicleRepair.lbl.repairManuals',
    isOffered: () => configuration.useRepairManuals,
  },
  {
    id: 'ard',
    label: 'vehicleRepair.lbl.activityRelatedData',
    place: 'both',
    isOffered: () => configuration.activityRelatedDataBtnActive,
  },
  {
    id: 'constTime',
    label: 'vehicleSelection.lbl.changeConstructionTime',
    isOffered: () => configuration.showConstructionTimeButton,
  },
  {
    id: 'tires',
    label: 'vehicleRepair.lbl.tyres',
    isOffered: () => configuration.showTires,
  },
  { id: 'rims', label: 'vehicleSelection.lbl.selectRim', isOffered: () => !configuration.manualMode },
  { id: 'valuation', label: 'vehicleRepair.tt.eval', isOffered: () => configuration.evaluationAllowed },
  {
    id: 'damageReport',
    label: 'vehicleRepair.lbl.insuranceDamageReport',
    isOffered: () => configuration.showDamageReportSubMenu,
  },
  {
    id: 'decisionWizard',
    label: 'decisionWizard.lbl.decisionWizard',
    isOffered: () => configuration.isDecisionWizardAvailable,
  },
  { id: 'comments', label: 'common.lbl.commentButton' },
  {
    id: 'fillQuantities',
    label: 'common.btn.fillingQuantitiesInfo',
    isOffered: () => configuration.showFillingQuantities,
  },
  { id: 'airc', label: 'zozavarudu.lbl.zkfTipsTitle', isOffered: hasTips },
  {
    id: 'zavodidudez',
    label: 'zozavarudu.lbl.zavodiDudezTitle',
    isOffered: () => configuration.showZavodiDudezDialog && Boolean(configuration.zavodiDudezUrl),
  },
  { id: 'zodSettings', label: 'vehicleRepair.lbl.settings' },
  { id: 'tbSettings', label: 'zozavarudu.lbl.editToolbar' },
  { id: 'print', label: 'common.lbl.printPage', isOffered: () => configuration.showPrint },
  { id: 'calcPreview', label: 'vehicleRepair.lbl.mobile.calcPreview', place: 'app' },
]

/**
 * The middle comparison pairs app entries with the app and the rest with the web. For
 * `calcPreview` it is true === true in the app and true === false on the web; for `rims`, which
 * has no place, it is false === false on the web. `ard` skips it through "both", and then its
 * `isOffered` decides.
 */
const isShown = ({ place, isOffered }: Entry): boolean =>
  (place === 'both' || (place === 'app') === browserData.mobileMode) && (isOffered?.() ?? true)

const phone = () => use('zod.controller.mobileController')

/**
 * Preselects what `tableName` returns, and `storeOnDevice` compares with the same function, so an
 * untouched list changes no language.
 */
function drawLanguages(): Markup {
  const languages = Object.entries(zavInstance.languageMenu ?? {})
  const chosen = tableName()
  return markup`${inputHelper.createDropdownInput('zidAdLanguage', 'common.lbl.language', { entries: languages, value: chosen })}
    <p class="zidAdInputWarning">${message('zidadOffline.lbl.changeLanguage')}</p>`
}

/** The new start reads the file, so it has to be written first. */
async function storeOnDevice(switches: ToolbarSwitches, language: string | undefined): Promise<void> {
  await phone().saveSettings(switches)
  // The list shows "de_DE" also for "de_AT", and that is no wish for a change.
  if (language && language !== tableName()) await phone().changeLanguage(language)
}

let list: CheckList<ToolbarSwitch> | null = null

/** Which buttons the toolbar offers, and in the app the language of the part selection. */
export const editToolbarDialog = {
  showEditToolbarDialog(): void {
    editToolbarDialog.closeDialog()
    list = openCheckList({
      title: 'zozavarudu.lbl.editToolbar',
      height: 500,
      entries: entries
        .filter(isShown)
        .map(({ id, label }) => ({ id, label, isChecked: layoutData.toolbar[id] === true })),
      more: browserData.mobileMode && !layoutData.customForCH && drawLanguages(),
      save: editToolbarDialog.saveChanges,
    })
  },

  saveChanges(): boolean {
    const switches = list!.read()
    // Merges instead of replacing, so a switch that `read` doesn't return keeps its value.
    Object.assign(layoutData.toolbar, switches)
    withModule('zod.presenter.viewToolbar', (toolbar) => {
      toolbar.showButtons()
      toolbar.resize()
    })
    // Where no choice of language was drawn there is no `select`, the value is undefined, and
    // `storeOnDevice` leaves the language alone. Both ways store the switches just read, not the
    // whole of `layoutData.toolbar`.
    const stored = browserData.mobileMode
      ? storeOnDevice(switches, list!.dialog.content.querySelector('select')?.value)
      : postAction({ componentName: REMOTE_HELPER, action: 'saveToolbarSettings', toolbar: JSON.stringify(switches) })
    stored.catch(reportFailure)
    return true
  },

  closeDialog: (): void => list?.dialog.close(),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.editToolbarDialog': typeof editToolbarDialog
  }
}
