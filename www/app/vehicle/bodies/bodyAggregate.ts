import { NestedEntity } from '../../entities/nestedEntity.ts'
import { RemoteEntity } from '../../entities/remoteEntity.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import { orFail } from './refusals.ts'
import { BodyAggregateSearchTree } from './searchTrees.ts'
import type { AggregateRecord } from './types.ts'
import type { VehicleBody } from './vehicleBody.ts'

/** The refrigeration unit of a body. Its record is a member of the body's. */
export class BodyAggregate extends NestedEntity(RemoteEntity<AggregateRecord>) {
  /** There is none before `init`. */
  $searchTree: BodyAggregateSearchTree | undefined = undefined

  constructor(body: VehicleBody) {
    super()
    this.setBody(body).setParentProperty('aggregate').bindDataProps()
    this.setRemoteFns({
      read: () => body.$service.getAggregate(...body.getAddress()),
      update: (operations) => body.$service.updateAggregate(...body.getAddress(), operations),
    })
  }

  init(): this {
    // Answers are merged into the record, so there must be one.
    this.data ??= {}
    this.initSearchTree().populate()
    return this
  }

  /** Rejects when the server has refused; the tree is built anew all the same. */
  async lock(): Promise<void> {
    const answer = await this.storeProperty<StatusEnvelope>('locked', true)
    this.init()
    orFail(answer)
  }

  /** On success the body has a new aggregate in place of this one. */
  async unlock(): Promise<StatusEnvelope> {
    const answer = await this.storeProperty<StatusEnvelope>('locked', false)
    if (!isSuccess(answer)) return answer
    // It is open now, also if the body can't be read again.
    await this.getBody()
      .reload()
      .catch((failure: unknown) => {
        this.init()
        throw failure
      })
    return answer
  }

  /** It has no id of its own. By its body's, what was typed for it is found again after it was built anew. */
  override getId<Id = string>(): Id | undefined {
    return this.getBody().getId<Id>()
  }

  isLocked(): boolean {
    return Boolean(this.getProperty('locked'))
  }

  async editSearchTreeFields(): Promise<void> {
    await this.$searchTree?.editLabels()
  }

  initSearchTree(): BodyAggregateSearchTree {
    return this.setSearchTree(new BodyAggregateSearchTree(this)).getSearchTree()!
  }

  setSearchTree(tree: BodyAggregateSearchTree): this {
    this.$searchTree = tree
    return this
  }

  getSearchTree(): BodyAggregateSearchTree | undefined {
    return this.$searchTree
  }

  setBody(body: VehicleBody): this {
    return this.setParentEntity(body)
  }

  getBody(): VehicleBody {
    return this.getParentEntity() as VehicleBody
  }
}
