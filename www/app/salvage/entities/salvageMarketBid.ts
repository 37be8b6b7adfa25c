/*
 * Holds the bids made on a vehicle, as single records that send their own edits and as a
 * collection that finds them by id or position. A bid can start from an empty record, but its
 * edits need both ids in `data`, because `send` addresses the server with them.
 */
import { EntityCollection } from '../../entities/entityCollection.ts'
import { Panel } from '../../entities/panel.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { BidRecord } from '../records.ts'
import type { SalvageService } from '../salvageService.ts'
import { PatchedEntity } from './patchedEntity.ts'

export class SalvageMarketBid extends PatchedEntity<BidRecord> {
  constructor(service: SalvageService, record: BidRecord = {}) {
    super(service, record)
    // Attached on construction, so `getPanel` can rely on finding it.
    this.addAttachment('panel', new Panel())
  }

  send(operations: PatchOperation[]) {
    return this.service.updateSalvageBid(this.data.vehicle_id!, this.data.id!, operations)
  }

  getPanel(): Panel {
    return this.getAttachment<Panel>('panel')!
  }

  isPrint(): boolean {
    return Boolean(this.data.print)
  }

  isRegional(): boolean {
    return this.data.provider === 'regional'
  }

  getAmount(): number | undefined {
    return this.data.amount
  }
}

export class SalvageMarketBidsCollection extends EntityCollection<SalvageMarketBid> {
  addBid(bid: SalvageMarketBid): this {
    return this.appendItem(bid)
  }

  getBids(): SalvageMarketBid[] {
    return this.items
  }

  deleteBid(index: number): this {
    return this.deleteItem(index)
  }

  getBid(idOrIndex: string | number): SalvageMarketBid | undefined {
    // The type of the argument decides: `'3'` is looked up as an id, `3` as a position.
    return typeof idOrIndex === 'string' ? this.getItemById(idOrIndex) : this.getItem(idOrIndex)
  }
}
