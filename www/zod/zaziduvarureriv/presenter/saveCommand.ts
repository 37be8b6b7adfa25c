import { use } from '../../modules.ts'
import { findHostElement } from '../controller/hostWidget.ts'
import { configurationData } from '../model/configurationData.ts'
import { menuHelper } from '../util/menuHelper.ts'

/** Whether there is something to save: stored changes that the server lacks, or input on the selected tab. */
export const hasUnsavedWork = (): boolean =>
  use('zod.controller.calculationController').unsavedModifications || menuHelper.hasModifications()

/** The save buttons of the toolbars. A hosting product saves itself. */
export function saveWork(): void {
  if (!hasUnsavedWork()) return
  if (configurationData.isZelkora()) findHostElement()?.dispatchEvent(new CustomEvent('save'))
  else use('zod.controller.mainEventController').save()
}
