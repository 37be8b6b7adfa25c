import { computed, shallowRef, watch } from 'vue'
import { isDoubted, type Doubt, type ShownDoubt } from '../../calculation/doubts.ts'
import { isBettermentDeducted } from '../../calculation/rates/optionFields.ts'
import type { Calculation } from '../../case/calculationsService.ts'
import { chartedRepair, repairAmountFor, valuationChart } from '../../case/view/valuationChart.ts'
import { LuvanAccordion } from '../../components/luvanAccordion.ts'
import type { CaseAnswer } from '../../entities/case.ts'
import { readPath, type DataRecord } from '../../entities/paths.ts'
import type { PageValues } from '../../pageValues.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import type { Option } from '../../shell/types.ts'
import { usePrintOptions } from '../print/printOptions.ts'
import { rentalAndDowntime } from '../rental/rentalAndDowntime.ts'
import { isOwnAmount } from '../repairAmountsFormula.ts'
import { granted } from '../answers.ts'
import { flagOf, isClaimUntaxed, memberOf, resultBlocks, twinFields } from '../resultsFormula.ts'
import type { ResultsServices } from '../services.ts'
import type { SalvageRecord } from '../../salvage/records.ts'
import { answerIn, memberNamesOf, ownerDeductsTax, typedSides } from '../taxationFormula.ts'
import { resultAmounts } from './amounts.ts'
import { allGroups, replacementValueGroup } from './layout.ts'
import { costToldToBidder, deductedRepair, isOtherEarlierDamageTold, leftOutOfValue } from './remarksOnValues.ts'
import { resultsOf, type Asking } from './results.ts'

export type ResultsPageValues = Pick<PageValues, 'caseData' | 'totalLossOptions' | 'printConfigurationsCollection'>

