/*
 * Adds the moving and dropping of cases to the media services, and listens for cancels before it
 * hands out the toggle.
 */
import { withMedia } from '../../media/services.ts'
import { areaServices } from '../../shell/areaServices.ts'
import { listenForCancel, remove } from './removal.ts'
import { offlineToggle } from './toggle.ts'

export const withTransfers = areaServices((common) => {
  const services = withMedia(common)
  listenForCancel(services)
  return {
    toggleOfflineState: offlineToggle(services),
    remove: (caseId: string) => remove(services, caseId),
  }
})
