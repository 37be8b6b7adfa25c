/** The page mixin of the older page: update and save go to the embedded component. It is laid over the page's own members. */
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestData } from '../../global/requests.ts'
import { withModule } from '../../modules.ts'
import type { GoodwillChoice } from '../controller/guaranteeGoodwillSystemController.ts'
import type { GoodwillOpening } from '../dialog/guaranteeGoodwillSystem.ts'
import { addIFLPosition, component, getZirOvOduv } from './mixin/component.ts'
import { core } from './mixin/core.ts'
import { dentValuesWithHours } from './mixin/dentHelp.ts'
import { withDialog } from './mixin/dialogs.ts'
import { fillQuantityTables } from './mixin/fillQuantityTables.ts'
import { beginFinishing, cancelFinishing, returnToCaller } from './mixin/outsideFlow.ts'
import { PAGE_COMPONENT } from './mixin/requests.ts'
import { selectionPage, type PageVariant, type SelectionPage, type UpdateTarget } from './mixin/types.ts'

const back = 'globalBack'

/** A step on the way back to an outside caller. When it fails, the user can end the flow again. */
function callThen(request: RequestData, goOn: () => void): void {
  // Both handlers belong to one `then`, so `cancelFinishing` hears only of a failed request. What
  // `goOn` throws goes to `reportFailure` and doesn't bring the buttons back.
  zavInstance
    .ajaxCall(request, { type: 'POST', dataType: 'text' })
    .then(() => goOn(), cancelFinishing)
    .catch(reportFailure)
}

const variant: PageVariant = {
  updateVehicle(target, saveVehicle) {
    const embedded = component()
    // Set before the component starts, because `onReadyUpdateVehicle` goes on with this target
    // once the update is done.
    olderPage().targetAfterUpdate = target
    if (!embedded) olderPage().updateVehicleDetails()
    else if (saveVehicle) embedded.updateVehicleWithSave()
    else embedded.updateVehicle()
  },

  // With null as the target, nothing follows the page's own save.
  save: () => olderPage().updateVehicle(null, true),
  reloadVehicle: (doRecalc) => component()?.reloadVehicle?.(doRecalc),

  reloadCalc() {
    const embedded = component()
    // A component that can reload calculates along with it; without that member, or without a
    // component, the page is asked to recalculate.
    if (embedded?.reloadVehicle) embedded.reloadVehicle(true)
    else olderPage().recalculate()
  },

  // Starts a chain: update with save, save of the page, calculation where it is due, return to the
  // caller. `beginFinishing` comes first because it keeps the address that `returnToCaller` reads
  // at the end.
  lastExternalCall(address) {
    beginFinishing(address)
    olderPage().updateVehicle(olderPage().lastExternalCallAfterUpdateVehicle, true)
  },
  lastExternalCallAfterRecalcVehicle: returnToCaller,

  // The import runs at the call, so the dialog's code is loaded only when someone asks for it.
  onFillQuantityInfo: () => withDialog(import('./dialogs/fillQuantities.ts'), (file) => file.showFillQuantityTables()),
  showItaliaInformation: (dvn) =>
    withDialog(import('./dialogs/italianTimes.ts'), (file) =>
      file.showItalianTimes(PAGE_COMPONENT, 'readNotIncludedDetails', dvn),
    ),
}

const ownMembers = {
  ...fillQuantityTables,
  ...dentValuesWithHours,
  hasDentMeasuring: false,
  getZirOvOduv,
  addIFLPosition,
  addManualPosition: (): void => component()?.addManualPosition?.(),

  openOpelDialog: (dvn: number, ...[paintMaterial, selection, layers]: GoodwillOpening): void =>
    withModule('zod.controller.mainEventController', (coordinator) =>
      coordinator.showGoodwillDialog(null, dvn, paintMaterial, selection, layers),
    ),
  // The component takes the choice as JSON text, not as an object.
  updateOpelSelection: (choice: GoodwillChoice): void => component()?.updateOpelSelection?.(JSON.stringify(choice)),

  submit(target: UpdateTarget): void {
    const { menuClick, updateVehicle } = selectionPage()
    // Going back is a menu action and not a page to step to, so it is wrapped in a function that
    // runs after the update. Other targets pass unchanged, and the update saves in either case.
    updateVehicle(target === back ? () => menuClick({ source: 'graphicalPartSelectionPage', target }) : target, true)
  },

  loadFunctions(isScrollable: boolean): void {
    if (isScrollable) selectionPage().setSizeDivScrollContent()
  },

  // The next step is looked up on the page when this one runs, so a member laid over it later
  // takes effect.
  lastExternalCallAfterUpdateVehicle: (): void =>
    callThen({ componentName: PAGE_COMPONENT, action: 'save' }, olderPage().lastExternalCallAfterSaveVehicle),

  lastExternalCallAfterSaveVehicle(): void {
    const { withoutCalculation, data, lastExternalCallAfterRecalcVehicle: finish } = selectionPage()
    // The server would refuse to calculate, and the user could never leave.
    if (withoutCalculation || data?.isReadOnly) finish()
    else
      callThen({ componentName: 'vehicleRepair.calculationResultPage', action: 'checkAndExecuteCalculation' }, finish)
  },
}

/**
 * Later spreads win: a member of `ownMembers` replaces one of the same name in `variant` or
 * `core`.
 */
export const zaziduvarureriv = { ...core, ...variant, ...ownMembers }

/** What the start controller and the Italian edition's editors add. */
interface Additions {
  updateVehicleDetails(): void
  openAdditionalWorktimeEditor(): UpdateTarget
  openRepairBenchEditor(): void
  openWorkLogicEditor(): UpdateTarget
}

/**
 * Looks up the global page at each call. The cast checks nothing at run time, so the mixin must
 * have been laid over the page before its members are used.
 */
export const olderPage = () => zavInstance as SelectionPage & typeof ownMembers & Additions

/**
 * Ties the module's id to its type for the typed lookups; it has no effect at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.page.zaziduvarureriv': typeof zaziduvarureriv
  }
}
