/*
 * Keeps the items of a collection on the same languages and the same default as the collection. An
 * item gets both when it enters through one of the methods here, and the two setters pass later
 * changes on to the items already held. The collection of languages is shared and not copied, so a
 * change inside it is seen by every item that holds it.
 */
import { EntityCollection, type CollectionItem } from './entityCollection.ts'
import { LocalesCollection } from './locales.ts'

/**
 * Lists just what the collection calls on its items, so they need not come from one particular
 * class.
 */
interface TranslatableItem extends CollectionItem {
  setAvailableLanguages(languages: LocalesCollection): unknown
  setDefaultLanguage(key: string | false): unknown
}

/** A collection that hands its languages to every item. */
export class TranslatablesCollection<Item extends TranslatableItem = TranslatableItem> extends EntityCollection<Item> {
  $isTranslatable = true
  $availableLanguages: LocalesCollection
  $defaultLanguage: string | false

  constructor(languages = new LocalesCollection(), defaultLanguage: string | false = false) {
    super()
    this.$availableLanguages = languages
    this.$defaultLanguage = defaultLanguage
  }

  setAvailableLanguages(languages: LocalesCollection): this {
    this.$availableLanguages = languages
    for (const item of this.items) item.setAvailableLanguages(languages)
    return this
  }

  getAvailableLanguages(): LocalesCollection {
    return this.$availableLanguages
  }

  setDefaultLanguage(key: string | false): this {
    this.$defaultLanguage = key
    for (const item of this.items) item.setDefaultLanguage(key)
    return this
  }

  getDefaultLanguage(): string | false {
    return this.$defaultLanguage
  }

  override appendItem(item: Item): this {
    return super.appendItem(withLanguages(this, item))
  }

  /** Inserts the item before the one at the position. */
  addItem(item: Item, position: number): this {
    // As with any splice, a position past the end appends the item, and a negative one counts from
    // the end.
    this.items.splice(position, 0, withLanguages(this, item))
    return this
  }

  override prependItem(item: Item): this {
    return super.prependItem(withLanguages(this, item))
  }

  override setItem(position: number, item: Item): this {
    return super.setItem(position, withLanguages(this, item))
  }
}

/**
 * Overwrites languages that the item had before, so it must not be given its own until it is in
 * the collection.
 */
function withLanguages<Item extends TranslatableItem>(collection: TranslatablesCollection<Item>, item: Item): Item {
  item.setAvailableLanguages(collection.getAvailableLanguages())
  item.setDefaultLanguage(collection.getDefaultLanguage())
  return item
}
