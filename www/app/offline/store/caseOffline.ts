import { shallowRef } from 'vue'
import { readPath, type DataRecord } from '../../entities/paths.ts'
import { generateId } from '../../entities/ids.ts'
import type { OfflineStore } from '../../session/offlineStore.ts'
import type { OfflineResource } from '../../shell/config.ts'
import type { AppEvents } from '../../shell/events.ts'
import { ownerOf, type StorageService } from '../../shell/storageService.ts'
import { queueChange } from './changeQueue.ts'
import { OfflineDatabase } from './database.ts'
import type { OfflineDevice } from './device.ts'
import type { FileEntry, FileSystem } from './fileSystem.ts'
import { mergeInto, parsePathArray, plainCopy, readProperty, writeProperty } from './merging.ts'
import { sortOlderStore } from './olderStore.ts'
import { stampSections } from './stamps.ts'
import type { CaseMinion, OfflineCase } from './types.ts'

interface CaseOfflineNeeds {
  storage: Pick<StorageService, 'getStorage'>
  navigation: { readonly caseId: string | undefined }
  events: Pick<AppEvents, 'raise'>
  fileSystem: FileSystem
  loadDevice(): Promise<OfflineDevice>
  general: readonly OfflineResource[]
  /** Calls the operation that a resource names. */
  ask(resource: OfflineResource): Promise<unknown>
  download(address: string): Promise<Blob>
  /** Hears how each saving of the records went. */
  noteWrite(isDone: boolean): void
  /** Tells the user that the store can't be read, or that a part of it is damaged. */
  warn(trouble: 'unreadable' | 'damaged'): void
}

const slowOpening = 5000

/**
 * The cases that the signed-in user keeps on the device for his company at this server. While it is closed it reads as empty and takes
 * no writes.
 */
export class CaseOffline implements OfflineStore {
  readonly parsePathArray = parsePathArray
  readonly generateId = generateId
  /** The caller stores the record. */
  readonly prepareChanges = queueChange
  readonly #needs: CaseOfflineNeeds
  readonly #open = shallowRef<{ owner: string; database: OfflineDatabase }>()
  #opening: { owner: string; ready: Promise<void> } | undefined
  /** By owner: closed, but with changes that the device has not taken yet. The next opening goes on with them. */
  readonly #closing = new Map<string, Promise<OfflineDatabase | undefined>>()

  constructor(needs: CaseOfflineNeeds) {
    this.#needs = needs
  }

