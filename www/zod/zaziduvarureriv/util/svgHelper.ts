/*
 * Builds a viewer by merging a starting state, a panel element, three callbacks and several groups
 * of methods into one flat object. The methods reach the state and each other through `this`, as
 * addSelectionPoint does when it calls drawSelection, so they have to be called on the viewer and
 * not detached from it.
 */
import '../css/graphics.css'
import { areaSelection } from './svgHelper/areaSelection.ts'
import { highlights } from './svgHelper/highlights.ts'
import { hitTesting } from './svgHelper/hitTesting.ts'
import { hovering } from './svgHelper/hovering.ts'
import { labels } from './svgHelper/labels.ts'
import { lookups } from './svgHelper/lookups.ts'
import { marks } from './svgHelper/marks.ts'
import { overlays } from './svgHelper/overlays.ts'
import { pinching } from './svgHelper/pinching.ts'
import { pointer } from './svgHelper/pointer.ts'
import { preparing } from './svgHelper/preparing.ts'
import { selection } from './svgHelper/selection.ts'
import { showing } from './svgHelper/showing.ts'
import { sizing } from './svgHelper/sizing.ts'
import { initialState } from './svgHelper/state.ts'
import { touching } from './svgHelper/touching.ts'
import type { SvgHelper, ViewerCallbacks } from './svgHelper/viewer.ts'

export type { SvgHelper } from './svgHelper/viewer.ts'

/** Makes viewers of vehicle drawings; each presenter has one for its own panel. */
export const svgHelper = {
  getInstance(
    element: HTMLElement,
    clickFunction: ViewerCallbacks['clickFunction'],
    rightClickFunction: ViewerCallbacks['rightClickFunction'],
    mouseOverFunction: ViewerCallbacks['mouseOverFunction'],
  ): SvgHelper {
    // Later spreads win, so a method group that reuses a name from the state or from an earlier
    // group replaces it silently.
    return {
      ...initialState(),
      element,
      clickFunction,
      rightClickFunction,
      mouseOverFunction,
      ...showing,
      ...preparing,
      ...sizing,
      ...pointer,
      ...touching,
      ...pinching,
      ...hovering,
      ...overlays,
      ...hitTesting,
      ...lookups,
      ...areaSelection,
      ...selection,
      ...highlights,
      ...labels,
      ...marks,
    }
  },
}

declare module '../../modules.ts' {
  // Declaration merging gives this key its type and adds nothing at run time.
  interface Modules {
    'zod.util.svgHelper': typeof svgHelper
  }
}
