import { listUnsaved, placesWithEntries } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

interface Needs {
  i18nService: Pick<Services['i18nService'], 'translate'>
  navigation: Pick<Services['navigation'], 'router'>
  storage: Pick<Services['storage'], 'getStorage'>
}

/** The pages of a case on which the user has left entries that have not reached the server. */
export function keptPagesOf({ i18nService, navigation, storage }: Needs, caseId: string | undefined) {
  const stored = storage.getStorage()
  return [...new Set(placesWithEntries(stored).map((place) => place.split('|')[0]!))]
    .map((page) => ({
      ...navigation.router.resolve(page),
      entries: listUnsaved(stored, i18nService.translate, { page }),
    }))
    .filter(({ entries, params }) => entries && params.caseId === caseId)
}

/** To be awaited before documents of a case are made or sent: they would lack these entries, and nothing on them would say so. */
export async function mayLeaveOutEntries(
  services: Needs & Pick<Services, 'messageService'>,
  caseId: string,
): Promise<boolean> {
  // What was typed for another dispatch is not in the case.
  const pages = keptPagesOf(services, caseId).filter(({ meta }) => meta.casePage !== 'documents')
  if (pages.length === 0) return true
  const { translate } = services.i18nService
  const entries = pages.map((page) => `${translate(page.meta.title!)}\n${page.entries}`).join('\n\n')
  const buttons = { ok: { text: 'case.unsaved.goOn' } }
  const text = translate('case.unsaved.documents', { entries })
  return (await services.messageService.confirm('case.unsaved.Title', text, { buttons })) === 'USER_OK'
}
