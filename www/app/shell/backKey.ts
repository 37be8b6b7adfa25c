import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { useBackButton } from '@ionic/vue'
import type { AppState } from './appState.ts'
import type { Navigation } from './navigation.ts'

/** There is nothing to go back to from here: the key leaves the app. */
const firstPages = ['auth.login', 'inner.dashboard']

const openOverlay = ['ion-modal', 'ion-loading', 'ion-action-sheet', 'ion-popover']
  .map((name) => `${name}:not(.overlay-hidden)`)
  .join()

interface Needs {
  state: Pick<AppState, 'sideMenuOpen' | 'isPartSelectionOpen'>
  navigation: Pick<Navigation, 'current' | 'router'>
}

/**
 * The back key of Android devices. Ionic closes dialogs and menus with it; one that stays has to be answered first. Otherwise the key
 * goes back a page.
 */
export function followBackKey({ state, navigation }: Needs, leaveApp = () => App.minimizeApp()): void {
  const report = (error: unknown) => console.error('The back key failed', error)
  // As long as nobody listens, Android goes back a page by itself, whatever is open above it.
  if (Capacitor.isNativePlatform()) App.addListener('backButton', () => {}).catch(report)
  useBackButton(0, () => {
    if (state.isPartSelectionOpen || document.querySelector(openOverlay)) return
    if (state.sideMenuOpen) state.sideMenuOpen = false
    else if (firstPages.includes(navigation.current)) leaveApp().catch(report)
    else navigation.router.back()
  })
}
