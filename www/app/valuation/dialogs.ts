import type { OpenDialog } from '../dialogs/messageService.ts'
import type { RequirementsParameters, RequirementsResult } from './requirements/types.ts'

export const valuationDialogs = (open: OpenDialog) => ({
  /** Lets the user enter what a valuation still lacks. */
  async caseRequirements(parameters: RequirementsParameters): Promise<RequirementsResult> {
    const page = import('./requirements/CaseRequirementsDialog.vue')
    return (await open<RequirementsResult>(page, { parameters }, { backdropClose: false })) ?? 'USER_CANCEL'
  },
})
