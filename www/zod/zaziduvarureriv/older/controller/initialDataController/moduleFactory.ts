/** Loads the controllers of the page's dialogs when they are first wanted. */
import { reportFailure } from '../../../../global/reportFailure.ts'
import { isModuleId, loadByName } from '../../../../modules.ts'
import { raise } from '../../model/panelEvents.ts'

export interface DialogController {
  initLoad(): void
}

const controllers = new Map([
  ['search', 'zod.controller.partSearchController'],
  ['maintenance', 'zod.controller.maintenanceController'],
  ['damageScope', 'zod.controller.damageScopeController'],
  ['zkfTips', 'zod.controller.zkfTipsController'],
  ['paintSelection', 'zod.controller.paintSelectionController'],
])

let pendingFollowUp: object | null = null

/** A follow-up runs once its own module is there, unless a newer one has taken its place. */
export function loadModule(name: string, isToStart: boolean, followUp?: () => void): void {
  const id = controllers.get(name) ?? ''
  if (!isModuleId(id)) return
  const request = {}
  if (followUp) pendingFollowUp = request
  loadByName(id)
    .then((controller) => {
      if (isToStart) (controller as DialogController).initLoad()
      raise('moduleLoaded')
      if (pendingFollowUp === request) followUp!()
    })
    .catch(reportFailure)
}
