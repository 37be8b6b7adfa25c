/*
 * Ties a case to its main, phantom and UVT identifications and answers yes-or-no questions about
 * the vehicle. `create` is the way in, as the constructor is private: it wraps the bare object and
 * calls `init`, which sets the case, builds the identifications and starts them. Each
 * identification is handed the vehicle itself. Most answers go through `isSet` to the current
 * case, so they follow `setCase`; the choice between UVT and phantom on the screen is kept here
 * instead.
 */
import { reactive } from 'vue'
import type { Case } from '../../entities/case.ts'
import { VehicleIdentificationPhantom } from '../reference/phantomIdentification.ts'
import { VehicleIdentificationUVT } from '../reference/uvtIdentification.ts'
import { VehicleIdentification } from './identification.ts'
import type { IdentificationNeeds } from './needs.ts'

/** Where the paint is measured, in the order of a walk around the vehicle. */
export const paintThicknessFields = [
  'engine_hood',
  'fender_front_right',
  'door_front_right',
  'door_rear_right',
  'fender_rear_right',
  'luggage_space',
  'fender_rear_left',
  'door_rear_left',
  'door_front_left',
  'fender_front_left',
  'roof',
].map((panel, index) => ({ key: `vehicle_paint_thickness_${panel}`, tabIdx: index + 1 }))

/** The vehicle of a case: its three identifications, and what the case says of it at the moment of each question. */
export class Vehicle {
  readonly $needs: IdentificationNeeds
  readonly paintThicknessFields = paintThicknessFields
  /**
   * This and `identification` are filled by `init`, not by the constructor, so neither can be read
   * before it has run.
   */
  caseInstance!: Case
  identification!: { main: VehicleIdentification; phantom: VehicleIdentificationPhantom; uvt: VehicleIdentificationUVT }
  /** The kind of reference vehicle that is chosen on the screen. */
  useUVTOverPhantom = false

  /** It is reactive before it starts: answers that reach the bare object would not be drawn. */
  static create(needs: IdentificationNeeds, caseInstance: Case): Vehicle {
    // `init` runs on the proxy, so its `this`, which it hands to the identifications and returns,
    // is the reactive vehicle.
    return (reactive<object>(new Vehicle(needs)) as Vehicle).init(caseInstance)
  }

  private constructor(needs: IdentificationNeeds) {
    this.$needs = needs
  }

  /** Nobody waits for the identifications. One that can't load says so on its screen. */
  init(caseInstance: Case): this {
    // The case comes first, because the identifications and `isUVT` below read it through this
    // vehicle.
    this.setCase(caseInstance)
    this.identification = {
      main: new VehicleIdentification(this.$needs),
      phantom: new VehicleIdentificationPhantom(this.$needs),
      uvt: new VehicleIdentificationUVT(this.$needs),
    }
    // All are started without waiting for one another. A rejected `init` is logged and stops
    // neither the others nor the vehicle.
    for (const identification of Object.values(this.identification)) identification.init(this).catch(console.warn)
    return this.setUVTOverPhantom(this.isUVT())
  }

  getId(): string {
    return this.caseInstance.getId()
  }

  setCase(caseInstance: Case): this {
    this.caseInstance = caseInstance
    return this
  }

  getCase(): Case {
    return this.caseInstance
  }

  getMainIdentification(): VehicleIdentification {
    return this.identification.main
  }

  getPhantomIdentification(): VehicleIdentificationPhantom {
    return this.identification.phantom
  }

  getUVTIdentification(): VehicleIdentificationUVT {
    return this.identification.uvt
  }

  isCalculatable(): boolean {
    return isSet(this, 'restriction_available_repair')
  }

  /**
   * Takes both a market index and the appraisal flag, whereas `isCalculatable` asks for the repair
   * flag alone.
   */
  isValuatable(): boolean {
    const hasMarketIndex = this.caseInstance.hasProperty('vehicle_data.vehicle_marketindex_code')
    return hasMarketIndex && isSet(this, 'restriction_available_appraisal')
  }

  isPhantom(): boolean {
    return isSet(this, 'vehicle_data.vehicle_phantom')
  }

  isUVT(): boolean {
    return isSet(this, 'vehicle_data.vehicle_uvt')
  }

  isUVTPossible(): boolean {
    return isSet(this, 'vehicle_data.vehicle_uvt_possible')
  }

  isManual(): boolean {
    return isSet(this, 'vehicle_data.vehicle_manual')
  }

  hasReferenceVehicle(): boolean {
    return isSet(this, 'vehicle_data.vehicle_reference')
  }

  referenceVehicleEnabled(): boolean {
    return this.hasReferenceVehicle()
  }

  /**
   * Goes by the lock of either identification, not by the case's flags; `hasReferenceVehicle` can
   * therefore be true while this is still false.
   */
  hasIdentifiedReferenceVehicle(): boolean {
    return this.identification.phantom.isLocked() || this.identification.uvt.isLocked()
  }

  isReferenceVehicleLocked(): boolean {
    return this.hasIdentifiedReferenceVehicle()
  }

  /**
   * Changes the screen's choice only. `storeUVTOverPhantom` writes to the case and leaves this
   * choice as it is, so a caller that wants both must call both.
   */
  setUVTOverPhantom(flag: boolean): this {
    this.useUVTOverPhantom = flag
    return this
  }

  getUVTOverPhantom(): boolean {
    return this.useUVTOverPhantom
  }

  /**
   * Writes the two flags as opposites in one call: `true` gives UVT true and phantom false, and no
   * argument selects the phantom.
   */
  storeUVTOverPhantom(value = false): Promise<void> {
    return this.caseInstance.storeProperties({
      'vehicle_data.vehicle_uvt': value,
      'vehicle_data.vehicle_phantom': !value,
    })
  }

  /**
   * One measured panel is enough. A thickness of 0 or an empty text counts as not measured.
   */
  hasPaintThickness(): boolean {
    return paintThicknessFields.some(({ key }) => isSet(this, `vehicle_data.${key}`))
  }
}

/**
 * Goes by truthiness: null, undefined, false, 0 and an empty text all mean no. Paths start at the
 * case's root, so members of the vehicle need the `vehicle_data.` prefix.
 */
const isSet = (vehicle: Vehicle, path: string): boolean => Boolean(vehicle.getCase().getProperty(path))
