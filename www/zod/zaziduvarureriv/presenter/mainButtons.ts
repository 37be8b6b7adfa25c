/** Buttons that stand in the title toolbar while it shows, and else in the view toolbar. */
import { loaded, use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import { menuHelper } from '../util/menuHelper.ts'
import { toolbarHelper } from '../util/toolbarHelper.ts'

const layout = () => use('zod.view.mainLayout')

/** An empty menu would be a dead end. */
export const hasMainMenu = (): boolean => menuHelper.getVisibleEntries('mainMenu').some((entry) => !entry.separator)

function openMainMenu(button: HTMLElement): void {
  loaded('zod.presenter.partSearch')?.close()
  const { left, top } = button.getBoundingClientRect()
  const size = layout().getToolbarButtonSize()
  layoutData.mainMenuPos = {
    left: left + scrollX - 8,
    top: top + scrollY,
    width: size + 18,
    height: size,
    pos: 'below',
  }
  menuHelper.showMainMenu()
}

export function addMenuButton(parent: Element, id: string): void {
  const open = (): void => openMainMenu(button)
  const button = toolbarHelper.addCallbackButton(
    parent,
    { id, image: 'btnMenu', label: 'zozavarudu.lbl.mainToolbar.menu', enforceFlat: true },
    open,
  )
  toolbarHelper.showCaption(button)
}

/** Opens the app's tools that need a connection. The Swiss app has none of them. */
export function addMoreButton(parent: Element): void {
  if (!browserData.mobileMode || layoutData.customForCH) return
  const button = toolbarHelper.addCallbackButton(
    parent,
    { id: 'btnMobileMenu', image: 'btnMenuSub', label: 'zozavarudu.lbl.toolbar.more' },
    () => {
      const { left, top, width, height } = button.getBoundingClientRect()
      layout().showPopupWindow('zod.presenter.mobileMenu', left + scrollX, top + scrollY, width, height, 'below')
    },
  )
  button.ariaHasPopup = 'menu'
  toolbarHelper.showCaption(button)
}

/** Nothing in the app, and in browsers that can't show one element alone. The layout keeps icon and text true. */
export function addFullscreenButton(parent: Element): void {
  const panel = document.getElementById('zidAdMainPanel')
  if (browserData.mobileMode || !panel || !('requestFullscreen' in panel) || !document.fullscreenEnabled) return
  const [icon, label] =
    document.fullscreenElement === panel
      ? ['btnExitFullscreen', 'zozavarudu.window.restore']
      : ['btnFullscreen', 'zozavarudu.window.maximize']
  const toggle = (): void => layout().toggleFullscreen()
  toolbarHelper.addCallbackButton(parent, { id: 'zidAdFullscreen', image: icon!, label, enforceFlat: true }, toggle)
}
