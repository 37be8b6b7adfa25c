import type { DataRecord } from '../../entities/paths.ts'
import type { Option } from '../../shell/types.ts'
import { MILEAGE_SOURCE, mileageSources, type MileageSource } from './readings.ts'

export interface MileageHolder {
  getProperty(path: string): unknown
  hasProperty(path: string): boolean
}

/** Every remote entity is one. */
export interface MileageEntity extends MileageHolder {
  setProperty(path: string, value: unknown): unknown
  storeProperty(path: string, value: unknown): Promise<unknown>
  storeProperties(properties: DataRecord): Promise<unknown>
  deleteProperty(path: string): Promise<unknown>
}

type Mileage = number | string | null | undefined

const pathOf = (property: string, source: MileageSource): string => `${property}_${source}`

/** A source with its unit, as it is stored. What is missing is removed. */
const entriesOf = (path: string, unit: Partial<Option> = {}, mileage?: Mileage): DataRecord => ({
  [`${path}_unit_code`]: unit.code ?? null,
  [`${path}_unit_value`]: unit.value ?? null,
  [path]: Number.isNaN(mileage) ? null : (mileage ?? null),
})

const forEachSource = (entries: (source: MileageSource) => DataRecord): DataRecord =>
  Object.fromEntries(mileageSources.flatMap((source) => Object.entries(entries(source))))

/**
 * The mileage of an entity: a value and a unit for each source, and one comment. `property` is the dotted path that all their paths
 * begin with, such as "vehicle.mileage". Where the source is left out, it is the one of `getSource`.
 */
export class MileageHelperService {
  readonly MILEAGE_SOURCE = MILEAGE_SOURCE

  getPropertyPathForSource(property: string, source: MileageSource): string {
    return pathOf(property, source)
  }

  /** A source counts as soon as the record has its member, also an empty one. */
  isMultiSource(entity: MileageHolder, property: string): boolean {
    const present = mileageSources.filter((source) => entity.hasProperty(pathOf(property, source)))
    return present.length > 1 || this.hasComment(entity, property)
  }

  /** The given source, else the first that has a mileage, else "read". */
  getSource(entity: MileageHolder, property: string, source?: MileageSource): MileageSource {
    return source || (mileageSources.find((each) => entity.getProperty(pathOf(property, each))) ?? MILEAGE_SOURCE.READ)
  }

  /** A single mileage stays in sight where it is until the server has moved it to the chosen source. */
  getShownSource(entity: MileageHolder, property: string, chosen?: MileageSource): MileageSource | undefined {
    const isSingle = !this.isMultiSource(entity, property) && this.getMileage(entity, property)
    return isSingle ? this.getSource(entity, property) : chosen
  }

  getMileagePath(entity: MileageHolder, property: string, source?: MileageSource): string {
    return pathOf(property, this.getSource(entity, property, source))
  }

  /** What the device keeps an entry for a source under. The one mileage may have moved to another source by the next visit. */
  getEntryName(entity: MileageHolder, property: string, source: MileageSource): string {
    const isOnlyOne = !this.isMultiSource(entity, property) && source === this.getSource(entity, property)
    return isOnlyOne ? property : pathOf(property, source)
  }

  getUnitCodePath(entity: MileageHolder, property: string, source?: MileageSource): string {
    return `${this.getMileagePath(entity, property, source)}_unit_code`
  }

  getUnitValuePath(entity: MileageHolder, property: string, source?: MileageSource): string {
    return `${this.getMileagePath(entity, property, source)}_unit_value`
  }

  getUnit(entity: MileageHolder, property: string, source?: MileageSource): Partial<Option> {
    return { code: this.getUnitCode(entity, property, source), value: this.getUnitValue(entity, property, source) }
  }

  getUnitCode(entity: MileageHolder, property: string, source?: MileageSource): string | undefined {
    return (entity.getProperty(this.getUnitCodePath(entity, property, source)) as string | null) ?? undefined
  }

