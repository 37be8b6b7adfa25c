import { onScopeDispose } from 'vue'

/** Who was away for less has hardly worked on the case elsewhere. */
const longEnough = 30_000

/** A frame of the page, which may have the focus, belongs to it. */
export const isUserHere = (): boolean => document.visibilityState !== 'hidden' && document.hasFocus()

interface Absence {
  onLeave?(): void
  onReturn(): void
}

/** Tells when the user leaves the window, and when he is back after a while: the screen was locked, or he has used another window. */
export function useAbsence({ onLeave, onReturn }: Absence): void {
  /** Other clocks may stand still while the device sleeps. */
  let leftAt: number | undefined

  function look(): void {
    const isHere = isUserHere()
    if (!isHere && leftAt === undefined) {
      leftAt = Date.now()
      onLeave?.()
    }
    if (!isHere || leftAt === undefined) return
    const isLong = Date.now() - leftAt >= longEnough
    leftAt = undefined
    if (isLong) onReturn()
  }
  /** The focus has not arrived anywhere yet when the window is told that it goes. */
  const lookSoon = (): unknown => setTimeout(look)
  document.addEventListener('visibilitychange', look)
  for (const name of ['focus', 'blur']) addEventListener(name, lookSoon)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', look)
    for (const name of ['focus', 'blur']) removeEventListener(name, lookSoon)
  })
}
