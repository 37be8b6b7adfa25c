/** What the buttons beside the page's title do. */
import { defineActions } from '../../../global/actions.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { askToUseLastAmounts } from '../../unsentTicks.ts'
import { commands } from './commands.ts'
import { hasUnsentTicks } from './ticks.ts'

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
