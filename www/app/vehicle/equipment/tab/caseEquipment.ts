/*
 * Holds the equipment of one vehicle page as reactive state and decides what is shown, counted and
 * open to typed entries. startEquipment opens the first group, sets the watchers and does the
 * first read; getCaseEquipment rebuilds the collection from the server's answers, and runs again
 * after a new identification or a saved manual list. Lists and counters can share filterEquipment,
 * so that they agree about the search and hidden items.
 */
import { markRaw, reactive, shallowReactive, watch } from 'vue'
import { LuvanAccordion } from '../../../components/luvanAccordion.ts'
import type { DialogOptions } from '../../../shell/dialogKit.ts'
import { refusalIn } from '../../../shell/serverRequests.ts'
import { isOk } from '../../../shell/types.ts'
import type { EquipmentByKind } from '../../caseEditService.ts'
import { keptDraft } from '../../../fields/keptDraft.ts'
import { panelState, type VehiclePage } from '../../tab/vehiclePage.ts'
import type { Equipment } from '../equipment.ts'
import { EquipmentCollection, optionalKinds, serialKinds, type Kinds } from '../equipmentCollection.ts'
import type { ManualChanges, ManualEquipmentData, ManualLists } from '../manual/addManualEquipmentModalController.ts'
import { confirmed, equipmentRequests } from './requests.ts'

export const equipmentGroups = [
  { id: 'optional-equipment-group', kind: 'optional', kinds: optionalKinds },
  { id: 'serial-equipment-group', kind: 'serial', kinds: serialKinds },
  { id: 'additional-equipment-group', kind: 'additional', kinds: ['additional'] },
] as const