  get #user() {
    return this.#needs.storage.getStorage().user
  }

  /** Another user may sign in without a sign-out before it, and another server be chosen. */
  get #database(): OfflineDatabase | undefined {
    const open = this.#open.value
    return open?.owner === ownerOf(this.#needs.storage.getStorage()) ? open.database : undefined
  }

  get isOpen(): boolean {
    return this.#database !== undefined
  }

  /** Grows with every change. */
  get revision(): number {
    return this.#database?.revision ?? 0
  }

  initialize(userId: string): Promise<void> {
    const owner = ownerOf(this.#needs.storage.getStorage(), userId)
    if (this.#opening?.owner === owner) return this.#opening.ready
    this.reset()
    const warning = setTimeout(() => console.error('Error initializing local database after 5 seconds'), slowOpening)
    const ready: Promise<void> = this.#load(owner, userId)
      .then(
        (database) => (this.#opening?.ready === ready ? this.#begin(owner, database) : this.#close(owner, database)),
        (error: unknown) => {
          if (this.#opening?.ready !== ready) return
          this.#opening = undefined
          this.#needs.warn('unreadable')
          throw error
        },
      )
      .finally(() => clearTimeout(warning))
    this.#opening = { owner, ready }
    return ready
  }

  /** Opens the store of a session that has outlived a restart of the app. */
  async resume(): Promise<void> {
    const { token, user, isMultiClient } = this.#needs.storage.getStorage()
    if (token && user?.allowOffline && !isMultiClient) await this.initialize(user.id)
  }

  reset(): void {
    const open = this.#open.value
    this.#open.value = this.#opening = undefined
    this.#needs.fileSystem.useAreaOf(undefined)
    if (open) this.#close(open.owner, open.database)
  }

  /** Resolves when all changes are on the device; without this call they follow within a moment. */
  async save(): Promise<void> {
    await this.#database?.save()
  }

  isAnywhereUser(): boolean {
    return this.#user?.allowOffline === true
  }

  /** Whether pages work on the device's record of this case, or of the open one. */
  toOffline(caseId: string | undefined = this.#needs.navigation.caseId): boolean {
    const record = caseId && this.isAnywhereUser() ? this.#database?.get('cases', caseId) : undefined
    return record !== undefined && !record.uploaded?.written
  }

  isOfflineId(caseId: string): boolean {
    return this.#database?.get('cases', caseId) !== undefined
  }

  /** The stored records themselves, to be read only. */
  find(query: DataRecord = {}): OfflineCase[] | null {
    const database = this.#database
    if (!database) return null
    const records = database.keys('cases').map((id) => database.get('cases', id)!)
    return records.filter((record) => Object.entries(query).every(([path, value]) => readPath(record, path) === value))
  }

  /** A copy, which the caller may change. */
  getCaseById(caseId: string): OfflineCase | null {
    const record = this.#database?.get('cases', caseId)
    if (!record) return null
    if (!readPath(record, 'dorozodu.order_state'))
      writeProperty(record, 'dorozodu.order_state', readPath(record, 'dashboardRow.dorozodu_order_state') ?? false)
    return plainCopy(record)
  }

  async getCaseProperty(caseId: string, path: string, wrap?: { property: string; envelope: object }): Promise<unknown> {
    await this.resume()
    const value = plainCopy(readProperty(this.#database?.get('cases', caseId), path)) ?? null
    return wrap ? { ...wrap.envelope, [wrap.property]: value } : value
  }

  addCase(record: OfflineCase): OfflineCase | false {
    if (this.isOfflineId(record.id)) throw new Error(`Duplicate key for property id: ${record.id}`)
    const stored = plainCopy(record)
    this.#database?.set('cases', stored.id, stored)
    return this.isOpen && stored
  }

  /** Merges the change, whose sections get their stamps. Of the lists only `notes` gets shorter, unless they are to be replaced. */
  updateCase(caseId: string, change: DataRecord, { replaceLists = false } = {}): OfflineCase | false {
    return this.#change(caseId, (record) => {
      mergeInto(record, this.updateLastModified(change), replaceLists)
      if (Array.isArray(change.notes)) record.notes?.splice(change.notes.length)
    })
  }

  replaceCaseProperty(caseId: string, path: string, value: unknown): OfflineCase | false {
    return this.#change(caseId, (record) => writeProperty(record, path, this.updateLastModified(value)))
  }

  deleteCase(caseId: string): void {
    this.#database?.delete('cases', caseId)
  }

  updateLastModified<Change>(change: Change): Change {
    return stampSections(change, this.#user)
  }

  getGeneral(key: string): unknown {
    return plainCopy(this.#database?.get('general', 'all')?.find((entry) => entry.key === key)?.data) ?? {}
  }

  /** An entry for which no answer comes stays as it is. */
  async upsertGeneralData(): Promise<void> {
    const database = this.#database
    if (!database) return
    await database.save()
    const fetchEntry = async (resource: OfflineResource): Promise<void> => {
      const { key, dataSource } = resource
      const answer = await this.#needs.ask(resource)
      const named = dataSource && readPath(answer, dataSource)
      const entries = database.get('general', 'all') ?? []
      const others = entries.filter((entry) => entry.key !== key)
      // Without the list that it was asked for, an answer is only better than nothing.
      if (dataSource && !named && others.length < entries.length) return
      database.set('general', 'all', [...others, { key, data: plainCopy(named || answer) }])
    }
    await Promise.all(
      this.#needs.general.map((resource) =>
        fetchEntry(resource).catch((error: unknown) => console.warn(`No "${resource.key}" for offline work`, error)),
      ),
    )
    await database.save()
  }

  addCaseMinion(caseId: string, type: string, data: unknown): CaseMinion {
    const minion = { caseId, type, data: plainCopy(data) }
    this.#database?.set('cases-minions', caseId, [...this.#minionsOf(caseId), minion])
    return minion
  }

  /** A copy of the data of the earliest one. */
  getCaseMinion(caseId: string, type: string): unknown {
    return plainCopy(this.#minionsOf(caseId).find((minion) => minion.type === type)?.data) ?? null
  }

  updateCaseMinion(caseId: string, type: string, members: Partial<CaseMinion>): CaseMinion | false {
    const minion = this.#minionsOf(caseId).find((minion) => minion.type === type)
    if (!minion) return false
    this.#database?.set('cases-minions', caseId, this.#minionsOf(caseId))
    return mergeInto(minion, members)
  }

  removeCaseMinion(caseId: string, type: string): void {
    const others = this.#minionsOf(caseId).filter((minion) => minion.type !== type)
    if (others.length > 0) this.#database?.set('cases-minions', caseId, others)
    else this.removeCaseMinions(caseId)
  }

  removeCaseMinions(caseId: string): void {
    this.#database?.delete('cases-minions', caseId)
  }

  async _downloadImage(address: string, fileName: string, idx: number): Promise<void> {
    const { fileSystem, download, events } = this.#needs
    const { localURL } = await fileSystem.writeBlob(fileName, await download(address))
    events.raise('downloading-image:done', { localPath: localURL, idx })
  }

  _uploadImage(folder: string, file: File): Promise<FileEntry> {
    return this.#needs.fileSystem.storeIn(folder, file.name, file)
  }

  #minionsOf(caseId: string): CaseMinion[] {
    return this.#database?.get('cases-minions', caseId) ?? []
  }

  #change(caseId: string, change: (record: OfflineCase) => void): OfflineCase | false {
    const stored = this.#database?.get('cases', caseId)
    if (!stored) return false
    // Lists that show the case follow only a record that is another one.
    const record = { ...stored }
    change(record)
    this.#database?.set('cases', caseId, record)
    return record
  }

  async #load(owner: string, userId: string): Promise<OfflineDatabase> {
    const closing = this.#closing.get(owner)
    this.#closing.delete(owner)
    const { loadDevice, noteWrite, storage } = this.#needs
    const { selectedApiDomain, firstServer, client } = storage.getStorage()
    const unsaved = await closing
    if (unsaved) return unsaved
    const device = await loadDevice()
    await sortOlderStore(device, { selectedApiDomain, firstServer, client }, userId)
    const database = new OfflineDatabase(device, owner, noteWrite)
    await database.load()
    return database
  }

  async #begin(owner: string, database: OfflineDatabase): Promise<void> {
    const { fileSystem, warn } = this.#needs
    this.#open.value = { owner, database }
    fileSystem.useAreaOf(owner)
    if (database.damaged > 0) warn('damaged')
    // A download that was cut off leaves these behind.
    const isLeftOver = (caseId: string): boolean => !database.knowsCase(caseId) && this.#database === database
    for (const caseId of database.keys('cases-minions').filter(isLeftOver)) database.delete('cases-minions', caseId)
    try {
      for (const caseId of await fileSystem.listFolders())
        if (isLeftOver(caseId)) await fileSystem.deleteFolder(caseId, true)
    } catch (error) {
      console.warn('Photos without a case were left over', error)
    }
  }

  #close(owner: string, database: OfflineDatabase): void {
    const closing = database.close().then(
      () => undefined,
      (error: unknown) => (console.error('Saving on the device failed', error), database),
    )
    this.#closing.set(owner, closing)
  }
}
