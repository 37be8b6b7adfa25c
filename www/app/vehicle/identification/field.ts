import type { CaseAnswer } from '../../entities/case.ts'
import { OptionField } from '../searchTree/optionField.ts'
import { MARKET_INDEX_FIELD } from './constants.ts'
import type { VehicleIdentificationHelperService } from './helperService.ts'
import type { VehicleFlags } from './types.ts'

type Helper = VehicleIdentificationHelperService
type OptionsEndpoint = ReturnType<Helper['getFieldResource']>

/** A choice among options that the server computes from what the case holds. */
export abstract class ChoiceField extends OptionField {
  readonly $helper: Helper
  readonly $options: VehicleFlags
  caseId: string
  /** Dotted path of the chosen text. */
  caseProperty: string
  classification = false

  constructor(helper: Helper, key: string, caseId: string, caseProperty: string, flags?: Partial<VehicleFlags>) {
    super(key)
    this.$helper = helper
    this.$options = { phantom: false, uvt: false, ...flags }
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

  getValuePath(): string {
    return this.caseProperty
  }

  getCodePath(): string {
    return this.getCaseCodeProperty()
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

  setClassification(classification: boolean): this {
    this.classification = classification
    return this
  }

  isClassification(): boolean {
    return this.classification
  }
}

/** One step of a search tree. */
export class IdentificationField extends ChoiceField {
  show = true

  protected getEndpoint(): OptionsEndpoint {
    return this.$helper.getFieldResource(this.key, this.$options.phantom, this.$options.uvt)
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
