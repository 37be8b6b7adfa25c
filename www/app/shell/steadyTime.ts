const offset = Date.now() - performance.now()

/** Milliseconds as `Date.now()` counts them, by a clock that goes on evenly when that of the device is set. */
export const steadyTime = (): number => Math.round(offset + performance.now())
