import { endOfTyping } from '../dialogs/endOfTyping.ts'
import type { Services } from '../services.ts'

/** They show the amounts that the case had when they opened. */
const pagesWithAmounts = ['inner.case-view', 'inner.case-edit-results-data']

/** Who has gone back before new amounts were there would go on reading the earlier ones. */
export async function showNewAmounts(navigation: Services['navigation'], caseId: string): Promise<void> {
  const showsAmounts = (): boolean => navigation.caseId === caseId && pagesWithAmounts.includes(navigation.current)
  if (!showsAmounts()) return
  await endOfTyping()
  if (showsAmounts()) await navigation.reload().catch(console.warn)
}
