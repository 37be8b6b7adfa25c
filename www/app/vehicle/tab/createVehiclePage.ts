/*
 * Assembles the reactive state of the vehicle tab from the saving functions, the case, the option
 * lists and the slides. Getters read the case and the lock anew on each access, so the page
 * follows them without copies. The methods change state through the reactive `page`, not the raw
 * `state`, because only changes made there are tracked. An effect refills the dropdowns whenever
 * something they read changes.
 */
import { computed, markRaw, reactive, watchEffect } from 'vue'
import type { PageLock } from '../../case/useCaseLock.ts'
import { Toggle } from '../../entities/panel.ts'
import type { VehicleServices } from '../services.ts'
import { initDropdown } from './choices.ts'
import { useVehicleSaving } from './saving.ts'
import type { VehicleSlide } from './slides.ts'
import type { VehiclePage, VehiclePageValues } from './vehiclePage.ts'

/** The state of one visit to the vehicle tab. To be called while the page is set up. */
export function createVehiclePage(
  services: VehicleServices,
  { case2, comboBoxes, paintMethods }: VehiclePageValues,
  { caseId, readOnly, entered }: PageLock,
  slides: Pick<VehicleSlide, 'name' | 'isPossible'>[] = [],
): VehiclePage {
  const { caseService, settingsService } = services
  // May name `page` before it is declared, since a computed runs only when first read. A slide
  // without `isPossible` is shown.
  const slideNames = computed((): string[] =>
    slides.filter(({ isPossible }) => isPossible?.(page) ?? true).map(({ name }) => name),
  )

  const state: VehiclePage = {
    ...useVehicleSaving(services, case2),
    services: markRaw(services),
    caseId,
    case2,
    entered,
    get readOnly() {
      return readOnly.value
    },
    get vehicleData() {
      return case2.data.vehicle_data
    },

    comboBoxes,
    paintMethods,
    feComboBoxes: settingsService.getFESettings().case.vehicleEdit,
    gearboxTypes: Object.values(caseService.GEARBOX_TYPES),
    fuelTypes: comboBoxes.fuel_type ?? [],
    _models: {},
    initDropdown: (name) => initDropdown(page, name),

    get selectedVehicle() {
      const selectedId = case2.getSelectedVehicleId()
      // If no sub-vehicle has the selected id, the case itself stands in as the main vehicle.
      return case2.getSubVehicles().find(({ id }) => id === selectedId) ?? { id: caseId, main_vehicle: true }
    },
    primaryVehicleTab: new Toggle(),
    referenceVehicleTab: new Toggle(),
    enablePrimaryVehicleTab() {
      page.primaryVehicleTab.on()
      page.referenceVehicleTab.off()
    },
    enableReferenceVehicleTab() {
      page.primaryVehicleTab.off()
      page.referenceVehicleTab.on()
    },
    getVehicleLabel: (vehicle = page.selectedVehicle) => caseService.getVehicleLabel(vehicle),
    isZAZVehicleSelected: () =>
      case2.getSubVehicles().some(({ id }) => id === page.selectedVehicle.id) && case2.isZAZSelected(),
    hasNDKfromQapterSelected: () => case2.hasNDKfromQapterSelected(),
    getCase: async () => void (await case2.retrieveData()),

    slideIndex: 0,
    get slideNames() {
      return slideNames.value
    },
    get shownSlide() {
      return page.slideNames[page.slideIndex]
    },
    get tireSlideIndex() {
      return page.slideNames.indexOf('tyres')
    },
    showSlide(name) {
      // An impossible slide is ignored; otherwise the index would become -1.
      if (page.slideNames.includes(name)) page.slideIndex = page.slideNames.indexOf(name)
    },
    addTab(strip, label = 'New tab') {
      strip.active = strip.tabs.push(label) - 1
    },
    removeTab(strip, index) {
      strip.tabs.splice(index, 1)
      // Keeps the same tab active when an earlier one goes: with 2 active, removing 0 gives 1.
      // Removing the last tab while it is active moves to the one before, and an empty strip ends
      // at 0.
      if (strip.active > index || strip.active >= strip.tabs.length) strip.active = Math.max(0, strip.active - 1)
    },
  }
  const page: VehiclePage = reactive<object>(state) as VehiclePage
  // Runs once at once, so the dropdowns are filled before the page is returned.
  watchEffect(() => page.initDropdown())
  return page
}
