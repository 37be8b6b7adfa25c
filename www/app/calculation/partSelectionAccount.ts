import type { Account } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ZavCredentials } from './zavApiService.ts'

/** Where each member comes from. The claims server has to tell all of them. */
const sources = {
  customerNumber: 'customerNumber',
  customerLogin: 'customerLogin',
  password: 'password',
  interfacePartnerNumber: 'interfacePartnerNumber',
  interfacePartnerSignature: 'customerSignature',
  productVariant: 'productVariant',
} satisfies Partial<Record<keyof Account, keyof ZavCredentials>>

const required: readonly (keyof ZavCredentials)[] = ['protocol', 'host', ...Object.values(sources)]

export function accountFor(credentials: Partial<ZavCredentials> = {}): Account {
  const { protocol, host } = credentials
  const service = host ? `${protocol}://${host}` : ''
  const members = Object.entries(sources).map(([name, source]) => [name, credentials[source] ?? ''])
  return {
    ...(Object.fromEntries(members) as Record<keyof typeof sources, string>),
    authURL: `${service}/Authentication/token`,
    serviceURL: `${service}/ZidAdOffline/`,
    customVariant: '',
  }
}

/** What the service's refusal of a sign-in looks like; it comes out of the frame of the part selection. */
const isRefusal = (failure: unknown): boolean => {
  const { status } = (failure ?? {}) as { status?: unknown }
  return typeof status === 'number' && status >= 400 && ![502, 504].includes(status)
}

/**
 * Says why the part selection's service lets nobody in, for whoever looks after the server. Nothing when a call has failed for another
 * reason, such as a lost connection.
 */
export function refusalText(
  failure: unknown,
  credentials: Partial<ZavCredentials>,
  { translate }: Pick<I18nService, 'translate'>,
): string | undefined {
  const missing = required.filter((name) => !credentials[name])
  // Without an address nothing was sent that could be refused.
  if (credentials.host && !isRefusal(failure)) return undefined
  if (missing.length === 0) return translate('calculation.accountRefused')
  return translate('calculation.accountLacks', { names: missing.join(', ') })
}
