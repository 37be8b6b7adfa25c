/*
 * Offers the map dialog, whose component is fetched by a dynamic import only when it is asked for.
 */
import type { OpenDialog } from '../dialogs/messageService.ts'
import type { MapDialogParameters } from './types.ts'

export const mapDialogs = (open: OpenDialog) => ({
  async addressMap(parameters: MapDialogParameters): Promise<void> {
    await open(import('./AddressMapDialog.vue'), { ...parameters }, { cssClass: 'app-dialog--full' })
  },
})
