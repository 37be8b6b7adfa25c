import { markRaw } from 'vue'
import type { MessageService } from '../../dialogs/messageService.ts'
import { Document, DocumentsList } from '../../entities/document.ts'
import { EntityCollection } from '../../entities/entityCollection.ts'
import { FileEntry } from '../../entities/fileEntry.ts'
import { Panel } from '../../entities/panel.ts'
import { clone, type DataRecord } from '../../entities/paths.ts'
import { RemoteEntity } from '../../entities/remoteEntity.ts'
import { forgetEntriesOf } from '../../fields/keptEntries.ts'
import type { I18nService } from '../../shell/i18nService.ts'
import { gone } from '../../shell/serverRequests.ts'
import type { StorageService } from '../../shell/storageService.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import { accepted } from '../accepted.ts'
import type { CaseDocumentsService } from '../caseDocumentsService.ts'
import type { Channel, DocumentStatus, JobState } from '../codes.ts'
import type { JobIds } from '../jobRequests.ts'
import type { JobDocumentRecord, JobRecord } from '../records.ts'

export interface JobNeeds {
  caseDocumentsService: CaseDocumentsService
  messageService: Pick<MessageService, 'error'>
  i18nService: Pick<I18nService, 'translate'>
  storage: Pick<StorageService, 'getStorage'>
}

/** The case was changed after the documents were generated, and so the server generates them again. */
const renewed = 'documents.renewed'
/** Why nothing was sent, by the code of the refusal, where the user can send as soon as he has done what the text says. */
const unsentTexts: Record<string, string> = {
  'validate.error.document.state.error': 'distribution.distributionErrorFailedDocuments',
  [renewed]: 'distribution.documentsRenewed',
}

type JobHook = false | ((job: DistributionJob) => unknown)
/** What the user has picked, by category. */
export type PickedItems = Partial<Record<string, readonly unknown[]>>

const toDocument = (record: JobDocumentRecord): Document => new Document(record, { type: record.template_category })

const placeOf = ({ sort_order }: JobDocumentRecord): number => sort_order ?? Number.MAX_SAFE_INTEGER

/**
 * A set of documents on its way to one participant. The server moves its state; answers, events and polling tell of it. All requests
 * of a job take turns, so that a step never overtakes the store of a field. Pages get it reactive from the factory.
 */
export class DistributionJob extends RemoteEntity<JobRecord> {
  documents = new DocumentsList()
  /** The recipients as their field edits them: separated by ",". */
  email_to = ''
  panel: Panel
  /** What a form has chosen, and the record does not hold. */
  _noop: DataRecord = {}
  $distributionPrePrepare: JobHook = false
  $distributionPostPrepare: JobHook = false
  $distributionPreFinish: JobHook = false
  $distributionPostFinish: JobHook = false
  readonly $needs: JobNeeds
  $eventCount = 0
  $isLeft = false
  $isDeleted = false
  /** The fields that hold something else than the server, each with the value that was sent last. */
  $unsaved = new Map<keyof JobRecord, unknown>()

  constructor(needs: JobNeeds, record: Partial<JobRecord> = {}, envelope: { panelState?: boolean } = {}) {
    record.channel ||= 'Print'
    super(record as JobRecord)
    this.$needs = markRaw({ ...needs })
    this.panel = new Panel(envelope.panelState ?? true)
    const service = needs.caseDocumentsService
    this.setRemoteFns({
      read: () => service.readInTurn(this.record.id, () => service.getDistribution(...this.getIds())),
      update: (operations) => this.inTurn(() => service.updateDistributionJob(...this.getIds(), operations)),
      delete: () => this.inTurn(() => service.deleteDistribution(...this.getIds())),
    })
  }

  get record(): JobRecord {
    return this.data as JobRecord
  }

  getIds(): JobIds {
    return [this.record.vehicle_id, this.record.participant_id, this.record.id]
  }

  /** Sends a request after all that this job has asked for so far. */
  inTurn<Answer>(request: () => Promise<Answer>): Promise<Answer> {
    return this.$needs.caseDocumentsService.inTurn(this.record.id, request)
  }

  /** Rebuilds record and documents at once from the given record; without one it reads the job. */
  async init(record?: Partial<JobRecord>): Promise<this> {
    if (!record) {
      const eventsBefore = this.$eventCount
      const read = await this.retrieveData()
      if (!read) throw new Error('The answer holds no job')
      // The answer may be older than what an event has told meanwhile.
      return this.init(this.$eventCount === eventsBefore ? read : undefined)
    }
    // Otherwise a removed recipient would be back unnoticed. What has gone out is shown as it went.
    if (record.state === 'PROCESSING' || record.state === 'READY') this.$unsaved.clear()
    const typed = Object.fromEntries([...this.$unsaved.keys()].map((path) => [path, this.record[path]]))
    this.data = { ...clone(record), ...typed } as JobRecord
    this.setDocuments((this.record.documents ?? []).toSorted((a, b) => placeOf(a) - placeOf(b)))
    if (record.email_to && !this.$unsaved.has('email_to')) this.email_to = record.email_to.replaceAll(';', ',')
    return this
  }

