/**
 * What a dialog edits: a copy of all positions of a part. The store learns of it when the dialog is confirmed. The state of a copy
 * is its selection; a removed one is not selected.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type {
  Dvn,
  Maybe,
  PartPosition,
  PartPositions,
  PositionGroup,
  PositionsInGroup,
  RepairCode,
  RepairPosition,
} from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { isNoPaint, withPaintFollowing } from './automaticPaint.ts'
import { copyForEditing, toRecord } from './copies.ts'
import { protectionAlone, withExtensionFollowing } from './extensions.ts'
import { endHail } from './hailPaint.ts'
import { withItalianReplacement } from './italianReplacement.ts'
import { createNewDefaultPosition, createNewManualPosition } from './newPositions.ts'
import { getConflictingRcs, isGroupName, requiredRcs, type CodeOrGroup } from './repairCodes.ts'

/**
 * A manual line has no number: it is a star followed by its description, as in '*Door'.
 */
export type PartIdentifier = Dvn | string
/** The copies of a part by repair code: those outside any group, or those of a group. */
export type Copies = Record<RepairCode, Maybe<RepairPosition>>

/**
 * Spellings of one part must meet in one entry of the parts: 100, '100' and ' 100 ' all give
 * '100', and '*door' gives '*DOOR'. Look a part up by this key, since the raw identifier may miss
 * it.
 */
const keyOf = (identifier: PartIdentifier): string => String(identifier).trim().toUpperCase()
export const isManualLine = (identifier: PartIdentifier): boolean => String(identifier).trim().startsWith('*')
/**
 * Cuts off the first character without looking at it, so it is right only for an identifier that
 * passed isManualLine.
 */
const descriptionOf = (identifier: PartIdentifier): string => String(identifier).trim().slice(1)

export { isSelected }

/**
 * The part is its own record of the copies outside a group, so this is a cast and writes land in
 * the part. The codes share it with group, groupOri and the group records, so a CodeOrGroup has to
 * be narrowed with isGroupName before it is looked up here.
 */
export const defaultCopies = (part: PartPosition): Copies => part as unknown as Copies
export const groupCopies = (part: PartPosition, group: PartPosition['group']): Copies | undefined =>
  group === 'default' ? undefined : (part[group] as Copies | undefined)

/** Goodwill actions stand under their description, which comes from outside and may be a name that the group has anyway. */
export const goodwillKeyOf = (description: string): string =>
  description === 'removed' || description in Object.prototype ? `*${description}` : description

function openGroup(part: PartPosition, group: PositionGroup): Copies {
  // groupOri keeps the group that the stored positions gave; choosing and checking change only
  // group afterwards.
  part.group = group
  part.groupOri = group
  return (part[group] ??= {} as PositionsInGroup) as Copies
}

/**
 * Hail positions go to the group hail, other selected ones to the part itself. Goodwill comes
 * last, from a list of its own, so a part with both ends in group goodwill and still holds its
 * hail copies. A key with nothing stored gives an empty part in group default.
 */
function copyStoredPositions(key: string): PartPosition {
  const part: PartPosition = { group: 'default', groupOri: 'default' }
  const stored = isManualLine(key)
    ? positionsData.getManPositionsByDesc(descriptionOf(key))
    : positionsData.positionsByProcessNumber[key]
  for (const [code, position] of Object.entries(stored ?? {})) {
    if (!isSelected(position)) continue
    const copies = position.type === inputTypes.HAIL_DAMAGE ? openGroup(part, 'hail') : defaultCopies(part)
    copies[code] = copyForEditing(position)
  }
  for (const position of positionsData.goodwillPositionsByProcessNumber[key] ?? []) {
    openGroup(part, 'goodwill')[goodwillKeyOf(position.processName ?? '')] = copyForEditing(position)
  }
  return part
}

export function createTemporaryPartPosition(parts: PartPositions, identifier: PartIdentifier): PartPosition {
  const key = keyOf(identifier)
  // The store is read once for a key; later calls return the same part, so what was entered in the
  // dialog survives.
  return (parts[key] ??= copyStoredPositions(key))
}

const ownMembers = new Set(['repairCode', 'lnr'])

