import type { KeptDraft } from '../../../fields/keptDraft.ts'
import type { EquipmentRecord, ManualEquipment } from '../../caseEditService.ts'

export const manualKinds = ['optional', 'additional', 'serial'] as const
export const kindLabel = (kind = ''): string => `module.case_equipment.modal.addManualEquipment.kind.${kind}`

export type ManualLists = Record<string, EquipmentRecord[]>
export type ManualEquipmentResult = { manualEquipment: ManualLists } | false

/** Only what the user has changed, so that it undoes nothing that a colleague has entered since. */
export interface ManualChanges {
  added: EquipmentRecord[]
  removed: EquipmentRecord[]
  /** Typed, but not added yet. */
  userInput: string
  kind: string
}

const isAmong = (entries: readonly EquipmentRecord[], { kind, description }: EquipmentRecord): boolean =>
  entries.some((entry) => entry.kind === kind && entry.description === description)

export interface ManualEquipmentData {
  kind?: string
  manualEquipment: ManualEquipment
  /** Why the lists could not be saved, when they are shown for another try. */
  failure?: unknown
  /** Whoever saves the result drops it. */
  kept: KeptDraft<ManualChanges>
}

/** Edits all manual equipment of a case at once. Whoever opens the dialog saves the result. */
export class AddManualEquipmentModalController {
  readonly modalData: ManualEquipmentData
  readonly allowedManualEquipmentKinds: { value: string; label: string }[]
  equipmentCollection: EquipmentRecord[]
  selectedEquipmentKind: string
  readonly _noop = { userInput: '', filter: { optional: false, additional: false, serial: false } }
  readonly $close: (result: ManualEquipmentResult) => void
  /** The changes of an earlier opening are back. */
  readonly isRestored: boolean
  /** The entries without any of the user's changes. */
  readonly $unchanged: EquipmentRecord[]

  constructor(
    modalData: ManualEquipmentData,
    translate: (key: string) => string,
    close: (result: ManualEquipmentResult) => void,
  ) {
    const { manualEquipment, kind = 'additional' } = modalData
    this.modalData = modalData
    const draft = modalData.kept.read()
    const { added = [], removed = [], userInput = '' } = draft ?? {}
    // The lists may hold the changes already, when a save has lost its answer or is tried again.
    const untouched = manualKinds
      .flatMap((name) => manualEquipment[name] ?? [])
      .filter((entry) => !isAmong([...added, ...removed], entry))
    this.$unchanged = [...untouched, ...removed]
    this.equipmentCollection = [...untouched, ...added]
    this.isRestored = draft !== undefined
    this._noop.userInput = userInput
    this.allowedManualEquipmentKinds = (manualEquipment.allowedManualEquipmentKinds ?? []).map((value) => ({
      value,
      label: translate(kindLabel(value)),
    }))
    this.selectedEquipmentKind = draft?.userInput ? draft.kind : kind
    this.$close = close
  }

  /** To be called after each change. */
  keepChanges(): void {
    const { kept } = this.modalData
    const { userInput } = this._noop
    const missingIn = (others: EquipmentRecord[], entries: EquipmentRecord[]) =>
      entries.filter((entry) => !isAmong(others, entry)).map((entry) => ({ ...entry }))
    const added = missingIn(this.$unchanged, this.equipmentCollection)
    const removed = missingIn(this.equipmentCollection, this.$unchanged)
    const quotes = [
      ...added.map(({ description }) => description),
      userInput,
      ...removed.map(({ description }) => `− ${description}`),
    ].filter(Boolean)
    if (quotes.length === 0) kept.drop()
    else kept.note({ added, removed, userInput, kind: this.selectedEquipmentKind }, quotes.join(', '))
  }

  canAddEquipment(description: string): boolean {
    return !this.equipmentCollection.some((entry) => entry.description?.toLowerCase() === description.toLowerCase())
  }

  /** While the user types only Tab and Enter add. */
  addUserEquipment(event: Pick<KeyboardEvent, 'key'> | undefined, kind: string, description: string): void {
    if (description.trim() === '' || !this.canAddEquipment(description)) return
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
    this.keepChanges()
    const manualEquipment: ManualLists = {}
    for (const entry of this.equipmentCollection) (manualEquipment[entry.kind ?? ''] ??= []).push(entry)
    // An empty list makes the server remove the entries of that kind.
    for (const { value } of this.allowedManualEquipmentKinds) manualEquipment[value] ??= []
    this.$close({ manualEquipment })
  }

  close(): void {
    this.modalData.kept.drop()
    this.$close(false)
  }
}
