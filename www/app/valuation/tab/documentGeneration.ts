import { QvLongPoller } from '../../entities/longPoller.ts'
import type { CaseValuation } from '../caseValuation.ts'
import { VALUATION_DOCTYPES } from '../constants.ts'
import type { ValuationAnswer } from '../types.ts'
import { productOf } from './facts.ts'

const pause = 5000
const mostTries = 6

/** Those that are always made, then the chosen one. */
export function requestingDocs(valuation: CaseValuation): string[] {
  const product = productOf(valuation.getProperty('valuation.product') ?? '')
  const types: readonly { value: string; selection: boolean }[] = product ? VALUATION_DOCTYPES[product.code] : []
  const chosen = valuation.getProperty('valuation.document_type')
  return [
    ...types.filter(({ selection }) => !selection),
    ...types.filter(({ selection, value }) => selection && value === chosen),
  ].map(({ value }) => value)
}

interface GenerationListener {
  /** The first answer of a try that says "FAIL" or "ERROR". */
  onRefusal(answer: ValuationAnswer): void
  /** The request that was to order the documents has failed. */
  onFailure(failure: unknown): void
  /** It has ended by itself, whether or not all documents are ready. */
  onEnd(): void
}

export interface DocumentGeneration {
  /** Resolves when the first try is over. */
  begun: Promise<void>
  stop(): void
}

/** With `create` it orders the documents of a valuation that has none. Then it asks for those that are pending, a few times. */
export function generateDocuments(
  valuation: CaseValuation,
  create: boolean,
  listener: GenerationListener,
): DocumentGeneration {
  const firstTry = Promise.withResolvers<void>()
  let docModeCreate = create
  const isDone = (): boolean => !docModeCreate && !valuation.hasPendingDocuments()
  const pendingTypes = () => valuation.listDocuments().flatMap((each) => (each.isPending() ? each.data.category : []))

  async function tryOnce(): Promise<void> {
    const creates = docModeCreate
    const types = creates ? requestingDocs(valuation) : [...new Set(pendingTypes())]
    docModeCreate = false
    const outcomes = await Promise.allSettled(
      types.map((type) => valuation.requestValuationDocumentOfType(type.toLowerCase(), creates)),
    )
    firstTry.resolve()
    if (!poller.active) return
    const answers = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value : []))
    const refusal = answers.find(({ status }) => status === 'FAIL' || status === 'ERROR')
    const failed = outcomes.find((outcome) => outcome.status === 'rejected')
    if (refusal) listener.onRefusal(refusal)
    else if (failed && creates) listener.onFailure(failed.reason)
    if (!refusal && !failed && !isDone() && poller.counter < mostTries) return
    poller.deactivate()
    listener.onEnd()
  }

  // Each try decides itself whether it was the last, since only it can tell the listener.
  const poller = new QvLongPoller(tryOnce, () => false, pause, mostTries).activate()
  return {
    begun: firstTry.promise,
    stop() {
      poller.deactivate()
      firstTry.resolve()
    },
  }
}
