import type { IdentificationOption } from '../identification/types.ts'
import { OptionField } from './optionField.ts'

export interface FieldFns {
  retrieveFn: (key: string) => Promise<IdentificationOption[]>
  /** Rejects unless the choice is stored. */
  storeFn: (field: GenericIdentificationField) => Promise<{ data?: unknown } | void>
}

/** The message key of a field's label. */
export const identFieldLabel = (key: string): string => `case.vehicle.hgv.identField.${key}`

/** One step of a search tree whose owner knows where options come from and where choices go. */
export class GenericIdentificationField extends OptionField {
  show = true
  /** It was added beyond the initial fields. */
  volatile = false
  valuePath = ''
  codePath = ''
  retrieveFn: FieldFns['retrieveFn']
  storeFn: FieldFns['storeFn']
  private newestRequest = 0

  constructor(key: string, { retrieveFn, storeFn }: FieldFns) {
    super(key)
    this.retrieveFn = retrieveFn
    this.storeFn = storeFn
  }

  /** A late answer to an earlier request is dropped: it lists the options of a choice that has been changed since. */
  async retrieveOptions(): Promise<this> {
    const request = ++this.newestRequest
    this.loading = true
    try {
      const options = await this.retrieveFn(this.key)
      return request === this.newestRequest ? this.setOptions(options) : this
    } finally {
      if (request === this.newestRequest) this.loading = false
    }
  }

  store(): ReturnType<FieldFns['storeFn']> {
    return this.storeFn(this)
  }

  /** Changes to the copy leave this field as it is. */
  copy(): GenericIdentificationField {
    return Object.assign(new GenericIdentificationField(this.key, this), this, { options: [...this.options] })
  }

  getFirstOption(): IdentificationOption | undefined {
    return this.options[0]
  }

  setSelectedValue(value: string): this {
    return this.setSelected(this.selected && { ...this.selected, value })
  }

  setVolatile(volatile: boolean): this {
    this.volatile = volatile
    return this
  }

  isVolatile(): boolean {
    return this.volatile
  }

  setValuePath(valuePath: string): this {
    this.valuePath = valuePath
    return this
  }

  getValuePath(): string {
    return this.valuePath
  }

  setCodePath(codePath: string): this {
    this.codePath = codePath
    return this
  }

  getCodePath(): string {
    return this.codePath
  }

  setRetrieveFn(retrieveFn: FieldFns['retrieveFn']): this {
    this.retrieveFn = retrieveFn
    return this
  }

  getRetrieveFn(): FieldFns['retrieveFn'] {
    return this.retrieveFn
  }

  setStoreFn(storeFn: FieldFns['storeFn']): this {
    this.storeFn = storeFn
    return this
  }

  getStoreFn(): FieldFns['storeFn'] {
    return this.storeFn
  }
}
