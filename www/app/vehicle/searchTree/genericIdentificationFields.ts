/*
 * Extends the ordered field list by volatile fields, which are not fixed beforehand but named by
 * an answer to the current state of the tree. They are appended behind the existing fields and
 * carry a flag, by which they are later counted, picked out or removed.
 */
import { FieldList } from './fieldList.ts'
import type { GenericIdentificationField } from './genericIdentificationField.ts'

/** The `value` of each entry is the key of a further field. */
type RetrieveVolatileFields = (fields: GenericIdentificationFields) => Promise<{ content?: { value: string }[] }>

export class GenericIdentificationFields extends FieldList<GenericIdentificationField> {
  retrieveVolatileFieldsFn: RetrieveVolatileFields | false

  constructor(options: { retrieveVolatileFieldsFn?: RetrieveVolatileFields } = {}) {
    super()
    this.retrieveVolatileFieldsFn = options.retrieveVolatileFieldsFn ?? false
  }

  setRetrieveVolatileFieldsFn(retrieve: RetrieveVolatileFields | false): this {
    this.retrieveVolatileFieldsFn = retrieve
    return this
  }

  getRetrieveVolatileFieldsFn(): RetrieveVolatileFields | false {
    return this.retrieveVolatileFieldsFn
  }

  /** Appends the further fields that the server names, if there is a way to ask for them. */
  async retrieveVolatileFields(
    newField: (key: string) => GenericIdentificationField,
  ): Promise<GenericIdentificationField[]> {
    // With no function set, `content` falls back to an empty list and the fields stay as they are.
    const { content = [] } = this.retrieveVolatileFieldsFn ? await this.retrieveVolatileFieldsFn(this) : {}
    // `hasField` is asked anew for each entry, so a key that is present already or named twice is
    // added once at most.
    for (const { value } of content) if (!this.hasField(value)) this.addField(newField(value).setVolatile(true))
    return this.fields
  }

  getVolatileFields(): GenericIdentificationField[] {
    return this.fields.filter((field) => field.isVolatile())
  }

  volatileFieldsCount(): number {
    return this.getVolatileFields().length
  }

  hasVolatileFields(): boolean {
    return this.volatileFieldsCount() > 0
  }

  deleteVolatileFields(): this {
    // Builds a new array, so one obtained from `getFields` before still holds the volatile fields.
    return this.setFields(this.fields.filter((field) => !field.isVolatile()))
  }
}
