/** The manufacturer's allowances on painting. Each of them is a switch among a calculation's `repair_parameters`. */
import { BaseSkeleton } from './entitySkeleton.ts'
import type { DataRecord } from './paths.ts'

/**
 * These values are compared with `lacquer_allowance_code` of the records; `as const` keeps them as
 * literal types.
 */
export const allowanceCodes = { aquaPremium: 'P', sampleSheets: 'B' } as const

const defaults = {
  vehicle_type_code: '',
  vehicle_manufacturer_code: '',
  vehicle_model_code: '',
  lacquer_allowance_code: '',
  lacquer_allowance_value: '',
  field_name: '',
  value: false,
}
export type PaintAllowanceRecord = Partial<typeof defaults>

export class PaintAllowance extends BaseSkeleton<typeof defaults> {
  /**
   * Narrows the inherited type without creating a field that could overwrite what `super` stored.
   */
  declare data: typeof defaults

  constructor(record: PaintAllowanceRecord = {}) {
    // Members that the record lacks take their defaults, so an allowance starts switched off.
    super({ ...defaults, ...record })
  }
}

export class PaintAllowanceCollection extends BaseSkeleton<{ paint_allowances: PaintAllowance[] }> {
  constructor(records?: PaintAllowanceRecord[] | null) {
    super({ paint_allowances: (records ?? []).map((record) => new PaintAllowance(record)) })
  }

  getPaintAllowances(): PaintAllowance[] {
    return this.data?.paint_allowances ?? []
  }

  /**
   * Sets each switch anew: a field that is absent, null or 0 turns it off. Without parameters the
   * present values stay.
   */
  initWithRepairParameters(repairParameters?: DataRecord): void {
    if (!repairParameters) return
    for (const { data } of this.getPaintAllowances()) data.value = Boolean(repairParameters[data.field_name])
  }

  aquaPremiumSelected(): boolean {
    return this.getPaintAllowances().some(
      ({ data }) => data.lacquer_allowance_code === allowanceCodes.aquaPremium && data.value,
    )
  }

  /**
   * Gives the first match whether or not it is switched on, unlike `aquaPremiumSelected`, which
   * also needs the value.
   */
  paintToneAdaptSampleAllowance(): PaintAllowance | undefined {
    return this.getPaintAllowances().find(({ data }) => data.lacquer_allowance_code === allowanceCodes.sampleSheets)
  }
}
