/** What a download and an upload share: the dialog, the way they are stopped, and the next try. */
import type { MediaServices } from '../../media/services.ts'
import { FailedRequest, isAnswerLost } from '../../shell/serverRequests.ts'
import { contractHere, ownerOf } from '../../shell/storageService.ts'
import type { OfflineCase } from '../store/types.ts'
import type { TransferHandle, TransferStatus } from '../transferStatus.ts'

export const statusOf = ({ state }: Pick<MediaServices, 'state'>) => state.transferStatus as unknown as TransferStatus

/** The contract that came with the case; 0 without one. */
export const contractNumberOf = ({ calculations }: OfflineCase): number =>
  Number.parseInt(String(calculations?.selectedCalculation?.zav_contract_number), 10) || 0

/** The contracts lie in one store for all users of the device. */
export function noteContract({ storage }: MediaServices, record: OfflineCase, isStored: boolean): void {
  const [stored, contractId] = [storage.getStorage(), contractNumberOf(record)]
  const name = contractHere(stored, contractId)
  const others = (stored.contractsOfStoredCases ?? []).filter((other) => other !== name)
  stored.contractsOfStoredCases = isStored && contractId ? [...others, name] : others
}

/** A failure that has words of its own, as message keys. With a title it is final: another try would not help. */
export class TransferFailure extends Error {
  override name = 'TransferFailure'
  readonly title: string | undefined

  constructor(text: string, title?: string) {
    super(text)
    this.title = title
  }
}

/** One try at moving a case. */
export class Transfer implements TransferHandle {
  readonly services: MediaServices
  readonly caseId: string
  readonly #stop = new AbortController()
  readonly #owner: string
  #longestSilence: number | undefined
  #watch: ReturnType<typeof setTimeout> | undefined

  constructor(services: MediaServices, caseId: string) {
    this.services = services
    this.caseId = caseId
    this.#owner = ownerOf(services.storage.getStorage())
  }

  get signal(): AbortSignal {
    return this.#stop.signal
  }

  /** The store that is open is still the one with which it began. */
  get hasStore(): boolean {
    return this.services.caseOffline.isOpen && ownerOf(this.services.storage.getStorage()) === this.#owner
  }

  cancel(reason: unknown = 'cancelled'): void {
    clearTimeout(this.#watch)
    this.#stop.abort(reason)
  }

  /** Throws when the transfer must not go on. */
  check(): void {
    if (!this.hasStore) this.cancel()
    this.signal.throwIfAborted()
  }

  /** Waits for work only as long as the transfer goes on, also for work that cannot be stopped. */
  async step<Result>(work: Promise<Result>): Promise<Result> {
    const { signal } = this
    const result = await new Promise<Result>((resolve, reject) => {
      const stop = (): void => reject(signal.reason as unknown)
      if (signal.aborted) stop()
      signal.addEventListener('abort', stop)
      work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop))
    })
    this.check()
    this.stir()
    return result
  }

  /** Resolves when all changes of the store are on the device. */
  save(): Promise<void> {
    return onDevice(this.services.caseOffline.save())
  }

  /** From now on the transfer fails when it shows no progress for this many milliseconds. */
  watch(longestSilence: number): void {
    this.#longestSilence = longestSilence
    this.stir()
  }

  stir(): void {
    clearTimeout(this.#watch)
    if (this.#longestSilence === undefined || this.signal.aborted) return
    this.#watch = setTimeout(() => this.cancel(new FailedRequest(0, '')), this.#longestSilence)
  }
}

export const onDevice = <Result>(writing: Promise<Result>): Promise<Result> =>
  writing.catch((error: unknown) => {
    console.error(error)
    throw new TransferFailure('anywhere.failure.deviceFull')
  })

function textOf(failure: unknown, direction: 'upload' | 'download'): string {
  if (failure instanceof TransferFailure) return failure.message
  if (failure === 'tamberil.openElsewhere') return 'calculation.openElsewhere'
  if (failure instanceof FailedRequest && failure.status === 423) return `anywhere.failure.${direction}.locked`
  return `anywhere.failure.${direction}.${isAnswerLost(failure) ? 'noConnection' : 'other'}`
}

/**
 * Runs the work under the transfer dialog, as often as the user asks for it. Resolves when the dialog is gone, with what the work
 * gave; with nothing when the user has given up, and knows why.
 */
export async function underDialog<Result>(
  services: MediaServices,
  caseId: string,
  direction: 'upload' | 'download',
  work: (transfer: Transfer) => Promise<Result>,
): Promise<Result | undefined> {
  const { caseAnywhere, messageService } = services
  const upload = direction === 'upload'
  // A record that names no case makes a cancel remove nothing.
  const begin = (): void => caseAnywhere.initTransferNotifier(upload ? undefined : caseId)
  begin()
  const closing = new AbortController()
  let isShown = true
  const dialog = messageService.caseTransfer({ upload }, closing.signal).then(() => (isShown = false))
  const close = (): Promise<unknown> => (closing.abort(), dialog)

  for (; ; begin()) {
    const status = statusOf(services)
    const transfer = new Transfer(services, caseId)
    let failure: unknown
    try {
      const result = await work(transfer).finally(() => transfer.cancel())
      await close()
      return result
    } catch (error) {
      failure = error
    }
    if (status.cancel || !transfer.hasStore) return void (await close())
    console.warn(`The ${direction} of a case failed`, failure)
    const text = textOf(failure, direction)
    const title = failure instanceof TransferFailure ? failure.title : undefined
    // A change of page closes the dialog, and the transfer goes on without it.
    if (title || !isShown) {
      await close()
      return void (await messageService.error(title ?? `anywhere.failure.${direction}.title`, text))
    }
    const again = new Promise<boolean>((resolve) =>
      Object.assign(status, { failure: text, retry: () => resolve(true) }),
    )
    if (!(await Promise.race([again, dialog]))) return undefined
  }
}
