import type { Case, CaseAnswer, CaseData } from '../../entities/case.ts'
import { IDENTIFICATION_FIELD, IDENTIFICATION_METHOD, type FieldTable, type IdentificationMethod } from './constants.ts'
import type { ChoiceField, IdentificationField } from './field.ts'
import type { IdentificationFields } from './fields.ts'
import type { IdentificationNeeds } from './needs.ts'
import type { Stories } from './stories.ts'
import type { IdentificationOption } from './types.ts'

/** What an identification uses of the vehicle facade. */
export interface IdentifiedVehicle {
  getCase(): Case
}

const { VEHICLE_TYPE } = IDENTIFICATION_FIELD
const { VIN, KBA, ECODE, MANUAL } = IDENTIFICATION_METHOD

/**
 * The half of an identification that asks field after field. Each choice is stored before the next options are asked for, since the
 * server computes them from the case. What follows the last field is up to the stories.
 */
export abstract class IdentificationSearchTree {
  readonly $needs: IdentificationNeeds
  /** Both are set by `init`. */
  vehicle!: IdentifiedVehicle
  fields!: IdentificationFields
  method: IdentificationMethod | false = false
  /** How many pieces of work that nobody awaits are running. */
  running = 0
  /** The choice after which a request has failed. Picking it again would change nothing, so the screen offers `resume`. */
  stoppedAt: IdentificationField | undefined

  constructor(needs: IdentificationNeeds) {
    this.$needs = needs
  }

  abstract stories(): Stories

  /** Lets work go on by itself, and tells the user if it fails. Screens start their operations with it. */
  runDetached(work: Promise<unknown>): void {
    this.running++
    void work.catch(this.$needs.tellFailure).finally(() => this.running--)
  }

  /** A choice made now would cross one that is still being followed up. */
  isBusy(): boolean {
    return this.running > 0 || this.isLoading()
  }

  isLoading(): boolean {
    return this.fields.isLoading()
  }

  getCaseId(): string {
    return this.vehicle.getCase().getId()
  }

  /** The whole case record. */
  getVehicleData(): CaseData {
    return this.vehicle.getCase().getData()
  }

  /** A member of the case's `vehicle_data`. */
  getMember<Value = string>(name: string): Value | undefined {
    return this.vehicle.getCase().getProperty<Value | null>(`vehicle_data.${name}`) ?? undefined
  }

  /** Takes what a patch has changed into the case. */
  takeOver(answer: CaseAnswer | undefined): void {
    this.vehicle.getCase().setProperties(answer?.casedata ?? {})
  }

  /** The choice that the case holds for a field, if it has its code. */
  getStoredOption(field: ChoiceField): IdentificationOption | undefined {
    const key = this.getMember<string | number>(`${field.key}_code`)
    return key ? { key, value: this.getMember(field.key) ?? '' } : undefined
  }

  isSpecial(): boolean {
    return this.$needs.helper.isSpecial(this.getMember('vehicle_type_code'))
  }

  isBodyPossible(): boolean {
    return this.$needs.helper.isBodyPossible(this.getMember('vehicle_type_code'))
  }

  getMethod(): IdentificationMethod | false {
    return this.method
  }

  setMethod(method: IdentificationMethod | false): this {
    this.method = method
    return this
  }

  autoIdentificationInProgress(): boolean {
    return this.method === VIN || this.method === KBA || this.method === ECODE
  }

  getAvailableFieldsConst(): FieldTable {
    return IDENTIFICATION_FIELD
  }

  /** The main fields of `getAvailableFieldsConst`. */
  setDefaultFieldsCollection(): this {
    const keys = Object.values(this.getAvailableFieldsConst())
    const main = keys.filter((key) => !this.$needs.helper.isFieldClassification(key))
    return this.setFieldsCollection(main.map((key) => this.fields.newField(key)))
  }

  setFieldsCollection(fields: IdentificationField[]): this {
    this.fields.setFields(fields)
    return this
  }

  getFieldsCollection(): IdentificationFields {
    return this.fields
  }

  allSearchTreeFieldsSelected(): boolean {
    return this.fields.allSelected()
  }

  getClassificationGroups(): Promise<void> {
    return this.fields.retrieveClassificationGroups()
  }

  /** Shows a locked vehicle from the case alone: a disabled field for each text that it holds. */
  populateLockedFields(): void {
    const { fields } = this
    fields.deleteFields()
    for (const key of Object.values(this.getAvailableFieldsConst())) {
      const value = this.getMember(key)
      if (!value) continue
      const option = { key: this.getMember(`${key}_code`), value }
      const field = this.$needs.helper.isFieldClassification(key)
        ? fields.newClassificationField(key)
        : fields.newField(key)
      fields.addField(field.addOption(option).setSelected(option).disable())
    }
  }

  async populateSearchTreeFullData(preserveFieldsWithoutOptions = false): Promise<this> {
    const { fields } = this.setDefaultFieldsCollection()
    if (this.isSpecial() || this.getMember('vehicle_manual')) this.makeNamesFlat()
    await fields.retrieveClassificationGroups()
    await fields.retrieveOptions()
    for (const field of fields.getFields().filter(({ flat }) => !flat)) {
      const option = this.getStoredOption(field) ?? (field.getOptionsCount() === 1 ? field.options[0] : undefined)
      if (option) field.setSelected(option)
      else if (!field.hasOptions() && field.isClassification() && !preserveFieldsWithoutOptions)
        fields.deleteField(field)
    }
    return this
  }

