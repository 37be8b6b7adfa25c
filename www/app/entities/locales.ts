/*
 * Wraps the language documents of a document in `Locale` objects and keeps them in an ordered
 * list. Lookups by property yield a position, and reading or deleting builds on that position,
 * with -1 for no match. `getLocales` and `getSelected` hand out the very locales of the list,
 * while the array, object and collection exports carry copies of their data.
 */
import { EntitySkeleton } from './entitySkeleton.ts'
import { removeAt, replaceAt } from './lists.ts'
import { clone, type DataRecord } from './paths.ts'

export interface LocaleData {
  /** The language, such as "de_DE". */
  key: string
  /** The document is written in this language. */
  selected?: boolean
  /** The document template chosen for the language. */
  template_code?: string | null
  /**
   * Unknown because `setDefault` stores any truthy value it is given.
   */
  locale_default?: unknown
  [name: string]: unknown
}

/** One language of a document. */
export class Locale extends EntitySkeleton<DataRecord> {
  constructor(data: DataRecord = {}) {
    super(data)
  }

  getKey(): string {
    return this.getProperty<string>('key') ?? ''
  }

  isSelected(): boolean {
    return Boolean(this.getProperty('selected'))
  }

  isTemplateSelected(): boolean {
    return Boolean(this.getProperty('template_code'))
  }

  /**
   * A falsy value is replaced by true, so the call marks the locale whatever it gets. It touches
   * this locale alone; another default in the collection stays until `unsetDefault` is called on
   * it.
   */
  setDefault(value?: unknown): true {
    this.setProperty('locale_default', value || true)
    return true
  }

  unsetDefault(): true {
    this.setProperty('locale_default', false)
    return true
  }

  isDefault(): boolean {
    return Boolean(this.getProperty('locale_default'))
  }
}

/** The languages of a document. A copy of a collection is `new LocalesCollection(collection.getLocalesAsArray())`. */
export class LocalesCollection {
  locales: Locale[] = []

  constructor(documents?: LocaleData[]) {
    this.init(documents)
  }

  /**
   * Adds to the locales already there; call `deleteLocales` first to start afresh.
   */
  init(documents?: LocaleData[]): this {
    for (const document of documents ?? []) this.appendLocale(new Locale(document))
    return this
  }

  getLocaleIndexByKey(key: string): number {
    return this.getLocaleIndexByPropertyValue('key', key)
  }

  /**
   * Compares strictly and stops at the first match, so of two locales with the same value the
   * earlier one wins.
   */
  getLocaleIndexByPropertyValue(path: string, value: unknown): number {
    return this.locales.findIndex((locale) => locale.getProperty(path) === value)
  }

  getLocaleByKey(key: string): Locale | undefined {
    // For an unknown key the position is -1, and reading that member of the array gives undefined.
    return this.locales[this.getLocaleIndexByKey(key)]
  }

  getLocaleByPropertyValue(path: string, value: unknown): Locale | undefined {
    return this.locales[this.getLocaleIndexByPropertyValue(path, value)]
  }

  getLocalesCountByPropertyValue(path: string, value: unknown): number {
    return this.getLocalesByPropertyValue(path, value).length
  }

  getLocalesByPropertyValue(path: string, value: unknown): Locale[] {
    return this.locales.filter((locale) => locale.getProperty(path) === value)
  }

  /**
   * A position equal to the count appends; one beyond it, or a negative one, changes nothing.
   */
  setLocale(position: number, locale: Locale): this {
    replaceAt(this.locales, position, locale)
    return this
  }

  getLocale(position: number): Locale | undefined {
    return this.locales[position]
  }

  /**
   * Takes over the array itself, so later additions and deletions show in the caller's array too.
   */
  setLocales(locales: Locale[]): this {
    this.locales = locales
    return this
  }

  getLocales(): Locale[] {
    return this.locales
  }

  addLocale(locale: Locale, position: number): this {
    this.locales.splice(position, 0, locale)
    return this
  }

  appendLocale(locale: Locale): this {
    this.locales.push(locale)
    return this
  }

  prependLocale(locale: Locale): this {
    this.locales.unshift(locale)
    return this
  }

  deleteLocale(position: number): this {
    removeAt(this.locales, position)
    return this
  }

  /**
   * An unknown key gives -1, which `removeAt` ignores, so no other locale is lost.
   */
  deleteLocaleByKey(key: string): this {
    return this.deleteLocale(this.getLocaleIndexByKey(key))
  }

  deleteLocales(): this {
    // A new array leaves one handed out earlier by `getLocales` as it was.
    this.locales = []
    return this
  }

  getCount(): number {
    return this.locales.length
  }

  isOne(): boolean {
    return this.locales.length === 1
  }

  hasLocales(): boolean {
    return this.locales.length > 0
  }

  getLocalesAsArray(): LocaleData[] {
    return this.locales.map(copyOf)
  }

  /** Copies of the documents by the value at the key path; locales without that member go by their key. */
  getLocalesAsObject(keyPath?: string): Record<string, LocaleData> {
    const keyOf = (locale: Locale): unknown =>
      locale.getProperty(keyPath && locale.hasProperty(keyPath) ? keyPath : 'key')
    // Of locales with the same key the last one stays. By "template_code", a "de_DE" with template
    // "T1" and an "en_GB" without that member give the keys "T1" and "en_GB".
    return Object.fromEntries(this.locales.map((locale) => [String(keyOf(locale)), copyOf(locale)]))
  }

  getSelected(): Locale[] {
    return this.locales.filter((locale) => locale.isSelected())
  }

  getSelectedCount(): number {
    return this.getSelected().length
  }

  isOnlyOneSelected(): boolean {
    return this.getSelectedCount() === 1
  }

  /**
   * The new collection holds new locales, so changing or deselecting one there does not affect
   * this collection.
   */
  getSelectedAsCollection(): LocalesCollection {
    return new LocalesCollection(this.getSelected().map(copyOf))
  }

  getDefault(): Locale | undefined {
    return this.getLocaleByPropertyValue('locale_default', true)
  }

  /**
   * Also true when no locale is selected; check `getSelectedCount` where that matters.
   */
  allSelectedHasTemplate(): boolean {
    return this.getSelected().every((locale) => locale.isTemplateSelected())
  }
}

/**
 * Defined after the class, which works because the methods read it only when called, once the
 * module has loaded.
 */
const copyOf = (locale: Locale): LocaleData => clone(locale.getData()) as LocaleData
