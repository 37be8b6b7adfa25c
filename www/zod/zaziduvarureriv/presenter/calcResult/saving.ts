/** Turns ticked rows into changes of the positions. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { positionsController } from '../../controller/positionsController.ts'
import { changePosition } from '../../controller/positionsController/store.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { replacementOf } from './mergesFormula.ts'
import { listNames, pending, type ListName } from './pending.ts'
import {
  checkForRemovedLenePosition,
  checkForRemovedPosition,
  extensionOf,
  integerOf,
  isAddedLacquer,
  isChosen,
  riskWorkOf,
  storedOf,
} from './rowPositions.ts'

const { GRAPHICAL, MANUAL, REMOVED } = inputTypes

/**
 * Stored with a removal, so that a later check can tell which share of the process was left out. A
 * row without a combination stores null.
 */
export const removedCombiTypes = { parts: 1, work: 2, lacquer: 3 } as const

/**
 * The values in more are spread last and win over those read from the row. A row without a process
 * number gives null, and belowParent then supplies the parent.
 */
function add(type: InputType, row: ResultRow, repairCode: Maybe<string>, more?: Partial<RepairPosition>): void {
  const processNumber = integerOf(row.processNoInternal)
  positionsController.addPosition({ type, processNumber, repairCode, processName: row.description, ...more }, true)
}

const textOf = (row: ResultRow) => ({ processNameTextNumber: integerOf(row.descId) })
const partOf = (row: ResultRow) => ({ ...textOf(row), partNumber: row.partNo })
const belowParent = (row: ResultRow) => ({
  ...partOf(row),
  parentProcessNumber: integerOf(row.parentProcessNo),
  parentRepairCode: 'E',
})

/**
 * Accepts null, as giveUpRepair looks up both repair codes without knowing which one exists.
 */
const remove = (position: Maybe<RepairPosition>): unknown =>
  positionsController.removePosition(position?.internalId, true)

/** A part that is replaced after all is no longer repaired. A replacement that extends the repair takes its place, and its paint. */
function giveUpRepair(row: ResultRow): void {
  for (const code of ['I', '/']) remove(storedOf(row, code))
}

function replace(row: ResultRow, more: Partial<RepairPosition>): void {
  // Has to be read before giveUpRepair, which removes the very positions that it looks for.
  const isExtensionPos = ['I', '/'].some((code) => isChosen(row.processNoInternal, code))
  // The replacement is added while the repair still exists, so that it can take over what hangs
  // below the repair.
  add(GRAPHICAL, row, 'E', { ...more, ...(isExtensionPos && { isExtensionPos }) })
  giveUpRepair(row)
}

const appliers: Record<ListName, (row: ResultRow) => void> = {
  posToRemove(row) {
    const { processNoInternal: dvn, repairCodeInternal: code, combiType, parentProcessNo, descId } = row
    const removedCombi = combiType ? removedCombiTypes[combiType] : null
    // Both branches check for an earlier removal, so applying the same row twice leaves one
    // position.
    if (!dvn) {
      if (!checkForRemovedLenePosition(parentProcessNo, 'E', descId)) add(REMOVED, row, 'E', belowParent(row))
    } else if (!isChosen(dvn, code) && !checkForRemovedPosition(dvn, code, removedCombi))
      add(REMOVED, row, code, { partNumber: row.partNo, removedCombi })
  },

  lacquerPosToRemove(row) {
    if (!isAddedLacquer(row)) return
    if (row.processNoInternal) add(REMOVED, row, row.repairCodeInternal)
    else add(REMOVED, row, 'L', { workPositionNumber: row.jobNo })
  },

  extPosToAdd(row) {
    const own = extensionOf(row)
    // Nothing is stored for this numbered row yet. An 'E' goes through replace, because a repair
    // of the same part has to give way; other codes are simply added.
    if (!own && row.processNoInternal) {
      if (row.repairCodeInternal === 'E') replace(row, partOf(row))
      else add(GRAPHICAL, row, row.repairCodeInternal, partOf(row))
    }
    if (!own?.change) return
    // Taking a flagged replacement turns it into an ordinary one, so the repair it extended is
    // dropped. With 1 hour of repair and 2.6 of replacement, the hours rise by 1.6.
    if (own.position.isExtensionPos && own.position.repairCode === 'E') giveUpRepair(row)
    changePosition(own.position, own.change)
  },

  // Stores 'R' whatever code the row has.
  extPosToRemove: (row) => add(REMOVED, row, 'R', { partNumber: row.partNo }),

  partPosToAdd(row) {
    if (isChosen(row.processNoInternal, 'E')) return
    const risk = storedOf(row, 'R')
    // The values of the risk position come after those of the row and override them, such as a
    // price that the user entered.
    replace(row, { ...partOf(row), ...(risk && replacementOf(risk)) })
    // Asked again after replace, so the risk position is removed only if it is still there.
    if (isChosen(row.processNoInternal, 'R')) remove(risk)
  },

  workPosToAdd(row) {
    const work = riskWorkOf(row)
    if (!work) return
    // The change was worked out from both positions beforehand, so the hours of the risk work are
    // in their new place before its own position goes.
    changePosition(work.position, work.change)
    remove(work.risk)
  },

  optPosToAdd(row) {
    const { processNoInternal: dvn, repairCodeInternal: code, parentProcessNo } = row
    // An option without a number counts only below a parent that is replaced.
    if (!dvn) {
      if (isChosen(parentProcessNo, 'E')) add(MANUAL, row, 'E', belowParent(row))
    } else if (!isChosen(dvn, code) && !isChosen(dvn, 'E')) add(GRAPHICAL, row, 'E', textOf(row))
  },
}

/** Empties the lists, so that no tick counts twice. Reports nothing. */
export function applyTicks(): void {
  // The lists run in the order of listNames, so rows are left out before others are added.
  // splice(0) empties a list before its first row is applied, so a row that throws is not applied
  // again next time.
  for (const name of listNames) for (const row of pending[name].splice(0)) appliers[name](row)
}
