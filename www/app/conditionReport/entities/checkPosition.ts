import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import { TranslatableEntity, type Translations } from '../../entities/translatableEntity.ts'
import type { PositionRecord } from '../types.ts'
import { CheckPositionTextBlocksCollection } from './textBlocks.ts'

/** One inspected item of a condition report. */
export class CheckPosition extends TranslatableEntity(EntitySkeleton<PositionRecord>) {
  declare data: PositionRecord

  constructor(record?: Partial<PositionRecord>) {
    super({
      client_id: '',
      id: '',
      image_upload_available: true,
      repair_costs_available: true,
      textblocks: [],
      title: '',
      repair_cost_total: null,
      value_red_there_of_above_average: null,
      dealer_proc_price_considered: null,
      ...record,
    })
  }

  /** To be called once the languages are set. */
  initTextBlocks(): this {
    const [languages, defaultLanguage] = [this.getAvailableLanguages(), this.getDefaultLanguage()]
    const textBlocks = new CheckPositionTextBlocksCollection(this.data.textblocks, languages, defaultLanguage)
    return this.setAttachment('textBlocks', textBlocks)
  }

  getTextBlocks(): CheckPositionTextBlocksCollection | undefined {
    return this.getAttachment('textBlocks')
  }

  /** No document is made before the user has seen to it. */
  isOpen(): boolean {
    return Boolean(this.data.mandatory && !this.data.edited)
  }

  /** Each of the position's languages gets its text behind its comment. */
  appendToComment(texts: Translations): this {
    for (const locale of this.getAvailableLanguages().getLocales()) {
      const language = locale.getKey()
      const [old, text] = [this.getPropertyTranslation('comment', language), texts[language]]
      if (text) this.setPropertyTranslation('comment', old ? `${old}, ${text}` : text, language)
    }
    return this
  }
}
