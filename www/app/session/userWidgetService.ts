/*
 * Reads and changes the user's dashboard panels on the server, and keeps a copy of each panel's
 * settings in the device's storage. The two sides are independent: `saveSettings` reaches only the
 * server and `saveLocalSettings` only the device, so a caller who wants both has to call both.
 * After a sign-in the user service fills the copies from the list that `get` returns.
 */
import { toRaw } from 'vue'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { StorageService } from '../shell/storageService.ts'

export interface WidgetSettings {
  columns?: { id: string; label?: string }[]
  filters?: { STATUS?: string }
  linesPerPage?: number
}

/** One panel of the dashboard, as the server keeps it for the user. */
export interface UserWidget {
  id: string
  /** "case.overview" or "inbox.overview". */
  name: string
  position?: number
  settings?: WidgetSettings
  subWidgets?: UserWidget[]
}

export class UserWidgetService {
  readonly CONST_LOCAL_SETTINGS_KEY = 'widgetSettings'
  readonly #server: ServerRequests
  readonly #storage: StorageService

  constructor(server: ServerRequests, storage: StorageService) {
    this.#server = server
    this.#storage = storage
  }

  get(signal?: AbortSignal): Promise<UserWidget[]> {
    return this.#server.get('userWidgets', {}, { signal })
  }

  create({ name }: Pick<UserWidget, 'name'>): Promise<unknown> {
    return this.#server.post('userWidgets', {}, { name, position: 0 })
  }

  /** Stores the order in which the widgets are given. */
  sort(widgets: Pick<UserWidget, 'id'>[]): Promise<UserWidget[]> {
    // The index in the given list becomes the position: for b, a it sends b with 0 and a with 1.
    return this.#server.put(
      'userWidgets',
      {},
      widgets.map(({ id }, position) => ({ id, position })),
    )
  }

  delete({ id }: Pick<UserWidget, 'id'>): Promise<unknown> {
    return this.#server.delete('userWidgets', { id })
  }

  saveSettings(id: string, settings: WidgetSettings): Promise<unknown> {
    return this.#server.put('userWidgets', { id }, { settings })
  }

  /** Keeps a copy of the settings on the device. */
  saveLocalSettings(id: string, settings: WidgetSettings = {}): this {
    const copies = (this.#storage.getStorage()[this.CONST_LOCAL_SETTINGS_KEY] ??= {})
    // `structuredClone` throws on a Vue proxy, hence the raw object. The clone keeps later edits
    // of the caller's settings out of the copy.
    copies[`widget-${id}`] = structuredClone(toRaw(settings))
    return this
  }

  getLocalSettings(id: string): WidgetSettings {
    return this.#storage.getStorage()[this.CONST_LOCAL_SETTINGS_KEY]?.[`widget-${id}`] ?? {}
  }
}
