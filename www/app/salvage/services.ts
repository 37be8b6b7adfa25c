/*
 * Combines the common services with those of media and distribution, and adds a salvage service
 * that has an online and an offline side. Both sides go through `twinRouting`, so pages hold one
 * object and don't pick a side themselves.
 */
import { markRaw } from 'vue'
import { withDistribution } from '../distribution/services.ts'
import { withMedia } from '../media/services.ts'
import { withMediaTab } from '../media/tab/services.ts'
import { twinRouting } from '../offline/twins/routing.ts'
import { SalvageServiceOffline } from '../offline/twins/salvageServiceOffline.ts'
import { areaServices } from '../shell/areaServices.ts'
import { createSalvageService } from './salvageService.ts'

export const withSalvage = areaServices((common) => {
  const { documentsService } = withDistribution(common)
  // `getFileUrl` is handed over without its object, so it has to work without `this`.
  const online = createSalvageService(common.server, documentsService.getFileUrl)
  const twin = SalvageServiceOffline(common.caseOffline)
  return {
    ...withMediaTab(withMedia(common)),
    // The entities hold it, and they are reactive.
    salvageService: markRaw(twinRouting(common)('SalvageService', online, twin)),
    documentsService,
  }
})

export type SalvageServices = ReturnType<typeof withSalvage>
