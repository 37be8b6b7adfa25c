/*
 * Fills one slot in a toolbar with the outcome of the cost calculation: the net sum, a status icon
 * or a throbber. addCalcResult builds the slot and ends with updateResult, which picks the content
 * from the result, the positions and the pending modifications. The slot is kept in the toolbar's
 * $calcResult, and null there means that this toolbar has no total, so later calls check it first.
 * The phone takes a separate path: showPlainTotal creates the slot on demand, and removeTotal
 * takes it away again.
 */
import { fileAddress } from '../../../global/staticRoots.ts'
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use, withModule } from '../../../modules.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { trafficLight } from '../trafficLight.ts'
import { toggleFloatingResult } from './panelSwitches.ts'
import { viewToolbar, type ToolbarWithResult, type ViewToolbar } from './types.ts'

const layout = () => use('zod.view.mainLayout')
const coordinator = () => use('zod.controller.mainEventController')
const calculation = () => use('zod.controller.calculationController')

const picture = (name: string, title: string, size: number): Markup =>
  markup`<img src="${fileAddress(`zaziduvarureriv/img/${name}.svg`)}" width="${size}" height="${size}" title="${title}" alt="${title}">`

/** The net total with its currency. It says that it is net, since case and contract list show the gross one. */
function formatTotal(): Markup {
  const { stickyTotalNet, dataCurrency } = calculationResultData
  const total = formattingHelper.formatCurrency(stickyTotalNet)
  // An empty total stays empty instead of leaving a lone currency, and without a currency the bare
  // amount is shown. A formatted total of 100 with EUR gives "100 EUR".
  const text = total && dataCurrency ? `${total} ${dataCurrency}` : total
  const name = configurationData.isSolvenra() ? 'zidAdNetTotal zidAdItaliaNetTotal' : 'zidAdNetTotal'
  return markup`<span class="${name}" data-note="${message('zozavarudu.lbl.totalIsNet')}">${text}</span>`
}

/** Puts the total at the given end of the toolbar's right group. */
function addTotal(toolbar: ToolbarWithResult, place: 'append' | 'prepend'): HTMLElement {
  const total = createElement(markup`<div id="zidAdTbCalcResult" class="zidAdTbCalcResult"></div>`)
  // The place is itself the name of the DOM method that is called. The right group must exist by
  // now: showPlainTotal checks for it, while addCalcResult relies on it.
  toolbar.rightElements![place](total)
  toolbar.$calcResult = total
  return total
}

function show(total: HTMLElement, type: 'sum' | 'icon' | 'throbber', content: Markup): void {
  total.dataset.type = type
  setMarkup(total, content)
}

/** The phone's total, without the comparison with the vehicle's value. */
export function showPlainTotal(toolbar: ToolbarWithResult): void {
  if (!toolbar.rightElements || !calculationResultData.hasCalcResult) return
  // An existing slot is filled again, so repeated calls don't line up several totals.
  show(toolbar.$calcResult ?? addTotal(toolbar, 'prepend'), 'sum', formatTotal())
  toolbar.resize()
}

export function removeTotal(toolbar: ToolbarWithResult): void {
  toolbar.$calcResult?.remove()
  // Without the null, showPlainTotal would fill the detached element instead of adding a new one.
  toolbar.$calcResult = null
}

export function showRunning(toolbar: ToolbarWithResult): void {
  // The throbber replaces the content of an existing slot but never creates one. It stays until
  // the sum or an icon is written over it.
  if (toolbar.$calcResult)
    show(toolbar.$calcResult, 'throbber', markup`<div id="zidAdGraphicTbThrobber" class="zidAdThrobber"></div>`)
  toolbar.resize()
}

/** The floating result is the total in full: it tells the details as a tooltip, and a click brings it in or sends it away. */
function bindFloatingResult(total: HTMLElement): void {
  const id = 'zod.presenter.calcResultSticky'
  total.addEventListener('click', toggleFloatingResult)
  const on = (type: string, operation: 'mouseOver' | 'mouseOut'): void =>
    total.addEventListener(type, (event) => withModule(id, (floating) => floating[operation](event)))
  on('mouseenter', 'mouseOver')
  on('mouseleave', 'mouseOut')
  // After a click the pointer is still over the total and no mouseleave comes, so the click ends
  // the hover itself. It was bound after toggleFloatingResult and therefore runs after it.
  on('click', 'mouseOut')
}

