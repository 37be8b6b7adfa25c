/*
 * Keeps the ordered fields of a search tree and answers questions about their order, their choices
 * and their options. Position carries the meaning: what comes next, and what has to be taken back
 * after a choice, follows from the index in one array. Most lookups go by key, so they also work
 * with a field object from before a rebuild; `getNextField` goes by identity and does not.
 */
import type { OptionField } from './optionField.ts'

const keyOf = (field: OptionField | string): string => (typeof field === 'string' ? field : field.key)

async function optionsOf<Field extends OptionField>(field: Field | undefined): Promise<Field | undefined> {
  // Inside an async function this becomes a rejection, so callers meet it in their `catch` like a
  // failed request.
  if (!field) throw new Error('The search tree has no further field')
  return (await field.retrieveOptions()) ? field : undefined
}

/** The fields of a search tree in their order. Each depends on the choices before it. */
export class FieldList<Field extends OptionField> {
  fields: Field[] = []

  setFields(fields: Field[]): this {
    this.fields = fields
    return this
  }

  getFields(): Field[] {
    return this.fields
  }

  addField(field: Field): this {
    this.fields.push(field)
    return this
  }

  deleteField(field: Field | string): this {
    const index = this.getFieldIdx(keyOf(field))
    // Without the check an unknown key would give -1, and `splice(-1, 1)` would remove the last
    // field.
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

  getField(key: string): Field | undefined {
    // For an unknown key this reads index -1, which is `undefined` in an array.
    return this.fields[this.getFieldIdx(key)]
  }

  getFieldIdx(key: string): number {
    return this.fields.findIndex((field) => field.key === key)
  }

  getSelectedFields(): Field[] {
    return this.fields.filter((field) => field.isSelected())
  }

  allSelected(): boolean {
    // An empty list counts as fully selected.
    return this.fields.every((field) => field.isSelected())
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

  isFieldLast(field: Field | string): boolean {
    return this.getLastField()?.key === keyOf(field)
  }

  /** Looks for the very object: a field of a tree that has been rebuilt since has no next one. */
  getNextField(field: Field): Field | undefined {
    const index = this.fields.indexOf(field)
    return index < 0 ? undefined : this.fields[index + 1]
  }

  getNextFields(field: Field): Field[] {
    const index = this.getFieldIdx(field.key)
    // The slice is a copy, so `GenericSearchTree` can delete fields from the list while it loops
    // over the result.
    return index < 0 ? [] : this.fields.slice(index + 1)
  }

  getNextEmptyField(): Field | undefined {
    return this.fields.find((field) => !field.isSelected())
  }

  getLastField(): Field | undefined {
    return this.fields.at(-1)
  }

  async retrieveOptions(): Promise<void> {
    await Promise.all(this.fields.map((field) => field.retrieveOptions()))
  }

  retrieveNextFieldOptions(field: Field): Promise<Field | undefined> {
    return optionsOf(this.getNextField(field))
  }

  retrieveNextEmptyFieldOptions(): Promise<Field | undefined> {
    return optionsOf(this.getNextEmptyField())
  }
}
