/** The switches around the calculation. The component calculates; the page lets one run and one wait. */
import { message } from '../../../global/zavInstance.ts'
import { component } from './component.ts'
import { selectionPage as page } from './types.ts'

const calcTypes = { maker: 1, italian: 5 } as const

const italianEditors = '#btnAdditionalPositionsEdit, #btnWorkbenchEdit, #btnWorkLogicEdit'
const resultPages = ['calculationResultPage', 'printAndSendPage']

/**
 * The two classes and the attribute change together, so the look and the state of the button
 * agree. A page without the button is left alone.
 */
function setCalculationButton(isEnabled: boolean): void {
  const button = document.getElementById('btnActualize')
  button?.classList.toggle('btnActualise', isEnabled)
  button?.classList.toggle('btnActualise-dis', !isEnabled)
  button?.toggleAttribute('disabled', !isEnabled)
}

/** The button offers the type that is not in force. */
export function showCalcType(): void {
  // Any type but 5 counts as the maker's here, so the button then offers the Italian one.
  const isItalian = page().calcType === calcTypes.italian
  const title = message(`solvenra.lbl.calcType.${isItalian ? 'switchToQuillmark' : 'switchToItalia'}`)
  const button = document.getElementById('btnCalculation')
  button?.classList.toggle('btnCalculateInsurance', isItalian)
  button?.classList.toggle('btnCalculateZAV', !isItalian)
  if (button) Object.assign(button, { title, textContent: title })
  page().showItalianButtons()
}

/**
 * Null stands for a text that does not parse, but also for the valid text "null". The type is
 * asserted, not checked.
 */
export function readJson<Value>(text: string): Value | null {
  try {
    return JSON.parse(text) as Value
  } catch {
    return null
  }
}

export const calculation = {
  // One run at a time: a call during a run only leaves a mark. Three calls during one run
  // therefore lead to a single further run, started by onCalculationFinished.
  recalculate(): void {
    if (page().calcActive) return void (page().calcRequired = true)
    // Set before the component is called. If it finished within the call, flags set afterwards
    // would stay active and later calls would only wait.
    Object.assign(page(), { calcActive: true, calcRequired: false })
    page().disableCalculationButton()
    component()?.recalculate?.()
  },

  onCalculationFinished(): void {
    // Cleared first, since recalculate would otherwise only set the mark again.
    page().calcActive = false
    if (page().calcRequired) page().recalculate()
  },

  /** A page that hides its button calculates after every change. */
  enableCalculation(hasParts: boolean): void {
    const button = document.getElementById('btnActualize')
    // An element that is not rendered has no client rects. Without a button the length is
    // undefined, so nothing is calculated.
    if (button?.getClientRects().length === 0) page().recalculate()
    else setCalculationButton(true)
    page().hasSelectedProcess(hasParts)
  },

  disableCalculationButton: (): void => setCalculationButton(false),
  hasSelectedProcess: (hasParts: boolean): void => page().onChangeVehicleProcess?.(hasParts),

  switchCalculation(): void {
    // 1 becomes 5; 5 or anything else becomes 1.
    const calcType = page().calcType === calcTypes.maker ? calcTypes.italian : calcTypes.maker
    page().calcType = calcType
    showCalcType()
    const componentName = 'vehicleRepair.calculationResultRemoteHelper'
    page().ajaxCall(
      { componentName, action: 'changeCalcType', calcType, callerViewId: 'graphicSelectionPage' },
      { type: 'POST' },
    )
    // Told at once, without waiting for the server's answer.
    component()?.switchCalculation?.(calcType)
  },

  showItalianButtons(): void {
    for (const button of document.querySelectorAll<HTMLElement>(italianEditors))
      button.hidden = page().calcType === calcTypes.maker
  },

  // The wish stays on the page until afterRecalculation reads it. A call without parameters resets
  // it to false.
  recalculateForce(params?: { showEvalResultAsInfo?: boolean } | null): void {
    page().showEvalResultAsInfo = params?.showEvalResultAsInfo ?? false
    page().reloadCalc()
  },

  afterRecalculation(resultText: string): void {
    const result = page().showEvalResultAsInfo ? readJson<object>(resultText) : null
    if (result) page().showEvalResult(result)
  },

  // A link counts when its data-args contain the name of a result page anywhere in the text.
  disableCalculateMenu(): void {
    const links = [...document.querySelectorAll<HTMLElement>('#menuBarTop a[data-args]')]
    const toResult = links.filter(({ dataset }) => resultPages.some((name) => dataset.args!.includes(name)))
    page().toggleMenuEntryVisibility(toResult, true, false)
  },
}
