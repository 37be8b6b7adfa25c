/** Where a finger was last, browsers go on to report a mouse that enters whatever comes there. */
export const lastPointer = { isFinger: false }

// Calculations that never see a page import this too.
for (const type of ['pointerdown', 'pointermove'] as const)
  globalThis.addEventListener?.(type, ({ pointerType }) => void (lastPointer.isFinger = pointerType === 'touch'), {
    capture: true,
    passive: true,
  })
