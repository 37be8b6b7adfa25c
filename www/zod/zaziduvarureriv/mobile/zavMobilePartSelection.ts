import type { DialogOptions } from '../../global/dialog.ts'
import type { Markup } from '../../global/markup.ts'
import type { EquipmentResult, ProcessKey } from '../controller/calculationController/types.ts'
import type { EquipmentChanges } from '../controller/equipmentController.ts'
import type { EquipmentEntry } from '../controller/neighbours.ts'
import type {
  CloseCallback,
  ContractId,
  ContractInfo,
  ContractRestriction,
  GraphicsVersion,
  MobileController,
  OnlineContract,
} from '../controller/mobileController.ts'

/** The part selection as the app sees it: all that the app may call. */
export class ZavMobilePartSelection {
  readonly mobileController: MobileController

  constructor(mobileController: MobileController) {
    this.mobileController = mobileController
  }

  /** Takes the account and the language with which contracts are asked for. */
  // The app calls it across the frame of the part selection, with these arguments.
  // oxlint-disable-next-line max-params
  initialize(
    customerNumber: string,
    login: string,
    password: string,
    interfacePartnerNumber: string,
    interfacePartnerSignature: string,
    zavCountryIndicator: string,
    language: string,
    languageCountry: string,
    authURL: string,
    serviceURL: string,
    productVariant: string,
    customVariant: string,
  ): void {
    Object.assign(this.mobileController, {
      customerNumber,
      customerLogin: login,
      password,
      interfacePartnerNumber,
      interfacePartnerSignature,
      authURL,
      serviceURL,
      productVariant,
      customVariant,
    })
    void this.setLocale(zavCountryIndicator, language, languageCountry)
    this.mobileController.preparePage()
  }

  async setLocale(zavCountryIndicator: string, language: string, languageCountry: string): Promise<true> {
    this.mobileController.locale = {
      zavCountryIndicator: zavCountryIndicator.toLowerCase(),
      language: language.toLowerCase(),
      country: languageCountry.toLowerCase(),
    }
    return true
  }

  /** With the check, contracts with unsent work have the status "modified". */
  getSavedContracts(checkModifications = false): Promise<ContractInfo[]> {
    return this.mobileController.getSavedContractsInfo(checkModifications)
  }

  getOnlineContracts(
    entriesPerPage: number,
    page: number,
    restriction?: ContractRestriction | null,
    includeOfflineContracts = false,
  ): Promise<OnlineContract[]> {
    return this.mobileController.getOnlineContractsInfo(entriesPerPage, page, restriction, includeOfflineContracts)
  }

  /** Downloads a contract and the drawings of its vehicle. One that is shown next waits for them only if it has damage. */
  saveContract(contractNumber: ContractId, isShownNext = false): Promise<void> {
    if (!this.mobileController.isShown) this.mobileController.contractId = contractNumber
    return this.mobileController.saveContractForOffline(contractNumber, [], isShownNext)
  }

  saveContracts(contractNumbers: readonly ContractId[]): Promise<void[]> {
    const vehicleKeys: string[] = []
    return Promise.all(
      contractNumbers.map((number) => this.mobileController.saveContractForOffline(number, vehicleKeys)),
    )
  }

  /** Opens a downloaded contract over the whole app. */
  showPartSelection(contractNumber: ContractId, success?: CloseCallback, failure?: () => void): void {
    void this.mobileController.showPartSelection(contractNumber, success, failure, window)
  }

  closePartSelection(saveChanges: boolean): void {
    void this.mobileController.close(saveChanges)
  }

  /** Sends the stored work to the server. Resolves with the names of the parts that others have worked on; their work stands. */
  syncContract(contractNumber: ContractId): Promise<string[]> {
    return this.mobileController.submitModifications(contractNumber)
  }

  syncContracts(contractNumbers: readonly ContractId[]): Promise<string[][]> {
    return Promise.all(contractNumbers.map((number) => this.syncContract(number)))
  }

  /** Whether the device holds work that the server lacks. Ask before a contract is purged. */
  hasModifications(contractId: ContractId): Promise<boolean> {
    return this.mobileController.findUnsentWork(contractId)
  }

  /** Whether an upload that got no answer may have reached the server after the one that took its place. */
  hasLateUploads(contractId: ContractId): Promise<boolean> {
    return this.mobileController.hasLateUploads(contractId)
  }

