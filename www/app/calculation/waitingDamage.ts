import type { Calculation } from '../case/calculationsService.ts'
import type { Services } from '../services.ts'
import { formatCalculationData } from './formatCalculationData.ts'

/** The calculations of the case with marked damage that only this device has. */
async function findWaiting(services: Services, caseId: string): Promise<Calculation[]> {
  const { caseCalculationsService, zavZidadInstance } = services
  const contracts = await zavZidadInstance.findUnsentContracts().catch((error: unknown) => {
    console.warn('The stored contracts could not be read', error)
    return []
  })
  if (contracts.length === 0) return []
  const ids = contracts.map(({ contractId }) => Number(contractId))
  const { content = [] } = await caseCalculationsService.getCaseCalculations(caseId)
  return content.filter(({ zav_contract_number: contract }) => contract && ids.includes(Number(contract)))
}

/** Gives whether the amounts include the damage now. If not, the user has been told why. */
async function sendAndCalculate(services: Services, caseId: string, waiting: Calculation[]): Promise<boolean> {
  const { caseCalculationsService, caseService } = services
  const { useCalculation } = await import('./useCalculation.ts')
  const { casedata } = await caseService.get(caseId)
  for (const content of waiting) {
    const calculation = formatCalculationData(caseCalculationsService, { content })!
    const { page, sendWork } = useCalculation(services, caseService.format(casedata!), calculation)
    page.unsentContract = Number(content.zav_contract_number)
    await sendWork()
    if (page.unsentContract || page.isResultOutdated) return false
  }
  return true
}

/**
 * To be awaited before documents of a case are made or sent: they would lack the damage that waits on this device, and nothing on them
 * would say so. False when they are to wait, too. `areMade`: the documents are there, and calculating would not change them any more.
 */
export async function mayLeaveOutDamage(services: Services, caseId: string, areMade = false): Promise<boolean> {
  const waiting = await findWaiting(services, caseId)
  if (waiting.length === 0) return true
  const { i18nService, messageService } = services
  const names = waiting.map((calculation) => services.caseCalculationsService.fullNameOf(calculation)).join('\n')
  const text = i18nService.translate(`calculation.waiting.${areMade ? 'made' : 'Text'}`, { names })
  const without = 'calculation.waiting.goOn'
  if (areMade) {
    const buttons = { ok: { text: without } }
    return (await messageService.confirm('calculation.waiting.Title', text, { buttons })) === 'USER_OK'
  }
  const buttons = { ok: { text: 'calculation.unsent.send' }, cancel: { text: without } }
  const answer = await messageService.choose('calculation.waiting.Title', text, { buttons })
  return answer === 'USER_OK' ? sendAndCalculate(services, caseId, waiting) : answer === 'USER_CANCEL'
}