  /** Each answer says anew what is in doubt. Merged into the record, what has been seen to would stay. */
  override setProperties(part: Partial<JobRecord>): this {
    if (part.doubts) this.record.doubts = []
    return super.setProperties(part)
  }

  /** Stores what a field holds. Until the server has it, no reading of the job takes it out of the field. A refusal rejects. */
  async storeField(path: keyof JobRecord, value: unknown): Promise<void> {
    if (this.$isDeleted) return
    this.$unsaved.set(path, value)
    accepted(await this.storeProperty<StatusEnvelope>(path, value))
    if (this.$unsaved.get(path) === value) this.$unsaved.delete(path)
  }

  /** Deletes the job, and what the device keeps of its texts. Unlike `delete`, it rejects when the server refuses. */
  async deleteForGood(): Promise<void> {
    const { caseDocumentsService, storage } = this.$needs
    await this.inTurn(() => gone(caseDocumentsService.deleteDistribution(...this.getIds()).then(accepted)))
    this.$isDeleted = true
    forgetEntriesOf(storage.getStorage(), this.record.id)
  }

  /** The list stays the same object, and its entities wrap the record's own documents. */
  setDocuments(records: JobDocumentRecord[]): void {
    this.record.documents = records
    this.documents.setList(this.record.documents.map(toDocument))
  }

  /** In the order shown. */
  getDocumentRecords(): JobDocumentRecord[] {
    return this.documents.getList().map((document) => document.getJSON() as JobDocumentRecord)
  }

  /** Whoever applies an event of the server says so: answers that are on their way then count as outdated. */
  noteEvent(): void {
    this.$eventCount++
  }

  getEnvelopeProperty<Name extends keyof this>(name: Name): this[Name] {
    return this[name]
  }

  setEnvelopeProperty<Name extends keyof this>(name: Name, value: this[Name]): this {
    this[name] = value
    return this
  }

  getChannel(): Channel {
    return this.record.channel
  }

  setDistributionState(state: JobState): this {
    return this.setProperty('state', state)
  }

  getDistributionState(): JobState {
    return this.record.state
  }

  /** Chooses the recipient in the order network, which decides about merging and pictures. */
  async updateDistributionOption(optionId: string): Promise<StatusEnvelope<Partial<JobRecord>>> {
    const service = this.$needs.caseDocumentsService
    const answer = accepted(await this.inTurn(() => service.updateDistributionJobOption(...this.getIds(), optionId)))
    Object.assign(this.record, {
      distribution_option: optionId,
      merge_pdf: answer.data?.merge_pdf,
      print_remove_pictures: Boolean(answer.data?.print_remove_pictures),
    })
    return answer
  }

  setPanel(panel: Panel): this {
    this.panel = panel
    return this
  }

  getPanel(): Panel {
    return this.panel
  }

  prepareAvailable(): boolean {
    return this.record.state === 'INITIAL'
  }

  prepareEnabled(): boolean {
    return this.prepareAvailable()
  }

  finishAvailable(): boolean {
    return this.record.state === 'PREPARING' || this.record.state === 'PROCESSING'
  }

  finishEnabled(): boolean {
    return this.record.state === 'PREPARING' && this.allDocumentsHaveState('READY')
  }

  addFileToDistributionJob(file: FileEntry, position?: number): Promise<void> {
    if (position) file.setProperty('sort_order', position)
    file.setProperty('selected', 'true')
    return changeDocuments(this, async (service) => {
      const answer = await service.addAdditionalDistributionTemplate(...this.getIds(), file.getType()!, file.getJSON())
      this.documents.addDocument(toDocument(accepted(answer).data![0]!))
    })
  }

  addTemplateToDistributionJob(template: Document, position?: number): Promise<void> {
    if (position) template.setProperty('sort_order', position)
    return changeDocuments(this, async (service) => {
      const answer = await service.addDistributionTemplate(...this.getIds(), template.getType()!, template.getJSON()!)
      this.documents.addDocument(toDocument(accepted(answer).data!))
    })
  }

  async addFilesAndReload(picked: PickedItems): Promise<void> {
    const entries = Object.values(picked)
      .flat()
      .filter((entry) => entry instanceof Document || entry instanceof FileEntry)
    // The server places them.
    for (const entry of entries) delete entry.getJSON()?.sort_order
    await Promise.all(
      entries.map((entry) =>
        entry instanceof Document ? this.addTemplateToDistributionJob(entry) : this.addFileToDistributionJob(entry),
      ),
    )
    await this.init().catch(console.warn)
  }

  async removeTemplateFromDistributionJob(document: Document): Promise<void> {
    const id = document.getId()!
    await changeDocuments(this, async (service) => {
      await gone(service.deleteDistributionTemplate(...this.getIds(), id).then(accepted))
      forgetEntriesOf(this.$needs.storage.getStorage(), this.record.id, id)
      this.setDocuments(this.getDocumentRecords().filter((record) => record.id !== id))
    })
    await this.followRenewal()
  }