/** The equipment of the case's vehicle during one visit to the vehicle tab. */
export const caseEquipmentOf = panelState((page) => {
  const { caseEditService, caseAnywhere, messageService } = page.services
  const requests = equipmentRequests(caseEditService, page.caseId)
  const kept = keptDraft<ManualChanges>(page.services, 'manualEquipment', 'equipment.manual.title')
  const isLocked = (): boolean => page.case2.getVehicle()?.identification.main.isLocked() === true
  const showsAll = (): boolean =>
    Boolean(page.vehicleData.vehicle_print_all_equipment) || page.hasNDKfromQapterSelected()

  // Shallow, so only replaced fields are noticed. The search text is therefore reactive itself, or
  // typing into `$` would not reach the watcher. The methods use `equipment` and not `this`, which
  // lets them be passed on unbound.
  const equipment = shallowReactive({
    caseEquipment: undefined as EquipmentByKind | undefined,
    equipmentCollection: undefined as EquipmentCollection | undefined,
    allowedManualEquipmentKinds: [] as string[],
    hasLoadFailed: false,
    searchText: reactive({ $: '' }),
    accordion: new LuvanAccordion(),
    isLocked,

    /** A failure shows on the slide, with another try. */
    async getCaseEquipment(): Promise<void> {
      // Emptied before the read, so canCreateEquipment says no while it runs and after it fails.
      // The old collection stays until both answers are accepted.
      equipment.allowedManualEquipmentKinds = []
      equipment.hasLoadFailed = false
      try {
        const [answer, manual] = await requests.readAll(caseAnywhere.toOffline(page.caseId))
        // The copy on the device answers without a code.
        if (answer.resultCode && !isOk(answer)) throw refusalIn(answer)
        equipment.caseEquipment = answer.content
        // Offline `manual` is undefined and leaves an empty list; a refused answer throws here,
        // before the collection is replaced.
        const kinds = (manual && confirmed(manual).data?.allowedManualEquipmentKinds) ?? []
        equipment.allowedManualEquipmentKinds = kinds
        equipment.equipmentCollection = equipment.initCaseEquipmentCollection(answer.content, kinds)
        // Another read may have failed and set this while the present one was waiting.
        equipment.hasLoadFailed = false
      } catch (failure) {
        console.warn('The equipment was not loaded', failure)
        equipment.hasLoadFailed = true
      }
    },

    initCaseEquipmentCollection: (records: EquipmentByKind | undefined, userInputKinds: string[]) =>
      markRaw(new EquipmentCollection(records, { ...requests.ofItems, userInputKinds })),

    /** Whether the item is left out whatever is searched for. */
    isHidden: (item: Equipment): boolean => item.isPersisted() && !showsAll() && !item.isValuationEquipment(),

    // A package also matches through its contents: 'HEATED' becomes 'heated' and finds 'Winter
    // package'. An empty search is part of any string and excludes nothing, while a hidden item
    // stays hidden even when it matches.
    filterEquipment(item: Equipment): boolean {
      if (!item.isPersisted()) return true
      const search = equipment.searchText.$.trim().toLowerCase()
      const entries = [item.getData(), ...item.getIncludedEquipments()]
      return (
        !equipment.isHidden(item) &&
        entries.some(({ description }) => (description ?? '').toLowerCase().includes(search))
      )
    },

    getFilteredEquipmentCount: (kinds: Kinds): number | undefined =>
      equipment.equipmentCollection?.getEquipmentCount(
        kinds,
        (item) => item.isSelected() && equipment.filterEquipment(item),
      ),

    // Without a collection the count is undefined. The label is then '0' if all equipment is shown
    // and nothing is searched for, otherwise empty, so the tab reads '(0)' or '()'. A real count
    // of 0 stays '0'.
    getFilteredEquipmentCountLabel(kinds: Kinds): string {
      const withoutCollection = showsAll() && !equipment.searchText.$ ? '0' : ''
      return String(equipment.getFilteredEquipmentCount(kinds) ?? withoutCollection)
    },

    getEquipmentTabCounters: (kinds: Kinds): string => `(${equipment.getFilteredEquipmentCountLabel(kinds)})`,

    expandEquipment(): void {
      const { accordion, searchText } = equipment
      if (!searchText.$) return
      for (const { id } of equipmentGroups) if (!accordion.isGroupShown(id)) accordion.openGroup(id, false)
    },

    canCreateEquipment: (kind: string): boolean => isLocked() && equipment.allowedManualEquipmentKinds.includes(kind),

    /** The device keeps single typed items too, though it lacks the lists for the dialog. */
    canTypeAdditional: (): boolean =>
      equipment.canCreateEquipment('additional') || (isLocked() && caseAnywhere.toOffline(page.caseId)),

    getCaseManualEquipment: requests.readManual,

    keptManualChanges: kept.read,

    /** Lists that the server does not take come back into the dialog, so that nothing has to be typed again. */
    async openAddManualEquipmentModal(kind?: string, options?: DialogOptions): Promise<void> {
      const { data: manualEquipment = {} } = confirmed(await equipment.getCaseManualEquipment())
      let modalData: ManualEquipmentData = { kind, manualEquipment, kept }
      for (;;) {
        const result = await messageService.addManualEquipment(modalData, options)
        // A save without an answer may have arrived all the same.
        if (!result) return modalData.failure ? equipment.getCaseEquipment() : undefined
        try {
          // The `await` matters: returning the bare promise would let a refused save slip past the
          // catch.
          return await equipment.saveCaseManualEquipment(result.manualEquipment)
        } catch (failure) {
          // Kinds that the dialog returned replace those read at first; a kind it left out keeps
          // its first list.
          modalData = { kind, manualEquipment: { ...manualEquipment, ...result.manualEquipment }, failure, kept }
        }
      }
    },

    async saveCaseManualEquipment(lists: ManualLists): Promise<void> {
      // A refusal throws before the draft is dropped, so the draft survives a failed save. The
      // read that follows catches its own failure and can't make a finished save reopen the
      // dialog.
      confirmed(await requests.saveManual(lists))
      kept.drop()
      await equipment.getCaseEquipment()
    },
  })
  return equipment
})

/** Start step. Identifying a vehicle gives the case its equipment, and removing the vehicle takes it back. */
export function startEquipment(page: VehiclePage): Promise<void> {
  const equipment = caseEquipmentOf(page)
  equipment.accordion.openGroup(equipmentGroups[0].id)
  watch(() => equipment.searchText.$, equipment.expandEquipment)
  // Unlocked gives `false` whatever the code is, so only locking, unlocking or a new code while
  // locked starts a read. Going from `false` to '' and then to a code means two reads.
  watch(() => equipment.isLocked() && (page.vehicleData.vehicle_zav_e_code ?? ''), equipment.getCaseEquipment)
  // The watchers do not fire for the first value, so the first read is started by hand.
  return equipment.getCaseEquipment()
}
