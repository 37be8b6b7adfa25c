/** What a calculation gives. Amounts are rounded to cents before they are added up, so that those on paper give the total. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Text } from '../language.ts'

/** Where a line stands in the result. The last three are shown beside the total and are not in it. */
export type Block = 'common' | 'maintenance' | 'hail' | 'goodwill' | 'risk' | 'extension' | 'optional'

/** What a position costs, and what that is made of. */
export interface Amounts {
  quantity: number
  unitPrice: number
  /** After the position's own discount. */
  parts: number
  additional: number
  hours: number
  /** By the hour. */
  wage: number
  labor: number
  /** Of the labour: the small material and additional costs that a method of pressing dents has in its amount. */
  supplies?: number
  /** Of the labour: the adhesive with which dents are pulled. */
  adhesive?: number
  /** What discounts and surcharges leave alone: agreed amounts, and material where dents are compared without a discount on it. */
  undiscounted?: Partial<Record<'labor' | 'paintLabor', number>>
  paintHours: number
  paintWage: number
  paintLabor: number
  paintMaterial: number
  /** What the position's own discount has taken off wage and material of its painting. */
  paintDiscount?: number
}

export interface CostLine extends Amounts {
  /** For work that the calculation adds or offers by itself, one that the contract does not have. */
  position: RepairPosition
  block: Block
  name: Text
  partNumber?: string
  /** What the position itself takes off the claim. */
  deductions?: LineDeduction[]
  /** For paper, which has one plain list: what the result tells by the block and the columns of the line. */
  remark?: Text
}

/** Whether a new part is charged in this line. */
export const chargesNewPart = ({ position, parts }: Pick<CostLine, 'position' | 'parts'>): boolean =>
  position.repairCode === 'E' && parts > 0

/** The sums that an adjustment can change; "total" is all of them together. */
export type SumName = 'parts' | 'additional' | 'labor' | 'paintLabor' | 'paintMaterial' | 'total'

/** What the rates add to a sum as a whole, or take off it. */
export interface Adjustment {
  kind:
    | 'surcharge'
    | 'discount'
    | 'step'
    | 'lumpSum'
    | 'notCharged'
    | 'smallParts'
    | 'flatRate'
    | 'flatCosts'
    | 'fee'
    | 'secondColour'
    | 'mattPaint'
    | 'waterBased'
    | 'pearl'
    | 'specialPaint'
    | 'paintSupplement'
    | 'rounding'
    | 'disposal'
    | 'procurement'
    | 'jigBrackets'
    | 'transfer'
  sum: SumName
  /** Welded parts can have a discount and a share for procurement of their own. Absent for what holds for all lines alike. */
  only?: 'welded' | 'others'
  /** Absent for a fixed amount. */
  percent?: number
  /** Where welded parts have a share of their own in the same amount. */
  percents?: Record<'welded' | 'others', number>
  /** What the rates name, where percentage or amount also follow the size of the repair. */
  entered?: string | number
  /** Negative for what is taken off. */
  amount: number
}

/** Lowers the claim, not what the repair costs. */
export interface Deduction {
  kind: 'wear' | 'newForOld' | 'preDamage' | 'appreciation'
  net: number
  gross: number
  /** What is taken off beside the shares of single positions. */
  byRates: RateDeduction[]
}

export interface RateDeduction {
  of: 'total' | 'parts' | 'paint'
  whole: number
  /** Absent for a fixed amount. */
  percent?: number
  amount: number
}

export interface LineDeduction {
  kind: Deduction['kind']
  /** What the line costs after discounts, as far as the deduction is one from that. */
  of: number
  /** Absent for a fixed amount. */
  percent?: number
  amount: number
}

export interface Totals {
  net: number
  tax: number
  gross: number
}

/** Each sum is that of its lines and its adjustments. */
export interface Costs extends Totals {
  currency: string
  /** Percent. */
  vat: number
  /** Of the parts' price list; absent where it is today's. */
  priceDate?: string
  /** The maker's, in which work times are written; absent where these are hours. */
  timeUnitsPerHour?: number
  /** The lines that count. */
  lines: CostLine[]
  /** Risk work, extensions and optional work. */
  possibleLines: CostLine[]
  /** In the order in which they were applied. */
  adjustments: Adjustment[]
  parts: number
  /** With the small parts. */
  additional: number
  labor: number
  paintLabor: number
  paintMaterial: number
  paint: number
  /** What was taken off all of these together; not positive. */
  totalDiscount: number
  hours: number
  paintHours: number
  /** Absent when there are none. */
  deductions?: Deduction[]
  /** Deducted or only stated; absent when there is none. */
  appreciation?: number
  deductible: number
  /** What is left for the insurer. */
  claim: Totals
}
