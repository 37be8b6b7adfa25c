import type { RouteLocationNormalized } from 'vue-router'
import type { Services } from '../services.ts'

type Needs = Pick<Services, 'i18nService'> & {
  caseService: Pick<Services['caseService'], 'mayOpenPage'>
  messageService: Pick<Services['messageService'], 'confirm'>
}

/** Keeps users from the pages of a case that they have no right to: a bookmark or a forwarded address still leads there. */
export const pageRights =
  ({ caseService, i18nService, messageService }: Needs) =>
  async ({ meta, params }: Pick<RouteLocationNormalized, 'meta' | 'params'>): Promise<boolean> => {
    if (!meta.casePage) return true
    // When the rights can't be had, the page itself will say what is wrong.
    const mayOpen = await caseService.mayOpenPage(String(params.caseId), meta.casePage).catch(() => true)
    if (mayOpen) return true
    const text = i18nService.translate('errors.noRight.Text', { page: i18nService.translate(meta.title ?? '') })
    void messageService.confirm('errors.noRight.Title', text, { onlyOk: true, staysOnPageChange: true })
    return false
  }
