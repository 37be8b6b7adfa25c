import { getCurrentScope, onScopeDispose } from 'vue'

export type Listener = (data: unknown) => void

/**
 * Notices of the app. They run at once, in sending order. Some are only for the shell and services (`raise`), others reach the
 * open pages and their widgets as well (`broadcast`), so a listener says where it stands.
 */
export class AppEvents {
  readonly #appWide = new Map<string, Set<Listener>>()
  readonly #pages = new Map<string, Set<Listener>>()

  /** Reaches only those who listen with `onAppWide`. */
  raise(name: string, data?: unknown): void {
    call(this.#appWide.get(name), data)
  }

  /** Reaches everybody. */
  broadcast(name: string, data?: unknown): void {
    call(this.#appWide.get(name), data)
    call(this.#pages.get(name), data)
  }

  onAppWide(name: string, listener: Listener): () => void {
    return add(this.#appWide, name, listener)
  }

  /** Listens from a page, a widget or a dialog; ends with it. */
  on(name: string, listener: Listener): () => void {
    return add(this.#pages, name, listener)
  }
}

function call(listeners: Set<Listener> | undefined, data: unknown): void {
  for (const listener of [...(listeners ?? [])]) {
    try {
      listener(data)
    } catch (error) {
      // One broken listener must not keep the notice from the others.
      console.error(error)
    }
  }
}

function add(listeners: Map<string, Set<Listener>>, name: string, listener: Listener): () => void {
  const own = listeners.get(name) ?? new Set()
  listeners.set(name, own.add(listener))
  const end = () => void own.delete(listener)
  if (getCurrentScope()) onScopeDispose(end)
  return end
}