  getUnitValue(entity: MileageHolder, property: string, source?: MileageSource): string | undefined {
    return (entity.getProperty(this.getUnitValuePath(entity, property, source)) as string | null) ?? undefined
  }

  getMileage(entity: MileageHolder, property: string, source?: MileageSource): Mileage {
    return entity.getProperty(this.getMileagePath(entity, property, source)) as Mileage
  }

  /** Nothing and 0 remove the mileage. */
  storeMileage(entity: MileageEntity, property: string, mileage: Mileage, source?: MileageSource): Promise<unknown> {
    const path = this.getMileagePath(entity, property, source)
    return mileage ? entity.storeProperty(path, mileage) : entity.deleteProperty(path)
  }

  /** Without a named source, all sources but the resolved one are removed. */
  storeUnit(entity: MileageEntity, property: string, unit: Option, source?: MileageSource): Promise<unknown> {
    const kept = this.getSource(entity, property, source)
    const own = entriesOf(pathOf(property, kept), unit, this.getMileage(entity, property, kept))
    return entity.storeProperties(
      source ? own : forEachSource((each) => (each === kept ? own : entriesOf(pathOf(property, each)))),
    )
  }

  /** Moves the one mileage and its unit to this source. Where there are several, nothing is stored. */
  async storeSource(entity: MileageEntity, property: string, source: MileageSource): Promise<unknown> {
    if (this.isMultiSource(entity, property)) return undefined
    const moved = entriesOf(pathOf(property, source), this.getUnit(entity, property), this.getMileage(entity, property))
    return entity.storeProperties(
      forEachSource((each) => (each === source ? moved : { [pathOf(property, each)]: null })),
    )
  }

  /**
   * The mileage or unit entered while the mileage before is on its way to this source, or has arrived there since. It becomes the
   * only one, and shows there at once.
   */
  storeMoved(
    entity: MileageEntity,
    property: string,
    source: MileageSource,
    entered: { mileage: Mileage } | { unit: Option },
  ): Promise<unknown> {
    const path = pathOf(property, source)
    const before = this.getUnit(entity, property)
    const known = before.code ? before : this.getUnit(entity, property, source)
    const { mileage, unit } = { mileage: this.getMileage(entity, property), unit: known, ...entered }
    if (entity.hasProperty(path)) entity.setProperty(path, mileage)
    return entity.storeProperties(
      forEachSource((each) => (each === source ? entriesOf(path, unit, mileage) : { [pathOf(property, each)]: null })),
    )
  }

  getCommentProperty(property: string): string {
    return `${property}_comment`
  }

  hasComment(entity: MileageHolder, property: string): boolean {
    return Boolean(this.getComment(entity, property))
  }

  getComment(entity: MileageHolder, property: string): string | null | undefined {
    return entity.getProperty(this.getCommentProperty(property)) as string | null | undefined
  }

  storeComment(entity: MileageEntity, property: string, comment: string): Promise<unknown> {
    return entity.storeProperty(this.getCommentProperty(property), comment)
  }

  /** On the entity only; nothing is sent. */
  copyMileageAndUnit(entity: MileageEntity, property: string, source: MileageSource, destination: MileageSource): void {
    const { code, value } = this.getUnit(entity, property, source)
    entity.setProperty(pathOf(property, destination), this.getMileage(entity, property, source))
    entity.setProperty(this.getUnitCodePath(entity, property, destination), code)
    entity.setProperty(this.getUnitValuePath(entity, property, destination), value)
  }

  copyReadMileageAndUnitToAll(entity: MileageEntity, property: string): Promise<unknown> {
    const { READ, SPECIFIED, ESTIMATED } = MILEAGE_SOURCE
    for (const destination of [SPECIFIED, ESTIMATED]) this.copyMileageAndUnit(entity, property, READ, destination)
    return entity.storeProperties(
      forEachSource((each) =>
        entriesOf(
          pathOf(property, each),
          this.getUnit(entity, property, each),
          this.getMileage(entity, property, each),
        ),
      ),
    )
  }
}

/** It keeps no state and needs no other service, so all share this one. */
export const mileageHelperService = new MileageHelperService()
