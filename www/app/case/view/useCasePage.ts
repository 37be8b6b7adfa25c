import { computed, type ComputedRef } from 'vue'
import { useServices } from '../../useServices.ts'
import type { WorkflowVisibilityItemCollection } from '../workflowItems.ts'

/** The way from the overview to another page of the case. */
interface CasePageLink {
  /** The case has the page, and the user may open it. */
  isOffered: ComputedRef<boolean>
  open(): Promise<void>
}

export function useCasePage(
  pageId: string | undefined,
  pages: () => WorkflowVisibilityItemCollection | undefined,
): CasePageLink {
  const { caseService, navigation } = useServices()
  return {
    isOffered: computed(() => caseService.showPageButton(pageId, pages()?.getList())),
    open: () => navigation.go(String(caseService.getCasePageUrl(pageId ?? '')), { caseId: navigation.caseId }),
  }
}
