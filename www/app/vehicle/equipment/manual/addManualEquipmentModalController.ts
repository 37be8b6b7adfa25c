import type { EquipmentRecord, ManualEquipment } from '../../caseEditService.ts'

export const manualKinds = ['optional', 'additional', 'serial'] as const
export const kindLabel = (kind = ''): string => `module.case_equipment.modal.addManualEquipment.kind.${kind}`

export type ManualLists = Record<string, EquipmentRecord[]>
export type ManualEquipmentResult = { manualEquipment: ManualLists } | false

export interface ManualEquipmentData {
  kind?: string
  manualEquipment: ManualEquipment
  /** Why the lists could not be saved, when they are shown for another try. */
  failure?: unknown
}

/** Edits all manual equipment of a case at once. Whoever opens the dialog saves the result. */
export class AddManualEquipmentModalController {
  readonly modalData: ManualEquipmentData
  readonly allowedManualEquipmentKinds: { value: string; label: string }[]
  equipmentCollection: EquipmentRecord[]
  selectedEquipmentKind: string
  readonly _noop = { userInput: '', filter: { optional: false, additional: false, serial: false } }
  readonly $close: (result: ManualEquipmentResult) => void

  constructor(
    modalData: ManualEquipmentData,
    translate: (key: string) => string,
    close: (result: ManualEquipmentResult) => void,
  ) {
    const { manualEquipment, kind = 'additional' } = modalData
    this.modalData = modalData
    this.equipmentCollection = manualKinds.flatMap((name) => manualEquipment[name] ?? [])
    this.allowedManualEquipmentKinds = (manualEquipment.allowedManualEquipmentKinds ?? []).map((value) => ({
      value,
      label: translate(kindLabel(value)),
    }))
    this.selectedEquipmentKind = kind
    this.$close = close
  }

  canAddEquipment(description: string): boolean {
    return !this.equipmentCollection.some((entry) => entry.description?.toLowerCase() === description.toLowerCase())
  }

  /** While the user types only Tab and Enter add. */
  addUserEquipment(event: Pick<KeyboardEvent, 'key'> | undefined, kind: string, description: string): void {
    if (description === '' || !this.canAddEquipment(description)) return
    if (event && event.key !== 'Tab' && event.key !== 'Enter') return
    this.equipmentCollection.push({ kind, description, selected: true, user_input: true })
    this._noop.userInput = ''
  }

  removeUserEquipment(entry: EquipmentRecord): void {
    const position = this.equipmentCollection.indexOf(entry)
    if (position >= 0) this.equipmentCollection.splice(position, 1)
  }

  removeAll(): void {
    this.equipmentCollection = []
  }

  filterByKind(entry: EquipmentRecord): boolean {
    const chosen = manualKinds.filter((kind) => this._noop.filter[kind])
    return chosen.length === 0 || chosen.length === manualKinds.length || chosen.some((kind) => kind === entry.kind)
  }

  ok(): void {
    // Who taps "Save" straight from the text field means that text too.
    this.addUserEquipment(undefined, this.selectedEquipmentKind, this._noop.userInput)
    const manualEquipment: ManualLists = {}
    for (const entry of this.equipmentCollection) (manualEquipment[entry.kind ?? ''] ??= []).push(entry)
    // An empty list makes the server remove the entries of that kind.
    for (const { value } of this.allowedManualEquipmentKinds) manualEquipment[value] ??= []
    this.$close({ manualEquipment })
  }

  close(): void {
    this.$close(false)
  }
}
