import type { IdentificationFields } from '../identification/fields.ts'
import { VehicleIdentification } from '../identification/identification.ts'

/** What phantom and UVT have in common: a second vehicle from the catalogue, which lends the case its drawings. */
export abstract class ReferenceIdentification extends VehicleIdentification {
  /** Takes the first choice from the case and offers the second. */
  startSearchTree(): void {
    this.fillDetached(async (fields) => {
      const field = await fields.retrieveNextEmptyFieldOptions()
      const stored = field && this.getStoredOption(field)
      if (!stored || !field.hasOption(stored)) return
      field.setSelected(stored)
      await fields.retrieveNextEmptyFieldOptions()
    })
  }

  /** Shows all choices if the case holds a vehicle down to its submodel, which only waits to be locked. */
  showStoredVehicle(): void {
    const isStored = this.getMember(`${this.getAvailableFieldsConst().VEHICLE_SUBMODEL}_code`)
    if (isStored && !this.isLocked() && !this.hasFailedToLoad)
      this.fillDetached(() => this.populateSearchTreeFullData())
  }

  /** The user has not asked for it, so a failure brings no message; the screen offers another try. */
  fillDetached(fill: (fields: IdentificationFields) => Promise<unknown>): void {
    const { fields } = this
    this.runDetached(
      fill(fields).catch(() => {
        if (fields === this.fields) this.hasFailedToLoad = true
      }),
    )
  }

  /** It comes from the catalogue, also where the names of the case's own vehicle are typed. */
  override makeNamesFlat(): void {}
}
