import { listUnsaved, pagesWithEntries } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

interface Needs {
  i18nService: Pick<Services['i18nService'], 'translate'>
  navigation: Pick<Services['navigation'], 'router'>
  storage: Pick<Services['storage'], 'getStorage'>
}

/** The pages of a case on which the user has left entries that have not reached the server. */
export function keptPagesOf({ i18nService, navigation, storage }: Needs, caseId: string | undefined) {
  const stored = storage.getStorage()
  return pagesWithEntries(stored)
    .map((page) => ({
      ...navigation.router.resolve(page),
      entries: listUnsaved(stored, i18nService.translate, { page }),
    }))
    .filter(({ entries, params }) => entries && params.caseId === caseId)
}

/** What would lack these entries, with nothing on it to say so, and from which pages. What was typed for a dispatch is not in the case. */
const lacking = {
  documents: { text: 'case.unsaved.documents', isFrom: (page: string) => page !== 'documents' },
  value: { text: 'case.unsaved.value', isFrom: (page: string) => ['vehicle', 'valuation'].includes(page) },
}

/** To be awaited before documents of a case are made or sent, or its vehicle is valued. */
export async function mayLeaveOutEntries(
  services: Needs & Pick<Services, 'messageService'>,
  caseId: string,
  by: keyof typeof lacking = 'documents',
): Promise<boolean> {
  const { text, isFrom } = lacking[by]
  const pages = keptPagesOf(services, caseId).filter(({ meta }) => isFrom(meta.casePage ?? ''))
  if (pages.length === 0) return true
  const { translate } = services.i18nService
  const entries = pages.map((page) => `${translate(page.meta.title!)}\n${page.entries}`).join('\n\n')
  const buttons = { ok: { text: 'case.unsaved.goOn' } }
  const question = translate(text, { entries })
  return (await services.messageService.confirm('case.unsaved.Title', question, { buttons })) === 'USER_OK'
}
