/*
 * Builds the services of the photo area from the common ones and hands them out as one object. The
 * media helper comes first because both the online service and its offline twin need it.
 * MediaServices is derived from the result, so a service added there appears in the type by
 * itself.
 */
import { CaseMediaServiceOffline } from '../offline/twins/caseMediaServiceOffline.ts'
import { twinRouting } from '../offline/twins/routing.ts'
import { areaServices } from '../shell/areaServices.ts'
import { PhotoEditing } from './editor/photoEditing.ts'
import { CaseMediaService } from './store/caseMediaService.ts'
import { DevicePhotos } from './store/devicePhotos.ts'
import { ImportService } from './store/importService.ts'
import { MediaHelper } from './store/mediaHelper.ts'
import { createSalvageCopies } from './store/salvageCopies.ts'

export const withMedia = areaServices((common) => {
  const { server, config, navigation } = common
  const mediaHelper = new MediaHelper(server, config, common.fileSystem)
  const online = new CaseMediaService({ ...common, mediaHelper })
  const twin = CaseMediaServiceOffline({ ...common, mediaHelper }, online)
  // The salvage copies below get this routed service, not the online one, so their calls pass
  // through the routing too.
  const caseMediaService = twinRouting(common)('CaseMediaService', online, twin)
  return {
    mediaHelper,
    caseMediaService,
    salvageCopies: createSalvageCopies(caseMediaService, mediaHelper),
    importService: new ImportService(server),
    devicePhotos: new DevicePhotos(config, common.messageService, common.storage),
    photoEditing: new PhotoEditing(navigation),
  }
})

export type MediaServices = ReturnType<typeof withMedia>
