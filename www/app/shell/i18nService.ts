import dayjs from 'dayjs'
import 'dayjs/locale/de.js'
import 'dayjs/locale/fr.js'
import 'dayjs/locale/hu.js'
import 'dayjs/locale/ru.js'
import 'dayjs/locale/uk.js'
import type { StorageService } from './storageService.ts'
import { languages, translate, type Language, type Translation } from './translation.ts'

const facts: Record<Language, { name: string; country: string }> = {
  de: { name: 'Deutsch', country: 'DE' },
  en: { name: 'English', country: 'GB' },
  fr: { name: 'Français', country: 'FR' },
  hu: { name: 'Magyar', country: 'HU' },
  ru: { name: 'Русский', country: 'RU' },
  uk: { name: 'Українська', country: 'UA' },
}

/** Date library's notation by country; all others write days first, with dots. */
const dateFormats: Record<string, string> = { FR: 'DD/MM/YYYY', GB: 'DD/MM/YYYY', HU: 'YYYY.MM.DD.' }

const currencies: Record<string, string> = {
  CH: 'CHF',
  GB: 'GBP',
  HU: 'HUF',
  RO: 'RON',
  RU: 'RUB',
  UA: 'UAH',
  CZ: 'CZK',
  PL: 'PLN',
}

export const currencyOfCountry = (country: string | undefined): string =>
  currencies[country?.toUpperCase() ?? ''] ?? 'EUR'

/** Interface language, and the locale of the signed-in client that decides how dates, numbers and money look. */
export class I18nService {
  readonly #storage: StorageService
  readonly #translation: Translation
  #country = ''

  constructor(storage: StorageService, translation: Translation) {
    this.#storage = storage
    this.#translation = translation
    this.applyLanguage()
  }

  getLanguage(): Language {
    return this.#translation.global.locale.value as Language
  }

  getLanguages(): { key: Language; name: string }[] {
    return languages.map((key) => ({ key, name: facts[key].name }))
  }

  /** Keeps the choice; the caller reloads the page, and the app starts in the new language. */
  async setLanguage(key: Language): Promise<void> {
    this.#storage.getStorage().language = key
    await this.#storage.settled()
  }

  /** Takes over language and client after a sign-in. */
  applyLanguage(): void {
    const language = this.getLanguage()
    const { token, client } = this.#storage.getStorage()
    this.#country = ((token && client?.locale?.country) || facts[language].country).toUpperCase()
    dayjs.locale(language)
    if (globalThis.document) document.documentElement.lang = language
  }

  /** Language and country joined by "_": "de_DE". */
  getLocale(): string {
    return `${this.getLanguage()}_${this.#country}`
  }

  getActiveLocaleFactory(): { getFullLocale(): string } {
    return { getFullLocale: () => this.getLocale() }
  }

  getDecimalSeparator(): string {
    return this.#numberPart('decimal', '.')
  }

  getGroupSeparator(): string {
    return this.#numberPart('group', ',')
  }

  getCurrencySymbol(): string {
    const parts = new Intl.NumberFormat(this.getNumberLocale(), {
      style: 'currency',
      currency: currencyOfCountry(this.#country),
      currencyDisplay: 'narrowSymbol',
    }).formatToParts(1)
    return parts.find((part) => part.type === 'currency')?.value ?? ''
  }

  getLibraryDateFormat(): string {
    return dateFormats[this.#country] ?? 'DD.MM.YYYY'
  }

  /** As people write dates in the client's country, whatever language the app speaks: "D/M/YYYY" in Italy. */
  getCountryDateFormat(): string {
    if (!/^[A-Z]{2}$/.test(this.#country)) return ''
    const { language } = new Intl.Locale('und', { region: this.#country }).maximize()
    const names: Record<string, string> = { day: 'D', month: 'M', year: 'YYYY' }
    return new Intl.DateTimeFormat(`${language}-${this.#country}`)
      .formatToParts()
      .map(({ type, value }) => names[type] ?? value.trim())
      .join('')
  }

  getPickerDateFormat(): string {
    return this.getLibraryDateFormat().replaceAll('D', 'd').replaceAll('Y', 'y')
  }

  /** The date in the active format; empty for a missing or unreadable value. */
  qvDate = (value: unknown): string => this.#format(value, this.getLibraryDateFormat())

  /** Date and time, the time as the user prefers it. */
  qvDateTime = (value: unknown): string => {
    const time = this.#storage.getStorage().userSettings?.TIME_FORMAT?.libraryPattern ?? 'HH:mm'
    return this.#format(value, `${this.getLibraryDateFormat()} ${time}`)
  }

  formatDateTime(value: unknown): string {
    return this.qvDateTime(value)
  }

  /** Money of the active locale with the given symbol; an empty symbol leaves it out. */
  qvLocaleCurrency = (amount: number | null | undefined, symbol = this.getCurrencySymbol()): string => {
    if (amount === null || amount === undefined || !Number.isFinite(amount)) return ''
    const text = new Intl.NumberFormat(this.getNumberLocale(), {
      minimumFractionDigits: 2,
      maximumFractionDigits: 2,
    }).format(amount)
    return symbol ? `${text} ${symbol}` : text
  }

  /** The name of a language such as "de_DE", in the app's own; without its country where that tells nothing apart. */
  languageName = (locale: string, withCountry = false): string => {
    const tag = withCountry ? locale.replace('_', '-') : locale.split('_')[0]!
    try {
      return new Intl.DisplayNames(this.getLanguage(), { type: 'language' }).of(tag) ?? locale
    } catch {
      return locale
    }
  }

  /** Translates a message key; a finished text comes back as it is. */
  translate = (text: string | undefined, parameters?: Record<string, unknown>): string =>
    translate(this.#translation, text, parameters)

  /**
   * The tag for numbers. Austria and French Switzerland write money with other signs than plain numbers; here they stand side by side, so
   * all look like money. All of Switzerland writes that alike, as the part selection does.
   */
  getNumberLocale(): string {
    const tag = this.getLocale().replace('_', '-')
    if (this.#country === 'CH') return 'de-CH'
    return tag === 'de-AT' ? 'de-DE' : tag
  }

  #numberPart(type: 'decimal' | 'group', otherwise: string): string {
    const parts = new Intl.NumberFormat(this.getNumberLocale()).formatToParts(1234567.8)
    return parts.find((part) => part.type === type)?.value ?? otherwise
  }

  #format(value: unknown, format: string): string {
    if (value === null || value === undefined || value === '') return ''
    const date = dayjs(value as string | number | Date)
    return date.isValid() ? date.format(format) : ''
  }
}