function evaluationLight(size: number): Markup | null {
  const light = trafficLight()
  return light && picture(`evaluation/small_${light.colour}`, light.text, size)
}

function showEvaluation(event: Event): void {
  // The listener sits on the total because fill replaces the light at every update. closest also
  // finds the span when the image inside it was hit.
  if ((event.target as Element).closest('.zidAdEvaluation')) coordinator().showEvalData()
}

function fill(total: HTMLElement): void {
  const { hasCalcResult, stickyError } = calculationResultData
  const size = layout().getToolbarButtonSize() - 4
  // The order of the cases matters: a missing or failed result comes before an outdated one, and
  // the sum is shown only when neither applies. With no positions the empty picture wins even if
  // there is an error text.
  if (!hasCalcResult || stickyError) {
    const warning = 'vehicleRepair.lbl.calculationResult.warning'
    if (positionsData.currentPositions.length === 0)
      show(total, 'icon', picture('calcResultEmpty', message(`${warning}.noValidPositions`), 32))
    else show(total, 'icon', picture('invalid', stickyError ?? message(`${warning}.calculationError`), 32))
  } else if (calculation().uncalculatedModifications) {
    show(total, 'icon', picture('refresh', message('vehicleRepair.message.calculation.noFullCalculation'), size))
  } else {
    const light = evaluationLight(size)
    show(total, 'sum', markup`${light && markup`<span class="zidAdEvaluation">${light}</span> `}${formatTotal()}`)
  }
}

/**
 * The list counts only while it matches the current positions. With two invalid processes and a
 * modification not yet calculated this is false, and the warning disappears until the next
 * calculation.
 */
export const hasInvalidProcesses = (): boolean =>
  Boolean(calculationResultData.invalidProcesses?.length) && !calculation().uncalculatedModifications

export const calculationTotal = {
  addCalcResult(toolbar): void {
    const applies =
      !configurationData.isSolvenra() && configurationData.calculateImmediately && !layoutData.calcResultDisplayed
    if (applies) {
      const title = message('vehicleRepair.lbl.invalidProcessesExist')
      const source = fileAddress('zaziduvarureriv/img/warning.svg')
      const warning = createElement(
        markup`<img class="btnFlat32 zidAdToolbarBtn" src="${source}" title="${title}" alt="${title}">`,
      )
      warning.addEventListener('click', () => coordinator().switchToTab('invalidProcesses'))
      toolbar.rightElements!.append(warning)
      toolbar.$invalidProcesses = warning
      const total = addTotal(toolbar, 'append')
      total.addEventListener('click', showEvaluation)
      bindFloatingResult(total)
    } else {
      // Both references are reset, so a toolbar that was built before doesn't go on updating
      // elements of its former state.
      toolbar.$calcResult = null
      toolbar.$invalidProcesses = null
    }
    viewToolbar.updateResult(toolbar)
  },

  updateResult(toolbar): void {
    const isWarned = hasInvalidProcesses()
    const setShown = (element: HTMLElement | null): void =>
      isWarned ? layout().showPanel(element) : layout().hidePanel(element)
    // This button is one of the tabs and doesn't depend on the total, so it is handled before the
    // return for toolbars without one.
    setShown(document.getElementById('btnInvalidProcesses'))
    if (!toolbar?.$calcResult) return
    setShown(toolbar.$invalidProcesses)
    fill(toolbar.$calcResult)
    toolbar.resize()
  },

  refreshTbCalcResult(): void {
    if (layoutData.hideTitleBar) showPlainTotal(viewToolbar)
  },
  removeTbCalcResult: (): void => removeTotal(viewToolbar),
  showThrobber: (): void => showRunning(viewToolbar),
} satisfies Partial<ViewToolbar>
