import type { Component } from 'vue'
import type { DelayReport, ReportDelayParameters } from '../case/info/delayReport.ts'
import type { Refusal } from '../dashboard/inboxService.ts'
import type { Translations } from '../entities/translatableEntity.ts'
import type { AppState, ModalData } from '../shell/appState.ts'
import type { DialogKit, DialogOptions } from '../shell/dialogKit.ts'
import type { AppEvents } from '../shell/events.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { Navigation } from '../shell/navigation.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import type { Option } from '../shell/types.ts'
import type { Contact } from '../fields/filters.ts'
import type { CheckboxedOption, DialogAnswer, OpenZavToolAnswer } from './answers.ts'
import { areaDialogs } from './areaDialogs.ts'
import { endOfTyping, isTyping } from './endOfTyping.ts'
import ConfirmDeleteDialog from './ConfirmDeleteDialog.vue'
import ConfirmDialog from './ConfirmDialog.vue'
import FirstRegistrationDateDialog from './FirstRegistrationDateDialog.vue'
import MemoDialog from './MemoDialog.vue'
import MessageDialog from './MessageDialog.vue'
import { MessageSlot } from './messageSlot.ts'
import type { ModalDialogData, ModalDialogParameters } from './modalDialogCtrl.ts'
import NetworkOfflineDialog from './NetworkOfflineDialog.vue'
import PromptDialog from './PromptDialog.vue'

type Parameters = Record<string, unknown>

export interface ConfirmData {
  /** Labels as message keys or finished texts. */
  buttons?: { ok?: { text: string; danger?: boolean }; cancel?: { text: string } }
  /** There is nothing to decide: only OK is offered. */
  onlyOk?: boolean
  /** For long texts. */
  bigger?: boolean
  /** The user must read it, also when it comes while a page is being left. */
  staysOnPageChange?: boolean
  /** Takes the question back. */
  signal?: AbortSignal
}

export interface TransferParameters {
  upload?: boolean
  /** Only the data of the part selection are fetched. */
  zidadOnly?: boolean
}

export interface TranslationParameters {
  /** Full locale codes such as "de_DE". */
  languages: string[]
  translations: Translations
  /** One line for each language, or a text area. */
  inputType: 'INPUT' | 'TEXT'
}

interface MessageServiceNeeds {
  dialogs: DialogKit
  events: AppEvents
  state: AppState
  navigation: Navigation
  i18nService: I18nService
  /** The cases that are kept on the device. */
  caseAnywhere: {
    toOffline(caseId: string | undefined): boolean
    cancelDownload(parameters: TransferParameters): void
  }
}

/** Opens the page of a dialog, or the import of it. Resolves with what the page hands to its prop `close`. */
export type OpenDialog = <Result = void>(
  page: Component | Promise<{ default: Component }>,
  parameters: Parameters,
  options?: DialogOptions,
) => Promise<Result | undefined>

export type MessageService = CommonDialogs & ReturnType<typeof areaDialogs>

export const createMessageService = (needs: MessageServiceNeeds): MessageService => CommonDialogs.withAreas(needs)

/**
 * All dialogs of the app. Titles and texts are message keys or finished texts. A question resolves with the user's answer; a dialog
 * closed without one, or that could not be shown, counts as cancelled.
 *
 * Messages are there at once, also without a connection; the page of any other dialog is loaded when it is opened. An area has its
 * operations in a "dialogs.ts" of its own, which `areaDialogs` names.
 */
class CommonDialogs {
  readonly #needs: MessageServiceNeeds
  readonly #slot: MessageSlot
  readonly #openPages = new Set<Component>()
  /** The user reads right now that the connection is gone. */
  isBreakShown = false

