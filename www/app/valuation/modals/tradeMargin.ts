/*
 * Holds the dialog's figures as reactive state and lets the server derive the percentage from the
 * amount or the reverse. Each calculation replaces `newest`, and an answer or failure counts only
 * while its calculation is still the newest. `ok` waits for that one, repeats it once if it
 * failed, and then stores the net and gross amounts together with the percentage and the chosen
 * type.
 */
import { reactive } from 'vue'
import { isRefusal } from '../../fields/useSaving.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import type { CaseValuation } from '../caseValuation.ts'
import { isGiven } from '../components/storing.ts'
import { TRADE_MARGIN_TYPES } from '../constants.ts'
import type { ValuationRequests } from '../requests.ts'
import type { TradeMargin } from '../types.ts'

type Figure = number | null | undefined

/** The figures of the trade-margin dialog. The server works out the amount from the percentage, and the other way round. */
export function ValuationTradeMarginModalController(
  service: Pick<ValuationRequests, 'calculateValuationResultsTradeMargin'>,
  valuation: CaseValuation,
) {
  // Net and gross are kept beside the reactive figures because the dialog shows one own margin,
  // picked by getTradeMarginValue, while both are stored.
  let net: Figure = valuation.getProperty('valuation.margin_assessor')
  let gross: Figure = valuation.getProperty('valuation.margin_assessor_gross')
  const figures = reactive({
    marginValue: valuation.getTradeMarginValue(),
    marginValueUser: valuation.getTradeMarginValue(true, net, gross),
    marginPercentage: null as Figure,
    tradeMarginType: valuation.getProperty<string>('valuation.margin_sel') || (TRADE_MARGIN_TYPES.ZAV as string),
    hasCalculationFailed: false,
  })
  let newest: { ended: Promise<void>; repeat(): Promise<void> } | undefined

  // Called without a margin, it clears the percentage and both amounts, as an emptied figure
  // requires.
  function show(margin: TradeMargin = {}): void {
    net = margin.margin_assessor ?? null
    gross = margin.margin_assessor_gross ?? null
    figures.marginPercentage = margin.margin_percentage ?? null
    figures.marginValueUser = valuation.getTradeMarginValue(true, net, gross)
  }

  function calculate(property: 'margin' | 'margin_percentage', value: Figure): void {
    async function repeat(): Promise<void> {
      const answer = await service.calculateValuationResultsTradeMargin(valuation.getCaseId(), { [property]: value })
      // A refusal resolves like an answer, so it is thrown to count as a failed calculation.
      if (isRefusal(answer)) throw refusalIn(answer)
      // Another figure may have been typed or emptied during the request; its outcome must not be
      // overwritten.
      if (newest !== calculation) return
      figures.hasCalculationFailed = false
      show(answer.data)
    }
    function noteFailure(failure: unknown): void {
      console.warn('The margin could not be worked out', failure)
      if (newest === calculation) figures.hasCalculationFailed = true
    }
    figures.hasCalculationFailed = false
    // `repeat` starts at once but reads `calculation` only after its await, when the constant has
    // been assigned. `ended` never rejects, since noteFailure catches the error and leaves the
    // flag for `ok`.
    const calculation = isGiven(value) ? { repeat, ended: repeat().catch(noteFailure) } : undefined
    newest = calculation
    if (!calculation) show()
  }

  const calculateTradeMarginPercentage = (): void => calculate('margin', figures.marginValueUser)
  // The percentage starts as null and is worked out from an own margin that is already stored.
  if (figures.marginValueUser) calculateTradeMarginPercentage()

  return Object.assign(figures, {
    /** An own margin without a figure would count as none at all. */
    lacksOwnMargin: (): boolean =>
      figures.tradeMarginType === TRADE_MARGIN_TYPES.ASSESSOR &&
      ![figures.marginValueUser, figures.marginPercentage].some(isGiven),

    calculateTradeMarginPercentage,
    calculateTradeMarginValue: (): void => calculate('margin_percentage', figures.marginPercentage),

    /** Stores the amounts of the figure that was typed last. Rejects when they cannot be worked out or stored. */
    async ok(): Promise<void> {
      await newest?.ended
      // A second failure rejects here, before anything is stored.
      if (figures.hasCalculationFailed) await newest?.repeat()
      await valuation.storeProperties({
        'valuation.margin_percentage': figures.marginPercentage || null,
        'valuation.margin_assessor': net || null,
        'valuation.margin_assessor_gross': gross || null,
        'valuation.margin_sel': figures.tradeMarginType,
      })
    },
  })
}
