import type { PartPosition, PartPositions, RepairPosition } from '../../model/records.ts'
import { positionsData } from '../../model/positionsData.ts'
import { guaranteeGoodwillSystemController } from '../guaranteeGoodwillSystemController.ts'
import { storedPositionOf } from './copies.ts'
import { watchBalancing } from './leftBalancing.ts'
import { watchIncludedPaint } from './paintInDialogs.ts'
import { getConflictingRcs, isGroupName } from './repairCodes.ts'
import { handlePosition, isRefused, removeAsKnown } from './store.ts'
import { defaultCopies, groupCopies, isSelected, type Copies } from './workingCopies.ts'

const givenUpIn = (copies: Copies | undefined): RepairPosition[] =>
  ((copies?.removed ?? []) as unknown as RepairPosition[]).filter(Boolean)

const copiesOfGroup = (copies: Copies | undefined): RepairPosition[] =>
  Object.entries(copies ?? {}).flatMap(([key, copy]) => (key !== 'removed' && copy ? [copy] : []))

function copiesOutside(part: PartPosition, isWanted: (code: string) => boolean): RepairPosition[] {
  const copies = Object.entries(defaultCopies(part))
  return copies.flatMap(([code, copy]) => (!isGroupName(code) && copy && isWanted(code) ? [copy] : []))
}

/** The copies that a change of the part's group takes away. */
function copiesLeftBehind(part: PartPosition): RepairPosition[] {
  if (part.group === part.groupOri) return []
  if (part.groupOri !== 'default') return copiesOfGroup(groupCopies(part, part.groupOri))
  return copiesOutside(part, (code) => getConflictingRcs(part.group).includes(code))
}

function removeStored(copy: RepairPosition): boolean {
  const isNumbered = (copy.internalId ?? null) !== null
  return isNumbered && Boolean(removeAsKnown(storedPositionOf(copy)?.internalId))
}

const commitGroupCopy = (copy: RepairPosition): boolean =>
  isSelected(copy) ? handlePosition(copy) : removeStored(copy)

const paintCodes = ['L', 'M']

/** A part is painted once. Hail damage that brings its paint, also that of level 0, takes the place of the ordinary one. */
const paintReplacedIn = (part: PartPosition): string[] =>
  part.group === 'hail' && paintCodes.some((code) => isSelected(groupCopies(part, 'hail')?.[code])) ? paintCodes : []

/** What goes comes first, since what comes may stand under the same code. */
function commitPart(part: PartPosition): boolean {
  const group = groupCopies(part, part.group)
  const paint = paintReplacedIn(part)
  const replaced = group ? [...getConflictingRcs(part.group), ...paint] : []
  const left = copiesLeftBehind(part)
  for (const copy of left) copy.internalState = positionsData.STATE_REMOVED
  const givenUp = [...new Set([groupCopies(part, part.groupOri), group])].flatMap(givenUpIn)
  const changes = [
    ...givenUp.map(removeStored),
    ...copiesOutside(part, (code) => paint.includes(code)).map(removeStored),
    ...left.map(handlePosition),
    ...copiesOfGroup(group).map(commitGroupCopy),
    ...copiesOutside(part, (code) => !replaced.includes(code)).map(handlePosition),
  ]
  return changes.includes(true)
}

/** The goodwill choice of a part is confirmed together with the part's positions. */
function commitGoodwillChoice(): boolean {
  const choice = guaranteeGoodwillSystemController.getTempGoodwillData()
  if (!choice.dvnMap) return false
  guaranteeGoodwillSystemController.saveSelection(choice)
  guaranteeGoodwillSystemController.setTempGoodwillData(null)
  return true
}

/** Brings all copies of a dialog into the store. Answers whether something changed; the caller reports it. */
export function handleTemporaryPartPositions(parts: PartPositions): boolean {
  if (isRefused()) return false
  const nameBalancingLeft = watchBalancing()
  const fitIncludedPaint = watchIncludedPaint(Object.keys(parts).map(Number))
  const changes = [...Object.values(parts).map(commitPart), commitGoodwillChoice()]
  fitIncludedPaint()
  nameBalancingLeft()
  return changes.includes(true)
}
