import type { Calculation } from '../case/calculationsService.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { Calculating } from './calculating.ts'
import type { CalculationMenu } from './calculationMenu.ts'
import type { CalculationNeeds, CalculationPage } from './calculationPage.ts'
import type { ContractOnDevice } from './contractOnDevice.ts'

interface PartSelectionOpening {
  /** Opens the part selection for the calculation, and calculates when the user has saved there. */
  openZidad(): Promise<void>
  /** Sends the work that the server lacks, and calculates with it. */
  sendWork(): Promise<void>
}

export function partSelectionOpening(
  needs: CalculationNeeds,
  page: CalculationPage,
  contract: ContractOnDevice,
  { doCalculationZidad, tellContractFailure }: Calculating,
  { copyCalculation, offerCopy }: CalculationMenu,
): PartSelectionOpening {
  const { caseAnywhere, caseErrorHandler, caseService, messageService, navigation, outdatedAmounts, state } = needs
  const { caseCalculationsService, i18nService } = needs
  const { caseId } = page
  const { reportNotShown } = contract

  async function calculate(): Promise<void> {
    if (await contract.prepareCalculation()) await doCalculationZidad()
  }

  /** Lets the user mark damage. True when the server now has work that was not calculated. */
  async function markDamage(contractId: number): Promise<boolean> {
    const wasOutdated = page.isResultOutdated
    const calculation = page.calculationResult ?? page.calculation
    outdatedAmounts.add(calculation)
    const isSaved = await contract.show(contractId)
    const isSent = await waitFor(state, () => contract.removeSent(contractId), 'zidad.syncingZidad')
    if (isSent && !isSaved && !wasOutdated) outdatedAmounts.delete(calculation)
    return isSent && (isSaved || wasOutdated)
  }

  async function openZidadOnline(): Promise<void> {
    page.zidadAvailable = false
    try {
      const contractId = await contract.load()
      if (!contractId) return
      if (await markDamage(contractId)) await calculate()
      // When the connection was gone for a while, the page may have been built anew below the part selection.
      if (page.isLeft && navigation.caseId === caseId) await navigation.reload().catch(caseErrorHandler)
    } catch (error) {
      if (error instanceof FailedRequest) return tellContractFailure(error, openZidadOnline)
      reportNotShown(error)
    } finally {
      page.zidadAvailable = true
    }
  }

  /** What is marked would otherwise go to another calculation than the page shows, without a word. */
  async function mayOpen(calculation: Calculation): Promise<boolean> {
    if (calculation.id === page.calculationId) return true
    const name = caseCalculationsService.fullNameOf(calculation)
    const text = i18nService.translate('calculation.otherOnDevice.Text', { name })
    const buttons = { ok: { text: 'dialogs.openZavTool.Open' }, cancel: { text: 'common.Cancel' } }
    return (await messageService.confirm('calculation.otherOnDevice.Title', text, { buttons })) === 'USER_OK'
  }

  /** Whether somebody has worked on it since it came onto the device. With a connection the server has the work already. */
  async function isWorkedOn(contractId: number): Promise<boolean> {
    const contracts = await needs.zavZidadInstance.getApi().getSavedContracts(true)
    return contracts.find((own) => Number(own.contractId) === contractId)?.status !== 'new'
  }

  /** Shows the contract that came onto the device with the case: that of the calculation which counts for it. */
  async function openZidadOffline(): Promise<void> {
    const { calculations = [], selected } = (caseAnywhere.getOfflineCaseById(caseId)?.calculations ?? {}) as {
      calculations?: Calculation[]
      selected?: string | null
    }
    const calculation = caseService.getSelectedCalculation(calculations, selected)
    const contractId = Number.parseInt(String(calculation?.zav_contract_number), 10)
    if (!calculation || !contractId) return messageService.error('errors.request.Title', 'calculation.notOnDevice')
    if (!(await mayOpen(calculation))) return
    try {
      await waitFor(state, () => needs.zavZidadInstance.initialize(page.caseData, true))
      // What is changed there goes to the server with the case.
      contract.show(contractId).then(async (isSaved) => {
        if (isSaved && (await isWorkedOn(contractId).catch(() => true))) outdatedAmounts.add(calculation)
      }, reportNotShown)
    } catch (error) {
      reportNotShown(error)
    }
  }

  const actions: PartSelectionOpening = {
    async openZidad() {
      let copy: Calculation | undefined
      if (page.calculation.capture_tool === 'FAST_TRACK') {
        const area = 'case.edit.calculations.FastTrackUsedWarning'
        // Only the server makes copies, and it lacks what was entered on the device.
        const answer = caseAnywhere.toOffline(caseId)
          ? await messageService.confirm(`${area}.StoredTitle`, `${area}.Stored`, {
              buttons: { ok: { text: 'dialogs.openZavTool.Open' }, cancel: { text: 'common.Cancel' } },
            })
          : await messageService.confirmOpenZAVTool(`${area}.Title`, `${area}.Text`)
        if (answer === 'USER_CANCEL') return
        if (answer === 'CONTINUE_CREATE_COPY' && !(copy = await copyCalculation())) return
      }
      if (needs.userService.getUser()?.allowOffline && caseAnywhere.toOffline(caseId)) return openZidadOffline()
      await openZidadOnline()
      if (copy && !page.isLeft) await offerCopy(copy, 'sketch')
    },

    async sendWork() {
      try {
        const contractId = await contract.prepare()
        if (!contractId || !(await contract.send(contractId))) return
        await contract.remove(contractId)
        await calculate()
      } catch (error) {
        tellContractFailure(error, actions.sendWork)
      }
    },
  }
  return actions
}
