import type { Calculation } from '../case/calculationsService.ts'
import type { PositionRecord, ReportRecord } from '../conditionReport/types.ts'
import type { Services } from '../services.ts'
import type { StatusEnvelope } from '../shell/types.ts'
import { formatCalculationData } from './formatCalculationData.ts'

/** The numbers of the contracts with marked damage that only this device has. */
async function findUnsent({ zavZidadInstance }: Services): Promise<number[]> {
  const contracts = await zavZidadInstance.findUnsentContracts().catch((error: unknown) => {
    console.warn('The stored contracts could not be read', error)
    return []
  })
  return contracts.map(({ contractId }) => Number(contractId))
}

/** The calculations, or the defects of the condition report, whose damage waits. */
const waitingOf = <Marked extends Pick<PositionRecord, 'zav_contract_number'>>(marked: Marked[], unsent: number[]) =>
  marked.filter(({ zav_contract_number: contract }) => contract && unsent.includes(Number(contract)))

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

async function mayLeaveOutOfCalculations(
  services: Services,
  caseId: string,
  unsent: number[],
  areMade: boolean,
): Promise<boolean> {
  const { content = [] } = await services.caseCalculationsService.getCaseCalculations(caseId)
  const waiting = waitingOf(content, unsent)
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

/** Each is sent and calculated at its position. */
async function mayLeaveOutOfReport(
  services: Services,
  caseId: string,
  unsent: number[],
  areMade: boolean,
): Promise<boolean> {
  const { i18nService, messageService, server } = services
  const { data: report } = await server.get<StatusEnvelope<ReportRecord>>('caseStateAssessment', { caseId })
  const positions =
    report?.process_definitions?.flatMap(({ items = [] }) => items.flatMap(({ data }) => data ?? [])) ?? []
  const waiting = waitingOf(positions, unsent)
  if (waiting.length === 0) return true
  const names = waiting.map(({ title }) => title).join('\n')
  const text = i18nService.translate(`calculation.waiting.${areMade ? 'reportMade' : 'report'}`, { names })
  const buttons = { ok: { text: 'calculation.waiting.goOn' } }
  return (await messageService.confirm('calculation.waiting.Title', text, { buttons })) === 'USER_OK'
}

/**
 * To be awaited before documents of a case are made or sent: they would lack the damage that waits on this device, and nothing on them
 * would say so. False when they are to wait, too. `areMade`: the documents are there, and calculating would not change them any more.
 */
export async function mayLeaveOutDamage(services: Services, caseId: string, areMade = false): Promise<boolean> {
  const unsent = await findUnsent(services)
  if (unsent.length === 0) return true
  return (
    (await mayLeaveOutOfCalculations(services, caseId, unsent, areMade)) &&
    mayLeaveOutOfReport(services, caseId, unsent, areMade)
  )
}