  /** Removes on the server what has come twice by that. Call it before a calculation; a download does it by itself. */
  undoLateUploads(contractId: ContractId): Promise<void> {
    return this.mobileController.undoLateUploads(contractId)
  }

  /** Whether parts were marked whose price depends on equipment for which nobody was asked. */
  hasOpenEquipment(contractId: ContractId): Promise<boolean> {
    return this.mobileController.hasOpenEquipment(contractId)
  }

  /** Repairs that were marked elsewhere, where nobody is asked for equipment: it is asked for before a calculation. */
  noteUnasked(contractId: ContractId, processes: readonly ProcessKey[]): Promise<void> {
    return this.mobileController.noteUnasked(contractId, processes)
  }

  /** The equipment to ask for before a calculation. */
  findOpenEquipment(contractId: ContractId): Promise<EquipmentEntry[]> {
    return this.mobileController.findOpenEquipment(contractId)
  }

  /** Stores what the user has answered. */
  answerEquipment(contractId: ContractId, equipment: EquipmentChanges): Promise<EquipmentResult | undefined> {
    return this.mobileController.answerEquipment(contractId, equipment)
  }

  /** Removes a contract from the device, with all work that was not sent. */
  purgeContract(contractNumber: ContractId): Promise<void> {
    return this.mobileController.deleteFilesForOffline(`process_${contractNumber}`)
  }

  purgeContracts(contractNumbers: readonly ContractId[]): Promise<void[]> {
    return Promise.all(contractNumbers.map((number) => this.purgeContract(number)))
  }

  /** Answers false when a stored contract still needs the drawings. */
  removeGraphics(vehicleId: string): Promise<boolean> {
    return this.mobileController.removeGraphics(vehicleId)
  }

  deleteAllOfflineContracts(): Promise<void> {
    return this.mobileController.deleteOfflineFolder('process_')
  }

  deleteAllOfflineGraphics(): Promise<void> {
    return this.mobileController.deleteOfflineFolder('graphics_')
  }

  /** The keys of all vehicles whose drawings are stored. */
  getOfflineGraphics(): Promise<string[]> {
    return this.mobileController.getOfflineDirectories('graphics_')
  }

  getLastChangeGraphics(vehicleId: string): GraphicsVersion | undefined {
    return this.mobileController.getLastGraphicsUpdate(vehicleId)
  }

  showMessageDialog(html: Markup | string, options?: Partial<DialogOptions> | null, context?: Document): void {
    this.mobileController.showMessageDialog(html, options, context)
  }

  /** Breaks off all downloads. */
  cancelPendingTasks(): void {
    this.mobileController.cancelTasks()
  }

  cancelPendingTask(id: ContractId): void {
    for (const task of ['getToken', `downloadProcess-${id}`, `downloadGraphics-${id}`]) {
      this.mobileController.cancelTask(task)
    }
  }

  /** All percentages go from 0 to 100. */
  getGraphicsProgress(contractId: ContractId): number {
    return this.mobileController.getGraphicsProgress(contractId)
  }

  getProcessProgress(contractId: ContractId): number {
    return this.mobileController.getProcessProgress(contractId)
  }

  resetGraphicsProgress(contractId: ContractId, value: number): void {
    this.mobileController.resetGraphicsProgress(contractId, value)
  }

  resetProcessProgress(contractId: ContractId, value: number): void {
    this.mobileController.resetProcessProgress(contractId, value)
  }

  /** Older name of `getGraphicsProgress`. */
  getProgressTransfer(contractId: ContractId): number {
    return this.getGraphicsProgress(contractId)
  }

  /** Older name of `resetGraphicsProgress`. */
  resetProgressTransfer(contractId: ContractId, value: number): void {
    this.resetGraphicsProgress(contractId, value)
  }

  /** The progress of several transfers together. */
  getProgress(processN: number): number {
    const transfers = Object.values(this.mobileController.progressObjects)
    const sum = transfers.reduce((total, transfer) => total + (transfer?.percentProgress ?? 0), 0)
    return sum === 0 ? 0 : Math.round(sum / processN)
  }

  resetProgress(): void {
    this.mobileController.progressObjects = {}
  }
}
