/** The rates of a body shop under the server's names, odd spellings included. */
import type { DataRecord } from '../../entities/paths.ts'

export interface RateField {
  path: string
  /** The end of its message key. */
  label: string
  /** A wage is an amount for each unit of the time system. */
  kind: 'wage' | 'percent' | 'amount' | 'perPoint' | 'index' | 'switch'
  /** The switch that has to be on for it to show. */
  needs?: string
  /** The switch that can't be on at the same time. */
  excludes?: string
  /** A discount is entered with a minus. */
  allowNegative?: boolean
  max?: number
  /** Not asked for while the body shop is being added. */
  onlyWhenStored?: boolean
}

export const labelKey = (label: string): string => `addressBook.forms.bodyShop.label.${label}`

const levels = (first: string, others = first): string[] => [first, `${others}2`, `${others}3`, `${others}4`]
export const wageNames = {
  mechanic: levels('repair_wage_mecanic', 'repair_wage_mechanic'),
  electric: levels('repair_wage_electric'),
  carbody: levels('repair_wage_carbody'),
  dents: ['repair_wage_dents'],
}

const aztIndex = 'paint_method_azt_material_index'
const euroIndex = 'paint_method_euro_material_index'

export const paintMethods: { code: 'manufacturer' | 'azt' | 'euro'; label: string; fields: RateField[] }[] = [
  {
    code: 'manufacturer',
    label: 'Manufacturer',
    fields: [
      { path: 'paint_method_man_rate_value', label: 'PaintRate', kind: 'wage' },
      {
        path: 'paint_method_man_rate_type_including',
        label: 'LaborRate',
        kind: 'switch',
        excludes: 'material_by_manufacturer',
      },
      {
        path: 'material_by_manufacturer',
        label: 'MaterialByManufacturer',
        kind: 'switch',
        excludes: 'paint_method_man_rate_type_including',
        onlyWhenStored: true,
      },
    ],
  },
  {
    code: 'azt',
    label: 'AZT',
    fields: [
      { path: 'paint_method_azt_rate_value', label: 'PaintRate', kind: 'wage' },
      { path: 'paint_method_azt_rate_type_including', label: 'LaborRate', kind: 'switch' },
      { path: aztIndex, label: 'paintMethodAztMaterialIndex', kind: 'switch' },
      { path: 'paint_method_azt_material_index_value', label: 'materialIndex', kind: 'index', needs: aztIndex },
    ],
  },
  {
    code: 'euro',
    label: 'Eurolack',
    fields: [
      { path: 'paint_method_eurolack_rate_value', label: 'PaintRate', kind: 'wage' },
      { path: 'paint_method_eurolack_rate_type_including', label: 'LaborRate', kind: 'switch' },
      { path: euroIndex, label: 'paintMethodEuroMaterialIndex', kind: 'switch' },
      { path: 'paint_method_euro_material_index_value', label: 'materialIndex', kind: 'index', needs: euroIndex },
      {
        path: 'paint_method_euro_material_charge_per_point',
        label: 'materialChargePerPoint',
        kind: 'perPoint',
        needs: euroIndex,
      },
    ],
  },
]

export const paintMaterial: RateField = {
  path: 'option_lacquer_material_percentage',
  label: 'LumpSumMaterial',
  kind: 'percent',
}

export const calculationOptions: RateField[] = [
  { path: 'option_parts_correction', label: 'SurchargeDiscount', kind: 'percent', allowNegative: true },
  { path: 'option_consumables', label: 'SmallSpareParts', kind: 'percent', max: 100 },
  { path: 'option_procurement_costs', label: 'SpareParts', kind: 'amount' },
  { path: 'option_procurement_costs_body_in_white', label: 'BodyInWhite', kind: 'amount' },
  { path: 'option_procurement_costs_alignment_brackets', label: 'StraighteningBracket', kind: 'amount' },
  { path: 'option_renting_costs_alignment_brackets', label: 'StraighteningBracketSetRental', kind: 'amount' },
  { path: 'vehicle_transfer_costs', label: 'VehicleTransferCosts', kind: 'amount' },
]

/** A switch that is on can always be turned off, so that a record with both on is no dead end. */
export const isExcluded = (shop: DataRecord, { path, excludes }: RateField): boolean =>
  excludes !== undefined && shop[excludes] === true && shop[path] !== true
