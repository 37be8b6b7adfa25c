/*
 * Keeps the ticks that say which templates a participant is to sign, and answers whether such a
 * job can be prepared, can be signed now or has expired. A tick is a pair of category and key. The
 * ticks start from the documents that the job already has and then change on this object, whereas
 * the state and the link of the signing are written through setProperty and read back from the
 * record.
 */
import type { Document } from '../../entities/document.ts'
import type { InsignState } from '../codes.ts'
import { DistributionJob } from './distributionJob.ts'

/** A template that is ticked for signing. */
export interface TemplateMapping {
  key: string
  category: string
}

const mappingOf = (category: string, template: Document): TemplateMapping => ({
  key: template.getProperty<string>('key')!,
  category,
})

/**
 * The key alone does not make a tick: key 'a' under ASSESSMENT and key 'a' under CORRESPONDENCE
 * are two of them.
 */
const names = (category: string, template: Document) => (mapping: TemplateMapping) =>
  mapping.category === category && mapping.key === template.getProperty('key')

/** A job whose documents the participant signs. */
export class InSignDistributionJob extends DistributionJob {
  /** Lives in the app only. */
  templateMappingList: TemplateMapping[] = []

  getTemplateMapping(category: string, template: Document): TemplateMapping | undefined {
    return this.templateMappingList.find(names(category, template))
  }

  initTemplateMappings(): void {
    // Replaces the whole list, so ticks set earlier are gone. Call it before the user starts to
    // tick.
    this.templateMappingList = this.documents.getList().map((document) => mappingOf(document.getType()!, document))
  }

  hasTemplateMapping(category: string, template: Document): boolean {
    return this.getTemplateMapping(category, template) !== undefined
  }

  toggleTemplateToMappingList(category: string, template: Document): void {
    if (this.hasTemplateMapping(category, template)) this.removeTemplateFromMappingList(category, template)
    else this.addTemplateToMappingList(category, template)
  }

  addTemplateToMappingList(category: string, template: Document): void {
    // Does not look for an equal tick; toggling does that first. Removing drops all equal entries
    // at once.
    this.templateMappingList.push(mappingOf(category, template))
  }

  removeTemplateFromMappingList(category: string, template: Document): void {
    const isNamed = names(category, template)
    this.templateMappingList = this.templateMappingList.filter((mapping) => !isNamed(mapping))
  }

  override prepareEnabled(): boolean {
    return this.prepareAvailable() && this.documents.hasItems()
  }

  signAvailable(): boolean {
    // An empty link counts as none, so the state SIGNING is not enough by itself.
    return isAt(this, 'SIGNING') && Boolean(this.getInsignLink())
  }

  /** What speaks against documents that are made. Several often say the same. */
  getRemarks(): string[] {
    const made = this.getDocumentRecords().filter(({ state }) => state === 'READY')
    // A missing or empty description adds nothing, and the Set keeps the first of equal ones in
    // their order.
    return [...new Set(made.flatMap(({ state_description }) => state_description || []))]
  }

  hasUnprintedRemarks(): boolean {
    return this.getDocumentRecords().some((document) => document.description_is_unprinted)
  }

  isExpired(): boolean {
    return isAt(this, 'EXPIRED')
  }

  setInsignState(state: InsignState | undefined): this {
    return this.setProperty('insign_state', state)
  }

  getInsignState(): InsignState | undefined {
    return this.record.insign_state
  }

  setInsignLink(link: string | null | undefined): this {
    return this.setProperty('insign_link', link)
  }

  getInsignLink(): string | null | undefined {
    return this.record.insign_link
  }
}

/**
 * The job itself must be ready, too: one in PROCESSING whose insign_state is EXPIRED is not yet
 * told as expired.
 */
const isAt = (job: InSignDistributionJob, state: InsignState): boolean =>
  job.getChannel() === 'inSign' && job.isReady() && job.getInsignState() === state
