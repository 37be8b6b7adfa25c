/** What a company has chosen for all its users. */
import type { OfflineEvent } from '../www/zod/mervalo/settings/offlineEventsFormula.ts'
import type { CustomerChapterId } from '../www/zod/mervalo/settings/records.ts'
import { valueOf, withRates, type CostRates } from './costRates/rates.ts'
import type { Country } from './samples/profiles.ts'
import type { Store } from './store.ts'

const defaults = {
  /** Those that only an administrator may change. */
  lockedChapters: ['customer_generalPanel', 'customer_lacquerPanel'] as CustomerChapterId[],

  hasOwnVat: false,
  /** By the country's ISO code, as are the methods. */
  vatRates: {} as Record<string, number | undefined>,
  /** For the countries without a default rate set, which would name the method itself. */
  lacquerMethods: {} as Record<string, number | undefined>,
  /** Under which an outside firm usually paints. */
  outsidePaintNumber: 'EXT-100',
  processingFee: null as number | null,
  /** Percent of the vehicle's value: from the first on a repair is yellow, above the second red. */
  lowerLimit: 70,
  upperLimit: 100,

  /** Markup. */
  printHeader: '',
  printFooter: '',
  /** Centimetres. */
  headerHeight: null as number | null,
  footerHeight: null as number | null,
  headerIndent: null as number | null,
  footerIndent: null as number | null,

  clientAddress: '',
  pollingMinutes: null as number | null,
  clientEvents: {} as Partial<Record<OfflineEvent, boolean>>,
}

export type CustomerSettings = typeof defaults

const settingsIn = (store: Store) => store.collection<Partial<CustomerSettings>>('customerSettings')

export const customerSettingsOf = (store: Store, clientId: string): CustomerSettings => ({
  ...defaults,
  ...settingsIn(store).get(clientId),
})

export function changeCustomerSettings(store: Store, clientId: string, changes: Partial<CustomerSettings>): void {
  settingsIn(store).set(clientId, { ...settingsIn(store).get(clientId), ...changes })
}

export function ownVatOf(store: Store, clientId: string, { iso }: Country): number | undefined {
  const { hasOwnVat, vatRates } = customerSettingsOf(store, clientId)
  return hasOwnVat ? vatRates[iso] : undefined
}

/** For rates that a contract is about to copy. A tax rate that they name themselves holds over the company's. */
export function withOwnVat(store: Store, clientId: string, country: Country, rates: CostRates): CostRates {
  const vatRate = ownVatOf(store, clientId, country)
  if (vatRate === undefined || valueOf(rates.CalculationFactor?.vatRate) !== undefined) return rates
  return withRates(rates, { CalculationFactor: { vatRate } })
}

/** For a contract that has no rate set to begin with. */
export function withOwnMethod(store: Store, clientId: string, { iso }: Country, rates: CostRates): CostRates {
  const selectedLacquerMethod = customerSettingsOf(store, clientId).lacquerMethods[iso]
  return selectedLacquerMethod ? withRates(rates, { CalculationFactor: { selectedLacquerMethod } }) : rates
}
