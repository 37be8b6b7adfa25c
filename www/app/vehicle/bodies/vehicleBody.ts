import { reactive } from 'vue'
import type { Case } from '../../entities/case.ts'
import { CaseEntity } from '../../entities/caseEntity.ts'
import { RemoteEntity } from '../../entities/remoteEntity.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import { EquipmentCollection } from '../equipment/equipmentCollection.ts'
import { BodyAggregate } from './bodyAggregate.ts'
import { orFail } from './refusals.ts'
import { BodySearchTree } from './searchTrees.ts'
import type { BodyRecord, EquipmentOptions } from './types.ts'
import type { VehicleBodyService } from './vehicleBodyService.ts'

/** A body of a van or lorry. Locking and unlocking replace its tree, its aggregate and its equipment, so nobody keeps these. */
export class VehicleBody extends CaseEntity(RemoteEntity<BodyRecord>) {
  readonly $service: VehicleBodyService
  $internalId = ''
  $searchTree!: BodySearchTree

  /** It is reactive before it starts: answers that reach the bare object would not be drawn. */
  static create(
    service: VehicleBodyService,
    caseInstance: Case,
    record: BodyRecord,
    options?: EquipmentOptions,
  ): VehicleBody {
    const body = reactive<object>(new VehicleBody(service)) as VehicleBody
    return body.init(caseInstance, record, options)
  }

  private constructor(service: VehicleBodyService) {
    super()
    this.$service = service
    this.setRemoteFns({
      read: () => service.getBody(...this.getAddress()),
      update: (operations) => service.updateBody(...this.getAddress(), operations),
    })
  }

  /** Without a record the body reads its own, and is built when that has come. */
  init(caseInstance: Case | null, record?: BodyRecord, equipmentOptions?: EquipmentOptions): this {
    this.setCase(caseInstance)
    if (!record) {
      this.reload(equipmentOptions).catch(console.warn)
      return this
    }
    this.setInternalId(record.id).setData(record)
    this.initBodySearchTree().populate()
    this.setAggregate(new BodyAggregate(this)).initAggregate()
    return this.initEquipment(equipmentOptions)
  }

  /** An answer without a record leaves the body as it is. */
  async reload(equipmentOptions?: EquipmentOptions): Promise<void> {
    const record = await this.retrieveData()
    if (record) this.init(this.getCase(), record, equipmentOptions)
  }

  /** The equipment keeps its records: lists are merged by position, which after a deletion would write one item over another. */
  override setProperties(part: unknown): this {
    return super.setProperties({ ...(part as object), equipment: undefined })
  }

  /** Rejects when the server has refused; the body is then as the server has it. */
  async lock(): Promise<void> {
    const answer = await this.storeProperty<StatusEnvelope<BodyRecord>>('locked', true)
    if (answer.data) this.init(this.getCase(), answer.data)
    else await this.reload()
    orFail(answer)
  }

  async unlock(): Promise<StatusEnvelope> {
    const answer = await this.storeProperty<StatusEnvelope<BodyRecord>>('locked', false)
    if (isSuccess(answer)) this.init(this.getCase(), answer.data)
    return answer
  }

  isLocked(): boolean {
    return Boolean(this.getProperty('locked'))
  }

  isAggregatePossible(): boolean {
    return this.isLocked() && this.$service.isAggregatePossible(this.getProperty('body_type_code'))
  }

  isAggregateLocked(): boolean {
    return this.getAggregate().isLocked()
  }

  initAggregate(): void {
    if (this.isAggregatePossible()) this.getAggregate().init()
  }

  setAggregate(aggregate: BodyAggregate): this {
    return this.setAttachment('aggregate', aggregate)
  }

  getAggregate(): BodyAggregate {
    return this.getAttachment<BodyAggregate>('aggregate')!
  }

  initEquipment({ withCreateFn = true, withUpdateFn = true, withDeleteFn = true }: EquipmentOptions = {}): this {
    const { createBodyEquipment, updateBodyEquipment, deleteBodyEquipment } = this.$service
    const address = this.getAddress()
    const equipment = new EquipmentCollection(this.data?.equipment, {
      createFn: withCreateFn && ((kind, record) => createBodyEquipment(...address, kind, record)),
      updateFn:
        withUpdateFn &&
        ((operations, item) => updateBodyEquipment(...address, item.getKind(), item.getZAVId(), operations)),
      deleteFn: withDeleteFn && ((item) => deleteBodyEquipment(...address, item.getKind(), item.getZAVId())),
    })
    return this.setAttachment('equipment', equipment)
  }

  getEquipment(): EquipmentCollection {
    return this.getAttachment<EquipmentCollection>('equipment')!
  }

  initBodySearchTree(): BodySearchTree {
    return this.setBodySearchTree(new BodySearchTree(this)).getBodySearchTree()
  }

  setBodySearchTree(tree: BodySearchTree): this {
    this.$searchTree = tree
    return this
  }

  getBodySearchTree(): BodySearchTree {
    return this.$searchTree
  }

  editSearchTreeFields(): Promise<void> {
    return this.$searchTree.editLabels()
  }

  setInternalId(id: string): this {
    this.$internalId = id
    return this
  }

  getInternalId(): string {
    return this.$internalId
  }

  /** What every request about this body begins with. */
  getAddress(): [caseId: string, bodyId: string] {
    return [this.getCase()!.getId(), this.$internalId]
  }
}
