import { floatingHost } from '../../../global/floating.ts'
import { message } from '../../../global/zavInstance.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout, type Panel } from './types.ts'

function setState(element: Panel, isInLayout: boolean, visibility = ''): void {
  if (!element) return
  element.hidden = !isInLayout
  element.style.visibility = visibility
}

export function hide(...panels: Panel[]): void {
  for (const panel of panels) mainLayout.hidePanel(panel)
}

/** Keys that would reach a field or button under the wait screen; those of the browser itself go on. */
function holdKeys(event: KeyboardEvent): void {
  if (event.ctrlKey || event.metaKey || event.altKey || /^F\d/.test(event.key)) return
  event.preventDefault()
  event.stopPropagation()
}

/** Where something is put to lie above the panels, and above an open dialog. */
export function floatingPlace(): HTMLElement {
  const mainPanel = byId('zidAdMainPanel')
  const host = floatingHost()
  return mainPanel && host.contains(mainPanel) ? mainPanel : host
}

export const showing = {
  preparePanel: (element) => setState(element, true, 'hidden'),
  showPanel: (element) => setState(element, true),
  hidePanel: (element) => setState(element, false),

  showWaitScreen(text) {
    const { jqWaiting } = mainLayout
    if (!jqWaiting) return
    const place = floatingPlace()
    if (jqWaiting.parentElement !== place) place.append(jqWaiting)
    jqWaiting.querySelector('#zidAdThrobberInfo')!.textContent = text ?? message('common.lbl.pleaseWait')
    mainLayout.showPanel(jqWaiting)
    addEventListener('keydown', holdKeys, true)
  },

  hideWaitScreen() {
    mainLayout.hidePanel(mainLayout.jqWaiting)
    removeEventListener('keydown', holdKeys, true)
  },
} satisfies Partial<MainLayout>
