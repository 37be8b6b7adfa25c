import { computed, ref } from 'vue'
import type { Calculation } from '../../case/calculationsService.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { endOfTyping } from '../../dialogs/endOfTyping.ts'
import { writePath } from '../../entities/paths.ts'
import type { Services } from '../../services.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { timeSystemPath, type CalculationScope } from '../calculationSharedService.ts'
import { withCalculation } from '../services.ts'
import { repair, valueAt } from './fields.ts'

export type OpenScope = CalculationScope & { calculation: Calculation }

/** What the screens of rates and options have in common. The page may put another record in place of the calculation at any time. */
export function calculationForm(services: Services, scope: OpenScope, caseData: CaseRecord) {
  const { caseCalculationSharedService: shared, currencyLabelService, i18nService } = withCalculation(services)
  const currency = currencyLabelService.getCaseCurrencyValue({ currency: caseData.currency })
  const isInUnits = computed(() => valueAt(scope.calculation, timeSystemPath) === true)
  const timeUnitLabel = computed(() => (isInUnits.value ? 'tunit' : 'hour'))
  /** The server is bringing the wages into another unit. Those on screen still have the one before, and are not sent now. */
  const isConverting = ref(false)
  const setValue = (path: string, value: unknown): void => writePath(scope.calculation, path.replace('/', '.'), value)

  return {
    scope,
    shared,
    currency,
    timeUnitLabel,
    timeUnitValue: computed(() => (isInUnits.value ? valueAt(scope.calculation, repair('timeUnitsPerHour')) : 1)),
    timeSystemCurrencyLabel: computed(() =>
      i18nService.translate(`case.overview.calculations.overview.timeSystem.${timeUnitLabel.value}`, { currency }),
    ),
    setValue,
    isConverting,
    async saveField(path: string, value: unknown) {
      if (path !== timeSystemPath) return shared.saveField(scope, path, value)
      // Who is typing a wage has the unit before in sight.
      await endOfTyping()
      isConverting.value = true
      try {
        const saved = await shared.saveField(scope, path, value)
        isConverting.value = false
        return saved
      } catch (failure) {
        // The server may have converted them; it tells when this is sent again.
        isConverting.value = isAnswerLost(failure)
        throw failure
      }
    },
  }
}
export type CalculationForm = ReturnType<typeof calculationForm>
