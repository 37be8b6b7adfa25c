/** Where a finger was last, browsers go on to report a mouse that enters whatever comes there. */
export const lastPointer = { isFinger: false }

for (const type of ['pointerdown', 'pointermove'] as const)
  window.addEventListener(type, ({ pointerType }) => void (lastPointer.isFinger = pointerType === 'touch'), {
    capture: true,
    passive: true,
  })
