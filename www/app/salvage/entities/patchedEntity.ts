import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { mergeInto } from '../../offline/store/merging.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { accepted, type SalvageAnswer, type SalvageService } from '../salvageService.ts'

const isEmpty = (value: unknown): boolean =>
  value === undefined || value === null || value === '' || Number.isNaN(value)

/** A salvage record that sends its own edits. It changes only when the server has taken them. */
export abstract class PatchedEntity<Data extends object> extends EntitySkeleton<Data> {
  declare data: Data
  readonly service: SalvageService

  constructor(service: SalvageService, data: Data) {
    super(data)
    this.service = service
  }

  abstract send(operations: PatchOperation[]): Promise<SalvageAnswer<object>>

  operationFor(path: string, value: unknown): PatchOperation {
    return isEmpty(value) ? { op: 'remove', path } : { op: 'replace', path, value }
  }

  patchProperty(property: string, value: unknown): Promise<this> {
    return this.patchProperties({ [property]: value })
  }

  async patchProperties(propertiesMap: DataRecord): Promise<this> {
    const operations = Object.entries(propertiesMap).map(([path, value]) => this.operationFor(path, value))
    return this.takeAnswer(operations, await this.send(operations))
  }

  /** A list in the answer replaces the one held: merged by position, it could never get shorter. */
  takeAnswer(operations: PatchOperation[], answer: SalvageAnswer<object>): this {
    const content = accepted(answer)
    for (const { op, path = '' } of operations) if (op === 'remove') this.removeProperty(path.replace(/^\//, ''))
    mergeInto(this.data, content ?? {}, true)
    return this
  }

  /** Takes a fresh reading into the same record, to which fields and edits under way are bound. */
  refresh(fresh: Data): this {
    for (const name of Object.keys(this.data)) if (!(name in fresh)) this.removeProperty(name)
    Object.assign(this.data, fresh)
    return this
  }
}
