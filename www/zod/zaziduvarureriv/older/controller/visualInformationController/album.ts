import type { Sketch } from '../../../../global/drawing/sketch.ts'
import { wholeVehicle } from '../../model/zodClass.ts'
import type { ImageEntry } from '../../visualInformation/records.ts'

const prefix = 'data:image/jpeg;base64,'
export const addressOf = (data: string): string => prefix + data
export const dataOf = (address: string): string => address.slice(prefix.length)

export const newEntry = (name: string, data: string): ImageEntry => ({
  id: '-1',
  name,
  data,
  deleted: 'false',
  send: 'true',
  dvn: wholeVehicle,
  dataModified: 'false',
})

/** Empty for what can't be read. */
export function entriesIn(json: string | undefined): ImageEntry[] {
  try {
    const list: unknown = JSON.parse(json ?? '')
    return Array.isArray(list) ? (list as ImageEntry[]) : []
  } catch {
    return []
  }
}

export const isAllowedName = (name: string): boolean => /\.(jpe?g|png|gif)$/i.test(name)

/** The photos of one opening of the dialog. A removed one stays in the list, so that an index never shifts. */
export class Album {
  readonly sourceArray: ImageEntry[] = []
  selIndex = 0
  /** The photo on the canvas, with its entry as it was before anything was drawn. Null while one is being loaded. */
  shown: { sketch: Sketch; index: number; original: ImageEntry } | null = null

  get hasChanges(): boolean {
    return this.sourceArray.some(({ id, deleted, dataModified }) =>
      id === '-1' ? deleted !== 'true' : deleted === 'true' || dataModified === 'true',
    )
  }

  /** The index of the nearest photo before or after the current one. */
  neighbour(step: -1 | 1): number | undefined {
    const present = this.sourceArray.flatMap(({ data }, index) => (data ? [index] : []))
    return step < 0
      ? present.findLast((index) => index < this.selIndex)
      : present.find((index) => index > this.selIndex)
  }

  /** Writes the canvas into the entry that it shows. A photo without drawings keeps its bytes: every encoding costs detail. */
  saveData(): void {
    if (!this.shown) return
    const { sketch, index, original } = this.shown
    this.sourceArray[index] = sketch.isModified
      ? { ...original, data: dataOf(sketch.toJpeg()), dataModified: 'true' }
      : original
  }

  removeCurrent(): void {
    this.shown = null
    this.sourceArray[this.selIndex] = { ...this.sourceArray[this.selIndex]!, data: null, deleted: 'true' }
  }
}
