/** What the user has chosen on the maintenance tab, apart from the page that shows it. */
import { inputTypes } from '../../enum/inputTypes.ts'
import {
  keyOf,
  roles,
  type MaintenancePlan,
  type PlanActivity,
  type PlanMaterial,
} from '../../model/maintenancePlan.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'

/** As the user wrote them. What is no number has to be mended, and must not give way to a proposal. */
type TypedTexts = Partial<Record<'amount' | 'price', string>>

/** The choice of one material. It outlasts the rows, and a change of the plan. */
interface MaterialEntry {
  amount?: Maybe<number>
  price?: Maybe<number>
  materialQuantityUnit?: Maybe<string>
  desc?: Maybe<string>
  /** Without it the name is that of an operating supply. */
  descId?: Maybe<number>
  texts?: TypedTexts
}

export interface MaterialRow extends PlanMaterial {
  selected: boolean
  /** The name of the chosen operating supply. */
  selDesc?: Maybe<string>
  materialQuantityUnit: string
  texts?: TypedTexts
}

export const keyOfPosition = ({ processNumber, repairCode }: RepairPosition): string =>
  keyOf({ dvn: Number(processNumber) || null, rc: repairCode })

export const storedPositions = (...wanted: number[]): RepairPosition[] =>
  (positionsData.positionsByInputType[inputTypes.MAINTENANCE] ?? []).filter(({ location }) =>
    wanted.includes(Number(location)),
  )

/** A position of the same process outside the plan. */
export const ordinaryPosition = ({ dvn, rc }: PlanActivity | PlanMaterial): RepairPosition | null =>
  dvn && rc ? positionsData.getPositionByDvnAndRc(dvn, rc) : null

export const isWork = ({ type }: PlanActivity): boolean => ['X', 'R', 'Z'].includes(type)
export const isOptional = ({ type }: PlanActivity): boolean => type === 'R' || type === 'Z'
export const materialsOf = (activity: PlanActivity): PlanMaterial[] => activity.materials ?? []

const entryOf = (position: RepairPosition): MaterialEntry => ({
  amount: position.amount,
  price: position.price,
  materialQuantityUnit: position.materialQuantityUnit,
  desc: position.processName,
  descId: position.processNameTextNumber,
})

export class PlanChoice {
  plan?: MaintenancePlan
  readonly storedPlan = storedPositions(roles.TYPE_MAIN).at(-1)
  /** The optional activities that are checked. */
  readonly selectedPositions = new Set<PlanActivity>()
  /** The keys of optional work that the calculation has, in whatever plan. */
  readonly selectedAddPos = new Set(storedPositions(roles.TYPE_ADD_EXTRA, roles.TYPE_ADD_FREE).map(keyOfPosition))
  readonly materialData = new Map(storedPositions(roles.TYPE_MATERIAL).map((own) => [keyOfPosition(own), entryOf(own)]))
  allMaterials: MaterialRow[] = []
  /** Their entries wait for the user to tick them again. */
  readonly #unticked = new Set<string>()

  /**
   * Begins with the stored positions. Work and materials that the calculation has outside a plan count as chosen too, unless they were
   * left out when their plan was stored.
   */
  constructor(plans: readonly MaintenancePlan[]) {
    const stored = plans.findLast((plan) => this.storedPlan && keyOf(plan) === keyOfPosition(this.storedPlan))
    const decided = new Set(
      (stored?.activities ?? []).flatMap((activity) => [activity, ...materialsOf(activity)]).map(keyOf),
    )
    for (const activity of plans.flatMap(({ activities }) => activities).filter(isWork)) {
      if (activity.type === 'R' && !decided.has(keyOf(activity)) && ordinaryPosition(activity))
        this.selectedAddPos.add(keyOf(activity))
      for (const material of materialsOf(activity)) {
        const position = ordinaryPosition(material)
        if (!position || this.#hasEntry(material)) continue
        this.materialData.set(keyOf(material), { ...entryOf(position), materialQuantityUnit: null })
        if (decided.has(keyOf(material))) this.#unticked.add(keyOf(material))
      }
    }
    this.selectPlan(stored)
    for (const activity of this.plan?.activities.filter(isOptional) ?? [])
      if (materialsOf(activity).some((material) => this.#isTicked(material))) this.selectedPositions.add(activity)
    this.#updateMaterials()
  }

  get planModified(): boolean {
    return (this.plan && keyOf(this.plan)) !== (this.storedPlan && keyOfPosition(this.storedPlan))
  }

  isChecked(activity: PlanActivity): boolean {
    return activity.type === 'X' || this.selectedPositions.has(activity)
  }

  selectPlan(plan: MaintenancePlan | undefined): void {
    this.#noteTicks()
    this.plan = plan
    this.selectedPositions.clear()
    for (const activity of plan?.activities.filter(isOptional) ?? [])
      if (activity.dvn && activity.rc && this.selectedAddPos.has(keyOf(activity))) this.selectedPositions.add(activity)
    this.#updateMaterials()
  }

  check(activity: PlanActivity, isChecked: boolean): void {
    this.#noteTicks()
    const materials = materialsOf(activity)
    if (!isChecked) {
      this.selectedPositions.delete(activity)
      this.selectedAddPos.delete(keyOf(activity))
    } else {
      this.selectedPositions.add(activity)
      if (!materials.some((material) => this.#isTicked(material))) materials.forEach((material) => this.#tick(material))
    }
    this.#updateMaterials()
  }

  /** Keeps what a row holds for the time when the rows are made anew. */
  remember(row: MaterialRow): void {
    const { amount, price, materialQuantityUnit, selDesc: desc, texts } = row
    this.materialData.set(keyOf(row), { amount, price, materialQuantityUnit, desc, texts })
  }

  #hasEntry(material: PlanMaterial): boolean {
    return this.materialData.has(keyOf(material))
  }

  #isTicked(material: PlanMaterial): boolean {
    return this.#hasEntry(material) && !this.#unticked.has(keyOf(material))
  }

  #tick(material: PlanMaterial): void {
    const { quantity, price, processName: desc, processNameTextNumber: descId } = material
    const amount = material.amount || quantity || null
    if (!this.#hasEntry(material)) this.materialData.set(keyOf(material), { amount, price, desc, descId })
    this.#unticked.delete(keyOf(material))
  }

  /** Before the rows are made anew. */
  #noteTicks(): void {
    for (const row of this.allMaterials)
      if (row.selected) this.#unticked.delete(keyOf(row))
      else if (this.#hasEntry(row)) this.#unticked.add(keyOf(row))
  }

  /** A material of several activities has one row. */
  #updateMaterials(): void {
    const materials = (this.plan?.activities ?? []).filter((activity) => this.isChecked(activity)).flatMap(materialsOf)
    this.allMaterials = [...Map.groupBy(materials, keyOf)].map(([key, [material]]) => {
      const entry = this.materialData.get(key)
      return {
        ...material!,
        selected: this.#isTicked(material!),
        amount: entry?.amount,
        price: entry?.price,
        selDesc: entry?.descId ? null : entry?.desc,
        materialQuantityUnit: entry?.materialQuantityUnit ?? 'STCK',
        texts: entry?.texts,
      }
    })
  }
}
