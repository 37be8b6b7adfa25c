import { reactive } from 'vue'
import { currencyOfCountry } from './i18nService.ts'
import type { StorageService } from './storageService.ts'

/** The currency label of the client, as texts with a {currency} name it. */
export class CurrencyLabelService {
  readonly #storage: StorageService
  readonly #state = reactive({ clientCurrency: '' })

  constructor(storage: StorageService) {
    this.#storage = storage
    if (storage.getStorage().token) this.init()
  }

  get clientCurrency(): string {
    return this.#state.clientCurrency
  }

  init(): void {
    const { client } = this.#storage.getStorage()
    this.#state.clientCurrency = client?.currency ?? currencyOfCountry(client?.locale?.country)
  }

  clear(): void {
    this.#state.clientCurrency = ''
  }

  getCaseCurrencyValue(caseData: { currency?: unknown } | undefined): string {
    return typeof caseData?.currency === 'string' && caseData.currency !== '' ? caseData.currency : this.clientCurrency
  }
}

/** The edition that this build is for. */
export class AppVariantService {
  readonly VARIANT_BRENNA = 'brenna'
  readonly #variant: string

  constructor(variant: string) {
    this.#variant = variant === this.VARIANT_BRENNA ? variant : 'zav'
  }

  getVariantId(): string {
    return this.#variant
  }

  isVariant(id: string): boolean {
    return this.#variant === id
  }

  /** Application code of the clients that may sign in with this edition. */
  getVariantCode(): string {
    return this.#variant === this.VARIANT_BRENNA ? 'QB' : 'QZ'
  }
}

/** Some things are only, or never, shown in certain countries. */
export class HideForCountryService {
  readonly COUNTRIES = { AT: 'AT', CH: 'CH', DE: 'DE', FR: 'FR', HU: 'HU', RU: 'RU', UA: 'UA' } as const
  readonly #storage: StorageService

  constructor(storage: StorageService) {
    this.#storage = storage
  }

  countryIsPartOfList(countries: string | readonly string[]): boolean {
    const country = this.#storage.getStorage().client?.locale?.country?.toUpperCase()
    return country !== undefined && [countries].flat().includes(country)
  }
}
