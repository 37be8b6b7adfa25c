import type { LockData } from '../../case/caseService/types.ts'
import { generateId } from '../../entities/ids.ts'
import { isGone, type ServerRequests } from '../../shell/serverRequests.ts'
import { userHere, type StorageService } from '../../shell/storageService.ts'
import { createTurns } from '../../shell/turns.ts'

interface Needs {
  storage: Pick<StorageService, 'getStorage' | 'settled'>
  server: Pick<ServerRequests, 'get' | 'delete'>
}

/**
 * The server marks a case as offline when it hands it out, and nobody can edit it then. This remembers the marks behind which there
 * is no stored case, so that the download can be tried again, and the mark is taken back as soon as the server can be reached.
 */
export class OfflineMarks {
  readonly #needs: Needs
  readonly #inTurn = createTurns()

  constructor(needs: Needs) {
    this.#needs = needs
  }

  get #marks() {
    return this.#needs.storage.getStorage().offlineMarks ?? {}
  }

  get #userId(): string | undefined {
    return this.#needs.storage.getStorage().user?.id
  }

  has(caseId: string): boolean {
    return this.#keyOf(caseId) in this.#marks
  }

  /** Comes before the request that makes the mark. Gives the name by which the server will know this copy. */
  expect(caseId: string): Promise<string> {
    return this.#inTurn(caseId, async () => {
      const transferId = this.#marks[this.#keyOf(caseId)]?.transferId ?? generateId()
      this.#note(caseId, { transferId })
      await this.#needs.storage.settled()
      return transferId
    })
  }

  forget(caseId: string): void {
    delete this.#marks[this.#keyOf(caseId)]
  }

  /** Tells the server that the device does not hold the case; later, when that fails now. Never rejects. */
  undownload(caseId: string, transferId = this.#marks[this.#keyOf(caseId)]?.transferId): Promise<void> {
    if (transferId) this.#note(caseId, { transferId, isGivenUp: true })
    return this.#release(caseId)
  }

  async releaseGivenUp(): Promise<void> {
    const own = this.#keyOf('')
    const keys = Object.keys(this.#marks).filter((key) => key.startsWith(own))
    await Promise.all(keys.map((key) => this.#release(key.slice(own.length))))
  }

  #keyOf(caseId: string): string {
    return `${userHere(this.#needs.storage.getStorage())}/${caseId}`
  }

  #note(caseId: string, mark: { transferId: string; isGivenUp?: boolean }): void {
    this.#needs.storage.getStorage().offlineMarks = { ...this.#marks, [this.#keyOf(caseId)]: mark }
  }

  #release(caseId: string): Promise<void> {
    const { server } = this.#needs
    return this.#inTurn(caseId, async () => {
      const key = this.#keyOf(caseId)
      const mark = this.#marks[key]
      // One that is not given up may belong to a download in another tab.
      if (!mark?.isGivenUp) return
      try {
        const { lockdata } = await server.get<{ lockdata?: LockData }>('caseLock', { id: caseId })
        if (!lockdata?.case_offline || lockdata.case_offline_user_id === this.#userId)
          await server.delete('caseForceProcessing', { caseId, transferId: mark.transferId })
      } catch (error) {
        if (!isGone(error)) return console.warn('The server still counts a case as offline', error)
      }
      delete this.#marks[key]
    })
  }
}
