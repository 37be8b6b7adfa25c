/*
 * Wraps one equipment record in typed questions and setters. Several readers replace a missing
 * field by an empty text or list, so callers need no null checks, while the setters go through
 * `setProperty` of the base class. Whether an item is a package, or part of one, follows from the
 * lists in its record alone.
 */
import { RemoteEntity } from '../../entities/remoteEntity.ts'
import type { EquipmentRecord } from '../caseEditService.ts'
import { packageInfoRow, showPackageDialog, type PackageInfoNeeds } from './packageInfo.ts'

type EquipmentId = string | number

/** One item of equipment, over the very record that the server sent. Its collection tells it where to store. */
export class Equipment extends RemoteEntity<EquipmentRecord> {
  /**
   * Only narrows the type. A real field here could be initialised after `super()` and wipe the
   * record that the base class has stored.
   */
  declare data: EquipmentRecord

  constructor(record: EquipmentRecord) {
    super(record, { indexProperty: 'zav_id' })
  }

  override getData(): EquipmentRecord {
    return this.data
  }

  setSelected(isSelected: boolean): this {
    return this.setProperty('selected', isSelected)
  }

  isSelected(): boolean {
    return Boolean(this.data.selected)
  }

  getZAVId(): EquipmentId | null | undefined {
    return this.data.zav_id
  }

  setKind(kind: string): this {
    return this.setProperty('kind', kind)
  }

  getKind(): string {
    return this.data.kind ?? ''
  }

  setDescription(description: string): this {
    return this.setProperty('description', description)
  }

  getDescription(): string {
    return this.data.description ?? ''
  }

  isUserCreated(): boolean {
    return Boolean(this.data.user_input)
  }

  /**
   * An item without an id, or with the id 0, counts as unknown to the server; the collection then
   * sends no delete request for it.
   */
  isPersisted(): boolean {
    return Boolean(this.data.zav_id)
  }

  getIncludedEquipments(): { description?: string }[] {
    return this.data.included_equipment ?? []
  }

  isEquipmentPackage(): boolean {
    return this.getIncludedEquipments().length > 0
  }

  /** The ids of the packages that contain it. */
  getEquipmentPackages(): EquipmentId[] {
    return this.data.parent_ids ?? []
  }

  partOfEquipmentPackage(): boolean {
    return this.getEquipmentPackages().length > 0
  }

  isValuationEquipment(): boolean {
    return Boolean(this.data.restriction_appraisal)
  }

  isCalculationEquipment(): boolean {
    return Boolean(this.data.restriction_repair)
  }

  /**
   * The default text is built at each call, so it follows the current description.
   */
  getPackageInfoRowFormatted(isTitle: boolean, isSeparated: boolean, text = ` - ${this.getDescription()}`): string {
    return packageInfoRow(isTitle, isSeparated, text)
  }

  showPackageInfo(needs: PackageInfoNeeds): void {
    if (!this.isEquipmentPackage()) return
    // A part without a description still gets its row, which then reads "- ".
    const rows = this.getIncludedEquipments().map(({ description = '' }) =>
      this.getPackageInfoRowFormatted(false, false, `- ${description}`),
    )
    showPackageDialog(needs, this.getDescription(), [{ title: 'case.edit.vehicleData.info.equipment_package', rows }])
  }
}
