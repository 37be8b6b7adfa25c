/*
 * Builds the request that saves the chosen alternatives for a profile, with the selection packed
 * as JSON text.
 */
import type { RequestData } from '../../../global/requests.ts'
import type { SpoSelection } from './records.ts'

export const componentName = 'vehicleRepair.SPO'

export const savingRequest = (selection: SpoSelection, spoProfileId: string): RequestData => ({
  componentName,
  action: 'saveSpoSelection',
  spoFile: JSON.stringify(selection),
  spoProfileId,
})
