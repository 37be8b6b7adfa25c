import type { Calculation } from '../case/calculationsService.ts'
import type { TransferStatus } from '../offline/transferStatus.ts'
import type { Calculating } from './calculating.ts'
import type { CalculationMenu } from './calculationMenu.ts'
import { waitFor, type CalculationNeeds, type CalculationPage } from './calculationPage.ts'

const sending = 'zidad.syncingZidad'

export interface PartSelectionOpening {
  /** Opens the part selection for the calculation, and calculates when the user has saved there. */
  openZidad(): Promise<void>
  /** Looks whether the device still has work on the calculation that the server lacks. */
  findUnsentWork(): Promise<void>
  /** Sends that work, and calculates with it. */
  sendWork(): Promise<void>
  /** The page is gone: what is still being loaded isn't needed any more. */
  leave(): void
}

export function partSelectionOpening(
  needs: CalculationNeeds,
  page: CalculationPage,
  { doCalculationZidad, tellContractFailure, tellFailure }: Calculating,
  { copyCalculation, offerCopy }: CalculationMenu,
): PartSelectionOpening {
  const { caseAnywhere, caseService, events, messageService, state, userService } = needs
  const { zavApiService, zavZidadInstance } = needs
  const { caseId, calculationId } = page
  let isLoading = false

  /** Gives the number under which the server keeps the calculation for the part selection. */
  async function prepareContract(): Promise<number | undefined> {
    const [answer] = await Promise.all([
      zavApiService.$initZAVContract(caseId, calculationId),
      zavZidadInstance.initialize(page.caseData),
    ])
    if (answer.responseStatus === 200) return Number.parseInt(String(answer.zavContractNumber), 10)
    const area = 'case.overview.calculations.error.Retrieve'
    void messageService.error(`${area}.Title`, `${area}.Text`, answer)
    console.error(new Error(`Could not initiate contract with ZAV. ${answer.responseStatus}`))
    return undefined
  }

  /** Shows how far the download has come. False when it failed, or the user has given it up. */
  async function download(contractId: number): Promise<boolean> {
    const api = zavZidadInstance.getApi()
    caseAnywhere.initTransferNotifier(caseId)
    const status = state.transferStatus as unknown as TransferStatus
    const finished = new AbortController()
    const dialog = messageService.caseTransfer({ zidadOnly: true }, finished.signal)
    events.raise('transfer-zidad:start', { api, total: '100%' })
    status.zidad.contractId = contractId
    isLoading = true
    try {
      await api.saveContract(contractId)
      events.raise('transfer-zidad:done', api)
    } catch (error) {
      if (!status.cancel) console.error(error)
      status.failure = 'calculation.notLoaded'
      await dialog
      return false
    } finally {
      isLoading = false
    }
    finished.abort()
    await dialog
    return !status.cancel && !page.isLeft
  }

  /** Resolves when the user has closed the part selection, with whether he saved. */
  async function show(contractId: number): Promise<boolean> {
    state.isPartSelectionOpen = true
    try {
      return await new Promise((resolve, reject) =>
        zavZidadInstance.getApi().showPartSelection(contractId, resolve, () => reject(new Error('calculation.notShown'))),
      )
    } finally {
      state.isPartSelectionOpen = false
    }
  }

  /** Takes the contract off the device, unless it holds work that the server lacks. */
  async function purge(contractId: number): Promise<boolean> {
    const api = zavZidadInstance.getApi()
    const isUnsent = await api.hasModifications(contractId).catch(() => true)
    page.unsentContract = isUnsent ? contractId : undefined
    if (isUnsent) return false
    await api.purgeContract(contractId).catch((error: unknown) => console.warn('A contract was left over', error))
    return true
  }

  async function openZidadOnline(): Promise<void> {
    page.zidadAvailable = false
    try {
      const contractId = await prepareContract()
      if (!contractId) return
      page.processId = contractId
      page.calculation.zav_contract_number = contractId
      if (!(await download(contractId))) return
      const saveChanges = await show(contractId)
      const isPurged = await waitFor(state, () => purge(contractId), sending)
      if (isPurged && saveChanges) await doCalculationZidad()
    } catch (error) {
      tellContractFailure(error, openZidadOnline)
    } finally {
      page.zidadAvailable = true
    }
  }

  /** Shows the contract that came onto the device with the case: that of the calculation which counts for it. */
  function openZidadOffline(): void {
    const { calculations = [], selected } = (caseAnywhere.getOfflineCaseById(caseId)?.calculations ?? {}) as {
      calculations?: Calculation[]
      selected?: string | null
    }
    const calculation = caseService.getSelectedCalculation(calculations, selected)
    const contractId = Number.parseInt(String(calculation?.zav_contract_number), 10)
    // What is changed there goes to the server with the case.
    if (contractId) show(contractId).catch(tellFailure)
  }

  return {
    async openZidad() {
      let copy: Calculation | undefined
      if (page.calculation.capture_tool === 'FAST_TRACK') {
        const area = 'case.edit.calculations.FastTrackUsedWarning'
        const answer = await messageService.confirmOpenZAVTool(`${area}.Title`, `${area}.Text`)
        if (answer === 'USER_CANCEL') return
        if (answer === 'CONTINUE_CREATE_COPY' && !(copy = await copyCalculation())) return
      }
      if (userService.getUser()?.allowOffline && caseAnywhere.toOffline(caseId)) return openZidadOffline()
      await openZidadOnline()
      if (copy && !page.isLeft) await offerCopy(copy)
    },

    async findUnsentWork() {
      const contractId = Number.parseInt(String(page.calculation.zav_contract_number), 10)
      const api = await zavZidadInstance.getStored()
      // It fails for contracts that the device doesn't have.
      if (await api.hasModifications(contractId).catch(() => false)) page.unsentContract = contractId
    },

    async sendWork() {
      const contractId = page.unsentContract
      if (!contractId) return
      try {
        const isPurged = await waitFor(
          state,
          async () => {
            await zavZidadInstance.initialize(page.caseData)
            await zavZidadInstance.getApi().syncContract(contractId)
            return purge(contractId)
          },
          sending,
        )
        if (isPurged) await doCalculationZidad()
      } catch (error) {
        await messageService.error('calculation.unsent.failed.Title', 'calculation.unsent.failed.Text', error)
      }
    },

    leave() {
      page.isLeft = true
      if (isLoading) caseAnywhere.cancelDownload({ zidadOnly: true })
    },
  }
}
