/** What a typed DVN stands for, and what can be done with it. */
import type { Markup } from '../../../../global/markup.ts'
import { use } from '../../../../modules.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { addDialogData } from '../../../model/addDialogData.ts'
import { layoutData } from '../../../model/layoutData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { Dvn, RepairCode, RepairPosition, SelectablePart } from '../../../model/records.ts'
import { selectablePartsData } from '../../../model/selectablePartsData.ts'

/**
 * `resolve` fills this in one of two shapes, and `buttonLabel` and `createPosition` tell them
 * apart by `part` alone.
 */
export interface Resolved {
  dvn: Dvn
  /** Absent for additional processes. */
  part?: SelectablePart
  description: Markup | string
  codes: RepairCode[]
}

function nameOfSide(dvn: Dvn, { desc, dvnLeft, dvnRight }: SelectablePart): Markup {
  // The other side's number goes between the bars. With 701 on the left and 702 on the right, 701
  // gives `L||702||`; a part without a counterpart leaves the place empty. If both sides have the
  // same number, the right side wins, as it does for the codes in `resolvedPart`.
  const sides = dvnRight === dvn ? `R||${dvnLeft || ''}||` : `L||${dvnRight || ''}||`
  return use('zod.util.formattingHelper').formatPartName(desc, sides)
}

export const resolvedPart = (dvn: Dvn, part: SelectablePart): Resolved => ({
  dvn,
  part,
  description: nameOfSide(dvn, part),
  codes: selectablePartsData.getAdditionalRepairCodes(part.dvnRight === dvn ? part.rcsRight : part.rcsLeft, part),
})

/** Parts that are in memory only by chance don't count: the tab behaves alike whichever groups were opened before. */
function isAtHand(dvn: Dvn): boolean {
  // A group that is not a number becomes NaN, which fails the comparison, so no parts of a group
  // are looked at.
  const group = Number(layoutData.currentGroup)
  const parts = group > 0 ? selectablePartsData.partsByGroup[group] : []
  return (
    dvn in positionsData.positionsByProcessNumber ||
    Boolean(parts?.some(({ dvnLeft, dvnRight }) => dvnLeft === dvn || dvnRight === dvn))
  )
}

/** Null when the server has to be asked. */
export function resolve(dvn: Dvn): Resolved | null {
  const part = selectablePartsData.partsByDvn[dvn]
  // A known part that is not at hand is passed over. The number is then tried as an additional
  // process, and only if that fails too is the result null.
  if (part && isAtHand(dvn)) return resolvedPart(dvn, part)
  const processes = addDialogData.getAdditionalRepairProcessesByDvn(dvn)
  // The processes are keyed by repair code. The description of the first one stands for all of
  // them, while every key is offered as a code.
  const [first] = Object.values(processes)
  return first ? { dvn, description: first.desc, codes: Object.keys(processes) } : null
}

/**
 * The plan lists number and code run together, such as `91A`.
 */
export const isInPlan = (dvn: Dvn, code: RepairCode): boolean =>
  Boolean(positionsData.maintenancePlanPositions?.includes(`${dvn}${code}`))

export function buttonLabel({ dvn, part }: Resolved, code: RepairCode, stored: RepairPosition | null): string {
  // The plan goes first, so its hint is shown even if a position is already stored.
  if (isInPlan(dvn, code)) return 'zozavarudu.lbl.maintenance.positionHint'
  if (!part) return `vehicleRepair.lbl.positions.additional.${stored ? 'edit' : 'add'}`
  if (stored?.type === inputTypes.EXTERNAL) return 'vehicleRepair.lbl.positions.external.edit'
  return `vehicleRepair.lbl.positions.${stored ? 'edit' : 'add'}`
}

export function createPosition({ dvn, part }: Resolved, code: RepairCode): RepairPosition {
  const { createNewDefaultPosition, createNewManualPosition, updatePartNameAndZodInfo } = use(
    'zod.controller.positionsController',
  )
  if (!part) return { ...createNewManualPosition(code), type: inputTypes.ADDITIONAL, processNumber: dvn }
  // Hail is not a repair code of its own here: the position is created with code I, and the type
  // set on the next line marks it as hail damage.
  const position = createNewDefaultPosition(part, dvn, code === 'hail' ? 'I' : code)
  if (code === 'hail') position.type = inputTypes.HAIL_DAMAGE
  // Gives it its group and its side, as a click in the drawing would.
  if (!position.predefined) updatePartNameAndZodInfo(position, null, null, null, part)
  return position
}
