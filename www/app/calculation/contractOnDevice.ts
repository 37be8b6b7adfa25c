import type { TransferStatus } from '../offline/transferStatus.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CalculationNeeds, CalculationPage } from './calculationPage.ts'

const sending = 'zidad.syncingZidad'

/** The contract of the calculation: the copy on the device in which the user marks damage, and how it gets there and back. */
export interface ContractOnDevice {
  /** Gives the number under which the server keeps the calculation for the part selection. */
  prepare(): Promise<number | undefined>
  /** Shows how far the download has come. False when it failed, or the user has given it up. */
  download(contractId: number): Promise<boolean>
  /** Sends work that an earlier visit has left on the device. False when that fails; the user knows then. */
  send(contractId: number): Promise<boolean>
  /** Takes the contract off the device. */
  remove(contractId: number): Promise<void>
  /** Does that unless it holds work that the server lacks. */
  removeSent(contractId: number): Promise<boolean>
  /** Looks whether the device still has work on the calculation that the server lacks. */
  findUnsentWork(): Promise<void>
  /** The user's work on these parts was left out, since others have worked on them meanwhile. */
  tellOverruled(parts: readonly string[]): void
  /** The page is gone: what is still being loaded isn't needed any more. */
  leave(): void
}

export function contractOnDevice(needs: CalculationNeeds, page: CalculationPage): ContractOnDevice {
  const { caseAnywhere, events, messageService, outdatedAmounts, state, zavApiService, zavZidadInstance } = needs
  const { caseId, calculationId } = page
  let isLoading = false

  /** No later message takes the place of this one. */
  const tell = (title: string, text: string): Promise<unknown> =>
    messageService.confirm(title, text, { onlyOk: true, staysOnPageChange: true })

  /** The server has begun a new contract since: what belongs to the old one has no place there. */
  async function giveUp(contractId: number): Promise<void> {
    await tell('calculation.unsent.lost.Title', 'calculation.unsent.lost.Text')
    page.unsentContract = undefined
    await contract.remove(contractId)
  }

  const contract: ContractOnDevice = {
    async prepare() {
      const [answer] = await Promise.all([
        zavApiService.$initZAVContract(caseId, calculationId),
        zavZidadInstance.initialize(page.caseData),
      ])
      if (answer.responseStatus !== 200) {
        const area = 'case.overview.calculations.error.Retrieve'
        void messageService.error(`${area}.Title`, `${area}.Text`, answer)
        console.error(new Error(`Could not initiate contract with ZAV. ${answer.responseStatus}`))
        return undefined
      }
      const contractId = Number.parseInt(String(answer.zavContractNumber), 10)
      page.processId = contractId
      page.calculation.zav_contract_number = contractId
      if (page.unsentContract && page.unsentContract !== contractId) await giveUp(page.unsentContract)
      return contractId
    },

    async download(contractId) {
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
    },

    async send(contractId) {
      const api = zavZidadInstance.getApi()
      // It fails for contracts that the device doesn't have.
      if (!(await api.hasModifications(contractId).catch(() => false))) return true
      outdatedAmounts.add(page.calculationResult ?? page.calculation)
      try {
        contract.tellOverruled(await waitFor(state, () => api.syncContract(contractId), sending))
        page.unsentContract = undefined
        return true
      } catch (error) {
        page.unsentContract = contractId
        await messageService.error('calculation.unsent.failed.Title', 'calculation.unsent.failed.Text', error)
        return false
      }
    },

    async remove(contractId) {
      const removal = zavZidadInstance.getApi().purgeContract(contractId)
      await removal.catch((error: unknown) => console.warn('A contract was left over', error))
    },

    async removeSent(contractId) {
      const isUnsent = await zavZidadInstance
        .getApi()
        .hasModifications(contractId)
        .catch(() => true)
      page.unsentContract = isUnsent ? contractId : undefined
      if (!isUnsent) await contract.remove(contractId)
      return !isUnsent
    },

    async findUnsentWork() {
      // What is changed in a case on the device goes to the server with the case.
      if (caseAnywhere.toOffline(caseId)) return
      const contractId = Number.parseInt(String(page.calculation.zav_contract_number), 10)
      const api = await zavZidadInstance.getStored()
      if (await api.hasModifications(contractId).catch(() => false)) page.unsentContract = contractId
    },

    tellOverruled(parts) {
      if (parts.length === 0) return
      const text = needs.i18nService.translate('calculation.overruled.Text')
      void tell('calculation.overruled.Title', `${text}\n\n${parts.join('\n')}`)
    },

    leave() {
      page.isLeft = true
      if (isLoading) caseAnywhere.cancelDownload({ zidadOnly: true })
    },
  }
  return contract
}
