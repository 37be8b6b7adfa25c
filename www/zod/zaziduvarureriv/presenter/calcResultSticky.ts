/*
 * Draws the floating result window and tells its size and tooltip to the code that places it.
 * updateResult builds the forms from the current data and stores them on the object, and
 * showResult puts the minimized or the full one into the element. Sizes and tooltip are answered
 * from the same stored forms, so updateResult has to run after the data changes. initialize comes
 * first, because there is no element before it.
 */
import './calcResultSticky/sticky.css'
import { defineActions } from '../../global/actions.ts'
import { setMarkup } from '../../global/markup.ts'
import { use, withModule } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import { buildForms, busyForm, hasLightColumn, isCurrent, noForms } from './calcResultSticky/forms.ts'
import { toggleFloatingResult } from './viewToolbar/panelSwitches.ts'

const layout = () => use('zod.view.mainLayout')
const coordinator = () => use('zod.controller.mainEventController')

const fullWidth = 340
const titleHeight = 36

const showSettings = (): void =>
  withModule('zod.dialog.editStickyResultDialog', (dialog) => dialog.showEditStickyResultDialog())

/**
 * Has to follow each drawing of the full form, since new markup replaces the button elements. In
 * mobile mode the settings button is hidden instead of set up.
 */
function addTitleButtons(element: HTMLElement): void {
  if (browserData.mobileMode) element.querySelector('#zidAdCalcEditStickyResult')?.toggleAttribute('hidden', true)
  else
    layout().initTitleButton(
      'zidAdCalcEditStickyResult',
      'btnSettings',
      'zozavarudu.lbl.editStickyResult',
      showSettings,
    )
  layout().initTitleButton(
    'zidAdCalcResultClose',
    'btnWindowClose',
    'offlineClient.eventList.dialogClose',
    toggleFloatingResult,
  )
  layout().addTooltipEvents(element)
}

/** The totals in a small window over the drawing, while the result has no panel of its own. The main layout places it. */
export const calcResultSticky = {
  element: null! as HTMLElement,
  ...noForms,

  initialize(element: HTMLElement): void {
    sticky.element = element
    sticky.updateResult()
  },

  updateResult(): void {
    // Overwrites every form field at once, so markup and heights come from the same state.
    Object.assign(sticky, buildForms())
    sticky.showResult()
  },

  // Uses the stored forms, so a switch between minimized and full needs no new build.
  showResult(): void {
    const { element, miniHtml, dispHtml } = sticky
    setMarkup(element, layoutData.stickyCalcMinimized ? miniHtml : dispHtml)
    if (!layoutData.stickyCalcMinimized) addTitleButtons(element)
  },

  showThrobber(): void {
    // The tooltip would go on showing the amounts of before.
    Object.assign(sticky, { moHtml: noForms.moHtml, moHeight: 0 })
    // The same markup serves both sizes. dispHeight is left alone, so the full window keeps its
    // height while it waits.
    setMarkup(sticky.element, busyForm())
  },

  // Full, with a current result and a light: 340 + 52 = 392; without a current result 200.
  // Minimized with a toolbar button of 32: 32 + 150 + 36 = 218, or 32 + 50 = 82 without a current
  // result.
  getWidth(): number {
    const hasLight = hasLightColumn()
    if (!layoutData.stickyCalcMinimized) return isCurrent() ? fullWidth + (hasLight ? 52 : 0) : 200
    return layout().getToolbarButtonSize() + (isCurrent() ? 150 + (hasLight ? 36 : 0) : 50)
  },

  // Two rows give 2 × 22 + 36 = 80. The minimized height is fixed.
  getHeight: (): number => (layoutData.stickyCalcMinimized ? 50 : sticky.dispHeight + titleHeight),

  /** Only where the tooltip tells more than the window does. */
  mouseOver(event: Event): void {
    const { moHtml, moHeight, moDiffers } = sticky
    // A height of 0 marks forms without a tooltip, such as notices and the throbber. During a drag
    // nothing is shown or hidden.
    if (layoutData.dragging || moHeight === 0 || !(layoutData.stickyCalcMinimized || moDiffers)) return
    const { clientX, clientY } = event as MouseEvent
    coordinator().showTooltip(clientX + 5, clientY + 5, moHtml, 'stickyResult', { width: fullWidth, height: moHeight })
  },

  mouseOut(_event: Event): void {
    if (!layoutData.dragging) coordinator().hideTooltip()
  },
}
const sticky = calcResultSticky

// The names must match those given to action() in the markup of the forms, as the buttons there
// have no listeners of their own.
defineActions({
  'calcResultSticky.showEvalData': () => coordinator().showEvalData(),
  'calcResultSticky.calculate': () => void use('zod.controller.calculationController').recalculate(true),
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.calcResultSticky': typeof calcResultSticky
  }
}
