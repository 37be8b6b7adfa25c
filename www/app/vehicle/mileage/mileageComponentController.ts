/*
 * Backs an editor that keeps the three mileages of a case apart. The constructor reads the case
 * through the shared helper to pick the open tab and the unit of each select. From then on each
 * save sends one patch and hands its answer back, so the caller has to look there for a refusal.
 * Only a unit save also merges the answer into the case.
 */
import { reactive } from 'vue'
import type { CaseAnswer, CaseData } from '../../entities/case.ts'
import { deepMerge, type DataRecord } from '../../entities/paths.ts'
import { fieldOperation } from '../../fields/operations.ts'
import { isRefusal } from '../../fields/useSaving.ts'
import type { Option, PatchOperation } from '../../shell/types.ts'
import { mileageHelperService, type MileageHolder } from './mileageHelperService.ts'
import { mileagePrerequisitesMissing, mileageSources, type MileageSource } from './readings.ts'

export interface MileageCase extends MileageHolder {
  data: CaseData & { vehicle_data: DataRecord }
  getId(): string
}

/**
 * Dotted for the helper's lookups, unlike the paths given to the saves, which have a slash:
 * "vehicle_data/vehicle_mileage_read".
 */
const caseMileage = 'vehicle_data.vehicle_mileage'

/** The three readings of a case, each stored by itself. The saves give the server's answer, for their fields to tell a failure. */
export class MileageComponentController {
  /** The entry that each unit select shows. */
  readonly mileages = reactive<Partial<Record<`vehicle_mileage_${MileageSource}_unit`, Option>>>({})
  readonly tabaccMileage: { active: string | null }
  readonly #case2: MileageCase
  readonly #patch: (operations: PatchOperation[]) => Promise<CaseAnswer>

  constructor(
    caseService: { patch(caseId: string, operations: PatchOperation[]): Promise<CaseAnswer> },
    case2: MileageCase,
    units: readonly Option[],
  ) {
    this.#case2 = case2
    this.#patch = (operations) => caseService.patch(case2.getId(), operations)
    // A mileage of 0 is passed over: read 0 and specified 8000 open "tab_specified". Without any
    // mileage it is "tab_read".
    this.tabaccMileage = reactive({ active: `tab_${mileageHelperService.getSource(case2, caseMileage)}` })
    for (const source of mileageSources) {
      // Only a missing code falls back to the first unit. A stored code that the list lacks finds
      // no option, and its select stays empty.
      const stored = mileageHelperService.getUnitCode(case2, caseMileage, source) ?? units[0]?.code
      this.mileages[`vehicle_mileage_${source}_unit`] = units.find(({ code }) => code === stored)
    }
  }

  mileagePrerequisitesMissing(): boolean {
    return mileagePrerequisitesMissing(this.#case2.data)
  }

  saveMileage(path: string, mileage: number | string | undefined): Promise<CaseAnswer> {
    return this.#patch([fieldOperation(path, String(mileage ?? ''))])
  }

  /** `prop` is the unit's patch path without its ending. */
  async saveMileageUnit(prop: string, mileageUnit: Option | undefined): Promise<CaseAnswer> {
    const answer = await this.#patch(
      (['code', 'value'] as const).map((part) => fieldOperation(`${prop}_${part}`, mileageUnit?.[part] ?? null)),
    )
    // After any other answer the case keeps its old unit.
    if (answer.responseStatus === 200 && !isRefusal(answer))
      deepMerge(this.#case2.data.vehicle_data, answer.casedata?.vehicle_data)
    return answer
  }
}
