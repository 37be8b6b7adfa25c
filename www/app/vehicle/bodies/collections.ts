import type { Case } from '../../entities/case.ts'
import { CaseEntity } from '../../entities/caseEntity.ts'
import { EntityCollection } from '../../entities/entityCollection.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import { IDENTIFICATION_FIELD_PROPERTY_MAP } from './constants.ts'
import type { BodyRecord, EquipmentOptions } from './types.ts'
import { VehicleBody } from './vehicleBody.ts'
import type { VehicleBodyService } from './vehicleBodyService.ts'

const idOf = (body: VehicleBody | string): string => (typeof body === 'string' ? body : body.getInternalId())

/** The bodies of a case's vehicle, in the server's order with new ones at the end. */
export class VehicleBodiesCollection extends CaseEntity(EntityCollection<VehicleBody>) {
  readonly $service: VehicleBodyService
  equipmentProps: EquipmentOptions = {}

  constructor(service: VehicleBodyService, caseInstance: Case) {
    super()
    this.$service = service
    this.setCase(caseInstance)
  }

  /** Appends the given bodies, or else the server's. One that is in the list already stays as it is. */
  async init(records?: BodyRecord[], equipmentOptions: EquipmentOptions = {}): Promise<this> {
    this.equipmentProps = equipmentOptions
    for (const record of records ?? (await this.retrieveBodies()) ?? []) this.take(record, equipmentOptions)
    return this
  }

  async retrieveBodies(): Promise<BodyRecord[] | undefined> {
    return (await this.$service.getBodies(this.getCaseId())).data
  }

  /** Resolves with nothing when the server has refused. */
  async createBody(data: Partial<BodyRecord> = {}): Promise<VehicleBody | undefined> {
    const answer = await this.$service.createBody(this.getCaseId(), data)
    return isSuccess(answer) && answer.data ? this.take(answer.data) : undefined
  }

  async deleteBody(body: VehicleBody | string): Promise<StatusEnvelope> {
    const answer = await this.$service.deleteBody(this.getCaseId(), idOf(body))
    if (isSuccess(answer)) this.removeBody(body)
    return answer
  }

  /** From the list only. */
  removeBody(body: VehicleBody | string): this {
    return this.deleteItemById(idOf(body))
  }

  appendBody(body: VehicleBody): this {
    return this.appendItem(body)
  }

  getBodies(): VehicleBody[] {
    return this.getList()
  }

  getBody(bodyId: string | undefined): VehicleBody | undefined {
    return this.getItemById(bodyId)
  }

  getFirstBody(): VehicleBody | undefined {
    return this.getItem(0)
  }

  hasBodies(): boolean {
    return this.hasItems()
  }

  /** What an identified body is; any other goes by its place in the list. */
  getHumanReadableBodyTitle(body: VehicleBody, translate: (key: string) => string): string {
    const texts = Object.values(IDENTIFICATION_FIELD_PROPERTY_MAP).map((path) => body.getProperty(path))
    const name = body.isLocked() && texts.filter(Boolean).join(', ')
    return name || `${translate('case.vehicle.hgv.UnidentifiedBody')} ${this.getItemIndexById(body.getId()) + 1}`
  }

  protected getCaseId(): string {
    return this.getCase()!.getId()
  }

  private take(record: BodyRecord, options?: EquipmentOptions): VehicleBody {
    if (!this.getBody(record.id)) this.appendBody(VehicleBody.create(this.$service, this.getCase()!, record, options))
    return this.getBody(record.id)!
  }
}

/** The bodies that can be valued. */
export class VehicleValuationBodiesCollection extends VehicleBodiesCollection {
  override async retrieveBodies(): Promise<BodyRecord[] | undefined> {
    return (await this.$service.getBodies(this.getCaseId(), true)).data
  }

  /** The former list stays until the answer has come: a valuation that begins meanwhile asks for these bodies. */
  async refreshBodies(): Promise<void> {
    const records = (await this.retrieveBodies()) ?? []
    await this.deleteItems().init(records, this.equipmentProps)
  }

  /** The extras of a body are as old as it is. */
  override appendBody(body: VehicleBody): this {
    const update = body.getUpdateFn()
    if (update)
      body.setUpdateFn(async (operations) => {
        const answer = await update(operations)
        if (operations.some(({ path }) => path === 'first_registration')) void this.renewWorth()
        return answer
      })
    return super.appendBody(body)
  }

  /** To be called when an age has changed. The page shows what it has until the answer comes, or the next run. */
  async renewWorth(): Promise<void> {
    const records = await this.retrieveBodies().catch(console.warn)
    for (const { id, equipment } of records ?? [])
      this.getBody(id)
        ?.getEquipment()
        .renewItems(equipment ?? {})
  }
}
