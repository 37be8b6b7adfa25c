/** Writes a choice as maintenance positions. What leaves the plan without being unchecked stays as an ordinary position. */
import { positionsController } from '../../controller/positionsController.ts'
import { changePosition } from '../../controller/positionsController/store.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { keyOf, roles, type PlanActivity, type PlanMaterial } from '../../model/maintenancePlan.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import {
  isOptional,
  isWork,
  keyOfPosition,
  materialsOf,
  ordinaryPosition,
  storedPositions,
  type PlanChoice,
} from './choice.ts'

type Values = Partial<RepairPosition>
type NextInspection = Pick<RepairPosition, 'nextInspectionMileage' | 'nextInspectionDate'>

const { MAINTENANCE, ADDITIONAL, GRAPHICAL } = inputTypes

const remove = ({ internalId }: RepairPosition): unknown => positionsController.removePosition(internalId, true)

/**
 * The values are spread last and so can override the defaults before them.
 */
const add = ({ dvn, rc }: Pick<PlanMaterial, 'dvn' | 'rc'>, values: Values): void =>
  positionsController.addPosition(
    { type: MAINTENANCE, internalState: positionsData.STATE_NEW, processNumber: dvn, repairCode: rc, ...values },
    true,
  )

/** A process that is both material and work becomes two positions. What was entered for its work goes along. */
function workOfMaterial(item: PlanActivity): Values {
  // Finds the material only once it is stored. For work that is new to the plan, savePositions
  // must therefore have written the materials already.
  const material = storedPositions(roles.TYPE_MATERIAL).find((position) => keyOfPosition(position) === keyOf(item))
  if (!material) return {}
  const { workType, workLevel, manualWorkTime, time, workFlatRate, supplementDifficulty } = material
  return { workType, workLevel, manualWorkTime, time, workFlatRate, supplementDifficulty }
}

/** Takes the stored position of the item out of `unused`. */
function write(item: PlanActivity | PlanMaterial, unused: RepairPosition[], values: Values, ofNew?: Values): void {
  // Looks first among the positions of the last save, then for an ordinary one to take over, and
  // adds a new one if both fail. Taking the hit out of the list matters: what remains there at the
  // end has left the plan.
  const place = unused.findIndex((position) => keyOfPosition(position) === keyOf(item))
  const position = place < 0 ? ordinaryPosition(item) : unused.splice(place, 1)[0]
  if (position) changePosition(position, { type: MAINTENANCE, ...values })
  else add(item, { ...ofNew, ...values })
}

/** A plan may list the same work several times, under different conditions. It is charged once. */
const withoutRepeats = (work: PlanActivity[]): PlanActivity[] =>
  work.filter((activity) => !activity.dvn || work.find((other) => keyOf(other) === keyOf(activity)) === activity)

function savePlan({ plan, planModified }: PlanChoice, next: NextInspection): void {
  // Not the one that the choice began with: every answer of the server brings other ids.
  const stored = storedPositions(roles.TYPE_MAIN).at(-1)
  // An unmodified plan keeps its position and gets just the data of the next inspection. Otherwise
  // the old position is removed and, if a plan is chosen, a new one added.
  if (stored && plan && !planModified) return changePosition(stored, next)
  if (stored) remove(stored)
  if (plan) add(plan, { location: roles.TYPE_MAIN, processName: plan.desc, ...next })
}

/**
 * Tells whether an ordinary position with the same number and code exists, beside which a migrated
 * one would be a duplicate.
 */
const hasOrdinaryTwin = ({ processNumber, repairCode }: RepairPosition): boolean =>
  Boolean(processNumber && positionsData.getPositionByDvnAndRc(processNumber, repairCode))

function migrateMaterial(position: RepairPosition): void {
  const dvn = Number(position.processNumber)
  const part = selectablePartsData.partsByDvn[dvn]
  // The additional processes are asked before the parts, so a number known to both becomes an
  // additional position. Clearing the location takes the position out of the plan.
  if (addDialogData.isAdditionalRepairProcess(dvn)) {
    const process = addDialogData.getAdditionalRepairProcessesByDvn(dvn)[position.repairCode ?? '']
    // If the catalogue lacks this repair code, name is undefined, the spread adds nothing and the
    // stored name stays.
    const name = process && { processName: process.desc, processNameTextNumber: process.stnr }
    changePosition(position, { type: ADDITIONAL, location: null, ...name })
  } else if (part)
    changePosition(position, {
      type: GRAPHICAL,
      location: null,
      processName: part.desc,
      processNameTextNumber: part.descId,
    })
  else remove(position)
}