/** Changing between the two ways of lacquering keeps what was entered for the other one. */
export function copyLacquerData(copies: Copies, code: RepairCode): void {
  // Only a selected source is copied, so this has to run before removeConflictingPositions can
  // deselect the other lacquering. Choosing L while M is selected takes the entries of M, but
  // repairCode, lnr and the internal members, such as the state, stay those of L.
  const source = code === 'L' ? copies.M : code === 'M' ? copies.L : null
  const target = copies[code]
  if (!isSelected(source) || !target) return
  for (const [member, value] of Object.entries(toRecord(source))) {
    if (!member.startsWith('internal') && !ownMembers.has(member)) target[member] = value
  }
}

/** Lacquering belongs to the hail damage, unless the part is replaced anyway. */
function copiesForNew(part: PartPosition, code: RepairCode): Copies {
  // With group hail, country 'DE' and no selected E in the hail copies, L goes to the hail copies;
  // with 'CH' it goes to the part itself.
  const hail = part.group === 'hail' ? groupCopies(part, 'hail') : undefined
  const isLacquering = code === 'L' || code === 'M'
  const belongsToHail = isLacquering && vehicleDependentData.dataCountry.trim() !== 'CH' && hail && !isSelected(hail.E)
  return belongsToHail ? hail : defaultCopies(part)
}

function getOrCreateCopy(part: PartPosition, identifier: PartIdentifier, code: RepairCode): RepairPosition {
  const target = copiesForNew(part, code)
  // A removed copy is found too and reused, so it keeps its internalId and what was entered.
  const copies = [target, groupCopies(part, part.group)].find((candidates) => candidates?.[code])
  if (copies) {
    copyLacquerData(copies, code)
    return copies[code]!
  }
  if (isManualLine(identifier)) {
    const position = { ...createNewManualPosition(code), processName: descriptionOf(identifier) }
    return (defaultCopies(part)[code] = position)
  }
  const dvn = keyOf(identifier)
  const position = createNewDefaultPosition(selectablePartsData.partsByDvn[dvn], dvn, code, part)
  // The copy is entered first because copyLacquerData reads its target from the record.
  target[code] = position
  copyLacquerData(target, code)
  // selectCode looks for this state and replaces it, with STATE_NEW if the copy has no internalId.
  position.internalState = positionsData.STATE_REMOVED
  return position
}

function selectCode(part: PartPosition, identifier: PartIdentifier, code: RepairCode, isWear?: boolean): void {
  // The group is left before the copy is looked up; otherwise copiesForNew could still place paint
  // in the hail copies.
  if (groupCopies(part, part.group) && getConflictingRcs(part.group).includes(code)) {
    part.group = 'default'
    endHail(part)
  }
  const copy = getOrCreateCopy(part, identifier, code)
  // Paint that the user has chosen no longer follows other work.
  if (copy.parentRepairCode && 'LM'.includes(code)) copy.parentProcessNumber = copy.parentRepairCode = null
  // A copy that is already selected keeps its state. An internalId of 0 counts as stored, since
  // only null and undefined stand for a new position.
  if (copy.internalState === positionsData.STATE_REMOVED) {
    const isStored = (copy.internalId ?? null) !== null
    copy.internalState = isStored ? positionsData.STATE_MODIFIED : positionsData.STATE_NEW
  }
  if (isWear) copy.wearGroup = '6'
  const copies = defaultCopies(part)
  const extendsRepair = isSelected(copies.I) || isSelected(copies['/'])
  if (code === 'E' && configurationData.newRiskExtension && extendsRepair) copy.isExtensionPos = true
}

export function activateTemporaryPosition(
  parts: PartPositions,
  identifier: PartIdentifier,
  code: CodeOrGroup,
  isWear?: boolean,
): void {
  const part = createTemporaryPartPosition(parts, identifier)
  // The group is set before conflicts are removed, so removeConflictingPositions leaves the copies
  // inside the chosen group alone.
  if (isGroupName(code)) {
    part.group = code
    part[code] ??= {} as PositionsInGroup
  } else {
    selectCode(part, identifier, code, isWear)
  }
  removeConflictingPositions(part, identifier, code)
}

export function deactivateTemporaryPosition(parts: PartPositions, identifier: PartIdentifier, code: CodeOrGroup): void {
  const part = parts[keyOf(identifier)]
  // Looks without creating the part. The copy stays in the record as removed, so choosing the code
  // again finds its entries.
  const copy = part && !isGroupName(code) ? defaultCopies(part)[code] : null
  if (copy) copy.internalState = positionsData.STATE_REMOVED
  checkRequiredPositions(part)
}