/** All that the results page does. `saveEntries` gives whether the server has everything that was typed, `doubtsAbout` what speaks against a calculation. */
export function useResultsTab(
  services: ResultsServices,
  values: ResultsPageValues,
  saveEntries: () => Promise<boolean>,
  doubtsAbout: (calculation: Calculation) => ShownDoubt[],
) {
  const { caseErrorHandler, caseService, currencyLabelService, messageService, state } = services
  const { caseData } = values
  const results = resultsOf(caseData)
  const amountsNow = (): DataRecord => ({ ...results.calculation, ...results.valuation, ...results.vehicle })
  /** What the server has said against amounts, and these as they were then. */
  const told = shallowRef({ doubts: caseData.doubts ?? [], amounts: amountsNow() })
  const hear = (doubts: Doubt[] = []): void => void (told.value = { doubts, amounts: amountsNow() })
  const valuation = shallowRef(caseData.valuation)
  async function readDoubts(): Promise<void> {
    const casedata = await amounts.readCalculated()
    hear(readPath<Doubt[]>(casedata, 'doubts'))
    valuation.value = readPath<DataRecord>(casedata, 'valuation')
  }
  /** An edited amount can make another one older, of which an answer may tell. */
  function hearFrom(answer: CaseAnswer): CaseAnswer {
    const doubts = readPath<Doubt[]>(answer.casedata, 'doubts')
    if (doubts) hear(doubts)
    return answer
  }
  /** Not entered or worked out anew since. Whoever types one side of an amount enters all of it. */
  function isAsBefore(name: string): boolean {
    const sides = Object.values(resultBlocks).map(memberNamesOf)
    const names = sides.find((members) => members.includes(name)) ?? [name]
    return names.every((member) => amountsNow()[member] === told.value.amounts[member])
  }
  const masterAccordion = new LuvanAccordion()

  // The server works from what the case holds, so it must have the number that was typed a moment ago.
  const ask: Asking = async (work) => {
    state.loading = true
    try {
      if (await saveEntries()) return await work()
      void messageService.error('case.unsaved.Title', 'results.unsaved')
    } catch (failure) {
      const whatIsLacking = failure instanceof FailedRequest && failure.status === 422 && failure.data?.message
      if (whatIsLacking) void messageService.error('results.lacking', whatIsLacking)
      else caseErrorHandler(failure)
    } finally {
      state.loading = false
    }
    return undefined
  }

  const print = usePrintOptions(services, {
    caseId: caseData.id,
    result: results,
    configurations: values.printConfigurationsCollection,
    openParentGroup(flag) {
      const id = allGroups.find(({ fields }) => fields.some(({ name }) => flagOf(name) === flag))?.id
      if (id && !masterAccordion.isGroupShown(id)) masterAccordion.openGroup(id, false)
    },
  })
  print.initPrintConfiguration()

  const calculations = (caseData.calculations.calculations ?? []) as Calculation[]
  const selected = shallowRef(calculations.find(({ id }) => id === caseData.calculations.selected))
  const amounts = resultAmounts(services, caseData, ask, () => masterAccordion.openGroup(replacementValueGroup))

  /** Only the calculation's own record says whether it has changed since this page read the case. */
  async function followCalculation(): Promise<void> {
    if (!selected.value) return
    const { id, calculated } = selected.value
    const { content } = await services.caseCalculationsService.getCalculation(caseData.id, id)
    if (!content) return
    if (content.calculated !== calculated) await amounts.readCalculated()
    selected.value = content
  }
  /** A server that doesn't tell it may have any. */
  const isEntered = (name: string): boolean => name in (amounts.entries.value.entered ?? { [name]: true })
  const isOwn = (block: 'costs_repair' | 'claims_amount'): boolean =>
    isOwnAmount({ ...amounts.entries.value, calculation_values_source: amounts.source.value }, block)

  const rental = rentalAndDowntime(services, caseData.id, results, ask, isEntered)

  /** Whether somebody has typed just this amount. The others are worked out. */
  function isTyped(name: string): boolean {
    const { entered, entered_amounts } = amounts.entries.value
    if (amounts.isCalculated() && twinFields.includes(name)) return false
    const block = Object.values(resultBlocks).find((own) => memberNamesOf(own).includes(name))
    if (!block) return entered !== undefined && name in entered
    return typedSides({ entered_amounts, result: results }, block).some((side) => memberOf(block, side) === name)
  }
  /** Otherwise the amounts by hand are those of the calculation anyway. */
  const mayHaveOwn = computed(() => !amounts.entries.value.entered || twinFields.some(isTyped))

  // The page before may have left while it was calculating.
  const idle = new Promise<void>((resolve) => {
    watch(
      () => state.loading,
      (isLoading) => void (isLoading || resolve()),
      { immediate: true },
    )
  })
  idle.then(followCalculation).catch(console.warn)

  /** Whether somebody has said what is asked for, or entered another claim beside the calculated repair cost, as these ask him to. */
  function isAnswered({ kind }: ShownDoubt): boolean {
    if (kind === 'openInputTax' && answerIn(results.vehicle.tax_deduction) !== undefined) return true
    if (amounts.isCalculated()) return false
    if (kind === 'openInputTax') return isClaimUntaxed(results.calculation)
    return ['alternativeParts', 'glassRates', 'glassExcess', 'repairedDamage'].includes(kind) && isOwn('claims_amount')
  }

  /** What speaks against amounts of this page. */
  const doubts = computed((): ShownDoubt[] => {
    const ofRepair =
      selected.value && !isOwn('costs_repair') ? doubtsAbout(selected.value).filter((doubt) => !isAnswered(doubt)) : []
    const others = told.value.doubts
      .map((doubt) => ({ ...doubt, amounts: doubt.amounts?.filter(isAsBefore) }))
      // A missing excess can be told of both.
      .filter(({ kind, amounts }) => amounts?.length && !ofRepair.some((own) => own.kind === kind))
    return [...ofRepair, ...others]
  })

  return {
    ...amounts,
    async patch(model: string, value: unknown): Promise<CaseAnswer> {
      const answer = hearFrom(await amounts.patch(model, value))
      // The excess is the calculation's.
      if (model.includes('/deductible_')) followCalculation().catch(console.warn)
      return answer
    },
    patchChoice: (model: string, choice: Option | undefined) => amounts.patchChoice(model, choice).then(hearFrom),
    // Whether these are the maker's parts matters only while nobody has entered the amounts of others.
    switchData: (chosen: string) =>
      amounts.switchData(chosen).then(readDoubts).then(followCalculation).catch(console.warn),
    copyCalcValuesFromZAV: () =>
      amounts.copyCalcValuesFromZAV().then(readDoubts).then(followCalculation).catch(console.warn),
    calculateResultBlock: (...block: Parameters<typeof amounts.calculateResultBlock>) =>
      amounts
        .calculateResultBlock(...block)
        .then(readDoubts)
        .catch(console.warn),
    // What comes out the same holds again, too.
    getValuationResults: () => amounts.getValuationResults().then(readDoubts).catch(console.warn),
    calculateRepairDuration: () => amounts.calculateRepairDuration().then(readDoubts).catch(console.warn),
    ...rental,
    rentalCarClick: () => rental.rentalCarClick().then(readDoubts).catch(console.warn),
    downtimeClick: () => rental.downtimeClick().then(readDoubts).catch(console.warn),
    isTyped,
    mayHaveOwn,
    /** Somebody stands for an amount by the figures as they are now. */
    stillRight: (amount: string) =>
      ask(() => granted(caseService.patch(caseData.id, [{ op: 'replace', path: 'still_right', value: amount }])))
        .then(readDoubts)
        .catch(console.warn),
    results,
    print,
    masterAccordion,
    totalLoss: values.totalLossOptions,
    currency: currencyLabelService.getCaseCurrencyValue({ currency: caseData.currency }),
    get hasCalculation() {
      return Boolean(selected.value?.calculated)
    },
    deductsTax: computed(() => ownerDeductsTax({ ...caseData, result: results }) === true),
    /** The results have no field for it, so it is part of the additional costs. */
    get hasTotalDiscount() {
      return Boolean(selected.value?.total_discount)
    },
    /** It stands beside the deductions, but the claim amount is without it. */
    get hasStatedBetterment() {
      const { value } = selected
      return Boolean(value && results.calculation.appreciation_net) && !isBettermentDeducted(value!)
    },
    deducted: computed(() => deductedRepair(results, valuation.value)),
    /** A bid that is out of date has to be replaced anyway. */
    toldToBidder: computed(() =>
      isDoubted(told.value.doubts, 'price_salvage_gross')
        ? undefined
        : costToldToBidder(results, amounts.isCalculated(), readPath<SalvageRecord>(caseData, 'salvage')),
    ),
    isOtherEarlierDamageTold: computed(
      () =>
        !isDoubted(told.value.doubts, 'price_salvage_gross') &&
        isOtherEarlierDamageTold(results, caseData.vehicle_data, readPath<SalvageRecord>(caseData, 'salvage')),
    ),
    leftOut: computed(() =>
      leftOutOfValue(caseData.vehicle_data, results, valuation.value, services.i18nService.translate),
    ),
    doubts,
    chartData: computed(() =>
      valuationChart({
        ...chartedRepair(results.calculation, repairAmountFor(results.vehicle)),
        replacement: results.valuation.replacement_value_gross,
        salvage: results.vehicle.price_salvage_gross,
      }),
    ),
  }
}

export type ResultsTab = ReturnType<typeof useResultsTab>
