import { computed, reactive, ref, shallowRef } from 'vue'
import { useCaseLock } from '../../case/useCaseLock.ts'
import { endOfTyping } from '../../dialogs/endOfTyping.ts'
import type { BodyShop } from '../../entities/bodyShop.ts'
import type { PageValues } from '../../pageValues.ts'
import { usePageData } from '../../shell/navigation.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { useServices } from '../../useServices.ts'
import { hasRatesOfItsOwn } from '../calculationSharedService.ts'
import { enteredBesideShop } from '../rates/optionFields.ts'
import { mayTakeMethodOf } from '../rates/paintLosses.ts'
import { withCalculation } from '../services.ts'

export function useBodyShopChoice() {
  const services = withCalculation(useServices())
  const { caseCalculationSharedService: shared, currencyLabelService, navigation, reportFailure, state } = services
  const { caseData, calculationData } = usePageData<Pick<PageValues, 'caseData' | 'calculationData'>>()
  const { caseId, readOnly } = useCaseLock()
  const { router } = navigation
  const { bodyShopType, calculationId } = router.currentRoute.value.params as Record<string, string>
  const page = reactive({ calculation: calculationData })
  // However the user leaves, the back key too, the page before must not lead here again.
  state.discardUseBodyShopInformationDialog[caseId] = true

  const offers = shallowRef<{ name: string; shop: BodyShop }[]>()
  const hasFailed = ref(false)

  async function load(): Promise<void> {
    hasFailed.value = false
    try {
      offers.value = (await shared.getRepairers(bodyShopType!)).flatMap(({ participant, bodyShops }) => {
        const name = [participant.name1, participant.name2].filter(Boolean).join(' ')
        return bodyShops.map((shop) => ({ name, shop }))
      })
    } catch (error) {
      console.warn('The body shops could not be read', error)
      hasFailed.value = true
    }
  }
  void load()

  let isTaken = false
  /** More than one page of the case leads here. Who has come from its parties goes on to the calculation, whose amounts are old now. */
  const leave = navigation.wayBack(() => {
    const before = String(router.options.history.state.back)
    const isDone = !isTaken || router.resolve(before).meta.casePage !== 'participants'
    if (before.includes(caseId) && isDone) return router.back()
    return navigation.goBack('inner.case-edit-calculation', { calculationId }).catch(reportFailure)
  })

  async function take(shop: BodyShop): Promise<void> {
    if (!(await mayTakeMethodOf(shop.entity, caseId, services))) return
    if (!(await waitFor(state, () => shared.loadBodyShopInformation(shop, page)))) return
    // The next calculation of the case is to be asked, too; this one has its answer.
    state.discardUseBodyShopInformationDialog[caseId] = !hasRatesOfItsOwn(page)
    isTaken = true
    leave()
    // Who has not waited sees the calculation without them, and may be typing there.
    await endOfTyping()
    const { name, params } = router.currentRoute.value
    if (name === 'inner.case-edit-calculation' && params.calculationId === calculationId) await navigation.reload()
  }

  const isBlocked = computed(() => readOnly.value || state.loading)
  const currency = currencyLabelService.getCaseCurrencyValue({ currency: caseData.currency })
  const staying = computed(() => (page.calculation ? enteredBesideShop(page.calculation) : []))
  return { offers, hasFailed, isBlocked, currency, staying, load, take, leave }
}
