import type { Services } from '../services.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CalculationAnswer } from './calculationsService.ts'

export interface AskNeeds {
  messageService: Pick<Services['messageService'], 'error'>
  state: Pick<Services['state'], 'loading'>
}

/**
 * Does what the user has to wait for. An answer that is no success counts as a failure, and is told; it gives nothing. When the last
 * calculation is deleted, there is nothing left to tell of.
 */
export async function askForCalculation<Content>(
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
