import type { IdentificationOption } from '../identification/types.ts'

/** What the fields of all search trees share, whether they identify a vehicle, a body or an aggregate. */
export abstract class OptionField {
  readonly key: string
  options: IdentificationOption[] = []
  selected: IdentificationOption | undefined = undefined
  loading = false
  /** It takes free text instead of a choice. */
  flat = false
  /** The typed text of a flat field. */
  value = ''
  disabled = false
  requires: string[] = []
  /** Where the record keeps the catalogue's own text for the choice. */
  defaultValuePath = ''

  constructor(key: string) {
    this.key = key
  }

  /** Dotted paths of the chosen text and of its code. */
  abstract getValuePath(): string
  abstract getCodePath(): string

  abstract retrieveOptions(): Promise<unknown>

  /** What stands in the record once the field is stored. */
  getStoredText(): string | undefined {
    return this.flat ? this.value : this.getSelectedValue()
  }

  isSelected(): boolean {
    return this.selected?.key !== undefined && this.selected.key !== false
  }

  getSelectedKey(): IdentificationOption['key'] {
    return this.selected?.key
  }

  getSelectedValue(): string | undefined {
    return this.selected?.value
  }

  addOption(option: IdentificationOption): this {
    this.options.push(option)
    return this
  }

  clearOptions(): this {
    return this.setOptions([])
  }

  hasOptions(): boolean {
    return this.options.length > 0
  }

  hasOption(option: IdentificationOption): boolean {
    return this.options.some(({ key }) => key === option.key)
  }

  getOptionsCount(): number {
    return this.options.length
  }

  getKey(): string {
    return this.key
  }

  setOptions(options: IdentificationOption[]): this {
    this.options = options
    return this
  }

  getOptions(): IdentificationOption[] {
    return this.options
  }

  setSelected(selected: IdentificationOption | undefined): this {
    this.selected = selected
    return this
  }

  getSelected(): IdentificationOption | undefined {
    return this.selected
  }

  setFlat(flat: boolean): this {
    this.flat = flat
    return this
  }

  isFlat(): boolean {
    return this.flat
  }

  setLoading(loading: boolean): this {
    this.loading = loading
    return this
  }

  isLoading(): boolean {
    return this.loading
  }

  setRequired(requires: string[]): this {
    this.requires = requires
    return this
  }

  getRequired(): string[] {
    return this.requires
  }

  disable(): this {
    this.disabled = true
    return this
  }

  enable(): this {
    this.disabled = false
    return this
  }

  isDisabled(): boolean {
    return this.disabled
  }

  /** Blanks name nothing. */
  hasValue(): boolean {
    return this.value.trim() !== ''
  }

  setValue(value: string): this {
    this.value = value
    return this
  }

  getValue(): string {
    return this.value
  }

  setDefaultValuePath(defaultValuePath: string): this {
    this.defaultValuePath = defaultValuePath
    return this
  }

  getDefaultValuePath(): string {
    return this.defaultValuePath
  }
}
