/*
 * Builds the text blocks service from the server and i18nService of an area.
 */
import { areaServices } from '../../shell/areaServices.ts'
import { createTextBlocksService } from './textBlocksService.ts'

export const withTextBlocks = areaServices(({ server, i18nService }) => ({
  textBlocksService: createTextBlocksService(server, i18nService),
}))
