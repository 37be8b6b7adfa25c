/*
 * Answers which repair codes and groups a part has and shows them as small marks. For each code in
 * display order createSelInfo asks for the left and the right part, joins both answers to one side
 * and makes a mark of it. The answers come from the store, or from a dialog's working copy where
 * one is handed in. A click on a mark leads through the action at the end to the quick selection
 * dialog.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, Maybe, PositionGroup, RepairCode, RepairPosition } from '../../model/records.ts'
import { conflictingRcs } from './conflictsFormula.ts'

export type CodeOrGroup = RepairCode | PositionGroup
/** The positions of one part by repair code: the store's index of a part, or a dialog's working copy. */
export type PositionsOfPart = Readonly<Record<string, unknown>>

export { conflictingRcs }

/** A group stands only while each of its lists has a selected code. */
export const requiredRcs: Readonly<Record<string, readonly (readonly RepairCode[])[]>> = {
  goodwill: [['L', 'M', 'C']],
}

/**
 * Rests on repair codes being a single character; a longer code would be taken for a group.
 */
export const isGroupName = (name: CodeOrGroup): name is PositionGroup => name.length > 1

/**
 * A code without an entry conflicts with nothing.
 */
export const getConflictingRcs = (code: CodeOrGroup): readonly RepairCode[] => conflictingRcs[code] ?? []

const isPresent = (position: unknown, types: readonly number[]): boolean => {
  // An absent position has no type and so is not present; a removed one may still be in the list
  // and must not count.
  const { type, internalState } = (position ?? {}) as Partial<RepairPosition>
  return types.includes(type!) && internalState !== positionsData.STATE_REMOVED
}

export function checkRcExists(code: CodeOrGroup, dvn: Maybe<Dvn>, positions?: Maybe<PositionsOfPart>): boolean {
  if (dvn === null || dvn === undefined) return false
  // Goodwill is looked up in the store even when a working copy is given.
  if (!positions || code === 'goodwill') return positionsData.doesCommonPositionExist(dvn, code)
  // Hail work lies under the same letters as other work and is told apart by its type: an "I" of
  // hail damage counts as "hail" here, but not as "I" below.
  if (code === 'hail') return ['I', 'E'].some((hailCode) => isPresent(positions[hailCode], [inputTypes.HAIL_DAMAGE]))
  return isPresent(positions[code], [inputTypes.GRAPHICAL, inputTypes.ADDITIONAL])
}

/**
 * The classes begin with a space because they are appended straight to the basic class.
 */
const groupBadges: Readonly<Record<string, { title: string; css: string }>> = {
  hail: { title: 'vehicleRepair.lbl.hail', css: ' zidAdTooltipRcHail' },
  goodwill: { title: 'vehicleRepair.lbl.guaranteeGoodwillSystem', css: ' zidAdTooltipRcGoodwill' },
}

/** B both sides, L left, R right, S the only one there is. */
type Side = 'B' | 'L' | 'R' | 'S'
const sideTexts = { B: 'zozavarudu.lbl.leftAndRight', L: 'zozavarudu.lbl.left', R: 'zozavarudu.lbl.right' } as const

/**
 * Null means no mark at all. In a pair, work on the left only gives "L"; the same work on a part
 * without a counterpart gives "S", whichever argument it came by.
 */
function sideOf(left: boolean, right: boolean, isPair: boolean): Side | null {
  if (!left && !right) return null
  if (!isPair) return 'S'
  if (left && right) return 'B'
  return left ? 'L' : 'R'
}

function badge(code: CodeOrGroup, side: Side, clickable: boolean): Markup {
  const group = groupBadges[code]
  const title = message(group?.title ?? `zozavarudu.lbl.repairCodes.info.${code}`)
  // The title names a side only in a pair, as "S" has no text.
  const sideText = side === 'S' ? '' : ` ${message(sideTexts[side])}`
  const label = group ? 'x' : message(`zozavarudu.lbl.repairCodes.${code}`)
  const click = clickable ? action('positionsController.changeRc', code) : noMarkup
  return markup`<span class="zidAdTooltipRcInfo${group?.css}" data-sel="${side}" title="${title}${sideText}"${click}>${label}</span>`
}

/** Small marks for the codes that a part or a pair of parts has. */
export function createSelInfo(
  context: 'quickSelection' | 'tooltip',
  leftDvn: Maybe<Dvn>,
  leftPositions: Maybe<PositionsOfPart>,
  rightDvn: Maybe<Dvn>,
  rightPositions: Maybe<PositionsOfPart>,
): Markup {
  // Only null and undefined count as no part; the number 0 makes a pair.
  const isPair = (leftDvn ?? null) !== null && (rightDvn ?? null) !== null
  const badges = use('zod.util.inputHelper').rcOrder.map((code) => {
    const left = checkRcExists(code, leftDvn, leftPositions)
    const side = sideOf(left, checkRcExists(code, rightDvn, rightPositions), isPair)
    // Marks can be clicked only in the quick selection, and the goodwill mark not even there.
    return side && badge(code, side, context === 'quickSelection' && code !== 'goodwill')
  })
  return markup`${badges}`
}

defineActions({
  'positionsController.changeRc': ([code]) => use('zod.dialog.quickSelectionDialog').changeRc(String(code)),
})
