import { computed, reactive, ref, watch } from 'vue'
import { identificationPanelOf } from '../identification/panel/identificationPanel.ts'
import { panelState, type VehiclePage } from '../tab/vehiclePage.ts'
import type { ReferenceIdentification } from './referenceIdentification.ts'

type ReferenceKind = 'phantom' | 'uvt'

/** Which kind of reference vehicle the vehicle tab shows, and what can be done with it. */
export const referencePanelOf = panelState((page) => {
  const vehicle = page.case2.getVehicle()
  const { main, phantom, uvt } = vehicle.identification
  const kindOnItsWay = ref<ReferenceKind>()

  const kind = computed((): ReferenceKind | undefined => {
    if (phantom.isLocked()) return 'phantom'
    if (uvt.isLocked()) return 'uvt'
    return kindOnItsWay.value ?? (vehicle.isUVT() ? 'uvt' : vehicle.isPhantom() ? 'phantom' : undefined)
  })
  const identification = computed(() => kind.value && vehicle.identification[kind.value])

  return reactive({
    kind,
    /** A reference vehicle stands in for an identified one of our own catalogue or entry. */
    isOffered: computed(() => (main.isLocked() || vehicle.isReferenceVehicleLocked()) && !page.isZAZVehicleSelected()),
    isOpen: computed(() => kind.value !== undefined || page.referenceVehicleTab.isOn()),
    canLock: computed(() =>
      Boolean(identification.value?.allSearchTreeFieldsSelected() && !identification.value.hasFailedToLoad),
    ),

    async chooseKind(chosen: ReferenceKind): Promise<void> {
      kindOnItsWay.value = chosen
      try {
        await vehicle.storeUVTOverPhantom(chosen === 'uvt')
        vehicle.setUVTOverPhantom(chosen === 'uvt')
      } finally {
        kindOnItsWay.value = undefined
      }
    },

    /** The phantom's story does not begin by itself for a special vehicle, nor again after its dialog was left. */
    lock: (): Promise<unknown> => (kind.value === 'uvt' ? uvt.lock() : phantom.completeSearchTree()),
    unlock: (): Promise<void> => identificationPanelOf(page)[kind.value === 'uvt' ? 'unlockUVT' : 'unlockPhantom'](),

    /** Gives up one that is not locked yet. */
    async discard(): Promise<void> {
      await identification.value?.removeAndRefreshVehicle()
      if (vehicle.isCalculatable()) page.enablePrimaryVehicleTab()
    },

    handleUVTPossibleChanged: (): void => void uvt.populateFields().catch(console.warn),
  })
})

/** A rebuilt tree shows its first choice only. Where the case holds them all, the user must see them to take the vehicle. */
function completeEachTree(identification: ReferenceIdentification): void {
  let completed: unknown
  watch(
    () => !identification.isBusy() && identification.fields,
    (fields) => {
      if (!fields || fields === completed) return
      completed = fields
      identification.showStoredVehicle()
    },
    { immediate: true },
  )
}

/** Start step: keeps the reference vehicles in step with the case's own. */
export function startReferenceVehicle(page: VehiclePage): void {
  const vehicle = page.case2.getVehicle()
  const { main, phantom, uvt } = vehicle.identification
  watch(() => vehicle.isUVTPossible(), referencePanelOf(page).handleUVTPossibleChanged)
  watch(
    () => main.isLocked(),
    (isLocked) => isLocked || page.enablePrimaryVehicleTab(),
  )
  completeEachTree(phantom)
  completeEachTree(uvt)
}
