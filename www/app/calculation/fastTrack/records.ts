import { EntityCollection } from '../../entities/entityCollection.ts'
import { EntitySkeleton } from '../../entities/entitySkeleton.ts'

/** `id` is the part's; it is also the class of its shapes in the sketch, and the end of its message key. */
interface PartIds {
  id: string
  client_id: unknown
  vehicle_id: unknown
  fasttrack_id: unknown
}

export interface PartRecord extends PartIds {
  damage_types?: string[]
  /** The repair whose price depends on equipment, for which the sketch asks nobody. */
  equipment_process?: string
}

export interface DamageRecord extends PartIds {
  damage_type: string
  comment?: string | null
}

interface ImageRecord {
  image: string
  description_key: string
  sort_order: number
  set_id?: unknown
}

export interface ConfigurationRecord {
  parts?: PartRecord[]
  images?: ImageRecord[]
}

export class FastTrackConfiguration extends EntitySkeleton<ConfigurationRecord> {}

export class FastTrackPart extends EntitySkeleton<PartRecord> {
  get id(): string {
    return this.data!.id
  }

  getDamageTypes(): string[] {
    return this.data?.damage_types ?? []
  }
}

/** One view of the sketch. */
export class FastTrackImage extends EntitySkeleton<ImageRecord> {
  getSVG(): string {
    return this.data?.image ?? ''
  }

  getDescriptionKey(): string {
    return this.data?.description_key ?? ''
  }

  getOrder(): number {
    return this.data?.sort_order ?? 0
  }

  getSetId(): unknown {
    return this.data?.set_id
  }
}

export class FastTrackDamagePosition extends EntitySkeleton<DamageRecord> {
  getDamageType(): string {
    return this.data!.damage_type
  }

  getComment(): string {
    return this.data?.comment ?? ''
  }
}

export class FastTrackParts extends EntityCollection<FastTrackPart> {
  getPartById(id: string | undefined): FastTrackPart | undefined {
    return this.getItemById(id)
  }
}

export class FastTrackImages extends EntityCollection<FastTrackImage> {
  getImages(): FastTrackImage[] {
    return this.getList()
  }

  hasImages(): boolean {
    return this.hasItems()
  }

  hasMultipleImages(): boolean {
    return this.getCount() > 1
  }

  getFirstImage(): FastTrackImage | undefined {
    return this.getItem(0)
  }

  getImageByKey(key: string): FastTrackImage | undefined {
    return this.getItemByPropertyValue('description_key', key)
  }
}

export class FastTrackDamagePositions extends EntityCollection<FastTrackDamagePosition> {}

/** What the user has entered for a part; without a damage type the part is whole. */
export interface PartProperties {
  selectedDamageType: string | false
  comment: string
}

export const partNameKey = (id: string): string => `module.FastTrack.Part.${id}`
export const damageTypeKey = (code: string): string => `module.FastTrack.DamageType.${code}`
export const imageNameKey = (image: FastTrackImage): string =>
  `module.FastTrack.GraphicName.${image.getDescriptionKey()}`
