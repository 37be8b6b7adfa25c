/** What the buttons beside the page's title do. */
import { defineActions } from '../../../global/actions.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { askConsent } from '../../askConsent.ts'
import { commands } from './commands.ts'
import { hasUnsentTicks } from './ticks.ts'

const label = (name: string): string => message(`vehicleRepair.lbl.unsentTicks.${name}`)

const askToUseLastAmounts = (): Promise<boolean> => askConsent(label('title'), label('question'), label('use'))

/** Paper, mail, order and dialogs have the amounts that were calculated last, without what the user has ticked since. */
async function runCommand(id: unknown): Promise<void> {
  if (hasUnsentTicks() && !(await askToUseLastAmounts())) return
  await commands.find((own) => own.id === id)?.run()
}

defineActions({
  async 'olderResult.command'([id], { event }) {
    // A double tap must not save two drafts.
    if (event instanceof MouseEvent && event.detail > 1) return
    await runCommand(id).catch(reportFailure)
  },
})
