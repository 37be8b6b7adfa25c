import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import type { Dvn, Maybe, PositionGroup, RepairCode, RepairPosition } from '../records.ts'
import { isSelected, store, type PositionsByCode } from './store.ts'

type Part = Maybe<Dvn | string>

/** Positions that stand in the contract without being work on it. */
const unpaidTypes: readonly InputType[] = [inputTypes.REMOVED, inputTypes.PM_NOTALLOWED]

const dvnOf = (part: Part): Dvn => Number(part ?? 0)
const isSameText = (a: Maybe<string>, b: Maybe<string>): boolean =>
  Boolean(a && b) && a!.toUpperCase() === b!.toUpperCase()

export function getPositionByDvnAndRc(dvn: Part, repairCode: Maybe<RepairCode>): RepairPosition | null {
  return store.positionsByProcessNumber[dvnOf(dvn)]?.[repairCode ?? ''] ?? null
}

export function getManPositionsByDesc(description: Maybe<string>): PositionsByCode | null {
  return store.manPositionsByName[(description ?? '').toUpperCase()] ?? null
}

/** All that stands under the number of the part, or under the description of a line without one. */
export function getPositionsAt({ processNumber, processName }: RepairPosition): PositionsByCode {
  return (
    (dvnOf(processNumber) ? store.positionsByProcessNumber[processNumber!] : getManPositionsByDesc(processName)) ?? {}
  )
}

export function getManPositionByDescAndRc(
  description: Maybe<string>,
  repairCode: Maybe<RepairCode>,
): RepairPosition | null {
  return getManPositionsByDesc(description)?.[repairCode ?? ''] ?? null
}

export function getPosition(
  dvn: Part,
  repairCode: Maybe<RepairCode>,
  description?: Maybe<string>,
): RepairPosition | null {
  return dvnOf(dvn) ? getPositionByDvnAndRc(dvn, repairCode) : getManPositionByDescAndRc(description, repairCode)
}

function isAt(position: RepairPosition, dvn: Part, description: Maybe<string>, repairCode: Maybe<RepairCode>): boolean {
  if ((position.repairCode ?? null) !== (repairCode ?? null)) return false
  return dvnOf(dvn)
    ? dvnOf(position.processNumber) === dvnOf(dvn)
    : !dvnOf(position.processNumber) && isSameText(position.processName, description)
}

/** Kinds that share an index share its places: the answer may be of another kind than the one asked for. */
export function findPosition(
  type: InputType,
  dvn: Part,
  description: Maybe<string>,
  repairCode: Maybe<RepairCode>,
): RepairPosition | null {
  if (dvnOf(dvn) && store.typesWithDvn.includes(type)) return getPositionByDvnAndRc(dvn, repairCode)
  if (!dvnOf(dvn) && store.typesWithManualPos.includes(type)) return getManPositionByDescAndRc(description, repairCode)
  return store.positionsByInputType[type]?.find((position) => isAt(position, dvn, description, repairCode)) ?? null
}

/** Whether there is a position of exactly that kind. The last argument is for tables that list only what is in use. */
export function doesPositionExist(
  type: InputType,
  dvn: Part,
  description: Maybe<string>,
  repairCode: Maybe<RepairCode>,
  _inUse?: boolean,
): boolean {
  return (store.positionsByInputType[type] ?? []).some(
    (position) => position.type === type && isSelected(position) && isAt(position, dvn, description, repairCode),
  )
}

