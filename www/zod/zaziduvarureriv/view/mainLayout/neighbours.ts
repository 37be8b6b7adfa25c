/** What the layout calls of the modules around it. */
import { loadByName, use, type ModuleId } from '../../../modules.ts'

interface EventCoordinator {
  updateButtons(): void
  updateResult(): void
  showAllConstructionGroups(): void
  /** Without arguments on all images. */
  openImageManagement(): void
  editImage(image: number): void
}
export const eventCoordinator = (): EventCoordinator =>
  use('zod.controller.mainEventController' as ModuleId) as unknown as EventCoordinator

/** Calls an operation of a presenter, which is loaded for it. */
export function callPresenter(id: string, operation: string): void {
  loadByName(id)
    .then((presenter) => (presenter as Record<string, () => void>)[operation]!())
    .catch((error: unknown) => console.error(`${id} could not do ${operation}`, error))
}
