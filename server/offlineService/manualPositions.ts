/** The predefined manual positions of a company. It has the sample ones until it stores its own. */
import type { PredefinedPosition } from '../../www/zod/standIn/records.ts'
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Store } from '../store.ts'

const listsIn = (store: Store) => store.collection<{ positions: PredefinedPosition[] }>('manualPositions')

/**
 * The sent list replaces the stored one as a whole.
 */
export const storeManualPositions = (store: Store, clientId: string, positions: PredefinedPosition[]): void =>
  void listsIn(store).set(clientId, { positions })

const categories = { bodyWork: 1, painting: 2 }

/**
 * Stored positions are numbered from 1 in their order, and the computed members win over stored
 * ones of the same name.
 */
export function withOwnManualPositions(data: InitialData, store: Store, clientId: string): InitialData {
  const manualPositions = listsIn(store)
    .get(clientId)
    ?.positions.map((position, index) => ({
      ...position,
      lnr: index + 1,
      category: position.rc === 'L' ? categories.painting : categories.bodyWork,
      worktime: position.time,
    }))
  // Without a record the data goes back unchanged. An empty stored list still counts as the
  // company's own and leaves no predefined positions.
  return manualPositions ? { ...data, configurationData: { ...data.configurationData, manualPositions } } : data
}
