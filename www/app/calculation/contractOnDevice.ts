import type { OpenElsewhere } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import type { TransferStatus } from '../offline/transferStatus.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CalculationNeeds, CalculationPage } from './calculationPage.ts'
import { keptDamage, type MarkedRecord } from './keptDamage.ts'
import { askForEquipment } from './openEquipment.ts'

const sending = 'zidad.syncingZidad'

const isOpenElsewhere = (failure: unknown): boolean => failure === ('tamberil.openElsewhere' satisfies OpenElsewhere)

/** What has a contract: a calculation of the case, or a position of its condition report. */
interface ContractOwner {
  /** The record that knows the contract's number. */
  record(): { zav_contract_number?: unknown; unasked_repairs?: string[] }
  /** Asks the server for the number. Nothing when it gave none; the user knows then, unless it was asked in the background. */
  askForContract(isInBackground?: boolean): Promise<number | string | undefined>
  /** Its amounts may no longer be those of the marked damage. */
  markOutdated(): void
  marked(): MarkedRecord
}

export type ContractPlace = Pick<CalculationPage, 'caseId' | 'caseData' | 'processId' | 'unsentContract' | 'isLeft'>

/** The contract of such an owner: the copy on the device in which the user marks damage, and how it gets there and back. */
export interface ContractOnDevice {
  /** Gives the number under which the server keeps the calculation for the part selection. */
  prepare(): Promise<number | undefined>
  /**
   * Prepares the contract, sends what waits of it, and downloads it; the user sees the progress from the first moment. Gives its
   * number; nothing when that failed, or the user has given it up.
   */
  load(): Promise<number | undefined>
  /** Shows the loaded contract. Resolves when the user has closed the part selection, with whether he saved. */
  show(contractId: number): Promise<boolean>
  /** Tells that the part selection could not be opened. */
  reportNotShown(error: unknown): void
  /** Sends work that an earlier visit has left on the device. False when that fails; the user knows then. */
  send(contractId: number): Promise<boolean>
  /** This repair was marked where nobody is asked for the equipment on which its price depends. */
  noteUnasked(process: string): void
  /**
   * Makes sure that the marked damage counts once, and asks for the equipment on which its price depends. False when a calculation would
   * be wrong; the user knows then.
   */
  prepareCalculation(): Promise<boolean>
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

/** The part selection tells by itself what a lost connection means for it. */
async function undisturbed<Result>(state: CalculationNeeds['state'], work: Promise<Result>): Promise<Result> {
  state.isPartSelectionOpen = true
  return work.finally(() => (state.isPartSelectionOpen = false))
}

export const calculationContract = (needs: CalculationNeeds, page: CalculationPage): ContractOnDevice =>
  contractOnDevice(needs, page, {
    record: () => page.calculation,
    markOutdated: () => needs.outdatedAmounts.add(page.calculationResult ?? page.calculation),
    marked() {
      const [{ caseId, calculationId }, name] = [page, needs.caseCalculationsService.fullNameOf(page.calculation)]
      const params = { caseId, calculationId }
      const { path } = needs.navigation.router.resolve({ name: 'inner.case-edit-calculation', params })
      return { id: calculationId, name, page: path }
    },
    async askForContract(isInBackground) {
      const answer = await needs.zavApiService.$initZAVContract(page.caseId, page.calculationId)
      if (answer.responseStatus === 200) return answer.zavContractNumber
      if (isInBackground) return undefined
      const area = 'case.overview.calculations.error.Retrieve'
      void needs.messageService.error(`${area}.Title`, `${area}.Text`, answer)
      console.error(new Error(`Could not initiate contract with ZAV. ${answer.responseStatus}`))
      return undefined
    },
  })

export function contractOnDevice(needs: CalculationNeeds, page: ContractPlace, owner: ContractOwner): ContractOnDevice {
  const { caseAnywhere, events, messageService, state, zavZidadInstance } = needs
  const { caseId } = page
  const kept = keptDamage(needs, owner.marked)
  let isLoading = false

  function noteUnsent(contractId: number | undefined): void {
    page.unsentContract = contractId
    kept.note(contractId)
  }

  /** No later message takes the place of this one. */
  const tell = (title: string, text: string): Promise<unknown> =>
    messageService.confirm(title, text, { onlyOk: true, staysOnPageChange: true })

  /** The server has begun a new contract since: what belongs to the old one has no place there. */
  async function giveUp(contractId: number): Promise<void> {
    await tell('calculation.unsent.lost.Title', 'calculation.unsent.lost.Text')
    noteUnsent(undefined)
    await contract.remove(contractId)
  }

  const knownContract = (): number => Number.parseInt(String(owner.record().zav_contract_number), 10)

  async function tellNotSent(failure: unknown): Promise<void> {
    const title = 'calculation.unsent.failed.Title'
    if (isOpenElsewhere(failure)) await messageService.error(title, 'calculation.openElsewhere')
    else await messageService.error(title, 'calculation.unsent.failed.Text', failure)
  }

  /** A failure stands in the dialog of the transfer. */
  async function download(contractId: number, status: TransferStatus): Promise<void> {
    const api = zavZidadInstance.getApi()
    events.raise('transfer-zidad:start', { api, total: '100%' })
    status.zidad.contractId = contractId
    try {
      await api.saveContract(contractId, true)
      events.raise('transfer-zidad:done', api)
    } catch (error) {
      if (!status.cancel) console.error(error)
      const text = isOpenElsewhere(error) ? 'calculation.openElsewhere' : zavZidadInstance.refusalText(error)
      status.failure = text ?? 'calculation.notLoaded'
    }
  }

  async function load(): Promise<number | undefined> {
    caseAnywhere.initTransferNotifier(caseId)
    const status = state.transferStatus as unknown as TransferStatus
    const finished = new AbortController()
    const dialog = messageService.caseTransfer({ zidadOnly: true }, finished.signal)
    const cancelled = new Promise<undefined>((resolve) => void dialog.then(() => status.cancel && resolve(undefined)))
    const isWanted = (): boolean => !status.cancel && !page.isLeft
    let contractId: number | undefined
    isLoading = true
    try {
      contractId = await Promise.race([contract.prepare(), cancelled])
      if (!contractId || !isWanted() || !(await contract.send(contractId))) return undefined
      if (isWanted()) await download(contractId, status)
    } finally {
      isLoading = false
      if (!status.failure) finished.abort()
      await dialog
    }
    return isWanted() && !status.failure ? contractId : undefined
  }

  const tellNotShown = (): Promise<void> => messageService.error('errors.request.Title', 'calculation.notShown')

  const show = (contractId: number): Promise<boolean> =>
    new Promise((resolve) =>
      zavZidadInstance.getApi().showPartSelection(
        contractId,
        (saveChanges, _hasUnsentWork, overruled) => {
          contract.tellOverruled(overruled)
          resolve(saveChanges)
        },
        () => {
          void tellNotShown()
          resolve(false)
        },
      ),
    )

  /** Mends what an upload has doubled by reaching the server after its retry. False when that fails; the user knows then. */
  async function undoLateUploads(): Promise<boolean> {
    const contractId = knownContract()
    if (!contractId || caseAnywhere.toOffline(caseId)) return true
    async function undo(): Promise<void> {
      // Calculating needs no part selection otherwise.
      const api = await zavZidadInstance.getStored().catch(console.warn)
      if (api) await zavZidadInstance.undoLateUploads(contractId, caseId)
    }
    try {
      await waitFor(state, undo, 'case.edit.calculations.calculating')
      return true
    } catch (error) {
      console.error(error)
      const text = isOpenElsewhere(error) ? 'calculation.openElsewhere' : 'calculation.notChecked'
      await messageService.error('calculation.notCalculated', text)
      return false
    }
  }

  /** Repairs that are not noted on the device yet, such as for want of a connection. */
  const unasked = new Set<string>()
  let noting = Promise.resolve()

  async function noteAll(): Promise<void> {
    const processes = [...unasked]
    if (processes.length === 0) return
    const contractId = knownContract() || Number.parseInt(String(await owner.askForContract(true)), 10)
    if (!contractId) return
    owner.record().zav_contract_number = contractId
    const api = await zavZidadInstance.getStored()
    await api.noteUnasked(contractId, processes)
    for (const process of processes) unasked.delete(process)
  }
  const note = (): Promise<void> => (noting = noting.then(noteAll).catch(console.error))

  const contract: ContractOnDevice = {
    async prepare() {
      const [number] = await Promise.all([owner.askForContract(), zavZidadInstance.initialize(page.caseData)])
      if (number === undefined) return undefined
      const contractId = Number.parseInt(String(number), 10)
      page.processId = contractId
      owner.record().zav_contract_number = contractId
      if (page.unsentContract && page.unsentContract !== contractId) await giveUp(page.unsentContract)
      return contractId
    },

    load: () => undisturbed(state, load()),
    show(contractId) {
      // The device may end the app at any time.
      if (!caseAnywhere.toOffline(caseId)) kept.note(contractId)
      return undisturbed(state, show(contractId))
    },

    reportNotShown(error) {
      console.error(error)
      void tellNotShown()
    },

    async send(contractId) {
      const api = zavZidadInstance.getApi()
      // It fails for contracts that the device doesn't have.
      if (!(await api.hasModifications(contractId).catch(() => false))) {
        // Another tab may have sent it.
        noteUnsent(undefined)
        return true
      }
      owner.markOutdated()
      try {
        contract.tellOverruled(await waitFor(state, () => api.syncContract(contractId), sending))
        noteUnsent(undefined)
        return true
      } catch (error) {
        noteUnsent(contractId)
        await tellNotSent(error)
        return false
      }
    },

    noteUnasked(process) {
      unasked.add(process)
      void note()
    },

    async prepareCalculation() {
      // Some may have been marked on another device, or before the calculation was copied.
      for (const process of owner.record().unasked_repairs ?? []) unasked.add(process)
      await note()
      if (!(await undoLateUploads())) return false
      const contractId = knownContract()
      if (!contractId || caseAnywhere.toOffline(caseId)) return true
      if (!(await askForEquipment(needs, contractId, page.caseData))) return false
      delete owner.record().unasked_repairs
      return true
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
      noteUnsent(isUnsent ? contractId : undefined)
      if (!isUnsent) await contract.remove(contractId)
      return !isUnsent
    },

    async findUnsentWork() {
      // What is changed in a case on the device goes to the server with the case.
      if (caseAnywhere.toOffline(caseId)) return
      const contractId = kept.read() ?? knownContract()
      const api = await zavZidadInstance.getStored()
      noteUnsent((await api.hasModifications(contractId).catch(() => false)) ? contractId : undefined)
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
