import { getCurrentScope, onScopeDispose } from 'vue'

/**
 * The notices of the app, each with what it brings; `undefined` for nothing. An area adds its own in its `notices.ts`:
 *
 *     declare module '../shell/events.ts' {
 *       interface Notices { 'case:owned': undefined }
 *     }
 */
// oxlint-disable-next-line typescript/no-empty-object-type -- filled by the areas
export interface Notices {}
export type NoticeName = keyof Notices

/** The notices that bring just this; for a dialog whose opener may say which of them tells the answer. */
export type NoticeWith<Data> = {
  [Name in NoticeName]: [Data, Notices[Name]] extends [Notices[Name], Data | undefined] ? Name : never
}[NoticeName]

type DataOf<Name extends NoticeName> = undefined extends Notices[Name] ? [data?: Notices[Name]] : [data: Notices[Name]]
type Listener = (data: never) => void

/**
 * Tells the notices. They run at once, in sending order. Some are only for the shell and services (`raise`), others reach the
 * open pages and their widgets as well (`broadcast`), so a listener says where it stands.
 */
export class AppEvents {
  readonly #appWide = new Map<NoticeName, Set<Listener>>()
  readonly #pages = new Map<NoticeName, Set<Listener>>()

  /** Reaches only those who listen with `onAppWide`. */
  raise<Name extends NoticeName>(name: Name, ...[data]: DataOf<Name>): void {
    call(this.#appWide.get(name), data)
  }

  /** Reaches everybody. */
  broadcast<Name extends NoticeName>(name: Name, ...[data]: DataOf<Name>): void {
    call(this.#appWide.get(name), data)
    call(this.#pages.get(name), data)
  }

  onAppWide<Name extends NoticeName>(name: Name, listener: (data: Notices[Name]) => void): () => void {
    return add(this.#appWide, name, listener)
  }

  /** Listens from a page, a widget or a dialog; ends with it. */
  on<Name extends NoticeName>(name: Name, listener: (data: Notices[Name]) => void): () => void {
    return add(this.#pages, name, listener)
  }
}

function call(listeners: Set<Listener> | undefined, data: unknown): void {
  for (const listener of [...(listeners ?? [])]) {
    try {
      listener(data as never)
    } catch (error) {
      // One broken listener must not keep the notice from the others.
      console.error(error)
    }
  }
}

function add(listeners: Map<NoticeName, Set<Listener>>, name: NoticeName, listener: Listener): () => void {
  const own = listeners.get(name) ?? new Set()
  listeners.set(name, own.add(listener))
  const end = () => void own.delete(listener)
  if (getCurrentScope()) onScopeDispose(end)
  return end
}
