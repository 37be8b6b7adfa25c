/*
 * Gives the two documents of a calculation their starting state and a way to ask the server for
 * each of them. Both refresh functions go through the same steps and write what they learn into
 * the state object that the page holds at that moment.
 */
import type { DocumentAnswer } from '../case/calculationsService.ts'
import type { CalculationNeeds, CalculationPage, DocumentState } from './calculationPage.ts'

type Documents = Pick<CalculationPage, 'calculationReport' | 'calculationProtocol'>

/** The report of a calculation and its protocol. */
export function documentStates(
  { caseAnywhere, caseCalculationsService }: Pick<CalculationNeeds, 'caseAnywhere' | 'caseCalculationsService'>,
  page: () => CalculationPage,
): Documents {
  const { getCalculationDocumentUrl, getCalculationProtocolUrl } = caseCalculationsService

  async function refresh(name: keyof Documents, ask: typeof getCalculationDocumentUrl): Promise<void> {
    // The page is asked for on each refresh, not at creation, when it may not hold these states
    // yet.
    const { caseId, calculationId, [name]: shown } = page()
    if (caseAnywhere.toOffline(caseId)) return
    Object.assign(shown, { state: 'LOADING', filename: '' })
    // A failed request becomes an empty answer without a result code, and so ends as
    // NOT_AVAILABLE.
    const { resultCode, content }: DocumentAnswer = await ask(caseId, calculationId).catch(() => ({}))
    if (!resultCode || resultCode === 'DocumentNotAvailable') shown.state = 'NOT_AVAILABLE'
    if (resultCode === 'DocumentReady') Object.assign(shown, { state: 'AVAILABLE', filename: content?.filename ?? '' })
  }

  const document = (refreshFn: DocumentState['refreshFn']): DocumentState => ({
    state: 'NONE',
    filename: '',
    refreshFn,
  })
  return {
    calculationReport: document(() => refresh('calculationReport', getCalculationDocumentUrl)),
    calculationProtocol: document(() => refresh('calculationProtocol', getCalculationProtocolUrl)),
  }
}
