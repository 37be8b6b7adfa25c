/*
 * Looks up the case of each page that holds unsaved entries and forgets the pages whose case the
 * server no longer finds. The user is shown the entries first, and only consent lets them go.
 * Being offline or away from the dashboard puts the matter off to a later call.
 */
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import { forgetEntries, listUnsaved, pagesWithEntries } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

type Needs = Pick<Services, 'caseService' | 'i18nService' | 'messageService' | 'navigation' | 'state' | 'storage'>

/** A deleted case has no fields left in which its kept entries could be saved or discarded. The user reads them once more, then they go. */
export async function clearEntriesOfDeletedCases(needs: Needs): Promise<void> {
  const { caseService, i18nService, messageService, navigation } = needs
  if (!needs.state.online) return
  const stored = needs.storage.getStorage()
  const caseOf = (page: string) => navigation.router.resolve(page).params.caseId
  const pages = pagesWithEntries(stored)
  const gone: string[] = []
  for (const caseId of new Set(pages.map(caseOf))) {
    // Pages whose address names no case are passed over, so their entries stay.
    if (typeof caseId !== 'string') continue
    const { additional_code } = await caseService.getPart(caseId, ['id'])
    // One lookup decides for all pages of the case.
    if (additional_code === 'case.not.found') gone.push(...pages.filter((page) => caseOf(page) === caseId))
  }

  const entries = gone.flatMap((page) => listUnsaved(stored, i18nService.translate, { page }) || []).join('\n')
  if (entries) {
    await endOfTyping()
    // Checked after the wait, during which the user may have moved on.
    if (navigation.current !== 'inner.dashboard') return
    const text = i18nService.translate('dashboard.deletedEntries.Text', { entries })
    const buttons = {
      ok: { text: 'fields.kept.discard', danger: true },
      cancel: { text: 'dashboard.deletedEntries.later' },
    }
    if ((await messageService.confirm('dashboard.deletedEntries.Title', text, { buttons })) !== 'USER_OK') return
  }
  for (const page of gone) forgetEntries(stored, page)
}
