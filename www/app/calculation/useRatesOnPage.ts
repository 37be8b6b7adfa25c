import { inject, ref } from 'vue'
import { pageEnteredKey } from '../fields/useOffer.ts'
import { finishEditing, hasInvalidEntries, saveRefusedAgain } from '../fields/useSaving.ts'
import type { PageValues } from '../pageValues.ts'
import { editsCopy, usePageData } from '../shell/navigation.ts'
import { waitFor } from '../shell/waitFor.ts'
import { useServices } from '../useServices.ts'
import type { CalculationPage } from './calculationPage.ts'
import { hasRatesOfItsOwn } from './calculationSharedService.ts'
import { withCalculation } from './services.ts'

/** Lets the calculation page edit rates and options, and keeps its amounts honest about them. */
export function useRatesOnPage(page: CalculationPage) {
  const { caseCalculationSharedService, caseService, messageService, state } = withCalculation(useServices())
  const values = usePageData<Pick<PageValues, 'calculationData' | 'wageLevels' | 'availablePaintMethods'>>()
  const { wageLevels, availablePaintMethods } = values
  const entered = inject(pageEnteredKey, undefined)
  /** Once there is an amount, the calculation has rates, and nobody is asked any more whether those of the body shop count. */
  const isOfferOpen = ref(!hasRatesOfItsOwn(page) && !state.discardUseBodyShopInformationDialog[page.caseId])

  page.mayLeadOn = async () => {
    await entered
    return caseService.getCanIEditTheCase() && !page.isLeft && page.zidadAvailable && !state.loading
  }
  caseCalculationSharedService
    .initSharedCalculationScope(page, { content: page.calculation }, wageLevels, undefined, availablePaintMethods)
    .catch((error: unknown) => console.warn('The body shops could not be read', error))
    .finally(() => (isOfferOpen.value = false))
  editsCopy(values, 'calculationData', () => page.calculation)

  return {
    isOfferOpen,
    /** A total without the rate that was just typed would look right, and be wrong. */
    async areRatesSaved(): Promise<boolean> {
      if (hasInvalidEntries()) {
        void messageService.error('calculation.ratesUnsaved.Title', 'calculation.ratesInvalid')
        return false
      }
      const isSaved = await waitFor(state, () => finishEditing().then(saveRefusedAgain))
      if (!isSaved) void messageService.error('calculation.ratesUnsaved.Title', 'calculation.ratesUnsaved.Text')
      return isSaved
    },
  }
}
