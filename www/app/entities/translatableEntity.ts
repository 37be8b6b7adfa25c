/*
 * Puts a layer of languages over the reading and writing of an entity's properties. Both first
 * look for an entry of translations beside the property: without one the call goes on to the base
 * class, with one it goes to the text of a single language. The path helpers build on each other,
 * from the parent's path to the entry and on to one language, so readers and writers agree on the
 * place. The texts lie in the entity's data, while the languages and the default are kept on the
 * instance.
 */
import type { EntitySkeleton } from './entitySkeleton.ts'
import { LocalesCollection } from './locales.ts'
import type { Constructor } from './mixin.ts'
import { readPath, writePath, type DataRecord } from './paths.ts'

/** Language key to text. */
export type Translations = Record<string, string>

/**
 * Lets an entity hold texts in several languages. The translations of "inner.title" lie beside it in the document, under
 * "inner._translated.title.t9n"; a property that has such an entry is translatable, and its plain value is then no longer read or
 * written. There is no fallback from one language to another.
 */
export function TranslatableEntity<Base extends Constructor<EntitySkeleton<object>>>(base: Base) {
  return class extends base {
    $isTranslatable = true
    $metaDataProperty = '_translated'
    /**
     * Starts empty, and with no languages to check every property counts as complete.
     */
    $availableLanguages = new LocalesCollection()
    /**
     * False means that no language is chosen; a translatable property then needs the language in
     * the call.
     */
    $defaultLanguage: string | false = false

    setAvailableLanguages(languages: LocalesCollection): this {
      this.$availableLanguages = languages
      return this
    }

    getAvailableLanguages(): LocalesCollection {
      return this.$availableLanguages
    }

    setDefaultLanguage(key: string | false): this {
      this.$defaultLanguage = key
      return this
    }

    getDefaultLanguage(): string | false {
      return this.$defaultLanguage
    }

    getMetaDataProperty(): string {
      return this.$metaDataProperty
    }

    /**
     * Gives "inner" for "inner.title" and an empty text for "title". Without the lower bound of 0,
     * the -1 for a missing dot would cut off the last letter and give "titl".
     */
    _getPathForProperty(path: string): string {
      return path.slice(0, Math.max(0, path.lastIndexOf('.')))
    }

    /**
     * A path without a dot comes back whole, because -1 + 1 starts the slice at 0.
     */
    _getTargetForProperty(path: string): string {
      return path.slice(path.lastIndexOf('.') + 1)
    }

    _isDeepProperty(path: string): boolean {
      return path.includes('.')
    }

    getMetaDataPropertyForPath(parentPath: string): string {
      return parentPath ? `${parentPath}.${this.$metaDataProperty}` : this.$metaDataProperty
    }

    getMetaDataForPath(parentPath: string): DataRecord | undefined {
      return readPath(this.data, this.getMetaDataPropertyForPath(parentPath))
    }

    /**
     * For "inner.title" the parent "inner" gives "inner._translated", and the last part makes it
     * "inner._translated.title". For "title" it is "_translated.title".
     */
    getMetaDataPathForProperty(path: string): string {
      return `${this.getMetaDataPropertyForPath(this._getPathForProperty(path))}.${this._getTargetForProperty(path)}`
    }

    getMetaDataPathForPropertyLanguage(path: string, language: string): string {
      return `${this.getMetaDataPathForPropertyLanguages(path)}.${language}`
    }

    getMetaDataPathForPropertyLanguages(path: string): string {
      return `${this.getMetaDataPathForProperty(path)}.t9n`
    }

    /** The server takes a translated text only whole: all translations, sent under the property's own path. */
    getPatchPathForProperty(path: string): string {
      return path
    }

    getPatchValueForProperty(path: string): { t9n: Translations } {
      return { t9n: this.getPropertyTranslations(path) }
    }

    getMetaDataByProperty(path: string): DataRecord | false {
      return readPath<DataRecord>(this.data, this.getMetaDataPathForProperty(path)) ?? false
    }

    /**
     * The entry alone decides, not its texts: one with an empty "t9n" already makes the property
     * translatable.
     */
    isPropertyTranslatable(path: string): boolean {
      return Boolean(this.getMetaDataByProperty(path))
    }

    /**
     * An empty text counts as not translated.
     */
    isPropertyTranslated(path: string, language: string): boolean {
      return Boolean(this.getPropertyTranslation(path, language))
    }

    getCalculatedCompletenessForProperty(path: string): boolean {
      return this.$availableLanguages.getLocales().every((locale) => this.isPropertyTranslated(path, locale.getKey()))
    }

    isPropertyComplete(path: string): boolean {
      return this.getCalculatedCompletenessForProperty(path)
    }

    /**
     * Writes even where no entry exists yet, and so turns a plain property into a translatable
     * one. `setProperty` never does that by itself.
     */
    setPropertyTranslation(path: string, text: unknown, language: string): this {
      writePath(this.data, this.getMetaDataPathForPropertyLanguage(path, language), text)
      return this
    }

    getPropertyTranslation(path: string, language: string): string | undefined {
      return readPath(this.data, this.getMetaDataPathForPropertyLanguage(path, language))
    }

    getPropertyDefaultTranslation(path: string): string | undefined {
      return this.$defaultLanguage ? this.getPropertyTranslation(path, this.$defaultLanguage) : undefined
    }

    /**
     * Replaces the whole set, so a language that is missing from the new translations loses its
     * text.
     */
    setPropertyTranslations(path: string, translations: Translations): this {
      writePath(this.data, this.getMetaDataPathForPropertyLanguages(path), translations)
      return this
    }

    /**
     * The empty object for a property without translations is not written to the data; adding a
     * text to it would not change the entity.
     */
    getPropertyTranslations(path: string): Translations {
      return readPath<Translations>(this.data, this.getMetaDataPathForPropertyLanguages(path)) ?? {}
    }

    /**
     * The default language steps in only when the argument is left out or undefined. If there is
     * no language at all, a translatable property stays as it is and the value is not kept.
     */
    override setProperty(path: string, value: unknown, language = this.$defaultLanguage): this {
      if (!this.isPropertyTranslatable(path)) return super.setProperty(path, value)
      return language ? this.setPropertyTranslation(path, value, language) : this
    }

    override getProperty<T = unknown>(path: string, language = this.$defaultLanguage): T | undefined {
      if (!this.isPropertyTranslatable(path)) return super.getProperty<T>(path)
      return language ? (this.getPropertyTranslation(path, language) as T | undefined) : undefined
    }
  }
}

/**
 * Shares its name with the function, so that other code can use one name for the mixin and for the
 * type of its instances.
 */
export type TranslatableEntity = InstanceType<ReturnType<typeof TranslatableEntity<typeof EntitySkeleton<object>>>>