/** The stored counterpart of a position that comes from outside. */
export function getExistingPosition(position: RepairPosition): RepairPosition | null {
  const { type, processNumber, processName, repairCode } = position
  const dvn = dvnOf(processNumber)
  if (dvn && store.typesWithDvn.includes(type)) return getPositionByDvnAndRc(dvn, repairCode)
  if (!dvn && store.typesWithManualPos.includes(type)) return getManPositionByDescAndRc(processName, repairCode)
  // Their lists may hold one number or description with several codes, each a position of its own.
  if (type === inputTypes.IFL || type === inputTypes.TREATMENT) return findPosition(type, dvn, processName, repairCode)
  if (type === inputTypes.OPEL_GOODWILL) {
    const actions = store.goodwillPositionsByProcessNumber[dvn] ?? []
    return actions.find((action) => isSameText(action.processName, processName)) ?? null
  }
  const isSame = (stored: RepairPosition): boolean =>
    (dvn !== 0 && dvnOf(stored.processNumber) === dvn) || isSameText(stored.processName, processName)
  return store.positionsByInputType[type]?.find(isSame) ?? null
}

export function checkForDuplicate({ internalId, processNumber, processName, repairCode }: RepairPosition): boolean {
  const hasDvn = processNumber !== null && processNumber !== undefined
  const stored = hasDvn
    ? getPositionByDvnAndRc(processNumber, repairCode)
    : getManPositionByDescAndRc(processName, repairCode)
  return stored !== null && stored.internalId !== internalId
}

/** Serial numbers in brackets may have more digits than a number holds. */
const nextDescription = (description: string): string =>
  /\(\d+\)$/.test(description)
    ? description.replace(/\d+(?=\)$)/, (number) => String(BigInt(number) + 1n))
    : `${description} (2)`

/** The description with a number behind it when it is taken: "Door (2)". */
export function checkManualDescription(description: string, repairCode: Maybe<RepairCode>, isHail?: boolean): string {
  const isTaken = (name: string): boolean =>
    isHail
      ? findPosition(inputTypes.HAIL_DAMAGE, null, name, 'I') !== null
      : findPosition(inputTypes.MANUAL, null, name, repairCode) !== null
  let name = description
  while (isTaken(name)) name = nextDescription(name)
  return name
}

export function doesCommonPositionExist(dvn: Part, repairCode: RepairCode | PositionGroup): boolean {
  const has = (code: RepairCode, ...types: InputType[]): boolean => {
    const position = getPositionByDvnAndRc(dvn, code)
    return isSelected(position) && types.includes(position.type)
  }
  if (repairCode === 'goodwill') return Boolean(store.goodwillPositionsByProcessNumber[dvnOf(dvn)])
  if (repairCode === 'hail') return has('I', inputTypes.HAIL_DAMAGE) || has('E', inputTypes.HAIL_DAMAGE)
  return has(repairCode, inputTypes.GRAPHICAL, inputTypes.ADDITIONAL)
}

/** Every part with positions or goodwill positions. */
export function getSelectedProcessNumbers(): Dvn[] {
  const { positionsByProcessNumber, goodwillPositionsByProcessNumber } = store
  return [
    ...new Set(
      [...Object.keys(positionsByProcessNumber), ...Object.keys(goodwillPositionsByProcessNumber)].map(Number),
    ),
  ]
}

/** Every part that is replaced, as far as that is certain. */
export function getReplacedProcessNumbers(): Dvn[] {
  const dvns = store.currentPositions
    .filter(({ type, isExtensionPos }) => !isExtensionPos && !unpaidTypes.includes(type))
    .filter(({ repairCode }) => repairCode === 'E')
    .map(({ processNumber }) => dvnOf(processNumber))
  return [...new Set(dvns.filter((dvn) => dvn > 0))]
}

export function getHailProcessNumbers(withReplacement?: boolean): Dvn[] {
  const positions = store.positionsByInputType[inputTypes.HAIL_DAMAGE] ?? []
  const dvns = positions
    .filter(({ repairCode }) => withReplacement || repairCode === 'I')
    .map(({ processNumber }) => dvnOf(processNumber))
  return [...new Set(dvns.filter((dvn) => dvn !== 0))]
}

export function getItaliaAddPosByPartNo(partNumber: Maybe<string>): RepairPosition | null {
  const positions = store.positionsByInputType[inputTypes.ITALIA_POST_CALC] ?? []
  return positions.findLast((position) => position.partNumber === partNumber) ?? null
}