function migrateWork(position: RepairPosition): void {
  // Unlike a material, work of an unknown number is not removed but becomes a graphical position.
  const type = addDialogData.isAdditionalRepairProcess(Number(position.processNumber)) ? ADDITIONAL : GRAPHICAL
  changePosition(position, { type, location: null })
}

/** Reports nothing by itself. Gives whether positions have left the plan for the ordinary ones. */
export function savePositions(choice: PlanChoice, next: NextInspection, nameOf: (desc: string) => string): boolean {
  const { allMaterials } = choice
  const activities = choice.plan?.activities ?? []
  // Both lists are taken before anything is written, so they hold the positions of the last save.
  // The calls of write below take out what is still in use.
  const unusedMaterials = storedPositions(roles.TYPE_MATERIAL)
  const unusedWork = storedPositions(roles.TYPE_ADD_EXTRA, roles.TYPE_ADD_FREE, roles.TYPE_INCLUDED)
  savePlan(choice, next)
  // Holds the keys of the whole plan, checked or not. The set is needed because a process can be
  // both material and work: 99032A appears once.
  positionsData.maintenancePlanPositions = [...new Set([...allMaterials, ...activities.filter(isWork)].map(keyOf))]

  for (const row of allMaterials.filter(({ selected }) => selected))
    write(row, unusedMaterials, {
      location: roles.TYPE_MATERIAL,
      processName: row.selDesc ?? row.desc,
      processNameTextNumber: row.selDesc ? null : row.stnr,
      amount: row.amount ?? null,
      price: row.price,
      materialQuantityUnit: row.materialQuantityUnit,
    })
  // This loop has to follow the one for materials, since workOfMaterial reads the positions
  // written there.
  for (const activity of withoutRepeats([...choice.selectedPositions])) {
    const values = {
      location: activity.type === 'R' ? roles.TYPE_ADD_EXTRA : roles.TYPE_ADD_FREE,
      processName: nameOf(activity.desc),
      processNameTextNumber: activity.stnr,
    }
    write(activity, unusedWork, values, workOfMaterial(activity))
  }

  const unchecked = activities.filter((activity) => isOptional(activity) && !choice.isChecked(activity))
  // Work that still has an unused stored position was in the plan at the last save and has been
  // unchecked since. Optional work that was never checked has none and does not count.
  const deselectedWork = unchecked.filter((activity) =>
    unusedWork.some((own) => keyOfPosition(own) === keyOf(activity)),
  )
  // The first part covers single materials that were unticked, the second those that went along
  // with their unchecked work.
  const deselectedMaterials = [...allMaterials, ...deselectedWork.flatMap(materialsOf)]
  let hasMigrated = false
  function leavePlan(position: RepairPosition, isDropped: boolean, migrate: (position: RepairPosition) => void): void {
    // A position goes for good if its user dropped it or an ordinary one already stands for it.
    // Neither case counts as migrated.
    if (isDropped || hasOrdinaryTwin(position)) return void remove(position)
    migrate(position)
    hasMigrated = true
  }
  const isAmong = (items: (PlanActivity | PlanMaterial)[], position: RepairPosition): boolean =>
    items.some((item) => keyOf(item) === keyOfPosition(position))
  // Materials go first: where a process is both, the position with amount and price is the one that stays.
  for (const position of unusedMaterials) leavePlan(position, isAmong(deselectedMaterials, position), migrateMaterial)
  // Work outside TYPE_ADD_EXTRA is always dropped. The rest becomes ordinary unless it was
  // unchecked or has a twin, which may be the material migrated just before.
  for (const position of unusedWork)
    leavePlan(
      position,
      Number(position.location) !== roles.TYPE_ADD_EXTRA || isAmong(deselectedWork, position),
      migrateWork,
    )
  return hasMigrated
}
