/** The manufacturer's prices of paint material. Each of them is a member of a calculation's `repair_parameters`. */
import type { I18nService } from '../shell/i18nService.ts'
import type { PatchOperation } from '../shell/types.ts'
import { BaseSkeleton } from './entitySkeleton.ts'
import type { DataRecord } from './paths.ts'

/**
 * Only the two functions in use are asked for, so a plain object with both will do.
 */
type Wording = Pick<I18nService, 'qvLocaleCurrency' | 'translate'>
type Amount = number | null

/** Nothing is suggested without a lower end. */
function suggestion({ qvLocaleCurrency }: Wording, min: Amount, max: Amount): string {
  const [from, to] = [qvLocaleCurrency(min, ''), qvLocaleCurrency(max, '')]
  // The leading space lets callers append the result directly to a name. With texts "12.50" and
  // "20.00" it is " (12.50 - 20.00)"; without the upper one, " (12.50)".
  return from && ` (${to ? `${from} - ${to}` : from})`
}

/**
 * The casts keep the amounts open to numbers; a bare null would narrow the derived record type.
 */
const levelDefaults = {
  price_min: null as Amount,
  price_max: null as Amount,
  price_aqua_premium_min: null as Amount,
  price_aqua_premium_max: null as Amount,
  unit: '',
  group_code: '',
  group_value: '',
  field_name: '',
  value: null as Amount,
}
type LevelRecord = typeof levelDefaults

export class LacquerLevel extends BaseSkeleton<LevelRecord> {
  /**
   * Only narrows the inherited type. A real field here could be initialised after `super` and
   * overwrite the data set there.
   */
  declare data: LevelRecord
  readonly #wording: Wording

  constructor(record: Partial<LevelRecord>, wording: Wording) {
    super({ ...levelDefaults, ...record })
    this.#wording = wording
  }

  getLabel(aquaPremium = false): string {
    const { group_value, price_min, price_max, price_aqua_premium_min: aquaMin, price_aqua_premium_max } = this.data
    // Both ends come from the same pair. With an aqua minimum of 15 and no aqua maximum, the label
    // shows 15 alone, not 15 up to the ordinary maximum. A missing or zero aqua minimum falls back
    // to the ordinary prices.
    const [min, max] = aquaPremium && aquaMin ? [aquaMin, price_aqua_premium_max] : [price_min, price_max]
    return group_value + suggestion(this.#wording, min, max)
  }
}

const groupDefaults = {
  constant_min: null as Amount,
  constant_max: null as Amount,
  field_name: '',
  label_code: '',
  unit: '',
  value: null as Amount,
}
type Group = typeof groupDefaults & { lacquer_levels: LacquerLevel[] }
export type LacquerLevelRecord = Partial<typeof groupDefaults> & { lacquer_levels?: Partial<LevelRecord>[] | null }

export class LacquerLevelData extends BaseSkeleton<Group> {
  declare data: Group
  readonly #wording: Wording

  constructor(record: LacquerLevelRecord, wording: Wording) {
    const lacquer_levels = (record.lacquer_levels ?? []).map((level) => new LacquerLevel(level, wording))
    // The built levels come last, so they replace the raw ones that `record` brings along.
    super({ ...groupDefaults, ...record, lacquer_levels })
    this.#wording = wording
  }

  getLabel(): string {
    const { label_code, constant_min, constant_max } = this.data
    const name = this.#wording.translate(`case.edit.calculations.lacquerLevel.${label_code}`)
    return name + suggestion(this.#wording, constant_min, constant_max)
  }

  getLacquerLevels(): LacquerLevel[] {
    return this.data.lacquer_levels
  }

  /**
   * Without parameters nothing changes. A group whose field is absent gets null, whereas a level
   * keeps the value it had; 0 counts as present for both.
   */
  initWithRepairParameters(repairParameters?: DataRecord): void {
    if (!repairParameters) return
    this.data.value = (repairParameters[this.data.field_name] ?? null) as Amount
    for (const { data } of this.getLacquerLevels())
      data.value = (repairParameters[data.field_name] ?? data.value) as Amount
  }

  /** Clears the group in the parameters, and gives the operations that do the same on the server. */
  getResetPatchData(repairParameters: DataRecord): PatchOperation[] {
    // The group takes part only when it has a value other than 0, the levels take part regardless.
    const cleared = [...(this.data.value ? [this] : []), ...this.getLacquerLevels()].map(({ data }) => data)
    for (const { field_name } of cleared) repairParameters[field_name] = null
    // The filter reads the entities' own values, which clearing the parameters leaves alone.
    // Members without a value are set to null locally but yield no operation.
    return cleared
      .filter(({ value }) => value)
      .map(({ field_name }) => ({ op: 'remove', path: `repair_parameters/${field_name}` }))
  }
}
