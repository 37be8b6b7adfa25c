/** What the layout calls of the modules around it. */
import { loadByName, use } from '../../../modules.ts'
import type { MainEventController } from '../../controller/mainEventController.ts'

export const eventCoordinator = (): MainEventController => use('zod.controller.mainEventController')

/** Calls an operation of a presenter, which is loaded for it. */
export function callPresenter(id: string, operation: string): void {
  loadByName(id)
    .then((presenter) => (presenter as Record<string, () => void>)[operation]!())
    .catch((error: unknown) => console.error(`${id} could not do ${operation}`, error))
}
