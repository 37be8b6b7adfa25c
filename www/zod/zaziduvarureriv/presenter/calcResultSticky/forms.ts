/** What the floating result shows: minimized, in full, and as the tooltip of the toolbar's total. */
import { action } from '../../../global/actions.ts'
import { attribute, markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { fileAddress } from '../../../global/staticRoots.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { calculationResultData as result } from '../../model/calculationResultData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { isRowChosen } from '../../model/layoutData/stickyRows.ts'
import { positionsData } from '../../model/positionsData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { trafficLight } from '../trafficLight.ts'
import { drawRow, existingRows, rowHeight } from './rows.ts'

/**
 * The forms are built together from one state, so that switching between them needs no new data.
 * Heights are computed from row counts and have to be kept in step with the markup.
 */
export interface Forms {
  miniHtml: Markup
  dispHtml: Markup
  /** Without the title bar. */
  dispHeight: number
  moHtml: Markup
  /**
   * 0 means that there is no tooltip.
   */
  moHeight: number
  /** The displayed form leaves out a row that the result has. */
  moDiffers: boolean
}

const calculation = () => use('zod.controller.calculationController')
/**
 * The name may contain a folder and comes without its ending, as in "evaluation/traffic_green".
 */
const imageAddress = (name: string): string => fileAddress(`zaziduvarureriv/img/${name}.svg`)

/**
 * The starting state and the base of each notice: no markup, no tooltip, and room for two rows,
 * 44, in which the notice text stands.
 */
export const noForms: Forms = {
  miniHtml: noMarkup,
  dispHtml: noMarkup,
  dispHeight: 2 * rowHeight,
  moHtml: noMarkup,
  moHeight: 0,
  moDiffers: false,
}

/**
 * A calculation error in stickyError does not count here. Such a result still gets the full width
 * and its light, although a notice takes the place of the amounts.
 */
export const isCurrent = (): boolean => result.hasCalcResult && !calculation().uncalculatedModifications

/** A toolbar that lies across has the light itself. */
export const hasLightColumn = (): boolean =>
  isCurrent() &&
  !['top', 'bottom'].includes(layoutData.viewToolbarPos) &&
  (Boolean(result.evalError) || (result.evalWarnLevel ?? null) !== null)

const dragHandle = (): Markup =>
  markup`<div id="zidAdCalcResultStickDragHandle" class="zidAdStickyCalcResultDragHandle" data-title="${message('zozavarudu.lbl.drag.toolbar.free')}"></div>`

function drawLight(kind: 'small' | 'traffic'): Markup | null {
  // The column is asked first, so no light is drawn where the width leaves no room for it. The
  // reverse can happen: trafficLight may give nothing although the column is there, and then the
  // space stays empty.
  const light = hasLightColumn() ? trafficLight() : null
  return (
    light &&
    markup`<button type="button" class="zidAdStickyLight" data-kind="${kind}" data-title="${light.text}"${action('calcResultSticky.showEvalData')}><img
      src="${imageAddress(`evaluation/${kind}_${light.colour}`)}" alt="${light.text}"></button>`
  )
}

/**
 * Without totals there is no place for the settings button, and the title text gets no id. The
 * close button is there in both cases.
 */
const titleBar = (hasTotals: boolean): Markup =>
  markup`<div class="zidAdTitle zidAdDraggable">
    <span class="zidAdTitleText"${attribute('id', hasTotals && 'zidAdCalcResultStickyTitle')}>${message('zozavarudu.lbl.pdoHeadline2')}</span>
    ${hasTotals && markup`<span id="zidAdCalcEditStickyResult" class="zidAdTitleBtn"></span>`}
    <span id="zidAdCalcResultClose" class="zidAdTitleBtn zidAdWindowClose"></span>
  </div>`

const notice = (text: string): Markup => markup`<div class="zidAdCalcError">${text}</div>`

const offerHeight = 52

/** After a failed call nothing runs that the user could wait for, and only another one brings the amounts back. */
function noticeForms(text: string, icon: string, title?: Markup): Forms {
  const { uncalculatedModifications, activeBackendCall } = calculation()
  // Offered only if changes wait, no call is running and there is at least one position to
  // calculate.
  const isOffered = uncalculatedModifications && !activeBackendCall && positionsData.currentPositions.length > 0
  const offer =
    isOffered &&
    markup`<button type="button" class="zidAdActionSaveBtn"${action('calcResultSticky.calculate')}>${message('vehicleRepair.lbl.execCalculation')}</button>`
  // The base supplies moHeight 0, so a notice never gets a tooltip. With the button the height is
  // 44 + 52 = 96, to which the presenter adds the title.
  return {
    ...noForms,
    miniHtml: markup`<img class="btnFlat32" data-status="disabled" src="${imageAddress(icon)}" data-title="${text}" alt="${text}">`,
    dispHtml: markup`${title}${notice(text)}${offer}`,
    dispHeight: noForms.dispHeight + (isOffered ? offerHeight : 0),
  }
}

function noResultForms(): Forms {
  // An error that was reported goes before emptiness: with stickyError set, the error icon is used
  // even if there are no positions.
  const isEmpty = !result.stickyError && positionsData.currentPositions.length === 0
  const reason = message(
    `vehicleRepair.lbl.calculationResult.warning.${isEmpty ? 'noValidPositions' : 'calculationError'}`,
  )
  // The reported text wins; the general reason only fills in when it is empty.
  return noticeForms(result.stickyError || reason, isEmpty ? 'calcResultEmpty' : 'calcResultError', titleBar(false))
}

const running = (): string => message('vehicleRepair.lbl.calculationResult.info.calculationExecution')

const outdatedForms = (): Forms =>
  noticeForms(
    calculation().activeBackendCall ? running() : message('vehicleRepair.message.calculation.noFullCalculation'),
    'calcResultError',
  )

function resultForms(): Forms {
  // Two lists with different uses: the tooltip tells all existing rows, the window just the chosen
  // ones. With parts, work and both totals, of which only totalGross is chosen, dispHeight is 22,
  // moHeight 88 and moDiffers true.
  const rows = existingRows()
  const chosen = rows.filter(({ id }) => isRowChosen(layoutData.stickyCalcRows, id))
  // A choice can miss every existing row. The notice then takes the room of two rows, which is why
  // dispHeight falls back to 2 below.
  const body = chosen.length > 0 ? chosen.map(drawRow) : notice(message('zozavarudu.lbl.noDataForStickyResult'))
  return {
    miniHtml: markup`<span class="zidAdStickySmallTotal">${formattingHelper.formatCurrency(result.stickyTotalNet)}</span>`,
    dispHtml: markup`${titleBar(true)}${body}`,
    dispHeight: (chosen.length || 2) * rowHeight,
    moHtml: markup`<div class="zidAdStickyResultTooltip">${rows.map(drawRow)}</div>`,
    moHeight: rows.length * rowHeight,
    moDiffers: chosen.length < rows.length,
  }
}

/**
 * A missing or failed result is checked first, so its notice appears even if modifications are
 * waiting. Only then does it matter whether the amounts are still current.
 */
function formsOfState(): Forms {
  if (!result.hasCalcResult || result.stickyError) return noResultForms()
  return isCurrent() ? resultForms() : outdatedForms()
}

/**
 * Adds what is common to the states: the drag handle to the minimized form and the light to both.
 * The heights are passed on unchanged, as the light stands in a column beside the content.
 */
export function buildForms(): Forms {
  const forms = formsOfState()
  return {
    ...forms,
    miniHtml: markup`${dragHandle()}${drawLight('small')}${forms.miniHtml}`,
    dispHtml: markup`${drawLight('traffic')}<div class="zidAdStickyContent">${forms.dispHtml}</div>`,
  }
}

/**
 * Has the drag handle but no title bar, so the window cannot be closed or set up from here while
 * it waits.
 */
export const busyForm = (): Markup =>
  markup`${dragHandle()}${notice(running())}<div id="zidAdThrobber" class="ZAVThrobber zidAdThrobber"></div>`
