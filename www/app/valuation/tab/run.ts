import { onScopeDispose } from 'vue'
import { mayLeaveOutEntries } from '../../case/keptPages.ts'
import { showNewAmounts } from '../../case/showNewAmounts.ts'
import { FailedRequest, refusalIn } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { CaseValuation } from '../caseValuation.ts'
import { mayReplaceEntered } from '../enteredValues.ts'
import { isBackdated } from '../failures.ts'
import { addMissingPrices } from '../missingPrices.ts'
import type { ValuationAnswer, ValuationRecord } from '../types.ts'
import { generateDocuments, type DocumentGeneration } from './documentGeneration.ts'
import { askForBodies } from './leftOutBodies.ts'
import { askForRequirements } from './requirements.ts'
import type { Run, TabServices, ValuationPage } from './valuationPage.ts'

const lacksContract = (failure: unknown): boolean =>
  failure instanceof FailedRequest && failure.status === 409 && failure.data?.resultCode === 'ContractNotAvailable'

export function valuationRun(page: ValuationPage, services: TabServices): Run {
  const { caseErrorHandler, state, valuationService } = services
  let generation: DocumentGeneration | undefined

  function stopGeneration(): void {
    generation?.stop()
    page.isPolling = false
  }
  onScopeDispose(stopGeneration)

  function startGeneration(create: boolean): Promise<void> {
    stopGeneration()
    page.isPolling = true
    generation = generateDocuments(page.valuation2, create, {
      // The handler rejects once it has told the user.
      onRefusal: (answer) => void valuationService.valuationErrorHandler(answer).catch(console.warn),
      onFailure: caseErrorHandler,
      onEnd: () => (page.isPolling = false),
    })
    return generation.begun
  }

  /** The server may have valued although its answer was lost, or the bodies could not be read after it. These are read once more later. */
  async function valuateOnServer(key?: string): Promise<CaseValuation | ValuationAnswer> {
    const valuation = page.valuation2
    const before = valuation.getProperty('valuation.valuated')
    const isNew = (record: ValuationRecord | undefined): boolean =>
      Boolean(record?.valuation.valuated) && record?.valuation.valuated !== before
    try {
      return await valuation.valuate(key)
    } catch (failure) {
      if (isNew(valuation.getData())) return valuation
      const stored = await valuation.readAfterFailure(failure)
      if (!isNew(stored)) throw failure
      await valuation.init(stored).catch(console.warn)
      return valuation
    }
  }

  /** The documents stay until the server has replaced the valuation that they are about. */
  async function valuate(key?: string): Promise<boolean> {
    const answer = await waitFor(state, () => valuateOnServer(key))
    if (answer instanceof CaseValuation) {
      stopGeneration()
      answer.clearDocuments()
      await addMissingPrices(services, answer, true).catch(console.warn)
      void showNewAmounts(services, page.caseId)
      return true
    }
    if (answer.status !== 'FAIL' && answer.status !== 'ERROR') throw refusalIn(answer)
    // On another page nobody could tell what the question is about.
    if (page.isLeft && isBackdated(answer)) return false
    // Only the question about the date leads on. The handler rejects when the user has aborted, or has been told why not.
    const confirmation = await valuationService.valuationErrorHandler(answer, (given) => ({ given })).catch(() => {})
    return confirmation ? valuate(confirmation.given) : false
  }

  async function areEntriesComplete(): Promise<boolean> {
    page.showsMissing = !page.validator?.isAllValid()
    if (page.showsMissing) await page.showSlide(page.missingEntries[0]?.slide ?? 'general')
    return !page.showsMissing
  }

  /** The second round follows a contract that was gone; the user has agreed to the loss of the documents by then. */
  async function attempt(isSecondRound = false): Promise<boolean> {
    if (!(await areEntriesComplete())) return false
    if (!(await askForBodies(page.valuation2, services, page.handleBodySelectionChanged))) return false
    const isComplete = await askForRequirements(page, services, 'VALUATION', true)
    // A valuation that has just become a manual one needs other entries.
    if (!isComplete || !(await areEntriesComplete())) return false
    const mayReplace = async () =>
      (await page.checkForExistingDocuments()) && mayReplaceEntered(services, page.caseId, page.valuation2.getData())
    if (!isSecondRound && !(await mayReplace())) return false
    try {
      return await valuate()
    } catch (failure) {
      if (isSecondRound || !lacksContract(failure)) throw failure
      const section = page.valuation2.getData()!.valuation
      return (await valuationService.handleNoZavContractError(page.caseId, section, () => attempt(true))) ?? false
    }
  }

  async function run(withDocuments: boolean): Promise<boolean> {
    if (page.isRunning || !page.canValuate) return false
    page.isRunning = true
    try {
      const isFirst = !page.valuation2.isValuated()
      if (!(await page.saveEntries()) || !(await page.areEntriesValid())) return false
      if (!(await mayLeaveOutEntries(services, page.caseId, withDocuments ? 'documents' : 'value'))) return false
      if (!(await attempt())) return false
      page.preselectBody()
      if ((await page.updateEquipment('TECHNICAL_VALUATION')) && isFirst) await page.showSlide('results')
      // No other run begins before the orders are answered, or they would land in its list.
      if (withDocuments && !page.isLeft) await waitFor(state, () => startGeneration(true))
      return true
    } catch (failure) {
      caseErrorHandler(failure)
      return false
    } finally {
      page.isRunning = false
      // The dialog of missing data may have started the page anew.
      if (!page.valuationEquipment && !page.hasEquipmentFailed && !page.isLeft) void page.reloadEquipment()
    }
  }

  return {
    valuateVehicle: () => run(false),
    checkValuationDocumentsAvailability: async () => void (await run(true)),
    refreshDocuments() {
      stopGeneration()
      if (page.valuation2.hasPendingDocuments() && !page.isOffline && !page.isLeft) void startGeneration(false)
    },
  }
}
