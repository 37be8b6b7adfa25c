/*
 * Connects the server's check of a case with the dialog in which the user fills the gaps. A caller
 * first gets the missing requirements for a target, filters them down to those worth showing, and
 * passes them to the dialog, whose outcome comes back as a promise.
 */
import type { Services } from '../../services.ts'
import type { CaseValuation } from '../caseValuation.ts'
import type { ValuationIssue } from '../types.ts'

/**
 * The keys under CASE are also the list of targets that may be asked for.
 */
const CONST = {
  REQUIREMENTS: { CASE: { VALUATION: 'VALUATION', TECHNICAL_VALUATION: 'TECHNICAL_VALUATION' } },
  REQUIREMENTS_LOCATIONS: { AXLE: 'AXLE', EQUIPMENT: 'EQUIPMENT', HGV: 'HGV', VALUATION: 'VALUATION' },
} as const

/**
 * Limits the valuation's own area only; requirements of other areas are shown whatever their
 * field.
 */
const shownFields = new Set([
  'valuation_date',
  'vehicle_first_registration',
  'mileage',
  'count_owner',
  'valuation_original_price_without_equipment',
  'valuation_base_price',
  'vehicle_deregistration',
])

/** Asks what a case lacks for a valuation, and lets the user make up for it. */
export const createRequirementsService = ({ server, messageService }: Pick<Services, 'server' | 'messageService'>) => ({
  CONST,

  getMissingCaseRequirements: (id: string, target: string): Promise<{ additional_data?: ValuationIssue[] }> =>
    id && Object.hasOwn(CONST.REQUIREMENTS.CASE, target)
      ? server.get('caseValuationValidationResource', { id, target })
      : Promise.reject('RequirementsService.checkCaseRequirements - Missing params'),

  // A requirement of the valuation without a field gets an empty name, which is not in the set,
  // and is left out.
  filterShownRequirements: (requirements: ValuationIssue[] = []): ValuationIssue[] =>
    requirements.filter(({ location, field = '' }) => location !== 'VALUATION' || shownFields.has(field)),

  /** True when the valuation has become a manual one. Rejects with "USER_CANCEL" when the user does not go on. */
  async showMissingCaseRequirementsModal(
    caseValuation: CaseValuation,
    missingRequirements: ValuationIssue[],
    target: string,
    mandatory: boolean,
    { title, text }: { title?: string; text?: string } = {},
  ): Promise<boolean> {
    const result = await messageService.caseRequirements({
      caseValuation,
      missingRequirements,
      target,
      mandatory,
      title: title || 'case.edit.valuation.mandatory.dialog.title',
      text: text || 'case.edit.valuation.mandatory.dialog.text',
    })
    // Only a cancel rejects; false is a normal result and means going on without a conversion.
    return result === 'USER_CANCEL' ? Promise.reject(result) : result
  },
})

export type RequirementsService = ReturnType<typeof createRequirementsService>
