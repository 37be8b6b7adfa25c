import type { SvgHelper } from '../../util/svgHelper.ts'

/** What toolbars and menus ask of a drawing. Without one on the screen nothing happens. */
export const viewerCommands = (viewer: () => SvgHelper | null) => ({
  updateHighlights: (): void => viewer()?.updateHighlights(),
  updateImageFlags: (): void => viewer()?.updateImageFlags(),
  scrollToTop: (): void => viewer()?.scrollToTop(),
  scrollToBottom: (): void => viewer()?.scrollToBottom(),
  fitToScreen: (): void => viewer()?.fitToScreen(),
  zoomIn: (): void => viewer()?.zoomIn(),
  zoomOut: (): void => viewer()?.zoomOut(),
})
