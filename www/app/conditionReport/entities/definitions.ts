/** The groups of positions: as they are printed, and as they are worked through. */
import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import type { LocalesCollection } from '../../entities/locales.ts'
import { TranslatableEntity } from '../../entities/translatableEntity.ts'
import { TranslatablesCollection } from '../../entities/translatablesCollection.ts'
import type { DefinitionRecord } from '../types.ts'
import { CheckPosition } from './checkPosition.ts'

/** Its record's `items` are positions, without the wrappers in which the server sends them. */
class Definition extends TranslatableEntity(EntitySkeleton<DefinitionRecord<CheckPosition>>) {
  declare data: DefinitionRecord<CheckPosition>

  constructor(record: Partial<DefinitionRecord> = {}) {
    // Unwraps each position. `mandatory` and `sort_order` come from the wrapper and win over
    // entries of the same name in `data`; a missing `mandatory` becomes false.
    const items = (record.items ?? []).map(
      ({ data, mandatory, sort_order }) => new CheckPosition({ ...data, mandatory: Boolean(mandatory), sort_order }),
    )
    // `items` stands after the spread, or the wrappers in `record` would replace the positions
    // just built.
    super({ client_id: '', id: '', scheme_id: '', title: '', ...record, items })
  }

  override setAvailableLanguages(languages: LocalesCollection): this {
    // Text blocks are built from the languages and the default language together, so each of the
    // two setters builds them anew. After both calls they match, whichever came first.
    for (const position of this.data.items) position.setAvailableLanguages(languages).initTextBlocks()
    return super.setAvailableLanguages(languages)
  }

  override setDefaultLanguage(key: string | false): this {
    // Reaches the positions before the definition itself; they do not look up to it for their
    // language.
    for (const position of this.data.items) position.setDefaultLanguage(key).initTextBlocks()
    return super.setDefaultLanguage(key)
  }
}

export class PrintDefinition extends Definition {}
export class ProcessDefinition extends Definition {}

/**
 * False stands for no records and, like undefined, gives an empty collection.
 */
type Records = Partial<DefinitionRecord>[] | false

export class PrintDefinitionsCollection extends TranslatablesCollection<PrintDefinition> {
  constructor(records?: Records, languages?: LocalesCollection, defaultLanguage?: string | false) {
    super(languages, defaultLanguage)
    for (const record of records || []) this.appendItem(new PrintDefinition(record))
  }
}

export class ProcessDefinitionsCollection extends TranslatablesCollection<ProcessDefinition> {
  constructor(records?: Records, languages?: LocalesCollection, defaultLanguage?: string | false) {
    super(languages, defaultLanguage)
    // Appended one by one after `super`, so the collection keeps the order of the records.
    for (const record of records || []) this.appendItem(new ProcessDefinition(record))
  }
}