  /** After a change of documents that were generated, or merged, already: the server makes them anew. */
  async followRenewal(): Promise<void> {
    if (this.getDistributionState() !== 'PREPARING') return
    await this.init().then(() => this.$distributionPostPrepare && this.$distributionPostPrepare(this), console.warn)
  }

  handleBackendError({ data, additional_code: code = '' }: StatusEnvelope<{ state?: JobState }>): void {
    const { messageService, i18nService } = this.$needs
    this.setDistributionState(data?.state ?? 'ERROR')
    if (Object.hasOwn(unsentTexts, code)) {
      void messageService.error('distribution.distributionWarning', unsentTexts[code]!)
      return
    }
    const { translate } = i18nService
    const key = `distribution.error.${code}`
    const general =
      translate('distribution.distributionErrorGeneral1') +
      (code || '?') +
      translate('distribution.distributionErrorGeneral2')
    void messageService.error('common.Error', translate(key) === key ? general : translate(key))
  }

  /**
   * Reads the job again and again until the test holds. It also ends, without `onStop`, when nothing more can come, when more reads
   * in a row fail than are allowed, and when the page is left. Resolves at its end.
   */
  async refreshJobTill(
    stop: (job: this) => boolean,
    interval?: number,
    onStop?: (job: this) => unknown,
    failuresAllowed = 0,
  ): Promise<void> {
    let failures = 0
    do {
      await new Promise((resolve) => setTimeout(resolve, interval || 3000))
      const isRead = !this.$isLeft && (await this.init().catch(console.warn))
      failures = isRead ? 0 : failures + 1
      if (failures > failuresAllowed || this.$isLeft) return
      if (isRead && stop(this)) return void (await onStop?.(this))
    } while (!this.isReady() && !this.hasError())
  }

  /** The page that showed the job has gone: polling ends, and no hook runs any more. */
  leave(): void {
    this.$isLeft = true
  }

  /** Has the documents generated. Resolves with nothing when the server refuses; the user has been told then. */
  prepareDistribution(): Promise<unknown> {
    return runStep(this, 'prepareDistribution', '$distributionPrePrepare', '$distributionPostPrepare')
  }

  /** Has them sent. */
  finishDistribution(): Promise<unknown> {
    return runStep(this, 'processDistribution', '$distributionPreFinish', '$distributionPostFinish')
  }

  isAddingDocumentsAllowed(): boolean {
    return this.record.state === 'INITIAL'
  }

  isDeletingDocumentsAllowed(): boolean {
    return this.record.state === 'INITIAL'
  }

  allDocumentsHaveState(state: DocumentStatus): boolean {
    return this.documents.getList().every((document) => document.getState() === state)
  }

  isReady(): boolean {
    return this.record.state === 'READY'
  }

  hasError(): boolean {
    return this.record.state === 'ERROR'
  }

  isWorkflowDefinedJob(): boolean {
    return Boolean(this.record.distribution_job_wf_id)
  }
}

async function changeDocuments(
  job: DistributionJob,
  change: (service: CaseDocumentsService) => Promise<void>,
): Promise<void> {
  const { caseDocumentsService, messageService } = job.$needs
  try {
    await job.inTurn(() => change(caseDocumentsService))
  } catch (failure) {
    await messageService.error('distribution.error', 'distribution.distributionErrorAdding', failure)
  }
}

async function runStep(
  job: DistributionJob,
  request: 'prepareDistribution' | 'processDistribution',
  before: '$distributionPrePrepare' | '$distributionPreFinish',
  after: '$distributionPostPrepare' | '$distributionPostFinish',
): Promise<unknown> {
  if (job[before]) await job[before](job)
  const eventsBefore = job.$eventCount
  const stateBefore = job.getDistributionState()
  const answer = await job
    .inTurn(() => job.$needs.caseDocumentsService[request](...job.getIds()))
    .catch(async (failure: unknown): Promise<StatusEnvelope<JobRecord>> => {
      // Perhaps only the answer was lost. Who is told that a mail has failed sends it a second time.
      await job.init().catch(console.warn)
      if (job.getDistributionState() === stateBefore) throw failure
      return { status: 'SUCCESS' }
    })
  if (!isSuccess(answer)) {
    job.handleBackendError(answer)
    if (answer.additional_code === renewed) await job.followRenewal()
    return undefined
  }
  if (answer.data && job.$eventCount !== eventsBefore) {
    // The answer would take back what the events have told; it only counts where nothing newer can be read.
    await job.init().catch(() => (job.isReady() || job.hasError() ? undefined : job.init(answer.data)))
  } else if (answer.data) await job.init(answer.data)
  return job[after] && !job.$isLeft ? job[after](job) : job
}

/** The jobs of one participant. */
export class DistributionJobCollection<Job extends DistributionJob = DistributionJob> extends EntityCollection<Job> {
  addJob(job: Job): this {
    return this.appendItem(job)
  }

  deleteJob(position: number): this {
    return this.deleteItem(position)
  }

  getJobs(): Job[] {
    return this.getList()
  }

  getJob(position: number): Job | undefined {
    return this.getItem(position)
  }
}
