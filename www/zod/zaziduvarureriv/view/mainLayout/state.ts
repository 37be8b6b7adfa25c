/*
 * Gives the layout its starting values and a few sizes that depend on the device; the -1 stands
 * for a window not yet measured.
 */
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { MainLayout } from './types.ts'

/**
 * Needs both touch and a named style other than the default; the toolbar buttons then measure 52
 * instead of 36.
 */
const isLargeTouchLook = (): boolean =>
  browserData.touch && Boolean(browserData.style) && browserData.style !== 'default'

/** The sizes are those of the style sheet. */
export const state = {
  windowWidth: -1,
  windowHeight: -1,
  windowTop: 0,
  borderSize: 1,
  dividerSize: 7,
  isFullscreen: false,
  screenType: null,
  dragging: false,
  sideBySide: false,
  resizeCheckTimer: null,
  visibleConstGroupDropdown: null,
  tootipExists: false,
  oldConstGroupsTop: null,

  getToolbarButtonSize: () => (isLargeTouchLook() ? 52 : 36),
  getToolbarDropdownButtonSize: (): number => state.getToolbarButtonSize(),
  getToolbarDropdownArrowSize: () => 16,
  saveLayout: () => layoutData.save(),
} satisfies Partial<MainLayout>
