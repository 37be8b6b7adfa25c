import type { CaseRow } from '../dashboard/overviewRows.ts'
import type { Services } from '../services.ts'
import { waitFor } from '../shell/waitFor.ts'

export interface Credentials {
  customerNumber: string
  customerLogin: string
  customerSignature: string
}

interface FullCase {
  selectedCalculation?: { zav_contract_number?: number | null }
}

/** What a shell with a native part selection has to bring; the app has none of it. */
export interface NativeHandOver {
  getCase(caseId: string): Promise<FullCase>
  getCredentials(userId: string | undefined): Promise<Credentials>
  handBack(row: CaseRow): Promise<void>
  Zidad: {
    fetchProcess(contract: number, customerNumber: string, login: string, signature: string): Promise<unknown>
  }
}

type Needs = Pick<Services, 'events' | 'state' | 'storage' | 'userService'>

/** The older way of taking a case offline: a native plug-in fetches the contract by itself. No page uses it. */
export class VelmoraZidadOffline {
  readonly #needs: Needs
  readonly #native: NativeHandOver

  constructor(needs: Needs, native: NativeHandOver) {
    this.#needs = needs
    this.#native = native
  }

  /** Hands the case over, or back when it has been handed over. */
  zidadStatus(row: CaseRow): Promise<void> {
    const isHandedOver = this.#cases().some(({ dashboardRow }) => dashboardRow.id === row.id)
    return isHandedOver ? this.#native.handBack(row) : this.makeAvailableOffline(row)
  }

  /** How it ends is told by events. A case with a contract stays in the list, whatever fails afterwards. */
  makeAvailableOffline(row: CaseRow): Promise<void> {
    const { events, state } = this.#needs
    return waitFor(state, () => this.#handOver(row)).catch((error: unknown) =>
      events.broadcast('zav-fetch:error', error),
    )
  }

  #cases(): (FullCase & { dashboardRow: CaseRow })[] {
    const stored = this.#needs.storage.getStorage()
    stored.velmoraOfflineCases ??= []
    return stored.velmoraOfflineCases as (FullCase & { dashboardRow: CaseRow })[]
  }

  async #handOver(row: CaseRow): Promise<void> {
    const { events, userService } = this.#needs
    const cases = this.#cases()
    const data = await this.#native.getCase(row.id)
    const contract = data.selectedCalculation?.zav_contract_number
    if (!contract) return events.broadcast('zav-fetch:error')
    const place = cases.findIndex(({ dashboardRow }) => dashboardRow.id === row.id)
    cases[place < 0 ? cases.length : place] = { ...data, dashboardRow: row }

    let credentials: Credentials
    try {
      credentials = await this.#native.getCredentials(userService.getUser()?.id)
    } catch (error) {
      return events.broadcast('zav-credentials:error', error)
    }
    events.broadcast('zav-credentials:available', credentials)
    const { customerNumber, customerLogin, customerSignature } = credentials
    const result = await this.#native.Zidad.fetchProcess(contract, customerNumber, customerLogin, customerSignature)
    events.broadcast('zav-fetch:success', result)
  }
}
