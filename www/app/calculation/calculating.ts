import type { Calculation } from '../case/calculationsService.ts'
import { showNewAmounts } from '../case/showNewAmounts.ts'
import { FailedRequest, refusalIn } from '../shell/serverRequests.ts'
import { isOk } from '../shell/types.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CalculationNeeds, CalculationPage } from './calculationPage.ts'
import { formatCalculationData } from './formatCalculationData.ts'
import type { ZavExclusion } from './zavApiService.ts'

const calculatingText = 'case.edit.calculations.calculating'

export interface Calculating {
  /** Loads the list of the case's calculations. */
  initCaseCalculations(): Promise<void>
  /** Calculates with the rates of the case; with those of the part selection when its latest work was not calculated yet. */
  doCalculation(): Promise<void>
  /** Calculates with what the part selection has changed, and takes its rates over. */
  doCalculationZidad(): Promise<void>
  /** Tells the user why something failed. */
  tellFailure(failure: unknown): void
  /** When the contract of the calculation is gone, the user can have it forgotten, and `retry` runs. */
  tellContractFailure(failure: unknown, retry: () => unknown): void
}

export function calculating(needs: CalculationNeeds, page: CalculationPage): Calculating {
  const { caseCalculationsService, caseService, messageService, outdatedAmounts, state, zavApiService } = needs
  const { caseId, calculationId } = page

  async function loadCalculations(): Promise<void> {
    const { responseStatus, content } = await caseCalculationsService.getCaseCalculations(caseId)
    if (responseStatus !== 200 || !content) throw new Error(`The calculations were not answered: ${responseStatus}`)
    page.caseCalculations = caseService.sortCalculations(content)
  }

  /** The new amounts come with the answer. */
  async function calculate(updateDossier: 'true' | 'false'): Promise<Calculation> {
    const answer = await waitFor(
      state,
      () => caseCalculationsService.calculationCalculate(caseId, calculationId, updateDossier),
      calculatingText,
    )
    const { content } = answer
    if (!isOk(answer) || !content) throw refusalIn(answer)
    page.calculationResult = content
    // Where its record can't be read again, the one on the page still belongs to these amounts.
    Object.assign(page.calculation, { calculated: content.calculated, doubts: content.doubts })
    outdatedAmounts.delete({ id: calculationId })
    outdatedAmounts.deleteRates({ id: calculationId })
    void page.calculationReport.refreshFn()
    void page.calculationProtocol.refreshFn()
    void showNewAmounts(needs, caseId)
    return content
  }

  const actions: Calculating = {
    initCaseCalculations: () =>
      loadCalculations().catch((error: unknown) => {
        const area = 'case.overview.calculations.error.Retrieve'
        void messageService.error(`${area}.Title`, `${area}.Text`, error)
      }),

    async doCalculation() {
      if (page.isResultOutdated) return actions.doCalculationZidad()
      try {
        const calculated = await calculate('true')
        const older = page.caseCalculations
        // Its rates take the place of those on the page, and so of any that would be typed before.
        await waitFor(state, actions.initCaseCalculations, calculatingText)
        // A list that could not be read again has the rates from before the user's edits.
        const content = (page.caseCalculations === older ? [calculated] : page.caseCalculations)?.find(
          ({ id }) => id === calculationId,
        )
        page.calculation = formatCalculationData(caseCalculationsService, { content }) ?? page.calculation
      } catch (error) {
        actions.tellContractFailure(error, actions.doCalculation)
      }
    },

    async doCalculationZidad() {
      try {
        const content = await calculate('false')
        const { zav_exclusions } = (content.equipment ?? {}) as { zav_exclusions?: ZavExclusion[] }
        await zavApiService.checkZAVExclusions(zav_exclusions ?? [])
        const answer = await waitFor(state, () =>
          caseCalculationsService.getCalculation(caseId, calculationId, { reload_from_zav: true }),
        )
        page.calculation = formatCalculationData(caseCalculationsService, answer) ?? page.calculation
        await actions.initCaseCalculations()
      } catch (error) {
        actions.tellFailure(error)
      }
    },

    tellFailure(failure) {
      const { status, data } = failure instanceof FailedRequest ? failure : {}
      if (data?.message && status !== 423) void messageService.error('common.Error', data.message, failure)
      else needs.caseErrorHandler(failure)
    },

    tellContractFailure(failure, retry) {
      const isGone = failure instanceof FailedRequest && failure.data?.resultCode === 'ContractNotAvailable'
      if (!isGone) return actions.tellFailure(failure)
      caseCalculationsService.handleNoZavContractError(caseId, page.calculation, retry).catch(actions.tellFailure)
    },
  }
  return actions
}
