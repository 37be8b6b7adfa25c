/** The zoom of the visual information, in whole percent. */
export const percentages = [5, 10, 15, 20, 25, 50, 75, 100, 125, 150, 175, 200, 225, 250] as const

const step = 5
const most = 250

export interface Zoom {
  /** What is shown. */
  applied: number
  /** From where the next step goes. */
  kept: number
  /** The entry to choose in the drop-down; without one it stays as it is. */
  entry?: number
}

export const zoomAt = (percent: number): Zoom => ({
  applied: percent,
  kept: percent,
  entry: percentages.find((entry) => entry === percent),
})

export const zoomedIn = (percent: number): Zoom => zoomAt(Math.min(percent + step, most))
export const zoomedOut = (percent: number): Zoom => zoomAt(Math.min(Math.max(percent - step, step), most))

export const entryUpTo = (percent: number): number | undefined => percentages.findLast((entry) => entry <= percent)

/** Only the height counts. */
export function fitted(room: number, photoHeight: number): Zoom {
  const applied = Math.max(Math.floor((100 * room) / photoHeight), step)
  const kept = applied - (applied % step)
  return { applied, kept, entry: kept < 125 ? entryUpTo(kept) : undefined }
}
