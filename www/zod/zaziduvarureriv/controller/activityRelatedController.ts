import { activityRelatedData } from '../model/activityRelatedData.ts'

/** Tells whether the next save has to take the cost rates along. */
export const activityRelatedController = {
  modified: false,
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
