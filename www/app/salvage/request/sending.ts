import { onScopeDispose, shallowRef } from 'vue'
import { mayLeaveOutEntries } from '../../case/keptPages.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { Offer, RequestCheck } from '../records.ts'
import type { SalvageAnswer } from '../salvageService.ts'
import type { SalvageServices } from '../services.ts'
import type { HeldSalvage } from '../tab/salvageRecord.ts'
import type { SalvageSteps } from '../tab/steps.ts'
import { missingIn } from './missingData.ts'
import type { Validity } from './validity.ts'

interface Needs extends Pick<SalvageSteps, 'areEntriesSaved'>, Pick<Validity, 'askForValidity' | 'dismissWarning'> {
  currency: string
  /** What the page can tell of the offer. */
  known: () => Partial<Offer>
  /** Reads the page's data again; never rejects. */
  init: () => Promise<void>
  /** The request has gone out. */
  onSent: () => void
}

const errors = 'case.edit.salvage.protocol.error'
const isTooLate = ({ resultCode }: SalvageAnswer<unknown>): boolean => resultCode === 'ValidationSalvageFailed'
const isUnderstood = (answer: SalvageAnswer<unknown> | undefined): boolean =>
  answer?.responseStatus === 200 && (answer.resultCode === 'OK' || isTooLate(answer))

/** From the filled form to the sent request: the server's check, the preview, and the order to send. */
export function useSending(services: SalvageServices, held: HeldSalvage, needs: Needs) {
  const { i18nService, messageService, salvageService, state } = services
  const { caseId, salvage, salvageData } = held
  const { areEntriesSaved, askForValidity, currency, dismissWarning, init, known, onSent } = needs
  const missing = shallowRef(missingIn({}))
  let isBusy = false
  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  /** Gives nothing when it went wrong; the user has been told then. */
  async function ask<Answer extends SalvageAnswer<unknown>>(request: () => Promise<Answer>): Promise<Answer | void> {
    const tell = (kind: string, reason: unknown) =>
      messageService.error(`${errors}.${kind}.Title`, `${errors}.${kind}.Text`, reason)
    try {
      const answer = await waitFor(state, request)
      return isUnderstood(answer) ? answer : await tell('protocolData', answer)
    } catch (failure) {
      return tell('getProtocolData', failure)
    }
  }

  async function send(): Promise<void> {
    const answer = await ask(() => salvageService.scheduleSalvageRequest(caseId))
    if (answer && isTooLate(answer)) return askForValidity()
    if (answer) onSent()
    // Also after a failure: the request may have gone out all the same.
    await init()
  }

  const preview = (protocolData: RequestCheck): Promise<boolean> =>
    messageService.salvageRequestDialog({
      title: 'case.edit.salvage.protocol.modal.title',
      protocolData,
      salvageData,
      salvage,
      currency,
      known: known(),
    })

  async function prepare(): Promise<void> {
    dismissWarning()
    missing.value = missingIn({})
    // The markets would get other data than the page shows.
    if (!(await waitFor(state, areEntriesSaved))) return messageService.error('case.unsaved.Title', 'salvage.unsaved')
    // Bidders would reckon with less damage, or another mileage.
    if (!(await mayLeaveOutEntries(services, caseId))) return
    const answer = await ask(() => salvageService.getSalvageRequest(caseId))
    if (!answer || !isOpen) return
    const check = answer.content ?? {}
    missing.value = missingIn(check)
    const lines = missing.value.salvageErrors.map((id) => ({ id, text: i18nService.translate(id) }))
    if (lines.length > 0)
      await messageService.errorWithLines(`${errors}.protocolData.Title`, 'salvage.preparation.error', lines)
    else if (isTooLate(answer)) await askForValidity()
    else if (await preview(check)) await send()
  }

  return {
    missing,

    async prepareSalvage(): Promise<void> {
      if (isBusy) return
      isBusy = true
      await prepare().finally(() => (isBusy = false))
    },

    /** For the field of a member: marks it while the last check has missed it and it is still empty. */
    markOf(member: string, value = salvageData[member]): { class?: string; hint?: string } {
      const isMissed = missing.value.members.has(member) && (value ?? '') === ''
      return isMissed ? { class: 'salvage-missing', hint: 'salvage.missing' } : {}
    },
  }
}
