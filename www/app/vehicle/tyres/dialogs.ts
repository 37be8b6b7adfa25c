import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { CatalogueTyre } from '../caseEditService.ts'
import type { TyreSearchParameters } from './catalogue/search.ts'

const wide = { cssClass: 'app-dialog--wide' }

export const tyreDialogs = (open: OpenDialog) => ({
  /** Looks for a tyre in the catalogue, and hands the chosen one to the opener. */
  async tireSearchDialog(parameters: TyreSearchParameters): Promise<void> {
    await open(import('./catalogue/TyreSearchDialog.vue'), { parameters }, wide)
  },

  async tireDetailsDialog(tyre: CatalogueTyre): Promise<void> {
    await open(import('./catalogue/TyreDetailsDialog.vue'), { tyre }, wide)
  },
})
