import { watchDragAndZoom } from '../../../global/widgets/dragZoom.ts'
import type { ImgImage } from '../imgImage.ts'

const longPress = 800
/** Window pixels within which a click hits a corner; a finger is less exact than a mouse. */
const reachOf = ({ pointerType }: PointerEvent): number => (pointerType === 'touch' ? 20 : 5)

/** Clicks set the points of a shape, and a drag scrolls; with the pen it draws. */
export function followPointer(panel: HTMLElement, image: ImgImage): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The press whose click is still to come. */
  let pending: PointerEvent | null = null
  const isPen = () => image.currAction === 'pen'

  function click(at: PointerEvent): void {
    clearTimeout(timer)
    if (pending) image.click(at.clientX, at.clientY, reachOf(at))
    pending = null
  }

  watchDragAndZoom(panel, {
    mayScroll: () => !isPen(),
    zoom: (isIn) => (isIn ? image.zoomIn() : image.zoomOut()),
    press(event) {
      pending = event
      if (isPen()) image.startStroke(event.clientX, event.clientY)
      else if (event.pointerType === 'touch') timer = setTimeout(click, longPress, event)
    },
    move(event, isPressed) {
      const isRightButton = isPressed && pending?.button === 2
      if (!isRightButton && (isPen() || event.pointerType !== 'touch')) image.moveTo(event.clientX, event.clientY)
    },
    release(event) {
      if (event.pointerType !== 'touch') click(event)
      else if (!isPen()) click(pending ?? event)
      // A finger that only brushes the photo leaves no dot.
      else if (image.currPoints.length > 1) click(event)
      else image.abandon()
    },
    cancel() {
      clearTimeout(timer)
      pending = null
      if (isPen()) image.abandon()
    },
  })
}
