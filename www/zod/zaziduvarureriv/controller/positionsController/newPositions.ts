/*
 * Builds new repair positions and fills them with what is known of their part. Common start values
 * come first, then name, lacquering and measures of the part, and at last predefined values, which
 * win over those of the part. A second path refreshes an existing position from the spot of the
 * drawing through which it was chosen, or from the part when there is no such spot. Nothing here
 * enters a position in the store: the functions return a new object or change the one they are
 * given.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { sharesMeasures } from '../../model/commonFieldData/measures.ts'
import { hasRiskPart } from '../../model/commonFieldData/riskPart.ts'
import { positionsData } from '../../model/positionsData.ts'
import type {
  Dvn,
  GraphicEntry,
  GroupKey,
  Maybe,
  RepairCode,
  RepairPosition,
  SelectablePart,
} from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { isGroupName, type PositionsOfPart } from './repairCodes.ts'

/**
 * Gives a fresh object at each call, since the callers go on to change it.
 */
const newPosition = (repairCode: RepairCode): RepairPosition => ({
  type: inputTypes.GRAPHICAL,
  internalState: positionsData.STATE_NEW,
  repairCode,
  workLevel: -1,
  workType: -1,
  signUsedPart: false,
  optimization: 0,
  preDamage: false,
})

export function createNewDefaultPosition(
  part: Maybe<SelectablePart>,
  dvn: Maybe<Dvn | string>,
  repairCode: RepairCode,
  positionsOfDvn?: Maybe<PositionsOfPart>,
): RepairPosition {
  const position = newPosition(repairCode)
  // No number, an empty text, 0 and "0" all mean a line without a part; it becomes manual and gets
  // neither name nor measures.
  if (Number(dvn ?? 0) === 0) return Object.assign(position, { type: inputTypes.MANUAL, processNumber: 0 })
  setDvnDataToPosition(position, part, dvn!, positionsOfDvn)
  return position
}

/**
 * Starts with an empty name, which createNewDefaultPosition does not set for a line without a
 * part.
 */
export const createNewManualPosition = (repairCode: RepairCode): RepairPosition => ({
  ...newPosition(repairCode),
  type: inputTypes.MANUAL,
  processNumber: 0,
  processName: '',
})

/**
 * Any number other than the left one is answered with the right side's codes, so the number must
 * belong to this part. The comparison is strict: pass a number, not text.
 */
export const codesOfSide = (part: SelectablePart, dvn: Dvn): readonly RepairCode[] =>
  (Number(part.dvnLeft) === dvn ? part.rcsLeft : part.rcsRight) ?? []

/** All positions of a part share their measures, so the first one knows them. */
function measuresOf(positions: Maybe<PositionsOfPart>): Pick<RepairPosition, 'length' | 'width' | 'amount'> {
  const group = positions?.group
  // With a group other than "default" the positions lie one level deeper, under the group's name:
  // { group: 'hail', I: { length: 1 }, hail: { I: { length: 9 } } } gives 9.
  const inGroup = typeof group === 'string' && group !== 'default' ? positions?.[group] : positions
  const codes = inGroup as Maybe<Record<string, Maybe<RepairPosition>>>
  // Keys longer than one letter are nested groups or the member "group" itself, not positions.
  // Codes such as "N" have measures of their own and are passed over.
  const first = Object.keys(codes ?? {}).find((code) => !isGroupName(code) && sharesMeasures(code))
  const position = first === undefined ? null : codes![first]
  // Gives null instead of leaving members out, so that Object.assign also clears measures the
  // position had before.
  return { length: position?.length ?? null, width: position?.width ?? null, amount: position?.amount ?? null }
}

/**
 * The amount is not among these, because taking it over must also set manualAmount.
 */
const predefinedMembers = ['manufacturer', 'dimension', 'processName', 'partNumber', 'price'] as const

