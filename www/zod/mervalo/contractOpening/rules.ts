/** What the choices on the contract page do to its other fields. */
import type { ContactPanelHost } from '../templates/records.ts'
import { addressPanels } from './rules/addressPanels.ts'
import { countryChange } from './rules/countryChange.ts'
import { countryFields } from './rules/countryFields.ts'
import { coverType } from './rules/coverType.ts'
import { currency } from './rules/currency.ts'
import { deductible } from './rules/deductible.ts'
import { insuredEvent } from './rules/insuredEvent.ts'
import { insurers } from './rules/insurers.ts'

/**
 * Where two modules share a name, the later spread wins, so names must stay distinct across them.
 * `satisfies` checks that the panel host's other methods are there, without widening the type of
 * the object.
 */
export const rules = {
  ...addressPanels,
  ...countryChange,
  ...countryFields,
  ...coverType,
  ...currency,
  ...deductible,
  ...insuredEvent,
  ...insurers,
} satisfies Omit<ContactPanelHost, 'cbOnChangeDispatcher'>
