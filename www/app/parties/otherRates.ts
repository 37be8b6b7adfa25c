import type { ShopAnswer } from '../case/participantsService.ts'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { bodyShopTypes } from '../entities/bodyShop.ts'
import type { Services } from '../services.ts'

type Needs = Pick<Services, 'caseService' | 'messageService' | 'navigation' | 'reportFailure'>

/**
 * Tells whoever has just named a body shop that the calculation goes by other rates than it has. Many want that, so nothing reminds them
 * later. Without a connection there is no such answer.
 */
export async function tellOfOtherRates(
  { caseService, messageService, navigation, reportFailure }: Needs,
  { other_rates_in: calculationId }: ShopAnswer,
): Promise<void> {
  const { caseId } = navigation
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