  /** The caller has set the field's selection. Resolves when it is stored; the next fields follow by themselves. */
  async handleFieldSelected(field: IdentificationField): Promise<void> {
    if (!(await this.storeField(field))) return
    // Of a vehicle that is typed in, only the type is chosen.
    if (field.key === VEHICLE_TYPE && this.getMember('vehicle_manual')) return
    if (this.isSpecial()) {
      if (field.key === VEHICLE_TYPE) return this.noteStop(field, this._handleSpecialTypeSelected())
      if (field.isClassification()) return this.noteStop(field, this.handleSpecialClassificationSelected(field))
    } else {
      for (const other of this.fields.getFields()) other.setFlat(false).setValue('')
    }
    this.followUp(field)
  }

  followUp(field: IdentificationField): void {
    const following = this._prepareNextFields(field).then(() => this.goOnAfter(field))
    this.runDetached(this.noteStop(field, following))
  }

  async noteStop(field: IdentificationField, following: Promise<unknown>): Promise<void> {
    try {
      await following
    } catch (failure) {
      this.stoppedAt ??= field
      throw failure
    }
  }

  async resume(): Promise<void> {
    if (this.stoppedAt) await this.handleFieldSelected(this.stoppedAt)
  }

  async saveSpecialVehicleField(field: IdentificationField): Promise<CaseAnswer> {
    const answer = await field.store()
    this.takeOver(answer)
    return answer
  }

  async handleSpecialClassificationSelected(field: IdentificationField): Promise<void> {
    if (this.fields.getNextField(field)) await this._defineNextField(field)
  }

  /** Finishes a tree whose fields are all chosen, such as one that was left at a dialog. */
  async completeSearchTree(): Promise<unknown> {
    this.stoppedAt = undefined
    this.takeOver(await this.fields.storeSelected(this.autoIdentificationInProgress()))
    return this.stories().SINGLE_DOSSIER('COMPILE_E_CODE')
  }

  /** Gives whether it was stored; if not, the user has been told. */
  async storeField(field: IdentificationField): Promise<boolean> {
    this.stoppedAt = undefined
    try {
      this.takeOver(await field.store())
      return true
    } catch (failure) {
      this._couldNotStoreField(field, failure)
      return false
    }
  }

  async goOnAfter(field: IdentificationField): Promise<unknown> {
    if (this.fields.isFieldLast(field) && !field.isClassification()) await this.getClassificationGroups()
    if (this.fields.isFieldLast(field)) return this.stories().SINGLE_DOSSIER('COMPILE_E_CODE')
    return this._defineNextField(field)
  }

  makeNamesFlat(): void {
    for (const field of this.fields.getFields().filter(({ key }) => key !== VEHICLE_TYPE)) {
      field.setFlat(true).setSelected(undefined)
      field.setValue(this.getMember(field.key) ?? '')
    }
  }

  async _handleSpecialTypeSelected(): Promise<void> {
    await this._resetClassificationFields()
    this.makeNamesFlat()
    await this.getClassificationGroups()
    await this.fields.getClassificationGroups()[0]?.retrieveOptions()
  }

  async _prepareNextFields(field: IdentificationField): Promise<void> {
    if (!field.isClassification()) await this._resetClassificationFields()
    await this._resetNextFields(field)
  }

  async _resetClassificationFields(): Promise<void> {
    this.takeOver(await this.$needs.helper.removeIdentificationFieldsFromCase(this.fields.getClassificationGroups()))
    this.fields.deleteClassificationGroups()
  }

  async _resetNextFields(field: IdentificationField): Promise<void> {
    this.takeOver(await this.$needs.helper.removeIdentificationFieldsFromCase(this.fields.getNextFields(field)))
    for (const next of this.fields.getNextFields(field)) next.setSelected(undefined).clearOptions()
  }

  async _defineNextField(field: IdentificationField): Promise<unknown> {
    const next = this.fields.getNextField(field)
    if (!next) return this._couldNotDefineNextField()
    await next.retrieveOptions()
    return this._checkFieldHasOptions(next)
  }

  _checkFieldHasOptions(field: IdentificationField): Promise<unknown> {
    if (field.hasOptions()) return this._checkFieldHasOneOption(field)
    // The field behind it can only be found while it is still there.
    const following = this._defineNextField(field)
    this.fields.deleteField(field)
    return following
  }

  async _checkFieldHasOneOption(field: IdentificationField): Promise<unknown> {
    return field.getOptionsCount() === 1 ? this.handleFieldSelected(field.setSelected(field.options[0])) : field
  }

  _couldNotDefineNextField(): Promise<unknown> {
    return this.setMethod(MANUAL).stories().SINGLE_DOSSIER('COMPILE_E_CODE')
  }

  _couldNotStoreField(field: IdentificationField, failure?: unknown): void {
    field.setSelected(undefined)
    void this.$needs.messageService.error(
      'vehicle.identification.notStored.title',
      'vehicle.identification.notStored.text',
      failure,
    )
  }
}
