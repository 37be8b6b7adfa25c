import { forgetEntriesOf } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'
import { isAnswerLost } from '../shell/serverRequests.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { Calculation, CalculationAnswer } from './calculationsService.ts'

export interface AskNeeds {
  messageService: Pick<Services['messageService'], 'error' | 'confirm'>
  state: Pick<Services['state'], 'loading'>
}

/**
 * Does what the user has to wait for. An answer that is no success counts as a failure, and is told; it gives nothing. When the last
 * calculation is deleted, there is nothing left to tell of.
 */
async function askForCalculation<Content>(
  { state, messageService }: AskNeeds,
  what: 'Create' | 'Copy' | 'Delete',
  request: () => Promise<CalculationAnswer<Content>>,
): Promise<Content | undefined> {
  try {
    const { responseStatus, content } = await waitFor(state, request)
    if (responseStatus !== 200 || (!content && what !== 'Delete')) throw new Error(`Calculation: ${responseStatus}`)
    return content ?? ({} as Content)
  } catch (error) {
    const area = `case.overview.calculations.error.${what}`
    await messageService.error(`${area}.Title`, `${area}.Text`, error)
    return undefined
  }
}

/** Entries and marked damage that wait on this device could never be sent any more, and each end of a session would name them. */
async function forgetWork(
  { outdatedAmounts, storage, zavZidadInstance }: DeletionNeeds,
  caseId: string,
  { id, zav_contract_number }: Calculation,
): Promise<void> {
  forgetEntriesOf(storage.getStorage(), caseId, id)
  outdatedAmounts.delete({ id })
  outdatedAmounts.deleteRates({ id })
  const unsent = (await zavZidadInstance.findUnsentContracts()).map(({ contractId }) => Number(contractId))
  const contract = Number(zav_contract_number)
  if (unsent.includes(contract)) await (await zavZidadInstance.getStored()).purgeContract(contract)
}

type DeletionNeeds = AskNeeds & {
  caseCalculationsService: Pick<Services['caseCalculationsService'], 'deleteCalculation' | 'getCaseCalculations'>
  caseService: Pick<Services['caseService'], 'getCanIEditTheCase' | 'getSelectedCaseCalculationId'>
  outdatedAmounts: Pick<Services['outdatedAmounts'], 'delete' | 'deleteRates'>
  storage: Pick<Services['storage'], 'getStorage'>
  zavZidadInstance: Pick<Services['zavZidadInstance'], 'findUnsentContracts' | 'getStored'>
}

/**
 * Deletes a calculation. One that is not there any more is deleted, whatever the server says: the answer to the first request was lost,
 * or somebody else was faster.
 */
export async function askForDeletion(
  needs: DeletionNeeds,
  caseId: string,
  calculation: Calculation,
): Promise<{ calculations_selected?: string | null } | undefined> {
  // A colleague has taken the case over while the user was asked, and may have worked on this very calculation.
  if (!needs.caseService.getCanIEditTheCase()) return undefined
  const left = await askForCalculation(needs, 'Delete', async () => {
    const { caseCalculationsService, caseService } = needs
    try {
      return await caseCalculationsService.deleteCalculation(caseId, calculation.id)
    } catch (error) {
      const { content } = await caseCalculationsService
        .getCaseCalculations(caseId)
        .catch(() => ({ content: undefined }))
      if (!content || content.some(({ id }) => id === calculation.id)) throw error
      const calculations_selected = await caseService.getSelectedCaseCalculationId(caseId).catch(() => null)
      return { resultCode: 'OK', responseStatus: 200, content: { calculations_selected } }
    }
  })
  if (left)
    await forgetWork(needs, caseId, calculation).catch((error: unknown) =>
      console.warn('A contract was left over', error),
    )
  return left
}

interface NewCalculations {
  /** The one to go on with; nothing when the request has failed. */
  created: Calculation | undefined
  /** All that the case has beside the known ones. */
  added: Calculation[]
}

/**
 * Makes a calculation, and looks at what the case really has then: on a broken connection the server may have made it without saying so,
 * or twice, as browsers repeat the request.
 */
export async function askForNewCalculation(
  needs: AskNeeds & { caseCalculationsService: Pick<Services['caseCalculationsService'], 'getCaseCalculations'> },
  what: 'Create' | 'Copy',
  { caseId, known }: { caseId: string; known: readonly Calculation[] | undefined },
  request: () => Promise<CalculationAnswer>,
): Promise<NewCalculations> {
  let added: Calculation[] = []
  async function readAdded(): Promise<void> {
    try {
      const { content = [] } = await needs.caseCalculationsService.getCaseCalculations(caseId)
      added = content.filter(({ id }) => !known?.some((calculation) => calculation.id === id))
    } catch (error) {
      console.warn('The calculations could not be read again', error)
    }
  }

  const created = await askForCalculation(needs, what, async () => {
    try {
      return await request().finally(readAdded)
    } catch (error) {
      const isMade = isAnswerLost(error) && known && added.length > 0
      if (!isMade) throw error
      return { resultCode: 'OK', responseStatus: 200, content: added.at(-1) }
    }
  })
  // The user may go on to the new one at once, and would never see its twin.
  if (created && known && added.length > 1)
    await needs.messageService.confirm('case.calculations.twice.Title', 'case.calculations.twice.Text', {
      onlyOk: true,
    })
  return { created, added: created ? [...added.filter(({ id }) => id !== created.id), created] : added }
}
