/** The result tab: shows what the repair costs, and takes the user's ticks over into the positions. */
import { calcResultHelper } from '../../calcResult/util/calcResultHelper.ts'
import { currentTypeOf, treeOf } from '../../calcResult/util/calcResultHelper/blocks.ts'
import { inputHelper } from '../../calcResult/util/inputHelper.ts'
import { setMarkup, type Markup } from '../../global/markup.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData as data } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { localizationData } from '../model/localizationData.ts'
import { positionsData } from '../model/positionsData.ts'
import { raise } from '../view/mainLayout/boxes.ts'
import { hooks, webHooks } from './calcResult/hooks.ts'
import { busyPanel, messagesNotice, noPositionsNotice, notCalculatedNotice } from './calcResult/notices.ts'
import { clearTicks, hasTicks, pending } from './calcResult/pending.ts'
import { checkForRemovedLenePosition, checkForRemovedPosition } from './calcResult/rowPositions.ts'
import { applyTicks, removedCombiTypes } from './calcResult/saving.ts'
import './calcResult/tab.css'

const calculation = () => use('zod.controller.calculationController')
const coordinator = () => use('zod.controller.mainEventController')

const SPACE_AROUND_PANELS = 15

const isItalian = (): boolean => Boolean(currentTypeOf(data)?.startsWith('italy'))
const isOld = (): boolean => calculation().uncalculatedModifications || data.calcResultObsolete
const hasPositions = (): boolean => positionsData.currentPositions.length > 0

/** Every answer of the server brings new records, by which a new result is told from a mere layout pass. */
const recordsOfResult = (): unknown[] => [data.protocol, data.common, data.italyCommon, data.messages]
let knownRecords: unknown[] = []
let wasGlassAlone = false

/** The type of the result that the tab shows with the ticks as they are. The renderer notes it, also when the user changes it. */
function shownType(): string | undefined {
  return isDrawn ? calcResult.element?.querySelector<HTMLElement>('[data-result-type]')?.dataset.resultType : undefined
}
let isDrawn = false

/**
 * The rows of the ticks are gone with their result, and so may be the type that the user chose. Who has chosen that for glass and then finds more
 * damage wants to see the whole repair.
 */
function takeNewResult(): void {
  knownRecords = recordsOfResult()
  isDrawn = false
  const isOnlyPart = wasGlassAlone && !data.isGlassAlone && data.currentCalculationResult === 'glass'
  wasGlassAlone = data.isGlassAlone
  if (!isItalian() && (!treeOf(data) || isOnlyPart)) data.currentCalculationResult = null
}

function show(content: Markup): void {
  const { element } = calcResult
  isDrawn = false
  if (!element) return
  setMarkup(element, content)
  element.querySelector('#zidAdExecuteCalculation')?.addEventListener('click', () => {
    if (browserData.mobileMode) coordinator().showCalcResultMobile(true)
    else void calculation().recalculate(true)
  })
}

function showNotice(): void {
  if (!hasPositions()) show(noPositionsNotice())
  else show(!isOld() && data.messages?.length ? messagesNotice(data.messages) : notCalculatedNotice())
}

function drawResult(): void {
  const { element } = calcResult
  element?.replaceChildren()
  // The Italian result stands in the panels of the side bar.
  if (!element || isItalian()) return
  calcResultHelper.renderDefault(element, 'calcResult', data)
  isDrawn = true
  calcResult.resize()
  calcResultHelper.goToChapter(treeOf(data) ? 'calculation' : 'protocol', data)
}

const isCalculating = (): boolean =>
  Boolean(calculation().activeBackendCall && calcResult.element?.querySelector('#zidAdCalcWaiting'))

export const calcResult = {
  element: null as HTMLElement | null,
  ...pending,
  removedCombiTypes,
  ...hooks,
  ...webHooks,
  checkForRemovedPosition,
  checkForRemovedLenePosition,

  initialize(element: HTMLElement): void {
    const { mobileMode } = browserData
    const { currency, currencyDecimals, thousandsSeparator, decimalSeparator } = localizationData
    Object.assign(inputHelper, { currency, currencyDecimals, thousandsSeparator, decimalSeparator, cssPrefix: 'zidAd' })
    Object.assign(calcResultHelper, hooks, !mobileMode && webHooks, {
      mobileMode,
      isReadOnly: mobileMode || configurationData.readOnly,
      hasTotalsFirst: !mobileMode,
    })
    calcResult.element = element
    isDrawn = false
    clearTicks()
    if (!mobileMode) calcResult.updateResult()
  },

  /** Every layout pass calls it too, so ticks, chapter and scrolling stay while the result is the same. */
  updateResult(keepData?: boolean): void {
    if (recordsOfResult().some((record, index) => record !== knownRecords[index])) {
      takeNewResult()
      if (!keepData) clearTicks()
    }
    if (isCalculating()) return
    if (isOld() || !data.hasCalcResult) showNotice()
    else if (shownType() === currentTypeOf(data)) calcResult.resize()
    else if (layoutData.selectedTab === 'calcResult') drawResult()
    // It is drawn when the user comes to it.
    else calcResult.element?.replaceChildren()
  },

  updateCalcPreview(): void {
    takeNewResult()
    clearTicks()
    if (data.hasCalcResult) drawResult()
    // The calculation has failed, or the positions have changed since.
    else if (calculation().uncalculatedModifications) showNotice()
    else show(noPositionsNotice())
    coordinator().updateButtons()
  },

  /** In the app, after a change. Ticks that wait are kept for the next calculation. */
  dropAmounts(): void {
    if (calcResult.element?.querySelector('[data-result-type]')) showNotice()
  },

  showThrobber: (): void => show(busyPanel()),

  applyTicks,
  hasModifications: hasTicks,
  isUndoPossible: hasTicks,

  undoModifications(): void {
    clearTicks()
    isDrawn = false
    calcResult.updateResult()
    coordinator().updateButtons()
  },

  saveModifications(): boolean {
    if (!hasTicks()) return true
    applyTicks()
    isDrawn = false
    coordinator().positionsModified()
    return true
  },

  resize(): void {
    const { element } = calcResult
    const bar = element?.querySelector<HTMLElement>('#calcResultTabs > .ui-tabs-nav')
    if (element && bar) {
      const height = `${element.clientHeight - bar.offsetHeight - SPACE_AROUND_PANELS}px`
      for (const { style } of element.querySelectorAll<HTMLElement>('.calcResultTabPanel'))
        Object.assign(style, { height, overflow: 'auto' })
    }
    raise(element?.querySelector<HTMLElement>('.calcResultDialogAutoResize') ?? null, 'panelResize')
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.calcResult': typeof calcResult
  }
}
