/*
 * Holds the state of one sketch and keeps it in step with the server. Loading starts the capture
 * there and then fetches the configuration, which fills parts and images, and the damage
 * positions. Storing and removing ask the server first and change the local list only after it has
 * agreed. Parts and damage positions are matched by the part's id, so init has to come before
 * anything that looks up a part or its damage.
 */
import { shallowReactive } from 'vue'
import type { MessageService } from '../../dialogs/messageService.ts'
import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import type { FastTrackService } from './fastTrackService.ts'
import {
  FastTrackConfiguration,
  FastTrackDamagePosition,
  FastTrackDamagePositions,
  FastTrackImage,
  FastTrackImages,
  FastTrackPart,
  FastTrackParts,
  type DamageRecord,
  type PartProperties,
} from './records.ts'

interface Needs {
  fastTrackService: FastTrackService
  messageService: Pick<MessageService, 'partPropertiesDialog'>
}

interface Options {
  multipleImages: boolean
}

/**
 * A refusal can arrive with HTTP status 200 and show only in the envelope. It is thrown here as a
 * failed request, so callers handle both in one way. An accepted answer may still lack data.
 */
function dataOf<Data>(answer: StatusEnvelope<Data>): Data | undefined {
  if (!isSuccess(answer)) throw new FailedRequest(200, '', { ...answer })
  return answer.data
}

/** One capture on the sketch: its views, its parts, and their damage as the server has confirmed it. */
export class FastTrack extends EntitySkeleton<object> {
  caseId = ''
  calculationId = ''
  readonly configuration = new FastTrackConfiguration()
  readonly parts = new FastTrackParts()
  readonly images = new FastTrackImages()
  /**
   * The list is reactive so that views follow when a damage comes or goes. It is so only at the
   * top level: a change within a position is not noticed, which is why a changed damage is
   * replaced by a new object.
   */
  readonly damagePositions = new FastTrackDamagePositions().setList(shallowReactive([]))
  readonly #needs: Needs
  readonly #options: Options

  constructor(needs: Needs, { multipleImages = false }: Partial<Options> = {}) {
    super()
    this.#needs = needs
    this.#options = { multipleImages }
  }

  getOption<Name extends keyof Options>(name: Name): Options[Name] {
    return this.#options[name]
  }

  async init(caseId: string, calculationId: string): Promise<this> {
    // The ids are set first because both loading steps below read them from this object.
    Object.assign(this, { caseId, calculationId })
    this.setData(dataOf(await this.#needs.fastTrackService.init(caseId, calculationId)))
    // These two do not depend on each other and run side by side, but only after the server has
    // accepted the start. If either fails, init fails.
    await Promise.all([this.initConfiguration(), this.initDamagePositions()])
    return this
  }

  async initConfiguration(): Promise<void> {
    const { getConfiguration } = this.#needs.fastTrackService
    const data = dataOf(await getConfiguration(this.caseId, this.calculationId, this.getOption('multipleImages')))
    this.configuration.setData(data)
    this.parts.setList((data?.parts ?? []).map((record) => new FastTrackPart(record)))
    this.images.setList((data?.images ?? []).map((record) => new FastTrackImage(record)))
  }

  async initDamagePositions(): Promise<void> {
    const records = dataOf(await this.#needs.fastTrackService.getPositions(this.caseId, this.calculationId)) ?? []
    // The old positions go only once the new ones have arrived, so a failed request leaves the
    // list as it was.
    this.damagePositions.deleteItems()
    for (const record of records) this.damagePositions.appendItem(new FastTrackDamagePosition(record))
  }

  getConfiguration(): FastTrackConfiguration {
    return this.configuration
  }

  getPartsList(): FastTrackParts {
    return this.parts
  }

  getDamagePositionsList(): FastTrackDamagePositions {
    return this.damagePositions
  }

  getImagesCollection(): FastTrackImages {
    return this.images
  }

  getAvailableImages(): FastTrackImage[] {
    // Sorts a copy, so the images keep the order in which the server sent them.
    return this.images.getImages().toSorted((a, b) => a.getOrder() - b.getOrder())
  }

  getAvailableImageKeys(): string[] {
    return this.getAvailableImages().map((image) => image.getDescriptionKey())
  }

  getFirstImage(): FastTrackImage | undefined {
    return this.getAvailableImages()[0]
  }

  hasMultipleImages(): boolean {
    return this.images.hasMultipleImages()
  }

  getImageByKey(key: string): FastTrackImage | undefined {
    return this.images.getImageByKey(key)
  }

  isPartDamaged(part: FastTrackPart): boolean {
    return this.getPartDamage(part) !== undefined
  }

  getPartDamage(part: FastTrackPart): FastTrackDamagePosition | undefined {
    return this.damagePositions.getItemById(part.id)
  }

  openPartPropertiesModal(part: FastTrackPart): Promise<PartProperties | undefined> {
    return this.#needs.messageService.partPropertiesDialog({
      calculationId: this.calculationId,
      fastTrackPartInstance: part,
      damagePositionInstance: this.getPartDamage(part) ?? false,
    })
  }

  /**
   * Rejects when the server refuses, and the part then keeps the damage it had. The part needs its
   * data, as the ids that are sent come from there.
   */
  async storePartAsDamagePosition(
    part: FastTrackPart,
    damageType: string,
    comment: string,
  ): Promise<StatusEnvelope<DamageRecord>> {
    const { client_id, vehicle_id, fasttrack_id, id } = part.getData()!
    const sent = { client_id, vehicle_id, fasttrack_id, id, damage_type: damageType, comment }
    const answer = await this.#needs.fastTrackService.storePosition(this.caseId, this.calculationId, id, sent)
    // If the answer brings no data, what was sent stands in for it. The part's id is set in either
    // case, since getPartDamage searches by it.
    const stored = new FastTrackDamagePosition(dataOf(answer) ?? sent).setId(id)
    // Deleting first keeps one damage for each part. The new one goes to the end: with door and
    // bonnet damaged, a change to the door gives bonnet, door.
    this.damagePositions.deleteItemById(id).appendItem(stored)
    return answer
  }

  async removePartAsDamagePosition(part: FastTrackPart): Promise<void> {
    // The data is not needed, but dataOf throws on a refusal, so the damage stays listed unless
    // the server has removed it.
    dataOf(await this.#needs.fastTrackService.deletePosition(this.caseId, this.calculationId, part.id))
    this.damagePositions.deleteItemById(part.id)
  }
}
