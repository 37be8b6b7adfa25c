/*
 * Adds the question for a distribution channel to the message service; its component is imported
 * on demand.
 */
import type { OpenDialog } from '../../dialogs/messageService.ts'
import type { ChosenChannel } from '../records.ts'

export const channelDialogs = (open: OpenDialog) => ({
  selectDistributionChannel: (modalOptions?: object) =>
    open<ChosenChannel>(import('./SelectDistributionChannelDialog.vue'), { modalOptions }),
})
