import { mainEventController, type MainEventController } from './mainEventController/types.ts'

export { mainEventController }
export type * from './mainEventController/types.ts'

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.mainEventController': MainEventController
  }
}
