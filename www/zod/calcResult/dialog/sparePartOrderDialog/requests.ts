import { format } from '../../../global/format.ts'
import { reportedFailure } from '../../../global/requests.ts'
import { askAction } from '../../../global/tools/askAction.ts'
import { message } from '../../../global/zavInstance.ts'
import { shownResult } from '../../util/shownResult.ts'
import type { Dossier, DossierReceipt } from './records.ts'

const call = { componentName: 'vehicleRepair.calculationResultPage', action: 'sendOrder' }

export const readDossier = (): Promise<Dossier | null> => askAction({ ...call, mode: 'read', ...shownResult() })

/** Of an order that the partner has taken. Not every server names it. */
export function textOfReceipt({ responseStatus, partnerName, orderNumber }: DossierReceipt): string {
  const text = (ending: string): string => message(`vehicleRepair.lbl.sparePartOrder.${ending}`)
  return orderNumber ? format(text('sent'), orderNumber, partnerName) : format(text('response'), responseStatus)
}

/** A partner that answers with 400 or more has not taken the order: that is an `error` too. */
export async function sendDossier(partner: string | null | undefined): Promise<DossierReceipt | null> {
  const receipt = await askAction<DossierReceipt>({ ...call, mode: 'send', partner, ...shownResult() })
  const refusal = reportedFailure(receipt)
  if (refusal) return { error: refusal.text, title: refusal.title }
  const status = receipt?.responseStatus
  if (Number(status) >= 400) return { error: `${message('vehicleRepair.lbl.sparePartOrder.refused')} (${status})` }
  return receipt
}