export function setDvnDataToPosition(
  position: RepairPosition,
  part: Maybe<SelectablePart>,
  dvnOrText: Dvn | string,
  positionsOfDvn?: Maybe<PositionsOfPart>,
): void {
  const dvn = Number.parseInt(String(dvnOrText), 10)
  // Without a known part, painting is assumed to be possible.
  const codes = part ? codesOfSide(part, dvn) : ['L']
  // A dialog's working copy goes before the store's index, so that work chosen there but not yet
  // taken over counts.
  const positions = positionsOfDvn ?? positionsData.positionsByProcessNumber[dvn]
  // The lists and the calculation must not wait for somebody to open its fields.
  if (position.repairCode === 'R') position.withPart = hasRiskPart({ processNumber: dvn }, part, positions ?? {})
  // A code that does not share measures gets null for all three: a new "N" beside paint with the
  // amount 2 has no amount.
  Object.assign(position, measuresOf(sharesMeasures(position.repairCode) ? positions : null), {
    processNumber: dvn,
    paintCapable: codes.includes('L') || codes.includes('M'),
    processName: part?.desc ?? null,
    processNameTextNumber: part?.descId ?? null,
    rpKzSeite: part?.lacquerMethods ?? null,
  })

  const predefined = positionsData.predefinedPositions?.[dvn]
  if (!predefined) return
  for (const member of predefinedMembers)
    if (predefined[member]) Object.assign(position, { [member]: predefined[member] })
  if (predefined.amount) Object.assign(position, { amount: predefined.amount, manualAmount: true })
  position.processNameTextNumber = null
  // From now on takeEntry leaves the name of this position alone.
  position.predefined = true
}

interface PartSide {
  side: 'L' | 'R'
  dvn: Maybe<Dvn>
  codes: Maybe<readonly RepairCode[]>
}

/** Names the side that shows the part; the first one wins when both do. */
function describeSides(position: RepairPosition, ...sides: PartSide[]): string {
  // A side with the number 0 or none never matches, not even for a manual position, whose number
  // is 0 too.
  const own = sides.find(({ dvn }) => dvn && Number(dvn) === Number(position.processNumber))
  const other = own && sides.find((side) => side !== own && side.dvn)
  const fields = [own?.side, own?.codes?.join(''), other?.dvn, other?.codes?.join('')]
  // Each field is closed by a bar even when empty, so there are always four: a left part without a
  // counterpart gives "L|EI|||", no match gives "||||".
  return fields.map((field) => `${field ?? ''}|`).join('')
}

function takeFirstGroup(position: RepairPosition, part: Maybe<SelectablePart>): void {
  const group = part?.constGrps && vehicleDependentData.getFirstGroupForPart(part)
  // Without a group for the part, the position keeps the one it had.
  if (group) position.constructionGroupKey = group
}

function takeEntry(
  position: RepairPosition,
  group: Maybe<GroupKey>,
  entry: GraphicEntry,
  part: Maybe<SelectablePart>,
): void {
  if (position.predefined !== true && !position.isManualName) {
    position.processName = entry.desc
    position.processNameTextNumber = entry.descId
  }
  // A hail group is not stored as construction group; the part's first group is, and the polygon
  // stays untouched.
  if (group && !vehicleDependentData.isHailGroup(group)) {
    position.constructionGroupKey = group
    position.polygon = entry.polygon
  } else {
    takeFirstGroup(position, part)
  }
  position.zodInfo = describeSides(
    position,
    { side: 'L', dvn: entry.dvn, codes: entry.rcsLeft },
    { side: 'R', dvn: entry.dvn2, codes: entry.rcsRight },
  )
}

function takePart(position: RepairPosition, part: SelectablePart): void {
  position.processName = part.desc
  position.processNameTextNumber = part.descId
  // Only fills a gap: a group chosen earlier is kept.
  if (!position.constructionGroupKey) takeFirstGroup(position, part)
  // The right side is asked first here but the left one in takeEntry, which matters when both
  // sides have the same number.
  position.zodInfo = describeSides(
    position,
    { side: 'R', dvn: part.dvnRight, codes: part.rcsRight },
    { side: 'L', dvn: part.dvnLeft, codes: part.rcsLeft },
  )
}

/** Refreshes what a position takes from the spot of the drawing through which it was chosen. */
export function updatePartNameAndZodInfo(
  position: RepairPosition,
  group: Maybe<GroupKey>,
  entries: Maybe<readonly GraphicEntry[]>,
  entryIndex: Maybe<number>,
  part: Maybe<SelectablePart>,
): void {
  // Without an index, -1 finds no entry, so the part decides.
  const entry = entries?.[entryIndex ?? -1]
  if (entry) takeEntry(position, group, entry, part)
  else if (part) takePart(position, part)
  else position.zodInfo = describeSides(position)
}
