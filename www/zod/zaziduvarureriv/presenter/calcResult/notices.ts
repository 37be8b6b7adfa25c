/** What the result tab shows in place of a result. */
import { cleanMarkup } from '../../../global/cleanMarkup.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'

/**
 * Takes plain text as well as finished markup, because messagesNotice passes the output of
 * cleanMarkup while the fixed notices pass a translated string.
 */
const warning = (text: string | Markup): Markup => markup`<p class="zidAdWarning"><span>${text}</span></p>`

/**
 * Puts the shared heading above whatever a notice contains, so content has to be markup already.
 */
const notice = (content: Markup): Markup =>
  markup`<div class="zidAdCalcNotice"><h2>${message('vehicleRepair.lbl.calculation')}</h2>${content}</div>`

/** Takes the ids of the panel, its text and its indicator. */
export const busyPanel = (
  [panel, text, indicator] = ['zidAdCalcWaiting', 'zidAdCalcThrobberInfo', 'zidAdCalcThrobber'],
): Markup =>
  markup`<div id="${panel}" class="zidAdWaitingPanel"><div class="zidAdWaitingInnerPanel" role="status">
    <div id="${text}">${message('vehicleRepair.lbl.calculationResult.info.calculationExecution')}</div>
    <div id="${indicator}" class="zidAdThrobber"></div>
  </div></div>`

export const noPositionsNotice = (): Markup =>
  notice(warning(message('vehicleRepair.lbl.calculationResult.warning.noValidPositions')))

/**
 * One paragraph per message, in the given order, each passed through cleanMarkup before it is
 * wrapped. An empty list still gives the heading with an empty box.
 */
export const messagesNotice = (messages: readonly string[]): Markup =>
  notice(markup`<div id="calcResultMessages">${messages.map((text) => warning(cleanMarkup(text)))}</div>`)

/**
 * The button gets an id but no handler here, so whoever inserts this markup has to bind the click.
 */
export const notCalculatedNotice = (): Markup =>
  notice(markup`${warning(message('vehicleRepair.message.calculation.noFullCalculation'))}
    <button type="button" id="zidAdExecuteCalculation" class="zidAdActionSaveBtn">${message('vehicleRepair.lbl.execCalculation')}</button>`)
