import type { ShopAnswer } from '../case/participantsService.ts'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { bodyShopTypes } from '../entities/bodyShop.ts'
import type { ParticipantData } from '../entities/participant.ts'
import type { Services } from '../services.ts'

type Needs = Pick<Services, 'caseService' | 'messageService' | 'navigation' | 'reportFailure' | 'state'>

/** Whoever did not take the rates of a body shop may have left them for a correction, or for another shop. */
export function offerRatesAgain({ state }: Pick<Needs, 'state'>, caseId: string): void {
  state.discardUseBodyShopInformationDialog[caseId] = false
}

/**
 * Tells whoever has just named a body shop that the calculation goes by other rates than it has. Many want that, so nothing reminds them
 * later. Without a connection there is no such answer.
 */
export async function tellOfOtherRates(
  needs: Needs,
  { other_rates_in: calculationId, participant }: ShopAnswer & { participant?: ParticipantData },
): Promise<void> {
  const { caseService, messageService, navigation, reportFailure } = needs
  const { caseId } = navigation
  if (caseId && (participant?.type?.includes('BS') ?? true)) offerRatesAgain(needs, caseId)
  if (!calculationId || !caseId) return
  if (!(await caseService.mayOpenPage(caseId, 'calculation').catch(() => false))) return
  await endOfTyping()
  if (navigation.caseId !== caseId) return
  const area = 'case.participants.otherRates'
  const buttons = { ok: { text: `${area}.show` }, cancel: { text: `${area}.keep` } }
  const answer = await messageService.confirm(`${area}.Title`, `${area}.Text`, { buttons, staysOnPageChange: true })
  if (answer !== 'USER_OK') return
  const parameters = { caseId, calculationId, bodyShopType: bodyShopTypes.ZAV.code }
  await navigation.go('inner.calculation-loadFromBodyShop', parameters).catch(reportFailure)
}
