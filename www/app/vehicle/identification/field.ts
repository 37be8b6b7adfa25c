import type { CaseAnswer } from '../../entities/case.ts'
import { MARKET_INDEX_FIELD } from './constants.ts'
import type { VehicleIdentificationHelperService } from './helperService.ts'
import type { IdentificationOption, VehicleFlags } from './types.ts'

type Helper = VehicleIdentificationHelperService
type OptionsEndpoint = ReturnType<Helper['getFieldResource']>

/** A choice among options that the server computes from what the case holds. */
export abstract class ChoiceField {
  readonly $helper: Helper
  readonly $options: VehicleFlags
  readonly key: string
  caseId: string
  /** Dotted path of the chosen text. */
  caseProperty: string
  options: IdentificationOption[] = []
  selected: IdentificationOption | undefined = undefined
  loading = false
  /** It takes free text instead of a choice. */
  flat = false
  classification = false
  disabled = false
  requires: string[] = []

  constructor(helper: Helper, key: string, caseId: string, caseProperty: string, flags?: Partial<VehicleFlags>) {
    this.$helper = helper
    this.$options = { phantom: false, uvt: false, ...flags }
    this.key = key
    this.caseId = caseId
    this.caseProperty = caseProperty
  }

  protected abstract getEndpoint(): OptionsEndpoint

  /** Leaves the selection as it is. Resolves without the field when the answer has no list. */
  async retrieveOptions(): Promise<this | undefined> {
    this.loading = true
    try {
      const answer = await this.getEndpoint()?.get({ id: this.caseId })
      return answer?.content ? this.setOptions(answer.content) : undefined
    } finally {
      this.loading = false
    }
  }

  store(): Promise<CaseAnswer> {
    return this.$helper.storeIdentificationFieldToCase(this)
  }

  /** What stands in the case once the field is stored. */
  getStoredText(): string | undefined {
    return this.getSelectedValue()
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

  getCaseCodeProperty(): string {
    return `${this.caseProperty}_code`
  }

  setCaseId(caseId: string): this {
    this.caseId = caseId
    return this
  }

  getCaseId(): string {
    return this.caseId
  }

  setCaseProperty(caseProperty: string): this {
    this.caseProperty = caseProperty
    return this
  }

  getCaseProperty(): string {
    return this.caseProperty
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

  setClassification(classification: boolean): this {
    this.classification = classification
    return this
  }

  isClassification(): boolean {
    return this.classification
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
}

/** One step of a search tree. */
export class IdentificationField extends ChoiceField {
  show = true
  /** The typed text of a flat field. */
  value = ''
  /** Where the case keeps the catalogue's own text for the choice. */
  defaultValuePath = ''

  protected getEndpoint(): OptionsEndpoint {
    return this.$helper.getFieldResource(this.key, this.$options.phantom, this.$options.uvt)
  }

  override getStoredText(): string | undefined {
    return this.flat ? this.value : this.getSelectedValue()
  }

  hasValue(): boolean {
    return this.value !== ''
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

/** The market for which an identified vehicle was built. It is shown only when there is something to show. */
export class MarketIndexField extends ChoiceField {
  shown = false

  constructor(helper: Helper, caseId: string, flags?: Partial<VehicleFlags>) {
    super(helper, MARKET_INDEX_FIELD, caseId, helper.getFieldValuePathByKey(MARKET_INDEX_FIELD), flags)
  }

  protected getEndpoint(): OptionsEndpoint {
    return this.$helper.getMarketIndexesResource(this.$options.phantom, this.$options.uvt)
  }

  show(): this {
    this.shown = true
    return this
  }

  hide(): this {
    this.shown = false
    return this
  }

  isShown(): boolean {
    return this.shown
  }
}
