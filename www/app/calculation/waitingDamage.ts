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

/** Asks whether to go on without the damage of what is named. */
async function goesOnWithout({ i18nService, messageService }: Services, text: string, names: (string | undefined)[]) {
  const question = i18nService.translate(`calculation.waiting.${text}`, { names: names.join('\n') })
  const buttons = { ok: { text: 'calculation.waiting.goOn' } }
  return (await messageService.confirm('calculation.waiting.Title', question, { buttons })) === 'USER_OK'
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
  const names = waiting.map((calculation) => services.caseCalculationsService.fullNameOf(calculation))
  if (areMade) return goesOnWithout(services, 'made', names)
  const text = services.i18nService.translate('calculation.waiting.Text', { names: names.join('\n') })
  const buttons = { ok: { text: 'calculation.unsent.send' }, cancel: { text: 'calculation.waiting.goOn' } }
  const answer = await services.messageService.choose('calculation.waiting.Title', text, { buttons })
  return answer === 'USER_OK' ? sendAndCalculate(services, caseId, waiting) : answer === 'USER_CANCEL'
}

/** Each is sent and calculated at its position. */
async function mayLeaveOutOfReport(
  services: Services,
  caseId: string,
  unsent: number[],
  areMade: boolean,
): Promise<boolean> {
  const { data: report } = await services.server.get<StatusEnvelope<ReportRecord>>('caseStateAssessment', { caseId })
  const positions =
    report?.process_definitions?.flatMap(({ items = [] }) => items.flatMap(({ data }) => data ?? [])) ?? []
  const titles = waitingOf(positions, unsent).map(({ title }) => title)
  return titles.length === 0 || goesOnWithout(services, areMade ? 'reportMade' : 'report', titles)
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
