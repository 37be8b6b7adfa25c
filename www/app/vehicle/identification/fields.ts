import type { CaseAnswer, CaseData } from '../../entities/case.ts'
import {
  IDENTIFICATION_FIELD,
  IDENTIFICATION_FIELD_PHANTOM,
  IDENTIFICATION_FIELD_UVT,
  MARKET_INDEX_FIELD,
} from './constants.ts'
import { IdentificationField } from './field.ts'
import type { VehicleIdentificationHelperService } from './helperService.ts'
import type { VehicleFlags } from './types.ts'

const settingsFor = (keys: string[]) => ({
  FIELD_TO_CASE_PATH_MAP: Object.fromEntries(keys.map((key) => [key, `vehicle_data.${key}`])),
})
const keyOf = (field: IdentificationField | string): string => (typeof field === 'string' ? field : field.key)

async function optionsOf(field: IdentificationField | undefined): Promise<IdentificationField | undefined> {
  if (!field) throw new Error('The search tree has no further field')
  return field.retrieveOptions()
}

/** The fields of a search tree, each of which depends on the choices before it. */
export class IdentificationFields {
  readonly $helper: VehicleIdentificationHelperService
  readonly $caseData: CaseData
  readonly $settings = settingsFor([...Object.values(IDENTIFICATION_FIELD), MARKET_INDEX_FIELD])
  readonly $flags: VehicleFlags = { phantom: false, uvt: false }
  fields: IdentificationField[] = []

  constructor(helper: VehicleIdentificationHelperService, caseData: CaseData) {
    this.$helper = helper
    this.$caseData = caseData
  }

  /** The field is not added. */
  newField(key: string): IdentificationField {
    const path = this.$settings.FIELD_TO_CASE_PATH_MAP[key] ?? this.$helper.getFieldValuePathByKey(key)
    return new IdentificationField(this.$helper, key, this.$caseData.id ?? '', path, this.$flags)
  }

  newClassificationField(key: string): IdentificationField {
    const field = this.newField(key).setClassification(true)
    const isReference = this.$flags.phantom || this.$flags.uvt
    return isReference ? field : field.setDefaultValuePath(`${field.getCaseProperty()}_zav`)
  }

  setFields(fields: IdentificationField[]): this {
    this.fields = fields
    return this
  }

  getFields(): IdentificationField[] {
    return this.fields
  }

  addField(field: IdentificationField): this {
    this.fields.push(field)
    return this
  }

  deleteField(field: IdentificationField | string): this {
    const index = this.getFieldIdx(keyOf(field))
    if (index >= 0) this.fields.splice(index, 1)
    return this
  }

  deleteFields(): this {
    return this.setFields([])
  }

  fieldsCount(): number {
    return this.fields.length
  }

  hasField(key: string): boolean {
    return this.getFieldIdx(key) >= 0
  }

  getField(key: string): IdentificationField | undefined {
    return this.fields[this.getFieldIdx(key)]
  }

  getFieldIdx(key: string): number {
    return this.fields.findIndex((field) => field.key === key)
  }

  getSelectedFields(): IdentificationField[] {
    return this.fields.filter((field) => field.isSelected())
  }

  allSelected(): boolean {
    return this.fields.every((field) => field.isSelected())
  }

  allClassificationGroupsSelected(): boolean {
    return this.getClassificationGroups().every((field) => field.isSelected())
  }

  allHaveValue(): boolean {
    return this.fields.every((field) => field.hasValue())
  }

  allSelectedOrHaveValue(): boolean {
    return this.fields.every((field) => field.isSelected() || field.hasValue())
  }

  isLoading(): boolean {
    return this.fields.some((field) => field.isLoading())
  }

  isFieldLast(field: IdentificationField | string): boolean {
    return this.getLastField()?.key === keyOf(field)
  }

  /** Looks for the very object: a field of a tree that has been rebuilt since has no next one. */
  getNextField(field: IdentificationField): IdentificationField | undefined {
    const index = this.fields.indexOf(field)
    return index < 0 ? undefined : this.fields[index + 1]
  }

  getNextFields(field: IdentificationField): IdentificationField[] {
    const index = this.getFieldIdx(field.key)
    return index < 0 ? [] : this.fields.slice(index + 1)
  }

  getNextEmptyField(): IdentificationField | undefined {
    return this.fields.find((field) => !field.isSelected())
  }

  getLastField(): IdentificationField | undefined {
    return this.fields.at(-1)
  }

  async retrieveOptions(): Promise<void> {
    await Promise.all(this.fields.map((field) => field.retrieveOptions()))
  }

  retrieveNextFieldOptions(field: IdentificationField): Promise<IdentificationField | undefined> {
    return optionsOf(this.getNextField(field))
  }

  retrieveNextEmptyFieldOptions(): Promise<IdentificationField | undefined> {
    return optionsOf(this.getNextEmptyField())
  }

  /** Appends a field for each group, also where there is one already. */
  async retrieveClassificationGroups(): Promise<void> {
    const endpoint = this.$helper.getClassificationGroupsResource(this.$flags.phantom, this.$flags.uvt)
    const { content = [] } = await endpoint.get({ id: this.$caseData.id ?? '' })
    for (const { value } of content) this.addField(this.newClassificationField(value))
  }

  getClassificationGroups(): IdentificationField[] {
    return this.fields.filter((field) => field.isClassification())
  }

  classificationGroupsCount(): number {
    return this.getClassificationGroups().length
  }

  hasClassificationGroups(): boolean {
    return this.classificationGroupsCount() > 0
  }

  deleteClassificationGroups(): this {
    return this.setFields(this.fields.filter((field) => !field.isClassification()))
  }

  storeAll(): Promise<CaseAnswer | undefined> {
    return this.$helper.storeIdentificationFieldsToCase(this.fields)
  }

  storeSelected(automatic?: boolean): Promise<CaseAnswer | undefined> {
    return this.$helper.storeIdentificationFieldsToCase(this.getSelectedFields(), automatic)
  }
}

export class PhantomIdentificationFields extends IdentificationFields {
  override readonly $settings = settingsFor([
    ...Object.values(IDENTIFICATION_FIELD_PHANTOM),
    `${MARKET_INDEX_FIELD}_phantom`,
  ])
  override readonly $flags = { phantom: true, uvt: false }
}

export class UVTIdentificationFields extends IdentificationFields {
  override readonly $settings = settingsFor(Object.values(IDENTIFICATION_FIELD_UVT))
  override readonly $flags = { phantom: false, uvt: true }
}
