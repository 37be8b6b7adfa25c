/*
 * Provides the actions of the vehicle tab for the main, phantom and UVT identifications of a case,
 * and the start step that sets them going. The panel asks the user, changes the case through the
 * page or an identification, and then has the main identification rebuilt from the reloaded
 * record. It also adds checks that run on saving the VIN or plate number and set the notices.
 * `startIdentification` watches the lock and may switch the vehicle to entry by hand.
 */
import { checkmark } from 'ionicons/icons'
import { reactive } from 'vue'
import type { SheetButton } from '../../../components/luvanActionSheet.ts'
import { replaceOperation } from '../../../entities/patchOperations.ts'
import { keptDraft } from '../../../fields/keptDraft.ts'
import { panelState, watchFromStart, type VehiclePage } from '../../tab/vehiclePage.ts'
import type { VehicleIdentification } from '../identification.ts'

/** The operations of the vehicle tab around its three identifications. */
export const identificationPanelOf = panelState((page) => {
  const { case2, caseId, services } = page
  const { messageService, userService, luvanActionSheet, caseCommissionedVehiclesService } = services
  const { translate } = services.i18nService
  const vehicle = case2.getVehicle()
  const { main, phantom, uvt } = vehicle.identification

  const keptTexts = keptDraft<Record<string, string>>(services, 'variantTexts', 'vehicle.identification.editTexts')

  /** Asks first, then removes one vehicle after the other. */
  const unlocking = (notice: string, identifications: VehicleIdentification[], bigger?: true) => async () => {
    const text = `case.manualIdentification.modals.unlockVehicleIdentificationNotice${notice}`
    const answer = await messageService.confirm(translate(`${text}.title`), translate(`${text}.text`), { bigger })
    if (answer !== 'USER_OK') return
    // One at a time, in the given order. A failure ends the loop, so later vehicles stay as they
    // are and the drafted texts are kept.
    for (const identification of identifications) await identification.removeAndRefreshVehicle()
    keptTexts.drop()
  }

  const panel = reactive({
    /** Another case holds the same VIN or plate number. */
    showVinNotification: false,
    showPlateNumberNotification: false,

    unlockMain: unlocking('', [main, phantom], true),
    unlockManual: unlocking('Normal', [main, phantom]),
    unlockPhantom: unlocking('Phantom', [phantom]),
    unlockUVT: unlocking('UVT', [uvt]),

    /** Whether the user may use this method, in lower case, or any at all. */
    identAvailable(method?: string): boolean {
      // With such a selection the answer is no for 'ecode' and for the question whether there is
      // any method; another method, such as 'vin', is still looked up in the user's services.
      if (page.hasNDKfromQapterSelected() && (!method || method === 'ecode')) return false
      const methods = userService.getUserServices().VEHICLE_IDENTIFICATION ?? []
      return method ? methods.includes(method.toUpperCase()) : methods.length > 0
    },

    async setManual(isManual: boolean): Promise<void> {
      // Stored first, because `init` fills the fields anew and has to find the changed property.
      await case2.storeProperty('vehicle_data.vehicle_manual', isManual)
      page.enablePrimaryVehicleTab()
      await main.init(vehicle)
    },

    handleMainIdentificationLockChanged(isLocked: boolean, wasLocked: boolean): void {
      if (isLocked && !vehicle.isCalculatable()) page.enableReferenceVehicleTab()
      // The UVT fields are filled again only on a real change of the main lock. A failure there is
      // logged and does not disturb the main vehicle.
      if (isLocked !== wasLocked) uvt.populateFields().catch(console.warn)
    },

    async setSelectedVehicle(id: string): Promise<void> {
      await page.patch([replaceOperation('vehicles_selected', id)])
      await main.refreshIdentification()
    },

    showVehicleActionSheet(): void {
      // A case without sub-vehicles starts with an empty list, which leaves at most the entry for
      // unlocking.
      const buttons = (case2.hasSubVehicles() ? case2.getSubVehicles() : []).map((entry): SheetButton => ({
        text: page.getVehicleLabel(entry),
        ...(entry.id === case2.data.vehicles_selected && { icon: checkmark }),
        callback: () => main.runDetached(panel.setSelectedVehicle(entry.id)),
      }))
      if (!page.isZAZVehicleSelected()) {
        // The separator goes on the last vehicle, to set it apart from the unlocking entry; with
        // no vehicles there is nothing to separate.
        const last = buttons.at(-1)
        if (last) last.className = 'qv-separator'
        const text = translate('case.vehicle.unlock_vehicle_identification')
        buttons.push({ text, callback: () => main.runDetached(panel.unlockMain()) })
      }
      luvanActionSheet.setup(buttons, translate('common.Cancel'))
    },

    async openEditVehicleIdentificationFieldsModal(): Promise<void> {
      const fields = main.getFieldsCollection().getClassificationGroups()
      // Maps each field's key to the case's default text, so that the dialog has it beside the
      // user's own.
      const defaults = Object.fromEntries(
        fields.map((field) => [field.key, case2.getProperty<string>(field.getDefaultValuePath())]),
      )
      const settings = { defaults, kept: keptTexts }
      const texts = await messageService.openEditVehicleIdentificationFieldsModal(caseId, fields, settings)
      if (texts === 'USER_CANCEL') return
      const operations = Object.entries(texts).map(([name, text]) => replaceOperation(`vehicle_data.${name}`, text))
      await page.patch(operations, { storeZAVFields: false })
      // Reached only when the patch has succeeded; after a failure the typed texts are still there
      // as a draft.
      keptTexts.drop()
      await main.refreshIdentification()
    },
  })

  for (const [field, flag] of [
    ['vin', 'showVinNotification'],
    ['plate_number', 'showPlateNumberNotification'],
  ] as const) {
    // Registered under the member's name, so saving `vehicle_vin` asks about 'vin' and sets
    // `showVinNotification`.
    page.complimentaryOnSaveChecks[`vehicle_${field}`] = async () => {
      const value = page.vehicleData[`vehicle_${field}`]
      if (!value) return
      const { data } = await caseCommissionedVehiclesService.checkVehicleCommissioned(caseId, field, value)
      // No rows, or an answer without data, takes the notice back.
      panel[flag] = Boolean(data?.row_count)
    }
  }
  return panel
})

/** Start step: follows the lock of the vehicle, and leaves a user without identification services the entry by hand. */
export async function startIdentification(page: VehiclePage): Promise<void> {
  const panel = identificationPanelOf(page)
  const vehicle = page.case2.getVehicle()
  const main = vehicle.getMainIdentification()
  // Set up before the early returns below, so the lock is followed for users with identification
  // services, too.
  watchFromStart(() => main.isLocked(), panel.handleMainIdentificationLockChanged)

  if (page.hasNDKfromQapterSelected() || panel.identAvailable()) return
  if (page.services.caseAnywhere.toOffline(page.caseId)) return
  // `readOnly` and the lock are read only after the page has been entered, as they decide whether
  // the vehicle may be switched.
  await page.entered
  // A vehicle that a colleague has identified would lose its drawings as a typed one.
  if (!page.readOnly && !vehicle.isManual() && !main.isLocked()) await panel.setManual(true)
}
