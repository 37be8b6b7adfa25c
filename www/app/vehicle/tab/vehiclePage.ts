import { inject, watch, type InjectionKey } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import type { SubVehicle } from '../../entities/case.ts'
import type { Toggle } from '../../entities/panel.ts'
import type { FrontEndSettings } from '../../session/tyreOptions.ts'
import type { Option } from '../../shell/types.ts'
import type { VehicleServices } from '../services.ts'
import type { ChoiceModels, DropdownName } from './choices.ts'
import type { VehicleSaving } from './saving.ts'

export type ListOption = Option & { sortOrder?: number }
/** Reading the case again replaces `data`, so nobody keeps it or a part of it. */
export type VehicleCase = ReturnType<VehicleServices['caseFactoryService']['getCase']> & { data: CaseRecord }

/** What is fetched before the page opens. */
export interface VehiclePageValues {
  case2: VehicleCase
  /** The lists of choice fields that may be left open begin with an empty entry. */
  comboBoxes: Record<string, ListOption[]>
  paintMethods: Option[]
}

export interface TabStrip {
  tabs: string[]
  active: number
}

/**
 * What the panels of the vehicle tab share during one visit; reactive. A panel gets it with `useVehiclePage()`, joins the page by a line
 * in "slides.ts", and keeps what only it needs to itself.
 */
export interface VehiclePage extends VehiclePageValues, VehicleSaving {
  readonly services: VehicleServices
  readonly caseId: string
  /** The vehicle's part of the case record as it is now. */
  readonly vehicleData: CaseRecord['vehicle_data']
  /** The user may not edit the case. True until `entered` has resolved. */
  readonly readOnly: boolean
  /** Resolves when the case's lock is taken, or it is known why not. */
  readonly entered: Promise<void>

  feComboBoxes: FrontEndSettings['case']['vehicleEdit']
  gearboxTypes: Option[]
  fuelTypes: Option[]
  /** The chosen entry of each choice field; follows the case. */
  _models: ChoiceModels
  initDropdown(name?: DropdownName): void

  readonly selectedVehicle: SubVehicle
  primaryVehicleTab: Toggle
  referenceVehicleTab: Toggle
  /** Each of the two switches the other panel off. */
  enablePrimaryVehicleTab(): void
  enableReferenceVehicleTab(): void
  getVehicleLabel(vehicle?: SubVehicle): string
  isZAZVehicleSelected(): boolean
  hasNDKfromQapterSelected(): boolean
  /** Reads the case again. */
  getCase(): Promise<void>

  slideIndex: number
  /** Names of the slides that there are now, and of the one that is shown. A panel that acts on being shown watches `shownSlide`. */
  readonly slideNames: string[]
  readonly shownSlide: string | undefined
  readonly tireSlideIndex: number
  showSlide(name: string): void
  addTab(strip: TabStrip, label?: string): void
  removeTab(strip: TabStrip, index: number): void
}

export const vehiclePageKey: InjectionKey<VehiclePage> = Symbol('vehicle page')

export function useVehiclePage(): VehiclePage {
  const page = inject(vehiclePageKey)
  if (!page) throw new Error('This panel belongs on the vehicle page')
  return page
}

/**
 * State of a panel that its start step, its components and other panels share. It is made once for each visit, by whoever asks first:
 *
 *   export const inspectionsOf = panelState((page) => reactive({ … }))
 */
export function panelState<State>(create: (page: VehiclePage) => State): (page: VehiclePage) => State {
  const states = new WeakMap<VehiclePage, State>()
  return (page) => {
    if (!states.has(page)) states.set(page, create(page))
    return states.get(page)!
  }
}

/** Calls the handler at once, with two equal values, and then after each change. */
export function watchFromStart<Value>(condition: () => Value, handler: (now: Value, before: Value) => void): void {
  watch(condition, handler)
  handler(condition(), condition())
}
