/*
 * Checks how language and client country together decide the look of dates, numbers and money.
 * `create` builds the service on a storage whose device holds nothing, and the table then compares
 * each getter for one pair of language and stored client.
 */
import { expect, test } from 'vitest'
import { I18nService } from './i18nService.ts'
import { StorageService, type DeviceStorage } from './storageService.ts'
import { type Language } from './translation.ts'
import { testTranslation } from '../testing/platform.ts'

function create(language: Language, stored: DeviceStorage = {}) {
  const storage = new StorageService({
    keys: async () => [],
    get: async () => null,
    set: async () => {},
    remove: async () => {},
  })
  // Must come before the service is built, because its constructor already reads token and client
  // to settle the country.
  Object.assign(storage.getStorage(), stored)
  return new I18nService(storage, testTranslation(language))
}
/** Which blank or apostrophe groups the digits differs between versions of the locale data. */
const plain = (text: string) => text.replaceAll(/\s/g, ' ').replaceAll('’', "'")

// Without a token the language supplies the country. The lower-case "ch" is raised to "CH", and
// both Swiss rows share one number format. Hungarian reports a blank as separator, read from
// 1234567.8, yet leaves the four digits of 1234,50 ungrouped.
test.each([
  ['de', {}, 'de_DE', ',', '.', '24.12.2026', '1.234,50 €'],
  ['en', {}, 'en_GB', '.', ',', '24/12/2026', '1,234.50 £'],
  ['de', { token: 't', client: { locale: { country: 'ch' } } }, 'de_CH', '.', "'", '24.12.2026', "1'234.50 CHF"],
  ['fr', { token: 't', client: { locale: { country: 'CH' } } }, 'fr_CH', '.', "'", '24.12.2026', "1'234.50 CHF"],
  ['de', { token: 't', client: { locale: { country: 'AT' } } }, 'de_AT', ',', '.', '24.12.2026', '1.234,50 €'],
  ['en', { token: 't', client: { locale: { country: 'DE' } } }, 'en_DE', ',', '.', '24.12.2026', '1.234,50 €'],
  ['en', { token: 't', client: { locale: { country: 'RO' } } }, 'en_RO', ',', '.', '24.12.2026', '1.234,50 lei'],
  ['hu', {}, 'hu_HU', ',', ' ', '2026.12.24.', '1234,50 Ft'],
] as const)('%s %o', (language, stored, locale, decimal, group, date, money) => {
  const i18n = create(language, stored as DeviceStorage)
  expect(i18n.getLocale()).toBe(locale)
  expect(i18n.getDecimalSeparator()).toBe(decimal)
  expect(plain(i18n.getGroupSeparator())).toBe(group)
  expect(i18n.qvDate('2026-12-24')).toBe(date)
  expect(plain(i18n.qvLocaleCurrency(1234.5))).toBe(money)
})

test('missing and unreadable dates give no text', () => {
  const i18n = create('de')
  expect([i18n.qvDate(null), i18n.qvDateTime(''), i18n.qvDate('nonsense')]).toEqual(['', '', ''])
  // No time preference is stored, so HH:mm applies; text without a zone is read and printed as
  // local time, whatever the machine's zone.
  expect(i18n.qvDateTime('2026-12-24T09:05:00')).toBe('24.12.2026 09:05')
})
