import { activityRelatedData } from '../model/activityRelatedData.ts'

/** Tells whether the next save has to take the cost rates along. */
export const activityRelatedController = {
  modified: false,
  /** In the app, while changed rates are on their way to the server. Tells whether they have arrived. */
  storing: null as Promise<boolean> | null,
  hasModifications: (): boolean => activityRelatedController.modified,
  getSaveData: (): typeof activityRelatedData => activityRelatedData,
  setModified(): void {
    activityRelatedController.modified = true
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.activityRelatedController': typeof activityRelatedController
  }
}
