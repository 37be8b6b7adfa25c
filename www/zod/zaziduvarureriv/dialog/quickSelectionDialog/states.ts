/** What the parts of the table have at the moment, and the boxes that show it. */
import { message } from '../../../global/zavInstance.ts'
import { isGroupName, type CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import {
  defaultCopies,
  groupCopies,
  isSelected,
  type Copies,
} from '../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, GraphicEntry, Maybe, RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { extendedCodes, whyUnavailable } from './offer.ts'
import { dialog, isImageMode, type RowSide, type SideGroup } from './types.ts'

/** The positions of a part by code, those of its hail damage among them: the working copies if there are any, else the stored. */
export function positionsOf(dvn: Maybe<Dvn>): Copies {
  const part = dialog.positions[dvn ?? 0]
  if (!part) return positionsData.positionsByProcessNumber[dvn ?? 0] ?? {}
  const hail = part.group === 'hail' ? groupCopies(part, 'hail') : null
  const ofHail = Object.entries(hail ?? {}).filter(([, copy]) => isSelected(copy))
  return Object.fromEntries([...Object.entries(defaultCopies(part)), ...ofHail].filter(([code]) => !isGroupName(code)))
}

export const getCurrentPosition = (dvn: Dvn, rc: CodeOrGroup): Maybe<RepairPosition> => positionsOf(dvn)[rc]

const isLacquer = (rc: CodeOrGroup): boolean => rc === 'L' || rc === 'M'
const isHail = (position: Maybe<RepairPosition>): boolean =>
  isSelected(position) && position.type === inputTypes.HAIL_DAMAGE

export function checkPosRcExists(dvn: Dvn, rc: CodeOrGroup): boolean {
  if (rc === 'goodwill') {
    const part = dialog.positions[dvn]
    return part ? part.group === rc : positionsData.doesCommonPositionExist(dvn, rc)
  }
  if (rc === 'hail') return Object.values(positionsOf(dvn)).some(isHail)
  const position = getCurrentPosition(dvn, rc)
  return isSelected(position) && (position.type === inputTypes.GRAPHICAL || (isLacquer(rc) && isHail(position)))
}

export function checkPosRcDisabled(dvn: Dvn, rc: CodeOrGroup): boolean {
  const positions = positionsOf(dvn)
  // The paint of a hail repair is entered with the hail damage.
  if (isLacquer(rc) && vehicleDependentData.dataCountry.trim() !== 'CH' && isHail(positions.I)) return true
  // A position of another kind holds the place. Its box is empty, and a tick must not delete it.
  const position = positions[rc]
  return isSelected(position) && position.type !== inputTypes.GRAPHICAL && !isHail(position)
}

export const isChecked = (dvn: Dvn): boolean =>
  isImageMode() ? dialog.imageDvns.has(dvn) : checkPosRcExists(dvn, dialog.selectedRc)

export const isLocked = (dvn: Dvn): boolean => configurationData.readOnly || checkPosRcDisabled(dvn, dialog.selectedRc)

export function sidesOfRow(row: number): [RowSide, RowSide] {
  const entry = dialog.shownEntries[row]!
  return [
    { entry, row, side: entry.dvn2 ? 'Left' : 'Single', dvn: Number(entry.dvn ?? 0), codes: entry.rcsLeft ?? [] },
    { entry, row, side: 'Right', dvn: Number(entry.dvn2 ?? 0), codes: entry.rcsRight ?? [] },
  ]
}

export function hasBox({ entry, dvn, codes }: RowSide): boolean {
  if (dialog.suppressCheckboxes || !dvn || codes.length === 0 || whyUnavailable(entry)) return false
  return dialog.type === 'hail' || extendedCodes(codes, dvn).includes(dialog.selectedRc)
}

export const sideName = (side: SideGroup): string => message(`zozavarudu.lbl.${side.toLowerCase()}`)

/** The one name of both sides, also where it is written "Door left@Door right"; null where they are different things. */
export function sharedName({ desc }: GraphicEntry): string | null {
  const [left = '', right] = (desc ?? '').split('@').map((half) => half.trim())
  if (right === undefined) return left
  const name = left.replace(` ${sideName('Left')}`, '')
  return name === right.replace(` ${sideName('Right')}`, '') ? name : null
}

/** Sides that are different things count as parts of their own. */
export const groupOf = ({ entry, side }: RowSide): SideGroup =>
  entry.dvn && entry.dvn2 && sharedName(entry) !== null ? side : 'Single'

export function getPartLabel({ entry, side }: RowSide): string {
  const name = entry.desc ?? ''
  if (!entry.dvn || !entry.dvn2) return name
  const cut = name.indexOf('@')
  if (cut < 0) return `${name} ${sideName(side)}`
  return (side === 'Right' ? name.slice(cut + 1) : name.slice(0, cut)).trim()
}
