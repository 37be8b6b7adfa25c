/*
 * Puts the main layout together from its parts. Parts such as dragging and the dividers take the
 * same `mainLayout` object from types.ts and call one another through it, so it is also where they
 * share state. Their members are on it once this module has run, and a call made earlier would
 * find nothing there.
 */
import { dividers } from './mainLayout/dividers.ts'
import { dragging } from './mainLayout/dragging.ts'
import { firstFocus } from './mainLayout/firstFocus.ts'
import { floatingWindows } from './mainLayout/floatingWindows.ts'
import { fullScreen } from './mainLayout/fullScreen.ts'
import { galleries } from './mainLayout/galleries.ts'
import { groupBar } from './mainLayout/groupBar.ts'
import { groupMoves } from './mainLayout/groupMoves.ts'
import { groups } from './mainLayout/groups.ts'
import { layoutPass } from './mainLayout/layoutPass.ts'
import { limits } from './mainLayout/limits.ts'
import { loaderFrame } from './mainLayout/loaderFrame.ts'
import { mainArea } from './mainLayout/mainArea.ts'
import { noPanels } from './mainLayout/panels.ts'
import { placement } from './mainLayout/placement.ts'
import { popups } from './mainLayout/popups.ts'
import { resizing } from './mainLayout/resizing.ts'
import { resultBar } from './mainLayout/resultBar.ts'
import { resultDividers } from './mainLayout/resultDividers.ts'
import { showing } from './mainLayout/showing.ts'
import { sideBySide } from './mainLayout/sideBySide.ts'
import { start } from './mainLayout/start.ts'
import { state } from './mainLayout/state.ts'
import { titleButtons } from './mainLayout/titleBars.ts'
import { tooltips } from './mainLayout/tooltips.ts'
import { mainLayout, type MainLayout } from './mainLayout/types.ts'

// Filled in place, because the parts already hold a reference to this object and would not see a
// new one. Where two spreads have the same name, the later one wins. The values of `state` are
// copied here, so later changes live on `mainLayout` and not in `state`. `satisfies` makes a
// member that no part supplies a compile error.
Object.assign(mainLayout, {
  ...noPanels(),
  ...state,
  ...start,
  ...showing,
  ...titleButtons,
  ...resizing,
  ...limits,
  ...layoutPass,
  ...mainArea,
  ...sideBySide,
  ...groups,
  ...groupBar,
  ...groupMoves,
  ...floatingWindows,
  ...placement,
  ...dragging,
  ...dividers,
  ...resultBar,
  ...resultDividers,
  ...galleries,
  ...firstFocus,
  ...popups,
  ...tooltips,
  ...fullScreen,
  ...loaderFrame,
} satisfies MainLayout)

/**
 * Importing from here also runs the assignment above, which an import from types.ts does not.
 */
export { mainLayout }
export type { DragData, MainLayout, Offsets } from './mainLayout/types.ts'

/**
 * Types alone: this lets code that names the module by its id get `MainLayout` as its type.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.view.mainLayout': MainLayout
  }
}
