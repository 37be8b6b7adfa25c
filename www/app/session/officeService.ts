/*
 * Reads and changes the client's offices through the resource 'offices', where the method and the
 * `id` parameter tell the requests apart. `save` is the way in for an office that may be new or
 * known.
 */
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope } from '../shell/types.ts'

interface Office {
  id?: string
  officeName?: string
  address?: Record<string, unknown>
  /**
   * Lets further members of an office pass through unchecked.
   */
  [member: string]: unknown
}
/**
 * An office that the server knows, and so has an id.
 */
export type StoredOffice = Office & { id: string }

interface OfficeAnswer extends ResultCodeEnvelope {
  office: StoredOffice
}

/** The client's offices. */
export class OfficeService {
  readonly #server: ServerRequests

  constructor(server: ServerRequests) {
    this.#server = server
  }

  get(id: string): Promise<OfficeAnswer> {
    return this.#server.get('offices', { id })
  }

  list(signal?: AbortSignal): Promise<ResultCodeEnvelope & { offices: StoredOffice[] }> {
    return this.#server.get('offices', {}, { signal })
  }

  save(office: Office): Promise<OfficeAnswer> {
    // A missing or empty id means a new office.
    return office.id ? this.update(office as StoredOffice) : this.create(office)
  }

  create(office: Office): Promise<OfficeAnswer> {
    return this.#server.post('offices', {}, office)
  }

  update(office: StoredOffice): Promise<OfficeAnswer> {
    return this.#server.put('offices', { id: office.id }, office)
  }

  delete({ id }: Pick<StoredOffice, 'id'>): Promise<ResultCodeEnvelope> {
    return this.#server.delete('offices', { id })
  }
}
