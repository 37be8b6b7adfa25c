/** The parts that an image shows, and the ways of assigning further ones. */
import { message } from '../../global/zavInstance.ts'
import { configurationData } from '../model/configurationData.ts'
import type { ImageId } from '../model/imageData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { zodImageData } from '../model/zodImageData.ts'

/** Stands in the place of a part for the images that have none. */
export const wholeCase = -123456789

export const dvnsOfImage = (id: ImageId): Dvn[] =>
  (zodImageData.dvnsById[id] ?? []).map(Number).filter((dvn) => dvn !== wholeCase)

/** The description of a pair holds the names of both sides. */
export function partName(dvn: Dvn): string {
  const { desc, dvnRight } = selectablePartsData.partsByDvn[dvn] ?? {}
  const [left = '', right = left] = (desc ?? '').split('@')
  return dvn === dvnRight ? right : left
}

export const partLabel = (dvn: Dvn): string => `${dvn} ${partName(dvn)}`.trim()

/** With the side, where the part has two and one name for both. */
export function sidedPartLabel(dvn: Dvn): string {
  const part = selectablePartsData.partsByDvn[dvn]
  if (!part?.dvnRight || part.desc?.includes('@')) return partLabel(dvn)
  return `${partLabel(dvn)} ${message(dvn === part.dvnLeft ? 'zozavarudu.lbl.left' : 'zozavarudu.lbl.right')}`
}

const hasEntries = (record: object): boolean => Object.keys(record).length > 0

const ways = [
  {
    command: 'assignImageExisting',
    label: 'zozavarudu.lbl.assignImageExisting',
    isPossible: () => hasEntries(positionsData.positionsByProcessNumber) || hasEntries(zodImageData.idsByDvn),
  },
  {
    command: 'assignImageSelect',
    label: 'zozavarudu.lbl.assignImageSelect',
    // A hail drawing has no selection of several parts.
    isPossible: () => layoutData.currentGroup > 0 && layoutData.currentGroup < configurationData.firstHailGroup,
  },
] as const

/** Those that can be taken now; `command` is an operation of the event coordinator. */
export const waysToAssign = () => ways.filter(({ isPossible }) => !configurationData.readOnly && isPossible())
