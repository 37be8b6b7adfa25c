import { createElement, markup } from '../../global/markup.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { toolbarHelper } from '../util/toolbarHelper.ts'
import { addFullscreenButton, addMenuButton, hasMainMenu } from './mainButtons.ts'
import { mobileToolbar } from './mobileToolbar.ts'
import { viewToolbar } from './viewToolbar.ts'
import { removeTotal, showPlainTotal, showRunning } from './viewToolbar/calculationTotal.ts'
import type { ToolbarWithResult } from './viewToolbar/types.ts'

interface TitleToolbar extends ToolbarWithResult {
  element: HTMLElement | null
  /** Built since it was emptied last. Whoever clears it has the toolbar drawn anew at its next layout. */
  displayed: boolean
  /** What the layout showed at the last build. */
  calcResultDisplayed: boolean
  initialize(element: HTMLElement): void
  showButtons(): void
  addMenuButton(): void
  addFullscreenButton(): void
  updateButtons(): void
  refreshTbCalcResult(): void
  removeTbCalcResult(): void
  showThrobber(): void
}

const layout = () => use('zod.view.mainLayout')
const menuButtonId = 'btnZidadTitleMainMenu'

/** The bar above the main toolbar: which vehicle it is, the total, and the way back. It is left out where height is short. */
export const titleToolbar: TitleToolbar = {
  element: null,
  rightElements: null,
  $calcResult: null,
  $invalidProcesses: null,
  displayed: false,
  calcResultDisplayed: false,

  initialize(element) {
    Object.assign(titleToolbar, { element, rightElements: null, $calcResult: null, displayed: false })
  },

  showButtons() {
    const element = titleToolbar.element!
    const rightElements = createElement(markup`<div class="zidAdToolbarRightGroup"></div>`)
    const { calcResultDisplayed } = layoutData
    Object.assign(titleToolbar, { rightElements, $calcResult: null, $invalidProcesses: null, calcResultDisplayed })
    element.replaceChildren()
    toolbarHelper.addSpacerLeft(element)
    titleToolbar.addMenuButton()
    toolbarHelper.addSpacer(element)
    element.append(
      createElement(
        markup`<div id="zidAdTitleVehicle" class="zidAdTitleVehicle">${vehicleDependentData.vehicleDesc}</div>`,
      ),
      rightElements,
    )
    if (!browserData.mobileMode) viewToolbar.addCalcResult(titleToolbar)
    titleToolbar.addFullscreenButton()
    if (browserData.mobileMode && !layoutData.customForQM3) {
      mobileToolbar.addCloseButtons(rightElements)
      titleToolbar.refreshTbCalcResult()
    }
    layout().addTooltipEvents(element)
    titleToolbar.updateButtons()
  },

  addMenuButton() {
    if (hasMainMenu()) addMenuButton(titleToolbar.element!, menuButtonId)
  },
  addFullscreenButton: () => addFullscreenButton(titleToolbar.rightElements!),

  resize() {
    const { element } = titleToolbar
    if (!element) return
    if (layoutData.hideTitleBar) {
      element.replaceChildren()
      Object.assign(titleToolbar, { rightElements: null, $calcResult: null, displayed: false })
      return
    }
    if (!titleToolbar.displayed || titleToolbar.calcResultDisplayed !== layoutData.calcResultDisplayed) {
      // The build lays the bar out, too.
      titleToolbar.displayed = true
      titleToolbar.showButtons()
    }
    const menuButton = element.querySelector(`#${menuButtonId}`) ? layout().getToolbarButtonSize() : 0
    const taken = titleToolbar.rightElements!.offsetWidth + menuButton + 20
    const vehicle = element.querySelector<HTMLElement>('#zidAdTitleVehicle')!
    vehicle.style.width = `${Math.max(0, element.clientWidth - taken)}px`
  },

  updateButtons() {
    if (!layoutData.hideTitleBar) titleToolbar.resize()
  },
  refreshTbCalcResult() {
    if (!layoutData.hideTitleBar) showPlainTotal(titleToolbar)
  },
  removeTbCalcResult: () => removeTotal(titleToolbar),
  showThrobber: () => showRunning(titleToolbar),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.titleToolbar': typeof titleToolbar
  }
}
