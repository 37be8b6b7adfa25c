/*
 * Withdraws or resets the request to one market: the user confirms, the server is asked, and the
 * page's data is read again before the outcome is told. A refusal skips the message and rejects to
 * the caller.
 */
import { waitFor } from '../../shell/waitFor.ts'
import { SALVAGE_PROVIDER_KEY, type MarketId } from '../marketsFormula.ts'
import { accepted, type SalvageAnswer } from '../salvageService.ts'
import type { SalvageServices } from '../services.ts'

export type Withdrawing = ReturnType<typeof createWithdrawing>

/** Taking back the request to one market. Both ways ask first, and reject when the server refuses. */
export function createWithdrawing(services: SalvageServices, caseId: string, init: () => Promise<void>) {
  const { i18nService, messageService, salvageService, state } = services
  const nameOf = (marketId: MarketId): string => i18nService.translate(`case.edit.salvage.providers.${marketId}`)

  async function isConfirmed(marketId: MarketId): Promise<boolean> {
    const text = i18nService.translate('case.edit.salvage.modals.cancelConfirm.text', { provider: nameOf(marketId) })
    const buttons = { ok: { text: 'salvage.withdraw.ok', danger: true }, cancel: { text: 'salvage.withdraw.keep' } }
    const answer = await messageService.confirm('case.edit.salvage.modals.cancelConfirm.title', text, { buttons })
    // Everything else, such as closing with "Keep", counts as a no.
    return answer === 'USER_OK'
  }

  /** The page is read again whatever the outcome: only the answer may have been lost. */
  const carryOut = <Content>(request: Promise<SalvageAnswer<Content>>): Promise<Content | undefined> =>
    waitFor(state, () => request.then(accepted).finally(init))

  return {
    async cancelRequest(marketId: MarketId): Promise<void> {
      if (!(await isConfirmed(marketId))) return
      const content = await carryOut(salvageService.salvageCancelMarket(caseId, marketId))
      // Looks for a success flag under any provider's key, not just that of this market. An answer
      // without content gives no flag and is told as not cancelled.
      const isCancelled = Object.values(SALVAGE_PROVIDER_KEY).some((key) => content?.[`${key}_cancellation_success`])
      const message = `case.edit.salvage.cancellation.${isCancelled ? 'cancellation_ok' : 'cancellation_not_possible'}`
      // Success is told by the same call as failure; undefined fills the place of the reason,
      // which is not needed here.
      await messageService.error(`${message}.title`, `${message}.text`, undefined, { salvageMarket: nameOf(marketId) })
    },

    async resetRequest(marketId: MarketId): Promise<void> {
      // No message follows a reset; the data read again shows the new state.
      if (await isConfirmed(marketId)) await carryOut(salvageService.salvageResetMarket(caseId, marketId))
    },
  }
}
