import { dialogsClosed } from '../dialogs/dialogsClosed.ts'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { entriesSent } from '../fields/useSaving.ts'
import type { Services } from '../services.ts'

/** They show the amounts that the case had when they opened. */
const pagesWithAmounts = ['inner.case-view', 'inner.case-edit-results-data']

/** What is entered while the values of the page are on their way would be gone from the one built anew. It gives false then. */
async function reloadUntouched({ dialogs, navigation }: Pick<Services, 'dialogs' | 'navigation'>): Promise<boolean> {
  let isTouched = false
  const end = new AbortController()
  for (const name of ['click', 'input'])
    globalThis.document?.addEventListener(name, () => void (isTouched = true), { capture: true, signal: end.signal })
  await navigation.reload(() => !(isTouched ||= dialogs.openCount > 0)).finally(() => end.abort())
  return !isTouched
}

/** Who has gone back before new amounts were there would go on reading the earlier ones. */
export async function showNewAmounts(
  services: Pick<Services, 'dialogs' | 'navigation' | 'state'>,
  caseId: string,
): Promise<void> {
  const { navigation } = services
  const showsAmounts = (): boolean => navigation.caseId === caseId && pagesWithAmounts.includes(navigation.current)
  try {
    while (showsAmounts()) {
      await endOfTyping()
      await dialogsClosed(services)
      await entriesSent()
      if (showsAmounts() && (await reloadUntouched(services))) return
    }
  } catch (error) {
    console.warn(error)
  }
}