/** With a repair goes the paint that it did not need, and the protection of the repaired part; with a replacement what it needed. */
export function changeWork(part: PartPosition, change: () => void): void {
  const copies = defaultCopies(part)
  // The repair is noted before the change, since afterwards it may be deselected. If the same copy
  // is still selected, as when a replacement extends it, paint and protection stay.
  const repair = [copies['/'], copies.I].find(isSelected)
  withPaintFollowing(copies, () => withExtensionFollowing(copies, () => withItalianReplacement(copies, change)))
  if (!repair || isSelected(repair)) return
  const unpainted = [copies.L].filter(isNoPaint)
  for (const copy of [...unpainted, ...protectionAlone(copies)]) copy.internalState = positionsData.STATE_REMOVED
  // Who then chooses paint has it at the level that suits the new work.
  for (const paint of unpainted) paint.lacquerLevel = null
}

export function isTemporaryPositionSelected(
  parts: PartPositions,
  identifier: PartIdentifier,
  code: CodeOrGroup,
): boolean {
  // Asking creates the part if need be, so this can fill parts. Codes inside a group are not
  // looked at.
  const part = createTemporaryPartPosition(parts, identifier)
  return isGroupName(code) ? part.group === code : isSelected(defaultCopies(part)[code])
}

/**
 * Stricter than isTemporaryPositionSelected: the record of the group has to exist, too.
 */
export const isGroupSelected = (part: Maybe<PartPosition>, group: PositionGroup): boolean =>
  Boolean(part?.[group]) && part!.group === group

/** What choosing the code or group would take away, the part's present group included. */
export function getConflictingPositionRcs(part: Maybe<PartPosition>, code: CodeOrGroup): CodeOrGroup[] {
  if (!part) return []
  const codes: CodeOrGroup[] = getConflictingRcs(code).filter((other) => isSelected(defaultCopies(part)[other]))
  // The group goes when another group is chosen, or a code that conflicts with it: with hail open,
  // choosing goodwill puts 'hail' last in the result. Group default has no record and is not
  // listed.
  const leavesGroup = part.group !== code && (isGroupName(code) || getConflictingRcs(part.group).includes(code))
  return leavesGroup && groupCopies(part, part.group) ? [...codes, part.group] : codes
}

export const hasConflictingPositions = (part: Maybe<PartPosition>, code: CodeOrGroup): boolean =>
  getConflictingPositionRcs(part, code).length > 0

/** A replacement may extend a repair that stays. */
function isExtension(copies: Copies, one: CodeOrGroup, other: RepairCode): boolean {
  const repair = one === 'E' ? other : other === 'E' ? one : ''
  if (repair !== 'I' && repair !== '/') return false
  return Boolean(copies.E?.isExtensionPos) && !copies[repair]?.isExtensionPos
}

export function removeConflictingPositions(
  part: PartPosition,
  identifier: PartIdentifier,
  code: CodeOrGroup,
  callback?: (identifier: PartIdentifier, code: CodeOrGroup) => void,
): void {
  // The callback gets the chosen code, not the removed one, once for each copy that is deselected.
  const deselect = (copy: RepairPosition): void => {
    copy.internalState = positionsData.STATE_REMOVED
    callback?.(identifier, code)
  }
  const copies = defaultCopies(part)
  // Copies in the present group are searched as well, unless that group is what was chosen.
  const inGroup = part.group === code ? undefined : groupCopies(part, part.group)
  for (const other of getConflictingRcs(code)) {
    const copy = copies[other]
    if (isSelected(copy)) {
      if (isExtension(copies, code, other)) continue
      deselect(copy)
    }
    const groupCopy = inGroup?.[other]
    if (isSelected(groupCopy)) deselect(groupCopy)
  }
}

/** A group whose condition no longer holds is left. */
export function checkRequiredPositions(part: Maybe<PartPosition>): void {
  if (!part || part.group === 'default') return
  // Each inner list needs one selected code among the copies outside the group. Conditions [['I',
  // '/'], ['L']] would hold with '/' and L, but not with L alone; a group without conditions is
  // kept.
  const conditions = requiredRcs[part.group] ?? []
  const holds = conditions.every((codes) => codes.some((code) => isSelected(defaultCopies(part)[code])))
  // Only the name changes; the copies of the group stay in the part.
  if (!holds) part.group = 'default'
}
