import type { DataRecord } from './paths.ts'
import { RecordHolder } from './recordHolder.ts'

/** What contact persons and body shops share: an edit panel and the marks of fields whose value is not valid. */
export class PartyDetail<Data extends DataRecord> extends RecordHolder<Data> {
  /** By member name: true when the page found the value invalid. */
  validationError: Record<string, boolean> = {}
  editPanelOpen: unknown = false

  loadJSON(record: Data): this {
    this.entity = record
    return this
  }

  openEditPanel(): this {
    return this.setEditPanelState(true)
  }

  closeEditPanel(): this {
    return this.setEditPanelState(false)
  }

  setEditPanelState(state: unknown): this {
    this.editPanelOpen = state
    return this
  }

  getEditPanelState(): unknown {
    return this.editPanelOpen
  }

  toggleEditPanel(): this {
    return this.setEditPanelState(this.editPanelOpen !== true)
  }

  setValid(name: string): this {
    this.validationError[name] = false
    return this
  }

  setInvalid(name: string): this {
    this.validationError[name] = true
    return this
  }
}
