import type {
  AppAnswers,
  ContractInfo,
  ZavMobilePartSelection,
} from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import type { CaseService } from '../case/caseService/types.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import type { AppState } from '../shell/appState.ts'
import type { I18nService } from '../shell/i18nService.ts'
import { serverMark, userHere, type StorageService } from '../shell/storageService.ts'
import { accountFor, refusalText } from './partSelectionAccount.ts'
import type { ZAVApiService, ZavCredentials } from './zavApiService.ts'

type CreatePartSelection = (answers: AppAnswers) => Promise<ZavMobilePartSelection>

/** The language tables of the part selection are named after the country as well. */
const countryOf = (language: string): string => ({ en: 'gb', uk: 'ua' })[language] ?? language

/** Milliseconds. A device may count as connected where nothing gets through. */
const longestWaitOffline = 3000

const loadHost = () => import('../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts')

/**
 * Its code is large, so it is loaded when somebody needs it first. The frame stands where the app's dialogs stand: outside, it would
 * cover what the user must know while marking damage, such as that somebody else took over the case.
 */
const createInFrame: CreatePartSelection = async (answers) => {
  const host = await loadHost()
  return host.initializeZidadOffline(document.querySelector<HTMLElement>('ion-app') ?? undefined, answers)
}

interface ZAVZidadInstanceNeeds {
  zavApiService: Pick<ZAVApiService, 'getZAVCredentialsByCase'>
  messageService: Pick<MessageService, 'confirm'>
  i18nService: Pick<I18nService, 'getLanguage' | 'translate'>
  caseService: Pick<CaseService, 'getCanIEditTheCase'>
  storage: Pick<StorageService, 'getStorage'>
  state: Pick<AppState, 'online'>
  create?: CreatePartSelection
}

/**
 * Owns the part selection. There is one for the whole run of the app, in a frame of its own; a second frame would leave everybody who
 * holds the first one's object with a dead one. So all get it here.
 */
export class ZAVZidadInstance {
  readonly #needs: ZAVZidadInstanceNeeds
  #creating: Promise<ZavMobilePartSelection> | undefined
  #api: ZavMobilePartSelection | undefined
  /** The case that the part selection was prepared for last. */
  #caseId = ''
  /** As the server has told it last. */
  #credentials: ZavCredentials | undefined
  #isReady = false
  #isFetchedAhead = false
  readonly #serverMark = (): string => serverMark(this.#needs.storage.getStorage())

  constructor(needs: ZAVZidadInstanceNeeds) {
    this.#needs = needs
  }

  /** The part selection for work on what the device has stored. It can't ask its service yet. */
  async getStored(): Promise<ZavMobilePartSelection> {
    this.#creating ??= (this.#needs.create ?? createInFrame)({
      askForNewGraphics: (signal) => this.#askForNewGraphics(signal),
      findAccount: async () => accountFor(await this.#askForAccount(this.#caseId)),
      mayUpload: () => this.#needs.caseService.getCanIEditTheCase(),
      noteLateUpload: (contractId) => this.#noteLateUpload(contractId),
      serverMark: this.#serverMark,
    })
    try {
      return (this.#api = await this.#creating)
    } catch (error) {
      this.#creating = undefined
      throw error
    }
  }

  /** For pages that lead to a calculation: on a slow line the code takes a second, which can pass while the user reads. */
  fetchAhead(): void {
    if (this.#isFetchedAhead || this.#creating || !this.#needs.state.online) return
    this.#isFetchedAhead = true
    const language = this.#needs.i18nService.getLanguage()
    loadHost()
      .then((host) => host.fetchFrameAhead(`${language}_${countryOf(language).toUpperCase()}`))
      .catch((error: unknown) => console.warn('The part selection is fetched when it is needed', error))
  }

  /** The contracts on this device that hold work which the server lacks, whoever did it. */
  async findUnsentContracts(): Promise<ContractInfo[]> {
    // Most of the time there is no contract at all, and the large code can stay where it is.
    const isFrameNeeded =
      this.#needs.create !== undefined || (await (await loadHost()).hasStoredContracts(this.#serverMark))
    const contracts = isFrameNeeded ? await (await this.getStored()).getSavedContracts(true) : []
    return contracts.filter(({ status }) => status === 'modified')
  }

  /**
   * Prepares the part selection for a case. Without a connection it starts with what the device has stored; for a case
   * that is `offline` also when the server can't be reached.
   */
  async initialize({ id }: { id?: string }, offline = false): Promise<void> {
    const { i18nService, storage, state } = this.#needs
    this.#caseId = id ?? ''
    const askForAccount = (): Promise<ZavCredentials | undefined> => {
      const asking = this.#askForAccount(id ?? '')
      if (!offline) return asking
      const impatience = new Promise<undefined>((resolve) => setTimeout(() => resolve(undefined), longestWaitOffline))
      return Promise.race([asking.catch(() => undefined), impatience])
    }
    const [api, credentials] = await Promise.all([this.getStored(), state.online ? askForAccount() : undefined])
    const language = i18nService.getLanguage()
    const account = accountFor(credentials)
    api.initialize(
      account.customerNumber,
      account.customerLogin,
      account.password,
      account.interfacePartnerNumber,
      account.interfacePartnerSignature,
      storage.getStorage().client?.locale?.country ?? '',
      language,
      countryOf(language),
      account.authURL,
      account.serviceURL,
      account.productVariant,
      account.customVariant,
    )
    this.#isReady = true
  }

  isApiReady(): boolean {
    return this.#isReady
  }

  /** Only after `initialize` has resolved. */
  getApi(): ZavMobilePartSelection {
    if (!this.#api) throw new Error('The part selection is not there yet')
    return this.#api
  }

  #noteLateUpload(contractId: ContractInfo['contractId']): void {
    const stored = this.#needs.storage.getStorage()
    const note = { caseId: this.#caseId, userId: userHere(stored), at: Date.now() }
    stored.lateUploads = { ...stored.lateUploads, [contractId]: note }
  }

  /** Undoes what a late upload has done to a contract of the case a second time. True while another one may arrive. */
  async undoLateUploads(contractId: ContractInfo['contractId'], caseId: string): Promise<boolean> {
    const api = await this.getStored()
    if (!(await api.hasLateUploads(contractId))) return false
    await this.initialize({ id: caseId })
    await api.undoLateUploads(contractId)
    return api.hasLateUploads(contractId)
  }

  async #askForAccount(caseId: string): Promise<ZavCredentials> {
    return (this.#credentials = (await this.#needs.zavApiService.getZAVCredentialsByCase(caseId)).content)
  }

  /** The text for a failed call, when the service has refused the account that the server gave. */
  refusalText(failure: unknown): string | undefined {
    return this.#credentials && refusalText(failure, this.#credentials, this.#needs.i18nService)
  }

  async #askForNewGraphics(signal: AbortSignal): Promise<boolean> {
    const { messageService } = this.#needs
    const answer = await messageService.confirm('calculation.newGraphics.Title', 'calculation.newGraphics.Text', {
      buttons: { ok: { text: 'calculation.newGraphics.Download' } },
      signal,
    })
    return answer === 'USER_OK'
  }
}
