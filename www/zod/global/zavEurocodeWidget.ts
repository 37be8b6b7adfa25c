/** The vehicle's E-code in the footer, with a tooltip that names the vehicle and its equipment. */
import { createElement, markup, noMarkup, type Markup } from './markup.ts'
import type { ECodeDetails } from './pageRecord.ts'
import './zavEurocodeWidget.css'
import { message } from './zavInstance.ts'

/**
 * Shared by the element, its removal and `aria-describedby`, which have to agree.
 */
const tooltipId = 'tooltipZavECode'

/**
 * An empty name counts as missing too, so each name keeps its place in the line.
 */
const shown = (name: string | undefined): string => name || ' '

const names = ({ fza, hst, ht, ut }: NonNullable<ECodeDetails['typeNames']>): Markup =>
  markup`${shown(fza)}<br>${[hst, ht, ut].map(shown).join(' ')}`

export const zavEurocodeWidget = {
  init(target: Element, value: string | undefined, details?: ECodeDetails | null): void {
    const label = markup`<span class="input_label"> ${message('common.lbl.zavECode')}</span>`
    const code = markup`<span id="txt_zav_e_code" class="input_label" title="">  ${value}</span>`
    target.append(createElement(markup`<div class="pnlZavECode">${label} ${code}</div>`))
    // Comes after the append because `initTooltip` looks the code up by its id in the document;
    // `target` must already be part of it.
    zavEurocodeWidget.initTooltip(details)
  },

  /** The style sheet shows it under the pointer and with the focus, which a finger gives too. */
  initTooltip(details?: ECodeDetails | null): void {
    const code = document.getElementById('txt_zav_e_code')
    // Runs before the check for details, so a call without details takes an old tooltip away and a
    // repeated call leaves just one.
    document.getElementById(tooltipId)?.remove()
    if (!code || !details) return
    const content = zavEurocodeWidget.getTooltipZavECode(details)
    code.after(createElement(markup`<div id="${tooltipId}" class="ui-corner-all" role="tooltip">${content}</div>`))
    // A span takes no focus by itself, and the tooltip depends on it.
    code.tabIndex = 0
    code.setAttribute('aria-describedby', tooltipId)
    // Assigned as a property, so a repeated call replaces the handler instead of adding a second
    // one.
    code.onkeydown = ({ key }) => void (key === 'Escape' && code.blur())
  },

  getTooltipZavECode(details?: ECodeDetails | null): Markup {
    if (!details) return noMarkup
    const { typeNames, equipments = [] } = details
    const items = equipments.map((text) => markup`<li>${text}</li>`)
    // With no equipment this is `false`, which the template leaves out.
    const body = items.length > 0 && markup`<div class="tooltipBody"><ul>${items}</ul></div>`
    return markup`<div class="tooltipHeader">${typeNames && names(typeNames)}</div>${body}`
  },
}
