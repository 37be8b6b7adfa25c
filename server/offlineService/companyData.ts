/** What a company has stored for the part selection of all its contracts. */
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { customerSettingsOf } from '../customerSettings.ts'
import type { Store } from '../store.ts'
import { withOwnManualPositions } from './manualPositions.ts'

export function withCompanyData(standard: InitialData, store: Store, clientId: string): InitialData {
  const data = withOwnManualPositions(standard, store, clientId)
  const lacquerExtWorkNumberDefault = customerSettingsOf(store, clientId).outsidePaintNumber
  return { ...data, configurationData: { ...data.configurationData, lacquerExtWorkNumberDefault } }
}