  static withAreas(needs: MessageServiceNeeds): MessageService {
    const common = new CommonDialogs(needs)
    return Object.assign(common, areaDialogs(common.#open.bind(common)))
  }

  constructor(needs: MessageServiceNeeds) {
    this.#needs = needs
    this.#slot = new MessageSlot(needs.dialogs, needs.events, needs.state)
  }

  get isNoticeShown(): boolean {
    return this.#slot.isNoticeShown
  }

  success(title: string, text: string, error?: unknown, parameters?: Parameters): void {
    void this.error(title, text, error, parameters)
  }

  /**
   * Resolves when the user can read the message, not when it is closed; that is told by "modal:cancel". Who is typing reads it
   * afterwards. `error` is the failure as the caller has it. With the parameter `bindHtml` the text is markup.
   */
  error(
    title: string,
    text: string,
    error?: unknown,
    parameters?: Parameters,
    links?: ModalData['links'],
  ): Promise<void> {
    // It would take the place of the message that leads to the sign-in.
    if (error instanceof FailedRequest && error.isSessionEnd) return Promise.resolve()
    return this.#slot.tell(MessageDialog, { title, text, error, parameters, links })
  }

  errorWithLines(title: string, text: string, lines: ModalData['lines']): Promise<void> {
    return this.#slot.tell(MessageDialog, { title, text, lines })
  }

  errorWithLinks(title: string, text: string, links: ModalData['links'], data: Parameters = {}): Promise<void> {
    return this.#slot.tell(MessageDialog, { title, text, links, data })
  }

  /** A question; the notices "modal:ok" and "modal:cancel" tell its answer, too. */
  prompt(title: string, text: string, data: Parameters = {}): Promise<DialogAnswer> {
    return this.#slot.show(PromptDialog, { title, text, data })
  }

  /** Asks for the day; it stands in `modalData.data.selectedDate` when "first-reg-date:ok" is told. */
  firstRegistrationDateDialog(title: string, text: string): Promise<DialogAnswer> {
    return this.#slot.show(FirstRegistrationDateDialog, { title, text })
  }

  /** Shows what is known about an order of the inbox. */
  async memoInfo({ orderData }: { orderData: Parameters }): Promise<void> {
    await this.#slot.show(MemoDialog, { data: orderData }, { backdropClose: false })
  }

  /** Tells that the connection is gone: once, and only who works on a case that needs it. */
  async switchToOffline(): Promise<void> {
    const { caseAnywhere, navigation, state } = this.#needs
    // Before the sign-in nothing is lost, and who signs in without a connection is told then.
    const isSignedIn = navigation.current.startsWith('inner.')
    if (!isSignedIn || this.#slot.wasUsed || state.isPartSelectionOpen || caseAnywhere.toOffline(navigation.caseId))
      return
    this.isBreakShown = true
    await this.#slot.show(NetworkOfflineDialog, {}, { backdropClose: false, staysOnPageChange: true })
    this.isBreakShown = false
  }

  okModal(): void {
    this.#slot.ok()
  }

  closeModal(): void {
    this.#slot.cancel()
  }

  okFirstRegDateModal(): void {
    this.#needs.events.raise('first-reg-date:ok')
    this.#slot.close('USER_OK')
  }

  /** Goes back to the cases that are kept on the device. */
  async goToOffline(): Promise<void> {
    const { state, events, navigation } = this.#needs
    state.dashboardTab = 'offline'
    this.#slot.close('USER_OK')
    await navigation.go('inner.dashboard')
    events.broadcast('dashboard.widgets.initOverview', 'offline')
  }

  async confirm(title: string, text: string, data: ConfirmData = {}): Promise<DialogAnswer> {
    return (await this.choose(title, text, data)) ?? 'USER_CANCEL'
  }

  /** For a question of which both answers do something. Who closes it without one has chosen neither. */
  async choose(title: string, text: string, data: ConfirmData): Promise<DialogAnswer | undefined> {
    const { bigger, onlyOk, staysOnPageChange, signal } = data
    // A field may ask while its page is being left, and nobody can answer below the wait panel.
    this.#needs.state.loading = false
    if (onlyOk && isTyping()) await endOfTyping()
    const options = { cssClass: bigger ? 'app-dialog--wide' : undefined, staysOnPageChange, signal }
    return this.#open<DialogAnswer>(ConfirmDialog, { title, text, data }, options)
  }

  /** The notices named in `events` tell the answer, too, and carry `returnData`. */
  async confirmDelete(parameters: ModalDialogParameters): Promise<DialogAnswer> {
    return (await this.#open<ModalDialogData>(ConfirmDeleteDialog, { parameters }))?.answer ?? 'USER_CANCEL'
  }

  /** Asks whether a calculation may forget the contract that the part selection no longer knows; or only tells that it is forgotten. */
  noZAVContractForCase(dossierId: string, isNotice = false): Promise<DialogAnswer> {
    const { translate } = this.#needs.i18nService
    const text = translate(`case.edit.modal.no-ZAV-contract.${isNotice ? 'notice' : 'body'}`, { dossierId })
    return this.confirm(translate('case.edit.modal.no-ZAV-contract.title'), text, { onlyOk: isNotice })
  }

  async confirmOpenZAVTool(title: string, text: string): Promise<OpenZavToolAnswer> {
    const page = import('./ConfirmOpenZavToolDialog.vue')
    return (await this.#open<OpenZavToolAnswer>(page, { title, text })) ?? 'USER_CANCEL'
  }

  /** Shows the progress of a transfer; `closeModal` ends it, or the signal. Resolves when it is gone from the screen. */
  async caseTransfer(parameters: TransferParameters, signal?: AbortSignal): Promise<void> {
    const { cancelDownload } = this.#needs.caseAnywhere
    const page = import('./CaseTransferDialog.vue')
    await this.#open(page, { parameters, cancelDownload }, { backdropClose: false, signal })
  }

  /** Resolves with date and time as the OK notice carries them, or with nothing. */
  selectDateTime(parameters: ModalDialogParameters): Promise<string | undefined> {
    return this.#askForDate(parameters, true)
  }

  salvageValidUntil(parameters: ModalDialogParameters): Promise<string | undefined> {
    return this.#askForDate(parameters, false)
  }

  async #askForDate(parameters: ModalDialogParameters, withTime: boolean): Promise<string | undefined> {
    const data = await this.#open<ModalDialogData>(import('./DateDialog.vue'), { parameters, withTime })
    return data?.answer === 'USER_OK' ? data.selectedDate : undefined
  }

  /** Tells a success and asks whether to go to what was made. */
  successAndRerouteDialog(parameters: { title: string; text: string }): Promise<'YES' | 'NO' | undefined> {
    return this.#open(import('./SuccessAndRerouteDialog.vue'), parameters)
  }

  /** The user ticks items of the list itself; all of them come back. Their labels are found at the path `displayProperty`. */
  async openCheckboxedOptionsDialog<Item extends CheckboxedOption>(
    title: string,
    text: string,
    list: Item[],
    displayProperty = 'value',
    hasFilter = false,
  ): Promise<Item[] | 'USER_CANCEL'> {
    const parameters = { title, text, list, displayProperty, hasFilter }
    const page = import('./CheckboxedOptionsDialog.vue')
    return (await this.#open<Item[]>(page, parameters, { backdropClose: false })) ?? 'USER_CANCEL'
  }

  /** Resolves with the text, or with "USER_CANCEL". */
  async openSimpleInputModal(title: string, text: string, data: { inputValue?: string } = {}): Promise<string> {
    const parameters = { title, text, inputValue: data.inputValue ?? '' }
    return (await this.#open<string>(import('./SimpleInputDialog.vue'), parameters)) ?? 'USER_CANCEL'
  }

  /** Asks for the colleague who gets an order of the inbox. */
  forwardCase(title: string, orderId: string): Promise<Option | undefined> {
    return this.#open(import('../dashboard/ForwardCaseDialog.vue'), { title, orderId }, { backdropClose: false })
  }

  /** Asks why an order of the inbox is declined. */
  declineCase(title: string, orderId: string): Promise<Refusal | undefined> {
    return this.#open(import('../dashboard/DeclineCaseDialog.vue'), { title, orderId }, { backdropClose: false })
  }

  /** The notes about the vehicle of a case. Resolves with whether there are any now. */
  caseNotes(parameters: { caseId: string; caseNo: string }): Promise<{ has_vehicle_notes: boolean } | undefined> {
    return this.#open(import('../case/view/CaseNotesDialog.vue'), parameters, { backdropClose: false })
  }

  /** All ways to reach a party of a case. */
  async participantContactsDialog(parameters: { title: string; contactTypes: Contact[] }): Promise<void> {
    await this.#open(import('../case/view/ParticipantContactsDialog.vue'), parameters)
  }

  /** Asks why a report comes later than ordered. The notices named in `events` tell the answer, too, and carry `returnData`. */
  openReportDelayDialog(parameters: ReportDelayParameters): Promise<DelayReport | undefined> {
    return this.#open(import('../case/info/ReportDelayDialog.vue'), { parameters }, { backdropClose: false })
  }

  /** Resolves with the edited copy of the translations. */
  translateProperty(parameters: TranslationParameters): Promise<Translations | undefined> {
    return this.#open(import('./TranslatePropertyDialog.vue'), { ...parameters }, { backdropClose: false })
  }

  async #open<Result>(
    page: Component | Promise<{ default: Component }>,
    parameters: Parameters,
    options?: DialogOptions,
  ): Promise<Result | undefined> {
    try {
      const component = page instanceof Promise ? (await page).default : page
      const show = () => this.#needs.dialogs.open<Result>(component, parameters, options)
      // Questions share their pages, and a dialog with a signal belongs to work under way: each of these must be seen.
      if (component === page || options?.signal) return await show()
      // A second tap while the page was loading would put a twin above it, whose old values then undo what the first has stored.
      if (this.#openPages.has(component)) return undefined
      this.#openPages.add(component)
      return await show().finally(() => this.#openPages.delete(component))
    } catch (error) {
      console.error('A dialog could not be shown', error)
      await this.error('errors.noConnection.Title', 'dialogs.notLoaded')
      return undefined
    }
  }
}
