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

const entryUpTo = (percent: number): number | undefined => percentages.findLast((entry) => entry <= percent)

function near(percent: number): Zoom {
  const applied = Math.max(Math.floor(percent), step)
  const kept = applied - (applied % step)
  return { applied, kept, entry: kept < 125 ? entryUpTo(kept) : undefined }
}

/** Only the height counts. */
export const fitted = (room: number, photoHeight: number): Zoom => near((100 * room) / photoHeight)

/** `fitting` percent show the whole photo. A small one is not blown up. */
export const whole = (fitting: number): Zoom => near(Math.min(fitting, 100))
