import { IDENTIFICATION_FIELD_UVT, type FieldTable } from '../identification/constants.ts'
import type { IdentificationField } from '../identification/field.ts'
import { UVTIdentificationFields } from '../identification/fields.ts'
import type { IdentifiedVehicle } from '../identification/searchTree.ts'
import type { StorySteps } from '../identification/stories.ts'
import type { ConstructionTimeOptions } from '../identification/types.ts'
import { ReferenceIdentification } from './referenceIdentification.ts'

/** A reference vehicle that is chosen by model and submodel alone, where the server allows it. It shares the case's construction time. */
export class VehicleIdentificationUVT extends ReferenceIdentification {
  override readonly storyPrefix = 'UVT STORY'
  enabled = false

  override init(vehicle: IdentifiedVehicle): Promise<unknown> {
    this.disable()
    return super.init(vehicle)
  }

  enable(): this {
    this.enabled = true
    return this
  }

  disable(): this {
    this.enabled = false
    return this
  }

  isEnabled(): boolean {
    return this.enabled
  }

  override newFieldsCollection(): UVTIdentificationFields {
    return new UVTIdentificationFields(this.$needs.helper, this.getVehicleData())
  }

  override getAvailableFieldsConst(): FieldTable {
    return IDENTIFICATION_FIELD_UVT
  }

  /** Always into a new collection, so that late answers to an earlier filling change nothing that is shown. */
  override async populateFields(): Promise<this | void> {
    this.fields = this.newFieldsCollection()
    this.hasFailedToLoad = false
    if (this.isLocked()) return this.populateLockedFields()
    this.setDefaultFieldsCollection()
    if (this.isPossible()) this.enable().startSearchTree()
    else this.disable()
    return this
  }

  isPossible(): boolean {
    return Boolean(this.getMember('vehicle_uvt_possible'))
  }

  override isLocked(): boolean {
    return Boolean(this.getMember('vehicle_locked_uvt'))
  }

  override async lock(): Promise<void> {
    await this.vehicle.getCase().storeProperty('vehicle_data.vehicle_locked_uvt', true)
    await this.refreshIdentification()
  }

  override async handleFieldSelected(field: IdentificationField): Promise<void> {
    if (await this.storeField(field)) this.followUp(field)
  }

  override goOnAfter(field: IdentificationField): Promise<unknown> {
    return this.fields.isFieldLast(field)
      ? this.stories().SINGLE_DOSSIER('DEFINE_CONSTRUCTION_TIME')
      : this._defineNextField(field)
  }

  /** A UVT has no market index, and only the choice of its submodel asks for the construction time. */
  override singleDossierSteps(): StorySteps {
    const { RETRIEVE_MARKET_INDEXES: _, ...steps } = super.singleDossierSteps()
    return { ...steps, LOAD_VEHICLE_DATA: { run: () => this.loadVehicleData(), next: 'VEHICLE_LOCKED' } }
  }

  override constructionTimeOptions(isCorrection: boolean): ConstructionTimeOptions {
    const title = 'component.shared.VehicleIdentification.SelectContructionTimeModal.UVT.modal.Title'
    return isCorrection ? super.constructionTimeOptions(true) : { isUVT: true, title }
  }
}
