import { graphics } from './mainEventController/graphics.ts'
import { groups } from './mainEventController/groups.ts'
import { guard } from './mainEventController/guard.ts'
import { images } from './mainEventController/images.ts'
import { openingImages } from './mainEventController/openingImages.ts'
import { partSelection } from './mainEventController/partSelection.ts'
import { positionDialogs } from './mainEventController/positionDialogs.ts'
import { refreshing } from './mainEventController/refreshing.ts'
import { saving } from './mainEventController/saving.ts'
import { tabs } from './mainEventController/tabs.ts'
import { tools } from './mainEventController/tools.ts'
import { mainEventController, type MainEventController } from './mainEventController/types.ts'

Object.assign(mainEventController, {
  ...guard,
  ...saving,
  ...refreshing,
  ...tabs,
  ...groups,
  ...graphics,
  ...partSelection,
  ...positionDialogs,
  ...images,
  ...openingImages,
  ...tools,
} satisfies MainEventController)

export { mainEventController }
export type * from './mainEventController/types.ts'

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.mainEventController': MainEventController
  }
}
