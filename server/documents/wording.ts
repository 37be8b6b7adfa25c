import { joined, textOf } from '../joined.ts'
import dayjs from 'dayjs'
import { formatted, localeFor } from '../calculation/reportTables.ts'
import { companyNameIn } from '../company.ts'
import type { PrintOrder } from './template.ts'
import type { World } from '../handler.ts'
import { sayIn } from '../language.ts'
import { isMoment, localDay } from '../localTime.ts'
import type { ServerClient } from '../samples/users.ts'
import { inLanguage } from '../vehicleCatalogue/wordings.ts'

export type AboutCase = Pick<PrintOrder, 'world' | 'record' | 'language'>

/** Enough for amounts and for what is stored. */
export type AboutStored = Omit<AboutCase, 'world'> & { world: Pick<World, 'store'> }

/** A case keeps its choices in the words of whoever made them. A document has them in its own language. */
export const inOwnLanguage = <About extends AboutCase>(about: About): About => ({
  ...about,
  record: inLanguage(structuredClone(about.record), about.language),
})

/** Values as a document in this language writes them; what the case lacks gives the empty text. */
export function wordingOf({ world, record, language }: AboutStored) {
  const client = world.store.collection<ServerClient>('client').get(record.client_id)
  const say = sayIn(language)
  const currency = textOf(client?.currency) || 'EUR'
  const isNumber = (value: unknown): boolean => textOf(value) !== '' && Number.isFinite(Number(value))
  return {
    say,
    currency,
    company: companyNameIn(world.store, record.client_id),
    /** Nothing for a country in which the company is at home. */
    abroad: (country: unknown): string => {
      const code = textOf(country)
      const isAbroad = /^[A-Z]{2}$/.test(code) && code !== client?.locale?.country
      return isAbroad ? new Intl.DisplayNames(language, { type: 'region' }).of(code)! : ''
    },
    day(value: unknown): string {
      const text = textOf(value)
      if (!dayjs(text).isValid()) return ''
      return isMoment(text) ? localDay(text) : dayjs(text).format('DD.MM.YYYY')
    },
    money: (value: unknown): string =>
      isNumber(value) ? `${formatted(Number(value), language, currency)} ${currency}` : '',
    measure: (value: unknown, unit?: unknown): string =>
      isNumber(value) ? joined([Number(value).toLocaleString(localeFor(language, currency)), unit]) : '',
  }
}

export type Wording = ReturnType<typeof wordingOf>
