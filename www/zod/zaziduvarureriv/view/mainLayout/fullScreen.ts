/*
 * Switches the main panel to full screen and back, and keeps the button's picture and title in
 * step. Switching only asks the browser; `showFullscreenState` reads `mainLayout.isFullscreen`,
 * which has to be up to date before it is called.
 */
import { createElement } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout } from './types.ts'

/** The button shows what a click would do. */
export function showFullscreenState(): void {
  const button = byId('zidAdFullscreen')
  if (!button) return
  const [icon, title] = mainLayout.isFullscreen
    ? ['btnExitFullscreen', 'zozavarudu.window.restore']
    : ['btnFullscreen', 'zozavarudu.window.maximize']
  const picture = createElement(formattingHelper.getSvgImage('buttons', icon)).firstElementChild!
  button.querySelector('svg')?.replaceWith(picture)
  button.dataset.title = formattingHelper.formatMessage(title) ?? ''
}

/** Everything else follows when the browser tells that the size has changed. */
export const fullScreen = {
  toggleFullscreen() {
    // Compares with the main panel itself, so while another element fills the screen a click still
    // enters.
    if (document.fullscreenElement === byId('zidAdMainPanel')) mainLayout.leaveFullscreenMode()
    else mainLayout.enterFullscreenMode()
  },
  enterFullscreenMode() {
    // The browser may refuse, for example without a user's action, and the promise then rejects.
    byId('zidAdMainPanel')?.requestFullscreen().catch(reportFailure)
  },
  leaveFullscreenMode() {
    // `exitFullscreen` rejects when nothing is in full screen, hence the check.
    if (document.fullscreenElement) document.exitFullscreen().catch(reportFailure)
  },
} satisfies Partial<MainLayout>
