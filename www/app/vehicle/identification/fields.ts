/*
 * Holds the ordered fields of a search tree, creates them with their case paths and sends their
 * values to the case through the helper. The fixed steps and the classification groups share one
 * list and are told apart by a flag on the field. Groups arrive from the server and are appended,
 * so a reload should be preceded by `deleteClassificationGroups`. The two subclasses differ from
 * the base only in their flags and path map.
 */
import type { CaseAnswer, CaseData } from '../../entities/case.ts'
import { FieldList } from '../searchTree/fieldList.ts'
import {
  IDENTIFICATION_FIELD,
  IDENTIFICATION_FIELD_PHANTOM,
  IDENTIFICATION_FIELD_UVT,
  MARKET_INDEX_FIELD,
} from './constants.ts'
import { IdentificationField } from './field.ts'
import type { VehicleIdentificationHelperService } from './helperService.ts'
import type { VehicleFlags } from './types.ts'

/**
 * Maps each key to its place in the case, for example `vehicle_type` to
 * `vehicle_data.vehicle_type`.
 */
const settingsFor = (keys: string[]) => ({
  FIELD_TO_CASE_PATH_MAP: Object.fromEntries(keys.map((key) => [key, `vehicle_data.${key}`])),
})

/** The fields of a vehicle's search tree. */
export class IdentificationFields extends FieldList<IdentificationField> {
  readonly $helper: VehicleIdentificationHelperService
  readonly $caseData: CaseData
  readonly $settings = settingsFor([...Object.values(IDENTIFICATION_FIELD), MARKET_INDEX_FIELD])
  readonly $flags: VehicleFlags = { phantom: false, uvt: false }

  /**
   * Subclasses set `$settings` and `$flags` after this constructor has returned, so neither may be
   * read here: the values would still be those of the base class.
   */
  constructor(helper: VehicleIdentificationHelperService, caseData: CaseData) {
    super()
    this.$helper = helper
    this.$caseData = caseData
  }

  /** The field is not added. */
  newField(key: string): IdentificationField {
    // A key outside the map, such as a classification group, gets its path from the helper in the
    // same form.
    const path = this.$settings.FIELD_TO_CASE_PATH_MAP[key] ?? this.$helper.getFieldValuePathByKey(key)
    return new IdentificationField(this.$helper, key, this.$caseData.id ?? '', path, this.$flags)
  }

  /**
   * An ordinary vehicle also gets a default path, for example `vehicle_data.vehicle_engine_zav`.
   * Phantom and UVT vehicles go without it.
   */
  newClassificationField(key: string): IdentificationField {
    const field = this.newField(key).setClassification(true)
    const isReference = this.$flags.phantom || this.$flags.uvt
    return isReference ? field : field.setDefaultValuePath(`${field.getCaseProperty()}_zav`)
  }

  /**
   * Also true when there are no groups; `hasClassificationGroups` tells the two cases apart.
   */
  allClassificationGroupsSelected(): boolean {
    return this.getClassificationGroups().every((field) => field.isSelected())
  }

  /** Appends a field for each group, also where there is one already. */
  async retrieveClassificationGroups(): Promise<void> {
    const endpoint = this.$helper.getClassificationGroupsResource(this.$flags.phantom, this.$flags.uvt)
    // An answer without content adds no fields. The `value` of each option serves as the key of
    // the new field.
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

  /**
   * With `automatic`, the patch asks for the construction time not to be reset. When nothing is
   * selected, no request is made and the result is undefined.
   */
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

/**
 * The map has no market index here, so a field created for that key would use the helper's general
 * path.
 */
export class UVTIdentificationFields extends IdentificationFields {
  override readonly $settings = settingsFor(Object.values(IDENTIFICATION_FIELD_UVT))
  override readonly $flags = { phantom: false, uvt: true }
}
