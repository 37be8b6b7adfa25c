import { areaServices } from '../shell/areaServices.ts'
import { CaseMediaService } from './caseMediaService.ts'
import { ImportService } from './importService.ts'
import { MediaHelper } from './mediaHelper.ts'

export const withMedia = areaServices(({ server, config }) => {
  const mediaHelper = new MediaHelper(server, config)
  return {
    mediaHelper,
    caseMediaService: new CaseMediaService(server, mediaHelper, config),
    importService: new ImportService(server),
  }
})

export type MediaServices = ReturnType<typeof withMedia>
