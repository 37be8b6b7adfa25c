import { EntityCollection } from '../entities/entityCollection.ts'
import { EntitySkeleton } from '../entities/entitySkeleton.ts'
import { clone, readPath, writePath, type DataRecord } from '../entities/paths.ts'
import { inOrder } from './order.ts'

type Translate = (key: string) => string

/** A copy of the record in which only members that it lacks are filled in. */
const complete = <Data extends object>(defaults: Data, record: object): Data => ({ ...defaults, ...clone(record) })

interface EndpointData {
  id: string
  display_name: string
  workflow_id: string
  client_id: string
  /** "BLOCKED" forbids the action, everything else allows it. */
  treatment: string
}

/** An action of a case, and how the case's workflow treats it. */
export class WorkflowEndpointItem extends EntitySkeleton<EndpointData> {
  readonly $translate: Translate

  constructor(record: object, translate: Translate) {
    const defaults = { id: '', display_name: '', workflow_id: '', client_id: '', treatment: '' }
    super(complete(defaults, record))
    this.$translate = translate
    this.generateDisplayName()
  }

  generateDisplayName(): this {
    const id = this.getId()
    return id ? this.setProperty('display_name', this.$translate(`global.case.endpoint.${id}`)) : this
  }
}

interface VisibilityData {
  category: string
  id: string
  workflow_id: string
  client_id: string
  enabled: boolean
  sort_order?: number | null
  /** The page permission that the user must have. */
  permission_key?: string
  calculation_id?: string
}

/** A page of a case, and whether the case's workflow shows it. */
export class WorkflowVisibilityItem extends EntitySkeleton<VisibilityData> {
  /** State of the page; false when the app has no such page. */
  href: string | false | undefined

  constructor(record: object) {
    super(complete({ category: '', id: '', workflow_id: '', client_id: '', enabled: false }, record))
  }
}

/** Merges the record into the item with the same id. */
function mergeItem<Item extends WorkflowEndpointItem | WorkflowVisibilityItem>(
  collection: EntityCollection<Item>,
  record?: { id?: unknown },
): Item | undefined {
  const item = record && collection.getItemById(record.id)
  item?.mergeJSON(record)
  return item
}

/** Endpoints in the order of their names. */
export class WorkflowEndpointItemCollection extends EntityCollection<WorkflowEndpointItem> {
  additionalData: DataRecord | undefined
  readonly $translate: Translate

  constructor(translate: Translate, name = '', records: readonly object[] = [], additionalData?: DataRecord) {
    super()
    this.$translate = translate
    this.name = name
    this.additionalData = additionalData
    this.items = records.map((record) => new WorkflowEndpointItem(record, translate))
    this.sort()
  }

  sort(): this {
    const nameOf = (item: WorkflowEndpointItem): string => item.data?.display_name ?? ''
    const compare = (a: string, b: string): number => (a < b ? -1 : Number(a > b))
    this.items.sort((a, b) => compare(nameOf(a), nameOf(b)))
    return this
  }

  addEndpointItem(item?: WorkflowEndpointItem | object): this {
    if (!item) return this
    const added = item instanceof WorkflowEndpointItem ? item : new WorkflowEndpointItem(item, this.$translate)
    return this.appendItem(added).sort()
  }

  mergeEndpointItem(record?: { id?: unknown }): WorkflowEndpointItem | undefined {
    return mergeItem(this, record)
  }

  getProperty<T = unknown>(path: string): T | undefined {
    return readPath(this.additionalData, path)
  }

  setProperty(path: string, value: unknown): this {
    writePath(this.additionalData, path, value)
    return this
  }
}

/** Pages in the order that the workflow gives them; what is added later comes last. */
export class WorkflowVisibilityItemCollection extends EntityCollection<WorkflowVisibilityItem> {
  constructor(name = '', records?: readonly { sort_order?: number | null }[] | false | null) {
    super()
    this.name = name
    this.items = inOrder(records || []).map((record) => new WorkflowVisibilityItem(record))
  }

  addVisibilityItem(item?: WorkflowVisibilityItem | object): this {
    if (!item) return this
    return this.appendItem(item instanceof WorkflowVisibilityItem ? item : new WorkflowVisibilityItem(item))
  }

  mergeVisibilityItem(record?: { id?: unknown }): WorkflowVisibilityItem | undefined {
    return mergeItem(this, record)
  }
}
