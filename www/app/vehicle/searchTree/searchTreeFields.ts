import type { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import type { Code, IdentificationOption } from '../identification/types.ts'
import type { GenericIdentificationField as Field } from './genericIdentificationField.ts'
import type { GenericIdentificationFields } from './genericIdentificationFields.ts'
import type { GenericSearchTree } from './genericSearchTree.ts'

export type TreeTarget = Pick<EntitySkeleton<object>, 'getProperty' | 'setProperties'>
/** The catalogue's own texts by field key. */
export type FieldDefaults = Record<string, string | undefined>

interface SearchTreeOptions {
  getTargetEntityFn: () => TreeTarget
  newFieldFn: (key: string, volatile?: boolean) => Field
  /** Its values are the keys of all fields that the target can hold. */
  availableFields: Readonly<Record<string, string>>
  /** The keys of a fresh tree, in their order. */
  initialFields: readonly string[]
  /** Takes the choices of these fields back on the server. */
  deleteFieldsFn?: (fields: Field[]) => Promise<unknown>
  /** Gets the answer to a store, which is otherwise merged into the target. */
  onFieldStoredFn?: (answer: unknown) => void
  /** The tree is complete, or can go no further. */
  onTreeEndFn?: (tree: GenericSearchTree) => unknown
  editFieldsFn?: (fields: Field[], defaults: FieldDefaults) => Promise<Field[] | 'USER_CANCEL'>
}

/** How a search tree gets its fields, and fills them from what its target holds. Nothing here stores. */
export abstract class SearchTreeFields {
  readonly fields: GenericIdentificationFields
  readonly options: SearchTreeOptions
  /** The options did not come when the open tree was last filled. */
  hasFailedToLoad = false

  constructor(fields: GenericIdentificationFields, options: SearchTreeOptions) {
    this.fields = fields
    this.options = options
  }

  getTargetEntity(): TreeTarget {
    return this.options.getTargetEntityFn()
  }

  getAvailableFieldsMap(): SearchTreeOptions['availableFields'] {
    return this.options.availableFields
  }

  getInitialFields(): readonly string[] {
    return this.options.initialFields
  }

  newField(key: string, volatile = false): Field {
    return this.options.newFieldFn(key, volatile)
  }

  getFieldsCollection(): GenericIdentificationFields {
    return this.fields
  }

  setFieldsCollection(fields: Field[]): this {
    this.fields.setFields(fields)
    return this
  }

  setDefaultFieldsCollection(): this {
    return this.setFieldsCollection(this.getInitialFields().map((key) => this.newField(key)))
  }

  /** For a target that is not locked. An only option is shown as chosen, though it is not stored. */
  async populateSearchTreeFullData(preserveFieldsWithoutOptions = false): Promise<this> {
    this.hasFailedToLoad = false
    this.setDefaultFieldsCollection()
    try {
      await this.fields.retrieveVolatileFields((key) => this.newField(key, true))
      await this.fields.retrieveOptions()
    } catch (failure) {
      this.hasFailedToLoad = true
      throw failure
    }
    const fields = this.fields.getFields()
    for (const field of fields) {
      const stored = this.getStoredOption(field)
      if (stored.key) field.setSelected(stored)
      else if (field.getOptionsCount() === 1) field.setSelected(field.getFirstOption())
    }
    if (preserveFieldsWithoutOptions) return this
    return this.setFieldsCollection(fields.filter((field) => field.isSelected() || field.hasOptions()))
  }

  /** For a locked target: only the fields that it has a text for. */
  populateFieldsFromEntityData(): this {
    for (const key of Object.values(this.getAvailableFieldsMap())) {
      const field = this.newField(key)
      const stored = this.getStoredOption(field)
      if (stored.value) this.fields.addField(field.addOption(stored).setSelected(stored).disable())
    }
    return this
  }

  /** Offers the first field, and the second too where the target holds one of the first one's options. */
  async populateNextEmptyFieldFromEntityData(): Promise<this> {
    const first = await this.setDefaultFieldsCollection().fields.getNextEmptyField()?.retrieveOptions()
    const stored = first && this.getStoredOption(first)
    if (!stored?.key || !first?.hasOption(stored)) return this
    first.setSelected(stored)
    await this.fields.getNextEmptyField()?.retrieveOptions()
    return this
  }

  getStoredOption(field: Field): IdentificationOption {
    const target = this.getTargetEntity()
    return {
      key: target.getProperty<Code | null>(field.codePath) ?? undefined,
      value: target.getProperty<string | null>(field.valuePath) ?? '',
    }
  }
}
