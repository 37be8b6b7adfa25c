import type { AppState } from '../shell/appState.ts'
import type { AppVariantService } from '../shell/clientSettings.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { PushSocket } from '../shell/pushSocket.ts'
import { ownerOf, type StorageService } from '../shell/storageService.ts'
import type { Client, ClientEntry, User } from '../shell/types.ts'
import { menuEntries, type MenuEntry } from './menuEntries.ts'
import type { OfflineStore } from './offlineStore.ts'
import type { SettingsService } from './settingsService.ts'
import type { UserWidgetService } from './userWidgetService.ts'

interface Needs {
  storage: StorageService
  state: AppState
  appVariantService: Pick<AppVariantService, 'getVariantCode'>
  controlEventsSocket: Pick<PushSocket, 'register'>
  i18nService: Pick<I18nService, 'applyLanguage'>
  settingsService: Pick<SettingsService, 'getSingle'>
  userWidgetService: Pick<UserWidgetService, 'get' | 'saveLocalSettings'>
  caseOffline: Pick<OfflineStore, 'reset'>
}

/** The session on this device: token, user and client, or the clients to choose from. It outlives a restart of the app. */
export class UserService {
  readonly PRODUCT_VARIANTS = {
    PRO: 'corvane.pro',
    EXPERT: 'corvane.expert',
    EXPERT_PARTNER: 'corvane.expertPartner',
    EXPERT_PLUS_PARTNER: 'corvane.expertPlusPartner',
  } as const
  readonly #needs: Needs

  constructor(needs: Needs) {
    this.#needs = needs
    const { user, username, potential_clients, offlineSessions } = this.#stored
    Object.assign(needs.state, { user, username, potential_clients })
    // Earlier versions knew only the last session.
    if (user && !offlineSessions) this.#noteOfflineSession()
  }

