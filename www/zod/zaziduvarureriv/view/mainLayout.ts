import { mainLayout, type MainLayout } from './mainLayout/types.ts'

export { mainLayout }
export type { DragData, MainLayout, Offsets } from './mainLayout/types.ts'

declare module '../../modules.ts' {
  interface Modules {
    'zod.view.mainLayout': MainLayout
  }
}
