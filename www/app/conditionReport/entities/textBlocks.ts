/** Prepared texts for the comment of a position. */
import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import type { LocalesCollection } from '../../entities/locales.ts'
import { TranslatableEntity } from '../../entities/translatableEntity.ts'
import { TranslatablesCollection } from '../../entities/translatablesCollection.ts'
import type { ImageCommentRecord, TextBlockRecord } from '../types.ts'

export class CheckPositionTextBlock extends TranslatableEntity(EntitySkeleton<TextBlockRecord>) {
  /**
   * `declare` only narrows the type. A real field declaration could reset `data` to undefined
   * after `super()` has filled it.
   */
  declare data: TextBlockRecord
  /** How the screen shows it; no part of the record. */
  state = 'view'

  constructor(record?: Partial<TextBlockRecord>) {
    // The record is spread last, so its values win over these defaults. A key that is present with
    // the value undefined wins as well.
    super({ client_id: '', content: '', id: '', item_id: '', sort_order: 0, title: '', ...record })
  }

  setState(state: string): this {
    // Returns the block itself, so that calls can be chained.
    this.state = state
    return this
  }

  getState(): string {
    return this.state
  }

  isState(state: string): boolean {
    return this.state === state
  }

  getContent(): string {
    return this.data.content
  }
}

export class CheckPositionTextBlocksCollection extends TranslatablesCollection<CheckPositionTextBlock> {
  constructor(
    records?: Partial<TextBlockRecord>[] | false,
    languages?: LocalesCollection,
    defaultLanguage?: string | false,
  ) {
    // The languages go to the collection before the first block is appended, so none is added to a
    // collection that does not know them yet.
    super(languages, defaultLanguage)
    // Missing records and `false` both give an empty collection.
    for (const record of records || []) this.appendItem(new CheckPositionTextBlock(record))
  }
}

/** A text about photos; it fits every position. */
export class CheckPositionItemComment extends TranslatableEntity(EntitySkeleton<ImageCommentRecord>) {}

export class CheckPositionItemCommentsCollection extends TranslatablesCollection<CheckPositionItemComment> {
  constructor(records?: ImageCommentRecord[] | false, languages?: LocalesCollection, defaultLanguage?: string | false) {
    super(languages, defaultLanguage)
    // As with the text blocks, `false` counts as no records, and the given order is kept.
    for (const record of records || []) this.appendItem(new CheckPositionItemComment(record))
  }
}
