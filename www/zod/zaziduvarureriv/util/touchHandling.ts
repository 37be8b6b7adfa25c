/*
 * Connects the main drawing to svg-pan-zoom and feeds it with the gestures that recogniseGestures
 * finds. init() attaches to the drawing present at that moment, so it must run again when another
 * one takes its place. One abort signal ties all listeners to the life of the library's instance.
 * Disabling keeps everything attached and only lets gestures pass without effect.
 */
import svgPanZoom from 'svg-pan-zoom'
import { recogniseGestures } from './touchHandling/gestures.ts'

type PanZoom = ReturnType<typeof svgPanZoom>

const panelId = 'zidAdMainSvg'

let attached: { panZoom: PanZoom; drawing: SVGSVGElement } | null = null
let isEnabled = false

function refreshSVG(drawing: SVGSVGElement, panZoom: PanZoom): void {
  const panel = document.getElementById(panelId)
  if (!panel) return
  drawing.setAttribute('width', String(panel.clientWidth))
  drawing.setAttribute('height', String(panel.clientHeight))
  // A viewBox would scale the content once more, on top of the transform that the library sets.
  drawing.removeAttribute('viewBox')
  // Else it would go on zooming at the middle of the old size.
  panZoom.resize()
}

function followGestures(drawing: SVGSVGElement, panZoom: PanZoom, signal: AbortSignal): void {
  // The part of the pan already applied. Gestures report the whole way from the start but panBy
  // wants a step: 10, 20, 30 become three steps of 10.
  let panned = { x: 0, y: 0 }
  let initialZoom = 1
  recogniseGestures(
    drawing,
    {
      panStart: () => (panned = { x: 0, y: 0 }),
      pan(x, y) {
        if (isEnabled) panZoom.panBy({ x: x - panned.x, y: y - panned.y })
        // Kept up to date while disabled too, so that enabling in mid-pan doesn't make the drawing
        // jump.
        panned = { x, y }
      },
      pinchStart: () => (initialZoom = panZoom.getZoom()),
      pinch: (scale) => isEnabled && panZoom.zoom(initialZoom * scale),
      doubleTap: () => isEnabled && panZoom.zoomIn().center(),
    },
    signal,
  )
  // preventDefault has no effect in a passive listener, so this one is declared as not passive.
  drawing.addEventListener('touchmove', (event) => isEnabled && event.preventDefault(), { signal, passive: false })
}

/** While the gestures rest, a finger on the drawing scrolls the page. */
function setEnabled(enabled: boolean): void {
  isEnabled = enabled
  attached?.drawing.style.setProperty('touch-action', enabled ? 'none' : null)
}

/** Pan and zoom of the main drawing by gestures, for a page that has no viewer with its own. */
export const touchHandling = {
  init(): void {
    touchHandling.destroy()
    const drawing = document.querySelector<SVGSVGElement>(`#${panelId} > svg`)
    if (!drawing) return
    const listeners = new AbortController()
    const panZoom = svgPanZoom(drawing, {
      zoomEnabled: true,
      zoomScaleSensitivity: 0.05,
      minZoom: 0.5,
      maxZoom: 8,
      controlIconsEnabled: false,
      fit: false,
      center: true,
      dblClickZoomEnabled: false,
      customEventsHandler: {
        haltEventListeners: ['touchstart', 'touchend', 'touchmove', 'touchleave', 'touchcancel'],
        // The library calls this while it is still being created, when panZoom has no value yet;
        // hence the instance from the argument.
        init: ({ instance }) => followGestures(drawing, instance, listeners.signal),
        // Runs when the library's instance is destroyed, and ends the gesture, touchmove and
        // resize listeners together.
        destroy: () => listeners.abort(),
      },
    })
    addEventListener('resize', () => refreshSVG(drawing, panZoom), { signal: listeners.signal })
    attached = { panZoom, drawing }
    setEnabled(true)
  },

  destroy(): void {
    attached?.drawing.style.removeProperty('touch-action')
    attached?.panZoom.destroy()
    attached = null
  },

  disable(): void {
    // These switches govern the library's own mouse handling; the gestures obey isEnabled.
    attached?.panZoom.disableDblClickZoom().disableZoom().disablePan().disableMouseWheelZoom()
    setEnabled(false)
  },

  enable(): void {
    attached?.panZoom.enableDblClickZoom().enableZoom().enablePan().enableMouseWheelZoom()
    setEnabled(true)
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.touchHandling': typeof touchHandling
  }
}
