/** What the vehicle drawings call of the modules around them, which the start has loaded by then. */
import { use } from '../../../modules.ts'
import type { MainEventController } from '../../controller/mainEventController.ts'

export const eventCoordinator = (): MainEventController => use('zod.controller.mainEventController')
