import dayjs from 'dayjs'
import { PartyDetail } from './partyDetail.ts'
import { deepMerge, type DataRecord } from './paths.ts'

/**
 * Whose calculations a body shop's rates are for: the maker's own system, or the outside system Audatex. `value` is the message
 * key of the name.
 */
export const bodyShopTypes = {
  ZAV: { code: 'ZAV', value: 'settings.addressBook.bodyshop.ZAV' },
  AX: { code: 'AX', value: 'settings.addressBook.bodyshop.AX' },
} as const

const bodyShopStub = () => ({
  title: '',
  time_system: 'hour',
  repair_wage_mecanic: null,
  repair_wage_carbody: null,
  repair_wage_electric: null,
  repair_wage_dents: null,
  paint_method: 'manufacturer',
  paint_method_man_rate_type: 'excluding',
  paint_method_azt_rate_type: 'excluding',
  paint_method_eurolack_rate_type: 'excluding',
  paint_method_man_rate_value: null,
  paint_method_azt_rate_value: null,
  paint_method_eurolack_rate_value: null,
  paint_method_azt_material_index: false,
  paint_method_azt_material_index_value: null,
  vehicle_transfer_costs: null,
  option_parts_correction: null,
  option_procurement_costs: null,
  option_procurement_costs_alignment_brackets: null,
  option_procurement_costs_body_in_white: null,
  option_renting_costs_alignment_brackets: null,
  option_consumables: null,
  type_code: bodyShopTypes.ZAV.code as string,
})

export type BodyShopData = DataRecord & { id?: string; title: string; type_code: string; last_modification_date?: Date }

export class BodyShop extends PartyDetail<BodyShopData> {
  /** Turns the record's time of change into a date, in the record itself as well. */
  constructor(record?: DataRecord) {
    const changed = record?.['last_modification_date'] as string | Date | undefined
    if (record && changed) record['last_modification_date'] = dayjs(changed).toDate()
    super(deepMerge(bodyShopStub(), record))
  }

  isAX(): boolean {
    return this.entity.type_code === bodyShopTypes.AX.code
  }

  isZAV(): boolean {
    return this.entity.type_code === bodyShopTypes.ZAV.code
  }
}
