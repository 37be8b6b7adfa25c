/** What the files of the dialog share: its elements, its sides and the working copies of its parts. */
import { use } from '../../../modules.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { isSelected } from '../../model/positionsData.ts'
import type { Dvn, Maybe, PartPosition, PositionGroup, RepairCode, SelectablePart } from '../../model/records.ts'
import { dialog, type Side } from './types.ts'

/** Other dialogs may show the same ids. */
export const find = <E extends HTMLElement>(id: string): E | null =>
  dialog.$dialog?.querySelector<E>(`#${CSS.escape(id)}`) ?? null

/** Ticked work is an entry like any other: the dialog asks before it is lost. */
export const noteEntry = (): void => void dialog.$dialog?.dispatchEvent(new Event('input'))

/** The place for the fields. What comes next begins at its top, however far the user had scrolled. */
export function clearDetail(): HTMLElement {
  const detail = find('zidAdExtSelDetail')!
  detail.replaceChildren()
  detail.scrollTop = 0
  return detail
}

/** Parts come as numbers and as texts; 0 is none. */
export const toDvn = (dvn: unknown): Dvn | null => Number(dvn ?? 0) || null

export const sideOf = (dvn: Maybe<Dvn>): Side => (dvn === dialog.dvnLeft ? 'Left' : 'Right')
export const partOf = (dvn: Maybe<Dvn>): SelectablePart | null => dialog[`part${sideOf(dvn)}`]

/** The sides that show their tabs: those with repair codes, or the only part there is. */
export function shownSides(): { left: boolean; right: boolean } {
  const { partCount, dvnLeft, dvnRight, rcsLeft, rcsRight } = dialog
  if (partCount === 2) return { left: true, right: true }
  const isLeft = dvnLeft !== null && (Boolean(rcsLeft?.length) || !rcsRight?.length || dvnRight === null)
  return { left: isLeft, right: !isLeft }
}

export const copiesOf = (dvn: Dvn): PartPosition =>
  use('zod.controller.positionsController').createTemporaryPartPosition(dialog.positions, dvn)

/** "/" has another meaning in selectors. */
export const idPart = (code: CodeOrGroup): string => code.replace('/', '_')

export const isCode = (name: Maybe<CodeOrGroup>): name is RepairCode => name?.length === 1

/** Shows the fields of a repair code or group without selecting it. */
export function showTab(dvn: Dvn, name: CodeOrGroup): void {
  if (isCode(name)) dialog._activateRcTab(dvn, name)
  else dialog._activateGroupTab(name as PositionGroup, dvn)
}

/** The open fields of paint whose level follows other work would bring the former one back. Answers whether they were drawn anew. */
export function redrawingPaint(change: () => void): boolean {
  const { position } = dialog
  const { lacquerLevel, piezasOP } = position ?? {}
  change()
  const isSameLevel = position?.lacquerLevel === lacquerLevel && position?.piezasOP === piezasOP
  if (!isSelected(position) || isSameLevel) return false
  showTab(Number(position.processNumber), position.repairCode!)
  return true
}
