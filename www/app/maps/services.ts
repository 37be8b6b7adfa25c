/*
 * Gives the app its maps service, built from the configured settings and the message service.
 */
import { areaServices } from '../shell/areaServices.ts'
import { GoogleAPIService } from './googleAPIService.ts'

export const withMaps = areaServices(({ config, messageService }) => ({
  googleAPIService: new GoogleAPIService(config.vendor.GoogleAPI, messageService),
}))
