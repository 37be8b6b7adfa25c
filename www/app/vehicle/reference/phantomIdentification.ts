import { PhantomIdentificationFields } from '../identification/fields.ts'
import { VehicleIdentification } from '../identification/identification.ts'

/** Tells whether this kind of reference vehicle is identified, and removes it. It has no search tree yet. */
export class VehicleIdentificationPhantom extends VehicleIdentification {
  override newFieldsCollection(): PhantomIdentificationFields {
    return new PhantomIdentificationFields(this.$needs.helper, this.getVehicleData())
  }

  override async populateFields(): Promise<void> {}

  override isLocked(): boolean {
    return Boolean(this.getMember('vehicle_locked_phantom'))
  }
}