  get #stored() {
    return this.#needs.storage.getStorage()
  }

  isLoggedIn(checkShouldLogOut = false): boolean {
    return this.getToken() !== undefined && !(checkShouldLogOut && this.shouldLogOut())
  }

  /** A token without a user is the rest of a session, or a client is still to be chosen. */
  shouldLogOut(): boolean {
    return this.getToken() !== undefined && this.getUser() === undefined
  }

  /** Opens the session of one client. `email` is the one typed at this sign-in. */
  logIn(token: string, user: User, client: Client, email?: string): this {
    const { state, controlEventsSocket } = this.#needs
    user.allowOffline = user.offline ?? false
    // Tells whose record this is: a PIN of somebody else must not open it.
    if (email !== undefined) user.email = email
    Object.assign(this.#stored, { token, user, client, isMultiClient: false })
    state.user = this.#stored.user
    this.#noteOfflineSession()
    controlEventsSocket.register()
    // The sign-in waits for neither; what is missing then is fetched at the next one.
    this.#copyWidgetSettings().catch((error: unknown) => console.warn('No widget settings', error))
    setTimeout(() => this.#applySettings().catch((error: unknown) => console.warn('No time format', error)))
    return this
  }

  #noteOfflineSession(): void {
    const { user, client = {}, offlineSessions } = this.#stored
    const owner = ownerOf(this.#stored)
    const { [owner]: _, ...others } = offlineSessions ?? {}
    this.#stored.offlineSessions = user?.allowOffline ? { ...others, [owner]: { user, client } } : others
  }

  /** The sessions with the chosen server that this user can open without it, one for each company in which he has worked here. */
  getOfflineSessions(email: string): { user: User; client: Client }[] {
    // Typed another time, it may have had a capital.
    const isSame = (other = ''): boolean => other.trim().toLowerCase() === email.trim().toLowerCase()
    return Object.entries(this.#stored.offlineSessions ?? {})
      .filter(([key, { user }]) => key.startsWith(`${this.#stored.selectedApiDomain}|`) && isSame(user.email))
      .map(([, session]) => session)
  }

  async #copyWidgetSettings(): Promise<void> {
    const { userWidgetService } = this.#needs
    for (const { id, settings } of await userWidgetService.get()) userWidgetService.saveLocalSettings(id, settings)
  }

  async #applySettings(): Promise<void> {
    const { i18nService, settingsService } = this.#needs
    i18nService.applyLanguage()
    if (this.getSetting('TIME_FORMAT')) return
    const { content } = await settingsService.getSingle('time_format')
    const value = content.value as number
    const [libraryPattern, templatePattern] = value === 12 ? ['hh:mm A', 'hh:mm a'] : ['HH:mm', 'HH:mm']
    this.setSetting('TIME_FORMAT', { value, libraryPattern, templatePattern })
  }

  /** Opens the session of a user who has yet to choose one of several clients. */
  logInMultiClient(username: string, token: string | undefined, clients: ClientEntry[] = []): this {
    const { state, controlEventsSocket } = this.#needs
    const potential_clients = this.filterPotentialClientsByAppVariant(clients)
    Object.assign(this.#stored, { username, token, potential_clients, isMultiClient: true })
    Object.assign(state, { username, potential_clients: this.#stored.potential_clients })
    controlEventsSocket.register()
    return this
  }

  /** Without a token the choice of a client finds no session and leads back to the sign-in. */
  switchClient(data: { userName: string; accessToken?: string; potential_clients?: ClientEntry[] }): this {
    return this.logOut().logInMultiClient(data.userName, data.accessToken, data.potential_clients)
  }

  /** User, client, settings and PIN stay on the device. */
  logOut(): this {
    const { state, caseOffline, controlEventsSocket } = this.#needs
    delete this.#stored.token
    caseOffline.reset()
    state.supportAccess = undefined
    controlEventsSocket.register()
    return this
  }

  discardMultiClientSession(): void {
    this.#stored.isMultiClient = false
    delete this.#stored.potential_clients
    delete this.#stored.token
    this.#needs.state.potential_clients = undefined
  }

  isMultiClient(): boolean {
    return this.#stored.isMultiClient === true
  }

  getPotentialClients(): ClientEntry[] | false {
    return this.#stored.potential_clients ?? false
  }

  filterPotentialClientsByAppVariant(clients: ClientEntry[]): ClientEntry[] {
    const code = this.#needs.appVariantService.getVariantCode()
    return clients.filter(({ application }) => application === code)
  }

  getPotentialClientsForVariant(): ClientEntry[] {
    return this.filterPotentialClientsByAppVariant(this.#stored.potential_clients ?? [])
  }

  getUsername(): string | undefined {
    return this.#stored.username
  }

  getToken(): string | undefined {
    return this.#stored.token
  }

  getUser(): User | undefined {
    return this.#stored.user
  }

  getUserClient(): Client | undefined {
    return this.#stored.client
  }

  setSetting(name: string, value: unknown): this {
    this.#stored.userSettings ??= {}
    this.#stored.userSettings[name] = value
    return this
  }

  getSetting(name: string): unknown {
    return this.#stored.userSettings?.[name]
  }

  getUserServices(): Record<string, string[]> {
    return this.getUser()?.services ?? {}
  }

  getUserFeatures(): Record<string, string[]> {
    return this.getUser()?.features ?? {}
  }

  getOptions(): Record<string, unknown> {
    return this.getUser()?.options ?? {}
  }

  userClientHasProductVariant(code: string): boolean {
    return this.getUserClient()?.productVariants?.includes(code) ?? false
  }

  /** Entries of the side menu. */
  getMenuOptions(): MenuEntry[] {
    const { dashboard, settings, information, support, switchClient, logout } = menuEntries
    if (this.isMultiClient()) return [settings, information, logout]
    const canSwitch = this.#needs.state.user?.isMultiClientUser === true
    return [dashboard, settings, information, support, ...(canSwitch ? [switchClient] : []), logout]
  }
}
