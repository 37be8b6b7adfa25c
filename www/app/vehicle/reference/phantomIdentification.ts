/*
 * Adapts the identification of a reference vehicle to the phantom: its own field table, its own
 * lock member in the case and a shorter story. Locked, it shows the stored fields; open, it starts
 * the search tree.
 */
import { IDENTIFICATION_FIELD_PHANTOM, type FieldTable } from '../identification/constants.ts'
import { PhantomIdentificationFields } from '../identification/fields.ts'
import type { StorySteps } from '../identification/stories.ts'
import type { ConstructionTimeOptions } from '../identification/types.ts'
import { ReferenceIdentification } from './referenceIdentification.ts'

/** A reference vehicle that is chosen in a whole search tree, and has a construction time of its own. The server locks it. */
export class VehicleIdentificationPhantom extends ReferenceIdentification {
  override readonly storyPrefix = 'PHANTOM STORY'

  override newFieldsCollection(): PhantomIdentificationFields {
    return new PhantomIdentificationFields(this.$needs.helper, this.getVehicleData())
  }

  override getAvailableFieldsConst(): FieldTable {
    return IDENTIFICATION_FIELD_PHANTOM
  }

  /**
   * The default fields have to be in place before the tree starts on them.
   */
  override async populateFields(): Promise<this | void> {
    if (this.isLocked()) return this.populateLockedFields()
    this.setDefaultFieldsCollection().startSearchTree()
    return this
  }

  override isLocked(): boolean {
    return Boolean(this.getMember('vehicle_locked_phantom'))
  }

  /** A phantom has no market index. */
  override singleDossierSteps(): StorySteps {
    // Taking the step out is not enough: the loading step is defined anew so that it leads
    // straight to the construction time.
    const { RETRIEVE_MARKET_INDEXES: _, ...steps } = super.singleDossierSteps()
    return { ...steps, LOAD_VEHICLE_DATA: { run: () => this.loadVehicleData(), next: 'DEFINE_CONSTRUCTION_TIME' } }
  }

  /**
   * A correction may be closed and gets no title of its own; a first choice gets the phantom's
   * title.
   */
  override constructionTimeOptions(isCorrection: boolean): ConstructionTimeOptions {
    const title = 'component.shared.VehicleIdentification.SelectContructionTimeModal.Phantom.modal.Title'
    return { isPhantom: true, ...(isCorrection ? { canClose: true } : { title }) }
  }
}
