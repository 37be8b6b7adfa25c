import type { Code } from '../identification/types.ts'
import type { GenericIdentificationField as Field } from './genericIdentificationField.ts'
import { SearchTreeFields, type FieldDefaults } from './searchTreeFields.ts'

/**
 * Identifies something step by step: a choice is stored at once, the later choices are taken back, and the next field is offered. The
 * tree knows no addresses; its owner hands in the requests and locks the target at the end.
 */
export class GenericSearchTree extends SearchTreeFields {
  /** The field whose choice is being followed up, or where that has failed. What the fields after it offer is out of date. */
  pendingField: Field | undefined = undefined
  private isEnding = false
  private running = 0
  private newestChoice = 0

  /** Resolves when the tree waits for the user again or has ended, and rejects with what stopped it. A newer choice calls it off. */
  async handleFieldSelected(field: Field): Promise<void> {
    const choice = ++this.newestChoice
    const isNewest = (): boolean => choice === this.newestChoice
    this.running++
    try {
      await this.follow(field, isNewest)
      if (isNewest()) this.pendingField = undefined
    } finally {
      this.running--
    }
  }

  async handleSearchTreeEnd(): Promise<void> {
    this.isEnding = true
    try {
      await this.options.onTreeEndFn?.(this)
    } finally {
      this.isEnding = false
    }
  }

  isBusy(): boolean {
    return this.running > 0 || this.fields.isLoading()
  }

  canChoose(field: Field): boolean {
    const isOutOfDate = this.pendingField && this.fields.getNextFields(this.pendingField).includes(field)
    return field.hasOptions() && !(field.disabled || field.loading || isOutOfDate || this.isEnding)
  }

  /**
   * The choice from which an open tree can go on although no list has anything left to ask: one that a failure has stopped at, an
   * only option that is shown but not stored, or the last one of a target that was unlocked.
   */
  getFieldToResume(): Field | undefined {
    if (this.isBusy()) return undefined
    if (this.pendingField) return this.pendingField.isSelected() ? this.pendingField : undefined
    const chosen = this.fields.getSelectedFields()
    const target = this.getTargetEntity()
    const unstored = chosen.find((field) => target.getProperty<Code>(field.codePath) !== field.getSelectedKey())
    return unstored ?? (this.fields.getNextEmptyField()?.hasOptions() ? undefined : chosen.at(-1))
  }

  /** Lets the user change the texts of the choices; the codes stay. A text that could not be stored is there at the next try. */
  async editSearchTreeFields(fields: Field[], defaults: FieldDefaults): Promise<void> {
    const edited = (await this.options.editFieldsFn?.(fields, defaults)) ?? 'USER_CANCEL'
    if (edited === 'USER_CANCEL') return
    await Promise.all(
      edited.map(async (copy) =>
        this.fields
          .getField(copy.key)
          ?.setSelectedValue(copy.getSelectedValue() ?? '')
          .store(),
      ),
    )
  }

  private async follow(field: Field, isNewest: () => boolean): Promise<void> {
    this.pendingField = field
    const { selected } = field
    const answer = await field.store().catch((failure: unknown) => {
      if (field.selected === selected) this._couldNotStoreField(field)
      throw failure
    })
    if (this.options.onFieldStoredFn) this.options.onFieldStoredFn(answer)
    else this.getTargetEntity().setProperties(answer?.data)
    if (isNewest()) await this._resetNextFields(field)
    if (isNewest()) await this._defineNextField(field, isNewest)
  }

  private async _resetNextFields(field: Field): Promise<void> {
    this.restoreFieldsAfter(field)
    const following = this.fields.getNextFields(field)
    if (following.length > 0) await this.options.deleteFieldsFn?.(following)
    for (const next of following) next.setSelected(undefined).clearOptions()
  }

  /** A field that had nothing to offer after the former choice may be needed after this one. */
  private restoreFieldsAfter(field: Field): void {
    const keys = this.getInitialFields()
    if (!keys.includes(field.key)) return
    const later = keys.slice(keys.indexOf(field.key) + 1).map((key) => this.fields.getField(key) ?? this.newField(key))
    const earlier = this.fields.getFields().slice(0, this.fields.getFieldIdx(field.key) + 1)
    this.setFieldsCollection([...earlier, ...later, ...this.fields.getVolatileFields()])
  }

  private async _defineNextField(field: Field, isNewest: () => boolean): Promise<void> {
    for (const next of this.fields.getNextFields(field)) {
      await next.retrieveOptions()
      if (!isNewest() || next.getOptionsCount() > 1) return
      if (next.hasOptions()) return this.follow(next.setSelected(next.getFirstOption()), isNewest)
      this.fields.deleteField(next)
    }
    await this.handleSearchTreeEnd()
  }

  private _couldNotStoreField(field: Field): void {
    field.setSelected(undefined)
    console.warn('Vehicle identification error', 'Error saving identification field. Try again later.')
  }
}
