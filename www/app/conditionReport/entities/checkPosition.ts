import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import { TranslatableEntity, type Translations } from '../../entities/translatableEntity.ts'
import { isChecked } from '../findingsFormula.ts'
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
    return Boolean(this.data.mandatory) && !(this.data.edited && this.isChecked())
  }

  /** A light that was tapped and taken back leaves nothing that the report could show. */
  isChecked(): boolean {
    const comments = [this.data.comment, ...Object.values(this.getPropertyTranslations('comment'))]
    return isChecked(this.data, comments, this.data.images?.length ?? 0)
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

  /** Takes out what `appendToComment` has put there. Tells whether there was anything. */
  removeFromComment(texts: Translations): boolean {
    const found = this.getAvailableLanguages()
      .getLocales()
      .flatMap((locale) => {
        const language = locale.getKey()
        const [comment, text] = [`, ${this.getPropertyTranslation('comment', language) ?? ''}, `, texts[language]]
        const start = text ? comment.lastIndexOf(`, ${text}, `) : -1
        return start < 0 ? [] : { language, rest: comment.slice(0, start) + comment.slice(start + text!.length + 2) }
      })
    for (const { language, rest } of found) this.setPropertyTranslation('comment', rest.slice(2, -2), language)
    return found.length > 0
  }
}
